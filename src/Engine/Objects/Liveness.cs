using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>The one way to ask whether something still exists. It also sees through interfaces and <c>object</c>.</summary>
public static class Liveness
{
    /// <summary>The thing itself, or null once it is destroyed: <c>target.Alive()?.Hit()</c>.</summary>
    public static T? Alive<T>(this T? thing) where T : class => thing is EngineObject { IsDestroyed: true } ? null : thing;

    public static bool IsAlive([NotNullWhen(true)] this object? thing) => thing.Alive() is not null;
}
