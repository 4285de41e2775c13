/*
 * Turns the gates between start and goal into the corners where the way bends. Pull appends the
 * goal as a gate without width, so the caller's list grows by one. It then calls NextCorner
 * repeatedly, each time from the corner just found and a gate after it, until the goal itself
 * comes out as the last corner.
 */
namespace Geometry;

/// <summary>Pulls a way through a row of gates taut.</summary>
internal static class Funnel
{
    private const float OnGateSquared = 0.001f * 0.001f;

    public static void Pull(Vector2 start, List<Edge> gates, Vector3 goal, WalkPath path)
    {
        var end = new Edge(Plan.Of(goal), Plan.Of(goal), goal.Y, goal.Y, WalkMesh.NoPolygon);
        gates.Add(end);
        var apex = start;
        for (int first = 0; first < gates.Count;)
        {
            // Seen from a point on it, a gate has no left and right.
            while (first < gates.Count - 1 && LiesOn(gates[first], apex))
            {
                first++;
            }

            var (corner, gate) = NextCorner(apex, gates, first);
            path.Add(corner);
            (apex, first) = (Plan.Of(corner), gate + 1);
        }
    }

    private static bool LiesOn(Edge gate, Vector2 point) =>
        Vector2.DistanceSquared(Plan.NearestOnSegment(gate.From, gate.To, point), point) < OnGateSquared;

    /// <summary>
    /// Narrows the wedge between leftWay and rightWay gate by gate. When one side would pass over
    /// the other, the way has to bend at the corner that holds the other side, and the index of its
    /// gate tells Pull where to go on.
    /// </summary>
    private static (Vector3 Corner, int Gate) NextCorner(Vector2 apex, List<Edge> gates, int first)
    {
        var (left, right) = (first, first);
        var (leftWay, rightWay) = (gates[first].To - apex, gates[first].From - apex);
        for (int next = first + 1; next < gates.Count; next++)
        {
            var (toLeft, toRight) = (gates[next].To - apex, gates[next].From - apex);
            if (Plan.Cross(rightWay, toRight) >= 0)
            {
                if (Plan.Cross(leftWay, toRight) > 0)
                {
                    break;
                }

                (right, rightWay) = (next, toRight);
            }

            if (Plan.Cross(leftWay, toLeft) <= 0)
            {
                if (Plan.Cross(rightWay, toLeft) < 0)
                {
                    return (gates[right].From.At(gates[right].FromHeight), right);
                }

                (left, leftWay) = (next, toLeft);
            }
            else if (next == gates.Count - 1)
            {
                break;
            }
        }

        // Also reached with the goal in sight: both its ends are one point, so left is then the
        // goal.
        return (gates[left].To.At(gates[left].ToHeight), left);
    }
}
