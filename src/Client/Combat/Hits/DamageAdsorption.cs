/*
 * Drags a victim along with its attacker by holding it at a fixed offset. ExtraDamageEffect puts a
 * DamageAdsorption on the victim and switches it on; the component takes the offset once and
 * restores it in each late frame. The release goes out as a global message, so each component
 * compares the node it names with its own target before letting go.
 */
namespace Client.Combat;

public sealed class ExtraDamageEffect
{
    /// <summary>Victims are dragged along with the attacker until the hit-box closes.</summary>
    public bool isAdsorption;

    public void ApplyAdsorption(Node? centerObj, Node? adsorbObj)
    {
        if (centerObj.IsAlive() && adsorbObj.IsAlive())
        {
            adsorbObj.GetOrAddComponent<DamageAdsorption>().Adsorption(centerObj, true);
        }
    }

    public void UnApplyAdsorption(Node? centerObj)
    {
        if (centerObj.IsAlive())
        {
            Messenger.SendGlobalMsg(MessageNameEunm.DamageAdsorptionDone, centerObj);
        }
    }
}

/// <summary>Keeps a victim where it stood, as seen from its attacker.</summary>
public sealed class DamageAdsorption : Component
{
    private bool _isOn;
    private Node? _target;
    private Vector3 _offset;

    public void Adsorption(Node? target, bool OnOff)
    {
        // The switch is set inside the condition, so the offset is taken only when switching on;
        // switching off leaves target and offset as they were.
        if (target.Alive() is { ActiveInHierarchy: true } && (_isOn = OnOff))
        {
            (_target, _offset) = (target, GetRelativePos(target!));
        }
    }

    public Vector3 GetRelativePos(Node obj) => Transform.Position - obj.Transform.Position;

    public void KeepRelativePos(Node? target)
    {
        if (target.Alive() is { ActiveInHierarchy: true } present)
        {
            // The offset is in world axes, so an attacker that turns does not swing the victim
            // round. Victim at (3,0,0) and attacker at (1,0,0) give (2,0,0); once the attacker is
            // at (5,0,0), the victim is put at (7,0,0).
            Transform.Position = present.Transform.Position + _offset;
        }
    }

    public void OnDamageAdsorptionDone(Node centerObj)
    {
        if (_isOn && centerObj == _target)
        {
            Adsorption(_target, false);
        }
    }

    protected override void OnCreate() => Messenger.AddGlobalListener<Node>(MessageNameEunm.DamageAdsorptionDone, OnDamageAdsorptionDone);

    protected override void OnLateFrame()
    {
        if (_isOn)
        {
            KeepRelativePos(_target);
        }
    }

    // A body that goes back to its pool must not come out still glued to somebody.
    protected override void OnDisable() => _isOn = false;

    protected override void OnDestroy()
    {
        if (Messenger.CheckGlobalListener<Node>(MessageNameEunm.DamageAdsorptionDone, OnDamageAdsorptionDone))
        {
            Messenger.RemoveGlobalListener<Node>(MessageNameEunm.DamageAdsorptionDone, OnDamageAdsorptionDone);
        }
    }
}
