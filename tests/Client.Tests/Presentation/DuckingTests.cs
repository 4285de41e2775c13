/*
 * Checks how DuckingBusManager lowers buses and playlists while a more important sound plays, and
 * how the volume switches act on that. The desk is loaded from text, and OnPlay is called
 * directly, so a duck starts without a sound being played. After then runs the host in steps of
 * 0.1 seconds and reads the volumes, and the expected values depend on that step.
 */
using Client.Presentation;
using Engine.Audio;
using Engine.Content;

namespace Client.Tests.Presentation;

public sealed class DuckingTests : IDisposable
{
    /// <summary>
    /// Boss outranks Global, 5 to 3. Boss has attack and release times, Global has none but also
    /// lowers the playlists.
    /// </summary>
    private const string Desk = """
        MixerRoot: { buses: [{ name: Minion }], playlists: [{ name: Town }] }
        DuckingBusManager:
          duckingSettings:
            - { bus: Boss, priority: 5, sustainTime: 1, duckingBusInfos: [{ bus: Minion, volume: 0.3, attackTime: 0.25, releaseTime: 0.45 }] }
            - bus: Global
              priority: 3
              sustainTime: 1
              duckingPlaylistInfo: { enable: true, volume: 0.5 }
              duckingBusInfos: [{ bus: Minion, volume: 0.8 }]
        children:
          Roar: { SoundGroup: { bus: Boss } }
          Gong: { SoundGroup: { bus: Global } }
          Squeak: { SoundGroup: { bus: Minion } }
        """;

    private readonly TestClient _client = new();
    private readonly DuckingBusManager _ducking;

    public DuckingTests() =>
        _ducking = new ContentFolder(("desk.template", Desk)).Load<Template>("desk.template").Instantiate().GetComponent<DuckingBusManager>()!;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Without_a_device_a_bus_goes_down_is_held_and_comes_back_to_exactly_where_it_was()
    {
        // The clip lasts nine seconds, so the sound is still playing through the 1.8 seconds of
        // readings. Its own loudness is read to show that the duck reaches a sound already
        // started.
        var squeak = new Node("Squeak", Mixer.Root!.Node).Add(new SoundGroup { Bus = "Minion", Clips = [AudioClip.FromSamples(new float[9], 1, 1)] });
        var heard = squeak.Play(new()).Variation!;

        Play("Roar");
        var volumes = Enumerable.Range(0, 18).Select(_ => After(0.1f, () => MathF.Round(heard.Loudness, 2))).ToList();

        // The attack loses 0.7 in 0.25 seconds, 0.28 a step: 1, 0.72, 0.44, then the floor of 0.3.
        // The release regains about 0.156 a step: 0.46, 0.61, 0.77.
        Assert.Equal([1, 0.72f, 0.44f, .. Enumerable.Repeat(0.3f, 11), 0.46f, 0.61f, 0.77f, 1], volumes);
        Assert.Equal((1, 1), (Mixer.BusVolume("Minion"), Mixer.PlaylistVolume));
    }

    [Fact]
    public void A_lesser_sound_cannot_take_over_a_running_duck_and_one_without_times_jumps()
    {
        Play("Roar");
        _client.Host.Run(0.5f, 0.1f);
        Play("Gong");
        // Gong comes while Roar holds Minion at 0.3 and may not raise it to 0.8, but Roar claims
        // no playlist, so Gong's 0.5 applies there.
        Assert.Equal((0.3f, 0.5f), After(0.1f, Volumes));
        Assert.Equal((1, 1), After(2, Volumes));

        // Squeak and Unknown have no ducking settings and must leave Gong's duck untouched.
        Array.ForEach(["Gong", "Squeak", "Unknown"], Play);
        Assert.Equal((0.8f, 0.5f), After(0.1f, Volumes));
        Assert.Equal((1, 1), After(2, Volumes));
    }

    [Fact]
    public void What_is_switched_off_is_silent_and_its_duck_waits()
    {
        var controller = MixerVolumeController.Instance!;
        List<bool> toggles = [];
        Messenger.AddGlobalListener<bool>("On Change Playlist Toggle", toggles.Add);
        Play("Gong");
        _client.Host.Step();

        (controller.EnablePlaylist, controller.EnableSFX) = (false, false);
        // The duck is held for one second, yet after five seconds switched off it is still in
        // place, and it is also there half a second after switching on again.
        Assert.Equal((0.8f, 0), After(5, Volumes));
        Assert.Equal(0, Mixer.MasterVolume);

        (controller.EnablePlaylist, controller.EnableSFX) = (true, true);
        Assert.Equal((0.8f, 0.5f), After(0.5f, Volumes));
        Assert.Equal([false, true], toggles);
    }

    private void Play(string group) => _ducking.OnPlay(new() { soundType = group });

    private static (float Bus, float Playlists) Volumes() => (Mixer.BusVolume("Minion"), Mixer.PlaylistVolume);

    private T After<T>(float seconds, Func<T> look)
    {
        _client.Host.Run(seconds, 0.1f);
        return look();
    }
}
