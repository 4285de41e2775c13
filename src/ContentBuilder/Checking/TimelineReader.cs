/*
 * Works out a StateTiming for each state of a body's animator by walking from that state along its
 * followers. Read makes one reader per state; Follow adds up the seconds played and has AddBlows
 * record the hits of each state it passes, from damage events, spawned objects and fired
 * projectiles. All three routes end in AddHits, which fills the list that Result groups at the
 * end. Times count from the beginning of the first state.
 */
using Client.Combat;
using Client.Players;
using Engine.Animation;
using LuaLayer;

namespace ContentBuilder;

/// <summary>Reads from a body's timelines when what begins with a state can hit, and when the body is free again.</summary>
internal sealed class TimelineReader
{
    private readonly Node _body;
    private readonly AnimatorController _controller;
    private readonly List<AnimatorStateEventSet> _events;
    /// <summary>
    /// Belongs to one walk: a reader used for a second state would mix in the hits of the first.
    /// </summary>
    private readonly List<(string Row, float At, bool EndsSeries)> _blows = [];

    private TimelineReader(Node body, AnimatorController controller, List<AnimatorStateEventSet> events) =>
        (_body, _controller, _events) = (body, controller, events);

    /// <summary>By the state with which it begins. A body without timelines has none.</summary>
    public static Dictionary<string, StateTiming> Read(Node body) =>
        body.GetComponent<Animator>()?.Controller is { } controller && body.GetComponent<AnimatorStateEventSystem>() is { } system
            ? controller.StateNames().ToDictionary(state => state, state => new TimelineReader(body, controller, system.animatorStateEventSets).Follow(state))
            : [];

    private StateTiming Follow(string state)
    {
        float seconds = 0;
        float blend = 0;
        HashSet<string> played = [];
        // Add returns false for a state already passed, which ends a chain that runs in a circle.
        // A walk that begins at idle gives 0 seconds and no blows.
        while (state != MyAnimatorState.IDLE.Name && played.Add(state))
        {
            float length = _controller.LengthOf(state);
            foreach (var set in _events.Where(set => set.animatorStateNameHash == NameHash.Of(state)))
            {
                AddBlows(set, seconds, length);
            }

            // The next move of a combo waits for no end.
            if (_body.GetComponent<NormalAttack>() is { } combo && combo.moves.Exists(move => move.name == state))
            {
                return Result(seconds + (combo.exitTime * length));
            }

            if (_controller.FollowerOf(state) is not { } next)
            {
                return Result(seconds + length);
            }

            // At is a fraction of the state's length, while only the last Blend counts, as it is:
            // 2 seconds left at 0.75 for idle with a blend of 0.1 give 1.5 + 0.1 = 1.6.
            seconds += next.At * length;
            (state, blend) = (next.State, next.Blend);
        }

        return Result(seconds + blend);
    }

    /// <summary>
    /// The times of a row are sorted because delayed hits can be recorded out of order. The flag is
    /// that of the latest blow of all rows, and false without blows.
    /// </summary>
    private StateTiming Result(float seconds) => new(
        new(seconds, _blows.GroupBy(blow => blow.Row, blow => blow.At).ToDictionary(row => row.Key, row => row.Order().ToArray())),
        _blows.Count > 0 && _blows.MaxBy(blow => blow.At).EndsSeries);

    private void AddBlows(AnimatorStateEventSet set, float begins, float length)
    {
        foreach (var blow in set.damageEvents.Where(blow => blow.enable))
        {
            AddHits(blow.damageID, begins + (blow.time * length), blow.activeTime, blow.times);
        }

        foreach (var spawn in set.spawnEvents)
        {
            AddHitBoxes(spawn.spawnThis?.Root, begins + (spawn.time * length));
        }

        foreach (var shot in set.fireEvents)
        {
            foreach (var piece in _body.GetComponent<EquipmentManager>()?.equipmentInfos.Where(piece => piece.name == shot.equipmentName) ?? [])
            {
                AddVolley(piece.equipmentObject?.Root.GetComponent<ProjectileLauncher>(), begins + (shot.time * length));
            }
        }
    }

    private void AddVolley(ProjectileLauncher? launcher, float at)
    {
        // A missing launcher makes the comparison false, so nothing is added.
        for (int shot = 0; shot < launcher?.projectilePerFire; shot++)
        {
            AddHitBoxes(launcher.projectile?.Root, at + (shot * launcher.fireInterval));
        }
    }

    // Those of something spawned. A missile may hit at once, and its burst with it.
    private void AddHitBoxes(Node? spawned, float at)
    {
        foreach (var box in spawned?.GetComponentsInChildren<Damage>(includeInactive: true) ?? [])
        {
            // A negative delay counts as none, and a box that is always active as one hit.
            AddHits(box.damageID, at + Math.Max(0, box.delayActiveTime), box.activeTime, box.alwaysActive ? 1 : box.damageTimes);
        }

        foreach (var missile in spawned?.GetComponentsInChildren<Projectile>(includeInactive: true) ?? [])
        {
            AddHitBoxes(missile.explosion?.Root, at);
            missile.fxSetting.fxSetting.ForEach(effect => AddHitBoxes(effect.FX?.Root, at));
        }
    }

    /// <summary>
    /// Spreads the hits evenly from the start: 3 hits over 0.6 seconds from 1 fall at 1, 1.2 and
    /// 1.4, and the third ends the series. Even 0 times give one hit, and the case for hit 0 keeps
    /// that from dividing zero by zero. A single hit ends no series.
    /// </summary>
    private void AddHits(string row, float at, float seconds, int times) =>
        _blows.AddRange(Enumerable.Range(0, Math.Max(1, times)).Select(hit => (row, at + (hit == 0 ? 0 : hit * seconds / times), EndsSeries: hit > 0 && hit == times - 1)));
}
