using Engine.Ui;

namespace Client.Ui;

/// <summary>
/// On a scroll view's content: a grid of data cells and then placeholders, with objects only for what is in view.
/// A line is <see cref="columns"/> cells side by side across the direction of scrolling.
/// </summary>
[Exported]
public sealed partial class LoopLayout : Component
{
    [Serialized] private ScrollView? m_ScrollRect;
    [Serialized] private UiRect? m_ViewRect;
    [Serialized] private Vector2 m_CellSize = new(100);
    [Serialized] private Direction m_Direction = Direction.Vertical;
    [Serialized] private int m_SeparatorIndex = -1;
    private bool m_IsLoad;

    public delegate void UpdateCellEvent(int index, UiRect cell);

    public delegate void LoadFinishEvent();

    public delegate void LoadMoreEvent();

    /// <summary>A data cell has been bound to an index.</summary>
    public event UpdateCellEvent? m_UpdateCellEvent;

    /// <summary><see cref="Reload"/> has made at least one cell.</summary>
    public event LoadFinishEvent? m_LoadFinishEvent;

    /// <summary>Kept for the scripts; the layout never raises it.</summary>
    public event LoadMoreEvent? m_LoadMoreEvent;

    public UpdateCellEvent? updateCellEvent { get => m_UpdateCellEvent; set => m_UpdateCellEvent = value; }

    public LoadFinishEvent? loadFinishEvent { get => m_LoadFinishEvent; set => m_LoadFinishEvent = value; }

    public LoadMoreEvent? loadMoreEvent { get => m_LoadMoreEvent; set => m_LoadMoreEvent = value; }

    public Padding padding { get; set; } = new();

    public int cellCount { get; set; }

    public int emptyCellCount { get; set; }

    public int columns { get; set; } = 1;

    /// <summary>Kept for the scripts; the layout never reads it.</summary>
    public bool isLoadMore { get; set; }

    public Vector2 SeparatorSize { get; set; }

    /// <summary>The first cell after the separator. It moves on to a line's beginning, so set <see cref="columns"/> first.</summary>
    [Transient]
    public int SeparatorIndex
    {
        get => m_SeparatorIndex;
        set => m_SeparatorIndex = value % columns == 0 ? value : columns * (value / columns + 1);
    }

    /// <summary>Reading gives the step from cell to cell, spacing included; writing sets the size alone.</summary>
    [Transient]
    public Vector2 cellSize { get => m_CellSize + m_Spacing; set => m_CellSize = value; }

    public int allCellCount => cellCount + emptyCellCount;

    /// <summary>The size of the window.</summary>
    public Vector2 viewRect => (m_ViewRect = m_ViewRect.Alive() ?? m_ScrollRect?.Area)?.Rect.Size ?? Vector2.Zero;

    public int originIndex { get; private set; }

    /// <summary>One past the last index in view.</summary>
    public int endIndex { get; private set; }

    /// <summary>The live data cells, in the order of their indices.</summary>
    public List<UiRect> cellList { get; } = [];

    public List<UiRect> emptyCellList { get; } = [];

    public UiRect contentRect => UiRect.Of(Node);

    [Serialized]
    private UiRect? m_Cell { get; set; }

    /// <summary>It must lie outside the content, like the separator's template: <see cref="Clear"/> spares only the data cell's.</summary>
    [Serialized]
    private UiRect? m_EmptyCell { get; set; }

    [Serialized]
    private UiRect? m_Separator { get; set; }

    [Serialized]
    private Vector2 m_Spacing { get; set; }

    private bool IsVertical => m_Direction == Direction.Vertical;

    private float StepExtent => cellSize.Along(m_Direction);

    /// <summary>Reading takes it from the scroll view, writing gives it to the scroll view.</summary>
    private Direction direction
    {
        get => m_Direction = m_ScrollRect.Alive() is { } view ? (view.Horizontal ? Direction.Horizontal : Direction.Vertical) : m_Direction;
        set
        {
            m_Direction = value;
            m_ScrollRect?.Horizontal = !IsVertical;
            m_ScrollRect?.Vertical = IsVertical;
        }
    }

    public int GetRow() => GetRow(allCellCount);

    public int GetRow(int count) => count / columns + (count % columns == 0 ? 0 : 1);

