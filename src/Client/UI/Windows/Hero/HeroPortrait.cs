namespace UI;

/// <summary>
/// A hero on its little stage, with name, grade, kind, stars and power. It answers a touch, and its grade leads to the full picture.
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

    /// <param name="hero">One whom the player doesn't own has no id.</param>
    public void Show(HeroData hero, int stars, bool playVoice)
    {
        if (hero.HeroCfg is not { } row) return;

        page.Get<Text>("Top/NameText").Value = $"{UIHeroNewUtils.LevelText(hero.Level)} {LocalizationMgr.Get(row.Name)}";
        UIHeroNewUtils.SetGrade(page.Child("Top/GradeIcon"), row.HeroLetter);
        page.Child("Top/GradeIcon").OnClick(() => ShowInFull(hero));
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

    /// <summary>The page of an own hero is a layer. Any other has a preview, which is a panel and would hide a layer.</summary>
    static void ShowInFull(HeroData hero)
    {
        var card = new UIHeroInfoPopData
        {
            heroData = hero,
            isGet = hero.HeroId > 0,
            isShowGetBtn = HeroGameData.I.FindSame(hero.HeroCfg!) == null,
        };
        if (card.isGet)
            PopupManager.I.ShowLayer<HeroShowView>(card);
        else
            PopupManager.I.ShowPanel<HeroShowView>(card);
    }
}
