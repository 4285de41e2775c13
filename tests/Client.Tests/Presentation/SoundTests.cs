/*
 * Drives the sound manager with "Sound" messages and checks the music source, the pooled sources
 * of interface sounds, the mixer and the log. Clips come from the bundles in _stores and load over
 * several frames: Send only makes the request, while Settle or running the host lets the load
 * finish. Many tests rest on that gap, because what happens between a request and its clip is what
 * they check. The constructor creates the managers and must finish before the static shortcuts
 * Sounds and Music can be used.
 */
using Client.Presentation;
using Client.Resources;
using Client.Tests.Resources;
using Engine.Audio;
using Engine.Content;
using Engine.Platform;
using Engine.Pooling;

namespace Client.Tests.Presentation;

public sealed class SoundTests : IDisposable
{
    // Two seconds of 8-bit samples, 100 a second, spelt so that every byte is a character of its own.
    private static readonly string Wav = "RIFF\0\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0d\0\0\0d\0\0\0\x01\0\x08\0data\x7f\x7f\0\0" + new string('x', 200);

    /// <summary>
    /// Words.txt lies where music is looked for but is no audio, so its request finds a file and
    /// still gets no clip. Wild/Lost and UI_GoldDropped have no file here at all.
    /// </summary>
    private readonly Stores _stores = new(
        ("bundles/BGM/Town/Day.wav", Wav), ("bundles/BGM/Wild/Night.wav", Wav), ("bundles/BGM/Wild/Words.txt", ""), ("bundles/Sound/Sound2/UI_OpenBag.wav", Wav));

    /// <summary>
    /// The managers come first, because Sounds finds nothing until SoundManager exists. Then it
    /// gets the template for its interface sources, and one frame passes before the test begins.
    /// </summary>
    public SoundTests()
    {
        Client.WithTimers().With(typeof(SettingManager), typeof(SoundManager), typeof(SoundCommand), typeof(ObjectPoolManager), typeof(ObjectPoolCommand));
        Sounds.UiAudioSourcePrefab = new ContentFolder(("UI_AudioSource.template", "SoundSource:")).Load<Template>("UI_AudioSource.template");
        LogManager.IsDebug = true;
        Client.Host.Step();
    }

    /// <summary>
    /// Each row holds a message type, its body and the line it must log. A music id has exactly two
    /// parts around one slash, so both "Day" and "BGM/Town/Day" are refused. An interface sound
    /// needs an array of name and seconds, so a bare name or an array of one fails alike.
    /// </summary>
    public static TheoryData<string, object?, string> BadRequests => new()
    {
        { "PlayBGM", 7, "bgmName is null or empty." },
        { "PlayBGM", "Day", "bgmArgs.Length != 2. bgmID:Day" },
        { "PlayBGM", "BGM/Town/Day", "bgmArgs.Length != 2. bgmID:BGM/Town/Day" },
        { "PlayBGM", "Wild/Lost", "Load audio clip failed. category:BGM; group:Wild; name:Lost;" },
        { "PlayBGM", "Wild/Words", "Load audio clip failed. audioClip is null. category:BGM; group:Wild; name:Words;" },
        { "PlayUISound", "UI_OpenBag", "PlayUISound failed. args is null." },
        { "PlayUISound", new object[] { "UI_OpenBag" }, "PlayUISound failed. args is null." },
        { "MusicOn", 0.0, "param is not bool." },
        { "SoundVolume", "0", "param is not double." },
        { "Louder", null, "Invalid CommandType: Louder" },
    };

    private static SoundManager Sounds => ManagerUtil.SoundManager!;

    private static SoundSource Music => Sounds.GetComponent<SoundSource>()!;

    /// <summary>
    /// Searches the scenes anew at each use and leaves out the music's own source. A source that
    /// has gone back to its pool is no longer found.
    /// </summary>
    private static List<SoundSource> InterfaceSources => Scenes.FindAll<SoundSource>().FindAll(source => source != Music);

    private TestClient Client => _stores.Client;

    public void Dispose() => _stores.Dispose();

