namespace UI;

public sealed class UIChapterAwardDataHero : PopupData
{
    public int heroId;

    /// <summary>The stage that offers the hero as a reward; 0 if the player has just received the hero.</summary>
    public int levelId;

    /// <summary>
    /// Whether to show a close button and a button that leads into battle. If false, a click on the background closes the window.
    /// </summary>
    public bool showBattleFlag;

    /// <summary>Whether the hero is a drawn card rather than a reward.</summary>
    public bool isHeroCard;

    /// <summary>Whether closing the window fires <see cref="TEventType.ShowNextCardEffect"/>.</summary>
    public bool isSendEvent;
}

/// <summary>A hero with grade, stars and skills, shown as a reward or as a drawn card.</summary>
[Popup("Hero/UIHero1", IsNews = true)]
public sealed class UIChapterAwardPopHero : HistoricPopup
{
    const int SkillSlots = 4;

    [PopupField("PrizeOf")] SceneObject prizeSource;
    [PopupField("Root/CloseBtn")] SceneObject closeButton;
    [PopupField("Train")] SceneObject battleButton;
    [PopupField("Close_mask")] SceneObject closeMask;
    [PopupField("Root/Tips_des")] SceneObject closeHint;

    readonly UIHero_Voice voice = new();
    Aside aside = null!;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override bool PopBackEnabled => true;

    UIChapterAwardDataHero Award => (UIChapterAwardDataHero)Data!;

    protected override void OnLoad()
    {
        aside = sceneObject.AllBelow<Aside>(inactive: true).Single();
        closeMask.OnClick(Hide);
        battleButton.OnClick(GoToBattle);
        sceneObject.Child("HeroClick").OnClick(voice.OnHeroTouch);
    }

    protected override void OnShown()
    {
        ShowContext();
        if (Unknown.RowOrReport<CR8Hero>(Award.heroId) is { } hero) ShowHero(hero);
    }

    protected override void OnHidden()
    {
        voice.ClearData();
        if (Award.isSendEvent) EventMgr.FireEvent(TEventType.ShowNextCardEffect, 0);
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.UIChapterAwardPopHeroClose, LevelGameData.I.CurrGameLevel);
    }

    /// <summary>Shows which stage offers the hero, and the buttons that fit the window's purpose.</summary>
    void ShowContext()
    {
        bool leadsToBattle = Award.showBattleFlag;
        closeButton.Active = leadsToBattle;
        battleButton.Active = leadsToBattle;
        aside.Enabled = leadsToBattle;
        closeMask.Active = !leadsToBattle;
        closeHint.Active = !leadsToBattle;

        prizeSource.Active = Award.levelId != 0;
        prizeSource.Get<Text>().Value = LocalizationMgr.Format("Chapter_prize_of_stage", Award.levelId);
        sceneObject.Child("hero_di").Active = !Award.isHeroCard;
    }

    void ShowHero(CR8Hero hero)
    {
        sceneObject.Child("Txt_bg").Active = !Award.isHeroCard && IsNew(hero);
        sceneObject.Get<Text>("name/Name").Value = LocalizationMgr.Get(hero.Name);
        UIHelper.SetImage(sceneObject.Get<Image>("name/Icon"), UIHelper.GetHeroAbilityByKey(hero.SoldiersType), "Attribute");
        HeroFigure.ShowGrade(sceneObject.Get<Image>("GradeIcon_bg"), sceneObject.Get<Image>("GradeIcon_bg/GradeIcon"), hero);
        HeroUtils.SetHeroStarItem(sceneObject.Child("StarNode"), hero.StarRating);
        voice.SetHeroData(hero.Id, HeroFigure.Show(sceneObject.Child("HeroSkeletalNode"), hero), autoPlay: true);
        ShowSkills(hero);
    }

    /// <summary>Whether the hero is new to the player. An offered reward isn't owned yet, whereas a hero already won is.</summary>
    bool IsNew(CR8Hero hero)
    {
        int ownedOfNew = Award.levelId != 0 ? 0 : 1;
        return HeroGameData.I.CountSamePerson(hero) <= ownedOfNew;
    }

    void GoToBattle()
    {
        Close();
        EventMgr.FireEvent(TEventType.FightBtnClick);
    }

    void ShowSkills(CR8Hero hero)
    {
        var slots = UIHelper.NumberedNodes(sceneObject, "SkillInfo/BG/SkillItem", SkillSlots);
        UIHelper.FillSlots(slots, [.. HeroSkill.AllOf(hero)], (slot, skill) => ShowSkill(slot.Child("Root"), hero, skill));
    }

    /// <summary>Shows a skill at its first level. It is grey if the hero can never unlock it.</summary>
    static void ShowSkill(SceneObject cell, CR8Hero hero, HeroSkill skill)
    {
        const int level = 1;
        var look = skill.Look(level);
        bool isReachable = skill.HeroLevelFor(level) != null;

        var icon = cell.Get<Image>("Icon");
        UIHelper.SetImage(icon, look?.Icon ?? "", "HeroSkill");
        icon.Grey = !isReachable;
        cell.Child("Lock").Active = !isReachable;
        cell.Child("LvBg").Active = isReachable;
        cell.Child("LvText").Active = isReachable;

        cell.Transform.LocalScale = new(skill.IsActive ? 1 : .8f);
        cell.Get<Text>("NameText").Value = look?.Name ?? "";
        cell.OnClick(() => UIBubbleTipsMgr.I.ShowHeroSkillTips(
            skill.IsActive, skill.BaseId + level, hero.Id, cell.Transform.Position));
    }
}
