namespace DeepUI;

/// <summary>For windows that have the same list twice: a vertical one, and a horizontal one for broad pages.</summary>
public static class ResponsiveLists
{
    /// <summary>Shows and returns the list that suits the width of the page, and hides the other.</summary>
    public static SkelnLoopListView PickByWidth(this SkelnLoopListView down, SkelnLoopListView across)
    {
        bool isBroad = Columns.IsBroad(down.SceneObject);
        down.SceneObject.Active = !isBroad;
        across.SceneObject.Active = isBroad;
        return isBroad ? across : down;
    }
}
