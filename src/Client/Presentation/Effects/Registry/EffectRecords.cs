using Engine.Content;

namespace Client.Presentation;

/// <summary>The effects that every character uses, and their group in the category "Effect".</summary>
public static class EffectConst
{
    public const string DST_POS_EFFECT = "FX_Location_01";
    public const string REVIVE_EFFECT = "FX_Revive_01";
    public const string TARGET_LOCK_EFFECT = "FX_IFFSignal_RivalServant";
    public const string PLAYER_LEVEL_UP = "EF_Char_levelup_001";
    public const string FX_ENTITY = "FX_Entity";
    public const string EF_MOUNT_UPDOWN_001 = "EF_mount_updown_001";
}

/// <summary>The body of "Effect"/"SpawnEffect".</summary>
/// <param name="Pos">With <paramref name="Rot"/>, local to the parent if there is one.</param>
/// <param name="IsSingle">The effect can be found again under its name.</param>
/// <param name="EffectPrefab">In place of the template that is registered under the name.</param>
/// <param name="Time">Seconds, in place of the effect's own; only above 0.01.</param>
public sealed record SpawnEffectParam(string? Name, Vector3 Pos, Quaternion Rot, bool IsSingle, Template? EffectPrefab, Transform? Parent, float Time)
{
    public SpawnEffectParam() : this("", Vector3.Zero, Quaternion.Identity, false, null, null, 0)
    {
    }
}

/// <summary>A buff's effect that waits for its template.</summary>
public sealed record BuffEffectData(Entity TargetEntity, int BuffID, float BuffTime, int BuffEffectPos)
{
    /// <summary>Who the pooled body was when the wait began.</summary>
    public int TargetObjID { get; } = TargetEntity.ObjID;
}

/// <summary>An effect that a projectile shows some time into its flight.</summary>
public sealed class FXSetting
{
    public Template? FX;
    public float startTime;

    [Transient]
    public int StartTimeEventIdx { get; set; } = TimerManager.NoTimer;
}
