/*
 * Reads the client's C# sources and the Lua scripts as plain text and checks with regular
 * expressions that what one side sends is known to the other. The texts are loaded once into
 * static fields, with NotiConst names already replaced by their quoted values, so that later
 * patterns need to look for string literals alone. One test collects the sent notifications
 * through Sent, Tellers, Calls and Arguments and compares them with commands, views and script
 * listeners. The other compares registered with handled message codes. The patterns depend on how
 * the sources are laid out.
 */
using System.Text.RegularExpressions;
using ContentBuilder;

namespace Client.Tests.Framework;

/// <summary>Names that one side sends and another must know. They are read from the sources, since no single game sends them all.</summary>
public sealed partial class SeamTests
{
    /// <summary>Sent to the scripts, which have no use for it yet.</summary>
    private static readonly string[] HeardByNobodyYet =
    [
        "BloodPool/SyncBloodPool", "Buff/AddBuff", "Buff/ClearBuff", "Buff/DeleteBuff", "CreateCharacterSelectHero/", "Entity/MasterReviveSuccess",
        "GameMain/TouchUI", "Guide/StartGuideDetection", "Login/ClearPlatformLoginData", "Login/PlatformLoginResponse", "Login/PlatformLogoutResponse",
        "Mall/ServerZeusVerify", "Map/ResetMapID", "Map/UpdateCopyOrvexState", "OtherEntityIsMoving/", "OtherEntityIsStopped/", "PopPanel/",
        "SceneLoaded/", "SceneUnloaded/",
        "Setting/SetDeviceQuality", "Setting/SetPlayerCount", "ShowAutoBattleEffect/", "ShowAutoFindingPathEffect/",
        "Social/InitShieldGuids", "UpdateBatteryCapacity/", "UpdatePing/", "UpdateSortingOrder/", "UpdateTrackPlayerHP/",
        "UpdateTrackPlayerInfo/", "WorldBoss/InitWorldBossAttention",
    ];

    /// <summary>Decoded for the scripts alone.</summary>
    private const string ForScripts = "S2C_BroadcastChat";

    /// <summary>
    /// Source text of an empty string literal, used for an argument that a call leaves out. Literal
    /// still matches it, so such a call counts with an empty kind, as in "UpdatePing/".
    /// </summary>
    private const string Nothing = "\"\"";

    /// <summary>
    /// Static fields are initialized in the order of the text, so this has to stay above Sources,
    /// which uses it, and Sources above Classes.
    /// </summary>
    private static readonly Dictionary<string, string> Constants =
        typeof(NotiConst).GetFields().ToDictionary(field => field.Name, field => $"\"{field.GetValue(null)}\"");

    private static readonly Source[] Scripts = ReadAll("content/scripts", "*.lua");
    private static readonly Source[] Sources =
        [.. ReadAll("src/Client", "*.cs").Select(source => source with { Text = Constant().Replace(source.Text, match => Constants[match.Groups[1].Value]) })];

    /// <summary>
    /// Maps a class name to the full text of each file that declares it. A partial class therefore
    /// has several texts, and classes in one file share theirs.
    /// </summary>
    private static readonly ILookup<string, string> Classes = Sources.SelectMany(source => Class().Matches(source.Text), (source, name) => (source.Text, name))
        .ToLookup(pair => pair.name.Groups[1].Value, pair => pair.Text);

