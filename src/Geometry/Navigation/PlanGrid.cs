/*
 * Lays a square grid over the bounds of all boxes and lists in each cell the indices of the boxes
 * that touch it. The constructor builds everything once; after that, lookups turn a point into a
 * cell and return a slice of the shared index array without copying.
 */
namespace Geometry;

/// <summary>Finds, among many things on the plan, the few whose boxes touch a cell.</summary>
internal sealed class PlanGrid
{
    private const int MostCellsASide = 256;

    private readonly Vector2 _origin;
    private readonly float _cellsPerUnit;
    private readonly int _side;
    private readonly int[] _firsts;
    private readonly int[] _items;

    public PlanGrid(IReadOnlyList<Rect> boxes)
    {
        var all = boxes.Count == 0 ? default : Plan.Around([.. boxes.SelectMany(box => new[] { box.Min, box.Max })]);
        _origin = all.Min;
        // Twice the root gives about four cells for each box: 100 boxes make 20 a side, 400 cells.
        _side = Math.Clamp((int)(2 * MathF.Sqrt(boxes.Count)), 1, MostCellsASide);
        _cellsPerUnit = _side / MathF.Max(1, MathF.Max(all.Width, all.Height));

        var cells = new List<int>?[_side * _side];
        for (int item = 0; item < boxes.Count; item++)
        {
            var (from, to) = (Cell(boxes[item].Min), Cell(boxes[item].Max));
            for (int y = from.Y; y <= to.Y; y++)
            {
                for (int x = from.X; x <= to.X; x++)
                {
                    (cells[y * _side + x] ??= []).Add(item);
                }
            }
        }

        _items = [.. cells.SelectMany(cell => cell ?? [])];
        // The items of a cell run from its own entry up to the next one, hence one entry more than
        // there are cells. Neighbours in a row are adjacent, so a stretch of a row is a single
        // slice.
        _firsts = new int[cells.Length + 1];
        for (int cell = 0; cell < cells.Length; cell++)
        {
            _firsts[cell + 1] = _firsts[cell] + (cells[cell]?.Count ?? 0);
        }
    }

    public (int X, int Y) Cell(Vector2 point)
    {
        var cell = (point - _origin) * _cellsPerUnit;
        // The far border would fall at _side, one too many; clamping also sends points outside to
        // the nearest border cell.
        return (Math.Clamp((int)cell.X, 0, _side - 1), Math.Clamp((int)cell.Y, 0, _side - 1));
    }

    public ReadOnlySpan<int> At(Vector2 point)
    {
        var (x, y) = Cell(point);
        return InRow(y, x, x);
    }

    /// <summary>A thing appears once for each cell that it touches.</summary>
    public ReadOnlySpan<int> InRow(int y, int fromX, int toX) => _items.AsSpan(_firsts[y * _side + fromX].._firsts[y * _side + toX + 1]);
}
