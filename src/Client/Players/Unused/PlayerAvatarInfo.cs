using Engine.Content;

namespace Client.Players;

/// <summary>A look: a body with the items in its hand and on its back.</summary>
public sealed class PlayerAvatarInfo
{
    public int weaponID;
    public int clothesID;
    public Template? prefab;
}
