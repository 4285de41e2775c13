/*
 * Checks how SDKCommand and SDKManager translate between the game and the native side of a
 * channel. A test picks the channel with AppConst.Platform and sends "SDK" notifications;
 * RecordingActivity collects the native calls that follow. Replies from the native side enter
 * through Answer, and what goes on to Lua is read from _client.ToLua or Heard. The constructor
 * registers the activity and the Android platform before it adds the manager, and loads the
 * repository's English texts for the tips.
 */
using Client.Platform;
using Client.Resources;
using ContentBuilder;
using Engine.Content;
using Engine.Platform;

namespace Client.Tests.Platform;

public sealed class ChannelBridgeTests : IDisposable
{
    /// <summary>
    /// Tests put a word such as login in front, which becomes field 0. The account is then field 1
    /// and the GUID 77 field 3, and f9 to f14 carry their own index, so an expected call shows
    /// which field went where.
    /// </summary>
    private const string Role = "#account#Mei#77#s1#River#45#3#1999#f9#f10#f11#2#f13#f14";
    /// <summary>
    /// The GUID is text here but a number in Extra. It is odd and above 2^53, so a trip through a
    /// double would change its last digit.
    /// </summary>
    private const string Order = """{"serial":"o1","serverID":9,"playerGUID":"10133099161583617","zeusPosition":2,"zeusAmount":4.18}""";
    private const string Extra = """{"sid":9,"zeusId":2,"characterGuid":10133099161583617,"zeusOrder":"o1"}""";

    private const string Login = """
        {"uid":"u","session":"s3cret","openId":"u","userName":"n","authToken":"s3cret","playerId":"u","ts":"t","playerLevel":45,
        "authSign":"s3cret","ssoid":"u","token":"s3cret","openid":"u","platform":1,"payToken":"p","accessToken":"s3cret","pfKey":"k",
        "userID":"u","channelType":"7"}
        """;

    private readonly TestClient _client = new();
    private readonly RecordingActivity _activity = new();

    public ChannelBridgeTests()
    {
        Services.Set<IAndroidSystem>(_activity);
        Device.Current.Platform = PlatformKind.Android;
        // Debug logging is on so that the checks for s3cret also cover the lines written in debug
        // mode.
        LogManager.IsDebug = AppConst.DEBUG_MODE = true;
        AppConst.CurLanguage = "English";
        string texts = File.ReadAllText(Path.Combine(Repository.Content, "locales/en_US.json"));
        MetaDataManager.Instance.SetLocale("en_US", Json.Read<Dictionary<string, string?>>(texts)!);
        _client.With(typeof(SDKCommand), typeof(SDKManager));
    }

    /// <summary>
    /// TrimEnd removes the space left by a null or empty body, so such a message shows as its bare
    /// type.
    /// </summary>
    private IEnumerable<string> Heard => _client.ToLua.Select(sent => $"{sent.Type} {sent.Body}".TrimEnd());

    public void Dispose() => _client.Dispose();

    /// <summary>
    /// The amount 4.18 reaches the channels as 4, 4.18, 418 or 40, depending on the form each one
    /// takes. Empty places in a record or call stand for values that are null or empty.
    /// </summary>
    [Theory]
    [InlineData("xiaomi", "u,,,,s3cret,", "onPlayerZeus(o1,4,EXTRA,0,0,10133099161583617,,0,,9)")]
    [InlineData("huawei", "u,t,,45,s3cret,", "onPlayerZeus(o1,,,4.18,EXTRA,)")]
    [InlineData("oppo", "u,,,,s3cret,", "onPlayerZeus(o1,,,418,EXTRA,)")]
    [InlineData("yyb", "u,p,1,,s3cret,k", "onPlayerZeus(9,40,EXTRA)")]
    [InlineData("quick7r", "u,,7,n,s3cret,", "onPlayerZeus(9,,,10133099161583617,0,0,0,,o1,,0,4.18,,EXTRA)")]
    public void A_channel_reads_its_login_and_takes_an_order_in_its_own_form(string platform, string record, string call)
    {
        AppConst.Platform = platform;
        // This order comes before the login and must not reach the activity; the single expected
        // call belongs to the second one.
        _client.Send("SDK", "RequestPlatformZeus", Order);
        // The code is sent as text here and as a number in other tests, so both forms have to be
        // read.
        Answer("OnPlatformLogin", "0", Login);
        _client.Send("SDK", "RequestPlatformZeus", Order);

        Assert.Equal(record, string.Join(',', Json.Read<OrderedDictionary<string, string>>((string)_client.ToLua[0].Body!)!.Values));
        Assert.Equal([call.Replace("EXTRA", Extra)], _activity.Calls);
        Assert.DoesNotContain(_client.Log, line => line.Contains("s3cret"));
    }

