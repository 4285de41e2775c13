namespace Engine.Ui;

/// <summary>Changes the quads of the graphic on its node whenever they are built. Several act in component order.</summary>
public abstract class MeshModifier : Component
{
    public Graphic? Graphic => Node?.GetComponent<Graphic>();

    public abstract void ModifyMesh(UiMesh mesh);

    internal void Apply(UiMesh mesh)
    {
        if (Enabled)
        {
            ModifyMesh(mesh);
        }
    }

    protected override void OnEnable() => Graphic?.MarkDirty();

    protected override void OnDisable() => Graphic?.MarkDirty();

    /// <summary>For setters: stores a different value and has the graphic built again.</summary>
    protected void Change<T>(ref T stored, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(stored, value))
        {
            stored = value;
            Graphic?.MarkDirty();
        }
    }
}
