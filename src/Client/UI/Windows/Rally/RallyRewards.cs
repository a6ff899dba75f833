namespace UI;

/// <summary>Lists of possible rewards.</summary>
static class RallyRewards
{
    /// <param name="content">Its first child is the template for the others.</param>
    public static void Fill(SceneObject content, IReadOnlyList<CValTypId_isi> rewards) => UIHelper.FillList(content, rewards, Show);

    /// <summary>Shows as many items of a reward as there are cells.</summary>
    public static void ShowCells(SceneObject content, int reward) =>
        UIHelper.FillSlots(content.Children, CH<CReward>.I(reward)?.View ?? [], Show);

    public static void Show(SceneObject cell, CValTypId_isi reward) =>
        UIItemNewUtils.SetData(cell, new TypIDVal { typ = reward.Typ, ID = reward.Id, val = reward.Val });
}
