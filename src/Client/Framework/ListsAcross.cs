namespace DeepUI;

/// <summary>Two lists that show the same: one from top to bottom, one from left to right for a page that is broad.</summary>
public static class ListsAcross
{
    /// <summary>Shows the one for which the page has room, and hides the other.</summary>
    public static SkelnLoopListView OrInBroad(this SkelnLoopListView down, SkelnLoopListView across)
    {
        bool isBroad = Columns.IsBroad(down.SceneObject);
        down.SceneObject.Active = !isBroad;
        across.SceneObject.Active = isBroad;
        return isBroad ? across : down;
    }
}
