/*
 * Creates, moves and fills the cells of the looping grid. Reload rebuilds them from the counts;
 * from then on OnFrame has Recycle move data cells that left the view to the other end, and
 * ShowPlaceholders lay the empty cells behind the data. Both overwrite originIndex and endIndex,
 * so each first calls FindVisibleRange with its own limit. cellList must stay sorted by
 * CellItem.index, since its first and last entries tell which indices are live.
 */
using Engine.Content;
using Engine.Ui;

namespace Client.Ui;

public sealed partial class LoopLayout
{
    private int NextIndex => cellList is [.., var last] ? IndexOf(last) + 1 : 0;

    /// <summary>Builds the list anew from the counts, at its start. Placeholders follow in the next frame.</summary>
    public void Reload()
    {
        m_IsLoad = false;
        cellList.Clear();
        emptyCellList.Clear();
        // The templates are shaped before they are copied, so that copies start with the right
        // anchor and size.
        InitCellData(m_Cell);
        InitCellData(m_EmptyCell);
        InitTransfromSize();
        Clear();
        // This must follow Clear, which would destroy the copy.
        PlaceSeparator();
        FindVisibleRange(cellCount);
        for (int index = originIndex; index < endIndex; index++)
        {
            InstantiateCell(index);
        }

        // The place in the list serves as the index, because InitTransfromSize has put the content
        // back at its start and originIndex is therefore 0.
        for (int k = 0; k < cellList.Count; k++)
        {
            Bind(cellList[k], k);
        }

        if (cellList.Count > 0)
        {
            m_LoadFinishEvent?.Invoke();
        }

        m_IsLoad = true;
    }

    /// <summary>Destroys at once every child of the content but the data cells' template.</summary>
    public void Clear()
    {
        // Backwards, because destroying a child shifts those after it.
        for (int k = Transform.ChildCount - 1; k >= 0; k--)
        {
            if (Transform.GetChild(k).Node is var child && child != m_Cell?.Node)
            {
                child.DestroyImmediate();
            }
        }

        cellList.Clear();
        emptyCellList.Clear();
    }

    /// <summary>Has every live cell filled again, after the data changed in place.</summary>
    public void UpdateCell()
    {
        for (int k = 0; k < cellList.Count; k++)
        {
            int index = IndexOf(cellList[k]);
            cellList[k].Position = GetPosWithIndex(index);
            Bind(cellList[k], index);
        }
    }

    protected override void OnFrame()
    {
        if (m_IsLoad && cellCount > 0)
        {
            Recycle();
        }

        if (m_IsLoad && emptyCellCount >= 1)
        {
            ShowPlaceholders();
        }
    }

    private static int IndexOf(UiRect cell) => cell.GetComponent<CellItem>()!.index;

    // Any binding may empty or reload the list, so each step looks at it anew.
    private void Recycle()
    {
        FindVisibleRange(cellCount);
        // With one column, cells 0 to 3 live and 2 to 5 in view, cell 0 becomes 4 and cell 1
        // becomes 5. The count of moves also ends the loop when MoveItemCell has no data index
        // left to give and the first index stops changing.
        for (int moves = endIndex - originIndex; moves > 0 && cellList.Count > 0 && IndexOf(cellList[0]) != originIndex; moves--)
        {
            int first = IndexOf(cellList[0]);
            if (first < originIndex)
            {
                MoveItemCell(0, NextIndex);
            }
            else
            {
                MoveItemCell(cellList.Count - 1, first - 1);
            }
        }

        // Adds cells at the end when the view needs more than are live. A list without cells stays
        // empty until Reload.
        for (int index = NextIndex; cellList.Count > 0 && index < endIndex && InstantiateCell(index) is { } cell; index++)
        {
            Bind(cell, index);
        }
    }

    private void ShowPlaceholders()
    {
        FindVisibleRange(allCellCount);
        // With 5 data cells and an endIndex of 8, three placeholders are wanted, at 5, 6 and 7. A
        // negative number means the view ends before them, and all are hidden.
        int wanted = endIndex - cellCount;
        for (int missing = wanted - emptyCellList.Count; missing > 0; missing--)
        {
            InstantiateEmptyCell(cellCount);
        }

        for (int k = 0; k < emptyCellList.Count; k++)
        {
            emptyCellList[k].Node.SetActive(wanted >= 0);
            emptyCellList[k].Position = GetPosWithIndex(cellCount + k);
        }
    }

    private void MoveItemCell(int k, int index)
    {
        if (index < cellCount)
        {
            cellList[k].Position = GetPosWithIndex(index);
            Bind(cellList[k], index);
            // Bind has given the cell a new index, so the order has to be restored.
            SortItemCell();
        }
    }

    private void SortItemCell() => cellList.Sort(static (a, b) => IndexOf(a).CompareTo(IndexOf(b)));

    private void Bind(UiRect cell, int index)
    {
        // The cell stores its index first, so handlers of the event already find it there.
        cell.GetComponent<CellItem>()?.UpdateItem(index, cell);
        m_UpdateCellEvent?.Invoke(index, cell);
    }

    private UiRect? InstantiateCell(int index)
    {
        if (index < cellCount && m_Cell.IsAlive())
        {
            var cell = Copy(m_Cell, index, cellList);
            cell.Node.GetOrAddComponent<CellItem>();
            return cell;
        }

        Log.Error("LoopLaout InstantiateCell is null");
        return null;
    }

    private void InstantiateEmptyCell(int index)
    {
        if (index >= cellCount && index - cellCount < emptyCellCount && m_EmptyCell.IsAlive())
        {
            Copy(m_EmptyCell, index, emptyCellList);
        }
        else
        {
            Log.Error("LoopLaout InstantiateEmptyCell is null");
        }
    }

    private UiRect Copy(UiRect template, int index, List<UiRect> list)
    {
        var cell = Copy(template, template.Name + index, GetPosWithIndex(index));
        list.Add(cell);
        cell.Node.SetActive(true);
        return cell;
    }

    private UiRect Copy(UiRect template, string name, Vector2 position)
    {
        var copy = UiRect.Of(template.Node.Instantiate(Node));
        (copy.Name, copy.Position) = (name, position);
        return copy;
    }

    private void PlaceSeparator()
    {
        if (m_Separator.Alive() is { } separator)
        {
            separator.HangFromTopLeft();
            Copy(separator, separator.Name, PositionOf(SeparatorIndex / columns, 0, 0));
        }
    }
}
