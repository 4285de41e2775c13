using Engine.Content;
using Engine.Effects;
using Engine.Graphs;
using Engine.Rendering;

namespace Client.Platform.Practice;

/// <summary>What the graphs of the practice yard are written in.</summary>
public abstract class SparringAction : GraphAction
{
    protected Sparrer Self => field ??= Owner.GetComponent<Sparrer>()!;
}

/// <summary>Takes on the first of the other side who comes near.</summary>
public sealed class SeekOpponent : SparringAction
{
    public float Within { get; set; } = 5;

    public GraphEvent Found { get; set; }

    protected override void OnFrame()
    {
        for (int i = 0; i < Sparrer.All.Count; i++)
        {
            if (Sparrer.All[i] is { IsStanding: true } other && other.Node.Layer != Owner.Layer && Self.GapTo(other) < Within)
            {
                Self.Opponent = other;
                Send(Found);
            }
        }
    }
}

public sealed class WalkToGoal : SparringAction
{
    // Someone may be standing on the very spot.
    private const float NearEnough = 0.15f;

    protected override void OnFrame()
    {
        if ((Self.Goal - Owner.Transform.Position).Flat.Length() < NearEnough || !Self.StepTowards(Self.Goal))
        {
            Finish();
        }
    }
}

/// <summary>Finishes with the opponent in reach.</summary>
public sealed class CloseIn : SparringAction
{
    /// <summary>It follows nobody who is farther than this from its goal.</summary>
    public float Leash { get; set; } = float.PositiveInfinity;

    public GraphEvent Lost { get; set; }

    protected override void OnFrame()
    {
        if (Self.Opponent is not { } opponent || Vector3.Distance(opponent.Transform.Position, Self.Goal) > Leash)
        {
            Send(Lost);
        }
        else if (Self.GapTo(opponent) <= Self.Reach)
        {
            Finish();
        }
        else if (!Self.StepTowards(opponent.Transform.Position))
        {
            Send(Lost);
        }
    }
}

/// <summary>Sends an event in place of the state's further actions when there is nobody to strike.</summary>
public sealed class NeedOpponent : SparringAction
{
    public GraphEvent Otherwise { get; set; }

    protected override void OnEnter()
    {
        if (Self.Opponent is not { } opponent || Self.GapTo(opponent) > 1.3f * Self.Reach)
        {
            Send(Otherwise);
        }

        Finish();
    }
}

/// <summary>Plays a state of the animator, with the sparrer's edges open round each strike of its clip.</summary>
public sealed class Act : SparringAction
{
    // Seconds of the clip. Together they span three frames at 15 a second.
    private const float OpenBefore = 0.1f;
    private const float OpenAfter = 0.12f;

    private List<StrikingEdge> _edges = [];
    private List<WeaponTrail> _trails = [];

    public string State { get; set; } = "";

    public float Blend { get; set; } = 0.1f;

    /// <summary>The share of the state after which the action is finished.</summary>
    public float Until { get; set; } = 0.9f;

    public bool FacesOpponent { get; set; }

    /// <summary>The ending of a sound group of its voice.</summary>
    public string? Cry { get; set; }

    /// <summary>A sound group, played as the edges open.</summary>
    public string? Swish { get; set; }

    /// <summary>Shown at its feet as the edges open.</summary>
    public Template? Wave { get; set; }

    protected override void OnInitialize() =>
        (_edges, _trails) = (Owner.GetComponentsInChildren<StrikingEdge>(), Owner.GetComponentsInChildren<WeaponTrail>());

    protected override void OnEnter()
    {
        Self.Animator.CrossFade(State, Blend, normalizedTime: 0);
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

        bool open = false;
        var strikes = state.Clip!.Strikes;
        for (int i = 0; i < strikes.Count; i++)
        {
            open |= state.ClipSeconds - strikes[i] is > -OpenBefore and < OpenAfter;
        }

        if (open && _edges is [{ IsOpen: false }, ..])
        {
            Self.Sound(Swish ?? "");
            YardEffects.Show(Wave, Owner.Transform.Position);
        }

        Arm(open, trailing: strikes.Count > 0);
    }

    protected override void OnExit() => Arm(open: false, trailing: false);

    private void Arm(bool open, bool trailing)
    {
        foreach (var edge in _edges)
        {
            edge.IsOpen = open;
        }

        foreach (var trail in _trails)
        {
            trail.Emits = trailing;
        }
    }
}

public sealed class BurnAway : SparringAction
{
    public Material Embers { get; set; } = null!;

    public Template? Effect { get; set; }

    public float Seconds { get; set; } = 1;

    protected override void OnEnter()
    {
        YardEffects.Show(Effect, Owner.Transform.Position);
        YardEffects.BurnAway(Owner, Embers, Seconds);
    }
}
