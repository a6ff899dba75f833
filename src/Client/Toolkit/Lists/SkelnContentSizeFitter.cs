namespace Skeln.UI;

/// <summary>A size fitter that updates its parent's layout as soon as its own size changes.</summary>
public sealed class SkelnContentSizeFitter : SizeFitter
{
    bool arranging;

    protected override void OnResize()
    {
        if (arranging || !IsRunning || SceneObject.Parent.Alive is not { IsRect: true } parent) return;

        arranging = true;
        parent.RectTransform.LayoutNow();
        arranging = false;
    }
}
