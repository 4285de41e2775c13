/*
 * Turns ImGui's draw data into quads for the engine's renderer. Paint rebuilds one mesh and one
 * draw list each frame, and Add appends a command's triangles to the mesh along with a draw that
 * covers just that stretch. All draws share the glyph texture.
 */
using Engine.Rendering;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>Draws ImGui's triangles over the finished picture, through a camera that belongs to no scene.</summary>
internal sealed class GuiPainter(Texture glyphs)
{
    private readonly Camera _camera = Node.CreateDormant("Tools").Add(new Camera { Orthographic = true, Clear = ClearMode.DepthOnly });
    private readonly QuadMesh _mesh = new();
    private readonly DrawList _list = new();

    public void Paint(ImDrawDataPtr data)
    {
        // Half the height, centred on the screen, makes one unit one pixel with the origin at the
        // bottom left.
        _camera.OrthographicSize = Screen.Height / 2f;
        _camera.Transform.Position = new Vector3(Screen.Size / 2, -1);
        _mesh.Clear();
        _list.BeginEmpty(_camera);
        for (int i = 0; i < data.CmdListsCount; i++)
        {
            var source = data.CmdListsRange[i];
            for (int command = 0; command < source.CmdBuffer.Size; command++)
            {
                Add(source, source.CmdBuffer[command]);
            }
        }

        Drawing.Device.Draw(_list);
    }

    private static Vector2 FromBottom(float x, float y) => new(x, Screen.Height - y);

    private void Add(ImDrawListPtr source, ImDrawCmdPtr command)
    {
        // Must be read before Append, which adds to the count.
        int first = _mesh.QuadCount;
        var corners = _mesh.Append((int)command.ElemCount / 3);
        // Four corners are filled from three indices: corner 7 is in quad 1, so it reads index 3 +
        // 2 = 5, as corner 6 did.
        for (int i = 0; i < corners.Length; i++)
        {
            // A triangle is a quad whose last corner is its third again.
            var vertex = source.VtxBuffer[(int)command.VtxOffset + source.IdxBuffer[(int)command.IdxOffset + i / 4 * 3 + Math.Min(i % 4, 2)]];
            corners[i] = new Vertex(FromBottom(vertex.pos.X, vertex.pos.Y).AsVector3(), vertex.uv, vertex.col);
        }

        // X and Y are the top left, Z and W the bottom right. Flipping swaps the vertical ends: on
        // a screen 1000 high, 100 to 300 from the top becomes 700 to 900 from the bottom.
        var clip = command.ClipRect;
        _list.Add(new QuadDraw(_mesh, Material.Interface)
        {
            Texture = glyphs,
            FirstQuad = first,
            QuadCount = corners.Length / 4,
            Clip = Rect.FromCorners(FromBottom(clip.X, clip.W), FromBottom(clip.Z, clip.Y)),
        });
    }
}
