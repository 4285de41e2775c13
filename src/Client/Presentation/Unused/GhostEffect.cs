using Engine.Pooling;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>A pooled ghost: its rim glows in a colour, dims at the end, and it goes back to the pool "Fx".</summary>
public sealed class GhostEffect : Component, IPoolListener
{
    private static readonly PropertyId RimColor = "_RimColor";

    public float durationTime = 1;

    /// <summary>The last seconds of <see cref="durationTime"/>.</summary>
    public float fadeTime = 0.5f;

    public Color color = Color.White;

    private readonly PropertyBlock _block = new();
    private List<Renderer> _renderers = [];
    private Vector4 _rim;
    private float _secondsLeft;

    void IPoolListener.OnSpawn()
    {
        _secondsLeft = durationTime;
        Tint(color.WithAlpha(1).ToVector());
    }

    void IPoolListener.OnDespawn()
    {
    }

    protected override void OnCreate() => _renderers = Node.GetComponentsInChildren<Renderer>();

    protected override void OnFrame()
    {
        if ((_secondsLeft -= Time.Delta) <= 0)
        {
            EffectPool.GiveBack(Node);
        }
        else if (_secondsLeft < fadeTime)
        {
            Tint(_rim * (_secondsLeft / fadeTime));
        }
    }

    private void Tint(Vector4 rim)
    {
        _rim = rim;
        _block.SetColor(RimColor, Color.FromVector(rim));
        foreach (var renderer in _renderers)
        {
            renderer.Alive()?.SetPropertyBlock(_block);
        }
    }
}
