/*
 * Adds a Gestures component to its own node at start and answers its events. A tap becomes a ray
 * from MainCamera that is tried against one layer after another until something takes it; failing
 * that, the point on the ground goes out as "GoToAssignedPos". A pinch changes the distance of the
 * CameraFollow rig. Beside the gestures, OnFrame polls touches to tell the Lua side of "TouchUI",
 * and OnLateFrame polls the Escape key on Android.
 */
using Engine.Interaction;
using Engine.Physics;
using Engine.Platform;
using Engine.Rendering;

namespace LuaLayer;

/// <summary>Turns taps on the world into actions, and a pinch or the wheel into zoom. A scene adds it and removes it again.</summary>
public sealed class InputManager : Manager
{
    /// <summary>Metres of camera distance for a pinch's scale of 1 more or less.</summary>
    public const float ZOOM_VALUE = 5;
    public const float RAYCAST_MAX_DIS = 200;
    /// <summary>
    /// Least wait between two "TouchUI" messages, counted down by Time.Delta.
    /// </summary>
    public const float TOUCH_INTEVAL = 0.5f;

    private Gestures? _gestures;
    /// <summary>
    /// The distance that pinches build on. It is read from the rig once, in OnStart, so a distance
    /// set elsewhere later is overwritten by the next pinch.
    /// </summary>
    private float _cameraDistance;
    private float _touchDelayTime;

    /// <summary>The camera through which taps pick.</summary>
    public Camera? MainCamera
    {
        get
        {
            // Looked up anew once the cached camera is no longer alive. Without a NextScene
            // nothing is searched or logged, and the result is null.
            if (!field.IsAlive() && ManagerUtil.MySceneManager?.NextScene is { } scene)
            {
                field = (scene is SelectCharacterScene stage ? stage.MainCamera : ManagerUtil.CameraManager?.MainCamera).Alive();
                if (field is null)
                {
                    LogManager.LogError("'_mainCamera' is null.");
                }
            }

            return field.Alive();
        }
    }

    public CameraFollow? CameraFollow
    {
        get
        {
            // Alive() turns a dead rig into null, so that ?? looks for the current one. While
            // there is none, each read logs the error again.
            if ((field = field.Alive() ?? ManagerUtil.CameraManager?.CameraFollow) is null)
            {
                LogManager.LogError("_cameraFollow is null.");
            }

            return field;
        }
    }

    private static AppFacade Facade => AppFacade.Instance;

    /// <summary>Whether that node, under a touch, keeps it from the world.</summary>
    public static bool CaptureGestureHandler(Node node) => node.Layer is Layers.UI or Layers.CUTSCENE;

    /// <summary>
    /// Has no effect before OnStart, when there are no gestures yet, and the request is not
    /// remembered.
    /// </summary>
    public void SetGesturesEnabled(bool enabled) => _gestures?.Enabled = enabled;

    protected override void OnStart()
    {
        _gestures = Node.AddComponent<Gestures>();
        _gestures.Captures = CaptureGestureHandler;
        _gestures.Tapped += OnTap;
        // Pinches are heard only when the next scene is known and is not the character selection,
        // so the camera distance stays untouched there.
        if (ManagerUtil.MySceneManager?.NextScene is not (null or SelectCharacterScene))
        {
            _gestures.Pinched += OnPinch;
            _cameraDistance = CameraFollow?.distanceToTarget ?? 0;
        }
    }

    protected override void OnFrame()
    {
        // Held at exactly 0 at the end, which the equality test below relies on.
        _touchDelayTime = MathF.Max(_touchDelayTime - Time.Delta, 0);
        if (_touchDelayTime == 0 && (Input.TouchCount > 0 || Input.ButtonHeld) && Surface.IsUnderPointer)
        {
            // A touch that is kept down reports again whenever the wait runs out: held for 1.2
            // seconds, about three times.
            _touchDelayTime = TOUCH_INTEVAL;
            Facade.SendNotificationToLua(NotiConst.GAME_MAIN, null, "TouchUI");
        }
    }

    protected override void OnLateFrame()
    {
        if (Input.WasPressed(Key.Escape) && Device.Current.Platform == PlatformKind.Android)
        {
            Facade.SendNotification(NotiConst.SDK, null, "RequestPlatformExit");
        }
    }

    /// <summary>
    /// The layer's number becomes a mask of one bit, so the ray passes through whatever stands on
    /// other layers.
    /// </summary>
    private static RayHit? Cast(Ray ray, int layer) => PhysicsWorld.Raycast(ray, RAYCAST_MAX_DIS, 1 << layer);

    /// <summary>
    /// True as soon as the layer is hit, even if the node has no T. The error is logged then, but
    /// the tap counts as used, so no later layer is tried and the hero does not walk.
    /// </summary>
    private static bool Tap<T>(Ray ray, int layer, string missing) where T : Entity
    {
        if (Cast(ray, layer)?.Collider.Node is not { } target)
        {
            return false;
        }

        if (target.GetComponent<T>() is { } entity)
        {
            entity.OnTap();
        }
        else
        {
            LogManager.LogError(missing + target.Name);
        }

        return true;
    }

    /// <returns>False also for the local player, who does not hide the ground from a tap.</returns>
    private static bool TapPlayer(Ray ray)
    {
        if (Cast(ray, Layers.PLAYER)?.Collider.Node is not { } target)
        {
            return false;
        }

        // With no current scene neither case applies: the tap is used up without effect.
        switch (ManagerUtil.MySceneManager?.CurScene)
        {
            case SelectCharacterScene:
                Facade.SendNotificationToLua("CreateCharacterSelectHero", target.Name);
                break;
            case not null when EntityUtil.IsMaster(target):
                return false;
            case not null:
                ProxyUtil.PlayerProxy?.GetPlayerByGOInstanceID(target.InstanceId).Alive()?.OnTap();
                break;
        }

        return true;
    }

    // One ray a layer: what comes first here wins, however far behind the others it stands.
    private void OnTap(Gesture tap)
    {
        // Only a finished tap with at least one touch counts, and its first touch alone aims the
        // ray.
        if (tap is not { State: GestureState.Ended, Touches: [var touch, ..] } || MainCamera is not { Enabled: true } camera)
        {
            return;
        }

        var ray = camera.ScreenPointToRay(touch.Position);
        bool tappedSomeone = Tap<Npc>(ray, Layers.NPC, "npc is null. targetGO:")
            || Tap<Gather>(ray, Layers.GATHER, "gather is null. targetGO:")
            || Tap<Monster>(ray, Layers.MONSTER, "monster is null. targetGO:")
            || TapPlayer(ray);
        if (!tappedSomeone && Cast(ray, Layers.GROUND) is { } ground)
        {
            Facade.SendNotification(NotiConst.MASTER, ground.Point, "GoToAssignedPos");
        }
    }

    private void OnPinch(Gesture pinch)
    {
        if (pinch.State == GestureState.Executing && CameraFollow is { } rig)
        {
            // A factor of 1.2 gives (1 - 1.2) * 5 = -1, a metre closer; 0.8 gives a metre farther.
            // The clamped value is stored too, so pinching on beyond a limit builds up no excess
            // that must be undone first.
            rig.distanceToTarget = _cameraDistance = Math.Clamp(_cameraDistance + (1 - pinch.Factor) * ZOOM_VALUE, rig.distanceMin, rig.distanceMax);
        }
    }
}
