namespace Platform;

/// <summary>Plays states; a state asked for is current from the next animation step on.</summary>
public sealed class Animator : Component
{
    public AnimatorController? Controller { get; set; }
    public float Speed { get; set; }
    public bool Unscaled { get; set; }
    /// <summary>Length, from: shares of the state.</summary>
    public void Play(string state, int layer = 0, float from = 0) { }
    public void Fade(string state, float length, int layer = 0, float from = 0) { }
    public bool Has(string state, int layer = 0) => default;
    public AnimatorState Current(int layer = 0) => default;
    public AnimatorState Next(int layer = 0) => default;
    public void SetBool(string name, bool value) { }
    public void SetInt(string name, int value) { }
    public void SetFloat(string name, float value) { }
    public float GetFloat(string name) => default;
    public void Trigger(string name) { }
    public void Rewind() { }
    public void Step(float seconds) { }
    public int LayerCount => default;
}

public readonly struct AnimatorState
{
    public string Name => null!;
    /// <summary>Time 1 = the end; goes on when looping.</summary>
    public float Time => default;
    public float Length => default;
}

/// <summary>The copy has clips of its own.</summary>
public sealed class AnimatorController : Resource
{
    public AnimatorController(AnimatorController original) { }
    public IReadOnlyList<Clip> Clips => null!;
}
