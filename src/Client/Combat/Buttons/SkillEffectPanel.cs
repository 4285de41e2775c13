/*
 * Puts effect nodes on the screen at a place given as a share of its size. A ShowSkillEffect
 * notification brings an array of node, position and scale; one overload checks and unpacks it,
 * the other adopts the node and places it.
 */
using Engine.Effects;

namespace Client.Combat;

/// <summary>Holds the effects that timelines put on the screen.</summary>
public sealed class SkillEffectPanel : View
{
    /// <summary>The screen's edge, as a share of its size from the middle.</summary>
    public const float MAX_POS = 0.5f;

    public const int SKILL_SORTING_ORDER = 1000;

    private static readonly string[] Notifications = ["ShowSkillEffect"];

    /// <summary>It needs no preparing.</summary>
    public void Init()
    {
    }

    public override void OnNotification(INotification notification)
    {
        if (notification.Name == "ShowSkillEffect")
        {
            ShowSkillEffect(notification.Body);
        }
        else
        {
            LogManager.LogError($"Invaid notification: {notification.Name}!.");
        }
    }

    public void ShowSkillEffect(object? body)
    {
        // Matches just an array of three with these types in this order; a null node fails as
        // well.
        if (body is object?[] and [Node effect, Vector2 position, Vector3 scale])
        {
            ShowSkillEffect(effect, position, scale);
            return;
        }

        // The arms run from the outside in, each relying on those before it: array, length, node,
        // then the rest.
        LogManager.LogError(body switch
        {
            not object?[] => "args is null. args is not object[].",
            object?[] { Length: not 3 } => "args.Length != 3",
            object?[] and [not Engine.Node, ..] => "effectGO is null..",
            _ => "args are not a position and a scale.",
        });
    }

    public void ShowSkillEffect(Node? effect, Vector2 position, Vector3 scale)
    {
        if (!effect.IsAlive())
        {
            return;
        }

        // Done on adoption, not on later moves. Inactive renderers are included so that parts
        // switched on afterwards have the same sorting order.
        if (effect.Parent != Node)
        {
            effect.Transform.SetParent(Transform);
            effect.GetComponentsInChildren<ParticleRenderer>(includeInactive: true).ForEach(static renderer => renderer.SortingOrder = SKILL_SORTING_ORDER);
        }

        // On a 1920 by 1080 screen, (0.8, -0.2) is clamped to (0.5, -0.2) and lands at (960,
        // -216).
        var share = Vector2.Clamp(position, new(-MAX_POS), new(MAX_POS));
        effect.Transform.SetLocalPose(new(share * Screen.Size, 0), Quaternion.Identity, scale * effect.Transform.LocalScale);
    }

    protected override void OnCreate() => RegisterNotification(this, Notifications);

    protected override void OnDestroy() => RemoveNotification(this, Notifications);
}
