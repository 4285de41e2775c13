/*
 * Finds the nearest monster that can be hit, and picks the place from which a monster attacks. The
 * searches by kind have Select gather records with the shared _scratch list, then call the
 * overloads that take a list. Those end in Nearest, which turns each record into a living body
 * through a delegate and compares ground distances. GetMonsterAttackPosition keeps its point on
 * the monster's record, so repeated calls agree until the skill changes or the target moves.
 */
using Engine.Physics;

namespace Client.Monsters;

// Questions about places: the nearest monster, and where a monster should stand to attack. A kind of 0 stands for any.
public sealed partial class MonsterProxy
{
    public const float ANGLE_PER_POS = 20;

    /// <summary>
    /// The cast to int drops the fraction, so the draw gives whole steps from -5 to 5, which is
    /// -100 to 100 degrees at 20 a step. Step 0 takes everything between -1 and 1, a range twice as
    /// wide as that of step 1, while step 5 gets just the half from 5 to 5.5.
    /// </summary>
    private const float PositionsEachSide = 5.5f;
    /// <summary>
    /// The square of 0.1, so the comparison needs no square root.
    /// </summary>
    private const float TargetDriftSquared = 0.01f;

    // Auto-play searches every frame.
    private readonly List<MonsterInfo> _scratch = [];

    /// <summary>
    /// Null without a log entry when there is no present set. The selected list can be _scratch,
    /// which the six searches by kind share, so it must not be kept or returned to callers.
    /// </summary>
    public Monster? GetNearestMonster(Vector3 playerPosition, int monsterKindID) =>
        Present is { } monsters ? GetNearestMonster(playerPosition, monsters.Select(monsterKindID, _scratch)) : null;

    /// <summary>
    /// The records come from the net set, but LivingMonster asks GetMonster for the body, which
    /// looks in the present set.
    /// </summary>
    public Monster? GetNearestMonsterInNetMode(Vector3 playerPostion, int monsterKindID) =>
        GetNearestMonster(playerPostion, _net.Select(monsterKindID, _scratch));

    public Monster? GetNearestMonsterInSingleMode(Vector3 playerPosition, int monsterKindID) =>
        GetNearestMonster(playerPosition, _single.Select(monsterKindID, _scratch));

    public Node? GetNearestMonsterGO(Vector3 playerPosition, int monsterMetaID) =>
        Present is { } monsters ? GetNearestMonsterGO(playerPosition, monsters.Select(monsterMetaID, _scratch)) : null;

    public Node? GetNearestMonsterGOInNetMode(Vector3 playerPostion, int monsterKindID) =>
        GetNearestMonsterGO(playerPostion, _net.Select(monsterKindID, _scratch));

    public Node? GetNearestMonsterGOInSingleMode(Vector3 playerPosition, int monsterKindID) =>
        GetNearestMonsterGO(playerPosition, _single.Select(monsterKindID, _scratch));

    /// <summary>Of the living that can be hit, by distance on the ground. The later one wins a tie.</summary>
    public Monster? GetNearestMonster(Vector3 playerPosition, List<MonsterInfo>? monsterInfoList) =>
        Nearest(playerPosition, monsterInfoList, static (proxy, record, i) => proxy.LivingMonster(record, i));

    /// <inheritdoc cref="GetNearestMonster(Vector3, List{MonsterInfo})"/>
    public Node? GetNearestMonsterGO(Vector3 playerPosition, List<MonsterInfo>? monsterInfoList) =>
        Nearest(playerPosition, monsterInfoList, static (proxy, record, i) => proxy.LivingMonsterQuietly(record, i))?.Node;

    /// <summary>Whoever owns it. On the ground plane.</summary>
    public bool IsCartAt(Vector3 place, float radius, Func<Monster, bool> isMeant) => _net.Bodies.Values.Any(body =>
        body.IsAlive() && body.IsCart && (body.Transform.Position - place).Flat.Length() < radius && isMeant(body));

