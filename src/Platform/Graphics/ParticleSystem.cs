namespace Platform;

/// <summary>Restarts when its object is activated.</summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>Emitting off: living particles stay.</summary>
    public bool Emitting { get; set; }
    public bool Trails { get; set; }
    public float Speed { get; set; }
    public float StartSpeed { get; set; }
    public float StartRotation { get; set; }
    public int MaxParticles { get; set; }
    public bool IsPlaying => default;
    public void Play(bool children = true) { }
    public void Pause() { }
    public void Stop(bool clear = false, bool children = true) { }
}
