namespace UI;

/// <summary>Cuts the particles below it off at the rim of a rectangle, as a mask does with pictures.</summary>
public sealed class EffectClip : Component
{
    public RectTransform m_rectTrans = null!;

    protected override void OnStart()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        m_rectTrans.WorldCorners(corners);
        foreach (var particles in SceneObject.AllBelow<ParticleSystem>(inactive: true))
        {
            particles.Values.Set("_UseClipRect", 1);
            particles.Values.Set("_ClipRect", new Vector4(corners[0].X, corners[0].Y, corners[2].X, corners[2].Y));
        }
    }
}
