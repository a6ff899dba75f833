namespace UI;

public sealed class UIChapterAwardPopHeroNewData : PopupData
{
    public int heroId;

    /// <summary>Localized texts. If one is empty, the window's text stays unchanged.</summary>
    public string SkillDes = "", PosDes = "";
}

/// <summary>Introduces a hero who has joined.</summary>
[Popup("GameChapter/FTE_hero_unlock")]
public sealed class UIChapterAwardPopHeroNew() : AnnouncementPopup(TriggerGuideEnum.UIChapterAwardPopHeroClose)
{
    [PopupField("Root/black_bg")] SceneObject sheet;

    protected override void OnShown()
    {
        if (Data is not UIChapterAwardPopHeroNewData news || CH<CR8Hero>.I(news.heroId) is not { } hero)
            return;

        HeroFigure.Show(sheet.Child("Hero_skeletal"), hero, hero.BustIcon);
        HeroFigure.ShowGrade(sheet.Get<Image>("GradeBG/BG"), sheet.Get<Image>("GradeBG/BG/Ico"), hero);
        Game.Utils.HeroUtils.SetHeroStarItem(sheet.Child("hero_infor/StarNode"), HeroGameData.I.GenVirtualHeroData(hero.Id, 1).StarLv);
        UIHelper.SetImage(sheet.Get<Image>("hero_infor/attribute"), UIHelper.GetAttributeDisplayKey(hero.SoldiersType), "Attribute");
        sheet.Get<Text>("hero_infor/name").Value = LocalizationMgr.Get(hero.Name);
        if (news.SkillDes != "") sheet.Get<Text>("hero_des").Value = news.SkillDes;
        if (news.PosDes != "") sheet.Get<Text>("text_bg/text").Value = news.PosDes;
    }
}
