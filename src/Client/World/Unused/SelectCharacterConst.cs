namespace Client.World;

/// <summary>The words that choose between the two tables of models on the character stage.</summary>
public static class SelectCharacterConst
{
    public const string SELECT = "select";
    public const string CREATE = "create";
}
