/*
 * Handles the command to use a bag item that is tied to a skill. The text in the notification is
 * parsed into item GUID and table id, the table id leads to the item's skill, and the skill's
 * target type decides which positions and target go to BagProxy. Any step that finds nothing ends
 * the command before a message is sent.
 */
using System.Globalization;

namespace Client.Combat;

public sealed class BagCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        if (notification.Type == "UseItemWithSkill")
        {
            UseItemWithSkill(notification.Body);
        }
        else
        {
            LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "BagCommand.Execute");
        }
    }

    /// <param name="param">The item's GUID and its table id, joined by "|".</param>
    public void UseItemWithSkill(object? param)
    {
        // Parse comes first because SkillOf needs its itemID. Parse logs its own failures, while a
        // missing proxy ends the command silently.
        if (Parse(param as string) is not var (guid, itemID) || SkillOf(itemID) is not { } skill
            || ProxyUtil.BagProxy is not { } bag || ProxyUtil.MasterProxy is not { } master)
        {
            return;
        }

        if (master.Player.Alive()?.Transform is not { } user)
        {
            LogManager.LogError("master is null.");
            return;
        }

        switch ((SkillTargetType)skill.selectObject)
        {
            case SkillTargetType.SELF:
                // A self-use sends zeros for position, heading and target, though the player is
                // known here.
                Use(bag, guid, user: null, target: null);
                break;
            case SkillTargetType.ENEMY:
                Use(bag, guid, user, SkillUtil.GetNearestAttackTarget());
                break;
            case SkillTargetType.TEAMMATE:
                Use(bag, guid, user, SkillUtil.GetNearestTeammate());
                break;
            default:
                LogManager.LogError("invalid targetType:" + skill.selectObject);
                break;
        }
    }

    private static (long Guid, int ItemID)? Parse(string? text)
    {
        string[]? parts = text?.Split('|');
        // "9001|42" gives GUID 9001 and item 42. The invariant culture keeps the player's regional
        // settings out of the parsing.
        if (parts is [var first, var second]
            && long.TryParse(first, CultureInfo.InvariantCulture, out long guid) && int.TryParse(second, CultureInfo.InvariantCulture, out int itemID))
        {
            return (guid, itemID);
        }

        LogManager.LogError(string.IsNullOrEmpty(text) ? "str is null or empty."
            : parts is { Length: 2 } ? "args are not two numbers. str:" + text
            : "args.Length is not 2.");
        return null;
    }

    private static SkillMetaData? SkillOf(int itemID)
    {
        switch (MetaDataManager.Instance.GetItemMetaData(itemID))
        {
            case null:
                return null;
            // Only the first connected skill counts. An item with an empty list is logged, an
            // unknown item is not.
            case { connectSkill: [var skillID, ..] }:
                return MetaDataManager.Instance.GetSkillMetaData(skillID);
            default:
                LogManager.LogError("skillIDs.Count == 0. itemMetaID:" + itemID);
                return null;
        }
    }

    private static void Use(BagProxy bag, long guid, Transform? user, Entity? target)
    {
        // A missing user or target becomes zeros and target id 0, so the message still goes out
        // when nobody is near. One item is used per call.
        var (from, at) = (user?.Position ?? default, target?.Transform.Position ?? default);
        bag.SendItemUseMsg(guid, 1, from.X, from.Y, from.Z, user?.EulerAngles.Y ?? 0, at.X, at.Y, at.Z, target?.ObjID ?? 0);
    }
}
