namespace Client.World;

/// <summary>Shows what stops the hero: it stands for as long as a safe area of the wave lies over its place.</summary>
public sealed class Barrier : Component
{
    public Node? Look { get; set; }

    protected override void OnFrame()
    {
        bool isClosed = AppFacade.Instance.HasProxy(WaveProxy.NAME) && ProxyUtil.WaveProxy?.CheckCanReleaseSkill(Transform.Position) == false;
        if (Look.Alive() is { } look && look.ActiveSelf != isClosed)
        {
            look.SetActive(isClosed);
            if (!isClosed)
            {
                AudioEventPlayer.Instance?.PlayBySoundType("Teleport");
            }
        }
    }
}
