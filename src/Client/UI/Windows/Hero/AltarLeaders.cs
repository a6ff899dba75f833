namespace UI;

/// <summary>The five strongest heroes. Until the altar is unsealed, they give it their lowest level.</summary>
sealed class AltarLeaders(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Whether all five have grown as far as they can without the altar.</summary>
    public static bool AreAtTop => Leaders.All(leader => leader?.isOpenAwake() == true && leader.IsLevelMax());

    /// <summary>Always five; null where there is no hero.</summary>
    static IEnumerable<HeroData?> Leaders => HeroGameData.I.GetLvTop5HeroIdList().Select(HeroGameData.I.GetHeroById);

    /// <summary>Shows the five. The lowest level, which counts, stands first.</summary>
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
