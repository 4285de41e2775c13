using Engine.Graphs;

namespace Client.Ai;

/// <summary>Watches whether somebody strikes the local player on the way or at work. That one becomes the target, and the work waits.</summary>
public sealed class FightBackAction : AIAction
{
    private const float UpdateInterval = 0.2f;

    private Countdown _clock;

    public GraphEvent Struck { get; set; }

    protected override void OnFrame()
    {
        if (_clock.Tick(UpdateInterval) && ProxyUtil.MasterProxy is { } own && own.Player.Alive() is { } player && own.MasterCtrl.Alive() is { } control
            && SkillTargets.NearestStriker(player) is { } striker)
        {
            control.SkillTrackedTarget = striker;
            Facade.SendNotificationToLua("StopGather");
            Send(Struck);
        }
    }
}
