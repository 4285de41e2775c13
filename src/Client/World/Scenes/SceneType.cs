namespace Client.World;

/// <summary>The kinds of scene, each with the name of its file. For a battle or a hub the <see cref="SceneData"/> names the file.</summary>
public enum SceneType
{
    [StringValue("NullScene")]
    NULL,

    [StringValue("GameMain")]
    GAME_MAIN,

    [StringValue("GameTool")]
    GAME_TOOL,

    [StringValue("Login")]
    LOGIN,

    [StringValue("SelectCharacter")]
    SELECT_CHARACTER,

    [StringValue("BattleScene")]
    BATTLE,

    [StringValue("HubScene")]
    HUB,

    [StringValue("DevelopScene")]
    DEVELOP,
}

/// <summary>The map that a change enters: its id in the copy table, and its scene file.</summary>
public sealed record SceneData(int CopyMetaID, string SceneName);
