/*
 * Turns the stick's position into "ControlledByJoypad" notifications. Press, Push and Release make
 * up one hold, driven by the pointer events here or by JoyPadKeys: Push stores the knob's offset
 * and sends it, Repeat sends it again, and Release clears it and sends zero. OnStart finds the
 * ring and the knob, and until both are there a Push does nothing. Notifications from elsewhere
 * show or hide the stick and set its sprites.
 */
using Engine.Interaction;
using Engine.Tweening;
using Engine.Ui;

namespace Client.Entities;

/// <summary>The stick on the screen: a knob in a ring that follows a finger which strays. Touching it ends auto-play.</summary>
public sealed class JoyPadPanel : View, IUiListener
{
    public const string MENU_YAOGAN_001 = "menu_yaogan_001";
    public const string MENU_YAOGAN_002 = "menu_yaogan_002";

    private const string Atlas = "MainCoursesAtlas";
    /// <summary>
    /// Measured from the ring's centre, in its local units. A push of 8 or less is ignored.
    /// </summary>
    private const float DeadZone = 8;
    private const float RestingAlpha = 0.4f;
    private const float PressedAlpha = 0.8f;
    private const float EaseSeconds = 0.2f;

    /// <summary>
    /// Registered in OnCreate and removed in OnDestroy. A name added here needs its own branch in
    /// OnNotification, where whatever is not "SetJoypadSprite" counts as a change of visibility if
    /// its body is a bool.
    /// </summary>
    private static readonly string[] Heard = ["SetJoypadVisible", "SetJoypadSprite"];

    /// <summary>How far the knob can leave the ring's centre.</summary>
    public float radius = 55;

    private (UiRect Rect, Image Image)? _ring;
    private (UiRect Rect, Image Image)? _knob;
    /// <summary>
    /// How far the ring can stray from its resting place. OnStart replaces it with a value taken
    /// from the screen's width.
    /// </summary>
    private float _ringReach = 500;
    private Tween? _knobReturn;
    private bool _isPointerUp;
    /// <summary>
    /// Null until a push leaves the dead zone and again after Release, which is what keeps Repeat
    /// silent.
    /// </summary>
    private Vector2? _offset;

    /// <summary>Takes hold of the stick.</summary>
    public void Press()
    {
        _isPointerUp = false;
        // The return begun by the last release would otherwise go on pulling the knob to the
        // centre during the new hold.
        _knobReturn?.Kill();
        SetJoypadAlpha(PressedAlpha);
    }

    /// <param name="point">Where the finger is, from the ring's centre.</param>
    public void Push(Vector2 point)
    {
        // Too short a push leaves the knob, the ring and _offset as they were, so Repeat goes on
        // sending the earlier one.
        if (_ring?.Rect is not { } ring || _knob?.Rect is not { } knob || point.LengthSquared() <= DeadZone * DeadZone)
        {
            return;
        }

        knob.Position = AtMost(point, radius);
        // With a radius of 55, a finger 100 to the right puts the knob at 55 and moves the ring by
        // the other 45. Within the radius the two cancel out and the ring stays where it is.
        ring.Position = AtMost(ring.Position + point - knob.Position, _ringReach);
        _offset = knob.Position;
        Repeat();
    }

    /// <summary>Sends the last push again, if the stick is still held. Each one turns the character only a little.</summary>
    public void Repeat()
    {
        if (_offset is { } offset)
        {
            SendPadState(new Vector3(offset, 0));
        }
    }

    /// <summary>Counts once, though a release comes both as the end of a drag and as a lifted pointer.</summary>
    public void Release()
    {
        if (_isPointerUp)
        {
            return;
        }

        (_isPointerUp, _offset) = (true, null);
        SetJoypadAlpha(RestingAlpha);
        SendPadState(Vector3.Zero);
        // The ring jumps back at once; only the knob eases home, and only if it had left the
        // centre.
        _ring?.Rect.Position = Vector2.Zero;
        if (_knob?.Rect is { } knob && knob.Position != Vector2.Zero)
        {
            _knobReturn = knob.TweenPosition(Vector2.Zero, EaseSeconds).Eased(Ease.OutBack);
        }
    }

    public void SetJoypadAlpha(float alpha)
    {
        _ring?.Image.TweenAlpha(alpha, EaseSeconds);
        _knob?.Image.TweenAlpha(alpha, EaseSeconds);
    }

