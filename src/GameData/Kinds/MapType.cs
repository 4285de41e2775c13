namespace GameData;

/// <summary>The copy table's <c>mapType</c>.</summary>
public enum MapType
{
    NONE = 0,
    MAIN_CITY = 1,
    FACTION = 2,
    PROFESSION = 3,
    WILD = 4,
    COPY = 5,
}
