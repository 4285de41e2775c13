namespace Engine;

/// <summary>Loaded or generated data that nodes share: a template, mesh, texture, material, clip or text.</summary>
public abstract class Asset : EngineObject
{
    public override string Name { get; set; } = "";

    /// <summary>Raised once, so that whoever holds a copy elsewhere (the graphics card, say) can free it.</summary>
    public event Action<Asset>? Destroyed;

    public sealed override void DestroyImmediate()
    {
        if (IsDestroyed)
        {
            return;
        }

        IsDestroyed = true;
        Guard.Run(this, this, static asset => asset.OnDestroy());
        Guard.Raise(Destroyed, this);
        Destroyed = null;
    }

    protected virtual void OnDestroy()
    {
    }
}
