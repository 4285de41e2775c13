using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Which sides of a text's rectangle follow the text.</summary>
public enum TextFit
{
    None,
    Width,
    Height,
    Both,
}

/// <summary>Chinese and Latin text. Its mesh has one quad for each character, blanks and line breaks too, marks not.</summary>
public sealed partial class Text : Graphic
{
    private const float ShrinkStep = 0.5f;

    // Several screens full. A server may send any name, and each letter costs some hundred bytes.
    private const int MostLetters = 10_000;

    private readonly TextLayout _layout = new();
    private bool _measured;
    private Vector2? _brokenFor;
    private float _shownSize;
    private float _fittedWidth;

    public Text() => Touchable = false;

    public string Value { get; set => Reflow(Change(ref field, value ?? "")); } = "";

    public Typeface Font { get; set => Reflow(Change(ref field, value)); }

    /// <summary>The em, in units.</summary>
    public float Size { get; set => Reflow(Change(ref field, value)); } = 16;

    /// <summary>Above 0: the text shrinks until it fits its rectangle, but not below this size.</summary>
    public float MinSize { get; set => Reflow(Change(ref field, value)); }

    public Alignment Align { get; set => Change(ref field, value); } = Alignment.Center;

    /// <summary>From line to line, in ems.</summary>
    public float LineSpacing { get; set => Reflow(Change(ref field, value)); } = 1.4f;

    public bool Wrap { get; set => Reflow(Change(ref field, value)); } = true;

    /// <summary>Follows colour marks. Switch it off for what players have written.</summary>
    public bool Rich { get; set => Reflow(Change(ref field, value)); } = true;

    /// <summary>The rectangle has its new size as soon as the text is set. With its width following, the text does not wrap.</summary>
    public TextFit Fit { get; set => Reflow(Change(ref field, value)); }

    /// <summary>The size of the text as it is broken into lines now.</summary>
    public Vector2 Extent => new Vector2(Layout.Width, _layout.Lines.Length * LineSpacing) * _shownSize;

    /// <summary>The size after shrinking.</summary>
    public float ShownSize
    {
        get
        {
            _ = Layout;
            return _shownSize;
        }
    }

    internal TextLayout Layout
    {
        get
        {
            if (!_measured)
            {
                _layout.Measure(Value.AsSpan(0, Math.Min(Value.Length, MostLetters)), Fonts.Face(Font), Rich);
                (_measured, _brokenFor) = (true, null);
            }

            var room = Area.Rect.Size;
            if (_brokenFor != room)
            {
                _brokenFor = room;
                BreakInto(room);
            }

            return _layout;
        }
    }

    internal override Texture? Picture => Services.Get<GlyphAtlas>().Texture;

    private bool FitsWidth => Fit is TextFit.Width or TextFit.Both;

    private bool FitsHeight => Fit is TextFit.Height or TextFit.Both;

    protected override void OnCreate()
    {
        base.OnCreate();
        FitRectangle();
    }

    private void Reflow(bool changed)
    {
        if (changed)
        {
            _measured = false;
            FitRectangle();
        }
    }

    private void FitRectangle()
    {
        if (Fit != TextFit.None && Node is { IsDormant: false })
        {
            var extent = Extent;
            Area.Resize(new(FitsWidth ? extent.X : Area.Width, FitsHeight ? extent.Y : Area.Height));
            _fittedWidth = Area.Width;
        }
    }

    private void BreakInto(Vector2 room)
    {
        for (_shownSize = Size; ; _shownSize = MathF.Max(MinSize, _shownSize - ShrinkStep))
        {
            _layout.Break(Wrap && !FitsWidth ? room.X / _shownSize : float.PositiveInfinity);
            int lines = _layout.Lines.Length;
            bool tooWide = !FitsWidth && (_layout.CutsAWord || _layout.Width * _shownSize > room.X + 0.05f);
            bool tooHigh = !FitsHeight && lines > 1 && lines * LineSpacing * _shownSize > room.Y;
            if (MinSize <= 0 || _shownSize <= MinSize || !(tooWide || tooHigh))
            {
                return;
            }
        }
    }
}
