namespace UI;

/// <summary>Clips the particles below it to the mask of a list, even while they are being scrolled.</summary>
public sealed class UIParticleMask : Component
{
    const float RestartSeconds = 1.5f;

    public SkelnMask? mask;

    /// <summary>The mask of the list takes precedence over <see cref="mask"/>, and that of a surrounding list over both.</summary>
    public BoxMask? mask2D, mask2DParent;

    public bool isDelay;

    ParticleSystem[] emitters = [];

    public void setClip()
    {
        var frame = mask2DParent.Alive ?? mask2D.Alive ?? (Component?)mask.Alive;
        if (frame != null) EffectClip.Clip(emitters, frame.SceneObject.RectTransform);
    }

    /// <summary>If <see cref="isDelay"/> is set, hides the effect for a moment.</summary>
    public void SetVisible()
    {
        if (!isDelay) return;

        var effect = SceneObject;
        effect.Active = false;
        NTimer.CountDown(RestartSeconds, () => effect.Alive?.Active = true);
    }

    public void SetMaskVisible(bool visible) => mask.Alive?.Enabled = visible;

    public void SetMask2DVisible(bool visible) => mask2D.Alive?.Enabled = visible;

    protected override void OnStart() => emitters = [.. SceneObject.AllBelow<ParticleSystem>()];

    protected override void OnLateUpdate() => setClip();
}
