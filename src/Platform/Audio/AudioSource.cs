namespace Platform;

public sealed class AudioSource : Component
{
    public Sound? Sound { get; set; }
    /// <summary>Near, Far: linear roll-off when Spatial.</summary>
    public float Volume { get; set; }
    public float Pitch { get; set; }
    public float Near { get; set; }
    public float Far { get; set; }
    public bool Loop { get; set; }
    public bool Mute { get; set; }
    public bool Spatial { get; set; }
    public bool IsPlaying => default;
    /// <summary>From the start.</summary>
    public void Play() { }
    public void Pause() { }
    public void Resume() { }
    public void Stop() { }
}

public sealed class AudioListener : Component;
