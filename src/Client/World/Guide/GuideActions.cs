/*
 * These graph actions hand steps of a guide to the scripts or to other parts of the client. Most
 * do their work on entry and are done; ActionFingerUI also waits for a global message and turns it
 * into a graph event, and it and ActionTextUI can clear their display on exit.
 */
using Engine.Graphs;

namespace Client.World;

/// <summary>Has the scripts point at a button, and waits for its press.</summary>
public sealed class ActionFingerUI : GraphAction
{
    public bool enable;
    public string btnName = "";
    public bool showEffect = true;
    public float effectScale = 1;
    public int effectOffsetX;
    public int effectOffsetY;
    public Parameter<bool> disableOnExit = false;
    public GraphEvent FingerUIClicked;

    protected override void OnEnter()
    {
        // The scripts get these values by position, so their order and number must match what
        // StartGuide reads there.
        AppFacade.Instance.SendNotificationToLua(
            "StartGuide", new object[] { btnName, showEffect, effectScale, true, true, "", effectOffsetX, effectOffsetY, 0 });
        Messenger.AddGlobalListener(MessageNameEunm.GuideBtnClick, OnClicked);
    }

    protected override void OnExit()
    {
        if (disableOnExit.Value)
        {
            AppFacade.Instance.SendNotificationToLua("ShowGuideMask", 1);
        }
    }

    /// <summary>
    /// The listener takes itself off at the first press, so one entry sends the event once, however
    /// often the button is pressed later.
    /// </summary>
    private void OnClicked()
    {
        // The check comes first, so that removal is tried only while the listener is still
        // registered.
        if (Messenger.CheckGlobalListener(MessageNameEunm.GuideBtnClick, OnClicked))
        {
            Messenger.RemoveGlobalListener(MessageNameEunm.GuideBtnClick, OnClicked);
        }

        // Sent after the removal, so a state entered because of this event can register its own
        // listener without this one still being there.
        Send(FingerUIClicked);
    }
}

/// <summary>Has the scripts show a line of the guide.</summary>
public sealed class ActionTextUI : GraphAction
{
    public int ACTIVE;
    public int DEACTIVE = 1;
    public string text = "";
    public int offSet;
    public Parameter<bool> disableOnExit = true;

    protected override void OnEnter() => Tell(ACTIVE, offSet);

    protected override void OnExit()
    {
        if (disableOnExit.Value)
        {
            // The same text goes out again with the other state number, and the offset falls back
            // to 0.
            Tell(DEACTIVE, 0);
        }
    }

    private void Tell(int state, int offset) => AppFacade.Instance.SendNotificationToLua("SetGuideDialogContent", new object[] { state, text, offset });
}

/// <summary>Ends the copy for the player: the tutorial is left at once, and any other shows its last panel.</summary>
public sealed class ActionDialog : GraphAction
{
    public string dialogName = "CopyEndPanel";

    protected override void OnEnter()
    {
        // A missing MapProxy fails this pattern as well, so the scripts' end panel is then shown.
        if (ProxyUtil.MapProxy is { IsGuideCopy: true } tutorial)
        {
            // The menu is taken away before the request to leave is sent.
            AppFacade.Instance.SendNotificationToLua("PopMainCourses");
            tutorial.SendLeaveCopyMessage();
        }
        else
        {
            Util.CallLuaMethod("Game", "OnPushCopyEndPanel");
        }
    }
}

/// <summary>In the graph of a transformation's form: its owner turns back.</summary>
public sealed class ActionMorphSkillFinish : GraphAction
{
    protected override void OnEnter()
    {
        // The form is an object of its own, and OwnerInfo leads from it to the entity that
        // transformed.
        if (Owner.GetComponent<OwnerInfo>() is not { } info)
        {
            LogManager.LogError("ownerInfo is null. Owner:" + Owner.Name);
        }
        else if (info.OwnerEntity.Alive() is not { } owner)
        {
            LogManager.LogError("ownerEntity is null.  Owner:" + Owner.Name);
        }
        else
        {
            // The id is that of the transformed entity, not of the form on which this graph runs.
            AppFacade.Instance.SendNotification(NotiConst.SKILL, owner.ObjID, "ReadyToFinishMorphSkill");
        }
    }
}
