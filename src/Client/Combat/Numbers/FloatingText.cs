namespace Client.Combat;

/// <summary>A pooled text on the canvas that stays over a point of the world for a while.</summary>
public abstract class FloatingText : Component
{
    private bool _isOut;

    private protected abstract string Pool { get; }

    private protected DamageWaveProgress Timing { get; private set; } = new();

    /// <summary>Seconds.</summary>
    private protected float Age { get; private set; }

    private protected Vector3 Point { get; set; }

    private protected void Begin(DamageWaveProgress timing, Vector3 point)
    {
        (Timing, Point, Age, _isOut) = (timing, point, 0, true);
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
            Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
        }
    }

    protected override void OnFixedStep()
    {
        if (!_isOut)
        {
            return;
        }

        Animate(Time.FixedStep);
        if (Timing.lifeTime > 0 && (Age += Time.FixedStep) >= Timing.lifeTime)
        {
            _isOut = false;
            AppFacade.Instance.SendNotification(NotiConst.OBJECT_POOL, new DespawnParam(Node, Pool, ReturnToPool: false, Delay: 0), "Despawn");
        }
    }
}
