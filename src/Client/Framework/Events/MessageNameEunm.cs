/*
 * Holds the text keys under which senders and listeners meet on the bus; they match by exact text,
 * so spaces and capitals count, as in "Guide btn click".
 */
namespace Client.Framework;

/// <summary>The events of the <see cref="Messenger"/>.</summary>
public static class MessageNameEunm
{
    public const string DamageAdsorptionDone = "Damage Adsorption Done";
    public const string MonsterDeathForAreaPass = "MonsterDeathForAreaPass";
    public const string GuideBtnClick = "Guide btn click";
    public const string CombatSkillOn = "CombatSkillOn";
    public const string CombatSkillDone = "CombatSkillDone";
    public const string StartShadow = "Start Shadow";
    public const string OnChangePlaylistToggle = "On Change Playlist Toggle";
}
