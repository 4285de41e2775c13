namespace Client.Ai;

/// <summary>The headings under which a graph editor lists the game's actions.</summary>
public static class AIActionCategory
{
    public const string COMMON = "Common";
    public const string ENTITY = "Entity";
    public const string PLAYER = "Player";
    public const string MASTER = "Master";
    public const string ESCORT = "Escort";
    public const string WU_HUN = "WuHun";
    public const string ARENA = "Arena";
    public const string SCENE = "Scene";
    public const string UI = "UI";
}
