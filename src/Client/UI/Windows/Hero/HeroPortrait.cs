namespace UI;

/// <summary>
/// A hero's figure with name, grade, soldier type, stars and power. The figure reacts to clicks, and the grade opens the full picture.
/// </summary>
sealed class HeroPortrait
{
    readonly UIHero_Voice heroVoice = new();
    readonly SceneObject page;

    public HeroPortrait(SceneObject page)
    {
        this.page = page;
        page.Child("skeletalclick").OnClick(heroVoice.OnHeroTouch);
    }

    /// <param name="hero">Has no id in a preview, even if the player owns the hero.</param>
    public void Show(HeroData hero, int stars, bool playVoice)
    {
        if (hero.HeroCfg is not { } row) return;

        page.Get<Text>("Top/NameText").Value = $"{UIHeroNewUtils.LevelText(hero.Level)} {LocalizationMgr.Get(row.Name)}";
        UIHeroNewUtils.SetGrade(page.Child("Top/GradeIcon"), row.HeroLetter);
        page.Child("Top/GradeIcon").OnClick(() => ShowFullFigure(hero));
        UIHeroNewUtils.SetSoldierKind(page.Get<Image>("Top/NameText/AttributeImage"), row.SoldiersType);
        HeroUtils.SetHeroStarItem(page.Child("Top/StarNode"), stars);
        heroVoice.SetHeroData(row.Id, HeroFigure.Show(page.Child("HeroSkeletal"), row, row.BustIcon), playVoice);
    }

    public void ShowPower(long power) => page.Get<Text>("Info/powerInfo/Text").Value = UIStringUtils.ExchangeValue(power);

    public void Clear()
    {
        heroVoice.ClearData();
        HeroFigure.Show(page.Child("HeroSkeletal"), null);
    }

    /// <summary>Opens the full picture: as a layer from a hero's page, or as a panel from a preview, which would cover a layer.</summary>
    static void ShowFullFigure(HeroData hero)
    {
        var card = new UIHeroInfoPopData
        {
            heroData = hero,
            isGet = hero.HeroId > 0,
            isShowGetBtn = HeroGameData.I.FindSamePerson(hero.HeroCfg!) == null,
        };
        if (card.isGet)
            PopupManager.I.ShowLayer<HeroShowView>(card);
        else
            PopupManager.I.ShowPanel<HeroShowView>(card);
    }
}
