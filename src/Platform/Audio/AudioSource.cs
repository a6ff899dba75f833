namespace Platform;

/// <summary>
/// Plays one sound at a time. Playback follows the real clock, so it takes the same time with and without a sound device. The sound is
/// muted while the window is minimized.
/// </summary>
public sealed class AudioSource : Component
{
    Voice? voice;

    /// <summary>Playback position in seconds.</summary>
    float played;

    /// <summary>Length of the sound in seconds.</summary>
    float length;

    bool paused;

    /// <summary>The value of <see cref="Mixer.OpenCount"/> when the sound was handed to the device.</summary>
    int opening;

    /// <summary>The sound that the next <see cref="Play"/> starts.</summary>
    public Sound? Sound { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool Mute { get; set; }

    /// <summary>
    /// Whether the volume falls linearly with the distance from the listener: full up to <see cref="Near"/>, silent from <see cref="Far"/>.
    /// </summary>
    public bool Spatial { get; set; }

    public float Near { get; set; } = 1;
    public float Far { get; set; } = 500;

    /// <summary>False while paused.</summary>
    public bool IsPlaying => voice != null && !paused && (Loop || played < length);

    internal float EffectiveVolume
    {
        get
        {
            if (Mute || Host.IsPaused || AudioListener.AreAllDisabled) return 0;

            float volume = Math.Clamp(Volume, 0, 1);
            if (!Spatial || AudioListener.Current is not { } listener) return volume;

            float distance = Vector3.Distance(Transform.Position, listener.Transform.Position);
            float nearness = Math.Clamp((Far - distance) / Math.Max(Far - Near, 1e-3f), 0, 1);
            return volume * nearness;
        }
    }

    /// <summary>Plays the sound. If the source is disabled, this only stops the current one.</summary>
    /// <param name="from">Start position in seconds.</param>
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
        if (IsPlaying && opening != Mixer.OpenCount) Begin(voice!.Sound);
        UpdateVoice();
    }

    /// <summary>Hands the sound to the device, starting at the current position.</summary>
    void Begin(Sound sound)
    {
        voice = new(sound, played);
        UpdateVoice();
        Mixer.Start(voice);
        opening = Mixer.OpenCount;
    }

    void UpdateVoice()
    {
        if (voice == null) return;

        voice.Volume = EffectiveVolume;
        voice.Pitch = Pitch;
        voice.Loop = Loop;
        voice.Paused = paused;
    }
}
