using Engine.Rendering;

namespace Client.Presentation;

/// <summary>Sets the texture offset of its renderer's materials from the game's time.</summary>
public sealed class UVScroller : Component
{
    public float scrollSpeedX = 0.1f;
    public float scrollSpeedY = 0.1f;

    /// <summary>Works on copies; otherwise everything that shares the materials scrolls.</summary>
    public bool instantiate = true;

    /// <summary>The renderer's materials.</summary>
    public Material[] lastMtlG = [];

    private Material[] _scrolled = [];

    /// <summary>What the names of its copies end with.</summary>
    public string tail => "_theyKilledKenny_" + InstanceId;

    protected override void OnStart()
    {
        _scrolled = lastMtlG;
        if (instantiate && lastMtlG is [var first, ..] && !first.Name.Contains(tail, StringComparison.Ordinal))
        {
            _scrolled = Array.ConvertAll(lastMtlG, shared => new Material(shared) { Name = shared.Name + tail });
            GetComponent<Renderer>()?.SharedMaterials = _scrolled;
        }
    }

    protected override void OnFixedStep()
    {
        foreach (var material in _scrolled)
        {
            material.SetTextureOffset(PropertyId.MainTexture, Time.Now * new Vector2(scrollSpeedX, scrollSpeedY));
        }
    }

    protected override void OnDestroy()
    {
        GetComponent<Renderer>()?.SharedMaterials = lastMtlG;
        foreach (var copy in _scrolled.Except(lastMtlG))
        {
            copy.Destroy();
        }
    }
}
