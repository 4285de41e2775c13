using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Shows a texture: what a camera has drawn, say. Without one it shows its colour.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture { get => field.Alive(); set; }

    public Rect Uv { get; set => Change(ref field, value); } = new(0, 0, 1, 1);

    /// <summary>Shows only the ellipse that fits the rectangle.</summary>
    public bool Round { get; set => Change(ref field, value); }

    internal override Texture? Picture => Texture;

    private protected override void Build(Rect rect)
    {
        if (Round)
        {
            SpriteQuads.AddDisc(Mesh, rect, Uv, ShownColor.Pack());
        }
        else
        {
            Mesh.AddQuad(rect, Uv, ShownColor.Pack());
        }
    }
}
