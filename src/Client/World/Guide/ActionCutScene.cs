using Engine.Graphs;

namespace Client.World;

/// <summary>Plays a cutscene, with auto-play held meanwhile.</summary>
public sealed class ActionCutScene : GraphAction
{
    private const string Tag = "ActionCutScene.StopCutscene";

    public Parameter<string> CutSceneName = "";
    public Parameter<string> CutSceneGroup = "";

    /// <summary>Sent when it has ended or been skipped, to whatever state the machine is in by then.</summary>
    public GraphEvent CutSceneStop;

    /// <summary>The number of the local player's class is appended to the name.</summary>
    public bool isChangeNameByJob;

    private static AppFacade Facade => AppFacade.Instance;

    protected override void OnEnter()
    {
        string name = CutSceneName.Value;
        if (isChangeNameByJob)
        {
            if (ProxyUtil.MasterProxy?.BasicInfo is not { } player)
            {
                return;
            }

            name += player.Job;
        }

        Facade.SendNotification(NotiConst.CUTSCENE, new object[] { CutSceneGroup.Value, name, true, new Action(StopCutscene) }, "StartCutscene");

        // Also when there is nothing to resume, or the wish of an earlier cutscene would still stand.
        bool holdsAutoPlay = ProxyUtil.MapProxy is { IsSingleCopy: true } && ProxyUtil.AIProxy?.MasterAIState == PlayerAIState.AUTO;
        Facade.SendNotification(NotiConst.AI, holdsAutoPlay, "NeedResumeAIByCutscene");
        if (holdsAutoPlay)
        {
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");
        }
    }

    private void StopCutscene()
    {
        if (!CutSceneStop.IsSet)
        {
            LogManager.LogAlert("'CutSceneStop' is null.", Tag);
            return;
        }

        Send(CutSceneStop);
        if (ProxyUtil.AIProxy is not { } autoPlay)
        {
            LogManager.LogAlert("'aiProxy' is null.", Tag);
            return;
        }

        if (autoPlay.NeedResumeAIByCutscene)
        {
            Facade.SendNotification(NotiConst.AI, null, "StartAutoBattle");
        }

        Facade.SendNotificationToLua(NotiConst.GUIDE, null, "StartGuideDetection");
    }
}
