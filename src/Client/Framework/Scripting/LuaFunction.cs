/*
 * Lets compiled code call a script function through the key that its base class holds. Each
 * overload checks IsAlive, opens a call with BeginCall, pushes the arguments from first to last
 * and runs it; leaving the method disposes of the call. Call ignores results, while Invoke asks
 * for one and reads it through a marshaller before the call is disposed of.
 */
namespace LuaLayer;

/// <summary>A script function. A failing call is logged, a call after release does nothing, and release during a call is safe.</summary>
public sealed class LuaFunction : LuaReference
{
    internal LuaFunction(LuaStack stack, int index) : base(stack, index)
    {
    }

    public void Call()
    {
        if (IsAlive)
        {
            using var call = State.BeginCall(Key);
            call.Run();
        }
    }

    /// <summary>
    /// Generic, so that a value type reaches Push as its own type; Invoke takes its arguments as
    /// objects, which boxes them.
    /// </summary>
    public void Call<T1>(T1 first)
    {
        if (IsAlive)
        {
            using var call = State.BeginCall(Key);
            call.Stack.Push(first);
            call.Run();
        }
    }

    public void Call<T1, T2>(T1 first, T2 second)
    {
        if (IsAlive)
        {
            using var call = State.BeginCall(Key);
            call.Stack.Push(first);
            call.Stack.Push(second);
            call.Run();
        }
    }

    public void Call<T1, T2, T3>(T1 first, T2 second, T3 third)
    {
        if (IsAlive)
        {
            using var call = State.BeginCall(Key);
            call.Stack.Push(first);
            call.Stack.Push(second);
            call.Stack.Push(third);
            call.Run();
        }
    }

    public void Call<T1, T2, T3, T4>(T1 first, T2 second, T3 third, T4 fourth)
    {
        if (IsAlive)
        {
            using var call = State.BeginCall(Key);
            call.Stack.Push(first);
            call.Stack.Push(second);
            call.Stack.Push(third);
            call.Stack.Push(fourth);
            call.Run();
        }
    }

    /// <summary>Calls it and returns its first result; null after a failure.</summary>
    public object? Invoke(params ReadOnlySpan<object?> arguments) => Invoke(Marshallers.Any, arguments);

    /// <summary>
    /// For a value type the fallback is its default, so false or 0 can also mean a released
    /// function, a failure or no result.
    /// </summary>
    internal T? Invoke<T>(Marshaller<T> result, params ReadOnlySpan<object?> arguments)
    {
        if (!IsAlive)
        {
            return default;
        }

        using var call = State.BeginCall(Key);
        var stack = call.Stack;
        foreach (object? argument in arguments)
        {
            stack.Push(argument);
        }

        if (!call.Run(results: 1) || stack.IsAbsent(-1, stack.TypeAt(-1)))
        {
            return default;
        }

        // A result of the wrong kind is logged and not thrown, so the caller goes on with the
        // default.
        if (result.Accepts(stack, stack.Top))
        {
            return result.Read(stack, stack.Top);
        }

        Log.Error($"A script function must return {result.Name}, but returned {stack.Describe(-1)}.");
        return default;
    }
}
