using Engine.Graphs;

namespace Client.Ai;

/// <summary>Branches on its own switch; the player's companion is not looked at.</summary>
public sealed class CheckEquipWuHun : AIAction
{
    public GraphEvent EquipEvent { get; set; }

    public GraphEvent UnEquipEvent { get; set; }

    public bool EquipWuHun { get; set; }

    protected override void OnEnter() => Send(EquipWuHun && EquipEvent.IsSet ? EquipEvent : UnEquipEvent);
}

/// <summary>Every level counts as passed. The developers' refusal comes first, so it decides only where "passed" leads nowhere.</summary>
public sealed class CheckLevelPassed : AIAction
{
    public Parameter<int> CheckLevelNo { get; set; } = 0;

    public GraphEvent Passed { get; set; }

    public GraphEvent NotPassed { get; set; }

    public Parameter<bool> OpenDevelopmentUtility { get; set; } = false;

    public Parameter<bool> AlwaysNoPass { get; set; } = false;

    protected override void OnEnter()
    {
        if (OpenDevelopmentUtility.Value && AlwaysNoPass.Value)
        {
            Send(NotPassed);
        }

        Send(Passed);
    }
}
