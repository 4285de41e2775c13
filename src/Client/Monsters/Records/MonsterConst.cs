namespace Client.Monsters;

public static class MonsterConst
{
    /// <summary>Seconds between two creations, so that a crowd costs no single frame much.</summary>
    public const float ADD_MONSTER_DELAY = 0.2f;

    /// <inheritdoc cref="ADD_MONSTER_DELAY"/>
    public const float ADD_GATHER_DELAY = 0.1f;

    /// <summary>The pool of monsters, and the resource category of their templates and those of gatherables.</summary>
    public const string MONSTER = "Monster";
}
