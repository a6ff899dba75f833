namespace UI;

public sealed class UIHeroUpStarData : UIData
{
    public HeroData preHeroData = null!, nextHeroData = null!;
}

/// <summary>Compares a hero before and after a step towards their next star.</summary>
[Popup("Hero/UIHeroUpStar")]
public sealed class UIHeroUpStar : BasePopup
{
    [PopupField("Root/Close")] SceneObject bgClose;
    [PopupField("Root/Left/HeroItem")] SceneObject preHeroItem;
    [PopupField("Root/Right/HeroItem")] SceneObject nextHeroItem;
    [PopupField("Root/Left/NewSlider")] UIHeroStarStep preHeroStarStep;
    [PopupField("Root/Right/NewSlider")] UIHeroStarStep nextHeroStarStep;
    [PopupField("Root/Power/LeftPower/Text")] Text preHeroPower;
    [PopupField("Root/Power/RightPower/Text")] Text nextHeroPower;
    [PopupField("Root/Left/Text")] Text preHeroStarText;
    [PopupField("Root/Right/Text")] Text nextHeroStarText;

    public override bool PopBackEnabled => true;

    protected override void OnStart() => bgClose.OnClick(() => Close());

    protected override void OnOpenStart()
    {
        if (Data is not UIHeroUpStarData heroes) return;

        Show(heroes.preHeroData, preHeroItem, preHeroStarStep, preHeroPower, preHeroStarText);
        Show(heroes.nextHeroData, nextHeroItem, nextHeroStarStep, nextHeroPower, nextHeroStarText);
    }

    static void Show(HeroData hero, SceneObject card, UIHeroStarStep steps, Text power, Text stars)
    {
        UIHeroNewUtils.SetData(card, hero);
        steps.InitData(hero, playEffect: false);

        HeroUtils.GetHeroPowerFrom(hero, hero.Level, hero.Star, hero.StarStep, out var sources);
        power.Value = UIStringUtils.ExchangeCostValue(sources.total);

        stars.Value = LocalizationMgr.Format("Hero_Star_Level_Up_STAR", hero.Star);
        if (!hero.MaxStar(out _))
            stars.Value += LocalizationMgr.Format("Hero_Star_Level_Up_STAGE", hero.StarStep);
    }
}
