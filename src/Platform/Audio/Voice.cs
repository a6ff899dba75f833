namespace Platform;

/// <summary>One sound being played. The main thread controls it, and the device's thread reads it.</summary>
sealed class Voice(Sound sound, float from = 0)
{
    /// <summary>Seconds from silence to full volume. A sudden change would click.</summary>
    const float FadeDuration = .02f;

    double position = (double)from * sound.Rate;

    /// <summary>The volume of its last sample; null before the first one.</summary>
    float? heard;

    public Sound Sound => sound;
    public float Volume { get; set; }
    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool Paused { get; set; }

    /// <summary>If set, the voice fades out and ends.</summary>
    public bool Stopped { get; set; }

    /// <summary>Adds its next samples to both channels. Returns false once it has ended.</summary>
    public bool MixInto(Span<Vector2> output, int rate)
    {
        if (Paused || sound.Samples is not { } samples) return !Stopped;

        double step = (double)Math.Max(0, Pitch) * sound.Rate / rate;
        float targetVolume = Stopped ? 0 : Volume;
        float volume = heard ?? targetVolume;
        float fade = 1 / (FadeDuration * rate);
        int frames = samples.Length / sound.Channels;
        foreach (ref var sample in output)
        {
            if (position >= frames)
            {
                if (!Loop || frames == 0) return false;

                position %= frames;
            }

            volume += Math.Clamp(targetVolume - volume, -fade, fade);
            int frame = (int)position;
            int next = frame + 1;
            if (next == frames) next = Loop ? 0 : frame;
            sample += Vector2.Lerp(At(samples, frame), At(samples, next), (float)(position - frame)) * (volume / short.MaxValue);
            position += step;
        }

        heard = volume;
        return !Stopped || volume > 0;
    }

    /// <summary>The left and right value of a frame. A mono sound has the same value on both sides.</summary>
    Vector2 At(short[] samples, int frame)
    {
        int left = frame * sound.Channels;
        int right = left + Math.Min(1, sound.Channels - 1);
        return new(samples[left], samples[right]);
    }
}
