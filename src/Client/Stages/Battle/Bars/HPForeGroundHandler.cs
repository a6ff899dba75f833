/// <summary>A health bar that is a single sprite. The alpha of its colour is the remaining share.</summary>
public sealed class HPForeGroundHandler : Component
{
    const float ShineTime = .2f;

    public SpriteRenderer range;

    Color originColor;

    public float progress { get; private set; }

    public void UpdateSliderValue(float value, bool showShine, bool resetColor)
    {
        progress = value;
        Paint(resetColor ? originColor : range.Color);
        if (value > 0 && showShine) ShineSlider();
    }

    /// <summary>Flashes white, and goes back to its own colour.</summary>
    public void ShineSlider()
    {
        Tween.KillAll(this);
        Blend(range.Color, Color.White).OnEnd(() => Blend(Color.White, originColor));
    }

    protected override void OnCreate() => originColor = range.Alive?.Color ?? new(1, 0, 0);

    Tween Blend(Color from, Color to) => Tween.Run(this, ShineTime, share => Paint(Color.Lerp(from, to, share))).Ease(Ease.InCirc);
    void Paint(Color color) => range.Color = color with { A = progress };
}

/// <summary>A health bar of several such sprites, which fill one after another.</summary>
public sealed class HPForeGroundHandler_Many : Component
{
    public SpriteRenderer[] range = [];

    public float progress { get; private set; }

    public void UpdateSliderValue(float value)
    {
        progress = value;
        for (int i = 0; i < range.Length; i++)
            range[i].Color = Color.White with { A = Math.Clamp(value * range.Length - i, 0, 1) };
    }
}
