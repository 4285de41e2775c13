namespace Client.World;

/// <summary>Keeps its node near the local player, so that one small emitter fills the air of a whole map.</summary>
public sealed class FollowLocalPlayer : Component
{
    public Vector3 Offset { get; set; }

    protected override void OnLateFrame()
    {
        if (AppFacade.Instance.HasProxy(MasterProxy.NAME) && ProxyUtil.MasterProxy?.MasterGO.Alive() is { } player)
        {
            Transform.Position = player.Transform.Position + Offset;
        }
    }
}
