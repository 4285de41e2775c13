namespace Engine.Ui;

/// <summary>The caret and the other end of the selection, as places in the text.</summary>
internal readonly record struct EditMarks(int Caret, int Mark, bool CaretLit, Color Selection);

public sealed partial class Text
{
    private const float CaretHeight = 1.25f;

    private float _scrolled;

    /// <summary>Set by an input field: the text is then one line that slides in its rectangle to keep the caret in view.</summary>
    internal EditMarks? Editing { get; set => Change(ref field, value); }

    /// <summary>The place in the text nearest to that x of the node's own space.</summary>
    internal int IndexAt(float x)
    {
        var letters = Layout.Letters;
        float ems = (x - EditedOrigin(Area.Rect).X) / _shownSize;
        foreach (var letter in letters)
        {
            if (ems < letter.X + letter.Advance / 2)
            {
                return letter.Index;
            }
        }

        return Value.Length;
    }

    private float DistanceTo(int index)
    {
        float ems = 0;
        foreach (var letter in _layout.Letters)
        {
            ems += letter.Index < index ? letter.Advance : 0;
        }

        return ems * _shownSize;
    }

    private Vector2 EditedOrigin(Rect rect) => Origin(rect, 0) with
    {
        X = rect.X + MathF.Max(0, rect.Width - DistanceTo(Value.Length)) * Align.Point().X - _scrolled,
    };

    private void BuildEdited(Pen pen, Rect rect, EditMarks marks)
    {
        float caret = DistanceTo(marks.Caret), mark = DistanceTo(marks.Mark);
        float mostScrolled = MathF.Max(0, DistanceTo(Value.Length) - rect.Width);
        _scrolled = MathF.Max(0, MathF.Min(MathF.Max(_scrolled, caret - rect.Width), MathF.Min(caret, mostScrolled)));

        var origin = EditedOrigin(rect);
        float thickness = MathF.Max(pen.Pixel, pen.Snap(_shownSize / 14));
        float foot = origin.Y + (FontFace.Middle - CaretHeight / 2) * _shownSize;
        var band = new Rect(0, pen.Snap(foot), 0, pen.Snap(CaretHeight * _shownSize));
        var window = new Rect(rect.X - thickness, origin.Y - _shownSize, rect.Width + 3 * thickness, 3 * _shownSize);
        if (caret != mark)
        {
            var selection = band with { X = origin.X + MathF.Min(caret, mark), Width = MathF.Abs(caret - mark) };
            Mesh.AddQuad(selection, pen.Solid, marks.Selection.Pack(), window);
        }

        AddLine(pen, 0, origin, window);
        if (marks.CaretLit)
        {
            Mesh.AddQuad(band with { X = pen.Snap(origin.X + caret), Width = thickness }, pen.Solid, Color.Pack(), window);
        }
    }
}
