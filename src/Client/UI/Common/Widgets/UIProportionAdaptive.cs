namespace UI;

/// <summary>Adapts an image to the height of another rectangle, and changes its width by the same amount.</summary>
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