    [Theory]
    [InlineData("200", "onPlayerZeus(n1,Jade,Ten pieces,600,x,u,key)")]
    [InlineData("500", "")]
    public void Vivo_pays_only_for_an_order_that_its_server_has_created(string code, string call)
    {
        AppConst.Platform = "vivo";
        Answer("OnPlatformLogin", 0, Login);

        // The body is two JSON texts joined by a bar: the order, then the server's reply. Only
        // respCode differs between the cases, and 500 must lead to no native call.
        _client.Send("SDK", "RequestPlatformZeus", $$"""
            {"orderTitle":"Jade","orderDesc":"Ten pieces","extInfo":"x"}|{"respCode":"{{code}}","accessKey":"key","orderNumber":"n1","orderAmount":"600"}
            """);

        Assert.Equal(call, string.Concat(_activity.Calls));
    }

    [Theory]
    [InlineData("uc", "levelUp", "submitRoleData(s1,River,77,Mei,45,1)")]
    [InlineData("vivo", "login", "submitRoleData(s1,River,77,Mei,45)")]
    [InlineData("vivo", "levelUp", "")]
    [InlineData("huawei", "create", "submitRoleData(River,Mei,45,f10)")]
    [InlineData("quick", "create", "submitRoleData(s1,River,Mei,77,f11,3,45,f10,1999,f13,Female,f9,0,f14,2,FengYu,None,0)")]
    [InlineData("oppo", "login", "")]
    [InlineData("", "login", "")]
    public void Role_data_reaches_the_channels_that_want_it(string platform, string word, string call)
    {
        AppConst.Platform = platform;

        _client.Send("SDK", "SetUserInfo", word + Role);

        Assert.Equal(call, string.Concat(_activity.Calls));
        // The crash report's user joins fields 1 and 3, and is set at login even for oppo and the
        // empty platform, which get no native call.
        Assert.Equal(word == "login" ? "account#77" : "", CrashReports.Current.UserId);
    }

    /// <summary>
    /// Calls and answers complement each other: xiaomi has a native exit but no logout, so its
    /// logout is answered to Lua directly, while yyb is the other way round. Of these channels only
    /// yyb receives the 2 that follows the bar. An empty platform gets neither a call nor an
    /// answer.
    /// </summary>
    [Theory]
    [InlineData("local", "", "PlatformLogoutResponse,EscapeGame True")]
    [InlineData("", "", "")]
    [InlineData("xiaomi", "onPlayerLogin()onPlayerExit()", "PlatformLogoutResponse")]
    [InlineData("yyb", "onPlayerLogin(2)onPlayerLogout()", "EscapeGame True")]
    [InlineData("iquickzo", "onPlayerLogin()onPlayerLogout()", "EscapeGame True")]
    [InlineData("iosquickgame", "", "EscapeGame True")]
    public void What_a_channel_cannot_do_is_answered_at_once(string platform, string calls, string heard)
    {
        AppConst.Platform = platform;

        _client.Send("SDK", "RequestPlatformLogin", platform + "|2");
        _client.Send("SDK", "RequestPlatformLogout", true);
        _client.Send("SDK", "RequestPlatformExit");

        Assert.Equal((calls, heard), (string.Concat(_activity.Calls), string.Join(',', Heard)));
    }

    [Fact]
    public void What_failed_and_what_was_paid_is_said_in_the_players_language()
    {
        AppConst.Platform = "xiaomi";

        Answer("OnPlatformLogin", -1, "");
        Answer("OnPlatformSwitchAccount", PlatformPromptCode.ON_SWITCH_ACCOUNT_FAILED, "");
        Answer("OnPlatformZeus", PlatformPromptCode.ZEUS_SUCCESS, "");

        // Comparing the type and the first three words leaves the rest of each text free to
        // change, but a tip with fewer words would throw here.
        Assert.Equal(["Tip Logging in has", "Tip Changing the account", "Tip Your payment has"], Heard.Select(tip => string.Join(' ', tip.Split(' ')[..4])));
    }

    [Fact]
    public void An_unwanted_logout_answer_is_swallowed_once()
    {
        AppConst.Platform = "uc";
        // False marks the logout as one whose answer the game does not want; the theory above
        // sends true.
        _client.Send("SDK", "RequestPlatformLogout", false);

        // The failure must not use up the swallowing: the first success after it is still dropped,
        // and the second gets through.
        Answer("OnPlatformLogout", PlatformPromptCode.ON_LOGOUT_FAILED, "");
        Answer("OnPlatformLogout", 0, "");
        Assert.Empty(Heard);
        Answer("OnPlatformLogout", 0, "");

        Assert.Equal(["PlatformLogoutResponse"], Heard);
    }

    [Fact]
    public void A_cancelled_switch_keeps_the_account_and_an_unreadable_login_leaves_none()
    {
        AppConst.Platform = "iquickzo";
        // This channel nests its data: the outer userData is a JSON text with a userData of its
        // own. The last login below sends the record without that inner layer, so it cannot be
        // read.
        Answer("OnPlatformLogin", 0, Json.Write(new { userData = Login }));
        Answer("OnPlatformSwitchAccount", PlatformPromptCode.ON_SWITCH_ACCOUNT_CANCELED, "");
        Answer("OnPlatformLogin", 0, Login);

        // Cancelling sends the login record of the current account to Lua once more, unchanged.
        Assert.Equal(_client.ToLua[0].Body, _client.ToLua[1].Body);
        Assert.Equal("PlatformLoginResponse", Heard.Last());
        _client.AssertLogged("userDataStr is null");
        Assert.DoesNotContain(_client.Log, line => line.Contains("s3cret"));
    }

