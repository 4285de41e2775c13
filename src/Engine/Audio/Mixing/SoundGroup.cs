namespace Engine.Audio;

/// <summary>One sound of the game, named after its node. Its variations are its children, each of which plays once at a time.</summary>
public sealed class SoundGroup : Component
{
    private readonly List<SoundVariation> _variations = [];
    private AudioClip? _lastClip;
    private string _listedAs = "";
    private float _restsUntil;

    /// <summary>The name of its bus; empty for none.</summary>
    public string Bus { get; set; } = "";

    public MixControls Controls { get; set; } = new();

    /// <summary>The short way to write variations: <see cref="Copies"/> children for each clip, named after it.</summary>
    public List<AudioClip> Clips { get; set; } = [];

    public int Copies { get; set; } = 2;

    /// <summary>For so many seconds after a request it refuses the next: a blow among many sounds once, and nobody cries out at every cut.</summary>
    public float Rest { get; set; }

    /// <summary>Plays in its place while it is set.</summary>
    [Transient]
    public SoundGroup? StandIn { get => field.Alive(); set; }

    public bool IsPlaying => _variations.Exists(static variation => variation.IsPlaying);

    /// <summary>Takes an idle variation, if it can not the clip heard last; when all are busy, the one nearest to its end.</summary>
    public PlayResult Play(in SoundRequest request)
    {
        if (StandIn is { } other)
        {
            return other.Play(request);
        }

        if (Mixer.IsShuttingDown || Time.UnscaledNow < _restsUntil || request.AttachedTo is { IsDestroyed: true }
            || Choose(request.Variation) is not { } variation)
        {
            return default;
        }

        (_lastClip, _restsUntil) = (variation.Clip, Time.UnscaledNow + Rest);
        variation.Begin(this, request);
        return new PlayResult(Played: request.Delay <= 0, Scheduled: request.Delay > 0, variation);
    }

    /// <summary>Also drops the sounds that wait for their delay.</summary>
    public void Stop() => FadeOutAll(0);

    /// <summary>Ends what plays now; later sounds have their full volume.</summary>
    public void FadeOutAll(float seconds)
    {
        foreach (var variation in _variations)
        {
            variation.FadeOut(seconds);
        }
    }

    /// <summary>Stops it, takes it off the desk and destroys its node.</summary>
    public void Remove()
    {
        Stop();
        Unlist();
        Node.Destroy();
    }

    protected override void OnCreate()
    {
        foreach (var clip in Clips.SelectMany(clip => Enumerable.Repeat(clip, Copies)))
        {
            new Node(clip.Name, Node).Add(new SoundVariation { Clip = clip });
        }

        Node.GetComponentsInChildren(_variations, includeInactive: true);
        Services.Get<AudioWorld>().Groups[_listedAs = Name] = this;
    }

    protected override void OnDestroy() => Unlist();

    private void Unlist()
    {
        if (Mixer.FindGroup(_listedAs) == this)
        {
            Services.Get<AudioWorld>().Groups.Remove(_listedAs);
        }
    }

    private SoundVariation? Choose(string? name)
    {
        var chance = Services.Get<AudioWorld>().Chance;
        SoundVariation? best = null;
        float bestCost = float.MaxValue;
        foreach (var variation in _variations)
        {
            float cost = variation.IsBusy ? 2 + variation.Remaining : chance.NextSingle() + (variation.Clip == _lastClip ? 1 : 0);
            if (cost < bestCost && variation.IsActiveAndEnabled && variation.Clip.IsAlive() && (name is null || variation.Name == name))
            {
                (best, bestCost) = (variation, cost);
            }
        }

        return best;
    }
}
