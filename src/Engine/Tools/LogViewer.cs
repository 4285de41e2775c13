/*
 * Collects log lines all the time it is enabled, whether or not they are on view. Open adds a
 * Window component to the same node and hands it the queue itself, so new lines appear there as
 * they are kept. The window filters that queue afresh in each frame and destroys itself when
 * closed, while the lines stay with the viewer.
 */
using System.Collections.Concurrent;
using ImGuiNET;

namespace Engine.Tools;

/// <summary>Keeps the latest lines of the console and shows them in a window over the game.</summary>
public sealed class LogViewer : Component
{
    private const int MostLines = 500;

    /// <summary>
    /// Enumerating this queue works on a snapshot, so a line may be logged while the window is
    /// drawing.
    /// </summary>
    private readonly ConcurrentQueue<LogEntry> _lines = new();

    public bool IsShowing => GetComponent<Window>() is not null;

    public static LogViewer? Find() => Scenes.FindAll<LogViewer>().FirstOrDefault();

    public void Open() => Node.GetOrAddComponent<Window>().Lines = _lines;

    protected override void OnEnable() => Log.Written += Keep;

    protected override void OnDisable() => Log.Written -= Keep;

    private void Keep(LogEntry line)
    {
        _lines.Enqueue(line);
        // One line goes for each that comes: the 501st pushes out the oldest.
        if (_lines.Count > MostLines)
        {
            _lines.TryDequeue(out _);
        }
    }

    // A component of its own, so that a closed viewer does not keep the immediate-mode pass running.
    private sealed class Window : Component
    {
        /// <summary>
        /// The index is the lowest channel shown, so "Errors" lets through channels 2 and 3, the
        /// last two colours below.
        /// </summary>
        private static readonly string[] Levels = ["Everything", "Warnings and worse", "Errors"];

        private static readonly Color[] ChannelColors = [Color.White, new(1, 0.8f, 0.4f), new(1, 0.5f, 0.45f), new(1, 0.45f, 0.7f)];

        private string _filter = "";
        private int _level;
        /// <summary>
        /// Starts at zero, so the first frame places the window. After that the user's own placing
        /// holds until the screen changes its size.
        /// </summary>
        private Vector2 _placedFor;

        [Transient]
        public ConcurrentQueue<LogEntry> Lines { get; set; } = new();

        protected override void OnImmediateGui()
        {
            bool open = true;
            if (_placedFor != Screen.Size)
            {
                _placedFor = Screen.Size;
                ImGui.SetNextWindowPos(Screen.Size * 0.1f);
                ImGui.SetNextWindowSize(Screen.Size * 0.8f);
            }

            // Begin is false while the window is collapsed, yet End has to follow in either case.
            if (ImGui.Begin("Log", ref open))
            {
                _level = Gui.SelectionGrid(_level, Levels, Levels.Length);
                ImGui.InputTextWithHint("##filter", "only lines with", ref _filter, 100);
                ShowLines();
            }

            ImGui.End();
            // Waits until End, so that ImGui's window is complete before the component goes.
            if (!open)
            {
                Destroy();
            }
        }

        private void ShowLines()
        {
            ImGui.BeginChild("Lines", Vector2.Zero, border: false, ImGuiWindowFlags.HorizontalScrollbar);
            foreach (var line in Lines.Where(line => (int)line.Channel >= _level && line.Text.Contains(_filter, StringComparison.OrdinalIgnoreCase)))
            {
                Gui.Label(line.Text, ChannelColors[(int)line.Channel]);
            }

            // Follows new lines only while the view is at the bottom; whoever has scrolled up
            // keeps their place.
            if (ImGui.GetScrollY() >= ImGui.GetScrollMaxY())
            {
                ImGui.SetScrollHereY(1);
            }

            ImGui.EndChild();
        }
    }
}
