namespace UI;

/// <summary>Up to four cells that show what a reward holds. More isn't shown.</summary>
sealed class PrizeCells(SceneObject root)
{
    readonly ItemNewWidget[] cells = [.. Enumerable.Range(1, 4).Select(number => new ItemNewWidget(root.Child($"Item{number}")))];

    /// <param name="rewardId">A row of <see cref="CReward"/>.</param>
    public void Show(int rewardId)
    {
        var view = CH<CReward>.I(rewardId)?.View ?? [];
        foreach (var (index, cell) in cells.Index())
        {
            cell.SetRootVisible(index < view.Count);
            if (index < view.Count) cell.SetData(view[index]);
        }
    }
}
