using Engine.Rendering;

namespace Engine.Effects;

/// <summary>A band along the places where something has lately been. A texture's u runs from its head, at 0, to its tail.</summary>
public abstract class Ribbon : Renderer, IEffect
{
    private readonly QuadMesh _quads = new();

    private protected Ribbon()
    {
    }

    /// <summary>Seconds that a piece of the band lasts. At 0 or less the band is gone at once.</summary>
    public float Lifetime
    {
        get;
        set
        {
            field = value;
            DropOld();
        }
    } = 0.25f;

    /// <summary>From head to tail.</summary>
    public Gradient Colors { get; set; } = new(Color.White, Color.White.WithAlpha(0));

    /// <summary>Oldest first.</summary>
    private protected List<Rung> Rungs { get; } = [];

    public void Clear() => Rungs.Clear();

    bool IEffect.Step()
    {
        if (IsActiveAndEnabled && Time.Delta > 0)
        {
            Follow();
            DropOld();
        }

        return IsActiveAndEnabled;
    }

    /// <summary>Adds this frame's rungs.</summary>
    private protected abstract void Follow();

    private protected abstract (Vector3 Inner, Vector3 Outer) Edges(int index, float age, Camera camera);

    protected override void OnEnable()
    {
        base.OnEnable();
        Services.Get<EffectRunner>().Add(this);
    }

    // A pooled object must not draw a streak from where its last user left it.
    protected override void OnDisable()
    {
        base.OnDisable();
        Clear();
    }

    protected override void Submit(DrawList list)
    {
        if (list.Camera is not { } camera || Rungs.Count < 2)
        {
            return;
        }

        _quads.Clear();
        var older = Across(0, camera);
        for (int i = 1; i < Rungs.Count; i++)
        {
            var newer = Across(i, camera);
            _quads.AddQuad(newer.Inner, newer.Outer, older.Outer, older.Inner);
            older = newer;
        }

        SubmitQuads(list, _quads, Rungs[^1].Outer);
    }

    private (Vertex Inner, Vertex Outer) Across(int index, Camera camera)
    {
        float age = Maths.Clamp01((Time.Now - Rungs[index].Born) / Lifetime);
        var (inner, outer) = Edges(index, age, camera);
        uint color = Colors.At(age).Pack();
        return (new Vertex(inner, new Vector2(age, 0), color), new Vertex(outer, new Vector2(age, 1), color));
    }

    // The oldest rung stays until its successor has faded too, so that the tail fades and does not jump.
    private void DropOld()
    {
        int old = 0;
        while (old < Rungs.Count && (Lifetime <= 0 || Time.Now - Rungs[Math.Min(old + 1, Rungs.Count - 1)].Born >= Lifetime))
        {
            old++;
        }

        Rungs.RemoveRange(0, old);
    }

    private protected readonly record struct Rung(Vector3 Inner, Vector3 Outer, float Born);
}
