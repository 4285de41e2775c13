using Engine.Content;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>A run with a root canvas, its camera, and a device that remembers what was drawn last.</summary>
public sealed class Desk : IDisposable
{
    public const int HiddenLayer = 25;

    /// <param name="children">The canvas' children, as in a template.</param>
    public Desk(string children)
    {
        Services.Set<IGraphicsDevice>(new Recorder(Drawn));
        string template = $$"""
            layer: 5
            UiRect:
            Canvas:
            Raycaster:
            children:
              Camera: { Camera: { cullingMask: 32 } }
              {{children.ReplaceLineEndings("\n  ")}}
            """;
        Root = new ContentFolder(("Desk.template", template)).Load<Template>("Desk.template").Instantiate();
        Host.Step();
    }

    public HeadlessHost Host { get; } = new();

    public Node Root { get; }

    public List<DrawItem> Drawn { get; } = [];

    public Node this[string path] => Root.FindChild(path)!;

    public static Vertex[] VerticesOf(DrawItem item) => [.. item.Quads!.Vertices.Slice(item.FirstIndex / 6 * 4, item.IndexCount / 6 * 4)];

    public T Get<T>(string path) where T : class => this[path].GetComponent<T>()!;

    /// <summary>A point on the screen, from the middle of that node.</summary>
    public Vector2 At(string path, float right = 0, float up = 0) =>
        Get<UiRect>(path).LocalToScreen(Get<UiRect>(path).Rect.Center) + new Vector2(right, up);

    /// <summary>Runs frames until every report of the devices has had its turn.</summary>
    public void Settle()
    {
        do
        {
            Host.Step();
        }
        while (Services.Get<InputState>().Reports.Count > 0);
    }

    public void Click(Vector2 point)
    {
        InputFeed.Click(point);
        Settle();
    }

    /// <summary>Moves the pointer there, and then sets the button.</summary>
    public void Point(Vector2 point, bool held)
    {
        InputFeed.MovePointer(point);
        InputFeed.SetButton(held);
        Settle();
    }

    public void Strike(params Key[] keys)
    {
        InputFeed.Strike(keys);
        Settle();
    }

    public void Type(string text)
    {
        InputFeed.Type(text);
        Settle();
    }

    public void Dispose()
    {
        Host.Dispose();
        Assert.Empty(Host.Problems);
    }

    private sealed class Recorder(List<DrawItem> drawn) : HeadlessDevice
    {
        public override void BeginFrame() => drawn.Clear();

        public override void Draw(DrawList list) => drawn.AddRange(Enumerable.Range(0, list.Count).Select(index => list[index]));
    }
}
