namespace UI;

/// <summary>
/// On a wide screen, moves the sheets in this node to the right edge. On a broad page or beside another window, they stay in their usual
/// place.
/// </summary>
public sealed class Aside : Component
{
    const float Rim = 20;

    protected override void OnEnable() => Fit();

    protected override void OnDisable() => Fit();

    protected override void OnLateUpdate() => Fit();

    void Fit()
    {
        bool isAlone = Enabled && Screen.IsWide && SceneObject.FindAbove<CanvasScaler>() is { IsBroad: false, Shift: 0 };
        var place = new Vector2(isAlone ? Screen.SideMargin - Rim : 0, 0);
        if (RectTransform.AnchoredPosition != place) RectTransform.AnchoredPosition = place;
    }
}
