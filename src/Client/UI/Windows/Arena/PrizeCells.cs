namespace UI;

/// <summary>Up to four cells that show what a reward holds. More isn't shown.</summary>
sealed class PrizeCells(SceneObject root)
{
    readonly ItemNewWidget[] cells = [.. Enumerable.Range(1, 4).Select(number => new ItemNewWidget(root.Child($"Item{number}")))];

    /// <param name="rewardId">A row of <see cref="CReward"/>.</param>
    public void Show(int rewardId) =>
        UIHelper.FillSlots(cells, CH<CReward>.I(rewardId)?.View ?? [], (cell, thing) => cell.SetData(thing));
}
