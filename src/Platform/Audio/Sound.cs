using Raylib_cs;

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

    /// <summary>From a file with the ending ".ogg", ".wav" or ".mp3"; a broken one gives null.</summary>
    internal static unsafe Sound? Decode(byte[] file, string ending)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        var wave = Raylib.LoadWaveFromMemory(ending.ToLowerInvariant(), file);
        if (!Raylib.IsWaveValid(wave)) return null;

        if (wave.SampleSize != 16) Raylib.WaveFormat(ref wave, (int)wave.SampleRate, 16, (int)wave.Channels);

        // What the binding calls samples are frames.
        short[] samples = new ReadOnlySpan<short>(wave.Data, (int)(wave.SampleCount * wave.Channels)).ToArray();
        Raylib.UnloadWave(wave);
        return new(samples, (int)wave.Channels, (int)wave.SampleRate);
    }
}
