namespace UI;

/// <summary>Lists the power and bonuses of every level of a technology.</summary>
[Beside(typeof(UIBuildingTechLevelUp))]
[Popup("Hero/UIcj_infotmation")]
public sealed class UIBuildingTechLevelInfo : HistoricPopupLayer
{
    [PopupField("Root/sp_bg/Title")] Text labName;
    [PopupField("Root/sp_bg/sp_icon")] Image imgIcon;
    [PopupField("Root/sp_bg/des")] Text labDesc;
    [PopupField("Root/sp_bg/List/viewprot/Gruop")] SceneObject levels;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    protected override void OnShown()
    {
        if (InitData is not CreateData data) return;

        var tech = Research.Of(data.TechTypeID);
        labName.Value = tech.Name;
        labDesc.Value = tech.Desc;
        tech.ShowIcon(imgIcon);
        List<CR8Tech> rows = [.. Enumerable.Range(1, tech.MaxLevel).Select(tech.GetCfg).OfType<CR8Tech>()];
        UIHelper.FillList(levels, rows, ShowLevel);
    }

    /// <summary>Fills the entry for a level, whose height depends on its number of lines.</summary>
    static void ShowLevel(SceneObject entry, CR8Tech row)
    {
        entry.Get<Text>("left_di/sp_di/num").Value = $"{row.Level}";
        entry.Get<Text>("right_di/powar_icon/num").Value = $"{row.PowerUp}";

        var bonuses = row.AddBuffProperty.Select((id, i) =>
            new AttrInfo(Research.PropertyName(id), row.BonusText(i, row.AddBuffPropertyValue[i]), IsSpecial: false));
        var opened = row.Modules.Select(name => new AttrInfo(name, "", IsSpecial: true));
        List<AttrInfo> infos = [.. bonuses, .. opened];
        UIHelper.FillList(entry.Child("Lines"), infos, (line, info) => info.Show(line));
    }

    public sealed class CreateData : PopupData
    {
        public int TechTypeID;
    }

    /// <param name="IsSpecial">Whether the line names a feature that the level unlocks.</param>
    sealed record AttrInfo(string Name, string Value, bool IsSpecial)
    {
        public void Show(SceneObject line)
        {
            line.Get<Text>("Group/des").Value = IsSpecial ? UIHelper.Colored(Name, "link") : Name;
            line.Get<Text>("Group/num").Value = Value;
            line.Child("BG1").Active = !IsSpecial;
            line.Child("BG2").Active = IsSpecial;
        }
    }
}
