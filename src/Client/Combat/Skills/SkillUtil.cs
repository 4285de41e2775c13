/*
 * Answers small questions from skill metadata and entity records, and keeps no state. The
 * state-name methods read the ends of a skill's firstAct list, and IsDash builds on the first of
 * them. Living is the common test for a usable target, which NearestLiving relies on.
 */
namespace Client.Combat;

/// <summary>Questions about skills and their targets that buttons, controls, hit-boxes and auto-play share.</summary>
public static partial class SkillUtil
{
    public static string? GetFirstSkillStateName(int skillID)
    {
        switch (MetaDataManager.Instance.GetSkillMetaData(skillID))
        {
            case null:
                return null;
            // Matches only a list with at least one entry; a null or empty one falls to the
            // default. An empty name is logged but still returned, so callers can get more than
            // null or a usable name.
            case { firstAct: [var first, ..] }:
                if (string.IsNullOrEmpty(first))
                {
                    LogManager.LogError("firstSkillStateName is null or empty. skillID:" + skillID);
                }

                return first;
            default:
                LogManager.LogAlertDebug($"skillStateNames.Count is 0. skillID:{skillID}");
                return null;
        }
    }

    public static string? GetLastSkillStateName(int skillID)
    {
        switch (MetaDataManager.Instance.GetSkillMetaData(skillID))
        {
            case null:
                return null;
            // With a single entry this is the same name that GetFirstSkillStateName returns.
            case { firstAct: [.., var last] }:
                if (string.IsNullOrEmpty(last))
                {
                    LogManager.LogError("lastSkillStateName is null or empty. skillID:" + skillID);
                }

                return last;
            default:
                LogManager.LogError("skillStateNameCountis 0. skillID:" + skillID);
                return null;
        }
    }

    public static bool IsDash(int skillID) => GetFirstSkillStateName(skillID) == MyAnimatorState.DASH.Name;

    /// <summary>The entity, if it stands in the scene, has a record and is not dead.</summary>
    public static Entity? Living(Entity? entity) => entity.Alive() is { EntityBasicInfo.IsDead: false } ? entity : null;
}
