using Engine.Animation;
using Engine.Audio;
using Engine.Effects;

namespace Client.Presentation;

/// <summary>A class's figure on the character stage. Whenever it is shown, it steps forward and presents itself.</summary>
[Exported]
public sealed class StageFigure : Component
{
    // As far as the walk before the flourish carries it, so that it ends on its mark.
    private const float StepLength = 0.8f;
    private const string ChosenState = "Chosen";
    private const string GreetState = "Greet";

    private readonly List<WeaponTrail> _trails = [];
    private float _flourishSeconds;

    [Serialized]
    private Animator Body { get; set; } = null!;

    [Serialized]
    private EffectPack Arrival { get; set; } = null!;

    [Serialized]
    private EffectPack Strike { get; set; } = null!;

    [Serialized]
    private EffectSource StrikeSound { get; set; } = null!;

    /// <summary>The sound gathers first: it starts this many seconds before a strike, so that its peak meets it.</summary>
    [Serialized]
    private float SoundLead { get; set; }

    /// <summary>The class's colours, for its effects.</summary>
    [Serialized]
    private Gradient Colors { get; set; } = Gradient.White;

    /// <summary>Steps forward with the flourish once more.</summary>
    public void Choose()
    {
        Body.Transform.LocalPosition = new Vector3(0, 0, -StepLength);
        Body.Play("StepForward", normalizedTime: 0);
        _flourishSeconds = 0;
        Arrival.Play();
    }

    /// <summary>Bows, as soon as it stands at ease.</summary>
    public void Greet()
    {
        if (!Body.CurrentState().Is(GreetState) && !Body.NextState().Is(GreetState))
        {
            Body.SetTrigger(GreetState);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Node.GetComponentsInChildren(_trails, includeInactive: true);
        foreach (var effect in new[] { Arrival, Strike })
        {
            effect.Node.GetComponentsInChildren<ParticleEmitter>(includeInactive: true).ForEach(emitter => emitter.StartColor = Colors);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Choose();
    }

    protected override void OnFrame()
    {
        base.OnFrame();

        // The stage scales this node, and the figure's mark undoes that. A dragon that is hung on the node needs the same.
        foreach (var child in Transform.Children)
        {
            child.LocalScale = Body.Transform.Parent!.LocalScale;
        }

        var state = Body.CurrentState();
        bool flourishes = state.Is(ChosenState);
        foreach (var trail in _trails)
        {
            trail.Emits = flourishes;
        }

        if (flourishes)
        {
            StrikeUpTo(state.ClipSeconds, state.Clip!.Strikes);
        }
    }

    private void StrikeUpTo(float seconds, IReadOnlyList<float> strikes)
    {
        for (int i = 0; i < strikes.Count; i++)
        {
            if (Passes(strikes[i] - SoundLead))
            {
                StrikeSound.Play();
            }

            if (Passes(strikes[i]))
            {
                Strike.Play();
            }
        }

        _flourishSeconds = seconds;

        bool Passes(float moment) => moment > _flourishSeconds && moment <= seconds;
    }
}
