using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Mixes all voices for the sound device, which the first voice opens. If there is no device, the game stays silent until one appears.
/// </summary>
static unsafe class Mixer
{
    const int Rate = 44100;

    /// <summary>
    /// Seconds between two attempts to open a device. Each failure doubles the pause, since an attempt may delay a frame.
    /// </summary>
    const double MinRetryDelay = 5, MaxRetryDelay = 60;

    static readonly List<Voice> voices = [];
    static readonly Vector2[] mixed = new Vector2[1024];
    static SDL_AudioStream* stream;
    static bool tried;
    static double pause = MinRetryDelay;
    static double nextRetry;

    /// <summary>How many times a device has been opened. Sounds that were playing on a previous one must be started again.</summary>
    public static int OpenCount { get; private set; }

    public static void Start(Voice voice)
    {
        if (Window.IsShown && !tried) Open();
        if (stream == null) return;

        lock (voices) voices.Add(voice);
    }

    public static void StopAll()
    {
        lock (voices) voices.Clear();
    }

    /// <summary>
    /// Opens a device that has become available, or the system's sound service after its restart. The window library itself handles
    /// switching between devices.
    /// </summary>
    public static void Follow()
    {
        if (!tried || Clock.ExactRealTime < nextRetry) return;

        nextRetry = Clock.ExactRealTime + pause;
        if (!ShouldOpen()) return;

        Close();
        StopAll();
        Open();
    }

    public static void Close()
    {
        if (!tried) return;

        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = null;
        tried = false;
    }

    /// <summary>
    /// Whether to open the device again. Sound services on Linux may restart, and the old connection then lists no devices.
    /// </summary>
    static bool ShouldOpen()
    {
        int devices;
        SDL_free(SDL_GetAudioPlaybackDevices(&devices));
        return devices > 0 ? stream == null : OperatingSystem.IsLinux();
    }

    static void Open()
    {
        tried = true;
        nextRetry = Clock.ExactRealTime + pause;
        SilenceSoundLibrary();
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8); // Half of this causes gaps on a busy machine.
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        if (stream == null)
        {
            if (pause == MinRetryDelay) Log.Warning("There is no sound device. The game will be silent until one is available.");
            pause = Math.Min(pause * 2, MaxRetryDelay);
            return;
        }

        pause = MinRetryDelay;
        OpenCount++;
        SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>Without a sound card, Linux libraries print a page of errors. The game's own warning is enough.</summary>
    static void SilenceSoundLibrary()
    {
        SDL_setenv_unsafe("PIPEWIRE_DEBUG"u8, "0"u8, 0);
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out nint library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint setter)) return;

        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setter)(&IgnoreError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void IgnoreError() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint unused, SDL_AudioStream* stream, int missing, int total)
    {
        for (int frames = missing / sizeof(Vector2); frames > 0; frames -= mixed.Length)
        {
            var output = mixed.AsSpan(0, Math.Min(frames, mixed.Length));
            Mix(output);
            fixed (Vector2* first = output) SDL_PutAudioStreamData(stream, (nint)first, output.Length * sizeof(Vector2));
        }
    }

    static void Mix(Span<Vector2> output)
    {
        output.Clear();
        lock (voices)
        {
            for (int i = voices.Count - 1; i >= 0; i--)
                if (!voices[i].MixInto(output, Rate)) voices.RemoveAt(i);
        }

        foreach (ref var sample in output) sample = new(SoftClip(sample.X), SoftClip(sample.Y));
    }

    /// <summary>Compresses the peaks of many simultaneous voices to what the device accepts. Clipping them would crackle.</summary>
    static float SoftClip(float value)
    {
        const float untouched = .8f, room = 1 - untouched;
        float over = Math.Abs(value) - untouched;
        return over <= 0 ? value : MathF.CopySign(untouched + room * over / (over + room), value);
    }
}
