/*
 * Packs the quads of many graphics into one mesh and draws them with as few calls as their order
 * allows. CanvasSystem calls Begin and then Add for each graphic when the hierarchy changes;
 * Refresh later brings the mesh up to date, and Submit draws from it. Graphics is the current
 * order, which the touch tests use, while _packed is the order the mesh was last built for, so the
 * two can differ between Begin and Refresh.
 */
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// The graphics of one sorting order, with all their quads in one mesh in the root canvas' space.
/// Each has a slot there that it rewrites alone; one that outgrows its slot moves to the end.
/// </summary>
internal sealed class CanvasBatch(Canvas canvas)
{
    private const int SpareQuads = 256;

    private readonly QuadMesh _mesh = new();
    private readonly List<Graphic> _packed = [];
    private int _abandonedQuads;
    private bool _mayHaveChanged;

    public Canvas Root { get => field ?? canvas; private set; }

    /// <summary>Sheets are drawn in rising order of this.</summary>
    public (float Depth, int Order, int Place) Rank { get; private set; }

    public List<Graphic> Graphics { get; } = [];

    public void Begin(Canvas root, int place)
    {
        Root = root;
        // The depth comes from the root's camera but the order from this batch's own canvas;
        // place, the number of batches begun before, settles ties.
        Rank = (root.Camera?.Depth ?? 0, canvas.SortingOrder, place);
        Graphics.Clear();
        _mayHaveChanged = true;
    }

    public void Add(Graphic graphic, Surroundings around)
    {
        graphic.Placement.MoveInto(around);
        Graphics.Add(graphic);
    }

    public void Refresh()
    {
        bool reordered = _mayHaveChanged && !Graphics.SequenceEqual(_packed);
        _mayHaveChanged = false;
        // Slots left behind are reclaimed only by packing anew. With 1000 quads in the mesh that
        // happens above 756 abandoned ones; with 512 or fewer it can't happen for this reason.
        if (reordered || _abandonedQuads > _mesh.QuadCount / 2 + SpareQuads)
        {
            _mesh.Clear();
            _abandonedQuads = 0;
            _packed.Clear();
            _packed.AddRange(Graphics);
            // Without a slot, each graphic is written again in the loop below, whether or not it
            // changed.
            _packed.ForEach(static graphic => graphic.Placement.Slot = default);
        }

        foreach (var graphic in _packed)
        {
            // Refresh stands first so that it also runs for a graphic without a slot, before Write
            // reads its mesh.
            if (graphic.Refresh() || !graphic.Placement.Slot.IsTaken)
            {
                Write(graphic);
            }
        }
    }

    public void Submit(DrawList list)
    {
        var run = default(Run);
        foreach (var graphic in _packed)
        {
            var placement = graphic.Placement;
            if (!placement.IsSeen || graphic.IsDestroyed)
            {
                continue;
            }

            var (first, count, _) = placement.Slot;
            var look = new Look(graphic.Picture, graphic.Material, graphic.Node.Layer, placement.Around.Clip?.Box);
            // The underlay's quads lead the slot and differ only in texture: with a slot of 6 from
            // 10 and 2 under, 10 and 11 take the underlay's texture and 12 to 15 the picture.
            if (graphic.Underlay is { Quads: > 0 and var under } underlay)
            {
                Extend(list, ref run, new(look with { Texture = underlay.Texture }, first, under));
                (first, count) = (first + under, count - under);
            }

            Extend(list, ref run, new(look, first, count));
        }

        Submit(list, run);
    }

    public void HitAll(Vector2 screen, List<Node> hits)
    {
        var point = ToRoot(screen);
        // What is drawn last lies on top, so going backwards lists the topmost node first.
        for (int i = Graphics.Count - 1; i >= 0; i--)
        {
            if (Graphics[i].Placement.IsTouchedAt(point))
            {
                hits.Add(Graphics[i].Node);
            }
        }
    }

    /// <summary>Looks from the top for a part of the node, or for something else that takes a touch there; null if it finds neither.</summary>
    public bool? Covers(Node node, Vector2 screen)
    {
        var point = ToRoot(screen);
        for (int i = Graphics.Count - 1; i >= 0; i--)
        {
            if (Graphics[i].Transform.IsChildOf(node.Transform))
            {
                return !Graphics[i].Placement.IsWithinReach;
            }

            if (Graphics[i].Placement.IsTouchedAt(point))
            {
                return true;
            }
        }

        // Null lets the caller go on to the batch beneath.
        return null;
    }

    private Vector2 ToRoot(Vector2 screen) => Matrix3x2.Invert(Root.OwnToScreen, out var toRoot) ? Vector2.Transform(screen, toRoot) : default;

    private void Write(Graphic graphic)
    {
        var placement = graphic.Placement;
        int quads = graphic.Mesh.QuadCount;
        // A graphic that shrinks keeps its larger slot. One that grows from 4 quads to 6 in a mesh
        // of 30 gets the slot from 30 and abandons 4; it still draws in its old turn, since Submit
        // follows _packed.
        if (!placement.Slot.IsTaken || quads > placement.Slot.Quads)
        {
            _abandonedQuads += placement.Slot.Quads;
            placement.Slot = new(_mesh.QuadCount, quads, IsTaken: true);
            _mesh.Append(quads);
        }

        placement.Write(graphic.Mesh.Vertices, _mesh.Edit(placement.Slot.First, placement.Slot.Quads));
    }

    private void Extend(DrawList list, ref Run run, Run next)
    {
        // Only quads that follow directly in the mesh and look the same may join; anything else
        // ends the run, which keeps the drawing order.
        if (next.First == run.First + run.Count && next.Look == run.Look)
        {
            run = run with { Count = run.Count + next.Count };
            return;
        }

        Submit(list, run);
        run = next;
    }

    private void Submit(DrawList list, Run run) => list.Add(new QuadDraw(_mesh, run.Look.Material ?? Material.Interface)
    {
        FirstQuad = run.First,
        QuadCount = run.Count,
        Matrix = Root.Transform.LocalToWorld,
        Texture = run.Look.Texture.Alive() ?? Texture.White,
        Layer = run.Look.Layer,
        SortingOrder = Rank.Order,
        Clip = run.Look.Clip,
    });

    private readonly record struct Look(Texture? Texture, Material? Material, int Layer, Rect? Clip);

    /// <summary>Neighbouring quads that one call can draw.</summary>
    private readonly record struct Run(Look Look, int First, int Count);
}
