using Engine.Rendering;

namespace Engine.Effects;

/// <summary>The arc that an edge sweeps while <see cref="Emits"/> is on.</summary>
public sealed class WeaponTrail : Ribbon
{
    // A swing turns by a right angle within a frame; straight pieces would show as a fan.
    private const float DegreesPerRung = 6;

    private bool _isSweeping;

    /// <summary>The inner end of the edge; the node itself without one.</summary>
    public Transform? Inner { get; set; }

    public Transform? Outer { get; set; }

    public bool Emits { get; set; }

    /// <summary>Seconds left until it switches itself off; at 0 it emits until it is told otherwise.</summary>
    public float EmissionTime { get; set; }

    protected override void OnDisable()
    {
        base.OnDisable();
        Emits &= EmissionTime <= 0;
        _isSweeping = false;
    }

    private protected override void Follow()
    {
        if (Emits)
        {
            Sweep(new Rung((Inner.Alive() ?? Transform).Position, (Outer.Alive() ?? Transform).Position, Time.Now));
        }

        _isSweeping = Emits;
        if (Emits && EmissionTime > 0)
        {
            EmissionTime = MathF.Max(0, EmissionTime - Time.Delta);
            Emits = EmissionTime > 0;
        }
    }

    private protected override (Vector3 Inner, Vector3 Outer) Edges(int index, float age, Camera camera) =>
        (Rungs[index].Inner, Rungs[index].Outer);

    private void Sweep(Rung now)
    {
        if (!_isSweeping)
        {
            Clear();
        }

        if (Rungs is [.., var last])
        {
            // The hand moves little and the blade turns about it, so the pieces between are turned about this node.
            var pivot = Transform.Position;
            int pieces = (int)((last.Outer - pivot).AngleTo(now.Outer - pivot) / DegreesPerRung) + 1;
            for (int i = 1; i < pieces; i++)
            {
                float share = (float)i / pieces;
                Vector3 Between(Vector3 from, Vector3 to) => pivot + Vector3.Slerp(from - pivot, to - pivot, share);
                Rungs.Add(new Rung(Between(last.Inner, now.Inner), Between(last.Outer, now.Outer), float.Lerp(last.Born, now.Born, share)));
            }
        }

        Rungs.Add(now);
    }
}
