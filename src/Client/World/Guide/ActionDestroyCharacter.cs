/*
 * On entry the action walks the monster records of a single copy, picks those whose MetaID equals
 * kindID, and passes each to Kill, which checks the type and sends the death message through
 * MonsterProxy. A broken record is logged and skipped, so it does not keep the others from being
 * reported.
 */
using Engine.Graphs;

namespace Client.World;

/// <summary>Reports every monster of one kind in a single copy as killed. Only props and those that destroy themselves may be.</summary>
public sealed class ActionDestroyCharacter : GraphAction
{
    public int kindID;

    protected override void OnEnter()
    {
        if (ProxyUtil.MonsterProxy is not { } monsters)
        {
            return;
        }

        foreach (var (i, info) in monsters.GetAllMonsterInfoInSingleMode().Index())
        {
            if (info?.BasicInfo is not { } monster)
            {
                LogManager.LogError(info is null
                    ? "ActionDestroyCharacter.OnEnter exception. monsterInfo is null. i:" + i
                    : "ActionDestroyCharacter.OnEnter exception. basicInfo is null. i:" + i);
            }
            else if (monster.MetaID == kindID)
            {
                if (MetaDataManager.Instance.GetMonsterMetaData(kindID) is not { } row)
                {
                    // The row depends on kindID alone, so a missing one would be missing for each
                    // further match too, and the whole walk ends.
                    return;
                }

                Kill(monsters, monster.ObjID, row.Type);
            }
        }
    }

    private void Kill(MonsterProxy monsters, int objID, int monsterType)
    {
        // Any other type is logged and left alive, which guards against a kindID that names an
        // ordinary monster.
        if ((MonsterType)monsterType is not (MonsterType.MECHANISM_MONSTER or MonsterType.SELF_DESTRUCT_MONSTER))
        {
            LogManager.LogError("ActionDestroyCharacter exception. invalid monsterType:" + monsterType);
        }
        else if (monsters.GetMonsterInSingleMode(objID, true) is { } monster)
        {
            // The message carries the place where the monster stands now, so its object must exist
            // in the scene and not just its record.
            monsters.SendMonsterDieMsg(objID, kindID, monster.Transform.Position);
        }
        else
        {
            LogManager.LogError("ActionDestroyCharacter exception. monster is null. ObjID:" + objID);
        }
    }
}