    [Fact]
    public void Every_notification_has_a_receiver()
    {
        // Maps a notification to the joined source of the command class that handles it.
        // ToDictionary throws if a name is registered twice.
        var commands = Sources.SelectMany(source => Command().Matches(source.Text)).ToDictionary(match => match.Groups["name"].Value, match => string.Concat(Classes[match.Groups["class"].Value]));
        string views = string.Concat(Sources.Select(source => source.Text).Where(text => text.Contains("RegisterNotification(this")));
        // A listener that names no kind leaves the second group empty and is stored as "Name/",
        // the same key that a notification sent without a kind gets.
        var listeners = Scripts.SelectMany(script => Listening().Matches(script.Text)).Select(match => $"{match.Groups[1].Value}/{match.Groups[2].Value}").ToHashSet();

        // With a command, its source has to contain the quoted kind. Without one, it is enough
        // that some view's file contains the quoted name; the kind isn't checked. The kind is the
        // third argument in C# but the second in the scripts.
        var toCode = Sent(Sources, "SendNotification", kindAt: 2).Concat(Sent(Scripts, "Notifications.Send", kindAt: 1))
            .Where(sent => !(commands.TryGetValue(sent.Name, out string? command) ? command.Contains($"\"{sent.Kind}\"") : views.Contains($"\"{sent.Name}\"")));
        var toScripts = Sent(Sources, "SendNotificationToLua", kindAt: 2).Where(sent => !listeners.Contains($"{sent.Name}/{sent.Kind}"));

        var unheard = toCode.Concat(toScripts).ToLookup(sent => $"{sent.Name}/{sent.Kind}", sent => sent.Place);
        string[] lost = [.. unheard.Where(sent => !HeardByNobodyYet.Contains(sent.Key)).Select(sent => $"{sent.First()}: nobody hears \"{sent.Key}\"")];
        Assert.True(lost is [], string.Join('\n', lost));
        // Keeps the list of exceptions current: an entry that has gained a receiver, or is no
        // longer sent, fails here until it is removed.
        Assert.Empty(HeardByNobodyYet.Except(unheard.Select(sent => sent.Key)));
    }

    [Fact]
    public void Every_registered_message_is_handled_and_the_other_way_round()
    {
        var proxies = Classes.Where(type => type.Any(text => text.Contains("RegisterProto(MessageCode."))).ToArray();
        // Without this check the loop would pass with nothing to compare if the pattern stopped
        // matching.
        Assert.NotEmpty(proxies);
        foreach (var proxy in proxies)
        {
            string text = string.Concat(proxy);
            // Both lists are distinct and sorted, so one comparison finds a code registered
            // without a handler as well as one handled without registration.
            Assert.Equal(Codes(Registered()).Where(code => code != ForScripts), Codes(Handled()));

            IEnumerable<string> Codes(Regex pattern) => pattern.Matches(text).Select(match => match.Groups[1].Value).Distinct().Order(StringComparer.Ordinal);
        }
    }

    // What is chosen between several counts as each of them. What a local variable names is not seen.
    private static IEnumerable<(string Name, string Kind, string Place)> Sent(Source[] sources, string sender, int kindAt) =>
        from source in sources
        from call in Calls(source, sender)
        let kindOf = call.Arguments.ElementAtOrDefault(kindAt) ?? Nothing
        from teller in Tellers(source, call, sender, call.Arguments[0] + kindOf)
        from name in Literal().Matches(teller.Fill(call.Arguments[0]))
        from kind in Literal().Matches(teller.Fill(kindOf))
        select (name.Groups[1].Value, kind.Groups[1].Value, teller.Place);

    /// <summary>Where a method sends what its callers tell it, each of them, with what fills their words in for its parameters.</summary>
    private static IEnumerable<(string Place, Func<string, string> Fill)> Tellers(Source source, Call call, string sender, string used)
    {
        string before = source.Text[..call.At];
        // The last method declared before the call is taken as the one that contains it. A method
        // named like the sender itself is not followed to its callers.
        if (Method().Matches(before) is [.., var method] && method.Groups[1].Value is var name && name != sender)
        {
            // Cuts off a default value and takes the last lower-case word as the name: "string
            // kind = null" gives "kind".
            string[] parameters = [.. Arguments(source.Text, method.Index + method.Length).Select(parameter => Word().Matches(parameter.Split('=')[0]).LastOrDefault()?.Value ?? "")];
            // Callers matter only when a parameter takes part in the name or kind. Otherwise the
            // call speaks for itself and is returned unchanged at the end.
            if (Word().Matches(used).Any(word => parameters.Contains(word.Value)))
            {
                // The nearest class above the call is the owner. Callers are sought in files that
                // declare it or name it straight after a colon, as a derived class does. If
                // Tell(string kind) sends "Map" with kind, a call Tell("Open") fills in "Open" and
                // yields Map/Open. This goes one level up: a caller that passes on its own
                // parameter yields no literal.
                string owner = Class().Matches(before)[^1].Groups[1].Value;
                return
                    from relative in Sources.Where(other => Regex.IsMatch(other.Text, $@"\bclass {owner}\b|: {owner}\b"))
                    from told in Calls(relative, name)
                    select (told.Place, (Func<string, string>)(words => Word().Replace(words, word => Array.IndexOf(parameters, word.Value) switch
                    {
                        < 0 => word.Value,
                        var place => told.Arguments.ElementAtOrDefault(place) ?? Nothing,
                    })));
            }
        }

        return [(call.Place, words => words)];
    }

