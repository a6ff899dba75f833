using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>Samples in memory, so that the length is known at once, with or without a sound device.</summary>
public sealed class Sound : Resource
{
    /// <param name="mono">Samples from -1 to 1.</param>
    /// <param name="rate">Samples a second.</param>
    public Sound(ReadOnlySpan<float> mono, int rate) : this(new short[mono.Length], channels: 1, rate)
    {
        for (int i = 0; i < mono.Length; i++) Samples[i] = (short)(Math.Clamp(mono[i], -1, 1) * short.MaxValue);
    }

    Sound(short[] samples, int channels, int rate)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        (Samples, Channels, Rate) = (samples, channels, rate);
    }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    /// <summary>The channels take turns.</summary>
    internal short[] Samples { get; }
    internal int Channels { get; }
    internal int Rate { get; }
    internal int Frames => Samples.Length / Channels;

    /// <summary>From a file with the ending ".ogg" or ".wav"; a broken one gives null.</summary>
    internal static Sound? Decode(byte[] file, string ending) => ending.Equals(".ogg", StringComparison.OrdinalIgnoreCase) ? DecodeOgg(file) : DecodeWave(file);

    static Sound? DecodeOgg(byte[] file)
    {
        try
        {
            using var reader = new VorbisReader(new MemoryStream(file));
            float[] values = new float[reader.TotalSamples * reader.Channels];
            int count = 0;
            for (int read; (read = reader.ReadSamples(values, count, values.Length - count)) > 0;) count += read;
            short[] samples = new short[count];
            for (int i = 0; i < count; i++) samples[i] = (short)(Math.Clamp(values[i], -1, 1) * short.MaxValue);
            return new(samples, reader.Channels, reader.SampleRate);
        }
        catch (Exception damage) when (damage is ArgumentException or InvalidDataException or InvalidOperationException)
        {
            return null;
        }
    }

    static unsafe Sound? DecodeWave(byte[] file)
    {
        SDL_AudioSpec format;
        byte* data, converted;
        uint length;
        int size;
        fixed (byte* first = file)
            if (!SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)first, (nuint)file.Length), closeio: true, &format, &data, &length)) return null;

        var wanted = format with { format = SDL_AUDIO_S16 };
        bool good = SDL_ConvertAudioSamples(&format, data, (int)length, &wanted, &converted, &size);
        SDL_free(data);
        if (!good) return null;

        short[] samples = new ReadOnlySpan<short>(converted, size / sizeof(short)).ToArray();
        SDL_free(converted);
        return new(samples, format.channels, format.freq);
    }
}
