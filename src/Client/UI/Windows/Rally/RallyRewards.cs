namespace UI;

/// <summary>Rows of things to win. The first child is the prototype.</summary>
static class RallyRewards
{
    public static void Fill(SceneObject content, IReadOnlyList<CValTypId_isi> things)
    {
        while (content.Children.Count < things.Count) content.Children[0].Clone(content);
        foreach (var (place, cell) in content.Children.ToArray().Index())
        {
            cell.Active = place < things.Count;
            if (cell.Active) Show(cell, things[place]);
        }
    }

    /// <summary>Shows as many of a reward's things as there are cells.</summary>
    public static void ShowCells(SceneObject content, int reward)
    {
        var things = CH<CReward>.I(reward)?.View ?? [];
        foreach (var (place, cell) in content.Children.Index())
        {
            cell.Active = place < things.Count;
            if (cell.Active) Show(cell, things[place]);
        }
    }

    public static void Show(SceneObject cell, CValTypId_isi thing) =>
        UIItemNewUtils.SetData(cell, new TypIDVal { typ = thing.Typ, ID = thing.Id, val = thing.Val });
}
