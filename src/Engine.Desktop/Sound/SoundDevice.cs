using System.Runtime.InteropServices;
using Engine.Audio;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Plays the engine's mix on the system's sound device, which asks for samples on a thread of its own.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int SampleRate = 44100;

    // The usual 10 run dry as soon as drawing without a graphics card keeps every core busy.
    private const string MillisecondsAhead = "60";

    // The device's callback carries no argument of ours.
    private static volatile SoundOutput? _output;

    private readonly AudioStream _stream;

    private SoundDevice()
    {
        _output = Services.Set(new SoundOutput(SampleRate));
        _stream = Raylib.LoadAudioStream(SampleRate, sampleSize: 32, channels: 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>It stays open to the end of the run. Without a device the game is silent.</summary>
    public static void Open()
    {
        SilenceAlsa();
        NativeEnvironment.Set("PULSE_LATENCY_MSEC", MillisecondsAhead, overwrite: false);
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
        {
            Services.Set(new SoundDevice());
        }
        else
        {
            Log.Information("There is no sound device; playing silently.");
        }
    }

    public void Dispose()
    {
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
        _output = null;
    }

    // It would print a page to the console for the cards that it looks for in vain. The library stays loaded, or it would forget the handler.
    private static void SilenceAlsa()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out nint alsa) && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint setHandler))
        {
            ((delegate* unmanaged<delegate* unmanaged<void>, int>)setHandler)(&Ignore);
        }

        [UnmanagedCallersOnly]
        static void Ignore()
        {
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    private static void Fill(void* frames, uint count) => _output?.Fill(new Span<Vector2>(frames, (int)count));
}
