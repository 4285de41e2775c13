using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace Client.Framework;

public static class CommonFunc
{
    private static readonly ConcurrentDictionary<Enum, string?> StringValues = new();

    /// <inheritdoc cref="ComponentExtension.DeepCloneComponent"/>
    public static T CopyComponent<T>(T component, Node destination) where T : Component => (T)component.DeepCloneComponent(destination);

    /// <summary>5 March 2024 at 09:07 is "240305-0907".</summary>
    public static string GetNowDateString()
    {
        var now = Time.Clock.GetLocalNow();
        return string.Create(CultureInfo.InvariantCulture, $"{now.Year - 2000}{now:MMdd-HHmm}");
    }

    /// <summary>The member's <see cref="StringValueAttribute"/> text, if it has one.</summary>
    public static string? GetStringValue(Enum enumValue) => StringValues.GetOrAdd(
        enumValue, static member => member.GetType().GetField(member.ToString())?.GetCustomAttribute<StringValueAttribute>()?.StringValue);

    /// <summary>The child at that path under the parent or else, depth first, under any of its descendants.</summary>
    public static Transform? GetTransfromInChildren(Transform parent, string targetName)
    {
        var found = parent.Find(targetName);
        for (int i = 0; found is null && i < parent.ChildCount; i++)
        {
            found = GetTransfromInChildren(parent.GetChild(i), targetName);
        }

        return found;
    }

    public static string hashSha512(string strToEncrypt) => Convert.ToHexString(SHA512.HashData(Encoding.UTF8.GetBytes(strToEncrypt)));

    /// <summary>Level, and shorter than 1 when the transform looks up or down.</summary>
    public static Vector3 RandomDirection(Transform baseT, float angleMin, float angleMax) =>
        (Quaternion.AngleAxis(Rng.Range(angleMin, angleMax), Vector3.Up) * baseT.Forward).Normalized.Flat;
}
