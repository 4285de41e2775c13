/*
 * Draws debug shapes into the scene as three separate sets: reported positions, the navigation
 * mesh and a grid. Each set records its own nodes and can be switched alone, while a common root
 * node parents them all. Keys are polled in OnFrame, and the panel drawn in OnImmediateGui calls
 * the same toggles that other code may call. Position reports add shapes only while their set is
 * on; the mesh and the grid are drawn once, at the moment they are switched on.
 */
using Engine.Content;
using Engine.Interaction;
using Engine.Navigation;
using Engine.Rendering;
using Engine.Tools;
using Net.Message;

namespace LuaLayer;

/// <summary>F10 offers drawings of the navigation mesh, a grid, and reported positions. F11 records the packets that are sent.</summary>
public sealed class DebugDrawManager : Manager
{
    private const string RootName = "DebugDrawGO";
    private const int GridCells = 25;
    private const int UsualCellWidth = 20;
    private const float LineWidth = 0.1f;

    private readonly Drawing _positions = new();
    private readonly Drawing _navigation = new();
    private readonly Drawing _grid = new();
    private Node? _root;
    private string _gridHeightText = "";
    private string _cellWidthText = "";

    /// <summary>
    /// Must be set before OnCreate runs, which reads the mesh renderer on its root.
    /// </summary>
    public Template SphereObj { get; set; } = null!;

    // Each of these has a line renderer.
    public Template HitflyObj { get; set; } = null!;

    public Template RedLineObj { get; set; } = null!;

    public Template GreenLineObj { get; set; } = null!;

    public bool debugDraw { get; private set; }

    // Made again after a change of scene has taken it.
    private Node Root => _root = _root.Alive() ?? new Node(RootName);

    public void TogglePositions() => _positions.Toggle();

    public void ToggleNavigation()
    {
        // The set is switched first because the drawing step looks at IsOn. When this switches it
        // off, Toggle has already removed the nodes and the drawing step returns at once.
        _navigation.Toggle();
        DrawNavigation();
    }

    public void ToggleGrid()
    {
        _grid.Toggle();
        DrawGrid9();
    }

    public void DrawHitBackPos(Vector3 srcPos, Vector3 destPos)
    {
        if (_positions.IsOn)
        {
            AddLine(_positions, HitflyObj, srcPos, destPos).Transform.Position = destPos;
        }
    }

    public void DrawMonsterPos(Vector3 targetPos) => Mark(targetPos, new Color(1, 0, 0));

    public void DrawPlayerPos(int id, Vector3 pos, bool stop) => Mark(pos, stop ? new Color(0, 1, 0) : new Color(1, 1, 0), size: 0.2f);

    /// <summary>
    /// Clearing also switches each set off, so after a change of scene a drawing has to be toggled
    /// again. The next shape makes a new root.
    /// </summary>
    public void clearAllObjects()
    {
        Array.ForEach([_positions, _navigation, _grid], drawing => drawing.Clear());
        _root.Alive()?.Destroy();
        _root = null;
    }

    public void activeSceneChanged(string? oldScene, string? curScene) => clearAllObjects();

    /// <summary>
    /// A mesh that the template already has is kept; only a missing one is filled in.
    /// </summary>
    protected override void OnCreate() => SphereObj.Root.GetComponent<MeshRenderer>()!.Mesh ??= Shapes.Sphere(segments: 8, rings: 6);

    protected override void OnFrame()
    {
        if (Input.WasPressed(Key.F10))
        {
            // Runs before the flag flips, so the panel opens and closes with no shapes left over
            // and all sets off.
            clearAllObjects();
            debugDraw = !debugDraw;
            _root = debugDraw ? Root : null;
            Log.Information("<color=blue>F10....................</color>");
        }

        if (Input.WasPressed(Key.F11))
        {
            NetMsgRecorder.Instance.MsgRecordEnabled = !NetMsgRecorder.Instance.MsgRecordEnabled;
        }
    }

