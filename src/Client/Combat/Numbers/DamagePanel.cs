/*
 * Shows floating damage numbers in answer to notifications. For show_damage it takes a number from
 * the pool, hangs it under the "Damage" child and lets DamageWaveWord set itself up; a scene
 * unload destroys the numbers, and a dialog hides them. Registration and removal use the same list
 * of names.
 */
using Engine.Content;

namespace Client.Combat;

/// <summary>The layer of the interface on which numbers float.</summary>
public sealed class DamagePanel : View
{
    public const int DAMAGE_PRELOAD_COUNT = 10;

    internal const string Pool = "Damage";

    // Nobody reads more, and each looks for a place among the others.
    private const int MostAtOnce = 200;

    /// <summary>
    /// Each name here needs its case in OnNotification, or it ends up in the error log.
    /// </summary>
    private static readonly string[] Notifications = ["show_damage", "SceneUnloaded", "DialogPanelPushed"];

    public Template? damageTemplate;
    public Template? resTemplate;

    private Transform? _numbers;

    public override void OnNotification(INotification notification)
    {
        switch (notification.Name)
        {
            case "show_damage":
                ShowDamage(notification.Body as DamageWaveConfig);
                break;
            case "SceneUnloaded":
                ClearAllChildren();
                break;
            case "DialogPanelPushed":
                OnDialogPanelPushed(notification.Body);
                break;
            default:
                LogManager.LogError("Invalid notification: " + notification.Name);
                break;
        }
    }

    public void ShowDamage(DamageWaveConfig? damageInfo)
    {
        // IsFull is asked before Spawn, so a full panel takes nothing from the pool. A number over
        // the limit is dropped, not queued.
        if (damageInfo is null || IsFull() || ObjectPoolUtil.Spawn(damageTemplate, Vector3.Zero, Quaternion.Identity, Pool) is not { } number)
        {
            return;
        }

        number.Transform.SetParent(_numbers, keepWorldPose: false);
        // Set from the template each time, since a pooled number may come back with another scale.
        number.Transform.LocalScale = damageTemplate!.Root.Transform.LocalScale;
        if (number.GetComponent<DamageWaveWord>() is { } word)
        {
            word.Setup(damageInfo);
        }
        else
        {
            LogManager.LogError("damageWaveWord is null. damageGO:" + number.Name);
        }
    }

    /// <summary>Under a dialog the numbers run on unseen.</summary>
    public void OnDialogPanelPushed(object? param)
    {
        if (param is bool isPushed)
        {
            // Scaling to zero hides the numbers without deactivating them, so they keep running
            // and still count towards the limit.
            Transform.LocalScale = isPushed ? Vector3.Zero : Vector3.One;
        }
        else
        {
            LogManager.LogError("param is not bool.");
        }
    }

    /// <summary>Their pool has ended with the scene. One whose time is over in this frame must not look for it.</summary>
    public void ClearAllChildren() => _numbers?.DestroyChildren(immediately: true);

    private bool IsFull()
    {
        int shown = 0;
        // Without the parent there is nothing to count, and the panel is not full.
        foreach (var number in _numbers is null ? default : _numbers.Children)
        {
            // Inactive children are not counted: 250 children of which 60 are active make 60, well
            // below the limit.
            shown += number.Node.ActiveSelf ? 1 : 0;
        }

        return shown >= MostAtOnce;
    }

    protected override void OnCreate()
    {
        RegisterNotification(this, Notifications);
        _numbers = Transform.Find("Damage");
    }

    protected override void OnDestroy() => RemoveNotification(this, Notifications);
}
