namespace UI;

/// <summary>Gives an image the height of another rectangle, and as much more width as that adds to its height.</summary>
public sealed class UIProportionAdaptive : Component
{
    public SceneObject _rawImg;
    public RectTransform _fatherRect;

    protected override void OnCreate()
    {
        var rect = _rawImg.RectTransform;
        rect.SizeDelta += new Vector2(_fatherRect.Size.Y - rect.SizeDelta.Y);
    }
}
