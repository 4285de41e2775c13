/*
 * A fixed table of animator names, each paired with a hash that is computed once, when the static
 * fields are set up. States and parameters share this one type, so the compiler does not notice
 * when one is passed where the other is meant; the two groups below are the guide.
 */
namespace LuaLayer;

/// <summary>The names of the animator states and parameters that all characters share, each with its hash.</summary>
public sealed class MyAnimatorState(string animatorStateName)
{
    // States. A monster is led into some of them by a flag of the same name.
    public static readonly MyAnimatorState SPAWN = new("Spawn");
    public static readonly MyAnimatorState IDLE = new("Idle");
    /// <summary>
    /// The text, not the field's name, is what gets hashed, and the one cannot be worked out from
    /// the other: this is "Xiuxian" with one capital, while HIT_REACT is "HitReact".
    /// </summary>
    public static readonly MyAnimatorState XIU_XIAN = new("Xiuxian");
    public static readonly MyAnimatorState WALK = new("Walk");
    public static readonly MyAnimatorState MOVE = new("Move");
    public static readonly MyAnimatorState RUN = new("Run");
    public static readonly MyAnimatorState ATTACK = new("Attack");
    public static readonly MyAnimatorState HIT_REACT = new("HitReact");
    public static readonly MyAnimatorState HIT_LIFT = new("HitLift");
    public static readonly MyAnimatorState HIT_LIFT_DOWN = new("HitLiftDown");
    public static readonly MyAnimatorState GET_UP = new("GetUp");
    public static readonly MyAnimatorState DEATH = new("Death");
    public static readonly MyAnimatorState DEATH_DOWN = new("DeathDown");
    public static readonly MyAnimatorState STUN = new("Stun");
    public static readonly MyAnimatorState TALK = new("Talk");
    public static readonly MyAnimatorState DASH = new("Dash");
    public static readonly MyAnimatorState DEACTIVATE = new("Deactivate");
    /// <summary>
    /// The mount states keep their underscores and inner capitals in the text. A change of case
    /// there would give another name to hash.
    /// </summary>
    public static readonly MyAnimatorState MOUNT_MOVE_NIU = new("Mount_Move_Niu");
    public static readonly MyAnimatorState MOUNT_MOVE_QILIN = new("Mount_Move_QiLin");
    public static readonly MyAnimatorState MOUNT_MOVE_DAXIANG = new("Mount_Move_DaXiang");
    public static readonly MyAnimatorState MOUNT_MOVE_SHIZI = new("Mount_Move_ShiZi");
    public static readonly MyAnimatorState MOUNT_MOVE_YANG = new("Mount_Move_Yang");
    public static readonly MyAnimatorState MOUNT_MOVE_LAOHU = new("Mount_Move_LaoHu");
    public static readonly MyAnimatorState MOUNT_MOVE_XIONGMAO = new("Mount_Move_XiongMao");
    public static readonly MyAnimatorState MOUNT_MOVE_MA = new("Mount_Move_Ma");
    public static readonly MyAnimatorState MOUNT_MOVE_LANG = new("Mount_Move_Lang");

    // Parameters.
    public static readonly MyAnimatorState HIT_PARTIAL = new("HitPartial");
    public static readonly MyAnimatorState MIRROR_HIT_REACT = new("MirrorHitReact");
    public static readonly MyAnimatorState MIRROR_ROTATE = new("MirrorRotate");
    public static readonly MyAnimatorState FRONT_BACK_WEIGHT = new("FrontBackWeight");
    public static readonly MyAnimatorState RIGHT_LEFT_WEIGHT = new("RightLeftWeight");
    public static readonly MyAnimatorState IDLE_ROTATE_WEIGHT = new("IdleRotateWeight");
    public static readonly MyAnimatorState LOOK_TARGET_ANGLE_WEIGHT = new("LookTargetAngleWeight");
    public static readonly MyAnimatorState SPEED = new("Speed");
    public static readonly MyAnimatorState MELEE_ATTACK = new("MeleeAttack");
    public static readonly MyAnimatorState DIRECTION = new("Direction");

    /// <summary>
    /// Has no setter, so Name and Hash cannot drift apart after construction.
    /// </summary>
    public string Name { get; } = animatorStateName;

    /// <summary>
    /// Equality between two instances is by reference, because the class defines none of its own. A
    /// second instance made from "Idle" is not equal to IDLE, though both have the same Hash;
    /// compare Hash or Name instead.
    /// </summary>
    public int Hash { get; } = NameHash.Of(animatorStateName);
}
