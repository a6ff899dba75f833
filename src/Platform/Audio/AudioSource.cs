namespace Platform;

/// <summary>
/// Plays one sound at a time. Its playing goes by the real clock, so it is the same with and without a sound device. Nothing is heard
/// while the window is minimized.
/// </summary>
public sealed class AudioSource : Component
{
    Voice? voice;

    /// <summary>How far the sound has been played, in seconds.</summary>
    float played;

    /// <summary>How long the sound is, in seconds.</summary>
    float length;

    bool paused;

    /// <summary>Of <see cref="Mixer.Openings"/>, the one that plays it.</summary>
    int opening;

    /// <summary>What the next <see cref="Play"/> plays.</summary>
    public Sound? Sound { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool Mute { get; set; }

    /// <summary>Fades evenly with the listener's distance: full at <see cref="Near"/>, silent at <see cref="Far"/>.</summary>
    public bool Spatial { get; set; }

    public float Near { get; set; } = 1;
    public float Far { get; set; } = 500;

    /// <summary>False while paused.</summary>
    public bool IsPlaying => voice != null && !paused && (Loop || played < length);

    internal float Loudness
    {
        get
        {
            if (Mute || Host.IsPaused || AudioListener.AllAreOff) return 0;

            float volume = Math.Clamp(Volume, 0, 1);
            if (!Spatial || AudioListener.Current is not { } listener) return volume;

            float distance = Vector3.Distance(Transform.Position, listener.Transform.Position);
            float nearness = Math.Clamp((Far - distance) / Math.Max(Far - Near, 1e-3f), 0, 1);
            return volume * nearness;
        }
    }

    /// <summary>Does nothing unless the source is running.</summary>
    /// <param name="from">The second to begin at.</param>
    public void Play(float from = 0)
    {
        Stop();
        if (Sound == null || !IsRunning) return;

        played = from;
        length = Sound.Length;
        Begin(Sound);
    }

    public void Pause() => paused = true;
    public void Resume() => paused = false;

    public void Stop()
    {
        voice?.Stopped = true;
        voice = null;
        paused = false;
    }

    protected override void OnDisable() => Stop();

    internal override void OnAnimate()
    {
        if (IsPlaying) played += Clock.RealDelta * Math.Max(0, Pitch);
        if (Loop && length > 0) played %= length;
        if (IsPlaying && opening != Mixer.Openings) Begin(voice!.Sound);
        Tune();
    }

    /// <summary>Hands it to the sound device, from where it has got to.</summary>
    void Begin(Sound sound)
    {
        voice = new(sound, played);
        Tune();
        Mixer.Start(voice);
        opening = Mixer.Openings;
    }

    void Tune()
    {
        if (voice == null) return;

        voice.Volume = Loudness;
        voice.Pitch = Pitch;
        voice.Loop = Loop;
        voice.Paused = paused;
    }
}
