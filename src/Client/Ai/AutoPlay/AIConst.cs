namespace Client.Ai;

/// <summary>The graphs that are loaded by name, and their resource group.</summary>
public static class AIConst
{
    public const string ENTITY_AI = "EntityAI";
    public const string ARENA_AI = "ArenaAI";
    public const string ESCORT_AI = "EscortAI";
}
