namespace UI;

/// <summary>
/// What is laid out for the whole height of the screen gets smaller on a page with less, such as one above the main menu. Its pivot stays
/// where it is.
/// </summary>
public sealed class Shrinks : Component
{
    protected override void OnEnable() => Fit();

    protected override void OnStart() => Fit();

    protected override void OnReshape() => Fit();

    void Fit()
    {
        if (SceneObject.FindAbove<CanvasScaler>() is { } page) Transform.LocalScale = new(1 - page.Below / Screen.Units.Y);
    }
}
