using Engine.Animation;
using Engine.Content;
using Engine.Effects;

namespace Client.Platform.Practice;

/// <summary>Plays a state of the animator, with the sparrer's edges open round each strike of its clip.</summary>
public sealed class Act : SparringAction
{
    private List<StrikingEdge> _edges = [];
    private List<WeaponTrail> _trails = [];
    private int? _strike;

    public string State { get; set; } = "";

    public float Blend { get; set; } = 0.1f;

    /// <summary>The share of the state after which the action is finished.</summary>
    public float Until { get; set; } = 0.9f;

    /// <summary>Seconds of the clip that the edges are open before and after a strike: three frames in all, at 15 a second.</summary>
    public float Window { get; set; } = 0.11f;

    public bool FacesOpponent { get; set; }

    /// <summary>The ending of a sound group of its voice.</summary>
    public string? Cry { get; set; }

    /// <summary>A sound group, played as the edges open.</summary>
    public string Swish { get; set; } = "";

    /// <summary>Shown at its feet as the edges open.</summary>
    public Template? Wave { get; set; }

    protected override void OnInitialize() =>
        (_edges, _trails) = (Owner.GetComponentsInChildren<StrikingEdge>(), Owner.GetComponentsInChildren<WeaponTrail>());

    protected override void OnEnter()
    {
        Self.Animator.CrossFade(State, Blend, normalizedTime: 0);
        _trails.ForEach(static trail => trail.Emits = true);
        if (Cry is not null)
        {
            Self.Sound($"{Self.Voice}_{Cry}");
        }
    }

    protected override void OnFrame()
    {
        var state = Self.Animator.IsInTransition() ? Self.Animator.NextState() : Self.Animator.CurrentState();
        if (!state.Is(State) || state.NormalizedTime >= Until)
        {
            OnExit();
            Finish();
            return;
        }

        if (FacesOpponent && Self.Opponent is { } opponent)
        {
            Self.Face(opponent.Transform.Position);
        }

        Arm(StrikeAt(state));
    }

    protected override void OnExit()
    {
        Arm(null);
        _trails.ForEach(static trail => trail.Emits = false);
    }

    private int? StrikeAt(in StateInfo state)
    {
        var strikes = state.Clip!.Strikes;
        for (int i = 0; i < strikes.Count; i++)
        {
            if (MathF.Abs(state.ClipSeconds - strikes[i]) < Window)
            {
                return i;
            }
        }

        return null;
    }

    private void Arm(int? strike)
    {
        if (strike == _strike)
        {
            return;
        }

        _strike = strike;
        _edges.ForEach(static edge => edge.Close());
        if (strike is not null)
        {
            _edges.ForEach(static edge => edge.Open());
            Self.Sound(Swish);
            YardEffects.Show(Wave, Owner.Transform.Position);
        }
    }
}
