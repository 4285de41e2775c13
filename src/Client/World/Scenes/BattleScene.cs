namespace Client.World;

public sealed class BattleScene : BasicScene
{
    public override SceneType SceneType => SceneType.BATTLE;
}
