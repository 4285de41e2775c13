using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace LuaLayer;

/// <summary>Guard clauses: true when the thing is there, else false with a line in the log. What is destroyed counts as absent.</summary>
internal static class Require
{
    /// <summary>Its absence is an error.</summary>
    public static bool That([NotNullWhen(true)] object? thing, string error)
    {
        bool present = thing.IsAlive();
        if (!present)
        {
            LogManager.LogError(error);
        }

        return present;
    }

    /// <inheritdoc cref="That(object?, string)"/>
    public static bool That([NotNullWhen(true)] object? thing, [InterpolatedStringHandlerArgument(nameof(thing))] ref Complaint error) =>
        thing.IsAlive() || That(thing, error.Take());

    /// <summary>For a chain of look-ups, each of which needs the one before.</summary>
    public static bool That<T>(T? found, string error, [NotNullWhen(true)] out T? thing) where T : class => (thing = Found(found, error)) is not null;

    /// <summary>Hands the thing on, for a caller who keeps it or goes on without it.</summary>
    public static T? Found<T>(T? thing, string error) where T : class => That(thing, error) ? thing : null;

    /// <summary>For a change to a registry: its failure is an error, which ends with the key.</summary>
    public static bool Done<TKey>(bool done, string error, TKey key)
    {
        if (!done)
        {
            LogManager.LogError(error + key);
        }

        return done;
    }

    /// <summary>Its absence is only worth an alert in debug mode.</summary>
    public static bool Hoped([NotNullWhen(true)] object? thing, [InterpolatedStringHandlerArgument(nameof(thing))] ref Complaint alert, string tag = "")
    {
        bool present = thing.IsAlive();
        if (!present)
        {
            LogManager.LogAlertDebug(alert.Take(), tag);
        }

        return present;
    }

    /// <summary>An interpolated text that is put together only when the thing is missing.</summary>
    [InterpolatedStringHandler]
    public ref struct Complaint
    {
        private DefaultInterpolatedStringHandler _text;

        public Complaint(int literalLength, int formattedCount, object? thing, out bool wanted)
        {
            wanted = !thing.IsAlive();
            _text = wanted ? new(literalLength, formattedCount) : default;
        }

        public void AppendLiteral(string value) => _text.AppendLiteral(value);

        public void AppendFormatted<T>(T value) => _text.AppendFormatted(value);

        internal string Take() => _text.ToStringAndClear();
    }
}
