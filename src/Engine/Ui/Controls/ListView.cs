using Engine.Content;

namespace Engine.Ui;

/// <summary>On the parent of a <see cref="ListView"/>: hears which entries come into view and leave it.</summary>
public interface IListOwner
{
    void LoopScrollItemInit(int listId, int index);

    void LoopScrollItemDespawn(int listId, int index);
}

/// <summary>A scroll view over many entries of one size, with cells only for those in view.</summary>
public sealed class ListView : ScrollView
{
    private readonly SortedList<int, Node> _shown = [];
    private readonly Stack<Node> _idle = new();

    /// <summary>Tells the lists of one owner apart.</summary>
    public int Id { get; set; }

    /// <summary>What cells are copies of, and as large as. The content's first child unless another is given.</summary>
    public Node? Cell { get; set; }

    /// <summary>Entries side by side, across the direction of scrolling.</summary>
    public int Columns { get; set => field = Math.Max(1, value); } = 1;

    public Vector2 Spacing { get; set; }

    /// <summary>Setting it, even to the same number, has every cell in view filled anew.</summary>
    public int Count
    {
        get;
        set
        {
            field = Math.Max(0, value);
            Refill();
        }
    }

    /// <summary>A cell stands for another entry now. The owner is told afterwards.</summary>
    public event Action<int, Node>? Filling;

    private int Along => Vertical ? 1 : 0;

    private Vector2 Step => UiRect.Of(Cell!).Size + Spacing;

    private bool IsReady => IsCreated && Cell.IsAlive() && Content.IsAlive();

    /// <summary>The cell that shows the entry, if it is in view.</summary>
    public Node? CellAt(int index) => _shown.GetValueOrDefault(index);

    /// <summary>Brings the entry to the beginning of the window, as far as the list's end allows.</summary>
    public void ScrollTo(int index)
    {
        if (IsReady)
        {
            Stop();
            Scrolled = Vector2.Clamp(CornerOf(index), Vector2.Zero, Range);
            Recycle();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Cell ??= Content is { Transform.Children: [var first, ..] } ? first.Node : null;
        if (!IsReady)
        {
            Log.Error($"The list {Node.Path} needs a content and a cell.");
        }
        else if (Cell!.Transform.IsChildOf(Transform))
        {
            Cell.SetActive(false);
        }
    }

    // The owner comes after the template's hooks, so the first filling waits for the start.
    protected override void OnStart() => Resize();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsReady)
        {
            Recycle();
        }
    }

    private Vector2 CornerOf(int index)
    {
        var (line, column) = Math.DivRem(index, Columns);
        return Step * (Vertical ? new Vector2(column, line) : new Vector2(line, column));
    }

    private void Refill()
    {
        if (IsReady)
        {
            TakeBackOutside(0, 0);
            Resize();
            Scrolled = Vector2.Clamp(Scrolled, Vector2.Zero, Range);
            Recycle();
        }
    }

    private void Resize()
    {
        if (IsReady)
        {
            var (size, scrolled) = (Window.Rect.Size, Content!.Width * Content.Height > 0 ? Scrolled : Vector2.Zero);
            size[Along] = MathF.Max(0, (Count + Columns - 1) / Columns * Step[Along] - Spacing[Along]);
            Content.Anchor = Alignment.TopLeft;
            (Content.Size, Content.Position) = (size, Vector2.Zero);
            Scrolled = scrolled;
        }
    }

    private void Recycle()
    {
        float step = MathF.Max(1, Step[Along]), start = Scrolled[Along];
        int first = Math.Max(0, (int)(start / step) * Columns);
        int end = (int)MathF.Ceiling((start + Window.Rect.Size[Along]) / step) * Columns;
        TakeBackOutside(first, end);
        for (int index = first; index < Math.Min(end, Count); index++)
        {
            if (!_shown.ContainsKey(index))
            {
                Fill(index);
            }
        }
    }

    private void TakeBackOutside(int first, int end)
    {
        for (int i = _shown.Count - 1; i >= 0; i = Math.Min(i, _shown.Count) - 1)
        {
            var (index, cell) = (_shown.GetKeyAtIndex(i), _shown.GetValueAtIndex(i));
            if (index < first || index >= end)
            {
                TellOwner(index, static (owner, it) => owner.LoopScrollItemDespawn(it.Id, it.Index));
                if (_shown.Remove(index))
                {
                    cell.SetActive(false);
                    _idle.Push(cell);
                }
            }
        }
    }

    private void TellOwner(int index, Action<IListOwner, (int Id, int Index)> hook) => Node.Parent?.Send((Id, index), hook);

    private void Fill(int index)
    {
        var cell = _shown[index] = _idle.TryPop(out var idle) ? idle : Cell!.Instantiate(Content!.Node);
        var rect = UiRect.Of(cell);
        rect.Anchor = Alignment.TopLeft;
        rect.Offset = CornerOf(index);
        cell.SetActive(true);
        foreach (var listener in Delegate.EnumerateInvocationList(Filling))
        {
            Guard.Run(this, index, cell, listener);
        }

        TellOwner(index, static (owner, it) => owner.LoopScrollItemInit(it.Id, it.Index));
    }
}
