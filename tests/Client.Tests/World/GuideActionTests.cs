/*
 * Runs guide actions in a state machine that RunActions builds from template text, and checks how
 * finished guide steps are saved. A message moves the machine on to state A, and the test then
 * looks at what was sent to Lua, which listeners remain, or how time runs.
 */
using Client.Net;
using Client.World;
using message;
using Message;

namespace Client.Tests.World;

public sealed class GuideActionTests : GraphTest
{
    [Fact]
    public void A_pointed_button_is_answered_once_and_the_mask_is_lifted_on_leaving()
    {
        Client.With(typeof(GuideCommand));
        var machine = RunActions("ActionFingerUI: { btnName: Attack, effectOffsetX: 4, disableOnExit: true, fingerUIClicked: A }, ActionTextUI: { text: hint, offSet: 9 }");
        Host.Step();

        Client.Send("Guide", "ClickGuideBtn");

        Assert.Equal("A", machine.StateName);
        Assert.False(Messenger.EventDict.ContainsKey(MessageNameEunm.GuideBtnClick));
        // The first two messages come from entering the state, the last two from leaving it. On
        // leaving, the dialog is sent again with 1 in place of 0 and its offset of 9 set back to
        // 0.
        Assert.Equal(["StartGuide", "SetGuideDialogContent", "ShowGuideMask", "SetGuideDialogContent"], Client.ToLua.Select(sent => sent.Name));
        Assert.Equal(
            [new object[] { "Attack", true, 1f, true, true, "", 4, 0, 0 }, new object[] { 0, "hint", 9 }, 1, new object[] { 1, "hint", 0 }],
            Client.ToLua.Select(sent => sent.Body));
    }

    [Fact]
    public void A_finished_step_is_saved_once()
    {
        Client.With(typeof(NetProxy), typeof(GameMainProxy), typeof(GuideCommand));
        // The client data has to arrive before anything can be saved; an empty object means no
        // step is finished yet.
        ProxyUtil.GameMainProxy!.HandleMessage(MessageCode.S2C_CharacterClientInfo, new S2C_CharacterClientInfo { datas = "{}"u8.ToArray() });

        Array.ForEach(["walk", "dodge", "walk"], key => Client.Send("Guide", "SaveGuideKey", key));

        Client.AssertLogged("The guideKey has been already saved. guideKey:walk");
        Assert.Equal("walk|dodge", ProxyUtil.GameMainProxy.ClientData!.completedGuideKeys);
    }

    [Fact]
    public void Frozen_time_goes_on_at_its_old_pace_even_after_a_long_frame()
    {
        // Starting from 0.5 tells restoring the old pace apart from simply setting it to 1.
        Time.Scale = 0.5f;
        var machine = RunActions("ActionPauseGame: { enterStatePauseType: FreezGame, exitStatePauseType: UnFreezGame }, ActionMessage: { waitEventName: Go, sendEvent: A }");
        Host.Run(2, frame: 0.3f);
        Assert.Equal(0, Time.Scale);

        Messenger.SendGlobalMsg("Go");

        Assert.Equal(("A", 0.5f), (machine.StateName, Time.Scale));
    }
}
