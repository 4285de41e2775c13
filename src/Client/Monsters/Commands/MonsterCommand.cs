/*
 * Routes each monster notification to its handler by the type string, and holds the steps that
 * both ways of creation share: loading the template, listing the renderers, placing the body and
 * asking for a health bar. The class has constants but no fields of its own; what must outlast a
 * call, such as records, bodies and the adding list, is kept in the proxies. Handlers check their
 * own input, because Execute passes on whatever the cast yields.
 */
using Engine.Rendering;
using message;

namespace Client.Monsters;

/// <summary>Turns the records of monsters into bodies in the scene, and back.</summary>
public sealed partial class MonsterCommand : SimpleCommand
{
    private const string GraphCategory = "FSMTemplate";
    private const string GraphGroup = "EntityAI";
    private const string GraphExtension = ".asset";

    public override void Execute(INotification notification)
    {
        object? body = notification.Body;
        switch (notification.Type)
        {
            case "CreateMonsterInstanceInSingleMode":
                // With 'as', a body of the wrong type arrives as null, and the handler reports it
                // like a missing one.
                CreateMonsterInstanceInSingleMode(body as MonsterBasicInfo);
                break;
            case "RemoveMonsterInSingleMode":
                // The id is a boxed int, so it is passed on as an object and the handler unboxes
                // it with a type pattern.
                RemoveMonsterInSingleMode(body);
                break;
            case "MonsterDieInSingleMode":
                MonsterDieInSingleMode(body as S2C_CreatureDie);
                break;
            case "CreateMonsterInstanceInNetMode":
                CreateMonsterInstanceInNetMode(body as MonsterBasicInfo);
                break;
            case "RemoveMonsterInNetMode":
                RemoveMonsterInNetMode(body);
                break;
            case "MonsterDieInNetMode":
                MonsterDieInNetMode(body as S2C_CreatureDie);
                break;
            case "ClearMonster":
                ClearMonster();
                break;
            case "StopAllMonsterAI":
                StopAllMonsterAI();
                break;
            case "CheckAndCancelMonsterHitReaction":
                CheckAndCancelMonsterHitReaction(body as Monster);
                break;
            case "CheckAndOpenMonsterHitReaction":
                CheckAndOpenMonsterHitReaction(body as Monster);
                break;

            // Nothing here sends these yet.
            case "CreateMonsterInSingleMode":
                CreateMonsterInSingleMode(body);
                break;
            case "SetMonsterHeathBar":
                SetMonsterHealthBar(body);
                break;
            default:
                LogManager.LogAlertDebug($"Invalid CommandType: {notification.Type}", "MonsterCommand.Execute");
                break;
        }
    }

    /// <summary>Lists the renderer for the flash of a hit, with the colour to which it returns.</summary>
    public static void SetMonsterRenderer(int objID, Renderer renderer)
    {
        // The colour is read below, so a material without that property is turned away first.
        if (!renderer.Material.HasProperty(PropertyId.Color))
        {
            LogManager.LogAlertDebug($"Monster({objID})'s mat does not has property '_Color'");
            return;
        }

        // A renderer that is listed already is only logged.
        if (!HitFlash.List(renderer, renderer.Material.Color))
        {
            LogManager.LogAlertDebug($"'renderer' is already existed in the rendererList. monsterObjID{objID}", "MonsterCommand.SetMonsterRenderer");
        }
    }

    public void SetMonsterHealthBar(int objID, string? name, Monster? monster, Node? monsterGO, string? nameColor = null) => SendNotification(
        "AddHealthBar", new HealthBarInfo { entityType = EntityType.MONSTER, entity = monster, targetName = name, nameColor = nameColor });

    private static void StopAllMonsterAI() => ProxyUtil.MonsterProxy?.StopAllMonsterAI();

    private static void CheckAndCancelMonsterHitReaction(Monster? monster) => SwitchHitReaction(monster, false);

    private static void CheckAndOpenMonsterHitReaction(Monster? monster) => SwitchHitReaction(monster, true);

    private static void SwitchHitReaction(Monster? monster, bool on)
    {
        // The life check comes first, so that ObjID is not read from a null or dead monster.
        // Monsters that are not of the normal kind keep their setting.
        if (monster.IsAlive() && EntityUtil.IsNormalMonster(monster.ObjID))
        {
            monster.HasHitReation = on;
        }
    }

    private static void SetMonsterRenderers(int objID, Node body)
    {
        foreach (var renderer in body.GetComponentsInChildren<Renderer>())
        {
            SetMonsterRenderer(objID, renderer);
        }
    }

    // The id stays on the adding list while the template loads.
    private static void LoadTemplate(MonsterProxy monsters, MonsterBasicInfo info, MonsterMetaData row, object?[] args, Action<Asset?, object?[]?> done)
    {
        // The model must be exactly a group and a name: "wolf/grey" gives wolf and grey, while
        // "wolf", "a/b/c" and null are all refused. No callback follows a refusal, so the mark is
        // cleared here.
        if (row.model?.Split('/') is not [var group, var name])
        {
            LogManager.LogError($"'monsterModelArray.Length' is not 2. Invalid model. {row.ID}");
            monsters.RemoveMonsterAdding(info.ObjID);
            return;
        }

        ResUtil.LoadPrefab(MonsterConst.MONSTER, group, name, args, done);
    }

    internal static void Place(Monster monster, int objID, Vector3 position)
    {
        // The caller must have checked that the agent exists. The warp comes before the agent is
        // enabled, so that it starts from the new position and not from where a pooled body last
        // stood.
        monster.ObjID = objID;
        monster.NavMeshAgent!.Warp(position);
        monster.NavMeshAgent.Enabled = true;
        monster.UpdateSpeed();
    }

    private void SetMonsterHealthBar(object? param)
    {
        // Needs at least four elements, the first two of the right type; further ones are ignored.
        // A monster or node of another type becomes null, and any other shape of argument ends in
        // the alert below.
        if (param is object?[] and [int objID, MonsterMetaData row, var monster, var monsterGO, ..])
        {
            SetMonsterHealthBar(objID, row.name, monster as Monster, monsterGO as Node);
        }
        else
        {
            LogManager.LogAlertDebug("'arguments' is null.", "MonsterCommand.arguments");
        }
    }
}
