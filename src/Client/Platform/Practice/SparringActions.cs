using Engine.Content;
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
    protected override void OnFrame()
    {
        if (IsGoalTaken() || !Self.StepTowards(Self.Goal))
        {
            Finish();
        }
    }

    // It would run on the spot against whoever stands there.
    private bool IsGoalTaken()
    {
        for (int i = 0; i < Sparrer.All.Count; i++)
        {
            if (Self.OverlapAt(Owner.Transform.Position, Sparrer.All[i]) > 0 && Self.OverlapAt(Self.Goal, Sparrer.All[i]) > 0)
            {
                return true;
            }
        }

        return false;
    }
}

/// <summary>Finishes with the opponent in reach.</summary>
public sealed class CloseIn : SparringAction
{
    /// <summary>It follows nobody who is farther than this from its goal.</summary>
    public float Leash { get; set; } = float.PositiveInfinity;

    /// <summary>Times its usual speed.</summary>
    public float Haste { get; set; } = 1;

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
        else if (!Self.StepTowards(opponent.Transform.Position, Haste))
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
