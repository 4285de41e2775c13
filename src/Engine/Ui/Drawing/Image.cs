using Engine.Rendering;

namespace Engine.Ui;

/// <summary>From where an image is uncovered as its fill amount grows.</summary>
public enum ImageFill
{
    None,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,

    /// <summary>Like a clock's hand, from the top.</summary>
    Clockwise,
    Anticlockwise,
}

/// <summary>How a sprite without a border meets a rectangle of another shape.</summary>
public enum ImageFit
{
    Stretch,

    /// <summary>All of it shows, undistorted.</summary>
    Contain,

    /// <summary>It covers the rectangle, undistorted, and loses what stands out.</summary>
    Cover,
}

/// <summary>Shows a sprite, sliced if it has a border. Without one it shows its colour.</summary>
public sealed class Image : Graphic
{
    private Sprite? _stateSprite;
    private Sprite? _fadingOut;
    private float _fadeEnd;
    private float _fadeSeconds;

    public Sprite? Sprite { get => field.Alive(); set => Change(ref field, value); }

    public ImageFit Fit { get; set => Change(ref field, value); }

    public ImageFill Fill { get; set => Change(ref field, value); }

    /// <summary>0 to 1; counts with a <see cref="Fill"/>.</summary>
    public float FillAmount { get; set => Change(ref field, Maths.Clamp01(value)); } = 1;

    /// <summary>The sprite, or the one that a control's state puts in its place.</summary>
    public Sprite? ShownSprite => _stateSprite.Alive() ?? Sprite;

    internal override Texture? Picture => ShownSprite?.Texture;

    internal void ShowState(Sprite? sprite, float fadeSeconds)
    {
        var before = ShownSprite;
        if (Change(ref _stateSprite, sprite))
        {
            // Modifiers reorder the quads, and only what has been seen can fade.
            bool fades = fadeSeconds > 0 && Mesh.QuadCount > 0 && GetComponent<MeshModifier>() is null;
            (_fadingOut, _fadeSeconds, _fadeEnd) = (fades ? before : null, fadeSeconds, Time.UnscaledNow + fadeSeconds);
        }
    }

    private protected override bool IsOutdated() => _fadingOut is not null;

    private protected override void Build(Rect rect)
    {
        var color = ShownColor;
        _fadingOut = Time.UnscaledNow < _fadeEnd ? _fadingOut.Alive() : null;
        if (_fadingOut is not null)
        {
            Add(_fadingOut, rect, color.Pack());
            color.A *= 1 - (_fadeEnd - Time.UnscaledNow) / _fadeSeconds;
        }

        Underlay = (_fadingOut?.Texture, Mesh.QuadCount);
        Add(ShownSprite, rect, color.Pack());
    }

    private void Add(Sprite? sprite, Rect rect, uint color)
    {
        if (rect.Width <= 0 || rect.Height <= 0)
        {
            return;
        }

        var uv = sprite?.Uv ?? new Rect(0, 0, 1, 1);
        if (Fill is ImageFill.Clockwise or ImageFill.Anticlockwise)
        {
            SpriteQuads.AddSweep(Mesh, rect, uv, color, FillAmount, Fill == ImageFill.Clockwise);
        }
        else if (sprite is not null && sprite.Border != default)
        {
            SpriteQuads.AddSliced(Mesh, rect, sprite, color, Uncovered(rect));
        }
        else
        {
            Mesh.AddQuad(sprite is null || Fit == ImageFit.Stretch ? rect : Fitted(sprite.Size, rect), uv, color, Uncovered(rect));
        }
    }

    private Rect Fitted(Vector2 shape, Rect rect)
    {
        var ratio = rect.Size / shape;
        var half = shape * (Fit == ImageFit.Cover ? MathF.Max(ratio.X, ratio.Y) : MathF.Min(ratio.X, ratio.Y)) / 2;
        return Rect.FromCorners(rect.Center - half, rect.Center + half);
    }

    private Rect Uncovered(Rect rect)
    {
        var part = rect.Size * FillAmount;
        return Fill switch
        {
            ImageFill.FromLeft => rect with { Width = part.X },
            ImageFill.FromRight => rect with { X = rect.Max.X - part.X, Width = part.X },
            ImageFill.FromBottom => rect with { Height = part.Y },
            ImageFill.FromTop => rect with { Y = rect.Max.Y - part.Y, Height = part.Y },
            _ => rect,
        };
    }
}
