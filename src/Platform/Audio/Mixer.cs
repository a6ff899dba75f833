using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>One sound on its way to the speakers. The main thread sets it, the device's thread reads it.</summary>
sealed class Voice(Sound sound, float from = 0)
{
    double position = (double)from * sound.Rate;

    public float Volume { get; set; }
    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool Paused { get; set; }

    /// <summary>Adds its next samples to left and right; false once it has ended.</summary>
    public bool AddTo(Span<Vector2> output, int rate)
    {
        if (Paused || sound.Samples is not { } samples) return true;

        double step = (double)Math.Max(0, Pitch) * sound.Rate / rate;
        float gain = Volume / short.MaxValue;
        int frames = samples.Length / sound.Channels;
        foreach (ref var sample in output)
        {
            if (position >= frames)
            {
                if (!Loop || frames == 0) return false;

                position %= frames;
            }

            int frame = (int)position;
            int next = frame + 1 < frames ? frame + 1 : Loop ? 0 : frame;
            sample += Vector2.Lerp(At(samples, frame), At(samples, next), (float)(position - frame)) * gain;
            position += step;
        }

        return true;
    }

    /// <summary>Left and right; a single channel is heard on both sides.</summary>
    Vector2 At(short[] samples, int frame)
    {
        int left = frame * sound.Channels;
        int right = left + Math.Min(1, sound.Channels - 1);
        return new(samples[left], samples[right]);
    }
}

/// <summary>Adds all voices up for the sound device, which is opened by the first of them. Without a device nothing is heard.</summary>
static unsafe class Mixer
{
    const int Rate = 44100;

    static readonly List<Voice> voices = [];
    static readonly Vector2[] mixed = new Vector2[1024];
    static SDL_AudioStream* stream;
    static bool tried;

    public static void Start(Voice voice)
    {
        if (Window.IsShown && !tried) Open();
        if (stream == null) return;

        lock (voices) voices.Add(voice);
    }

    public static void Stop(Voice voice)
    {
        lock (voices) voices.Remove(voice);
    }

    public static void StopAll()
    {
        lock (voices) voices.Clear();
    }

    public static void Close()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        tried = false;
    }

    static void Open()
    {
        tried = true;
        SilenceSoundLibrary();
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8); // With half of it, a busy machine hears gaps.
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        if (stream == null) Log.Warning("There is no sound device; the game stays silent.");
        else SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>Linux' libraries write a page of complaints where there is no sound card. One line of ours is enough.</summary>
    static void SilenceSoundLibrary()
    {
        SDL_setenv_unsafe("PIPEWIRE_DEBUG"u8, "0"u8, 0);
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out nint library)) return;
        if (!NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint setter)) return;

        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setter)(&HearNothing);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void HearNothing() { }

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
                if (!voices[i].AddTo(output, Rate)) voices.RemoveAt(i);
        }

        foreach (ref var sample in output) sample = Vector2.Clamp(sample, -Vector2.One, Vector2.One);
    }
}