    public override void OnNotification(INotification notification)
    {
        if (notification.Name == "SetJoypadSprite")
        {
            SetSprites();
        }
        else if (notification.Body is bool visible && (visible ? Layers.UI : Layers.OUT_SCENES) is var layer && Node.Layer != layer)
        {
            // A hidden stick stays active and merely changes its layer. JoyPadKeys reads that
            // layer to tell whether the stick is shown.
            Node.SetLayerInChildren(layer);
        }
    }

    bool IUiListener.Wants(UiEventKind kind) => kind is UiEventKind.Down or UiEventKind.Drag or UiEventKind.EndDrag or UiEventKind.Up;

    void IUiListener.OnUiEvent(UiEventKind kind, UiEvent uiEvent)
    {
        if (kind is UiEventKind.EndDrag or UiEventKind.Up)
        {
            Release();
            return;
        }

        if (kind == UiEventKind.Down)
        {
            Press();
        }

        // A touch pushes at once, without waiting for a drag, so landing off the centre already
        // moves the hero.
        if (_ring?.Rect is { } ring && ManagerUtil.PanelManager?.GuiCamera is { } camera && ring.ScreenToLocal(uiEvent.Position, camera, out var point))
        {
            Push(point);
        }
    }

    protected override void OnCreate() => RegisterNotification(this, Heard);

    protected override void OnStart()
    {
        _ring = Part(Node, "JoypadBG", "joypadBGTF is null.", "_joypadBGRectTF is null.", "_joypadBGImage is null.");
        // Sought under the ring's node, so that the knob moves along with the ring.
        _knob = _ring is { } ring ? Part(ring.Rect.Node, "Joypad", "JoypadTF is null.", "_joypadRectTF is null.", "_joypadImage is null.") : null;
        if (_knob is not { } knob)
        {
            return;
        }

        // A screen 1280 wide and a knob 120 wide give (1280 - 120) / 2 = 580.
        _ringReach = (Screen.Width - knob.Rect.Size.X) / 2;
        SetJoypadAlpha(RestingAlpha);

        // The atlas is usually announced before there is a panel to hear of it.
        if (ProxyUtil.AtlasProxy?.ContainsAtlas(Atlas) == true)
        {
            SetSprites();
        }
    }

    protected override void OnDestroy() => RemoveNotification(this, Heard);

    /// <summary>
    /// Only ever shortens. A zero offset is not longer than the limit and so is never normalized.
    /// </summary>
    private static Vector2 AtMost(Vector2 offset, float length) => offset.Length() > length ? offset.Normalized * length : offset;

    /// <summary>
    /// Null unless the node, its rect and its image are all there; only the first one missing, in
    /// that order, is logged.
    /// </summary>
    private static (UiRect, Image)? Part(Node parent, string name, string noNode, string noRect, string noImage)
    {
        var node = parent.FindChild(name);
        var (rect, image) = (node?.GetComponent<UiRect>(), node?.GetComponent<Image>());
        if (rect is not null && image is not null)
        {
            return (rect, image);
        }

        LogManager.LogError(node is null ? noNode : rect is null ? noRect : noImage);
        return null;
    }

    /// <summary>
    /// Runs for the zero of Release as well, so letting go also stops an auto-play that began
    /// during the hold.
    /// </summary>
    private static void SendPadState(Vector3 offset)
    {
        if (ProxyUtil.MasterProxy?.MasterGO is null)
        {
            return;
        }

        // Auto-play is stopped first: stopping it halts the character, which would undo the push.
        if (ProxyUtil.AIProxy?.MasterAIState == PlayerAIState.AUTO)
        {
            AppFacade.Instance.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }

        AppFacade.Instance.SendNotification(NotiConst.MASTER, offset, "ControlledByJoypad");
    }

    private static void SetSprite(AtlasProxy atlases, Image? image, string name)
    {
        // An image whose sprite is missing keeps the one it has.
        if (atlases.GetSprite(Atlas, name) is { } sprite)
        {
            image?.Sprite = sprite;
        }
        else
        {
            LogManager.LogError("sprite is null. name: " + name);
        }
    }

    private void SetSprites()
    {
        if (ProxyUtil.AtlasProxy is { } atlases)
        {
            SetSprite(atlases, _ring?.Image, MENU_YAOGAN_001);
            SetSprite(atlases, _knob?.Image, MENU_YAOGAN_002);
        }
    }
}
