namespace Client.Combat;

/// <summary>Slows the whole game down for a while: hit-stop. It does so for anybody's state, and whether a blow lands or not.</summary>
public sealed class AnimatorStateTimeScaleEvent : AnimatorStateEvent
{
    public float timeScale = 1;

    /// <summary>Counted by a timer that follows the scale, so it lasts this divided by the scale's square.</summary>
    public float activeTime = 0.1f;

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        if (timeScale <= 0)
        {
            // The timer that ends it would stand still as well.
            LogManager.LogError($"timeScale must be above 0. owner:{owner.Name}");
            return;
        }

        // One that comes while another runs takes its place, and with it the values to go back to.
        var dip = Services.Get<Dip>();
        if (ManagerUtil.TimerManager?.CheckEventExist(dip.Timer) == true)
        {
            TimerUtil.Remove(ref dip.Timer);
        }
        else
        {
            (dip.UsualScale, dip.UsualStep) = (Time.Scale, Time.FixedStep);
        }

        (Time.Scale, Time.FixedStep) = (timeScale, dip.UsualStep * timeScale);
        dip.Timer = Spawning.After(activeTime, Reset);
    }

    public void Reset(object? obj, float passTime)
    {
        var dip = Services.Get<Dip>();
        (Time.Scale, Time.FixedStep, dip.Timer) = (dip.UsualScale, dip.UsualStep, TimerManager.NoTimer);
    }

    private sealed class Dip
    {
        public int Timer = TimerManager.NoTimer;
        public float UsualScale;
        public float UsualStep;
    }
}

public enum SlowMotionTargetType
{
    ALL,
    MONSTER,
    PLAYER,
    SELF,
}

/// <summary>Picks characters and holds a timer for them. It slows nobody: a slowed blow would no longer match what the server expects.</summary>
public sealed class AnimatorStateSlowMotionEvent : AnimatorStateEvent
{
    public SlowMotionTargetType slowMotionTargetType;

    /// <summary>Not read.</summary>
    public float slowRatio = 1;

    public float activeTime = 0.1f;

    /// <summary>Any exit of the state ends it.</summary>
    public bool stopWhenInterrupt = true;

    private readonly List<Node> _taken = [];
    private int _timer = TimerManager.NoTimer;

    public IReadOnlyList<Node> ProcessObjects => _taken;

    public override void Init(Node? owner, int animatorStateNameHash)
    {
        if (Exists(owner))
        {
            base.Init(owner, animatorStateNameHash);
        }
    }

    public override void Execute(Node owner)
    {
        ExecutionDone = true;
        SetUpProcessObjects(owner);
        if (activeTime > 0 && _timer != TimerManager.NoTimer)
        {
            LogManager.LogError("_timer is not -1.");
        }
        else if (activeTime > 0)
        {
            _timer = Spawning.After(activeTime, Reset);
        }
    }

    public override void Exit(Node owner, bool isInterrupted)
    {
        if (stopWhenInterrupt)
        {
            Reset();
        }
    }

    public void Reset(object? obj, float passTime) => Reset();

    public void Reset() => TimerUtil.Remove(ref _timer);

    /// <summary>Of the monsters only those of a single copy.</summary>
    public void SetUpProcessObjects(Node owner)
    {
        _taken.Clear();
        if (slowMotionTargetType == SlowMotionTargetType.SELF)
        {
            _taken.Add(owner);
        }

        if (slowMotionTargetType is SlowMotionTargetType.ALL or SlowMotionTargetType.MONSTER && ProxyUtil.MonsterProxy is { } monsters)
        {
            TakeMonsters(monsters.GetAllMonsterInSingleMode());
        }

        if (slowMotionTargetType is SlowMotionTargetType.ALL or SlowMotionTargetType.PLAYER && ProxyUtil.MasterProxy is { } master)
        {
            Take(master.MasterGO, "masterGO is null.");
        }
    }

    private void TakeMonsters(IEnumerable<Monster?>? monsters)
    {
        if (monsters is null)
        {
            LogManager.LogAlert("'monsters' is null.");
            return;
        }

        foreach (var (i, monster) in monsters.Index())
        {
            Take(monster.Alive()?.Node, (slowMotionTargetType == SlowMotionTargetType.ALL ? "monster is null. i:" : "'monster' is null. i: ") + i);
        }
    }

    private void Take(Node? character, string whenMissing)
    {
        if (character.IsAlive())
        {
            _taken.Add(character);
        }
        else
        {
            LogManager.LogError(whenMissing);
        }
    }
}
