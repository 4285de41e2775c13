using Engine.Animation;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>Starts the copy that this level script runs.</summary>
public sealed class CopyStartAction : AIAction
{
    public Parameter<float> DelayTime { get; set; } = 0.1f;

    public GraphEvent CopyStarted { get; set; }

    protected override void OnEnter()
    {
        Facade.SendNotification(NotiConst.MAP, true, "CopyStart");
        Later(DelayTime.Value, () =>
        {
            if (!CopyStarted.IsSet)
            {
                LogManager.LogAlert("'copyStarted' is null.", "CopyStartAction.CopyStart");
            }

            Send(CopyStarted);
        });
    }
}

/// <summary>Ends the level script's hold on the copy, and hands its end to the scripts.</summary>
public sealed class CopyEndAction : AIAction
{
    protected override void OnEnter() => Facade.SendNotification(NotiConst.MAP, new object[] { false, true }, "CopyEnd");
}

/// <summary>Waits until so many monsters of each listed kind have died. Any other death meanwhile is an error.</summary>
public sealed class CheckAreaPassed : AIAction
{
    private readonly Dictionary<string, int> _standing = [];

    /// <summary>Table ids.</summary>
    public Parameter<string[]> MonsterIDList { get; set; } = Array.Empty<string>();

    public Parameter<int[]> MonsterNumList { get; set; } = Array.Empty<int>();

    public GraphEvent AreaPassed { get; set; }

    protected override void OnEnter()
    {
        _standing.Clear();
        foreach (var (kind, count) in MonsterIDList.Value.Zip(MonsterNumList.Value).Where(pair => pair.Second > 0))
        {
            _standing[kind] = _standing.GetValueOrDefault(kind) + count;
        }

        Messenger.AddGlobalListener<string>(MessageNameEunm.MonsterDeathForAreaPass, OnDeath);
    }

    protected override void OnExit()
    {
        if (Messenger.CheckGlobalListener<string>(MessageNameEunm.MonsterDeathForAreaPass, OnDeath))
        {
            Messenger.RemoveGlobalListener<string>(MessageNameEunm.MonsterDeathForAreaPass, OnDeath);
        }
    }

    private void OnDeath(string kind)
    {
        if (!_standing.Remove(kind, out int count))
        {
            LogManager.LogError("'monsterCount' should not be less than 0.");
        }
        else if (count > 1)
        {
            _standing[kind] = count - 1;
        }
        else if (_standing.Count == 0)
        {
            Send(AreaPassed);
        }
    }
}

/// <summary>Waits until no monster is after the local player.</summary>
public sealed class PeaceReturned : AIAction
{
    public GraphEvent Returned { get; set; }

    /// <summary>The first of those that are.</summary>
    internal static Monster? Pursuer() =>
        ProxyUtil.MonsterProxy?.GetAllMonster()?.Find(monster => monster is { EntityBasicInfo.IsDead: false, AttackTargetEntity: not null });

    protected override void OnFrame()
    {
        if (Pursuer() is null)
        {
            Send(Returned);
        }
    }
}

/// <summary>Lets one monster cast its skill at the local player again and again, the nearest if none is after the player, and tells when it does.</summary>
public sealed class ProvokeSkill : AIAction
{
    // The graphs of monsters wait for it while they watch.
    private const string Roused = "Roused";

    public GraphEvent SkillBegun { get; set; }

    protected override void OnFrame()
    {
        if (PeaceReturned.Pursuer() is { EntitySkillInfo: { } skills } pursuer)
        {
            skills.CombatSkillIDs.ForEach(skill => skills.ModifySkillCD(skill, 0));
            if (skills.CombatSkillIDs.Exists(skill => AnimatorUtil.IsDoingAnimator(pursuer.Animator, NameHash.Of(SkillUtil.GetFirstSkillStateName(skill)))))
            {
                Send(SkillBegun);
            }
        }
        else if (MasterGO is { Transform.Position: var place })
        {
            ProxyUtil.MonsterProxy?.GetNearestMonster(place, 0)?.StateMachine?.Send(Roused);
        }
    }
}

/// <summary>A countdown that lives in a variable of the machine, and so goes on in every state that names that variable.</summary>
public sealed class CrossStateTimer : AIAction
{
    private const float Over = -1;

    public Parameter<bool> ResetTimer { get; set; } = false;

    public Parameter<bool> BeginTimer { get; set; } = false;

    public Parameter<float> CountdownTime { get; set; } = 0;

    public Parameter<float> StoreValue { get; set; } = 0;

    /// <summary>Sent in every frame in which no countdown runs.</summary>
    public GraphEvent TimeUpEvent { get; set; }

    protected override void OnEnter() => StoreValue.Value = BeginTimer.Value ? CountdownTime.Value : ResetTimer.Value ? Over : StoreValue.Value;

    protected override void OnFrame()
    {
        if (StoreValue.Value > 0)
        {
            StoreValue.Value -= Time.Delta;
        }
        else
        {
            StoreValue.Value = Over;
            Send(TimeUpEvent);
        }
    }
}
