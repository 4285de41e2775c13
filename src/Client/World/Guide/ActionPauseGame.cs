/*
 * One order is applied on entry and again at intervals while the state lasts, and a second one on
 * exit. Apply sorts the orders into those for the player, for the monsters and for the time scale.
 * Leaving the state undoes nothing by itself: exitStatePauseType has to name the matching resume.
 */
using Engine.Graphs;

namespace Client.World;

/// <summary>Holds or frees the player, the monsters or time itself. It repeats its order, so that newcomers obey too.</summary>
public sealed class ActionPauseGame : GraphAction
{
    public const float UPDATE_INTEVAL = 0.1f;

    public PauseGameType enterStatePauseType;
    public PauseGameType exitStatePauseType;

    /// <summary>
    /// Kept between the repeated orders and looked up again once the object is no longer alive.
    /// </summary>
    private MasterControl? _masterControl;
    /// <summary>
    /// Starts at 1, so an unfreeze without an earlier freeze in this action sets normal speed.
    /// </summary>
    private float _savedTimeScale = 1;
    private float _sinceApplied;

    public enum PauseGameType
    {
        None,
        PauseAll,
        ResumeAll,
        PauseAI,
        ResumeAI,
        PausePlayer,
        ResumePlayer,
        FreezGame,
        UnFreezGame,
    }

    protected override void OnEnter() => Apply(enterStatePauseType);

    protected override void OnFrame()
    {
        // Frame times are added up until the interval is reached: at 0.03 seconds a frame the
        // fourth one, at 0.12, repeats the order. The excess is dropped, not carried over.
        if ((_sinceApplied += Time.Delta) >= UPDATE_INTEVAL)
        {
            _sinceApplied = 0;
            Apply(enterStatePauseType);
        }
    }

    protected override void OnExit() => Apply(exitStatePauseType);

    private static void SwitchMonsters(bool on)
    {
        foreach (var (i, entry) in (ProxyUtil.MonsterProxy?.GetAllMonsterInSingleMode() ?? []).Index())
        {
            if (entry.Alive() is { } monster)
            {
                // Switching is repeated for monsters that already obey, as the list is read afresh
                // each time and may hold new ones.
                monster.SetAI(on);
            }
            else
            {
                LogManager.LogError("monster is null. i:" + i);
            }
        }
    }

    private void Apply(PauseGameType type)
    {
        // None matches no case and changes nothing, and neither does a repeated freeze while the
        // scale is already 0.
        switch (type)
        {
            case PauseGameType.PauseAll or PauseGameType.ResumeAll:
                SwitchPlayer(type == PauseGameType.ResumeAll);
                SwitchMonsters(type == PauseGameType.ResumeAll);
                break;
            case PauseGameType.PauseAI or PauseGameType.ResumeAI:
                SwitchMonsters(type == PauseGameType.ResumeAI);
                break;
            case PauseGameType.PausePlayer or PauseGameType.ResumePlayer:
                SwitchPlayer(type == PauseGameType.ResumePlayer);
                break;

            // The frame in which time stops still has its length, and may repeat the order: 0 must not be saved then.
            case PauseGameType.FreezGame when Time.Scale > 0:
                (_savedTimeScale, Time.Scale) = (Time.Scale, 0);
                break;
            case PauseGameType.UnFreezGame:
                // If time ran at 1.5 when it was frozen, it runs at 1.5 again, not at 1.
                Time.Scale = _savedTimeScale;
                break;
        }
    }

    private void SwitchPlayer(bool on)
    {
        _masterControl = _masterControl.Alive() ?? ProxyUtil.MasterProxy?.MasterGO.Alive()?.GetComponent<MasterControl>();
        // The control only serves as a sign that the player's object is there; the order itself
        // goes out as the joypad's visibility.
        if (_masterControl is not null)
        {
            AppFacade.Instance.SendNotification("SetJoypadVisible", on);
        }
    }
}