    /// <summary>
    /// The lookbehind skips void declarations of the method, and the bracket right after the name
    /// keeps SendNotification from matching SendNotificationToLua. The line number is the count of
    /// line breaks before the call plus one.
    /// </summary>
    private static IEnumerable<Call> Calls(Source source, string method) =>
        from call in Regex.Matches(source.Text, $@"(?<!void )\b{Regex.Escape(method)}\(")
        select new Call(call.Index, $"{source.Path}:{source.Text.AsSpan(0, call.Index).Count('\n') + 1}", Arguments(source.Text, call.Index + call.Length));

    /// <summary>
    /// Splits an argument list, starting just after its opening bracket. Commas count at depth 0
    /// only, and the closing bracket takes the depth to -1 and ends the loop: from "A", F(1, 2))
    /// come "A" and F(1, 2), with spaces kept. An empty list gives one empty string, so element 0
    /// exists in every result. Brackets inside string literals are counted like others.
    /// </summary>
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

    private static Source[] ReadAll(string folder, string pattern) =>
        [.. from file in Directory.GetFiles(Path.Combine(Repository.Root, folder), pattern, SearchOption.AllDirectories) select new Source(Path.GetRelativePath(Repository.Root, file), File.ReadAllText(file))];

    [GeneratedRegex(@"\bNotiConst\.(\w+)")]
    private static partial Regex Constant();

    [GeneratedRegex(@"\bclass (\w+)")]
    private static partial Regex Class();

    /// <summary>
    /// Relies on layout: the declaration must be indented by exactly four spaces and begin with an
    /// access modifier. The excluded "=" keeps out fields whose initializer contains a call.
    /// </summary>
    [GeneratedRegex(@"\n    (?:private|protected|internal|public)\b[^\n(=]* (\w+)\(")]
    private static partial Regex Method();

    /// <summary>
    /// Words that start with a small letter, which covers parameters and leaves out types and
    /// properties.
    /// </summary>
    [GeneratedRegex(@"\b[a-z]\w*\b")]
    private static partial Regex Word();

    /// <summary>
    /// The two ways to register a command use the same group names, so the reader needn't know
    /// which one matched.
    /// </summary>
    [GeneratedRegex("""\bCommand<(?<class>\w+)>\("(?<name>\w+)"\)|RegisterCommand\("(?<name>\w+)", typeof\((?<class>\w+)\)""")]
    private static partial Regex Command();

    /// <summary>
    /// The bracket is optional because Lua allows a call with a single string to go without it.
    /// </summary>
    [GeneratedRegex("""\bListen\(?\s*"(\w+)"(?:, "(\w+)")?""")]
    private static partial Regex Listening();

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Literal();

    [GeneratedRegex(@"RegisterProto\(MessageCode\.(\w+)")]
    private static partial Regex Registered();

    /// <summary>
    /// Accepts a code after case, or, or ==, and also one at the head of a switch expression's arm,
    /// where only the following arrow tells it from other uses.
    /// </summary>
    [GeneratedRegex(@"(?:(?:case|or|==) MessageCode\.|\bMessageCode\.(?=\w+ =>))(S2C_\w+)")]
    private static partial Regex Handled();

    private sealed record Source(string Path, string Text);

    private sealed record Call(int At, string Place, string[] Arguments);
}