    /// <summary>
    /// A point at the reach of the monster's current skill from the target, fanned out by chance so that a pack surrounds it.
    /// It holds for that skill while the target stands still. Zero when there is none.
    /// </summary>
    public Vector3 GetMonsterAttackPosition(int monsterObjID, Transform? targetTF)
    {
        if (!Require.That(targetTF, "targetTF is null."))
        {
            return Vector3.Zero;
        }

        var target = targetTF.Position;
        var record = GetMonsterInfo(monsterObjID);
        // The target is compared with where it stood when the point was chosen, so small steps add
        // up: after two steps of 0.06 in one direction the square is 0.0144, above 0.01, and a new
        // point is drawn.
        if (record?.AttackPosition is { } known && known.SkillID == record.SkillInfo?.CurSkillID
            && Vector3.DistanceSquared(known.TargetPos, target) <= TargetDriftSquared)
        {
            return known.MonsterPos;
        }

        var tables = MetaDataManager.Instance;
        // Any missing piece gives zero and stores nothing, so the next call tries again. The
        // monster's table row has to exist, though none of its values is used below.
        if (GetMonster(monsterObjID, true) is not { EntitySkillInfo: { } skills } monster
            || GetMonsterBasicInfo(monsterObjID, false) is not { } basicInfo || tables.GetMonsterMetaData(basicInfo.MetaID) is null
            || tables.GetSkillMetaData(skills.CurSkillID) is not { } skill)
        {
            return Vector3.Zero;
        }

        var fan = Quaternion.Euler(0, (int)Rng.Range(-PositionsEachSide, PositionsEachSide) * ANGLE_PER_POS, 0);
        // Starts at the target, takes the direction towards the monster, turns it about the
        // vertical axis and stretches it to the skill's reach. With the target at (10, 0, 0), the
        // monster at (16, 0, 0), a reach of 3 and no turn, the result is (13, 0, 0).
        var position = target + fan * (monster.Transform.Position - target).Normalized * skill.attackDis;
        // Stored with the target's place and the skill, which the check above compares. Without a
        // record there is nowhere to keep it, and the next call draws again.
        record?.AttackPosition = new(target, position, skills.CurSkillID);
        return position;
    }

    /// <summary>
    /// The proxy is handed to the delegate as an argument, so the callers' lambdas can be static
    /// and capture nothing.
    /// </summary>
    private Monster? Nearest(Vector3 position, List<MonsterInfo>? records, Func<MonsterProxy, MonsterInfo?, int, Monster?> living)
    {
        // A position at the origin is taken for one that was never set, so no search is made from
        // there.
        if (position.IsNear(Vector3.Zero))
        {
            LogManager.LogError("playerPosition is Vector3.zero.");
            return null;
        }

        if (!Require.That(records, "monsterInfoList is null."))
        {
            return null;
        }

        (Monster? nearest, float least) = (null, float.PositiveInfinity);
        for (int i = 0; i < records.Count; i++)
        {
            // Squared distances order monsters just as distances do. The first candidate beats
            // infinity; with squares of 16, 9 and 9 the third one wins, because an equal distance
            // replaces the earlier one. Carts and monsters whose collider is missing or disabled
            // drop out before any distance is measured.
            if (living(this, records[i], i) is { IsCart: false } monster && monster.GetComponent<Collider>() is { Enabled: true }
                && GeoUtil.GetDistanceSQR(position, monster.Transform.Position, ignoreVeticalOffset: true) is var distance && distance <= least)
            {
                (nearest, least) = (monster, distance);
            }
        }

        return nearest;
    }

    private Monster? LivingMonster(MonsterInfo? record, int i)
    {
        if (!Require.That(record, $"monsterInfo is null. i:{i}") || !Require.That(record.BasicInfo, $"basicInfo is null. i:{i}"))
        {
            return null;
        }

        // The body is looked up before the death check, so a missing body is reported for dead
        // records too.
        var monster = GetMonster(record.BasicInfo.ObjID, true);
        Require.Hoped(monster, $"monster is null. maybe the monster is loading now. objID:{record.BasicInfo.ObjID}");
        return record.BasicInfo.IsDead ? null : monster;
    }

    /// <summary>
    /// Unlike LivingMonster, it sorts out the dead before looking for a body, so a dead monster
    /// without one causes no report. It also reports a missing collider, which Nearest passes over
    /// silently.
    /// </summary>
    private Monster? LivingMonsterQuietly(MonsterInfo? record, int i)
    {
        const string Tag = "MonsterProxy.GetNearestMonster";
        if (!Require.Hoped(record, $"'monsterInfo' is null. i: {i}", Tag) || !Require.Hoped(record.BasicInfo, $"'basicInfo' is null. i: {i}", Tag)
            || record.BasicInfo.IsDead)
        {
            return null;
        }

        var monster = GetMonster(record.BasicInfo.ObjID, true);
        return Require.Hoped(monster, $"'monster' is null. i: {i}", Tag)
            && Require.Hoped(monster.GetComponent<Collider>(), $"collider is null. monster:{monster.Name}") ? monster : null;
    }
}
