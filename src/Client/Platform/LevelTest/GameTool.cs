using Engine.Content;

namespace Client.Platform;

/// <summary>Takes the place of <see cref="GameMain"/>, and starts the client in one copy, without a server.</summary>
public sealed class GameTool : Component
{
    public int copyMetaID = GameToolConst.COPY_META_ID;
    public int waveID = GameToolConst.WAVE_ID;
    public PlayerJob job = PlayerJob.YU_LONG;
    public int level = 40;
    public List<int>? monsterMetaIDs;

    /// <summary>One for each id. Without the list, the scripts load those that the monsters' rows name.</summary>
    public List<Template?>? monsterPrefabs;

    protected override void OnCreate()
    {
        GameToolUtil.GameToolMode = true;
        (GameToolUtil.CopyMetaID, GameToolUtil.WaveID) = (copyMetaID, waveID);
        (GameToolUtil.Job, GameToolUtil.Level) = ((int)job, level);
        (GameToolUtil.MonsterMetaIDs, GameToolUtil.MonsterPrefabs) = (monsterMetaIDs, monsterPrefabs);
    }

    protected override void OnStart()
    {
        LogManager.IsDebug = AppConst.DEBUG_MODE;
        AppFacade.Instance.StartUp();
    }
}
