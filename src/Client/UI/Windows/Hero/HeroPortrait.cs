using Game.Data;
using Game.Utils;

namespace UI;

/// <summary>A hero on its little stage, with name, grade, kind, stars and power. It answers a touch, and its grade leads to the full picture.</summary>
sealed class HeroPortrait
{
    readonly UIHero_Voice _heroVoice = new();
    readonly SceneObject page;

    public HeroPortrait(SceneObject page)
    {
        this.page = page;
        page.Child("skeletalclick").OnClick(_heroVoice.OnHeroTouch);
    }

    public void Show(CR8Hero hero, int level, int stars, bool playVoice)
    {
        page.Get<Text>("Top/NameText").Value = $"{UIHeroNewUtils.LevelText(level)} {LocalizationMgr.Get(hero.Name)}";
        UIHeroNewUtils.SetGrade(page.Child("Top/GradeIcon"), hero.HeroLetter);
        page.Child("Top/GradeIcon").OnClick(() => PopupManager.I.ShowLayer<HeroShowView>(
            new UIHeroInfoPopData { heroData = GameData.I.HeroData.GenVirtualHeroData(hero.Id, level), isGet = true }));
        UIHeroNewUtils.SetSoldierKind(page.Get<Image>("Top/NameText/AttributeImage"), hero.SoldiersType);
        HeroUtils.SetHeroStarItem(page.Child("Top/StarNode"), stars);
        _heroVoice.SetHeroData(hero.Id, HeroFigure.Show(page.Child("HeroSkeletal"), hero, hero.BustIcon), playVoice);
    }

    public void ShowPower(long power) => page.Get<Text>("Info/powerInfo/Text").Value = UIStringUtils.ExchangeValue(power);

    public void Clear()
    {
        _heroVoice.ClearData();
        HeroFigure.Show(page.Child("HeroSkeletal"), null);
    }
}
