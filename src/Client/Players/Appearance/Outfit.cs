using Engine.Pooling;
using Engine.Rendering;

namespace Client.Players;

/// <summary>
/// On a model: what <see cref="AvatarCommand"/> has put on it. In its pool a body keeps whatever it still wears. Its next owner
/// makes the renderers known anew, and gets nothing that the last one was waiting for.
/// </summary>
internal sealed class Outfit : Component, IPoolListener
{
    /// <summary>The item in hand; null before the first and while another is on its way.</summary>
    public int? Weapon { get; set; }

    /// <inheritdoc cref="Weapon"/>
    public int? Clothes { get; set; }

    public List<Renderer>? WeaponRenderers { get; set; }

    public List<Renderer>? ClothesRenderers { get; set; }

    public List<Node> WeaponEffects { get; } = [];

    public Node? Wing { get => field.Alive(); set; }

    public Node? Dragon { get => field.Alive(); set; }

    public LatestLoads<EquipType> Loads { get; } = new();

    public static Outfit Of(Node model) => model.GetOrAddComponent<Outfit>();

    public void DestroyWeaponEffects()
    {
        WeaponEffects.ForEach(effect => effect.Alive()?.Destroy());
        WeaponEffects.Clear();
    }

    public void OnSpawn()
    {
    }

    public void OnDespawn()
    {
        (WeaponRenderers, ClothesRenderers) = (null, null);
        Loads.CancelAll();
    }

    protected override void OnDestroy() => Loads.CancelAll();
}
