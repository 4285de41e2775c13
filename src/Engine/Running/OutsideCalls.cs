using System.Reflection;

namespace Engine;

/// <summary>Allows <see cref="OutsideCalls.Send"/> to reach a public method that takes one text.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CallableFromOutsideAttribute : Attribute;

/// <summary>How plug-ins and platform services answer: by the name of a node and of a method.</summary>
public static class OutsideCalls
{
    /// <summary>From any thread; the call is made on the main thread in the next frame.</summary>
    public static void Send(string nodeName, string methodName, string argument) => Frame.Post(() =>
    {
        bool called = false;
        foreach (var component in Node.Find(nodeName)?.GetComponents<Component>() ?? [])
        {
            if (component.GetType().GetMethod(methodName, [typeof(string)]) is { IsStatic: false } method
                && method.IsDefined(typeof(CallableFromOutsideAttribute)))
            {
                called = true;
                Guard.Run(component, () => method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, [argument], null));
            }
        }

        if (!called)
        {
            Log.Error($"No node \"{nodeName}\" accepts a call of \"{methodName}\".");
        }
    });
}
