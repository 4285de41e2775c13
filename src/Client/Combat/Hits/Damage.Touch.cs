/*
 * Decides whether a contact with the trigger becomes a hit, and carries the hit out. Touch filters
 * by arc, layer, damage row, kind of target, time since the last hit and a usable attacker, then
 * asks whether this client computes the hit and whether the rules allow it. Hit sends the damage,
 * sets when the victim can next be hit and plays pause, shake and sparks. The interval, the
 * first-hit flag and the open time it relies on are reset by Active at each opening.
 */
using Engine.Physics;

namespace Client.Combat;

public sealed partial class Damage
{
    // Whom a damage row is for.
    private const int Enemies = 2;
    /// <summary>
    /// A row with a number other than these three is let through by IsFor for any node.
    /// </summary>
    private const int Teammates = 3;
    private const int Anyone = 5;

    public void SendDamage(Entity victimEntity, DamageEvent damageEvent)
    {
        if (victimEntity is Player or Monster)
        {
            victimEntity.ApplyDamage(damageEvent);
        }
        else
        {
            LogManager.LogError("Failed to send damage. invalid victim:" + victimEntity.Name);
        }
    }

    /// <summary>The first hit of an opening keeps the hit-box open that much longer.</summary>
    public void ImpactPause(Node victim, float impactPauseTime)
    {
        // Reads the first-hit flag, so it must be called before Hit clears it. With 0.3 s left, a
        // pause of 0.1 makes 0.4.
        if (_isFirstHit && _secondsOpen > 0)
        {
            _secondsOpen += impactPauseTime;
        }
    }

    /// <summary>Each hit is worked out by one client: the attacker's if that is a player, else the victim's.</summary>
    private static bool IsComputedHere(Entity attacker, Entity victim) => EntityUtil.IsMaster(attacker.ObjID)
        || (EntityUtil.IsMaster(victim.ObjID) && EntityUtil.KindOf(attacker.ObjID) != EntityType.PLAYER);

    /// <summary>
    /// Restricts one case, the local player striking another player: both must stand where the wave
    /// proxy permits skills, and the victim must be open to PK. A missing proxy refuses. Touch asks
    /// this for Enemies rows, not for Anyone rows.
    /// </summary>
    private static bool PkRuleAllows(Entity attacker, Entity victim) =>
        !EntityUtil.IsMaster(attacker.ObjID) || EntityUtil.KindOf(victim.ObjID) != EntityType.PLAYER
        || (ProxyUtil.WaveProxy is { } wave && wave.CheckCanReleaseSkill(attacker.Transform.Position) && wave.CheckCanReleaseSkill(victim.Transform.Position)
            && victim.EntityBasicInfo is PlayerBasicInfo info && SkillUtil.CanPK(info));

    // A touch that is refused leaves no trace, and is tried again in the next step.
    private void Touch(Collider other)
    {
        if (!Enabled || other.Alive()?.Node is not { } touched || touched == Node || !IsInArc(touched))
        {
            return;
        }

        // PLAYER_OUT_SCENES passes here without an alert, but IsFor then refuses it for Enemies
        // and Anyone.
        if (touched.Layer is not (Layers.PLAYER or Layers.MONSTER or Layers.PLAYER_OUT_SCENES))
        {
            LogManager.LogAlert($"invalid victimLayer:{touched.Layer}; victimGO:{touched.Name}.");
            return;
        }

        // AbleAttacker stands last because its failure switches the collider off, which a mere
        // mismatch of target or time must not do. A victim not yet in the table has a next hit
        // time of 0.
        if (MetaDataManager.Instance.GetDamageMetaData(damageID) is not { } row || !IsFor(row.actionObject, touched)
            || Time.Now <= _nextHitTimes.GetValueOrDefault(touched) || AbleAttacker() is not { } attacker)
        {
            return;
        }

        if (touched.GetComponent<Entity>() is not { } victim)
        {
            LogManager.LogError("victim is null. victimGO:" + touched.Name);
        }
        else if (IsComputedHere(attacker, victim) && (row.actionObject != Enemies || PkRuleAllows(attacker, victim))
            && DamageSystem.Instance.CalculateDamage(attacker, victim, damageID) is { } content
            && ProxyUtil.SkillProxy?.CanSkillDoDamage(row.correspondSkill, victim.ObjID) == true)
        {
            Hit(attacker, victim, content);
        }
    }

