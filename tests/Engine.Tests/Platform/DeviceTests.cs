/*
 * Checks what the device layer keeps on disk and what it hands to the system. Each test works in a
 * temporary folder that is deleted afterwards, and a run of the program is played by creating and
 * disposing a HeadlessHost. Preferences are opened from a path there, before they are read or set.
 */
using Engine.Platform;

namespace Engine.Tests.Platform;

public sealed class DeviceTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    /// <summary>
    /// The folder "new" does not exist yet, so the first write has to create it.
    /// </summary>
    private string PreferenceFile => Path.Combine(_folder.FullName, "new", "preferences.json");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void Preferences_the_device_id_and_reminders_outlive_the_run()
    {
        string id;
        using (new HeadlessHost())
        {
            Preferences.Open(PreferenceFile);
            Preferences.SetInt("Level", int.MaxValue);
            Preferences.SetFloat("Volume", 0.1f);
            LocalNotifications.Current.Schedule(new(3, 1000, "Title", "Come back") { Background = Color.White });
            id = Device.Current.UniqueId;
        }

        // A second host stands for the next start; whatever is read now must have been stored by
        // the first.
        using var host = new HeadlessHost();
        Preferences.Open(PreferenceFile);

        Assert.Equal((int.MaxValue, 0.1f, 0), (Preferences.GetInt("Level"), Preferences.GetFloat("Volume"), Preferences.GetInt("Absent")));
        Assert.Equal(id, Device.Current.UniqueId);
        Assert.True(LocalNotifications.Current.Scheduled is [{ Notification: { Message: "Come back", Background.R: 1 } }]);
    }

    [Fact]
    public void Damaged_preferences_start_anew()
    {
        WholeFile.Write(PreferenceFile, "{\"Numbers\":");
        using var host = new HeadlessHost();

        Preferences.Open(PreferenceFile);

        Assert.Equal(7, Preferences.GetInt("Level", 7));
    }

    [Fact]
    public void Several_who_write_one_file_at_once_leave_it_whole()
    {
        Parallel.For(0, 400, i => WholeFile.Write(PreferenceFile, new string((char)('a' + (i % 8)), 1000 * (1 + (i % 8)))));

        string left = File.ReadAllText(PreferenceFile);
        // The letter fixes the length: all a is 1000 long, all h 8000. A mixed or cut text cannot
        // match its own first letter.
        Assert.Equal(new string(left[0], 1000 * (1 + left[0] - 'a')), left);
    }

    [Theory]
    [InlineData("https://example.org/a", true)]
    [InlineData("file:///bin/sh", false)]
    [InlineData("/bin/sh", false)]
    public void Only_web_addresses_reach_the_browser(string address, bool expected)
    {
        Faults.Expect("Only http and https addresses are opened");
        using var host = new HeadlessHost();
        bool opened = false;
        Device.Current.Browser = _ => opened = true;

        // The answer and the call of the browser must agree, so a refused address may not open
        // anything.
        Assert.Equal((expected, expected), (Device.Current.OpenUrl(address), opened));
    }
}
