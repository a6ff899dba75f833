using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>A recording in progress from the default microphone.</summary>
public sealed unsafe class Microphone : IDisposable
{
    /// <summary>Milliseconds between two checks for new samples.</summary>
    const int Pause = 20;

    readonly SDL_AudioStream* stream;
    readonly Task reading = Task.CompletedTask;
    volatile bool ended;

    Microphone() { }

    Microphone(SDL_AudioStream* stream, float[] samples)
    {
        this.stream = stream;
        reading = Task.Run(() => Read(samples));
    }

    /// <summary>Fills the samples in tests, instead of a microphone.</summary>
    public static Action<float[]>? Stand { get; set; }

    /// <summary>Starts to fill the array in the background. Returns null if there is no microphone.</summary>
    public static Microphone? Start(float[] samples, int rate)
    {
        if (Stand != null)
        {
            Stand(samples);
            return new Microphone();
        }

        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 1, freq = rate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &format, null, 0);
        if (stream != null && SDL_ResumeAudioStreamDevice(stream)) return new Microphone(stream, samples);

        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return null;
    }

    public void Dispose()
    {
        ended = true;
        reading.Wait();
        if (stream == null) return;

        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    void Read(float[] samples)
    {
        var room = MemoryMarshal.AsBytes(samples.AsSpan());
        while (!ended && room.Length > 0)
        {
            int read;
            fixed (byte* first = room) read = SDL_GetAudioStreamData(stream, (nint)first, room.Length);
            if (read < 0) return;

            room = room[read..];
            if (read == 0) Thread.Sleep(Pause);
        }
    }
}
