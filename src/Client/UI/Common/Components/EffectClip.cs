namespace UI;

/// <summary>Clips the particles below it to a rectangle, as a mask does with pictures.</summary>
public sealed class EffectClip : Component
{
    static readonly ShaderKey clipRect = "_ClipRect", useClipRect = "_UseClipRect";

    public RectTransform m_rectTrans;

    /// <summary>Clips the effects to the current position of the frame.</summary>
    internal static void Clip(ParticleSystem[] effects, RectTransform frame)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        frame.WorldCorners(corners);
        var area = new Vector4(corners[0].X, corners[0].Y, corners[2].X, corners[2].Y);
        foreach (var effect in effects)
        {
            effect.Values.Set(useClipRect, 1);
            effect.Values.Set(clipRect, area);
        }
    }

    protected override void OnStart() => Clip(SceneObject.AllBelow<ParticleSystem>(inactive: true), m_rectTrans);
}