    /// <summary>With any part of its body, and so always when it stands at the centre.</summary>
    private bool IsInArc(Node touched)
    {
        if (arc >= 360)
        {
            return true;
        }

        var offset = (touched.Transform.Position - Transform.Position).Flat;
        var (distance, radius) = (offset.Length(), CharacterUtil.GetCharacterRadius(touched));
        // The half arc is widened by the angle the body covers: an arc of 90, radius 1 and
        // distance 2 allow 45 + 30 = 75 degrees. Testing the distance first keeps the division
        // from zero and the Asin argument below 1.
        return distance <= radius || Transform.Forward.Flat.AngleTo(offset) <= arc / 2 + MathF.Asin(radius / distance) * Maths.RadiansToDegrees;
    }

    /// <summary>
    /// The attacker is excluded under both references, since AttackerGO and _attacker are separate
    /// fields that Active can set apart until RefreshDamageInfo runs.
    /// </summary>
    private bool IsFor(int actionObject, Node touched) => actionObject switch
    {
        Enemies or Anyone => touched != AttackerGO && touched != _attacker.Alive()?.Node && touched.Layer != Layers.PLAYER_OUT_SCENES,
        Teammates => (touched.Layer == Layers.PLAYER || EntityUtil.IsMaster(touched))
            && ProxyUtil.TeamProxy?.IsTeammate(touched) == true,
        _ => true,
    };

    /// <summary>Without one the hit-box stops trying until it is opened again.</summary>
    private Entity? AbleAttacker()
    {
        if (!AttackerGO.IsAlive())
        {
            LogManager.LogAlert("'_attackerGO' is null. " + Name);
        }
        else if (!_attacker.IsAlive())
        {
            LogManager.LogError("_attacker is null. _attackerGO:" + AttackerGO.Name);
        }
        else if (_attacker.EntityBasicInfo is not { } info)
        {
            LogManager.LogAlert("attackerBasicInfo is null. attacter:" + _attacker.Name);
        }
        else if (info.IsDead)
        {
            LogManager.LogAlert("Failed to send damage. The attacker is dead. attacter:" + _attacker.Name);
        }
        else
        {
            return _attacker;
        }

        // Stops the contacts that would repeat the same log entry; Active switches the collider on
        // again.
        _collider?.Enabled = false;
        return null;
    }

    private void Hit(Entity attacker, Entity victim, DamageContent content)
    {
        // A blow on a corpse neither shakes nor sparks.
        bool isFelt = victim.EntityBasicInfo is not { IsDead: true };
        // Whether the victim was alive is read before this call, because the blow may kill it, and
        // a killing blow should still be felt.
        SendDamage(victim, new(Node, content));
        if (extraEffect.isAdsorption)
        {
            extraEffect.ApplyAdsorption(AttackerGO, victim.Node);
        }

        // Three hits over 0.6 s give an interval of 0.2, so a hit at 10.0 allows the next after
        // 10.2. An infinite interval means one hit per opening.
        _nextHitTimes[victim.Node] = Time.Now + _hitInterval;
        if (!isFelt)
        {
            return;
        }

        if (content.impactPauseTime > 0)
        {
            ImpactPause(victim.Node, content.impactPauseTime);
            // The camera shakes for the local player's own first hit, not for those of others or
            // for later victims of the same opening.
            if (_isFirstHit && EntityUtil.IsMaster(attacker.ObjID) && attacker.Node.Tag == Tags.PLAYER)
            {
                var strength = new Vector3(content.impactCameraShake, content.impactCameraShake, 0);
                AppFacade.Instance.SendNotification(NotiConst.CAMERA, new object[] { strength, content.impactPauseTime }, "CameraShake");
            }
        }

        ImpactFXInfo.Alive()?.Play(victim.Transform, isInSuperArmor: false, content, _isFirstHit);
        // Cleared last, as the pause, the shake and the impact effect all read it. A blow on a
        // corpse returns earlier and leaves it set, so the next living victim still counts as the
        // first.
        _isFirstHit = false;
    }
}
