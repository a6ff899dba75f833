namespace UI;

/// <summary>Up to four cells that show what a reward holds. More isn't shown.</summary>
sealed class PrizeCells(SceneObject root)
{
    readonly ItemNewWidget[] cells = [.. UIHelper.NumberedNodes(root, "Item", 4).Select(node => new ItemNewWidget(node))];

    /// <param name="rewardId">A row of <see cref="CReward"/>.</param>
    public void Show(int rewardId) =>
        UIHelper.FillSlots(cells, CH<CReward>.I(rewardId)?.View ?? [], (cell, thing) => cell.SetData(thing));
}
