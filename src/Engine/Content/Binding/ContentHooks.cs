namespace Engine.Content;

/// <summary>A type that files may also give as a single value or a list: <c>3</c> or <c>[1, 5]</c> for a range, say.</summary>
public interface IShortForm<out TSelf> where TSelf : IShortForm<TSelf>
{
    /// <summary>Never called for a map: that is read member by member.</summary>
    static abstract TSelf FromShortForm(DataNode data, Binder binder);
}

/// <summary>A class that reads its map itself. It can hand the ordinary keys on to <see cref="Binder.FillMembers"/>.</summary>
public interface IReadsItself
{
    void Read(DataNode data, Binder binder);
}

/// <summary>
/// A component with a check that needs its whole tree filled, or is too slow for every load.
/// It runs where sources are read, so in the content builder, and not in the game.
/// </summary>
public interface IChecksItself
{
    /// <summary>Throws at a fault. <paramref name="data"/> is what the file says about the component.</summary>
    void Check(DataNode data);
}

/// <summary>On a class or a member: copies refer to the same object and get none of their own.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SharedAttribute : Attribute;
