using System.Diagnostics.CodeAnalysis;
using Engine.Graphs;

namespace Client.Ai;

/// <summary>The model of auto-play. The local player's state machine is on exactly while the state is AUTO.</summary>
public sealed class AIProxy() : BaseProxy(NAME)
{
    public new const string NAME = "AIProxy";

    private readonly Dictionary<string, Graph> _templates = [];
    private PlayerAIState _state = PlayerAIState.MANUAL;

    public PlayerAIState MasterAIState
    {
        get => _state;
        set
        {
            if (value == _state)
            {
                LogManager.LogAlert($"The masterAIMode is not changed. value:{value}");
                return;
            }

            _state = value;
            AppFacade.Instance.SendNotificationToLua(NotiConst.AI, (int)value, "SetMasterAIState");
            SwitchMachine(value == PlayerAIState.AUTO);
        }
    }

    public MasterAIType MasterAIType { get; set; }

    /// <summary>The mode was set by "StartAutoBattle".</summary>
    public bool IsAutoBattle { get; set; }

    public bool NeedResumeAIByCutscene { get; set; }

    /// <summary>A skill for the next choice to take, once.</summary>
    public int NextSkillID { get; set; }

    public TrackTargetAcrossMap? TrackTargetAcrossMap { get; set; }

    /// <summary>Where the own cart was last reported, when that is on another map or line.</summary>
    public TrackTargetAcrossMap? EscortTargetAcrossMap { get; set; }

    /// <summary>The centre of the ground that WILD hunts on; zero until one is chosen.</summary>
    public Vector3 WildMonsterPointPosition { get; set; }

    /// <summary>The mode to restart after an interruption.</summary>
    public MasterAIType NeedToResumeAI { get; set; }

    public void AddFsmTemplate(string fsmName, Graph fsmTemplate)
    {
        if (!_templates.TryAdd(fsmName, fsmTemplate))
        {
            LogManager.LogError("The fsmTemplate is already existed. fsmName:" + fsmName);
        }
    }

    public void RemoveFsmTemplate(string fsmName)
    {
        if (!_templates.Remove(fsmName))
        {
            LogManager.LogError("The fsmTemplate is not existed. fsmName:" + fsmName);
        }
    }

    public void ClearFsmTemplate() => _templates.Clear();

    public bool GetFsmTemplate(string fsmName, [NotNullWhen(true)] out Graph? fsmTemplate) => _templates.TryGetValue(fsmName, out fsmTemplate);

    public override void OnClear()
    {
        ClearFsmTemplate();
        (_state, MasterAIType) = (PlayerAIState.MANUAL, MasterAIType.NONE);
        (IsAutoBattle, NeedResumeAIByCutscene, NextSkillID, NeedToResumeAI) = (false, false, 0, MasterAIType.NONE);
        (TrackTargetAcrossMap, EscortTargetAcrossMap, WildMonsterPointPosition) = (null, null, Vector3.Zero);
    }

    private void SwitchMachine(bool on)
    {
        if (ProxyUtil.MasterProxy is not { } master || master.StateMachine.Alive() is not { } machine)
        {
            return;
        }

        machine.Enabled = on;
        if (!on)
        {
            master.MasterCtrl.Alive()?.StopMoving();
            MasterAIType = MasterAIType.NONE;
        }
    }
}
