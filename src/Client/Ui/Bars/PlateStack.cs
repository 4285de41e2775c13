/*
 * Works out how far overlapping monster plates have to move up. Arrange notes the hero's name as
 * an occupied place, sorts the visible monsters from low to high and asks FreePlaceAbove for a
 * spot for each, which then counts as occupied for the next. The result reaches the bar as Lift,
 * and both lists are refilled on every call.
 */
namespace Client.Ui;

/// <summary>Parts the plates of monsters that stand close together: those behind move up, each above the plate or the hero's name that it would cover.</summary>
internal sealed class PlateStack
{
    private const float Width = 120;
    private const float Height = 42;
    private const float HeightOfBar = 16;
    private const float LiftPerSecond = 240;
    private const float HeightOfHerosName = 10;

    private static readonly Comparison<EntityHealthBar> LowestFirst = static (a, b) => a.Transform.LocalPosition.Y.CompareTo(b.Transform.LocalPosition.Y);

    private readonly List<EntityHealthBar> _plates = [];

    // The last number is a plate's height.
    private readonly List<Vector3> _places = [];

    public void Arrange(Dictionary<int, EntityHealthBar> bars)
    {
        _plates.Clear();
        _places.Clear();
        foreach (var (_, bar) in bars)
        {
            if (bar.Alive() is { IsMonstersInSight: true } plate)
            {
                _plates.Add(plate);
            }
            else if (bar.Alive() is { IsHeros: true, Transform.LocalPosition: var place })
            {
                _places.Add(new(place.X, place.Y + HeightOfHerosName, Height));
            }
        }

        _plates.Sort(LowestFirst);
        foreach (var plate in _plates)
        {
            var bottom = plate.Transform.LocalPosition;
            var place = FreePlaceAbove(new(bottom.X, bottom.Y, plate.IsTerse ? HeightOfBar : Height));
            _places.Add(place);
            // At 240 a second a full step of 42 takes 0.175 seconds, so plates glide instead of
            // jumping.
            plate.Lift = Maths.MoveTowards(plate.Lift, place.Y - bottom.Y, LiftPerSecond * Time.Delta);
        }
    }

    private Vector3 FreePlaceAbove(Vector3 place)
    {
        for (int i = 0; i < _places.Count; i++)
        {
            var other = _places[i];
            // Over a plate at 100 with height 42, one of the same height at 120 moves to 142. The
            // 1 on both sides lets plates touch, so 142 counts as free.
            if (MathF.Abs(other.X - place.X) < Width && place.Y > other.Y - place.Z + 1 && place.Y < other.Y + other.Z - 1)
            {
                place.Y = other.Y + other.Z;
                // The new place may cover one already passed, so the search starts over. It ends
                // because each move goes up by more than 1.
                i = -1;
            }
        }

        return place;
    }
}
