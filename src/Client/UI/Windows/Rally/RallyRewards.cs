namespace UI;

/// <summary>Lists of possible rewards. The first child is the template.</summary>
static class RallyRewards
{
    public static void Fill(SceneObject content, IReadOnlyList<CValTypId_isi> things) => UIHelper.FillList(content, things, Show);

    /// <summary>Shows as many items of a reward as there are cells.</summary>
    public static void ShowCells(SceneObject content, int reward) =>
        UIHelper.FillSlots(content.Children, CH<CReward>.I(reward)?.View ?? [], Show);

    public static void Show(SceneObject cell, CValTypId_isi thing) =>
        UIItemNewUtils.SetData(cell, new TypIDVal { typ = thing.Typ, ID = thing.Id, val = thing.Val });
}
