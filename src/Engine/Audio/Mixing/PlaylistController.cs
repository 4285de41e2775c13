/*
 * Two decks on the controller's node take turns: Play gives the new piece to the deck that was
 * previous and fades the other out. The current deck watches its own remaining time in Advance and
 * calls PlayNext near the end, which keeps the music going round. The previous deck stops once its
 * share is 0. The decks exist only from OnCreate on.
 */
namespace Engine.Audio;

/// <summary>Plays a playlist on two decks, so that one piece fades into the next.</summary>
public sealed class PlaylistController : Component
{
    private Deck _current = null!;
    private Deck _previous = null!;
    private int _index = -1;

    /// <summary>The name of one of the mixer's playlists.</summary>
    public string Playlist { get; set; } = "";

    public float CrossfadeSeconds { get; set; } = 1;

    public MixControls Controls { get; set; } = new();

    public PlaylistState State =>
        !IsActiveAndEnabled || !IsCreated ? PlaylistState.NotInScene
        : !_current.IsPlaying ? PlaylistState.Stopped
        : Controls.Paused ? PlaylistState.Paused
        : _previous.IsPlaying ? PlaylistState.Crossfading
        : PlaylistState.Playing;

    /// <summary>The source of the piece that plays or played last.</summary>
    public SoundSource Source => _current;

    private List<AudioClip> Clips => Mixer.Playlists.Find(playlist => playlist.Name == Playlist)?.Clips ?? [];

    /// <summary>Without <paramref name="start"/> the running piece plays to its end first.</summary>
    public void ChangePlaylist(string name, bool start = true)
    {
        (Playlist, _index) = (name, -1);
        // The index of -1 makes the next PlayNext take clip 0, whether it comes now or from the
        // deck when the running piece ends.
        if (start)
        {
            PlayNext();
        }
    }

    public void PlayClip(string name) => Play(Clips.FindIndex(clip => clip.Name == name));

    /// <summary>
    /// After the last of three clips, (2 + 1) % 3 gives 0. An empty list gives -1, which Play
    /// ignores, and so avoids a remainder by zero.
    /// </summary>
    public void PlayNext() => Play(Clips.Count == 0 ? -1 : (_index + 1) % Clips.Count);

    /// <summary>Another piece than the running one, if there is another.</summary>
    public void PlayRandom() => Play(Clips.Count == 0 ? -1 : (_index + 1 + Rng.Range(0, Clips.Count - (_index < 0 ? 0 : 1))) % Clips.Count);

    public void Stop()
    {
        _current?.Stop();
        _previous?.Stop();
    }

    protected override void OnCreate()
    {
        _current = Node.Add(new Deck(this));
        _previous = Node.Add(new Deck(this));
    }

    protected override void OnEnable() => Mixer.Controllers.Add(this);

    protected override void OnDisable()
    {
        Stop();
        Mixer.Controllers.Remove(this);
    }

    private void Play(int index)
    {
        if (index < 0 || State == PlaylistState.NotInScene)
        {
            return;
        }

        // Worked out before the decks swap and the pause is lifted, since it depends on both. With
        // 0 the new piece has its full share at once.
        float seconds = _current.IsPlaying && !Controls.Paused ? CrossfadeSeconds : 0;
        (_index, _current, _previous) = (index, _previous, _current);
        Controls.Paused = false;
        _previous.Share.Start(0, seconds);
        _current.Share = new Fader(0);
        _current.Share.Start(1, seconds);
        _current.Clip = Clips[index];
        _current.Play();
    }

    private sealed class Deck : SoundSource
    {
        /// <summary>
        /// A field, because Fader is a mutable struct: Start on a property's value would change
        /// only a copy.
        /// </summary>
        public Fader Share;

        private readonly PlaylistController _owner;

        public Deck(PlaylistController owner) => (_owner, PlayOnEnable) = (owner, false);

        private protected override float MixVolume => Share.Value * _owner.Controls.Level(anySoloed: false) * Mixer.PlaylistVolume;

        private protected override bool IsHeld => _owner.Controls.Paused;

        internal override void Advance(float seconds)
        {
            bool wasPlaying = IsPlaying;
            Share.Advance(IsHeld ? 0 : seconds);
            base.Advance(seconds);
            if (this == _owner._current)
            {
                _owner.Controls.Advance(seconds);
                // Half the clip caps the crossfade: with 5 seconds set, a clip of 3 seconds hands
                // over at 1.5 left instead of at its very start.
                if (wasPlaying && !IsHeld && Remaining <= MathF.Min(_owner.CrossfadeSeconds, Clip!.Length / 2))
                {
                    _owner.PlayNext();
                }
            }
            else if (Share.Value == 0)
            {
                Stop();
            }
        }
    }
}
