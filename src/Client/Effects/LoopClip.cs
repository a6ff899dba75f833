namespace Skeln;

/// <summary>
/// Lets the value "_Clip" of a renderer run from one number to another, again and again. It is the share of a picture that the shader
/// "Effects/Clip" shows.
/// </summary>
public sealed class LoopClip : Component
{
    static readonly ShaderKey clip = "_Clip";

    public Renderer? renderer;

    public float from, to;

    /// <summary>Rounds a second. Below 0 it stands still.</summary>
    public float speed = 1;

    /// <summary>The share of the round that is over.</summary>
    float t;

    protected override void OnUpdate()
    {
        t += Clock.Delta * MathF.Max(0, speed);
        if (t > 1) t = 0;
        renderer.Alive?.Values.Set(clip, float.Lerp(from, to, t));
    }
}
