namespace UI;

/// <summary>Rows of things to win. The first child is the prototype.</summary>
static class RallyRewards
{
    public static void Fill(SceneObject content, IReadOnlyList<CValTypId_isi> things) => UIHelper.FillList(content, things, Show);

    /// <summary>Shows as many of a reward's things as there are cells.</summary>
    public static void ShowCells(SceneObject content, int reward) =>
        UIHelper.FillSlots(content.Children, CH<CReward>.I(reward)?.View ?? [], Show);

    public static void Show(SceneObject cell, CValTypId_isi thing) =>
        UIItemNewUtils.SetData(cell, new TypIDVal { typ = thing.Typ, ID = thing.Id, val = thing.Val });
}
