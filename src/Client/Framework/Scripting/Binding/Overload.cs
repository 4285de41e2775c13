namespace LuaLayer;

internal enum Presence
{
    Required,
    Nullable,

    /// <summary>It may be nil or left out; the default value takes its place.</summary>
    Optional,
}

internal readonly record struct Parameter(Marshaller Marshaller, Presence Presence)
{
    public override string ToString() => Presence switch
    {
        Presence.Required => Marshaller.Name,
        Presence.Nullable => $"{Marshaller.Name} or nil",
        _ => $"[{Marshaller.Name}]",
    };
}

/// <summary>One form of a member. <paramref name="Call"/> relies on arguments that fit.</summary>
internal sealed record Overload(MemberKind Kind, bool IsStatic, string Name, Parameter[] Parameters, HostFunction Call)
{
    /// <summary>How far the arguments are from what this form takes; <see cref="Fit.None"/> or more when they won't do.</summary>
    public int Distance(LuaStack stack, int first, int count)
    {
        if (count > Parameters.Length)
        {
            return Fit.None;
        }

        int distance = 0;
        for (int i = 0; i < Parameters.Length && distance < Fit.None; i++)
        {
            var (marshaller, presence) = Parameters[i];
            if (i >= count)
            {
                distance += presence == Presence.Optional ? Fit.Close : Fit.None;
                continue;
            }

            var type = stack.TypeAt(first + i);
            bool absent = stack.IsAbsent(first + i, type);
            distance += !absent ? marshaller.Distance(stack, first + i, type) : presence == Presence.Required ? Fit.None : marshaller.NilDistance;
        }

        return distance;
    }
}
