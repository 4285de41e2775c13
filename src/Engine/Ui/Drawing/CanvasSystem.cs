/*
 * Turns the hierarchy below the enabled canvases into a sorted list of batches, which serves both
 * drawing and touch. Changes only mark the order as stale; Prepare rebuilds it when next needed,
 * then fits the roots and measures the clips. The frame's canvas phase runs Refresh, which
 * prepares and fills the meshes, and Submit then draws the batches of one camera. Hit tests and
 * tab stops call Prepare themselves, so they don't depend on that phase having run since the last
 * change.
 */
using Engine.Interaction;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>What a graphic takes over from the nodes above it.</summary>
internal readonly record struct Surroundings(Canvas Root, CanvasBatch Batch, bool HasRaycaster, Group? Group, Clip? Clip);

/// <summary>Keeps the graphics of all canvases in drawing order, for the cameras and for the pointer.</summary>
internal sealed class CanvasSystem : IDrawSource, ISurface
{
    private readonly List<Canvas> _canvases = [];
    private readonly List<Canvas> _roots = [];
    private readonly List<(Clip Clip, Canvas Root)> _clips = [];
    private readonly List<CanvasBatch> _batches = [];
    private bool _orderIsStale;

    public CanvasSystem()
    {
        Services.Set<ISurface>(this);
        Services.Get<EventRouter>();
        Drawing.Add(this);
        Frame.On(FramePhase.Canvas, Refresh);
    }

    /// <summary>Something came, went or moved in the hierarchy.</summary>
    public static void NoteNewOrder() => Services.Find<CanvasSystem>()?._orderIsStale = true;

    public void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        _orderIsStale = true;
    }

    public void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        _orderIsStale = true;
    }

    public void Submit(DrawList list)
    {
        foreach (var batch in _batches)
        {
            // Submit doesn't rebuild the order, so a root destroyed since the last Prepare may
            // still be listed.
            if (batch.Root.Camera == list.Camera && batch.Root.IsAlive())
            {
                batch.Submit(list);
            }
        }
    }

    public void HitAll(Vector2 point, List<Node> hits)
    {
        Prepare();
        for (int i = _batches.Count - 1; i >= 0; i--)
        {
            _batches[i].HitAll(point, hits);
        }
    }

    public void ListTabStops(List<Node> stops)
    {
        Prepare();
        // The list is copied first because IsCovered calls Prepare, which may clear _roots during
        // the loop.
        foreach (var control in _roots.SelectMany(root => root.Node.GetComponentsInChildren<Control>()).ToList())
        {
            if (control is { Enabled: true, IsTabStop: true } && !IsCovered(control.Node) && !IsScrolledAway(control))
            {
                stops.Add(control.Node);
            }
        }
    }

    public bool IsCovered(Node node)
    {
        // Without a canvas, a rectangle or a graphic there is nothing to test, so the node counts
        // as uncovered.
        if (Canvas.RootOf(node) is null || node.GetComponent<UiRect>() is not { } rect || node.GetComponentInChildren<Graphic>() is null)
        {
            return false;
        }

        Prepare();
        // Only the middle is tested; a node covered just at its edges counts as free.
        var middle = rect.LocalToScreen(rect.Rect.Center);
        for (int i = _batches.Count - 1; i >= 0; i--)
        {
            if (_batches[i].Covers(node, middle) is { } covers)
            {
                return covers;
            }
        }

        // No canvas draws it.
        return true;
    }

    private static bool IsScrolledAway(Control control) =>
        control.Node.GetComponentInChildren<Graphic>()?.Placement.Around is { Clip: { } clip, Root: var root }
        && !clip.Box.Contains(Vector2.Transform(control.Area.Rect.Center, root.ToOwnSpace(control.Transform)));

    private void Refresh()
    {
        Prepare();

        // A glyph atlas that fills up starts anew, and the texts before that moment need their glyphs again.
        var atlas = Services.Get<GlyphAtlas>();
        // The first pass plus one for each allowed restart; the loop ends sooner once a whole pass
        // leaves the generation unchanged.
        int passes = GlyphAtlas.MostRestarts + 1;
        int generation;
        do
        {
            generation = atlas.Generation;
            foreach (var batch in _batches)
            {
                batch.Refresh();
            }
        }
        while (generation != atlas.Generation && --passes > 0);
    }

    private void Prepare()
    {
        // The order comes first since it fills both lists below, and the roots are fitted before
        // the clips are measured against them.
        if (_orderIsStale)
        {
            Order();
        }

        foreach (var root in _roots)
        {
            root.FitToScreen();
        }

        foreach (var (clip, root) in _clips)
        {
            clip.Measure(root);
        }
    }

    private void Order()
    {
        // Cleared before the walk, so that a change noted during it still leads to another
        // rebuild.
        _orderIsStale = false;
        _roots.Clear();
        _batches.Clear();
        _clips.Clear();
        foreach (var canvas in _canvases)
        {
            // RootOf also finds disabled canvases, so an enabled one beneath a disabled one is no
            // root, and its graphics are left out.
            if (Canvas.RootOf(canvas.Node) == canvas)
            {
                _roots.Add(canvas);
                Walk(canvas.Node, new Surroundings(canvas, canvas.Batch, false, null, null));
            }
        }

        // Sort isn't stable, but each place is unique: ranks (0, 0, 0), (0, 5, 1) and (0, 0, 2)
        // draw as places 0, 2, 1.
        _batches.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));
    }

    private void Walk(Node node, Surroundings around)
    {
        if (node.GetComponent<Canvas>() is { } canvas)
        {
            if (!canvas.Enabled)
            {
                // The whole branch is left out, nested canvases included.
                return;
            }

            around = Enter(canvas, around);
        }

        if (node.GetComponent<Group>() is { Enabled: true } group)
        {
            group.Outer = around.Group;
            around = around with { Group = group };
        }

        foreach (var component in node.Components)
        {
            if (component is Graphic { IsActiveAndEnabled: true } graphic)
            {
                around.Batch.Add(graphic, around);
            }
        }

        // This follows the node's own graphics, so a clip cuts only what lies below its node,
        // whereas a group, set earlier, covers the node too. Outer clips enter the list before
        // inner ones.
        if (node.GetComponent<Clip>() is { Enabled: true } clip)
        {
            clip.Outer = around.Clip;
            around = around with { Clip = clip };
            _clips.Add((clip, around.Root));
        }

        foreach (var child in node.Transform.Children)
        {
            if (child.Node.ActiveSelf)
            {
                Walk(child.Node, around);
            }
        }
    }

    private Surroundings Enter(Canvas canvas, Surroundings around)
    {
        // Any other nested canvas goes on filling the batch around it.
        if (canvas == around.Root || canvas.OverrideSorting)
        {
            canvas.Batch.Begin(around.Root, _batches.Count);
            _batches.Add(canvas.Batch);
            around = around with { Batch = canvas.Batch };
        }

        // The nearest canvas alone decides: a nested one without a raycaster turns it off for its
        // branch, even if the root has one.
        return around with { HasRaycaster = canvas.GetComponent<Raycaster>() is { Enabled: true } };
    }
}
