using System.Text.RegularExpressions;
using ContentBuilder;

namespace Client.Tests.Framework;

/// <summary>Names that one side sends and another must know. They are read from the sources, since no single game sends them all.</summary>
public sealed partial class SeamTests
{
    /// <summary>Sent to the scripts, which have no use for it yet.</summary>
    private static readonly string[] HeardByNobodyYet =
    [
        "BloodPool/SyncBloodPool", "Buff/ClearBuff", "CreateCharacterSelectHero/", "Entity/MasterReviveSuccess", "GameMain/TouchUI",
        "Guide/StartGuideDetection", "Login/ClearPlatformLoginData", "Login/PlatformLoginResponse", "Login/PlatformLogoutResponse",
        "Mall/ServerZeusVerify", "Map/ResetMapID", "Map/UpdateCopyOrvexState", "PopPanel/", "SceneLoaded/", "SceneUnloaded/",
        "Setting/SetDeviceQuality", "Setting/SetPlayerCount", "ShowAutoBattleEffect/", "ShowAutoFindingPathEffect/",
        "Social/InitShieldGuids", "UpdateBatteryCapacity/", "UpdatePing/", "UpdateSortingOrder/", "UpdateTrackPlayerHP/",
        "UpdateTrackPlayerInfo/", "WorldBoss/InitWorldBossAttention",
    ];

    /// <summary>Decoded for the scripts alone.</summary>
    private const string ForScripts = "S2C_BroadcastChat";

    private static readonly Dictionary<string, string> Constants =
        typeof(NotiConst).GetFields().ToDictionary(field => field.Name, field => $"\"{field.GetValue(null)}\"");

    private static readonly string[] Scripts = ReadAll("content/scripts", "*.lua");
    private static readonly string[] Sources = [.. ReadAll("src/Client", "*.cs").Select(text => Constant().Replace(text, match => Constants[match.Groups[1].Value]))];

    private static readonly ILookup<string, string> Classes = Sources.SelectMany(text => Class().Matches(text), (text, name) => (text, name))
        .ToLookup(pair => pair.name.Groups[1].Value, pair => pair.text);

    [Fact]
    public void Every_notification_has_a_receiver()
    {
        var commands = Sources.SelectMany(text => Command().Matches(text)).ToDictionary(match => match.Groups["name"].Value, match => string.Concat(Classes[match.Groups["class"].Value]));
        string views = string.Concat(Sources.Where(text => text.Contains("RegisterNotification(this")));
        var listeners = Scripts.SelectMany(text => Listening().Matches(text)).Select(match => $"{match.Groups[1].Value}/{match.Groups[2].Value}").ToHashSet();

        var toCode = Sent(Sources, ".SendNotification(", kindAt: 2).Concat(Sent(Scripts, "Notifications.Send(", kindAt: 1))
            .Where(sent => !(commands.TryGetValue(sent.Name, out string? command) ? command.Contains($"\"{sent.Kind}\"") : views.Contains($"\"{sent.Name}\"")));
        var toScripts = Sent(Sources, ".SendNotificationToLua(", kindAt: 2).Where(sent => !listeners.Contains($"{sent.Name}/{sent.Kind}"));

        string[] unheard = [.. toCode.Concat(toScripts).Select(sent => $"{sent.Name}/{sent.Kind}").Distinct()];
        Assert.Empty(unheard.Except(HeardByNobodyYet));
        Assert.Empty(HeardByNobodyYet.Except(unheard));
    }

    [Fact]
    public void Every_registered_message_is_handled_and_the_other_way_round()
    {
        var proxies = Classes.Where(type => type.Any(text => text.Contains("RegisterProto(MessageCode."))).ToArray();
        Assert.NotEmpty(proxies);
        foreach (var proxy in proxies)
        {
            string text = string.Concat(proxy);
            Assert.Equal(Codes(Registered()).Where(code => code != ForScripts), Codes(Handled()));

            IEnumerable<string> Codes(Regex pattern) => pattern.Matches(text).Select(match => match.Groups[1].Value).Distinct().Order(StringComparer.Ordinal);
        }
    }

    // A kind that is chosen between several counts as each of them. What a variable names is not seen.
    private static IEnumerable<(string Name, string Kind)> Sent(string[] texts, string call, int kindAt)
    {
        foreach (string text in texts)
        {
            for (int at = text.IndexOf(call, StringComparison.Ordinal); at >= 0; at = text.IndexOf(call, at + 1, StringComparison.Ordinal))
            {
                string[] arguments = Arguments(text, at + call.Length);
                if (Literal().Match(arguments[0]) is { Success: true, Groups: [_, var name] })
                {
                    string[] kinds = arguments.Length > kindAt ? [.. Literal().Matches(arguments[kindAt]).Select(match => match.Groups[1].Value)] : [""];
                    foreach (string kind in kinds)
                    {
                        yield return (name.Value, kind);
                    }
                }
            }
        }
    }

    private static string[] Arguments(string text, int start)
    {
        List<string> arguments = [];
        for (int at = start, depth = 0; depth >= 0; at++)
        {
            depth += text[at] switch { '(' or '[' or '{' => 1, ')' or ']' or '}' => -1, _ => 0 };
            if (depth < 0 || (depth == 0 && text[at] == ','))
            {
                arguments.Add(text[start..at]);
                start = at + 1;
            }
        }

        return [.. arguments];
    }

    private static string[] ReadAll(string folder, string pattern) =>
        [.. Directory.GetFiles(Path.Combine(Repository.Root, folder), pattern, SearchOption.AllDirectories).Select(File.ReadAllText)];

    [GeneratedRegex(@"\bNotiConst\.(\w+)")]
    private static partial Regex Constant();

    [GeneratedRegex(@"\bclass (\w+)")]
    private static partial Regex Class();

    [GeneratedRegex("""\bCommand<(?<class>\w+)>\("(?<name>\w+)"\)|RegisterCommand\("(?<name>\w+)", typeof\((?<class>\w+)\)""")]
    private static partial Regex Command();

    [GeneratedRegex("""\bListen\(?\s*"(\w+)"(?:, "(\w+)")?""")]
    private static partial Regex Listening();

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Literal();

    [GeneratedRegex(@"RegisterProto\(MessageCode\.(\w+)")]
    private static partial Regex Registered();

    [GeneratedRegex(@"(?:(?:case|or|==) MessageCode\.|\bMessageCode\.(?=\w+ =>))(S2C_\w+)")]
    private static partial Regex Handled();
}
