/*
 * Shows one source file between a list of files on the left and its controls on the right. Open
 * builds a lasting node with camera, orbit and wireframes, and calls Show, which rereads the
 * folder if asked, builds an Exhibit, enters it as the scene and makes a new Inspector for it. F5,
 * the button and the list all lead back to Show. A fault is kept as text and drawn until the next
 * Show clears it.
 */
using Client.Framework;
using Engine.Audio;
using Engine.Content;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Tools;
using ImGuiNET;

namespace Game.Viewer;

/// <summary>For whoever makes content: shows one source file as the engine reads it, and reads it again on F5, without a build.</summary>
internal sealed class ContentViewer(string folder) : Component
{
    private const float SideWidth = 280;
    private static readonly string[] Kinds = [".template", ".scene", ".glb", ".ogg", ".wav"];
    private static readonly Color FaultColor = new(1, 0.55f, 0.5f);

    /// <summary>
    /// Null until ReadFolder has run, so the first Show must be afresh.
    /// </summary>
    private ContentFolder _content = null!;
    private string[] _files = [];
    /// <summary>
    /// Kept from the last reading, so that the next can destroy them.
    /// </summary>
    private Shader[] _shaders = [];
    private Inspector? _inspector;
    private string _path = "";
    private string _filter = "";
    private string? _fault;

    /// <param name="folder">The sources.</param>
    /// <param name="file">What to show first, by its path from there or from the current folder.</param>
    public static void Open(string folder, string file)
    {
        // Each exhibit is loaded as a scene, and the viewer's own node has to outlive that.
        var node = new Node("Viewer") { KeepOverSceneLoads = true };
        node.Add(new Camera { FieldOfView = 40, Near = 0.1f, Far = 2500, CullingMask = Layers.MapCameraMask });
        node.AddComponent<SoundListener>();
        node.AddComponent<Orbit>();
        node.AddComponent<Wireframes>();
        // Show looks up the Orbit, so this comes after it is added. Started beside a "content"
        // folder of sources, "content/a/b.glb" becomes "a/b.glb"; a path not found from the
        // current folder is passed on as it is.
        node.Add(new ContentViewer(folder)).Show(File.Exists(file) ? Relative(folder, file) : file, afresh: true);
    }

    protected override void OnFrame()
    {
        if (Input.WasPressed(Key.F5))
        {
            Show(_path, afresh: true);
        }
    }

    protected override void OnImmediateGui()
    {
        using var type = Gui.Styled(new TextStyle(Color.White, 13));
        using (Gui.Area("Files", new Rect(8, 8, SideWidth, Screen.Height - 16), box: true))
        {
            ListFiles();
        }

        using (Gui.Area("Inspector", new Rect(Screen.Width - SideWidth - 8, 8, SideWidth, Screen.Height - 16), box: true))
        {
            ImGui.BeginChild("Parts");
            ImGui.TextWrapped(_path);
            ImGui.TextDisabled("Drag turns, Shift moves, wheel zooms");
            GetComponent<Wireframes>()!.OfferSwitches();
            _inspector?.Show();
            ImGui.EndChild();
        }

        if (_fault is not null)
        {
            // Fills the gap between the side panels: in a window 1280 wide it starts at 296 and is
            // 688 wide, which leaves 8 on either side.
            using var area = Gui.Area("Fault", new Rect(SideWidth + 16, 8, Screen.Width - 2 * SideWidth - 32, 110), box: true);
            ImGui.PushStyleColor(ImGuiCol.Text, FaultColor.Pack());
            ImGui.PushTextWrapPos();
            // Unformatted, so that a percent sign in a message is not read as a format.
            ImGui.TextUnformatted(_fault);
            ImGui.PopTextWrapPos();
            ImGui.PopStyleColor();
        }
    }

    /// <summary>
    /// Forward slashes on each platform, because paths are compared, cut at '/' and matched by
    /// prefix.
    /// </summary>
    private static string Relative(string folder, string file) => Path.GetRelativePath(folder, file).Replace('\\', '/');

    private void ListFiles()
    {
        if (ImGui.Button("Read again (F5)", new Vector2(-1, 0)))
        {
            Show(_path, afresh: true);
        }

        ImGui.SetNextItemWidth(-1);
        ImGui.InputTextWithHint("##filter", "only paths with", ref _filter, 100);
        ImGui.BeginChild("List");
        var matching = _files.Where(file => Kinds.Contains(Path.GetExtension(file)) && file.Contains(_filter, StringComparison.OrdinalIgnoreCase));
        // Groups by folder. For a file at the top LastIndexOf gives -1, which Max turns into an
        // empty heading.
        foreach (var group in matching.GroupBy(file => file[..Math.Max(0, file.LastIndexOf('/'))]))
        {
            ImGui.Separator();
            ImGui.TextDisabled(group.Key);
            foreach (string file in group)
            {
                // ImGui does not draw what follows "##"; the full path there keeps files of the
                // same name in different folders apart.
                if (ImGui.Selectable($"{Path.GetFileName(file)}##{file}", file == _path))
                {
                    Show(file, afresh: false);
                }
            }
        }

        ImGui.EndChild();
    }

    // What was shown before stays when the file has a fault.
    private void Show(string path, bool afresh)
    {
        // Compared before _path changes. Reading the same path again leaves the view as the user
        // turned it.
        bool isSame = path == _path && _inspector is not null;
        (_path, _fault) = (path, null);
        try
        {
            if (afresh)
            {
                ReadFolder();
            }

            // The exhibit is complete before Enter changes the scene and the inspector is
            // replaced, so a fault in building it leaves both alone.
            var exhibit = new Exhibit(_content, path);
            exhibit.Enter();
            _inspector = new Inspector(exhibit, _content, _files);
            if (!isSame)
            {
                GetComponent<Orbit>()!.TakeIn(exhibit);
            }

            Loading.UnloadUnused();
        }
        catch (Exception exception) when (exception is ContentException or IOException)
        {
            Log.Warning(_fault = exception.Message);
        }
    }

    private void ReadFolder()
    {
        _content = new ContentFolder(folder);
        _files = [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Relative(folder, file)).Order()];
        // The new shaders load before the old are destroyed, so one that fails to load leaves the
        // old set alive.
        Shader[] shaders = [.. _files.Where(file => file.EndsWith(".shader", StringComparison.Ordinal)).Select(_content.Load<Shader>)];
        Array.ForEach(_shaders, shader => shader.DestroyImmediate());
        _shaders = shaders;
    }
}
