using Engine.Rendering;

namespace Engine.Ui;

/// <summary>A graphic's quads in its batch's mesh.</summary>
internal readonly record struct Slot(int First, int Quads, bool IsTaken);

/// <summary>Where a graphic lies in its root canvas, and how clear it is there.</summary>
internal sealed class Placement(Graphic graphic)
{
    private int? _version;
    private Matrix3x2 _toRoot;
    private (Matrix3x2 ToRoot, float Alpha) _written;
    private Rect _box;

    public Surroundings Around { get; private set; }

    public Slot Slot { get; set; }

    /// <summary>From the graphic's own space to the root canvas'.</summary>
    public Matrix3x2 ToRoot
    {
        get
        {
            int version = graphic.Transform.Version;
            if (version != _version)
            {
                _version = version;
                _toRoot = Around.Root.ToOwnSpace(graphic.Transform);
            }

            return _toRoot;
        }
    }

    /// <summary>Lit pixels per unit of the graphic's own space.</summary>
    public float PixelsPerUnit
    {
        get
        {
            var m = ToRoot;
            return MathF.Sqrt(MathF.Max(m.M11 * m.M11 + m.M12 * m.M12, m.M21 * m.M21 + m.M22 * m.M22)) * Around.Root.OwnToPixels.M11;
        }
    }

    public bool IsSeen => _written.Alpha > 0 && _box is { Width: > 0, Height: > 0 }
        && (Around.Clip is not { } clip || clip.Box.Intersect(_box) is { Width: > 0, Height: > 0 });

    /// <summary>Nothing above it in the hierarchy keeps the player from using it.</summary>
    public bool IsWithinReach => Around.HasRaycaster && Around.Group?.TakesTouches != false
        && Around.Root.Shows(graphic.Node.Layer) && ToRoot.GetDeterminant() != 0;

    public void MoveInto(Surroundings around)
    {
        _version = around.Root == Around.Root ? _version : null;
        Slot = around.Batch == Around.Batch ? Slot : default;
        Around = around;
    }

    /// <summary>Whether its vertices must be written again. Snapping puts its origin on the corner of a pixel.</summary>
    public bool Update(Vector2 nudge, bool snap)
    {
        var toRoot = ToRoot;
        if (nudge != Vector2.Zero)
        {
            toRoot.Translation = Vector2.Transform(nudge, toRoot);
        }

        if (snap)
        {
            var toPixels = Around.Root.OwnToPixels;
            var pixel = Vector2.Transform(toRoot.Translation, toPixels);
            toRoot.Translation += (Vector2.Round(pixel + new Vector2(0.01f)) - pixel) / toPixels.M11;
        }

        var now = (toRoot, Around.Group?.TotalAlpha ?? 1);
        bool changed = now != _written;
        _written = now;
        return changed;
    }

    /// <summary>What the graphic leaves of its slot becomes quads of no size.</summary>
    public void Write(ReadOnlySpan<Vertex> own, Span<Vertex> slot)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (int i = 0; i < own.Length; i++)
        {
            var point = Vector2.Transform(own[i].Position.AsVector2(), _written.ToRoot);
            uint color = own[i].Color;
            slot[i] = new(new(point, 0), own[i].Uv, color & 0xFFFFFF | (uint)((color >> 24) * _written.Alpha + 0.5f) << 24);
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }

        slot[own.Length..].Clear();
        _box = own.IsEmpty ? default : Rect.FromCorners(min, max);
    }

    public bool IsTouchedAt(Vector2 pointInRoot) => graphic.Touchable
        && Around.Clip?.Box.Contains(pointInRoot) != false
        && Matrix3x2.Invert(ToRoot, out var toOwn)
        && graphic.Area.Rect.Contains(Vector2.Transform(pointInRoot, toOwn))
        && IsWithinReach;
}
