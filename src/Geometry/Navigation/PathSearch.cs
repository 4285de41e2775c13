namespace Geometry;

/// <summary>
/// A* over the polygons. Each visit carries the last corner of its way and the wedge seen from there, so costs are those of
/// the taut path and not of a zigzag between edges.
/// </summary>
internal sealed class PathSearch(WalkMesh mesh)
{
    /// <summary>Trusting the straight line a little more visits far fewer polygons, for ways at most this much longer.</summary>
    private const float Greed = 1.04f;

    private readonly Visit[] _visits = new Visit[mesh.PolygonCount];
    private readonly PriorityQueue<int, float> _open = new(mesh.PolygonCount);
    private readonly List<Edge> _gates = new(256);
    private int _stamp;

    public void Run(MeshPoint start, MeshPoint goal, WalkPath path)
    {
        Search(start, goal);
        _gates.Clear();
        for (int polygon = goal.Polygon; polygon != start.Polygon; polygon = _visits[polygon].Parent)
        {
            _gates.Add(mesh.EdgesOf(_visits[polygon].Parent)[_visits[polygon].Gate]);
        }

        _gates.Reverse();
        Funnel.Pull(Plan.Of(start.Point), _gates, goal.Point, path);
    }

    // Both ends lie on one island, so the goal is always reached.
    private void Search(MeshPoint start, MeshPoint goal)
    {
        var (origin, target) = (Plan.Of(start.Point), Plan.Of(goal.Point));
        _open.Clear();
        _visits[start.Polygon] = new Visit { Stamp = ++_stamp, Sight = new Sight(origin, origin, origin, 0) };
        for (int polygon = start.Polygon; polygon != goal.Polygon; polygon = _open.Dequeue())
        {
            if (!_visits[polygon].Closed)
            {
                Expand(polygon, target);
            }
        }
    }

    private void Expand(int polygon, Vector2 target)
    {
        _visits[polygon].Closed = true;
        var sight = _visits[polygon].Sight;
        var edges = mesh.EdgesOf(polygon);
        for (int gate = 0; gate < edges.Length; gate++)
        {
            ref readonly var edge = ref edges[gate];
            if (edge.Beyond == WalkMesh.NoPolygon)
            {
                continue;
            }

            ref var visit = ref _visits[edge.Beyond];
            if (visit.Stamp == _stamp && visit.Closed)
            {
                continue;
            }

            var onward = sight.Through(edge.To, edge.From);
            float estimate = onward.Estimate(edge.To, edge.From, target);
            if (visit.Stamp != _stamp || estimate < visit.Estimate)
            {
                visit = new Visit { Stamp = _stamp, Parent = polygon, Gate = gate, Sight = onward, Estimate = estimate };
                _open.Enqueue(edge.Beyond, estimate);
            }
        }
    }

    private struct Visit
    {
        public Sight Sight;
        public float Estimate;
        public int Stamp;
        public int Parent;
        public int Gate;
        public bool Closed;
    }

    /// <summary>The last corner of a way, the length up to it, and the two points that narrow the view from there.</summary>
    private readonly record struct Sight(Vector2 Corner, Vector2 Left, Vector2 Right, float Walked)
    {
        public Sight Through(Vector2 left, Vector2 right)
        {
            bool leftHidden = Plan.Side(Corner, Left, left) > 0;
            bool rightHidden = Plan.Side(Corner, Right, right) < 0;
            if (leftHidden && Plan.Side(Corner, Left, right) > 0 || left == Left && Plan.Side(Corner, Left, right) > 0)
            {
                return new Sight(Left, left, right, Walked + Vector2.Distance(Corner, Left));
            }

            if (rightHidden && Plan.Side(Corner, Right, left) < 0 || right == Right && Plan.Side(Corner, Right, left) < 0)
            {
                return new Sight(Right, left, right, Walked + Vector2.Distance(Corner, Right));
            }

            return new Sight(Corner, leftHidden ? Left : left, rightHidden ? Right : right, Walked);
        }

        /// <summary>The length of the whole way if nothing stood beyond this gate.</summary>
        public float Estimate(Vector2 left, Vector2 right, Vector2 target)
        {
            var (corner, walked) = (Corner, Walked);
            var crossing = Crossing(corner, left, right, target);
            bool pastLeft = Left != left && Plan.Side(corner, Left, crossing) > 0;
            if (pastLeft || Right != right && Plan.Side(corner, Right, crossing) < 0)
            {
                corner = pastLeft ? Left : Right;
                walked += Vector2.Distance(Corner, corner);
                crossing = Crossing(corner, left, right, target);
            }

            return walked + Vector2.Distance(corner, crossing) + Greed * Vector2.Distance(crossing, target);
        }

        // Where the shortest way from one point over the gate to the other meets the gate.
        private static Vector2 Crossing(Vector2 from, Vector2 left, Vector2 right, Vector2 to)
        {
            var gate = left - right;

            // Never both 0, as they would be for a way along the gate's own line.
            float before = MathF.Abs(Plan.Cross(gate, from - right));
            float after = MathF.Abs(Plan.Cross(gate, to - right)) + 1e-6f;
            float along = Vector2.Dot(from - right, gate) * after + Vector2.Dot(to - right, gate) * before;
            return right + gate * Maths.Clamp01(along / ((before + after) * gate.LengthSquared()));
        }
    }
}
