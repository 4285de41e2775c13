/*
 * Carries the level test's settings from GameTool, which writes them in its OnCreate, to the
 * commands that read them later. The properties keep nothing themselves: they pass through to one
 * State object obtained from Services.
 */
using Engine.Content;

namespace LuaLayer;

public static class GameToolConst
{
    public const int COPY_META_ID = 1101;
    public const int WAVE_ID = 1;
}

/// <summary>The settings of the level-test mode, in which one copy is played without a server.</summary>
[Exported]
public static class GameToolUtil
{
    public static bool GameToolMode { get => Settings.IsOn; set => Settings.IsOn = value; }

    public static int CopyMetaID { get => Settings.CopyMetaID; set => Settings.CopyMetaID = value; }

    public static int WaveID { get => Settings.WaveID; set => Settings.WaveID = value; }

    public static int Job { get => Settings.Job; set => Settings.Job = value; }

    public static int Level { get => Settings.Level; set => Settings.Level = value; }

    public static string Name => "GameTool";

    public static List<int>? MonsterMetaIDs { get => Settings.MonsterMetaIDs; set => Settings.MonsterMetaIDs = value; }

    /// <summary>One for each id, in the same order.</summary>
    public static List<Template?>? MonsterPrefabs { get => Settings.MonsterPrefabs; set => Settings.MonsterPrefabs = value; }

    /// <summary>
    /// Fetched at each access, so no static field here holds on to an instance.
    /// </summary>
    private static State Settings => Services.Get<State>();

    private sealed class State
    {
        public bool IsOn;
        public int CopyMetaID;
        public int WaveID;
        /// <summary>
        /// Job and level start at 1; the other numbers start at 0, the mode off and the lists null.
        /// </summary>
        public int Job = 1;
        public int Level = 1;
        public List<int>? MonsterMetaIDs;
        public List<Template?>? MonsterPrefabs;
    }
}
