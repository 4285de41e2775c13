/*
 * Checks where the player's choices are kept: a JSON file behind SettingsManager, and preferences
 * written by SettingManager and SettingCommand. Tests of the file change settings through the
 * shared Instance and then read them back with a new SettingsManager, which has to take them from
 * disk.
 */
using Engine.Content;
using Engine.Platform;

namespace Client.Tests.Framework;

public sealed class SettingsTests : IDisposable
{
    private readonly TestClient _client = new();

    private static string SettingsFile => Path.Combine(Folders.Persistent, "Settings");

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Without_a_file_the_built_in_default_becomes_the_file()
    {
        BuiltIn.Supply("Config/DefaultSetting", new TextAsset("""{ "Language": "", "VolumeMusic": 0.5, "NumScreenPlayer": 3 }"""));

        // Using the manager for the first time loads the default and writes the file, so this has
        // to come before the file is read. Fields that the default lacks appear there as false or
        // 0.
        Assert.True(SettingsManager.Instance.IsNumPlayerInScreen);
        Assert.Equal(
            """{"IsMusic":false,"IsSound":false,"VolumeMusic":0.5,"VolumeSound":0,"IsEffect":false,"NumScreenPlayer":3,"Language":""}""",
            File.ReadAllText(SettingsFile));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"Language\":\"Chi")]
    public void A_damaged_file_is_reported_reads_as_defaults_and_is_replaced_by_the_next_choice(string content)
    {
        Faults.Expect("Can't find Setting Config! Please Check it");
        File.WriteAllText(SettingsFile, content);
        // Even the language that is partly there in the cut-off text must not come through as
        // "Chi".
        Assert.Equal((null, false), (SettingsManager.Instance.Language, SettingsManager.Instance.IsMusic));

        SettingsManager.Instance.SaveLanguage("English");
        Assert.Equal("English", new SettingsManager().Language);
        // One report in all: the new manager above found a sound file, or it would have added a
        // second.
        Assert.Equal(["Can't find Setting Config! Please Check it"], _client.Host.Problems);
    }

    [Fact]
    public void A_failed_save_is_logged_and_leaves_the_old_file()
    {
        Faults.Expect("Access to the path '");
        File.WriteAllText(SettingsFile, """{"Language":"Chinese"}""");
        // A folder of this name makes it impossible to write a file there, so the save fails
        // before the old file is touched.
        Directory.CreateDirectory(SettingsFile + ".new");

        SettingsManager.Instance.SaveLanguage("English");
        Assert.Single(_client.Host.Problems);
        Assert.Equal("Chinese", new SettingsManager().Language);
    }

    [Fact]
    public void The_preferences_get_their_defaults_once()
    {
        new Node().AddComponent<SettingManager>();
        // Changes a value between the two starts. The 0 expected for MusicOn shows that the second
        // start doesn't put the default back.
        Preferences.SetInt("MusicOn", 0);
        new Node().AddComponent<SettingManager>();

        string[] keys = ["MusicOn", "SoundOn", "DeviceQuality", "ButtonStyle", "GameQuality"];
        Assert.Equal([0, 1, 3, 1, 0], keys.Select(key => Preferences.GetInt(key)));
    }

    [Fact]
    public void The_command_cuts_a_scripts_number_and_refuses_any_other_body()
    {
        _client.With(typeof(Client.Players.PlayerProxy), typeof(SettingCommand));
        // Numbers from scripts arrive as doubles, and the fraction is cut, not rounded: 15.7 gives
        // 15. The text "2" is refused, and its key must not be written at all.
        _client.Send("Setting", "SetPlayerCount", 15.7);
        _client.Send("Setting", "SetGameQuality", "2");

        Assert.Equal((15, false), (Preferences.GetInt("PlayerCount"), Preferences.Has("GameQuality")));
        Faults.AssertSingle("param is not double.");
    }
}
