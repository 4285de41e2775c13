/*
 * Copies two flags to the WalkAgent of the chosen node on entering, then finishes.
 */
using Engine.Graphs;
using Engine.Navigation;

namespace Client.Ai;

/// <summary>Says whether an agent moves and turns its node.</summary>
public sealed class NavMeshSetting : AIAction
{
    public Parameter<Node?> CtrlObject { get; set; } = new();

    public Parameter<bool> UpdatePosition { get; set; } = false;

    public Parameter<bool> UpdateRotation { get; set; } = false;

    protected override void OnEnter()
    {
        // Without a WalkAgent nothing is set, but the action still finishes below.
        if (NodeOrOwner(CtrlObject)?.GetComponent<WalkAgent>() is { } agent)
        {
            (agent.UpdatePosition, agent.UpdateRotation) = (UpdatePosition.Value, UpdateRotation.Value);
        }

        Finish();
    }
}
