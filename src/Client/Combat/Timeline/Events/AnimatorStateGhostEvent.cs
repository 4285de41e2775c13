/*
 * Init collects the owner's AvatarInfo and the WeaponAvatarInfo of the weapons it names. Execute
 * takes the renderers they hold at that moment, the body first, and Leave passes on to the ghost
 * controller those that are active and on a layer of the map camera's mask.
 */
namespace Client.Combat;

/// <summary>Leaves an after-image of a player's body and weapons, if the player has an <see cref="AnimatorGhostController"/>.</summary>
public sealed class AnimatorStateGhostEvent : AnimatorStateEvent
{
    public Color rimColor = new(1, 0, 1);
    public float durationTime = 2;
    public float fadeTime = 1;
    public float intension = 1;
    public bool open = true;

    private readonly List<WeaponAvatarInfo> _weapons = [];
    private AvatarInfo? _avatar;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        if (owner?.GetComponent<Entity>() is null)
        {
            LogManager.LogError("_entity is null.");
        }

        // The avatar is stored even if there is no EquipmentManager; the body then leaves its
        // image without weapons.
        if ((_avatar = owner?.GetComponent<AvatarInfo>()) is not null && _avatar.GetComponent<EquipmentManager>() is { } equipment)
        {
            FindWeapons(_avatar.weaponNames, equipment);
        }
    }

    public override void Execute(Node owner)
    {
        // While open is false the flag stays as it was. With open true the event counts as done,
        // even for an owner without a ghost controller.
        ExecutionDone |= open;
        if (open && owner.GetComponent<AnimatorGhostController>() is { } ghosts)
        {
            // Asked for each time, because other clothes and weapons are other renderers.
            Leave(ghosts, _avatar.Alive()?.body);
            foreach (var weapon in _weapons)
            {
                // The skinned body is used only where weaponBody is missing or destroyed.
                Leave(ghosts, (Component?)weapon.weaponBody.Alive() ?? weapon.skinWeaponBody);
            }
        }
    }

    /// <summary>
    /// A null or destroyed renderer fails the pattern as well. The layer is tested as a bit: layer
    /// 8 becomes 1 &lt;&lt; 8 = 256, and the mask must contain it.
    /// </summary>
    private void Leave(AnimatorGhostController ghosts, Component? renderer)
    {
        // One who is hidden, or not drawn for the crowd, leaves nothing.
        if (renderer.Alive() is { IsActiveAndEnabled: true, Node: var node } && (Layers.MapCameraMask & 1 << node.Layer) != 0)
        {
            ghosts.AddGhost(node, rimColor, durationTime, fadeTime, intension);
        }
    }

    /// <summary>
    /// A name that is empty or finds no object is logged and skipped, and the rest are still
    /// collected. A piece without WeaponAvatarInfo is passed over silently.
    /// </summary>
    private void FindWeapons(List<string> names, EquipmentManager equipment)
    {
        foreach (var (i, name) in names.Index())
        {
            if (string.IsNullOrEmpty(name))
            {
                LogManager.LogError("weaponName is null or empty. i:" + i);
            }
            else if (equipment.GetEquipment(name) is var piece && piece?.EquipmentGO is null)
            {
                LogManager.LogError((piece is null ? "equipment is null. weaponName:" : "equipmentGO is null. weaponName:") + name);
            }
            else if (piece.EquipmentGO.GetComponent<WeaponAvatarInfo>() is { } weapon)
            {
                _weapons.Add(weapon);
            }
        }
    }
}
