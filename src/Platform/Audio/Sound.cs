using System.Buffers.Binary;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Something that can be heard. Its length is known at once, with or without a sound device; the samples of a file are decoded in the
/// background, when it is first heard.
/// </summary>
public sealed class Sound : Resource
{
    readonly Lazy<Task<short[]>> samples;

    /// <param name="mono">Samples from -1 to 1.</param>
    /// <param name="rate">Samples a second.</param>
    public Sound(ReadOnlySpan<float> mono, int rate) : this(mono.Length, channels: 1, rate, new(Task.FromResult(ToShort(mono)))) { }

    Sound(long frames, int channels, int rate, Lazy<Task<short[]>> samples)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        Length = (float)frames / rate;
        Channels = channels;
        Rate = rate;
        this.samples = samples;
    }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    internal int Channels { get; }
    internal int Rate { get; }

    /// <summary>The channels take turns. The first question has them decoded; until then there are none. Any thread.</summary>
    internal short[]? Samples => samples.Value is { IsCompleted: true } done ? done.Result : null;

    /// <summary>Reads a file with the ending ".ogg" or ".wav"; a broken one gives null.</summary>
    internal static Sound? Read(byte[] file, string ending) =>
        ending.Equals(".ogg", StringComparison.OrdinalIgnoreCase) ? ReadOgg(file) : ReadWave(file);

    /// <summary>The first page says what the sound is like, the last one how many frames there are up to its end.</summary>
    static Sound? ReadOgg(byte[] file)
    {
        // Where these things stand in the first page.
        const int kindAt = 28, channelsAt = 39, rateAt = 40, headLength = 44;

        // Where the last page says how many frames there are up to its end.
        const int framesAt = 6;

        int last = file.AsSpan().LastIndexOf("OggS"u8);
        bool hasPages = last >= headLength && last + framesAt + sizeof(long) <= file.Length;
        if (!hasPages || !file.AsSpan(kindAt).StartsWith("\u0001vorbis"u8)) return null;

        long frames = BinaryPrimitives.ReadInt64LittleEndian(file.AsSpan(last + framesAt));
        int rate = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(rateAt));
        return frames >= 0 && rate > 0 && file[channelsAt] > 0
            ? new(frames, file[channelsAt], rate, new(() => Task.Run(() => DecodeOgg(file))))
            : null;
    }

    static short[] DecodeOgg(byte[] file)
    {
        try
        {
            using var reader = new VorbisReader(new MemoryStream(file));
            float[] values = new float[reader.TotalSamples * reader.Channels];
            int count = 0;
            for (int read; (read = reader.ReadSamples(values, count, values.Length - count)) > 0;)
                count += read;
            return ToShort(values.AsSpan(0, count));
        }
        catch (Exception damage)
        {
            // The library checks little: damage may lead it anywhere.
            Log.Warning($"A sound stays silent, since its file is damaged: {damage.Message}");
            return [];
        }
    }

    static unsafe Sound? ReadWave(byte[] file)
    {
        SDL_AudioSpec format;
        byte* data, converted;
        uint length;
        int size;
        fixed (byte* first = file)
            if (!SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)first, (nuint)file.Length), closeio: true, &format, &data, &length))
                return null;

        var wanted = format with { format = SDL_AUDIO_S16 };
        bool good = SDL_ConvertAudioSamples(&format, data, (int)length, &wanted, &converted, &size);
        SDL_free(data);
        if (!good) return null;

        short[] samples = new ReadOnlySpan<short>(converted, size / sizeof(short)).ToArray();
        SDL_free(converted);
        return new(samples.Length / format.channels, format.channels, format.freq, new(Task.FromResult(samples)));
    }

    static short[] ToShort(ReadOnlySpan<float> values)
    {
        short[] result = new short[values.Length];
        for (int i = 0; i < result.Length; i++)
            result[i] = (short)(Math.Clamp(values[i], -1, 1) * short.MaxValue);
        return result;
    }
}
