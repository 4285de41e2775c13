/*
 * Sends the one graph event that belongs to the current auto-play mode when its state is entered.
 * OnEnter reads the mode from AIProxy, pairs it with an event and an error text, and then either
 * sends the event or logs the text. AICommand sets the mode before it enables the machine, so a
 * graph started that way finds the new mode here.
 */
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Branches on the mode of auto-play.</summary>
public sealed class CheckMasterAITypeAction : AIAction
{
    public GraphEvent IsInOutdoor { get; set; }

    /// <summary>
    /// Auto-battle does not lead here, because AICommand.AutoBattleModeOf gives TEAM_COPY for a
    /// single copy as well; SINGLE_COPY has to be set in another way, such as by the body of
    /// "StartMasterAI".
    /// </summary>
    public GraphEvent IsInSingleCopy { get; set; }

    public GraphEvent IsInTeamCopy { get; set; }

    public GraphEvent IsInQuest { get; set; }

    public GraphEvent IsInTeam { get; set; }

    public GraphEvent IsInTrackTarget { get; set; }

    public GraphEvent IsInFaction { get; set; }

    public GraphEvent IsInEscort { get; set; }

    public GraphEvent IsInKingWar { get; set; }

    public GraphEvent IsInCountryWar { get; set; }

    public GraphEvent IsInFactionBattle { get; set; }

    public GraphEvent IsInCollectionGarden { get; set; }

    public GraphEvent IsInIceFireWar { get; set; }

    /// <summary>
    /// Without the proxy nothing is sent or logged. A mode with no arm of its own, NONE among them,
    /// takes the last arm, whose default event is paired with a text that names the mode and the
    /// owner.
    /// </summary>
    protected override void OnEnter()
    {
        if (ProxyUtil.AIProxy is not { MasterAIType: var mode })
        {
            return;
        }

        var (branch, errorWhenUnset) = mode switch
        {
            MasterAIType.WILD => (IsInOutdoor, "'isInOutdoor' is null or empty"),
            MasterAIType.SINGLE_COPY => (IsInSingleCopy, "'isInSingleCopy' is null or empty"),
            MasterAIType.TEAM_COPY => (IsInTeamCopy, "'isInTeamCopy' is null or empty"),
            MasterAIType.QUEST => (IsInQuest, "'isInQuest' is null or empty"),
            MasterAIType.TEAM => (IsInTeam, "'isInTeam' is null or empty"),
            MasterAIType.TRACK_TARGET => (IsInTrackTarget, "'isInTrackTarget' is null or empty"),
            MasterAIType.FACTION => (IsInFaction, "'isInFaction' is null or empty."),
            MasterAIType.ESCORT => (IsInEscort, "'isInEscort' is null or empty."),
            MasterAIType.KING_WAR => (IsInKingWar, "'isInKingWar' is null or empty."),
            MasterAIType.COUNTRY_WAR => (IsInCountryWar, "'isInCountryWar' is null or empty."),
            MasterAIType.FACTION_BATTLE => (IsInFactionBattle, "'isInFactionBattle' is null or empty."),
            MasterAIType.COLLECTION_GARDEN => (IsInCollectionGarden, "'isInCollectionGarden' is null or empty."),
            MasterAIType.ICE_FIRE_WAR => (IsInIceFireWar, "'isInIceFireWar' is null or empty."),
            _ => (default(GraphEvent), $"CheckMasterAITypeAction.OnEnter. Invalid masterAIType: {mode} Owner:{Owner.Name}"),
        };
        if (branch.IsSet)
        {
            Send(branch);
        }
        else
        {
            LogManager.LogError(errorWhenUnset);
        }
    }
}
