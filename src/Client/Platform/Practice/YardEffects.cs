/*
 * Plays short visual effects on pooled practice figures: one-shot effects, a flash, and a burn
 * that ends with the figure's return to its pool. Flash and BurnAway both go through Paint, which
 * tweens a share from 0 to 1 and writes it into the skin's property block at each step.
 */
using Engine.Content;
using Engine.Rendering;
using Engine.Tweening;

namespace Client.Platform.Practice;

internal static class YardEffects
{
    private static readonly Color FlashColor = new(2.2f, 1.7f, 1.3f);
    private static readonly PropertyId Burnt = "_Amount";

    /// <summary>Plays an effect once; it goes back to its pool by itself.</summary>
    public static void Show(Template? effect, Vector3 position)
    {
        if (effect is not null)
        {
            ObjectPoolUtil.Spawn(effect, position, Quaternion.Identity, EffectPool.Name);
        }
    }

    public static void Flash(Node figure) =>
        Paint(figure, 0.3f, static (block, share) => block.SetColor(PropertyId.Color, Color.Mix(FlashColor, Color.White, share)));

    /// <summary>Burns the figure away, and then gives it back to the pool as it was.</summary>
    public static void BurnAway(Node figure, Material embers, float seconds)
    {
        var skin = figure.GetComponentInChildren<SkinnedRenderer>()!;
        // BurnAway swaps the whole material list, so the old one is kept for the figure's next
        // use.
        var own = skin.SharedMaterials;
        // One ember material per slot keeps the number of slots unchanged.
        skin.SharedMaterials = [.. own.Select(_ => embers)];
        Paint(figure, seconds, static (block, share) => block.SetFloat(Burnt, share)).Then(() =>
        {
            // The materials go back before Despawn, because the pool may hand the figure out again
            // afterwards.
            skin.SharedMaterials = own;
            ManagerUtil.ObjectPoolManager!.Despawn(figure, SparringPost.PoolName);
        });
    }

    private static Tween Paint(Node figure, float seconds, Action<PropertyBlock, float> paint)
    {
        var (skin, block) = (figure.GetComponentInChildren<SkinnedRenderer>()!, new PropertyBlock());
        return Tweens.Value(skin, 0f, 1f, seconds, share =>
        {
            paint(block, share);
            skin.SetPropertyBlock(block);
        }).Eased(Ease.Linear);
    }
}
