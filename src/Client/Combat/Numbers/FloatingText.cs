namespace Client.Combat;

/// <summary>A pooled text on the canvas that stays over a point of the world for a while.</summary>
public abstract class FloatingText : Component
{
    private protected abstract string Pool { get; }

    private protected DamageWaveProgress Timing { get; private set; } = new();

    /// <summary>Seconds.</summary>
    private protected float Age { get; private set; }

    private protected Vector3 Point { get; set; }

    /// <summary>How far above that point it is written, in canvas units.</summary>
    private protected float Lift { get; set; }

    private protected bool IsOut { get; private set; }

    private protected void Begin(DamageWaveProgress timing, Vector3 point)
    {
        (Timing, Point, Lift, Age, IsOut) = (timing, point, 0, 0, true);
        Transform.LocalScale = new(timing.StartScale);
    }

    private protected abstract void Animate(float seconds);

    private protected void Place()
    {
        if (ManagerUtil.CameraManager?.MainCamera.Alive() is { } world && ManagerUtil.PanelManager?.GuiCamera.Alive() is { } canvas)
        {
            // The two cameras need not draw the same number of pixels.
            var seen = world.WorldToScreen(Point);
            var pixel = new Vector2(seen.X, seen.Y) * canvas.SurfaceSize / world.SurfaceSize;
            Transform.Position = canvas.ScreenToWorld(new(pixel, 0));
            Transform.LocalPosition = new(Transform.LocalPosition.X, Transform.LocalPosition.Y + Lift, 0);
        }
    }

    protected override void OnFixedStep()
    {
        if (!IsOut)
        {
            return;
        }

        Animate(Time.FixedStep);
        if (Timing.lifeTime > 0 && (Age += Time.FixedStep) >= Timing.lifeTime)
        {
            IsOut = false;
            ObjectPoolUtil.Despawn(Node, Pool);
        }
    }
}
