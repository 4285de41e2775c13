/*
 * Checks the mixer, the sound sources and the decoders, mostly with constant tones made in code.
 * The constructor sets up a mixer with two buses and a playlist, and Group adds sound groups below
 * it, which tests then play by name through Mixer. Without a SoundOutput service, sources keep
 * time by the host's clock and the tests read state and Loudness. Tests that register an output
 * call Fill and examine the samples themselves, X and Y of a frame being left and right.
 */
using Engine.Audio;
using Engine.Content;

namespace Engine.Tests.Audio;

public sealed class AudioTests : IDisposable
{
    /// <summary>
    /// Samples a second, kept low so that the tones stay small.
    /// </summary>
    private const int Rate = 1000;

    private readonly HeadlessHost _host = new();
    private readonly Node _root = new("Mixer");

    public AudioTests() => _root.Add(new MixerRoot
    {
        Buses = [new SoundBus { Name = "Blows" }, new SoundBus { Name = "Voices" }],
        Playlists = [new Playlist { Name = "Town", Clips = [Tone("first", 4), Tone("second", 4)] }],
    });

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Without_a_device_a_source_runs_on_the_clock_and_enabling_restarts_it()
    {
        // Sound must go on while game time is frozen.
        Time.Scale = 0;
        var source = new Node().Add(new SoundSource { Clip = Tone("bell", 1) });
        _host.Run(0.8f);
        source.Enabled = false;
        Assert.False(source.IsPlaying);

        source.Enabled = true;
        // The bell lasts one second. 0.8 + 0.9 would be beyond its end if enabling resumed it, so
        // still playing means that it began again; 0.2 more ends it.
        _host.Run(0.9f);
        Assert.True(source.IsPlaying);
        _host.Run(0.2f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Volumes_multiply_and_mute_and_solo_silence_without_stopping()
    {
        var (blow, voice) = (Group("Blow", "Blows"), Group("Voice", "Voices"));
        (Mixer.MasterVolume, Mixer.FindBus("Blows")!.Volume, blow.Controls.Volume) = (0.5f, 0.5f, 0.5f);
        var heard = Mixer.Play("Blow", new() { Volume = 0.5f }).Variation!;
        // Four halves multiply, those of the master, the bus, the group and the call: 0.5 to the
        // fourth is 0.0625.
        Assert.Equal(0.0625f, heard.Loudness);

        // Blow is silenced by its own mute or by a solo on another group or bus. Each switch is
        // undone before the next, so that each is tested alone.
        foreach (var silence in new Action<bool>[] { on => blow.Controls.Muted = on, on => voice.Controls.Soloed = on, on => Mixer.FindBus("Voices")!.Soloed = on })
        {
            silence(true);
            Assert.Equal((0, true), (heard.Loudness, heard.IsPlaying));
            silence(false);
        }

        Assert.Equal(0, Mixer.BusVolume("Unknown"));
        Assert.False(Mixer.Play("Unknown").Played);
    }

    [Fact]
    public void Delays_pauses_and_fades_take_their_time()
    {
        var group = Group("Blow", "Blows");
        var result = Mixer.Play("Blow", new() { Delay = 0.5f });
        Assert.Equal((false, true, false), (result.Played, result.Scheduled, group.IsPlaying));
        _host.Run(0.5f);

        Mixer.FindBus("Blows")!.Paused = true;
        // Ten seconds would outlast the 2 second clip if the pause didn't hold its place.
        _host.Run(10);
        Mixer.FindBus("Blows")!.Paused = false;
        group.FadeOutAll(1);
        _host.Run(0.5f);
        Assert.Equal(0.5f, result.Variation!.Loudness, 0.001f);
        _host.Run(0.5f);

        Assert.False(group.IsPlaying);
        // The fade belongs to what was playing and must not leave the group quiet for the next
        // sound.
        Assert.Equal(1, Mixer.Play("Blow").Variation!.Loudness);
    }

    [Fact]
    public void A_group_never_plays_the_same_clip_twice_running_unless_asked_to()
    {
        Group("Blow", "");
        var names = Enumerable.Range(0, 20).Select(_ =>
        {
            // Three seconds let the 2 second clip end, so the plays follow each other and don't
            // overlap.
            _host.Run(3);
            return Mixer.Play("Blow").Variation!.Name;
        }).ToList();

        Assert.DoesNotContain(names.Zip(names.Skip(1)), pair => pair.First == pair.Second);
        // Naming a variation overrides the rule, even for the clip played last.
        Assert.Equal(names[^1], Mixer.Play("Blow", new() { Variation = names[^1] }).Variation!.Name);
    }

    [Fact]
    public void A_playlist_fades_from_piece_to_piece_and_can_be_paused()
    {
        new Node("Music").Add(new PlaylistController());
        var controller = Mixer.FindController(Mixer.OnlyController)!;
        List<string> states = [];
        controller.ChangePlaylist("Town");
        // Looks at 2.5, 3.5 and 4.5 seconds. The pieces last 4, so at 3.5 the change must have
        // begun before the first one ends, with Source already on the second.
        foreach (float seconds in new[] { 2.5f, 1, 1 })
        {
            _host.Run(seconds);
            states.Add($"{controller.State} {controller.Source.Clip!.Name}");
        }

        controller.Controls.Paused = true;
        // Longer than any piece, so a playlist that ran on would have moved from "second".
        _host.Run(20);

        Assert.Equal(["Playing first", "Crossfading second", "Playing second"], states);
        Assert.Equal((PlaylistState.Paused, "second"), (controller.State, controller.Source.Clip!.Name));
    }

    [Fact]
    public void The_output_loops_without_a_gap_at_the_devices_rate()
    {
        // The device runs at twice the clip's rate, so each second frame lies between two samples.
        var output = Services.Set(new SoundOutput(2 * Rate));
        new Node().Add(new SoundSource { Clip = AudioClip.FromSamples([0.2f, 0.4f, 0.6f], Rate, 1), Loop = true, Volume = 0.5f });
        var frames = new Vector2[9];

        output.Fill(frames);

        // At half volume the samples give 10, 20 and 30 with midpoints 15 and 25. The 20 after 30
        // is the midpoint between the last sample and the first, which shows that the loop closes
        // without silence.
        Assert.Equal([10, 15, 20, 25, 30, 20, 10, 15, 20], frames.Select(frame => Maths.RoundToInt(100 * frame.Y)));
    }

    [Fact]
    public void An_attached_sound_wanders_to_the_side_of_its_carrier_and_a_placed_one_stays()
    {
        var output = Services.Set(new SoundOutput(Rate));
        new Node().AddComponent<SoundListener>();
        var carrier = new Node().Transform;
        Group("Blow", "");
        // Volume 0 keeps the placed sound out of the samples, so that only the attached one is
        // measured.
        var placed = Mixer.Play("Blow", new() { At = carrier.Position, Volume = 0 }).Variation!;
        Mixer.Play("Blow", new() { AttachedTo = carrier });
        var frames = new Vector2[8];

        carrier.Position = new Vector3(30, 0, 0);
        // The step lets the attached sound follow its carrier before the output is filled.
        _host.Step();
        output.Fill(frames);

        Assert.Equal(Vector3.Zero, placed.Transform.Position);
        // The carrier moved to the right, so Y is the stronger side, at half of the tone's 0.5.
        Assert.Equal(0.25f, frames[^1].Y, 0.001f);
        Assert.InRange(frames[^1].X, 0.01f, 0.1f);
    }

    [Fact]
    public void A_blow_among_many_is_heard_once_and_the_next_again()
    {
        Group("Cry", "").Rest = 0.5f;
        List<bool> heard = [];
        // The calls fall at 0, 0, 0.4 and 0.6 seconds. The last is heard because the rest counts
        // from the last sound played: had the refused call at 0.4 renewed it, only 0.2 would have
        // passed.
        foreach (float pause in new[] { 0, 0, 0.4f, 0.2f })
        {
            _host.Run(pause);
            heard.Add(Mixer.Play("Cry").Played);
        }

        Assert.Equal([true, false, false, true], heard);
    }

    [Theory]
    [InlineData("interface/UI_Notice")]
    [InlineData("ambience/River")]
    public void Short_and_long_ogg_files_are_heard_at_their_place_in_the_mix(string name)
    {
        var output = Services.Set(new SoundOutput(48000));
        string path = $"art/sound/{name}.ogg";
        var clip = new ContentFolder(Repository.Content).Load<AudioClip>(path);
        var decoder = new OggSamples(File.ReadAllBytes(Path.Combine(Repository.Content, path)));
        Assert.Equal(
            (decoder.SampleRate, decoder.Channels, (float)decoder.Frames / decoder.SampleRate), (clip.SampleRate, clip.Channels, clip.Length));

        SoundSource.PlayAt(clip, Vector3.Zero);
        var frames = new Vector2[24000];

        // Sound may not be ready at the first Fill, so blocks are drawn until one isn't silent or
        // the patience runs out.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                output.Fill(frames);
                return frames.Any(frame => frame != Vector2.Zero);
            },
            HeadlessHost.Patience));
        // Runs past the end of the clip, after which the node made by PlayAt must be gone.
        _host.Run(clip.Length + 0.1f);

