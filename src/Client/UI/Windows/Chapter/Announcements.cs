using Dizi.UI;

namespace UI;

/// <summary>News after a won stage, with one button. A guide may go on where it ends.</summary>
public abstract class AnnouncementPopup(TriggerGuideEnum moment = TriggerGuideEnum.None) : HistoricPopup
{
    public override bool PopBackEnabled => true;

    protected override void OnHidden() => GuideConfig.DoTriigerGuide(moment, LevelGameData.I.CurrGameLevel);
}

/// <summary>Tells of a new kind of item.</summary>
[Popup("GameChapter/FTE_prop_unlock")]
public sealed class UIChapterAwardPopCard() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterAwardPopCard);

/// <summary>Tells that the first era ends, once its last stage has been won.</summary>
[Popup("GameChapter/FTE_era1_finish")]
public sealed class UIChapterEra1Finish() : AnnouncementPopup(TriggerGuideEnum.OnCloseChapterEra1Finish);

/// <summary>Introduces the kind of soldier that a stage has opened.</summary>
[Popup("GameChapter/fte_talk")]
public sealed class UIChapterHeroShow : AnnouncementPopup
{
    [PopupField("Root/black_bg/hero_icon")] Image picture;
    [PopupField("Root/black_bg/sp_di/Image")] Text soldierName;
    [PopupField("Root/black_bg/soldier_des")] Text description;
    [PopupField("Root/black_bg/text")] Text advice;

    protected override void OnShown()
    {
        if (Data is not UIChapterAwardData { levelCfg: { AwardKind: AwardKind.Soldier, NewSoldier: { } soldier } })
            return;

        UICmpTools.SetSoldierPicture(picture, soldier.Picture, asyncMode: false);
        soldierName.Value = LocalizationMgr.Get(soldier.Name);
        description.Value = LocalizationMgr.Get(soldier.Desc);
        advice.Value = LocalizationMgr.Get(soldier.RecommendDesc);
        advice.SceneObject.Active = advice.Value != description.Value;
    }
}

public sealed class UIChapterAwardPopHeroNewData : PopupData
{
    public int heroId;

    /// <summary>Finished texts. An empty one leaves the template's.</summary>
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
