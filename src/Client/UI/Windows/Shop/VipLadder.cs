namespace UI;

/// <summary>Compares the benefits of all VIP levels. Clicking a level shows its gifts.</summary>
public sealed class VipLadder(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title")] Text title;
    [PopupField("Names")] SceneObject names;
    [PopupField("Levels")] SceneObject levels;

    public void SetData(VipData chosen, Action<VipData> onChosen)
    {
        var all = VipGameData.I.Levels;
        var benefits = all.SelectMany(level => level.propList).Select(line => line.title).Distinct().ToList();
        title.Value = LocalizationMgr.Format("Vip_property_title", chosen.vipLv);
        UIHelper.FillList(names, benefits, (name, benefit) => name.Get<Text>().Value = benefit);
        UIHelper.FillList(levels, all, (column, level) =>
        {
            Theme.Recolor(column.Get<Image>(), level == chosen ? "gold" : "cream");
            column.OnClick(() => onChosen(level));
            Fill(column, level, benefits);
        });
    }

    static void Fill(SceneObject column, VipData level, List<string> benefits)
    {
        UIHelper.SetImage(column.Get<Image>("Badge"), $"shop/vip_{level.vipLv}");
        column.Get<Text>("Points").Value = UIStringUtils.ExchangeCostValue(level.vipInfoCfg.Exp);
        UIHelper.FillList(column.Child("Amounts"), benefits, (cell, benefit) =>
        {
            var line = level.propList.FirstOrDefault(each => each.title == benefit);
            cell.Get<Text>("Text").Value = line?.value ?? "–";
            cell.Child("Has").Active = line is { value: "" };
        });
    }
}
