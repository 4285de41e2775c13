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

/// <summary>On a class or a member: copies refer to the same object and get none of their own.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SharedAttribute : Attribute;
