namespace Client.World;

public sealed class HubScene : BasicScene
{
    public override SceneType SceneType => SceneType.HUB;
}
