namespace UI;

public sealed class UIHeroPowerInfoData : PopupData
{
    /// <summary>Number of the line-up, from 1; 0 for none.</summary>
    public int troopIndex;

    public int heroModelID, level, star, starStep;

    /// <summary>Power that the line-up is still missing after losses. Deducted from the total.</summary>
    public long wounded;

    /// <summary>If set, explains only this hero's power. The other fields must then keep their defaults.</summary>
    public HeroData? hero;
}

/// <summary>Breakdown of a line-up's or a hero's power.</summary>
[Popup("Hero/UIHeroPowerInfo")]
public sealed class UIHeroPowerInfo : BasePopup
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/Content/Top/HeroItem")] SceneObject heroItem;
    [PopupField("Root/Content/Top/Name")] Text troopName;
    [PopupField("Root/Content/Top/Power/PowerNum")] Text powerNum;
    [PopupField("Root/Content/Power")] UIGrid powerGrid;

    public override bool PopBackEnabled => true;

    /// <summary>Explains the power of a line-up, below its leader's portrait.</summary>
    /// <param name="index">Number of the line-up among the unlocked ones, from 1.</param>
    /// <param name="wounded">Power that is missing until the line-up has recovered.</param>
    public static void OpenForLineUp(int index, Lineup lineup, long wounded = 0)
    {
        if (lineup.heroes is not [var leader, ..] || HeroGameData.I.GetHeroById(leader.heroID) is not { } hero)
            return;

        PopupManager.I.ShowDialog<UIHeroPowerInfo>(new UIHeroPowerInfoData
        {
            heroModelID = hero.ModelId, level = hero.Level, star = hero.Star, starStep = hero.StarStep, troopIndex = index,
            wounded = wounded,
        });
    }

    protected override void OnDataReady()
    {
        var shown = (UIHeroPowerInfoData)Data!;
        UIHeroNewUtils.SetData(heroItem, HeroOf(shown));
        title.Value = LocalizationMgr.Get(shown.hero == null ? "Power_troops" : "Power_hero_name");
        troopName.Value = shown.hero is { HeroCfg: { } row } ? LocalizationMgr.Get(row.Name)
            : shown.troopIndex > 0 ? LocalizationMgr.Format("Troops_Setting_Troop", shown.troopIndex)
            : "";

        var power = PowerOf(shown);
        powerNum.Value = UIStringUtils.ExchangeCostValue(power.total - shown.wounded);
        powerGrid.Clear();
        AddSource(1, power.soldierBase);
        AddSource(2, power.soldierEvo);
        AddSource(3, power.heroBase);
        AddSource(4, power.heroStar);
        AddSource(5, power.lineUpSkill);
        AddSource(6, power.tech);
        AddSource(7, power.skin);
        AddSource(9, power.unionBuilding);
        if (shown.wounded > 0) ShortageColor.Show(AddRow("Mail_War_Report_Wounded", -shown.wounded), lacking: true);
    }

    static HeroData HeroOf(UIHeroPowerInfoData shown) =>
        shown.hero ?? new(heroId: 0, shown.heroModelID, shown.star, shown.level, exp: 0, shown.starStep, HeroStatusIdle);

    /// <summary>The line-up's power or, if there is none, that of the hero alone.</summary>
    static ShowPower PowerOf(UIHeroPowerInfoData shown)
    {
        var lineUps = LineUpGameData.I;
        if (shown.troopIndex > 0 && lineUps.GetLineUpDataByIndex(lineUps.lockedList[shown.troopIndex - 1]) is { } lineup)
            return FormulaCalculate.PowerBreakdownOf(lineup);

        var hero = HeroOf(shown);
        HeroUtils.GetHeroPowerFrom(hero, hero.Level, hero.Star, hero.StarStep, out var power);
        return power;
    }

    void AddSource(int number, long power) => AddRow($"Power_Details_0{number}", power);

    Text AddRow(string title, long power)
    {
        var row = powerGrid.AddItem();
        row.Get<Text>("Title").Value = LocalizationMgr.Get(title);
        var number = row.Get<Text>("Num");
        number.Value = UIStringUtils.ExchangeCostValue(power);
        return number;
    }
}
