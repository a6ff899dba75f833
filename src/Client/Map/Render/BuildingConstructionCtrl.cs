namespace Render;

/// <summary>The scaffold around a building that is being upgraded. Its style depends on the size of the building.</summary>
public sealed class BuildingConstructionCtrl : Component
{
    const string ChildNodePrefix = "Style";

    /// <summary>How long the scaffold takes to rise from the ground.</summary>
    const float BuildSeconds = .5f;

    int shownStyle;

    /// <param name="attachTrans">The building that the scaffold is attached to.</param>
    /// <param name="numBuildingCell">The width of the building, in cells of the city's grid.</param>
    public void Init(Transform attachTrans, int numBuildingCell, float cellSize)
    {
        SceneObject.SetParent(attachTrans.SceneObject, keepPlace: false);
        Transform.ResetLocal();
        Transform.LocalScale = new(1, 0, 1);
        LocationMgr.ScaleTo(Transform, new(numBuildingCell * cellSize), BuildSeconds);

        shownStyle = StyleFor(numBuildingCell);
        foreach (var style in SceneObject.Children)
            style.Active = style.Name == ChildName(shownStyle);
    }

    /// <summary>Shows or hides the scaffold.</summary>
    public void ToggleWorker(bool show) => SceneObject.FindChild(ChildName(shownStyle)).Alive?.Active = show;

    public void DeInit() => SceneObject.Destroy();

    static string ChildName(int style) => $"{ChildNodePrefix}{style}";

    static int StyleFor(int numBuildingCell) => numBuildingCell switch
    {
        < 4 => 1,
        < 6 => 2,
        < 8 => 3,
        _ => 4,
    };
}
