/*
 * Settles which overload a script's call reaches. Call first checks the object at stack index 1 if
 * the group has a self type, then asks the overloads for their distance and runs the nearest one's
 * host function. Both ways to fail throw a ScriptException that describes what the script passed.
 */
namespace LuaLayer;

/// <summary>The overloads of one name. A call goes to the one that is nearest to its arguments; of equals, to the first.</summary>
internal sealed class MemberGroup(Type? selfType, Overload[] overloads)
{
    /// <summary>
    /// Stack index of the first argument; an instance member's object takes index 1. With a Top of
    /// 3 that leaves two arguments, at 2 and 3.
    /// </summary>
    private readonly int _first = selfType is null ? 1 : 2;

    public int Call(LuaStack stack)
    {
        if (selfType is not null && stack.ToHandled(1) is var self && !selfType.IsInstanceOfType(self))
        {
            string hint = self is null ? " (call it with a colon)" : "";
            throw new ScriptException($"needs a {selfType.Name} to work on, got {stack.Describe(1)}{hint}");
        }

        int count = stack.Top - _first + 1;
        Overload? best = null;
        // A distance of Fit.None or more can't win, so best stays null when nothing fits.
        int nearest = Fit.None;
        foreach (var overload in overloads)
        {
            int distance = overload.Distance(stack, _first, count);
            if (distance < nearest)
            {
                (best, nearest) = (overload, distance);
            }
        }

        return (best ?? throw Mismatch(stack, count)).Call(stack);
    }

    private ScriptException Mismatch(LuaStack stack, int count)
    {
        var forms = overloads.Select(overload => $"({string.Join(", ", overload.Parameters)})");
        return new($"takes {string.Join(" or ", forms)}, got ({string.Join(", ", Enumerable.Range(_first, count).Select(stack.Describe))})");
    }
}
