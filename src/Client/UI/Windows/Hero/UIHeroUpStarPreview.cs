namespace UI;

public sealed class UIHeroUpStarPreviewData : PopupData
{
    public long heroId;
}

/// <summary>All steps in which a hero can gain stars, with the heroes that each one costs.</summary>
[Popup("Hero/UIHeroEvolutionPreview")]
public sealed class UIHeroUpStarPreview : HistoricPopupLayer
{
    [PopupField("Root/Scroll")] ExpandCircularScrollView list;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    static TableSet Tables => TableSet.Current;

    protected override void OnShown()
    {
        if (HeroGameData.I.GetHeroById(((UIHeroUpStarPreviewData)Data!).heroId) is not { HeroCfg: { } row } hero)
            return;

        // Heroes who join with several stars start at that number.
        int lowestRow = Tables.HeroAtStar(row, 1);
        int first = Enumerable.Range(1, TableSet.TopStarRating).Last(star => Tables.HeroAtStar(row, star) == lowestRow);
        int last = Tables.MaxStar(row) < TableSet.TopStarRating ? Tables.MaxStar(row) : TableSet.TopStarRating + TableSet.MaxAwakeLevel;

        list.ShowRows(last - first, (line, place) => Fill(line, row, first + place));
        list.ShowRow(hero.StarLv - first);
    }

    static HeroData At(CR8Hero row, int stars)
    {
        int rating = Math.Min(stars, TableSet.TopStarRating);
        return new HeroData(new cspb.HeroData { cfgId = Tables.HeroAtStar(row, rating), level = 1, awake = stars - rating });
    }

    /// <param name="stars">The hero's stars before the step.</param>
    static void Fill(SceneObject line, CR8Hero row, int stars)
    {
        var before = At(row, stars);
        UIHeroNewUtils.SetHeroItemData(line.Child("HeroItemNew0"), before);
        UIHeroNewUtils.SetHeroItemData(line.Child("HeroItemNew3"), At(row, stars + 1));
        line.Get<Text>("HeroItemNew0/name").Value = LocalizationMgr.Get("Hero_Star_Preview_Own");
        line.Get<Text>("HeroItemNew3/name").Value = LocalizationMgr.Format("Hero_Star_Level_Up_STAR", stars + 1);

        var costs = Tables.StarCosts(before.HeroCfg!, before.AwakeLv);
        for (int i = 1; i <= 2; i++)
        {
            var card = line.Child($"HeroItemNew{i}");
            card.Active = i <= costs.Count;
            if (!card.Active) continue;

            StarCostCard.Show(card, costs[i - 1], before.HeroCfg!);
            card.Get<Text>("name").Value = StarCostCard.Describe(costs[i - 1], before.HeroCfg!);
        }

        line.Child("sp_jia").Active = costs.Count > 1;
    }
}
