using Engine.Pooling;

namespace Client.Presentation;

// Components that turn their node. All speeds are degrees a second.

/// <summary>About its own axes, on real time.</summary>
public sealed class EffectRotate : Component
{
    public float SpeedX;
    public float SpeedY;
    public float SpeedZ;

    protected override void OnFrame() => Transform.Rotate(new Vector3(SpeedX, SpeedY, SpeedZ) * Time.UnscaledDelta);
}

#pragma warning disable CS8981 // Templates know it by this name.
/// <summary>About its own axes.</summary>
public sealed class xuanzhuan : Component
#pragma warning restore CS8981
{
    public float rotationSpeedX = 90;
    public float rotationSpeedY;
    public float rotationSpeedZ;

    protected override void OnFrame() => Transform.Rotate(new Vector3(rotationSpeedX, rotationSpeedY, rotationSpeedZ) * Time.Delta);
}

/// <summary>About those of its own axes that are switched on.</summary>
public sealed class RotateObject : Component
{
    public bool Xaxis;
    public float XDegPerSecond = 30;
    public bool Yaxis;
    public float YDegPerSecond = 30;
    public bool Zaxis = true;
    public float ZDegPerSecond = 30;

    protected override void OnFrame() =>
        Transform.Rotate(new Vector3(Xaxis ? XDegPerSecond : 0, Yaxis ? YDegPerSecond : 0, Zaxis ? ZDegPerSecond : 0) * Time.Delta);
}

/// <summary>About the world's upright, however it is tilted.</summary>
public class Rotate : Component
{
    public float Rot = 80;

    protected override void OnFrame() => Transform.RotateInWorld(Vector3.Up, Rot * Time.Delta);
}

public sealed class Rotate_01 : Rotate;

/// <summary>Adds a random turn of up to <see cref="range"/> at its start and at every spawn.</summary>
public sealed class RandomRotation : Component, IPoolListener
{
    public Vector3 range;

    public void OnSpawn() => Transform.LocalEulerAngles += new Vector3(Rng.Range(0, range.X), Rng.Range(0, range.Y), Rng.Range(0, range.Z));

    public void OnDespawn()
    {
    }

    protected override void OnStart() => OnSpawn();
}
