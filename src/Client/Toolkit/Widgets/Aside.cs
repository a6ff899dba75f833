namespace UI;

/// <summary>
/// In a wide screen the sheets in this node stand at its right, and leave in sight what they are about: the road, or the city's houses. As
/// a broad page, and beside another window, they stand as everywhere.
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
        var place = new Vector2(isAlone ? Screen.SideRoom - Rim : 0, 0);
        if (RectTransform.AnchoredPosition != place) RectTransform.AnchoredPosition = place;
    }
}
