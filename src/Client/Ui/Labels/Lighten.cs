using Engine.Ui;

namespace Client.Ui;

/// <summary>Mixes white into a graphic's colours. Pure red or blue letters are hard to read inside a dark edge.</summary>
public sealed class Lighten : MeshModifier
{
    public float Share { get; set => Change(ref field, value); } = 0.5f;

    public override void ModifyMesh(UiMesh mesh)
    {
        foreach (ref var vertex in mesh.Vertices)
        {
            var color = Color.Unpack(vertex.Color);
            vertex.Color = Color.Mix(color, Color.White.WithAlpha(color.A), Share).Pack();
        }
    }
}
