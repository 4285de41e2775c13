namespace Client.Framework;

/// <summary>The separators in table cells and in the bodies that scripts send.</summary>
public static class SymbolConst
{
    public const string BAR = "|";
    public const string NUMBER_SIGN = "#";
    public const string MINUS_SIGN = "-";
}
