using Engine.Effects;
using Engine.Interaction;
using Engine.Rendering;
using Engine.Tweening;
using Engine.Ui;

namespace LuaLayer;

// Each animation ends by calling the script's function with its own parameter.
public static partial class UIViewUtil
{
    public const float LOTTERY_FLY_DURATION = 0.5f;

    private const float LotteryScale = 1.1f;

    private static readonly Vector3 EdgeOn = new(0, 90, 0);

    /// <summary>Moves by (posX, posY). With a move the scale grows by <paramref name="scale"/>; alone it goes to it.</summary>
    public static void SetUITween(Transform tf, float posX, float posY, float scale, float duration, float interval, LuaFunction? luaFunc, object? param)
    {
        var sequence = new Sequence(tf);
        if (posX != 0 || posY != 0)
        {
            sequence.Append(tf.TweenLocalPosition(new Vector3(posX, posY, 0), duration)).Eased(Ease.InQuad).Relative();
        }

        if (scale != 0)
        {
            sequence.Insert(0, tf.TweenLocalScale(new Vector3(scale), duration));
        }

        sequence.Pause(interval).Then(() => CallBack(luaFunc, tf, param));
    }

    /// <summary>Turns by these angles.</summary>
    public static void SetRotateTween(Transform tf, float x, float y, float z, float duration, float interval, LuaFunction? luaFunc, object? param) =>
        new Sequence(tf).Append(tf.TweenLocalRotation(new Vector3(x, y, z), duration)).Pause(interval)
            .Eased(Ease.InQuad).Relative().Then(() => CallBack(luaFunc, tf, param));

    /// <summary>A card flies to the middle, waits there for <paramref name="flyDuration"/>, and flies back.</summary>
    public static void ShowLotteryStartEffect(int index, Transform tf, float duration, float flyDuration, LuaFunction? luaFunc, object? param)
    {
        var start = tf.LocalPosition with { Z = 0 };
        float back = Math.Max(LOTTERY_FLY_DURATION - flyDuration, 0);
        new Sequence(tf)
            .Append(tf.TweenLocalPosition(Vector3.Zero, duration))
            .Join(tf.TweenLocalScale(new Vector3(LotteryScale), LOTTERY_FLY_DURATION))
            .Pause(flyDuration)
            .Append(tf.TweenLocalPosition(start, back))
            .Join(tf.TweenLocalScale(Vector3.One, back))
            .Then(() => CallBack(luaFunc, index, param));
    }

    /// <summary>A card turns from its back to its face, each half in <paramref name="duration"/>.</summary>
    public static void ShowLotteryCardEffect(int index, Transform backTF, Transform itemTF, float duration, LuaFunction? luaFunc, object? param)
    {
        itemTF.LocalEulerAngles = EdgeOn;
        new Sequence(backTF)
            .Append(backTF.TweenLocalRotation(EdgeOn, duration))
            .Append(itemTF.TweenLocalRotation(Vector3.Zero, duration))
            .Then(() =>
            {
                backTF.Node.SetActive(false);
                backTF.LocalEulerAngles = Vector3.Zero;
                CallBack(luaFunc, index, param);
            });
    }

    public static Material? GetGrayMaterial() => ProxyUtil.MaterialProxy?.GetMaterial(MaterialConst.DEFAULT_UI_GRAY);

    /// <summary>"x|y" in the parent's rectangle: where a pop-up stands beside the pointer and still on the screen.</summary>
    /// <param name="direction">0 for the right of the pointer, else the left.</param>
    public static string? CheckRect(Transform parentTrans, Transform? targetTrans, float offsetX, int direction)
    {
        var point = Input.PointerPosition;
        if (targetTrans.Alive()?.GetComponent<UiRect>() is { } popUp)
        {
            var half = new Vector2(popUp.Width, popUp.Height) / 2;
            float x = point.X + ((half.X + offsetX) * (direction == 0 ? 1 : -1));
            point = new Vector2(OnScreen(x, half.X, Screen.Width), OnScreen(point.Y, half.Y, Screen.Height));
        }

        if (ManagerUtil.PanelManager?.GuiCamera is not { } camera)
        {
            return null;
        }

        UiRect.Of(parentTrans.Node).ScreenToLocal(point, camera, out var local);
        return $"{local.X.ToText()}|{local.Y.ToText()}";

        static float OnScreen(float middle, float half, float extent) => middle + half > extent ? extent - half : Math.Max(middle, half);
    }

    /// <summary>Sorts an effect among the panels. The scale multiplies its particles' size at every call.</summary>
    public static void UpdateEffectDepthAndScale(Transform effectTF, int depth, float scale)
    {
        foreach (var (i, emitter) in effectTF.Node.GetComponentsInChildren<ParticleEmitter>().Index())
        {
            emitter.StartSize = emitter.StartSize.Constant * scale;
            if (emitter.GetComponent<ParticleRenderer>() is { } renderer)
            {
                renderer.SortingOrder = depth;
            }
            else
            {
                LogManager.LogError("particleSystemRenderer is null. i:" + i);
            }
        }

        effectTF.Node.GetComponentsInChildren<MeshRenderer>().ForEach(mesh => mesh.SortingOrder = depth);
    }

    private static void CallBack<T>(LuaFunction? function, T subject, object? param)
    {
        if (function is { IsAlive: true })
        {
            function.Call(subject, param);
        }
    }
}