    /// <summary>
    /// The cases are a wrong root type, a code that is no number, a repeated key, broken JSON
    /// holding a secret, and a method that outside callers may not reach. The broken JSON must not
    /// be quoted in the log.
    /// </summary>
    [Theory]
    [InlineData("OnPlatformExit", "[1]")]
    [InlineData("OnPlatformExit", """{"promptCode":"zero","userData":""}""")]
    [InlineData("OnPlatformExit", """{"promptCode":0,"promptCode":-52,"userData":""}""")]
    [InlineData("OnPlatformLogin", """{"promptCode":no,"userData":"s3cret"}""")]
    [InlineData("SetUserInfo", "login" + Role)]
    public void A_malformed_answer_or_a_call_of_a_request_is_logged_and_dropped(string method, string text)
    {
        // The list serves the whole theory; a single case meets one of these messages.
        Faults.Expect(
            "No node \"SDKManager\" accepts a call of \"SetUserInfo\".", "SDKManager.OnPlatformExit failed",
            "SDKManager.OnPlatformLogin failed");
        OutsideCalls.Send("SDKManager", method, text);
        _client.Host.Step();

        Assert.Equal(LogChannel.Error, _client.Host.Logged.Last().Channel);
        Assert.Empty(Heard);
        // Had the SetUserInfo case been carried out, the user would now be account#77.
        Assert.Empty(CrashReports.Current.UserId);
        Assert.DoesNotContain(_client.Log, line => line.Contains("s3cret"));
    }

    [Fact]
    public void The_desktops_stand_in_lets_the_game_ask_before_it_ends()
    {
        Services.Set<IAndroidSystem>(new DesktopActivity());
        AppConst.Platform = "uc";

        _client.Send("SDK", "RequestPlatformExit");
        _client.Host.Step();

        Assert.Equal(["EscapeGame True"], Heard);
    }

    [Fact]
    public void The_devices_ids_are_read_but_not_logged_and_the_battery_is_reported_every_five_minutes()
    {
        // A level of -1 has to be reported as 0. At one second a frame, 302 seconds pass the
        // five-minute mark once, hence the single report.
        Device.Current.Battery = -1;
        _client.WithTimers().With(typeof(DeviceInfoManager));
        _client.Host.Run(302, frame: 1);

        var device = ManagerUtil.DeviceInfoManager!.DeviceInfo!;
        Assert.Equal(("id of getDeviceId", "id of getString", "id of getMacAddress"), (device.IMEI, device.uuid, device.deviceMac));
        Assert.DoesNotContain(_client.Log, line => line.Contains("id of") || line.Contains(device.deviceId));
        Assert.Equal(0f, Assert.Single(_client.ToLua, sent => sent.Name == "UpdateBatteryCapacity").Body);
    }

    [Fact]
    public void Ids_that_cannot_be_read_are_reported_and_stay_empty()
    {
        Faults.Expect("no permission");
        _activity.Refuses = true;
        _client.WithTimers().With(typeof(DeviceInfoManager));
        _client.Host.Step();

        var device = ManagerUtil.DeviceInfoManager!.DeviceInfo!;
        Assert.Equal("", device.IMEI + device.uuid + device.deviceMac);
        // Three problems for three ids show that one refusal does not keep the next id from being
        // tried.
        Assert.Equal(3, _client.Host.Problems.Count(problem => problem.Contains("no permission")));
    }

    /// <summary>
    /// The parameter names become the JSON keys, so renaming them changes the message. The step
    /// gives the call a frame to arrive.
    /// </summary>
    private void Answer(string method, object promptCode, string userData)
    {
        OutsideCalls.Send("SDKManager", method, Json.Write(new { promptCode, userData }));
        _client.Host.Step();
    }

    /// <summary>
    /// One object plays the system, the activity, the classes and the instances by returning
    /// itself, so calls made through different handles land in one list in order.
    /// </summary>
    private sealed class RecordingActivity : IAndroidSystem, IAndroidObject
    {
        public List<string> Calls { get; } = [];

        public bool Refuses { get; set; }

        public IAndroidObject CurrentActivity() => this;

        public IAndroidObject FindClass(string name) => this;

        public IAndroidObject NewObject(string className) => this;

        public void Call(string method, params object?[] arguments) => Calls.Add($"{method}({string.Join(',', arguments)})");

        /// <summary>
        /// Gives itself when T is an interface it implements, otherwise a text such as "id of
        /// getString". T = int would fail in the cast. Refuses affects this overload alone; the one
        /// without a result still records.
        /// </summary>
        public T? Call<T>(string method, params object?[] arguments) =>
            Refuses ? throw new InvalidOperationException("no permission") : this is T self ? self : (T)(object)$"id of {method}";

        public void Dispose()
        {
        }
    }
}
