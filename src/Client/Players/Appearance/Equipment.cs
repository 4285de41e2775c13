using Engine.Content;
using Engine.Physics;

namespace Client.Players;

public enum EquipmentType
{
    MELEE_WEAPON,
    RANGE_WEAPON,
    WING,
}

/// <summary>One kind of equipment of a character template: what is built, and on which bones.</summary>
public sealed class EquipmentInfo
{
    public string name = "";
    public EquipmentType type;
    public Template? equipmentObject;
    public List<AttachInfo> attachInfos = [];
}

/// <summary>An attach point, and its twin on the other side of the body.</summary>
public sealed class AttachInfo
{
    public const string R_HAND_TOKEN = "_R";
    public const string L_HAND_TOKEN = "_L";

    public Transform? attachTransform;

    [Transient]
    public Node? CharacterGO { private get; set; }

    public Transform? AttachMirrorTF { get; private set; }

    public static Transform? GetMirrorTransform(Node characterGO, Transform orgtTF)
    {
        string name = orgtTF.Name.IndexOf(R_HAND_TOKEN, StringComparison.Ordinal) > 0
            ? orgtTF.Name.Replace(R_HAND_TOKEN, L_HAND_TOKEN, StringComparison.Ordinal)
            : orgtTF.Name.Replace(L_HAND_TOKEN, R_HAND_TOKEN, StringComparison.Ordinal);
        Transform? mirror = null;
        Util.FindChildByName(name, characterGO.Transform, ref mirror);
        return mirror;
    }

    public void AutoFindMirrorTransform() =>
        AttachMirrorTF = CharacterGO is { } character && attachTransform is { } point ? GetMirrorTransform(character, point) : null;
}

/// <summary>What hangs on one attach point of a model: a weapon, or the place for wings.</summary>
public sealed class Equipment
{
    public string name = "";
    public EquipmentType type;

    public Node? EquipmentGO { get; set; }

    public Transform? EquipmentTF => field ??= EquipmentGO?.Transform;

    public Node? OwnerGO { get; set; }

    public SphereCollider? SphereCollider => field ??= EquipmentGO.Alive()?.GetComponent<SphereCollider>();

    public Transform? AttachTF { get; set; }

    public Transform? AttachMirrorTF { get; set; }

    /// <summary>The copy of <see cref="WeaponAvatarInfo.FX_Weapon"/> that came with the present weapon, and goes with it.</summary>
    internal Node? WeaponFx { get; set; }

    public void SetAttackRange(float attackRange)
    {
        if (SphereCollider is { } sphere)
        {
            sphere.Radius = attackRange;
        }
        else
        {
            LogManager.LogAlertDebug($"SphereCollider is null. name:{name}");
        }
    }

    public float GetAttackRange() => SphereCollider?.Radius ?? 0;
}
