namespace Platform;

/// <summary>Plays clips.</summary>
public sealed class Animation : Component
{
    /// <summary>In the order of the template.</summary>
    public IReadOnlyList<ClipState> Clips => null!;
    public ClipState? Find(string name) => default;
    public void Add(Clip clip) { }
    public bool PlayOnEnable { get; set; }
    public bool Unscaled { get; set; }
    public bool IsPlaying => default;
    /// <summary>"" = the first clip.</summary>
    public void Play(string name = "") { }
    public void Stop() { }
    /// <summary>Shows the times that code has written, also while disabled.</summary>
    public void ApplyPose() { }
}

public sealed class ClipState
{
    public Clip Clip => null!;
    public string Name => null!;
    public float Length => default;
    /// <summary>Speed below 0: backward.</summary>
    public float Time { get; set; }
    public float Speed { get; set; }
    public bool IsPlaying => default;
}
