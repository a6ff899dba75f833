namespace Skeln;

/// <summary>
/// Repeatedly animates the shader value "_Clip" of a renderer from one number to another. The shader "Effects/Clip" shows that fraction of
/// the picture. The game doesn't use it.
/// </summary>
public sealed class LoopClip : Component
{
    static readonly ShaderKey clip = "_Clip";

    public Renderer? renderer;

    public float from, to;

    /// <summary>Cycles per second. A negative value counts as 0.</summary>
    public float speed = 1;

    /// <summary>Progress of the current cycle, from 0 to 1.</summary>
    float t;

    protected override void OnUpdate()
    {
        t += Clock.Delta * MathF.Max(0, speed);
        if (t > 1) t = 0;
        renderer.Alive?.Values.Set(clip, float.Lerp(from, to, t));
    }
}
