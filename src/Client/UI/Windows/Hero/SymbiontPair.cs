namespace UI;

/// <summary>A symbiont and the partner whose level and stars they take over.</summary>
public abstract class SymbiontPair : HistoricPopupLayer
{
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected static Game.Data.HeroGameData Heroes => HeroGameData.I;

    protected HeroData? Symbiont => Heroes.GetHeroById(((UIHeroSymbiontMainData)Data!).heroUniqueId);

    /// <summary>Text keys of the messages for a symbiont who is marching, in a line-up or on the board.</summary>
    protected abstract (string Marching, string InLineUp, string OnBoard) Obstacles { get; }

    protected static void ShowHero(SceneObject panel, HeroData? hero)
    {
        foreach (string part in (string[])["NameText", "LevelBg", "StarBG", "GradeIcon"])
            panel.Child(part).Active = hero != null;
        HeroFigure.Show(panel.Child("HeroSkeletal"), hero?.HeroCfg, hero?.HeroCfg?.BustIcon);
        if (hero is not { HeroCfg: { } row }) return;

        panel.Get<Text>("NameText").Value = LocalizationMgr.Get(row.Name);
        panel.Get<Text>("LevelBg/Text").Value = UIHeroNewUtils.LevelText(hero.Level);
        UIHeroNewUtils.SetGrade(panel.Child("GradeIcon"), row.HeroLetter);
        UIHeroNewUtils.SetSoldierKind(panel.Get<Image>("LevelBg/Icon"), row.SoldiersType);
        HeroUtils.SetHeroStarItem(panel.Child("StarBG"), hero.StarLv);
    }

    /// <summary>Text key of the message if the symbiont is in use and can't change partners now; null if they can.</summary>
    protected string? ObstacleFor(HeroData symbiont)
    {
        if (symbiont.isOutCityMarch()) return Obstacles.Marching;
        if (symbiont.isInLineUp()) return Obstacles.InLineUp;

        return symbiont.isInGameChapterFormation() ? Obstacles.OnBoard : null;
    }
}