    [Fact]
    public void Music_plays_on_until_the_next_is_loaded_and_is_never_restarted()
    {
        PlayMusic("Town/Day");
        // No frame runs from here until the comparison below, so any change in the remaining time
        // would mean that the clip was restarted or moved.
        float remaining = Music.Remaining;
        Send("PlayBGM", "Town/Day");
        Send("StopBGM");
        Client.AssertLogged("The audio is already playing now. bgmName:Day");

        Send("PlayBGM", "Wild/Night");
        Assert.Equal(("Day", remaining), (Music.Clip!.Name, Music.Remaining));
        // Ten seconds are far longer than the two-second clip, so music that still plays at the
        // end must be looping.
        Client.Host.Run(10);
        Assert.Equal(("Night", true), (Music.Clip.Name, Music.IsPlaying));

        // With canPlay false even the music that is playing now is stopped and its clip let go.
        Sounds.PlayBGM("Wild", "Night", canPlay: false);
        Assert.Equal((null, false), (Music.Clip, Music.IsPlaying));
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void Music_that_is_wanted_again_before_the_next_is_loaded_plays_on()
    {
        PlayMusic("Town/Day");
        // Plays part of the clip, so that a restart would show as a larger remaining time.
        Client.Host.Run(0.5f);
        float remaining = Music.Remaining;

        Send("PlayBGM", "Wild/Night");
        // Asked for while Night is still loading. When Night arrives in Settle, it must not
        // displace Day.
        Send("PlayBGM", "Town/Day");
        Assert.Equal(remaining, Music.Remaining);

        _stores.Settle();
        Assert.Equal("Day", Music.Clip!.Name);
    }

    [Fact]
    public void Replaced_music_stays_cached_for_a_minute_and_the_sweep_runs_only_meanwhile()
    {
        PlayMusic("Town/Day");
        PlayMusic("Wild/Night");
        Client.Host.Run(55);

        // Day was replaced 55 seconds ago and is still cached, so it plays at once without a frame
        // for loading. Night is replaced here, and its minute starts now.
        Send("PlayBGM", "Town/Day");
        Assert.Equal(("Day", true), (Music.Clip!.Name, Music.IsPlaying));
        Client.Host.Run(59.5f);
        Assert.NotNull(Sounds.Get("Night"));
        // This brings the wait to 61.2 seconds, a little over the minute, so that the periodic
        // sweep has come round. Day is playing and must survive it.
        Client.Host.Run(1.7f);
        Assert.Equal((null, Music.Clip), (Sounds.Get("Night"), Sounds.Get("Day")));
        Assert.Equal(["AddTimer", "RemoveTimer"], TimerRequests());

        // Stopping the music replaces Day with nothing, which starts its minute and needs the
        // timer a second time.
        Sounds.PlayBGM("Wild", "Night", canPlay: false);
        Client.Host.Run(61.2f);
        Assert.Null(Sounds.Get("Day"));
        Assert.Equal(["AddTimer", "RemoveTimer", "AddTimer", "RemoveTimer"], TimerRequests());
        Assert.Empty(Client.Host.Problems);

        IEnumerable<string?> TimerRequests() => Client.Notifications.Where(sent => sent.Name == "Timer").Select(sent => sent.Type);
    }

    [Fact]
    public void A_scenes_music_that_comes_while_music_is_off_starts_when_it_is_switched_on()
    {
        Send("MusicOn", false);
        new Node().Add(new PlayBGM { bgmName = "Town/Day" });
        _stores.Settle();
        // The clip is in place but silent. The default of 1 given to GetInt shows that the 0 was
        // really stored.
        Assert.Equal(("Day", false, 0), (Music.Clip!.Name, Music.IsPlaying, Preferences.GetInt("MusicOn", 1)));

        Send("MusicOn", true);

        // The full two seconds remain, so the music starts from its beginning.
        Assert.Equal(2, Music.Remaining);
    }

    [Fact]
    public void Muting_silences_music_mixer_and_rain_but_no_button_and_keeps_the_players_settings()
    {
        var rain = new Rain();
        Send("MusicVolume", 0.5);
        Send("SoundVolume", 0.25);
        // The rain joins after the volumes were set and begins at 1, so the 0.25 heard later shows
        // that it was brought into line.
        Sounds.RainController = rain;

        Send("SoundMute");
        Send("OpenBagSound");
        Assert.Equal((0, 0, 0), (Music.Volume, Mixer.MasterVolume, rain.Heard));
        // The button's source keeps its own volume of 0.25 while the mixer stands at 0.
        Assert.Equal(0.25f, Assert.Single(InterfaceSources).Volume);

        Send("SoundResume");
        Assert.Equal((0.5f, 0.25f, 0.25f), (Music.Volume, Mixer.MasterVolume, rain.Heard));

        // Switching sound off outranks resuming: SoundResume must not bring it back. The volume
        // set meanwhile is kept and takes effect once sound is on.
        Send("SoundOn", false);
        Send("SoundVolume", 0.75);
        Send("SoundResume");
        Assert.Equal((0, 0), (Mixer.MasterVolume, rain.Heard));
        Send("SoundOn", true);
        Assert.Equal((0.75f, 0.75f), (Mixer.MasterVolume, rain.Heard));
    }

    [Fact]
    public void The_first_run_takes_the_settings_of_the_last()
    {
        Send("MusicOn", false);
        Send("MusicVolume", 0.5);
        Send("SoundVolume", 0.25);
        // Moves the mixer away from the stored value, so that the 0.25 below can only come from
        // the new manager.
        Mixer.MasterVolume = 1;

        var next = new Node().AddComponent<SoundManager>();
        Client.Host.Step();

        Assert.True(next.GetComponent<SoundSource>() is { Enabled: false, Volume: 0.5f });
        Assert.Equal(0.25f, Mixer.MasterVolume);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_interface_sound_is_loaded_once_and_then_each_request_has_a_source_for_its_time(bool soundOn)
    {
        Send("SoundOn", soundOn);
        Send("OpenBagSound");
        Send("OpenBagSound");
        Client.AssertLogged("The sound is loading now. soundName:UI_OpenBag");
        // Both requests are counted as waiting, but only the first has taken a source.
        Assert.Equal((2, 1), (Sounds.GetSoundLoading("UI_OpenBag"), InterfaceSources.Count));
        Assert.True(Client.Host.RunUntil(() => Sounds.GetSoundLoading("UI_OpenBag") == 0));

        Send("PlayUISound", new object[] { "UI_OpenBag", 1.5 });
        // Holds on to the two sources, because the search no longer finds them once they are back
        // in the pool. With sound off they are taken all the same, but do not play.
        var sources = InterfaceSources;
        Assert.Equal([soundOn, soundOn], sources.Select(source => source.IsPlaying));
        // After 1.2 seconds one source is done, and the one asked for 1.5 seconds is still out.
        // Another half second, 1.7 in all, ends that too.
        Client.Host.Run(1.2f);
        Assert.Single(InterfaceSources);
        Client.Host.Run(0.5f);

        Assert.All(sources, source => Assert.Equal((null, false), (source.Clip, Pools.Find("AudioSource")!.IsActive(source.Node))));
        Assert.Empty(Client.Host.Problems);
    }

    [Fact]
    public void A_missing_interface_sound_gives_its_source_back_and_is_not_asked_for_again()
    {
        Send("GoldDropSound");
        _stores.Settle();
        // The load has already failed, yet the name still counts as loading. That is why this
        // request only logs and takes no source.
        Send("GoldDropSound");

        Client.AssertLogged("The sound is loading now. soundName:UI_GoldDropped");
        Assert.Empty(InterfaceSources);
    }

    [Fact]
    public void A_sound_whose_pool_ends_while_it_loads_is_cached_for_the_next_request()
    {
        Send("OpenBagSound");
        Scenes.Offer("Next", () => []);
        // Changing scenes ends the pool and the waiting source with it, so the clip arrives in
        // Settle with nothing to play it. It is cached even so, and the request below plays
        // without another wait.
        Scenes.Load("Next");
        _stores.Settle();
        Client.AssertLogged("PlayUISound failed. audioSource is null.");

        Send("OpenBagSound");

        Assert.True(Assert.Single(InterfaceSources).IsPlaying);
    }

    [Theory]
    [MemberData(nameof(BadRequests))]
    public void A_bad_request_is_logged_and_changes_nothing(string type, object? body, string logged)
    {
        // Music is playing before the bad request, so that any disturbance of it would show.
        PlayMusic("Town/Day");

        Send(type, body);
        _stores.Settle();

        Client.AssertLogged(logged);
        Assert.Equal(("Day", true, 1), (Music.Clip!.Name, Music.IsPlaying, Mixer.MasterVolume));
        Assert.Empty(InterfaceSources);
    }

    private void Send(string type, object? body = null) => Client.Send("Sound", type, body);

    /// <summary>
    /// Returns only when the load has settled, unlike a bare Send, so the clip is in place for the
    /// next line.
    /// </summary>
    private void PlayMusic(string id)
    {
        Send("PlayBGM", id);
        _stores.Settle();
    }

    /// <summary>
    /// Keeps volume and muting apart, so that a volume set while muted is heard after resuming:
    /// SetVolume(0.75f) leaves Heard at 0 until SoundResume makes it 0.75.
    /// </summary>
    private sealed class Rain : IRainAudio
    {
        private float _volume = 1;
        private bool _muted;

        public float Heard => _muted ? 0 : _volume;

        public void SetVolume(float volume) => _volume = volume;

        public void SoundMute() => _muted = true;

        public void SoundResume() => _muted = false;
    }
}
