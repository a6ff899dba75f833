using System.Buffers.Binary;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// A sound. Its length is known at once, even without a sound device. An Ogg file is decoded later, in the background.
/// </summary>
public sealed class Sound : Resource
{
    readonly Lazy<Task<short[]>> samples;

    /// <param name="mono">Samples from -1 to 1.</param>
    /// <param name="rate">Samples per second.</param>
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

    /// <summary>Interleaved samples. The first call starts decoding them; null until that is done. May be read on any thread.</summary>
    internal short[]? Samples => samples.Value is { IsCompleted: true } done ? done.Result : null;

    /// <summary>Reads an .ogg or .wav file. Returns null if it is broken; the samples of an .ogg file aren't checked.</summary>
    internal static Sound? Read(byte[] file, string ending) =>
        ending.Equals(".ogg", StringComparison.OrdinalIgnoreCase) ? ReadOgg(file) : ReadWave(file);

    /// <summary>Reads the format from the first page, and the total number of frames from the last one.</summary>
    static Sound? ReadOgg(byte[] file)
    {
        // Offsets in the first page.
        const int kindAt = 28, channelsAt = 39, rateAt = 40, headLength = 44;

        // Offset of the total number of frames in the last page.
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
            // The library checks its input poorly, so a damaged file may cause any exception.
            Log.Warning($"A sound can't be played, because its file is damaged: {damage.Message}");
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

        var targetFormat = format with { format = SDL_AUDIO_S16 };
        bool good = SDL_ConvertAudioSamples(&format, data, (int)length, &targetFormat, &converted, &size);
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
