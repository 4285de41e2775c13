using Engine.Content;

namespace Client.Presentation;

/// <summary>The pool that all effects come from.</summary>
internal static class EffectPool
{
    public const string Name = "Fx";

    /// <summary>At the origin, for a caller who will hang it somewhere.</summary>
    public static Node? Take(Template template) => ObjectPoolUtil.Spawn(template, Vector3.Zero, Quaternion.Identity, Name);

    public static void GiveBack(Node effect) =>
        ObjectPoolUtil.Despawn(effect, Name, returnToPool: true);
}
