namespace UI;

/// <summary>The five heroes outside the altar with the highest levels, which determine the altar's level until it is unsealed.</summary>
sealed class AltarLeaders(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Whether all five have reached the highest level that is possible without the altar.</summary>
    public static bool AreAtMaxLevel => Leaders.All(leader => leader?.isOpenAwake() == true && leader.IsLevelMax());

    /// <summary>Always five entries; null for each missing hero.</summary>
    static IEnumerable<HeroData?> Leaders => HeroGameData.I.GetLvTop5HeroIdList().Select(HeroGameData.I.GetHeroById);

    /// <summary>Shows the heroes, starting with the lowest level.</summary>
    public void Show()
    {
        const int last = int.MaxValue;
        foreach (var (index, leader) in Leaders.OrderBy(leader => leader?.Level ?? last).Index())
            ShowLeader(index + 1, leader);
    }

    protected override void OnInit() =>
        rootObj.Child("CposClickNode").OnClick(() => FloatTips.FloatKey("Symbiosis_Altar_Leveltips"));

    void ShowLeader(int place, HeroData? leader)
    {
        var badge = rootObj.Child($"TextBg_{place}");
        rootObj.Child($"DefaultHero_{place}").Active = leader == null;
        HeroFigure.Show(rootObj.Child($"HeroSkeletal_{place}"), leader?.HeroCfg, leader?.HeroCfg?.BustIcon);
        badge.Active = leader != null;
        badge.Get<Text>("Text").Value = UIHeroNewUtils.LevelText(leader?.Level ?? 0);
    }
}
