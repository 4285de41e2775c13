/*
 * Applies what the server says about health, deaths and revivals; HandleMessage calls these static
 * handlers. The kind that KeptAs gives for the target decides where a message goes: a health
 * change to the ChangeHP of the matching proxy, a death to a notification. No health is computed
 * here, since the server's curHp is handed on as it came. Only the numbers of buffs and the
 * reactions to a blow are started from here directly.
 */
using message;

namespace Client.Entities;

// Health, death and revival, all of which the server decides.
public sealed partial class EntityProxy
{
    private static void RoleHPChange(S2C_RoleHPChange message)
    {
        int target = message.targetId;
        // The sign is turned: a blood of -30 becomes a damage of 30, and a gain of 20 becomes -20.
        float damage = -message.blood;

        // A blow showed its number when it landed; a buff's tick is known only now.
        if (!message.skillOrBuff && EntityUtil.IsMaster(message.objectId) && !EntityUtil.IsMaster(target) && VictimOfBuff(target) is { } victim)
        {
            // VictimOfBuff stands last in the condition because it logs when it finds nobody; the
            // tests before it keep skill blows, buffs of others and the master as target from
            // reaching it.
            victim.ShowNumber(damage, message.miss, message.crit);
            LogManager.Log($"show buff damage. targetObjID:{target} damage:{damage} targetType:{DamageWaveConfig.ENEMY}");
        }

        // Only a skill blow that hit and took health is a strike; a miss, a gain or a change of 0
        // is not.
        if (message is { skillOrBuff: true, miss: false, blood: < 0 })
        {
            Strike(message.objectId, target);
        }

        switch (EntityUtil.KeptAs(target))
        {
            case EntityType.MASTER:
                ProxyUtil.MasterProxy?.ChangeHP(message.curHp, damage, message.miss, message.crit);
                break;
            case EntityType.MONSTER:
                ProxyUtil.MonsterProxy?.ChangeHP(target, damage, message.curHp);
                break;
            case EntityType.PLAYER:
                ProxyUtil.PlayerProxy?.ChangeHP(target, damage, message.curHp);
                break;
            case var kind:
                LogManager.LogError("Invalid entityType: " + kind);
                break;
        }
    }

    private static void Strike(int attacker, int target)
    {
        // A monster remembers whom it struck and when; Victim becomes null if the target is not
        // found.
        if (EntityUtil.IsMonster(attacker) && EntityUtil.GetEntity(attacker) is Monster monster)
        {
            (monster.Victim, monster.StruckAt) = (EntityUtil.GetEntity(target), Time.Now);
        }

        // This does not depend on the attacker: a player or mirror is jolted by any strike.
        if (EntityUtil.IsPlayerOrMirror(target))
        {
            EntityUtil.GetEntity(target)?.Jolt();
        }
    }

    /// <summary>
    /// Finds the monster or player to show a number on, or logs and returns null. The order of the
    /// cases matters: first one that passes Alive, then one still being added, which is only an
    /// alert, and last the bare kind, which is an error.
    /// </summary>
    private static Entity? VictimOfBuff(int objID)
    {
        switch (EntityUtil.KeptAs(objID))
        {
            case EntityType.MONSTER when ProxyUtil.MonsterProxy?.GetMonster(objID, true).Alive() is { } monster:
                return monster;
            case EntityType.MONSTER when ProxyUtil.MonsterProxy?.MonsterIsAdding(objID) == true:
                LogManager.LogAlertDebug($"ShowBuffDamage failed. The monster is adding now. targetObjID:{objID}");
                return null;
            case EntityType.MONSTER:
                LogManager.LogError("monster is null. targetObjID:" + objID);
                return null;
            case EntityType.PLAYER when ProxyUtil.PlayerProxy?.GetPlayer(objID).Alive() is { } player:
                return player;
            case EntityType.PLAYER when ProxyUtil.PlayerProxy?.PlayerIsAdding(objID) == true:
                LogManager.LogAlertDebug($"ShowBuffDamage failed. The player is adding now. targetObjID:{objID}");
                return null;
            case EntityType.PLAYER:
                LogManager.LogError("ShowBuffDamage failed. player is null. targetObjID:" + objID);
                return null;
            case var kind:
                LogManager.LogError("Invalid entityType: " + kind);
                return null;
        }
    }

    private static void CreatureDie(S2C_CreatureDie message)
    {
        // In debug mode a death whose victim has no name ends here and sends no notification;
        // otherwise TraceDeath is not even called.
        if (AppConst.DEBUG_MODE && !TraceDeath(message.srcObjectID, message.objectID))
        {
            return;
        }

        switch (EntityUtil.KeptAs(message.objectID))
        {
            case EntityType.MASTER:
                // The body is the killer's id here, but the id of the dead in the player's case.
                Facade.SendNotification(NotiConst.MASTER, message.srcObjectID, "MasterDeath");
                break;
            case EntityType.MONSTER:
                TellMonsters(message, "MonsterDieInSingleMode", "MonsterDieInNetMode");
                break;
            case EntityType.PLAYER:
                Facade.SendNotification(NotiConst.PLAYER, message.objectID, "PlayerDeath");
                break;
            case var kind:
                LogManager.LogError("OnCreatureDie: invalid entityType: " + kind);
                break;
        }
    }

    /// <returns>False for the death of someone unknown.</returns>
    private static bool TraceDeath(int killerID, int objID)
    {
        string? killer = EntityUtil.GetEntityNameByObjID(killerID);
        string? name = EntityUtil.GetEntityNameByObjID(objID);
        if (killer is null)
        {
            LogManager.LogAlertDebug($"srcEntityName is null. srcObjID:{killerID}");
        }

        if (name is null)
        {
            LogManager.LogAlertDebug($"entityName is null. objID:{objID}");
        }
        else if (killer is not null)
        {
            Trace(
                $"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_CreatureDie</color>. srcObjID:{killerID}; srcEntityName:{killer}; objID:{objID}; entityName:{name}.",
                "CreatureDie");
        }

        // Only the victim's name decides; a missing killer's name costs no more than the trace.
        return name is not null;
    }

    private static void Relive(S2C_Relive message)
    {
        // Passes when error is null or its id is 0. With any other id the message is dropped
        // without a log.
        if (message.error is not { id: not 0 })
        {
            Trace($"<color=#99FFFF>Receive a msg</color>: <color=#7FFF00>S2C_Relive</color> . reliverGuid:{message.reliverGuid}; reliveType:{message.reliveType}.");
            // The cast lets the guid and the type share one array of long, guid first.
            Facade.SendNotification(NotiConst.ENTITY, new[] { (long)message.reliverGuid, message.reliveType }, "PlayerReviveSuccess");
        }
    }
}
