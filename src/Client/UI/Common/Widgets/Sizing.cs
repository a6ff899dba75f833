namespace UI;

/// <summary>Gives an image the height of another rectangle, and as much more width as that adds to its height.</summary>
public sealed class UIProportionAdaptive : Component
{
    public SceneObject _rawImg = null!;
    public RectTransform _fatherRect = null!;

    protected override void OnCreate()
    {
        var rect = _rawImg.RectTransform;
        rect.SizeDelta += new Vector2(_fatherRect.Size.Y - rect.SizeDelta.Y);
    }
}

/// <summary>Keeps the shape that its rectangle began with; when both sides change, the width wins.</summary>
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
