using Engine.Navigation;

namespace Client.Ui;

/// <summary>What the HUD's scripts read of the local player in every frame. No notification tells them these.</summary>
[Exported]
public static class HeroView
{
    /// <summary>The object id of the locked target; 0 for none.</summary>
    public static int Target => Control?.SkillTrackedTarget.Alive()?.ObjID ?? 0;

    /// <inheritdoc cref="MasterControl.IsFighting"/>
    public static bool IsFighting => Control?.IsFighting ?? false;

    /// <summary>Standing, or striking with the combo, and not about to set out.</summary>
    public static bool IsIdle => Control is { } control && control.IsCurState(PlayerState.IDLE) && control.IsNextState(PlayerState.IDLE);

    /// <summary>In one of the skills, and not in the combo, nor in a stun that has cut the skill short.</summary>
    public static bool IsInSkill => Control?.IsCurState(PlayerState.COMBAT_SKILL) == true
        && ProxyUtil.MasterProxy?.BasicInfo?.ContainsBuffEffectType(BuffEffectType.GIDDINESS) == false;

    /// <summary>Walking by joypad or keys.</summary>
    public static bool IsSteered => Control?.IsCurState(PlayerState.MOVE_BY_JOYPAD) ?? false;

    /// <summary>Led by auto-play after the team's leader, or fighting beside them.</summary>
    public static bool IsFollowing => ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.TEAM };

    /// <summary>Follows the leader, or will again on the next map: a fight on the way does not end that.</summary>
    public static bool WillFollow => IsFollowing || ProxyUtil.TeamProxy is { IsFollowLeader: true };

    /// <summary>Led by auto-play through a step of the story, be it to its place, at its work or beside the own cart.</summary>
    public static bool IsOnErrand =>
        ProxyUtil.AIProxy is { MasterAIState: PlayerAIState.AUTO, MasterAIType: MasterAIType.QUEST or MasterAIType.SINGLE_COPY or MasterAIType.ESCORT };

    /// <summary>The item id of the companion, the tutorial's borrowed one too; 0 for none.</summary>
    public static int Companion => ProxyUtil.MasterProxy?.EquipInfo?.ItemIn(EquipType.WU_HUN) ?? 0;

    private static MasterControl? Control => ProxyUtil.MasterProxy is { MasterGO: not null } master ? master.MasterCtrl : null;

    /// <summary>Chooses whom a held key strikes next; false when it should rest.</summary>
    public static bool LockFoeAtHand() => Control?.LockFoeAtHand() ?? false;

    /// <inheritdoc cref="MasterControl.LockNextInPicture"/>
    public static void LockNextInPicture() => Control?.LockNextInPicture();

    /// <inheritdoc cref="MasterControl.LockUnderPointer"/>
    public static void LockUnderPointer() => Control?.LockUnderPointer();

    public static void LetTargetGo() => Control?.SkillTrackedTarget = null;

    /// <summary>The nearest place where the hero can stand, for a click on a roof or a pond; the point itself if there is none.</summary>
    public static Vector3 GroundNear(Vector3 point, float radius) =>
        Navigator.Nearest(point with { Y = Control?.Transform.Position.Y ?? 0 }, radius) ?? point;

    /// <summary>Whether the own cart is that near. It is in the world only once it has been called for.</summary>
    public static bool HasCartWithin(float metres) =>
        Control is { } control && ProxyUtil.MonsterProxy?.GetEscortTarget() is { } cart
            && Vector3.Distance(cart.Transform.Position, control.Transform.Position) <= metres;

    public static float SecondsUntilReady(int slot) =>
        ProxyUtil.MasterProxy is { MasterGO: not null } master ? master.SkillInfo?.GetCombatSkillBySlotIndex(slot)?.LeftTime ?? 0 : 0;
}
