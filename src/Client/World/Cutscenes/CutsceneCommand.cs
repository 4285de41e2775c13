/*
 * Runs two kinds of cutscene on the one screen, with their state held in CutsceneProxy. A normal
 * one is loaded by StartCutscene, played by Play and finished by End and GoOn, which tell the
 * starter or the scripts. The morph cutscene is already in the proxy and is only moved to the
 * player and played. Stopping a timeline runs its end inside the call, so the order of stops and
 * state changes matters throughout.
 */
using Engine.Content;
using Engine.Timelines;

namespace Client.World;

/// <summary>Starts and stops cutscenes. A stop runs the cutscene's end inside the call.</summary>
public sealed class CutsceneCommand : SimpleCommand
{
    public override void Execute(INotification notification)
    {
        if (ProxyUtil.CutsceneProxy is not { } cutscenes)
        {
            return;
        }

        switch (notification.Type)
        {
            // A bare name stands for the default group, without a state machine and without a
            // callback.
            case "StartCutscene" when notification.Body is string name:
                StartCutscene(cutscenes, CutsceneConst.CUTSCENE_PIAN_ZHANG, name, isStateMachineIn: false, stopped: null);
                break;
            case "StartCutscene" when notification.Body is object?[] and [string group, string name, bool isStateMachineIn, var stopped]:
                StartCutscene(cutscenes, group, name, isStateMachineIn, stopped as Action);
                break;
            case "StartCutscene":
                LogManager.LogAlert("'param' is not 'object[]' or 'string'", "CutsceneCommand.StartCutscene");
                break;
            case "StopCutscene":
                Stop(cutscenes.Cutscene);
                Time.Scale = 1;
                break;
            case "PlayMorphCutscene":
                PlayMorphCutscene(cutscenes);
                break;
            case "ClearCutscene":
                cutscenes.ClearCutscene();
                break;
            case "ShutDownAllCutscene":
                // Loads go first, so that none of them can start a cutscene after the stops.
                cutscenes.Loads.CancelAll();
                Stop(cutscenes.Cutscene);
                Stop(cutscenes.MorphCutscene);
                // A cancelled load never reaches GoOn, which would have reset the state that
                // StartCutscene set to NORMAL.
                cutscenes.CutsceneState = CutsceneState.NONE;
                break;
            default:
                LogManager.LogError("Invalid notification type: " + notification.Type);
                break;
        }
    }

    private static void Stop(Timeline? cutscene)
    {
        if (cutscene is { IsActive: true })
        {
            cutscene.Stop();
        }
    }

    /// <summary>
    /// The callback is called at the end only when isStateMachineIn is true; otherwise the scripts
    /// get a notification instead.
    /// </summary>
    private void StartCutscene(CutsceneProxy cutscenes, string group, string name, bool isStateMachineIn, Action? stopped)
    {
        if (cutscenes is { CutsceneState: CutsceneState.MORPH, MorphCutscene: null })
        {
            LogManager.LogError("morphCutscene is null.");
            return;
        }

        // There is one screen: whatever has it ends first, and its starter hears of that.
        Stop(cutscenes.MorphCutscene);
        // Both stops must come before the new values are stored. The old cutscene's end reads and
        // resets the same fields, and would otherwise call the new starter's callback and clear
        // its state.
        Stop(cutscenes.Cutscene);
        (cutscenes.CutsceneState, cutscenes.IsStateMachineIn, cutscenes.StopCutsceneCallBack) = (CutsceneState.NORMAL, isStateMachineIn, stopped);
        // The state is NORMAL from here on, so a morph cutscene is refused even while this one is
        // still loading.
        ResUtil.LoadPrefab(CutsceneConst.CUTSCENE, group, name, cutscenes.Loads.Begin<Asset?>(CutsceneType.NORMAL, asset => Play(cutscenes, name, asset as Template)));
    }

    private void Play(CutsceneProxy cutscenes, string name, Template? template)
    {
        if (template?.InstantiateUnder(GameManager.CutsceneParent).GetComponent<Timeline>() is not { } cutscene)
        {
            LogManager.LogError($"The cutscene '{name}' can't be loaded, and counts as over.");
            // GoOn is called directly, not through End, because the screen has not been taken and
            // there is no timeline to destroy. Whoever waits for the end still hears of it.
            GoOn(cutscenes);
            return;
        }

        // Stored before it plays, so that a stop request can find it.
        cutscenes.Cutscene = cutscene;
        CutsceneScreen.Take(CutsceneType.NORMAL);
        cutscenes.IsListen = true;
        cutscene.Play(() => End(cutscenes, cutscene));
        if (ManagerUtil.PanelManager?.ContainsPanel(nameof(LoadingPanel)) == true)
        {
            SendNotification(NotiConst.LOADING, null, "PopLoadingPanel");
        }
    }

    private void End(CutsceneProxy cutscenes, Timeline cutscene)
    {
        cutscene.Node.Destroy();
        // The screen is given back before GoOn, whose listeners may start another cutscene that
        // takes it again.
        CutsceneScreen.GiveBack(CutsceneType.NORMAL);
        GoOn(cutscenes);
    }

    private void GoOn(CutsceneProxy cutscenes)
    {
        // Before anybody hears of the end, who may start the next at once.
        var (isStateMachineIn, stopped) = (cutscenes.IsStateMachineIn, cutscenes.StopCutsceneCallBack);
        (cutscenes.IsListen, cutscenes.Cutscene, cutscenes.IsStateMachineIn, cutscenes.CutsceneState) = (false, null, false, CutsceneState.NONE);
        if (!isStateMachineIn)
        {
            Facade.SendNotificationToLua("Story", null, "CutscenePlayFinish");
        }

        // While the scene is ending, the starter's callback and the closing of the loading panel
        // are left out. The notification to the scripts above has still gone out.
        if (cutscenes.IsSceneEnding)
        {
            return;
        }

        if (isStateMachineIn)
        {
            stopped?.Invoke();
        }

        SendNotification(NotiConst.LOADING, null, "PopLoadingPanel");
    }

    private static void PlayMorphCutscene(CutsceneProxy cutscenes)
    {
        if (cutscenes.MorphCutscene is not { } cutscene)
        {
            LogManager.LogError("'morphCutscene' is null.");
            return;
        }

        // A normal cutscene has precedence, and without a living player there is no place to play
        // at. Both cases end silently.
        if (cutscenes.CutsceneState == CutsceneState.NORMAL || ProxyUtil.MasterProxy?.MasterTF.Alive() is not { } player)
        {
            return;
        }

        cutscenes.CutsceneState = CutsceneState.MORPH;
        cutscene.Transform.Position = player.Position;
        cutscene.Transform.Forward = player.Forward;
        CutsceneScreen.Take(CutsceneType.MORPH);
        cutscene.Play(() =>
        {
            // Unlike a normal cutscene, this one is not destroyed and notifies nobody, so the
            // proxy's timeline can be played again.
            CutsceneScreen.GiveBack(CutsceneType.MORPH, showControls: !cutscenes.IsSceneEnding);
            cutscenes.CutsceneState = CutsceneState.NONE;
        });
    }
}
