using Engine.Rendering;

namespace Client.Combat;

/// <summary>The effects of allies are faint, so that one's own stand out. Those of enemies warn.</summary>
internal static class EffectOpacity
{
    private static readonly PropertyBlock Faint = MakeFaint();

    /// <summary>Sets what is shown of a pooled effect by whose it is now.</summary>
    public static void Set(Node effect, Node? character)
    {
        using var _ = ListPool<Renderer>.Rent(out var renderers);
        effect.GetComponentsInChildren(renderers, includeInactive: true);
        var block = For(character);
        foreach (var renderer in renderers)
        {
            renderer.SetPropertyBlock(block);
        }
    }

    public static PropertyBlock? For(Node? character) => IsAllys(character.Alive()?.GetComponent<Player>()) ? Faint : null;

    private static bool IsAllys(Player? player) =>
        player is not null && !EntityUtil.IsMaster(player.ObjID) && player.EntityBasicInfo is PlayerBasicInfo record && !SkillUtil.CanPK(record);

    private static PropertyBlock MakeFaint()
    {
        var block = new PropertyBlock();
        block.SetFloat("_Opacity", 0.4f);
        block.SetFloat("_Halo", 0.1f);
        return block;
    }
}
