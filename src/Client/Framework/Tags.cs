namespace Client.Framework;

/// <summary>The values of <see cref="Node.Tag"/>.</summary>
public static class Tags
{
    public const string PLAYER = "Player";
    public const string MONSTER = "Monster";
}
