namespace Client.Entities;

// A client reports the hits that its own player deals, and those that no other client's player deals to it.
public partial class Entity
{
    private enum HitBack
    {
        None,
        Lift,
        React,
    }

    /// <summary>The character whose blow that hit-box is.</summary>
    public static Entity? GetEntity(Node? damageGO)
    {
        if (!damageGO.IsAlive())
        {
            LogManager.LogError("damageGO is null. ");
            return null;
        }

        if (damageGO.GetComponent<Damage>() is not { } damage)
        {
            LogManager.LogAlertDebug($"damage is null. damageGO:{damageGO.Name}");
            return null;
        }

        var attackerGO = damage.AttackerGO.Alive();
        var attacker = attackerGO?.GetComponent<Entity>() ?? OwnerOf(damageGO) ?? OwnerOf(attackerGO);
        if (attacker is null)
        {
            LogManager.LogError("attacker is null. damageGO:" + damageGO.Name);
        }

        return attacker;

        static Entity? OwnerOf(Node? owned) => owned?.GetComponent<OwnerInfo>()?.OwnerGO.Alive()?.GetComponent<Entity>();
    }

    /// <summary>Reports, applies and shows one hit on this character, as far as that is this client's business.</summary>
    public void SendDamage(DamageEvent? damageEvent, bool isHitReact)
    {
        if (damageEvent?.DamageContent is not { } content)
        {
            LogManager.LogError(damageEvent is null ? "damageEvent is null. " : "damageContent is null.");
            return;
        }

        if (GetEntity(damageEvent.DamageGO) is not { } attacker || ProxyUtil.SkillProxy is not { } skills)
        {
            return;
        }

        bool byMaster = EntityUtil.IsMaster(attacker.ObjID);
        bool byOtherPlayer = !byMaster && EntityUtil.IsPlayer(attacker.ObjID);
        if (byMaster)
        {
            Report();
            ShowHit(content);
        }
        else if (byOtherPlayer || !EntityUtil.IsMaster(ObjID))
        {
            LogManager.LogAlertDebug($"invalid attack.attacker:{attacker.Name}; victim:{Name}; damageID:{content.damageID}.");
        }
        else if (ProxyUtil.MapProxy is { } map && (GameToolUtil.GameToolMode || map.IsGuideCopy))
        {
            TakeHitLocally(content);
        }
        else if (ProxyUtil.MapProxy is not null)
        {
            // A hit shows when the server has taken the health; it says nothing about a miss.
            if (content.miss)
            {
                ShowHit(content);
            }

            Report();
        }

        if (!content.miss && (byMaster || byOtherPlayer))
        {
            (byMaster ? ProxyUtil.MasterProxy?.Player : ProxyUtil.PlayerProxy?.GetPlayer(attacker.ObjID))?.PlayHitSound();
        }

        void Report()
        {
            var hitBack = !isHitReact ? HitBack.None : content.lift ? HitBack.Lift : HitBack.React;
            float heading = NavMeshUtil.CalcHeading(attacker.Transform.Position - Transform.Position);
            skills.SendSkillDamageInfoMsg(attacker.ObjID, (int)hitBack, ObjID, Transform.Position, heading, content);
        }
    }

    public void ShowDamage(DamageContent damageContent)
    {
        if (damageContent.miss || damageContent.damage != 0)
        {
            ShowNumber(damageContent.damage, damageContent.miss, damageContent.displayType == DamageDisplayType.CRITICAL_HIT);
        }
    }

    /// <summary>The body feels a blow, and goes on with what it does.</summary>
    internal void Jolt() => Animator?.SetTrigger(MyAnimatorState.HIT_PARTIAL.Hash);

    /// <summary>A floating number, a little to one side so that those of a flurry do not cover each other.</summary>
    internal void ShowNumber(float damage, bool isMiss, bool isCrit) =>
        FloatingNumbers.Show(EntityUtil.IsMaster(ObjID), damage, isMiss, isCrit, Transform.Position + Vector3.Right * Rng.Range(-0.5f, 0.5f));

    private void ShowHit(DamageContent content)
    {
        ShowDamage(content);
        Facade.SendNotification(NotiConst.ENTITY, ObjID, "EntityDamaged");
    }

    // Nobody dies in the tutorial or in a level test.
    private void TakeHitLocally(DamageContent content)
    {
        if (!content.miss)
        {
            if (EntityBasicInfo is not { } record || EntityAttributeInfo is not { } attributes)
            {
                LogManager.LogError((EntityBasicInfo is null ? "BasicInfo is null. Transform:" : "EntityAttributeInfo is null. Transform:") + Name);
                return;
            }

            record.CurHP = record.CurHP > content.damage ? record.CurHP - content.damage : 1;
            attributes.InitAttribute(AttributeType.CUR_HP, record.CurHP);
            Facade.SendNotificationToLua("UpdateMasterHP", record.CurHP);
            Jolt();
        }

        ShowHit(content);
    }
}
