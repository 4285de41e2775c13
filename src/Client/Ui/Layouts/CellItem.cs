using Engine.Ui;

namespace Client.Ui;

/// <summary>On each cell of a <see cref="LoopLayout"/>: remembers the index that the cell shows.</summary>
[Exported]
public class CellItem : Component
{
    public int index { get; set; }

    /// <summary>An override must store the index as this does: the layout recycles by it.</summary>
    public virtual void UpdateItem(int index, UiRect cell) => this.index = index;
}
