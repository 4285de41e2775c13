using Engine.Content;
using Engine.Rendering;

namespace Client.Players;

/// <summary>Tells the appearance command where a model's exchangeable parts are.</summary>
public sealed class AvatarInfo : Component
{
    /// <summary>The renderer that a change of clothes replaces.</summary>
    public SkinnedRenderer? body;

    /// <summary>Equipment pieces, in the order of a weapon item's resource list.</summary>
    public List<string> weaponNames = [];

    /// <summary>The first is the piece on which wings hang.</summary>
    public List<string> wingNames = [];

    /// <summary>What came with the present clothes, and goes with them.</summary>
    internal List<Node> ClothesEffects { get; } = [];
}

/// <summary>On a weapon template, and so on the piece that is built from one.</summary>
public sealed class WeaponAvatarInfo : Component
{
    /// <summary>For the class that swaps meshes.</summary>
    public MeshRenderer? weaponBody;

    /// <summary>For the classes that swap the renderer.</summary>
    public SkinnedRenderer? skinWeaponBody;

    /// <summary>An effect that comes along when this weapon is swapped in.</summary>
    public Template? FX_Weapon;
}

/// <summary>Names a weapon's effect nodes, from the weapon's root.</summary>
public sealed class EquipmentEffects : Component
{
    public string[]? effectPaths;
}
