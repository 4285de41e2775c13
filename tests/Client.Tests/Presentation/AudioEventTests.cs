/*
 * Plays sounds and sends commands through AudioEventPlayer and reads the outcome from the mixer's
 * groups, buses and playlists. xUnit builds a new instance for each case, so the constructor sets
 * up a fresh client and a desk with the groups Roar on the bus Boss and Squeak on Minion. The
 * tests then run the client's host to let time pass, since ducking, following and delays advance
 * with its frames.
 */
using Client.Presentation;
using Engine.Audio;
using Engine.Content;
using Engine.Pooling;
using static Client.Presentation.AudioEvent;

namespace Client.Tests.Presentation;

public sealed class AudioEventTests : IDisposable
{
    /// <summary>
    /// A sound on Boss lowers Minion to 0.3 and holds it for a second, so a reading 0.3 seconds
    /// after Roar starts falls within the hold.
    /// </summary>
    private const string Desk = """
        MixerRoot: { buses: [{ name: Minion }, { name: Boss }] }
        children:
          Ducking:
            DuckingBusManager: { duckingSettings: [{ bus: Boss, sustainTime: 1, duckingBusInfos: [{ bus: Minion, volume: 0.3 }] }] }
        """;

    private readonly TestClient _client = new TestClient().WithTimers();
    /// <summary>
    /// Ninety samples at 10 per second last nine seconds, longer than any test here runs, so a
    /// sound does not end by itself before it is looked at.
    /// </summary>
    private readonly AudioClip _clip = AudioClip.FromSamples(new float[90], sampleRate: 10, channels: 1);

    public AudioEventTests()
    {
        var desk = Load(Desk).Instantiate();
        new Node("Roar", desk).Add(new SoundGroup { Bus = "Boss", Clips = [_clip] });
        new Node("Squeak", desk).Add(new SoundGroup { Bus = "Minion", Clips = [_clip] });
    }

    private static AudioEventPlayer Player => AudioEventPlayer.Instance!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void A_played_sound_ducks_the_others_and_an_unknown_one_does_nothing()
    {
        Player.PlayBySoundType("Whisper");
        _client.Host.Run(0.3f);
        Assert.Equal(1, Mixer.BusVolume("Minion"));

        Player.PlayBySoundType("Roar");
        _client.Host.Run(0.3f);
        Assert.Equal((true, 0.3f), (MixerAudioUtility.IsSoundGroupPlaying("Roar"), Mixer.BusVolume("Minion")));
    }

    [Theory]
    [InlineData(SoundSpawnMode.MixerAudioLocation, false, 0)]
    [InlineData(SoundSpawnMode.CallerLocation, true, 1)]
    [InlineData(SoundSpawnMode.AttachToCaller, true, 9)]
    public void A_sound_has_no_place_or_stays_or_follows(SoundSpawnMode mode, bool isPlaced, float x)
    {
        var caller = new Node().Transform;
        caller.Position = Vector3.Right;

        var heard = Player.PlaySound(new() { soundType = "Squeak" }, new(mode) { srcTransform = caller })!.Value.Variation!;
        // The sound started at x = 1 and the caller now moves to 9. After one step a sound left at
        // the caller's location is still at 1, an attached one has followed to 9, and one without
        // a place stays at 0.
        caller.Position *= 9;
        _client.Host.Step();

        Assert.Equal((isPlaced, x), (heard.Positional, heard.Transform.Position.X));
    }

    [Fact]
    public void Commands_reach_groups_and_buses_and_only_an_empty_one_counts_as_unplayed()
    {
        AudioEvent[] orders =
        [
            new() { currentSoundFunctionType = FunctionType.GroupControl, currentSoundGroupCommand = GroupCommand.Mute, allSoundTypesForGroupCmd = true },
            new() { currentSoundFunctionType = FunctionType.GroupControl, currentSoundGroupCommand = GroupCommand.Unmute, soundType = "Squeak" },
            new() { currentSoundFunctionType = FunctionType.BusControl, currentBusCommand = BusCommand.Pause, busName = "Boss" },
            new() { currentSoundFunctionType = FunctionType.BusControl },
            new() { currentSoundFunctionType = FunctionType.PlaylistControl, currentPlaylistCommand = PlaylistCommand.ChangePlaylist },
        ];

        // Select is lazy, so this comparison is what sends the orders, one after the other, and it
        // must come before the state is read. Muting all groups and then unmuting Squeak leaves
        // Roar muted. The last two orders lack a command or a playlist name and come back
        // unplayed.
        Assert.Equal([true, true, true, false, false], orders.Select(order => Player.PlaySound(order)!.Value.Played));
        Assert.Equal([true, false], Mixer.Groups.Select(group => group.Controls.Muted));
        Assert.Equal([false, true], Mixer.Buses.Select(bus => bus.Paused));
        Assert.Equal("~only~", orders[^1].playlistControllerName);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_delayed_sound_outlasts_a_despawn_but_not_its_node(bool destroy, bool isHeard)
    {
        var pool = Pools.GetOrCreate("Fx");
        var effect = pool.Spawn(Load("AudioEventInfo: { audioEvent: Squeak, delayTime: 0.5 }"), Vector3.Zero, Quaternion.Identity)!;
        // The delay is 0.5 seconds: after 0.4 nothing may be heard, and the later 0.2 carry the
        // clock past the due time, when the effect is already despawned or destroyed.
        _client.Host.Run(0.4f);
        Assert.False(MixerAudioUtility.IsSoundGroupPlaying("Squeak"));

        if (destroy)
        {
            effect.Destroy();
        }
        else
        {
            pool.Despawn(effect);
        }

        _client.Host.Run(0.2f);
        Assert.Equal(isHeard, MixerAudioUtility.IsSoundGroupPlaying("Squeak"));
    }

    [Fact]
    public void The_music_switch_starts_a_scenes_playlist_once_and_then_pauses_and_resumes_it()
    {
        new Node().AddComponent<MixerAudioHelper>().OnSceneLoaded("Town");
        Mixer.Playlists.Add(new() { Name = "Town", Clips = [_clip] });
        var deck = new Node().Add(new PlaylistController { Playlist = "Town" });

        // The switch is thrown as the comparison draws the items. Off before the first start
        // leaves the deck stopped, not paused.
        Assert.Equal([PlaylistState.Stopped, PlaylistState.Playing, PlaylistState.Paused, PlaylistState.Playing], new[] { false, true, false, true }.Select(Switch));

        // Destroying the manager's node must stop the deck and empty the mixer, so that nothing is
        // carried into the next scene.
        DynamicSoundGroupManager.Instance!.Node.DestroyImmediate();
        Assert.Equal((PlaylistState.Stopped, 0, 0), (deck.State, Mixer.Groups.Count, Mixer.Playlists.Count));

        PlaylistState Switch(bool on)
        {
            MixerVolumeController.Instance!.EnablePlaylist = on;
            return deck.State;
        }
    }

    private static Template Load(string text) => new ContentFolder(("test.template", text)).Load<Template>("test.template");
}
