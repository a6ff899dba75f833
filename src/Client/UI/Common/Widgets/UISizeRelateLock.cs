namespace UI;

/// <summary>Keeps the original aspect ratio of its rectangle. If both sides change, the width takes precedence.</summary>
public sealed class UISizeRelateLock : Component
{
    Vector2 known;
    float relateRate;

    protected override void OnStart()
    {
        known = RectTransform.SizeDelta;
        if (known.Y > 0) relateRate = known.X / known.Y;
    }

    protected override void OnUpdate()
    {
        var size = RectTransform.SizeDelta;
        if (size == known || relateRate == 0) return;

        known = size.X != known.X ? size with { Y = size.X / relateRate } : size with { X = size.Y * relateRate };
        RectTransform.SizeDelta = known;
    }
}