    protected override void OnImmediateGui()
    {
        if (!debugDraw)
        {
            return;
        }

        // Sizes follow the screen: at 1920 by 1080 a cell is 384 by 72 and the text size is 36.
        var cell = new Vector2(Screen.Width / 5f, Screen.Height / 15f);
        using var style = Gui.Styled(new TextStyle(Color.White, 36 * Screen.Height / 1080));
        using var area = Gui.Area(RootName, new Rect(0, 0, cell.X * 1.07f, cell.Y * 5.6f), box: true);
        if (Gui.Button("路径同步点", cell))
        {
            TogglePositions();
        }

        if (Gui.Button("NavMesh导航路径", cell))
        {
            ToggleNavigation();
        }

        ToolFields.Digits("height", ref _gridHeightText, cell.X);
        ToolFields.Digits("width", ref _cellWidthText, cell.X);
        if (Gui.Button("九宫格", cell))
        {
            ToggleGrid();
        }
    }

    private void DrawNavigation()
    {
        // Without a mesh the pattern fails on null, and the set stays on with nothing in it.
        if (!_navigation.IsOn || Navigator.Mesh?.Triangulate() is not var (vertices, indices))
        {
            return;
        }

        foreach (var vertex in vertices)
        {
            var sphere = Add(_navigation, SphereObj);
            sphere.Transform.Position = vertex;
            sphere.GetComponent<Renderer>()!.SharedMaterial!.Color = new Color(1, 0, 0);
        }

        for (int i = 0; i < indices.Length; i++)
        {
            // Indices come in threes, one triple per triangle, and the third corner leads back to
            // the first: 3, 4 and 5 are joined to 4, 5 and 3. An edge shared by two triangles is
            // drawn twice.
            int next = i % 3 == 2 ? i - 2 : i + 1;
            AddLine(_navigation, RedLineObj, vertices[indices[i]], vertices[indices[next]]).SharedMaterial!.Color = new Color(0, 0, 1);
        }
    }

    private void DrawGrid9()
    {
        // An empty or too large number falls back to height 0 and to the usual cell width.
        float height = ToolFields.Number(_gridHeightText) ?? 0;
        float width = ToolFields.Number(_cellWidthText) ?? UsualCellWidth;
        for (int cell = 0; _grid.IsOn && cell < GridCells * GridCells; cell++)
        {
            // Integer division picks the step along X and the remainder the step along Z. With
            // width 20, cell 27 starts at X 20 and Z 40, since 27 / 25 is 1 and 27 % 25 is 2.
            var corner = new Vector3(cell / GridCells * width, height, cell % GridCells * width);
            // Two lines per cell are enough inside the grid, because the neighbours draw the other
            // two sides; that makes 1250 lines for 625 cells.
            AddLine(_grid, GreenLineObj, corner, corner + Vector3.Forward * width);
            AddLine(_grid, GreenLineObj, corner, corner + Vector3.Right * width);
        }
    }

    private void Mark(Vector3 position, Color color, float? size = null)
    {
        if (_positions.IsOn)
        {
            // A new sphere is added for each report and none is moved, so they pile up into a
            // trail until the set is toggled or cleared.
            var sphere = Add(_positions, SphereObj);
            (sphere.Transform.Position, sphere.Transform.LocalScale) = (position, size is { } metres ? new(metres) : sphere.Transform.LocalScale);
            sphere.GetComponent<Renderer>()!.Material.Color = color;
        }
    }

    private LineRenderer AddLine(Drawing drawing, Template template, Vector3 from, Vector3 to)
    {
        // The template must carry a line renderer, or the next statement fails on null.
        var line = Add(drawing, template).GetComponent<LineRenderer>()!;
        (line.Points, line.StartWidth, line.EndWidth) = ([from, to], LineWidth, LineWidth);
        return line;
    }

    private Node Add(Drawing drawing, Template template)
    {
        // The node is recorded as well as parented, so that one set can be cleared without
        // touching the others under the same root.
        drawing.Nodes.Add(template.Instantiate(Root));
        return drawing.Nodes[^1];
    }

    private sealed class Drawing
    {
        public List<Node> Nodes { get; } = [];

        public bool IsOn { get; private set; }

        public void Toggle()
        {
            // Read before Clear, which resets IsOn; otherwise the toggle could only ever switch
            // on.
            bool wasOn = IsOn;
            Clear();
            IsOn = !wasOn;
        }

        public void Clear()
        {
            // A node may already have gone with its scene or root, hence the check before
            // destroying it.
            Nodes.ForEach(node => node.Alive()?.Destroy());
            Nodes.Clear();
            IsOn = false;
        }
    }
}
