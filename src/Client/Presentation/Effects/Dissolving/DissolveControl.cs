using Engine.Rendering;

namespace Client.Presentation;

public sealed class DissolveObject
{
    public Node? target;
}

/// <summary>Raises "_Amount" in its targets' own materials from 0 towards 1. They must have a dissolve shader already.</summary>
public sealed class DissolveControl : Component
{
    public static readonly PropertyId Amount = "_Amount";

    public bool playAwake;
    public float fadeTime = 2;
    public List<DissolveObject> targets = [];

    private bool _isRunning;
    private float _inverseFadeTime;
    private float _elapsed;

    public static void SetFadeAmount(Node? obj, float amount)
    {
        if (obj.Alive()?.GetComponent<Renderer>() is { SharedMaterial: not null } renderer)
        {
            renderer.Material.SetFloat(Amount, amount);
        }
    }

    public void PlayDissolve() => (_isRunning, _elapsed) = (true, 0);

    /// <summary>Gives every slot of the renderer the one material, since a model has a slot for each kind of surface.</summary>
    internal static void Cover(Renderer? renderer, Material? material)
    {
        if (renderer is not null && material is not null)
        {
            renderer.Materials = [.. Enumerable.Repeat(material, Math.Max(renderer.SharedMaterials.Length, 1))];
        }
    }

    /// <summary>With a copy of its own, so that the amount of one corpse does not show on the next.</summary>
    internal static void CoverWithCopy(Renderer? renderer, Material? material)
    {
        if (renderer is not null && material is not null)
        {
            renderer.SharedMaterial = material;
            Cover(renderer, renderer.Material);
        }
    }

    protected override void OnCreate() => (_inverseFadeTime, _isRunning) = (1 / fadeTime, playAwake);

    protected override void OnFrame()
    {
        if (!_isRunning || _elapsed >= fadeTime)
        {
            return;
        }

        foreach (var entry in targets)
        {
            SetFadeAmount(entry.target, _elapsed * _inverseFadeTime);
        }

        _elapsed += Time.Delta;
        _isRunning = _elapsed <= fadeTime;
    }
}