        Assert.InRange(frames.Max(frame => frame.X), 0.005f, clip.Volume);
        Assert.InRange(clip.Volume, 0.1f, 0.99f);
        Assert.Null(Node.Find(clip.Name));
    }

    [Fact]
    public void A_wav_file_is_decoded_past_chunks_that_it_does_not_need()
    {
        // The junk chunk has one byte of data, so a padding byte follows to reach an even offset,
        // and a reader that ignores it misses "fmt ". The format is PCM, 2 channels, 0x1F40 = 8000
        // samples a second, 16 bits.
        byte[] file = [.. "RIFF\0\0\0\0WAVEjunk"u8, 1, 0, 0, 0, 9, 0, .. "fmt "u8, 16, 0, 0, 0, 1, 0, 2, 0, 0x40, 0x1F, 0, 0, 0, 0, 0, 0, 4, 0, 16, 0,
            .. "data"u8, 4, 0, 0, 0, 0x00, 0x40, 0x00, 0x80];

        var (samples, rate, channels) = WavFile.Decode(file);

        // The bytes are little-endian: 0x4000 / 32768 is 0.5, and 0x8000 is the lowest value, -1.
        Assert.Equal([0.5f, -1], samples);
        Assert.Equal((8000, 2), (rate, channels));
        // 30 bytes end right after the header of the format chunk (12 + 10 + 8), so its content is
        // missing.
        Assert.Throws<InvalidDataException>(() => AudioClip.FromWav(file.AsSpan(0, 30)));
    }

    private static AudioClip Tone(string name, float seconds)
    {
        // A constant level of 0.5 on one channel makes any gain easy to read from the output.
        var clip = AudioClip.FromSamples([.. Enumerable.Repeat(0.5f, (int)(seconds * Rate))], Rate, 1);
        clip.Name = name;
        return clip;
    }

    /// <summary>
    /// The node's name is what Mixer.Play looks for. Each clip lasts 2 seconds, on which the waits
    /// in the tests depend.
    /// </summary>
    private SoundGroup Group(string name, string bus) =>
        new Node(name, _root).Add(new SoundGroup { Bus = bus, Clips = [Tone("one", 2), Tone("two", 2), Tone("three", 2)] });
}
