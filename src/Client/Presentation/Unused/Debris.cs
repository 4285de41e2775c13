using Engine.Physics;
using Engine.Pooling;
using Engine.Rendering;

namespace Client.Presentation;

/// <summary>An effect of pieces, each with a <see cref="Body"/>, that burst apart, dissolve and go back to the pool "Fx".</summary>
public sealed class Debris : Component, IPoolListener
{
    public float lifeTime = 2;

    /// <summary>The last seconds of its life.</summary>
    public float fadeTime = 2;

    public float forceMultiply = 8;
    public float forceMultiplyRandom = 2;

    /// <summary>From the node to the middle of the burst.</summary>
    public Vector3 forceOffset;

    public Vector3 forceOffsetRandom;

    private readonly List<DebrisChild> _debrisChilds = [];

    void IPoolListener.OnSpawn()
    {
        _debrisChilds.RemoveAll(static piece => !piece.IsAlive());
        StartRoutine(Fade());
        CallLater(lifeTime, Despawn);
        foreach (var piece in _debrisChilds)
        {
            float force = forceMultiply + Rng.Range(-forceMultiplyRandom, forceMultiplyRandom);
            piece.AddExplosionForce(force, Transform.Position + Transform.Rotation * (forceOffset + Rng.Range(-1f, 1f) * forceOffsetRandom));
        }
    }

    // After an early despawn, the pending one would cut the next run short.
    void IPoolListener.OnDespawn() => CancelDelayedCalls();

    public void Despawn() => EffectPool.GiveBack(Node);

    protected override void OnCreate() => _debrisChilds.AddRange(
        Node.GetComponentsInChildren<Body>().Where(body => body.Node != Node).Select(body => body.Node.GetOrAddComponent<DebrisChild>()));

    private IEnumerator<Wait> Fade()
    {
        yield return Wait.Seconds(lifeTime - fadeTime);
        for (float t = 0; t < fadeTime; t += Time.Delta)
        {
            foreach (var piece in _debrisChilds)
            {
                piece.Alive()?.SetFadeAmount(t / fadeTime);
            }

            yield return Wait.NextFrame;
        }
    }
}

/// <summary>One piece of a <see cref="Debris"/>. Back in the pool, it is whole and in its place again.</summary>
public sealed class DebrisChild : Component, IPoolListener
{
    private static readonly PropertyId Amount = "_Amount";

    private (Vector3 Position, Quaternion Rotation, Vector3 Scale) _home;
    private Body? _body;
    private Renderer? _renderer;

    public void AddExplosionForce(float explosionForce, Vector3 explosionPosition)
    {
        Halt();
        _body.Alive()?.AddExplosionImpulse(explosionForce, explosionPosition);
    }

    public void SetFadeAmount(float amount)
    {
        if (_renderer.Alive() is { SharedMaterial: not null } renderer)
        {
            renderer.Material.SetFloat(Amount, amount);
        }
    }

    void IPoolListener.OnSpawn()
    {
    }

    void IPoolListener.OnDespawn()
    {
        Transform.SetLocalPose(_home.Position, _home.Rotation, _home.Scale);
        Halt();
        SetFadeAmount(0);
    }

    protected override void OnCreate()
    {
        _home = (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        (_body, _renderer) = (GetComponent<Body>(), GetComponent<Renderer>());
        Halt();
        SetFadeAmount(0);
    }

    private void Halt() => _body.Alive()?.Velocity = Vector3.Zero;
}
