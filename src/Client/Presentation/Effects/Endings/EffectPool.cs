using Engine.Content;

namespace Client.Presentation;

/// <summary>The pool that all effects come from.</summary>
internal static class EffectPool
{
    public const string Name = "Fx";

    /// <summary>For a caller who will hang it on that character: its sound plays at once.</summary>
    public static Node? Take(Template template, Transform carrier) => ObjectPoolUtil.Spawn(template, carrier.Position, Quaternion.Identity, Name);

    public static void GiveBack(Node effect) =>
        ObjectPoolUtil.Despawn(effect, Name, returnToPool: true);
}
