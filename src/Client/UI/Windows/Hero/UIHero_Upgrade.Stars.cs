namespace UI;

// The stars, and the two panels that show what the next step brings. The steps themselves are bought elsewhere.
public sealed partial class UIHero_Upgrade
{
    const string StarFlag = "starUp", SkillFlag = "skillUp";
    const int PreviewSwitch = 31;
    const float StarDelay = .3f;

    [PopupField("Root/HeroNode/Info/Star")] SceneObject starGroup;
    [PopupField("Root/HeroNode/Info/Star/UpStar")] SceneObject starRow;
    [PopupField("Root/HeroNode/Info/Star/UpBtn")] SceneObject starUpBtn;
    [PopupField("Root/HeroNode/Info/Star/UpSkillBtn")] SceneObject skillUpBtn;
    [PopupField("Root/HeroNode/Info/Star/DownBtn")] SceneObject starSubBtn;
    [PopupField("Root/HeroNode/Info/Level/StarSteps/StarStep")] UIHeroStarStep heroStarStep;
    [PopupField("Root/HeroNode/Buttom/StarUpPanel")] SceneObject starPanel;
    [PopupField("Root/HeroNode/Buttom/SkillUpPanel/Skill/Grid")] UIGrid passiveGrid;
    [PopupField("Root/HeroNode/Buttom/SkillUpPanel/SkillUpEffect")] SceneObject skillUpEffect;

    bool AnyPanel => panels.GetBool(LevelFlag) || panels.GetBool(StarFlag) || panels.GetBool(SkillFlag);

    /// <summary>Most heroes buy whole stars, on the page for that; only some go step by step.</summary>
    static bool HasSteps(CR8Hero row) => row.StarStageCost.Exists(cost => cost != "0");

    static bool MayRaiseSkills(HeroData hero) => hero.MaxStar(out _) && !hero.MaxSkillLevel();

    /// <summary>A star takes as many steps as its cost has parts.</summary>
    static (int Star, int Step) NextStep(HeroData hero) =>
        hero.StarStep < hero.HeroCfg?.StarStageCost.ElementAtOrDefault(hero.Star)?.Count(',')
            ? (hero.Star, hero.StarStep + 1)
            : (hero.Star + 1, 0);

    void LoadStarPanels()
    {
        starUpBtn.OnClick(OnClickStarUpBtn);
        starSubBtn.OnClick(CloseStarPanels);
        skillUpBtn.OnClick(OnClickSkillUpBtn);
        sceneObject.Child("Root/HeroNode/Buttom/SkillUpPanel/CloseBtn").OnClick(CloseStarPanels);
    }

    void RefreshStar(bool playEffect)
    {
        if (selectedHeroData is not { HeroCfg: { } row } hero) return;

        if (playEffect)
            NTimer.CountDown(StarDelay, FillStars);
        else
            FillStars();
        heroStarStep.InitData(hero, playEffect);

        void FillStars()
        {
            int stars = HasSteps(row) ? hero.Star : row.StarRating;
            if (selectedHeroData == hero)
                UIHelper.FillList(starRow, row.StarRating, func: (place, star, _) => star.Child("Icon").Active = place < stars);
        }
    }

    void RefreshPanels()
    {
        bool isStarPanel = panels.GetBool(StarFlag), isSkillPanel = panels.GetBool(SkillFlag);
        if (selectedHeroData is not { } hero) return;

        if (panels.GetBool(LevelFlag))
            RefreshLevelPanel();
        else if ((isStarPanel && hero.MaxStar(out _)) || (isSkillPanel && !MayRaiseSkills(hero)))
            CloseStarPanels();
        else if (isStarPanel)
            RefreshStarUpPanel(hero);
        else if (isSkillPanel)
            RefreshSkillUpPanel(hero);
        RefeshLayoutGroup();
    }

    /// <summary>Which of the two panels the hero's stars offer.</summary>
    void RefeshLayoutGroup()
    {
        starUpBtn.Active = !AnyPanel && selectedHeroData?.MaxStar(out _) == false;
        skillUpBtn.Active = !AnyPanel && selectedHeroData is { } hero && MayRaiseSkills(hero) && LSwitchMgr.I.IsFunctionOpen(PreviewSwitch);
        starSubBtn.Active = panels.GetBool(StarFlag);
    }

