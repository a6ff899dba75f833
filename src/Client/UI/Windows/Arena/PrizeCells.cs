namespace UI;

/// <summary>Up to four cells with the contents of a reward. Any further items are left out.</summary>
sealed class PrizeCells(SceneObject root)
{
    readonly ItemNewWidget[] cells = [.. UIHelper.NumberedNodes(root, "Item", 4).Select(node => new ItemNewWidget(node))];

    /// <param name="rewardId">Id of a <see cref="CReward"/> row.</param>
    public void Show(int rewardId) =>
        UIHelper.FillSlots(cells, CH<CReward>.I(rewardId)?.View ?? [], (cell, reward) => cell.SetData(reward));
}
