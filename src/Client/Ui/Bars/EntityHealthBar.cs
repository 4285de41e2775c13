using Engine.Rendering;

namespace Client.Ui;

/// <summary>
/// The bar over one character's head. This file holds its life: it follows the head only while something moves,
/// and goes back to its pool when the character is gone.
/// </summary>
public sealed partial class EntityHealthBar : Component
{
    internal const string Pool = "HealthBar";

    // The camera trails the player, so it still moves for a moment after the stop.
    private const float SettleSeconds = 0.5f;

    // The chosen target's large bar stands at the top of the screen, the hero's own on the left. A plate that reaches behind one makes both unreadable.
    private const float LowestBehindTargetsBar = 390;
    private const float FarthestBehindTargetsBar = 380;
    private const float LowestBehindPortrait = 335;
    private const float FarthestBehindPortrait = -390;

    private static readonly Vector2 HalfScreen = new(960, 540);

    private HealthBarInfo _barInfo;
    private Camera? _mainCamera;
    private bool _isDespawned = true;
    private int _masterMovingTimer = TimerManager.NoTimer;
    private bool _masterIsMoving = true;
    private bool _otherEntityIsMoving = true;
    private bool _firstUpdate = true;

    // Characters are pooled too: one with another id is somebody else.
    private int _objID;

    public bool MasterIsMoving
    {
        set
        {
            TimerUtil.Remove(ref _masterMovingTimer);
            if (value)
            {
                _masterIsMoving = true;
            }
            else
            {
                _masterMovingTimer = TimerUtil.Once(SettleSeconds, MasterStopped);
            }
        }
    }

    public bool OtherEntityIsMoving
    {
        set
        {
            _otherEntityIsMoving = value;
            _firstUpdate |= !value;
        }
    }

    /// <summary>Whether the panel knows this bar under its character's id. A second bar of one character must not withdraw the first.</summary>
    internal bool IsRegistered { get; set; }

    internal bool IsStale => Target is null;

    internal bool IsHeros => !_isDespawned && _barInfo.entityType == EntityType.MASTER;

    internal bool IsMonstersInSight => !_isDespawned && _barInfo.entityType == EntityType.MONSTER && Transform.LocalScale != Vector3.Zero;

    private Entity? Target => _barInfo.entity.Alive() is { Node.ActiveSelf: true } entity && entity.ObjID == _objID ? entity : null;

    private Camera? MainCamera => _mainCamera = _mainCamera.Alive() ?? ManagerUtil.CameraManager?.MainCamera;

    public void SetFollowTarget(HealthBarInfo info)
    {
        _barInfo = info;
        _objID = info.entity.Alive()?.ObjID ?? 0;
        _isDespawned = false;
        if (_widgets is not null)
        {
            Dress(_widgets);
        }
    }

    internal void Despawn()
    {
        if (_isDespawned)
        {
            return;
        }

        IsTerse = false;
        _isDespawned = true;
        Lift = 0;
        if (IsRegistered)
        {
            IsRegistered = false;
            AppFacade.Instance.SendNotification("RemoveHealthBar", _objID);
        }

        _barInfo.Clear();
        Undress();
        ObjectPoolUtil.Despawn(Node, Pool);
        _firstUpdate = _masterIsMoving = _otherEntityIsMoving = true;
        Transform.LocalScale = Vector3.One;
    }

    /// <summary>The pools have ended with the scene, so nothing can go back to them; but the title has one user less.</summary>
    internal void Abandon()
    {
        _isDespawned = true;
        ForgetTitle();
    }

    protected override void OnLateFrame()
    {
        if (_isDespawned)
        {
            return;
        }

        if (MainCamera is not { } camera)
        {
            LogManager.LogAlertDebug($"MainCamera is null. _transform{Name}");
        }
        else if (camera.Enabled)
        {
            Follow(camera);
        }
    }

    protected override void OnDestroy() => TimerUtil.Remove(ref _masterMovingTimer);

    private void MasterStopped(object? param, float passTime) => (_masterIsMoving, _masterMovingTimer) = (false, TimerManager.NoTimer);

    private void Follow(Camera camera)
    {
        var kind = _barInfo.entityType;
        if (kind is not (EntityType.NPC or EntityType.MONSTER or EntityType.PLAYER or EntityType.MIRROR_PLAYER or EntityType.MASTER))
        {
            return;
        }

        var target = Target;
        bool standsStill = kind == EntityType.NPC || (kind == EntityType.MONSTER && target is not null && EntityUtil.IsGather(target.Node));
        bool isMonster = kind == EntityType.MONSTER && !standsStill;
        if (target is null || (isMonster && target.EntityBasicInfo is not { IsDead: false }))
        {
            Despawn();
            return;
        }

        UpdateBarPosition(target.HealthBarParent, camera);
        if (isMonster)
        {
            UpdateBarHealth(target);
        }

        _otherEntityIsMoving &= !standsStill;
        _firstUpdate = false;
    }

    private void UpdateBarPosition(Transform? anchor, Camera camera)
    {
        if (!(_masterIsMoving || _otherEntityIsMoving || _firstUpdate))
        {
            return;
        }

        if (!anchor.IsAlive())
        {
            LogManager.LogError("barParent is null. _transform:" + Name);
            return;
        }

        // What is behind the camera would land on the screen mirrored.
        var place = CameraUtil.GetPositionInMainCamera(anchor.Position);
        bool isSeen = MathF.Abs(place.X) < HalfScreen.X && MathF.Abs(place.Y) < HalfScreen.Y
            && Vector3.Dot(anchor.Position - camera.Transform.Position, camera.Transform.Forward) > 0 && !IsBehindBars(place);
        Show(Transform, isSeen);
        if (isSeen)
        {
            Transform.LocalPosition = place;
        }
    }

    private static bool IsBehindBars(Vector3 place) =>
        (place.Y > LowestBehindPortrait && place.X < FarthestBehindPortrait)
        || (place.Y > LowestBehindTargetsBar && MathF.Abs(place.X) < FarthestBehindTargetsBar && HeroView.Target != 0);

    private void UpdateBarHealth(Entity target)
    {
        if (target is { EntityBasicInfo: { } basic, EntityAttributeInfo: { } attributes })
        {
            float most = attributes.GetAttributeFinalValueByType(AttributeType.MAX_HP);
            _widgets?.Health.Value = most > 0 ? basic.CurHP / most : 0;
        }
    }

    // By scale: switching nodes on and off would have the whole canvas sorted anew.
    private static void Show(Transform? part, bool shown)
    {
        var scale = shown ? Vector3.One : Vector3.Zero;
        if (part is not null && part.LocalScale != scale)
        {
            part.LocalScale = scale;
        }
    }
}