    void OpenPanel(string flag)
    {
        ClosePanels();
        panels.SetBool(flag, true);
        RefeshLayoutGroup();
    }

    /// <summary>False if none was open.</summary>
    bool ClosePanels()
    {
        bool wasOpen = AnyPanel;
        foreach (string flag in (string[])[LevelFlag, StarFlag, SkillFlag]) panels.SetBool(flag, false);
        levelUpBtn.Active = true;
        levelSubBtn.Active = false;
        if (wasOpen && selectedHeroData != null) ChangeState(HeroOpState.CanUpgrade);
        RefeshLayoutGroup();
        return wasOpen;
    }

    void CloseStarPanels()
    {
        ClosePanels();
        RefreshPower();
        RefreshSkill();
    }

    void OnClickStarUpBtn()
    {
        if (selectedHeroData is not { HeroCfg: { } row } hero) return;

        if (!HasSteps(row))
        {
            OpenPageOf(hero, ShowTabIndex.TAB_4);
            return;
        }

        if (hero.Star == row.StarRating)
        {
            FloatTips.FloatKey("Hero_Star_Already_Full");
            return;
        }

        OpenPanel(StarFlag);
        starPanel.Child("Text").Active = LSwitchMgr.I.IsFunctionOpen(PreviewSwitch);
        RefreshStarUpPanel(hero);
    }

    void RefreshStarUpPanel(HeroData hero)
    {
        var (star, step) = NextStep(hero);
        string now = PowerOf(hero, hero.Level, hero.Star, hero.StarStep), then = PowerOf(hero, hero.Level, star, step);
        ShowPowerThen(then);
        starPanel.Get<Text>("LeftPower/Text").Value = now;
        starPanel.Get<Text>("RightPower/Text").Value = then;
        starPanel.Get<Text>("Slider/ExpSlider/Text").Value = "0/0";
        starPanel.Get<Slider>("Slider/ExpSlider").Value = 0;
        UIHelper.SetImage(starPanel.Get<Image>("Slider/Item/Icon"), hero.HeroCfg!.Icon, "Hero");
        ShowNextSkill(hero.HeroCfg);
        ChangeState(HeroOpState.UpStar);

        void ShowNextSkill(CR8Hero row)
        {
            int skill = row.SkillUnlock.ElementAtOrDefault(hero.Star + 1);
            var reward = starPanel.Child("SkillReward");
            reward.Active = skill > 0;
            starPanel.Child("NoSkillReward").Active = false;
            if (skill < 1 || UIHeroSkillUpItem.LookOf(skill, isActive: skill == row.ActiveSkill) is not { } look) return;

            UIHelper.SetImage(reward.Get<Image>("Info/Item/Icon"), look.Icon, "HeroSkill");
            reward.Get<Text>("Info/Title").Value = look.Name;
            reward.Get<Text>("Info/Text").Value = look.Effect;
        }
    }

    void OnClickSkillUpBtn()
    {
        if (selectedHeroData is not { } hero || !MayRaiseSkills(hero)) return;

        OpenPanel(SkillFlag);
        RefreshSkillUpPanel(hero);
    }

    void RefreshSkillUpPanel(HeroData hero)
    {
        passiveGrid.Clear();
        foreach (var skill in hero.HeroSkillDatas.Values)
            if (!skill.Active) passiveGrid.AddItem<UIHeroSkillUpItem>().InitData(skill, hero);
        ChangeState(HeroOpState.UpSkill);
    }

    [PopupEvent(TEventType.HeroSkillUp)]
    void OnSkillUp()
    {
        skillUpEffect.Active = false;
        skillUpEffect.Active = true;
    }

    void OnHeroStepsUpgradeAck(HeroStepsUpgradeAck answer)
    {
        if (IsCovered || answer.preview || answer.hero is not { } record || record.heroId != selectedHeroData?.HeroId) return;

        selectedHeroData = new HeroData(record);
        RefreshPower();
        RefreshSkill();
        RefreshStar(playEffect: true);
        RefreshPanels();
    }
}
