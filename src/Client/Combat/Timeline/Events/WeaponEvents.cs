/*
 * Drives a character's equipment from its animator states: hit-boxes, projectile launchers, weapon
 * trails and the visibility of a piece. Init looks the pieces up by name and keeps them, so
 * Execute does not search again and equipment put on later is not reached until the next Init.
 * Pieces can be destroyed in between, so their nodes or components are tested for life before use.
 * Hit-boxes and visibility are also adjusted in Exit, whereas trails get a duration and launchers
 * just fire.
 */
using Engine.Effects;
using Engine.Physics;

namespace Client.Combat;

/// <summary>Opens the hit-boxes of the owner's equipment pieces of one name.</summary>
public sealed class AnimatorStateDamageEvent : AnimatorStateEvent
{
    public string equipmentName = "";

    /// <summary>False switches their colliders off instead.</summary>
    public bool enable = true;

    public string damageID = "";
    public float activeTime = 0.1f;
    public int times = 1;

    /// <summary>The radius of their spheres until the state is left, if above 0.</summary>
    public float attackRange = -1;

    public bool stopWhenInterrupt = true;

    private Equipment[] _weapons = [];
    /// <summary>
    /// The radius of the first piece found, measured in Init before Execute changes it. Exit gives
    /// this one value to all the pieces. It stays 0 when attackRange is not above 0, and is then
    /// not read.
    /// </summary>
    private float _usualRange;

    internal override string Piece => equipmentName;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        _weapons = owner?.GetComponent<EquipmentManager>()?.GetEquipments(equipmentName) ?? [];
        _usualRange = attackRange > 0 && _weapons is [var first, ..] ? first.GetAttackRange() : 0;
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        foreach (var weapon in _weapons)
        {
            // The condition also does the switching: it assigns enable to the collider and tests
            // the result. With enable false the collider goes off and the piece is done; with true
            // the loop goes on to arm it.
            if (ColliderOf(weapon) is not { } collider || !(collider.Enabled = enable))
            {
                continue;
            }

            if (attackRange > 0)
            {
                weapon.SetAttackRange(attackRange);
            }

            if (collider.GetComponent<Damage>() is { } hitBox)
            {
                // Set before Active, so that the hit-box does not open with the ID of an earlier
                // attack.
                hitBox.damageID = damageID;
                hitBox.Active(owner, activeTime, times);
            }
        }
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        foreach (var weapon in _weapons)
        {
            // The radius goes back on any exit, while the collider is switched off only after an
            // interruption.
            if (attackRange > 0)
            {
                weapon.SetAttackRange(_usualRange);
            }

            if (isInterrupted && stopWhenInterrupt)
            {
                ColliderOf(weapon)?.Enabled = false;
            }
        }
    }

    private static Collider? ColliderOf(Equipment weapon) => weapon.EquipmentGO.Alive()?.GetComponent<Collider>();
}

/// <summary>Fires the launchers on the owner's equipment pieces of one name.</summary>
public sealed class AnimatorStateFireWeaponEvent : AnimatorStateEvent
{
    public string equipmentName = "";

    private List<ProjectileLauncher> _launchers = [];

    internal override string Piece => equipmentName;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        _launchers = OnPieces<ProjectileLauncher>(owner, equipmentName);
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        // Launchers whose piece was destroyed since Init are passed over, and the event counts as
        // done even if none fires.
        _launchers.ForEach(static launcher => launcher.Alive()?.Fire());
    }
}

/// <summary>Lets the owner's equipment pieces of one name draw their trails for a while.</summary>
public sealed class AnimatorStateRibbonTrailEvent : AnimatorStateEvent
{
    public string equipmentName = "";

    public float activeTime = 0.1f;

    private List<WeaponTrail> _trails = [];

    internal override string Piece => equipmentName;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        // Only a complaint: the search below still runs and settles what the list holds.
        if (owner?.GetComponent<EquipmentManager>() is null)
        {
            LogManager.LogAlert("'equipmentManager' is null.", "AnimatorStateRibbonTrailEvent:Init");
        }

        _trails = OnPieces<WeaponTrail>(owner, equipmentName);
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        foreach (var trail in _trails)
        {
            if (trail.IsAlive())
            {
                (trail.Emits, trail.EmissionTime) = (true, activeTime);
                // Asked for at each Execute, not kept from Init, so the trail gets the owner's
                // opacity as it is now.
                trail.SetPropertyBlock(EffectOpacity.For(owner));
            }
        }
    }
}

/// <summary>Shows or hides an equipment piece for the rest of the state.</summary>
public sealed class AnimatorCharacterControlHandlerEvent : AnimatorStateEvent
{
    public string equipHandlerName = "";
    public bool onOffHandler = true;
    public bool resetWhenExit = true;
    public bool resetHandlerOnOff;

    /// <summary>
    /// A single piece, unlike the lists in the other events. Null when the owner, its manager or
    /// the piece is missing, and both Execute and Exit then do nothing to it.
    /// </summary>
    private Node? _piece;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        base.Init(owner, animatorStateNameHash);
        _piece = owner?.GetComponent<EquipmentManager>()?.GetEquipment(equipHandlerName)?.EquipmentGO;
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        _piece.Alive()?.SetActive(onOffHandler);
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (resetWhenExit)
        {
            // Sets a fixed value, not the state the piece had before. With the defaults the piece
            // is shown by Execute and hidden on exit, even if it was visible beforehand.
            _piece.Alive()?.SetActive(resetHandlerOnOff);
        }
    }
}
