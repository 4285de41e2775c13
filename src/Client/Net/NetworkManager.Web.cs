using System.Diagnostics;
using Engine.Platform;
using Protocol;

namespace LuaLayer;

public sealed partial class NetworkManager
{
    private const string HttpTag = "NetworkManager:HttpRequest";
    private const int PollMilliseconds = 25;

    // The caller is the main thread, so even a reply that keeps trickling in must end.
    private static readonly TimeSpan LongestRequest = TimeSpan.FromSeconds(20);

    private static StringScramble Scramble => new(BuildKeys.Current.ScrambleTable);

    /// <summary>A GET, or with <paramref name="msg"/> a POST of it as a form. It blocks; null after a failure or an empty reply.</summary>
    public static string? HttpRequest(string url, string? msg, IReadOnlyDictionary<string, string>? headers) =>
        HttpRequestWithin(LongestRequest, url, msg, headers);

    internal static string? HttpRequestWithin(TimeSpan limit, string url, string? msg, IReadOnlyDictionary<string, string>? headers)
    {
        LogManager.LogDebug($"Http request: {LogMask.Apply(url)}", HttpTag);
        using var request = string.IsNullOrEmpty(msg) ? WebRequest.Get(url, headers) : WebRequest.Post(url, [new("msg", msg)], headers);
        for (long start = Stopwatch.GetTimestamp(); !request.IsDone && Stopwatch.GetElapsedTime(start) < limit;)
        {
            Thread.Sleep(PollMilliseconds);
        }

        if ((request.IsDone ? request.Error : "The request timed out.") is { } error)
        {
            LogManager.LogAlert("Http request ERROR:" + error);
            return null;
        }

        string text = request.Text;
        if (text.Length == 0)
        {
            LogManager.LogAlert("Http request:data is null or empty", HttpTag);
            return null;
        }

        LogManager.LogDebug("Http request:" + LogMask.Apply(text), HttpTag);
        return text;
    }

    /// <summary>The headers are a table of texts by texts; a table with an array part gives none.</summary>
    public static string? HttpRequestForLua(string url, string? msg, LuaTable? headerTbl) => HttpRequest(
        url, msg, headerTbl is { Length: 0 } ? headerTbl.Pairs().ToDictionary(pair => Text(pair.Key), pair => Text(pair.Value)) : null);

    public static string Signature(string key, string data) => RequestSignature.Sign(key, data);

    public static string StringEncrypt(string data) => Scramble.Encrypt(data);

    public static string? StringDecrypt(string? data)
    {
        if (data is null)
        {
            LogManager.LogError("StringDecrypt failed. data is null.");
            return null;
        }

        try
        {
            return Scramble.Decrypt(data);
        }
        catch (FormatException fault)
        {
            LogManager.LogError($"StringDecrypt failed. e:{fault.Message} data:{LogMask.Apply(data)}");
            return null;
        }
    }

    private static string Text(object? part) => part as string ?? throw new ArgumentException("A header's name and value must be texts.");
}
