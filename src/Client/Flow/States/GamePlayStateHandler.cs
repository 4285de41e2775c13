using Net.Message;

namespace Client.Flow;

/// <summary>Notices the loss of the link in play, and resumes play when it is back.</summary>
public sealed class GamePlayStateHandler(GameStateManager states) : BaseStateHandler
{
    /// <summary>The copy in which the last change of section found the player.</summary>
    private int _copyId;

    /// <summary>The hero may have walked on without the link. The server does not listen to that before it has heard that the scene stands.</summary>
    private bool _owesPlace;

    private static Node? Character => ProxyUtil.MasterProxy?.MasterGO.Alive();

    public override void OnChangeSection(int section, object? userData) => _copyId = ProxyUtil.MapProxy?.CopyMetaID ?? _copyId;

    public override void OnEnter() => LogManager.LogDebug("角色进入了游戏状态");

    public override void OnLeave() => LogManager.LogDebug("角色离开了游戏状态");

    public override void OnUpdate()
    {
        if (GameToolUtil.GameToolMode)
        {
            return;
        }

        Link?.CheckNetwork();
        if (!IsConnected)
        {
            Facade.SendNotification(NotiConst.AI, null, "StopMasterAI");

            // The word to the server that the hero follows nobody any more, and its answer, have no link to go by.
            ProxyUtil.TeamProxy?.ClearAIData();
            states.ChangeState(GameStateSection.ReconnectSection, null);
        }
        else if (_owesPlace && Link is { IsNeedReconnect: false } && Character is { } character)
        {
            _owesPlace = false;
            MasterReports.Stop(character.Transform);
        }
    }

    public override void OnReconnected(int section, object? userData)
    {
        switch (section)
        {
            case GameStateSection.SceneChangeSection when userData is NetMessage interrupted:
                Link?.SendMessage(interrupted);
                break;
            case GameStateSection.SceneChangeSection when userData is not null:
                EnterSceneAgain();
                break;
            // On the way out of a copy: the server shows the copy again, or repeats an order that was lost.
            case GameStateSection.SceneChangeSection when states.HasReconnectOver && ProxyUtil.MapProxy is { IsStanding: true }:
                ResumeMap();
                break;
            // An order to move that came first has left the old map, and says by itself when the new one stands.
            case not GameStateSection.SceneChangeSection when states.getCurStateSection() != GameStateSection.SceneChangeSection:
                ResumeMap();
                break;
        }

        states.HasReconnectOver = false;
    }

    private void ResumeMap()
    {
        // On the way out of a copy the map changes within one section, and may stand already.
        if (ProxyUtil.MapProxy is { } map && map.CopyMetaID != _copyId && map.CopyMetaID != ManagerUtil.MySceneManager?.CurCopyMetaID)
        {
            map.TransferMap(map.CopyMetaID, map.WaveID, Vector3.Zero, heading: 0);
            return;
        }

        // The server sends every object of the scene anew.
        Facade.SendNotification(NotiConst.ENTITY, null, "ClearEntityExceptMaster");
        Facade.SendNotificationToLua(NotiConst.MAP, null, "ClearMapEntity");
        EnterSceneAgain();
        if (Character is { } character)
        {
            Facade.SendNotificationToLua(NotiConst.MASTER, character, "SetMasterGO");
            _owesPlace = true;
        }
    }

    private void EnterSceneAgain() => ProxyUtil.GameMainProxy?.SendEnterSceneMessage(states.HasReconnectOver);
}
