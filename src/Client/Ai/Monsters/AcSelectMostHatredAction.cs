/*
 * On entering, allows the monster to flinch again, then looks up the local player. If the player
 * counts as living, it becomes the entity's attack target and SelectedEvent is sent; otherwise
 * NoHatredEvent is sent. Without a MasterProxy neither goes out.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Makes the local player the monster's target: a copy of one's own has nobody else.</summary>
public sealed class AcSelectMostHatredAction : MonsterDecision
{
    public GraphEvent SelectedEvent { get; set; }

    public GraphEvent NoHatredEvent { get; set; }

    /// <summary>Graphs may set it; nothing reads it.</summary>
    public Parameter<bool> Aggressive { get; set; } = true;

    private protected override void Decide(Entity self, MonsterProxy monsters)
    {
        HitReactions.Allow(self, true);
        if (ProxyUtil.MasterProxy is not { } masters)
        {
            return;
        }

        var master = masters.Player.Alive();
        if (master is null)
        {
            LogManager.LogAlertDebug("AcSelectMostHatredAction.OnEnter exception. masterCharacter is null.");
        }
        else if (master.EntityBasicInfo is null)
        {
            LogManager.LogError("AcSelectMostHatredAction.OnEnter exception. basicInfo is null.");
        }

        // The checks above only log. This one decides, and it covers a missing player as well as
        // one who isn't living.
        if (Fighters.Living(master) is null)
        {
            Send(NoHatredEvent, "'noHatredEvent' is null or empty.");
        }
        else
        {
            // Written before the event goes out, so that whatever the event starts can already
            // read the target.
            self.AttackTargetEntity = master;
            Send(SelectedEvent, "'selectedEvent' is null or empty.");
        }
    }
}