    /// <summary>Brings the index's line to the beginning of the window, or to its end if it is one of the last.</summary>
    public void LookAtIndex(int index)
    {
        int line = Math.Min(Math.Max(0, index), allCellCount) / columns;
        int visible = (int)(viewRect.Along(direction) / StepExtent);
        if (line > GetRow() - visible)
        {
            line += 1 - visible;
        }

        float offset = line * StepExtent;
        contentRect.Position = contentRect.Position.WithAlong(m_Direction, IsVertical ? offset - contentRect.Size.Y : -offset);
    }

    /// <summary>After the counts have grown by <paramref name="num"/> lines at the end: what is in view stays where it is.</summary>
    public void ReLoadMore(int num)
    {
        m_IsLoad = false;
        m_ScrollRect?.Movement = ScrollMovement.Unrestricted;
        contentRect.Size = contentRect.Size.WithAlong(m_Direction, GetRow() * StepExtent);
        if (IsVertical)
        {
            // The pivot is the lower left corner, so only a growing height would move the cells.
            contentRect.Position -= new Vector2(0, num * StepExtent);
        }

        m_ScrollRect?.Movement = ScrollMovement.Elastic;
        m_IsLoad = true;
    }

    /// <summary>Lays the content's children out as they are, without recycling.</summary>
    public void PreviewWithEditor()
    {
        for (int k = 0; k < Transform.ChildCount; k++)
        {
            Preview(UiRect.Of(Transform.GetChild(k).Node), k);
        }
    }

    /// <summary>Lays the live cells out again, each by its index.</summary>
    public void PreviewWithPlaying()
    {
        foreach (var cell in cellList)
        {
            if (cell.GetComponent<CellItem>() is { } item)
            {
                Preview(cell, item.index);
            }
        }
    }

    protected override void OnCreate()
    {
        m_ScrollRect = m_ScrollRect.Alive() ?? Node.GetComponentInParent<ScrollView>();
        if (m_ScrollRect is null)
        {
            Log.Error("ScrollRect is null");
        }
        else if (m_ScrollRect is { Horizontal: true, Vertical: true })
        {
            Log.Error("ScrollRect 的方向只能够为水平或竖直");
            direction = Direction.Vertical;
        }
    }

    private void Preview(UiRect cell, int index)
    {
        InitCellData(cell);
        cell.Position = GetPosWithIndex(index);
    }

    private void InitCellData(UiRect? cell)
    {
        cell.Alive()?.HangFromTopLeft();
        cell.Alive()?.Size = m_CellSize;
    }

    private Vector2 GetPosWithIndex(int index) =>
        PositionOf(index / columns, index % columns, index >= SeparatorIndex ? SeparatorSize.Along(m_Direction) : 0);

    private Vector2 PositionOf(int line, int column, float gap)
    {
        var cells = IsVertical ? new Vector2(column, line) : new Vector2(line, column);
        var offset = new Vector2(padding.Left, padding.Top) + cellSize * cells + Vector2.Zero.WithAlong(m_Direction, gap);
        return new(offset.X, -offset.Y);
    }

    private void InitTransfromSize()
    {
        var size = contentRect.Size.WithAlong(m_Direction, GetRow() * StepExtent)
            + new Vector2(padding.Left + padding.Right, padding.Top + padding.Bottom);
        float length = size.Along(m_Direction) + SeparatorSize.Along(m_Direction);
        size = size.WithAlong(m_Direction, MathF.Max(length, viewRect.Along(m_Direction)));
        contentRect.HangFromTopLeft();
        (contentRect.Pivot, contentRect.Size, contentRect.Position) = (Vector2.Zero, size, new(0, -size.Y));
    }

    /// <summary>Stores the indices in view, lowered to at most <paramref name="limit"/>.</summary>
    private void FindVisibleRange(int limit)
    {
        float scrolled = IsVertical ? contentRect.Position.Y + contentRect.Size.Y : -contentRect.Position.X;
        originIndex = Math.Min(GetOriginIndex(scrolled), limit);
        endIndex = Math.Min(GetEndIndex(scrolled), limit);
    }

    private int GetOriginIndex(float scrolled) =>
        Math.Max(Math.Min((int)((scrolled - SeparatorSize.Along(m_Direction)) / StepExtent) * columns, allCellCount - 1), 0);

    private int GetEndIndex(float scrolled) =>
        Math.Min(Math.Max(((int)((scrolled + viewRect.Along(m_Direction)) / StepExtent) + 1) * columns, 0), allCellCount);
}
