using State = UI.UIHero_Upgrade.HeroOpState;

namespace UI;

/// <summary>
/// The hero's stars, a panel with a preview of the next step, and one with the passive skills. The steps are bought on the hero's page.
/// </summary>
sealed class GrowthStars(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    const float StarDelay = .3f;

    [PopupField("Info/Star/UpStar")] SceneObject starRow;
    [PopupField("Info/Level/StarSteps/StarStep")] UIHeroStarStep steps;
    [PopupField("Buttom/StarUpPanel")] SceneObject starPanel;
    [PopupField("Buttom/SkillUpPanel/Skill/Grid")] UIGrid passiveGrid;
    [PopupField("Buttom/SkillUpPanel/SkillUpEffect")] SceneObject skillUpEffect;

    public static bool CanRaiseSkills(HeroData hero) => hero.MaxStar(out _) && !hero.MaxSkillLevel();

    public void RefreshStar(bool playEffect)
    {
        if (Window.Hero is not { HeroCfg: { } row } hero) return;

        if (playEffect)
            NTimer.CountDown(StarDelay, FillStars);
        else
            FillStars();
        steps.InitData(hero, playEffect);

        void FillStars()
        {
            int stars = TableSet.HasStarSteps(row) ? hero.Star : row.StarRating;
            if (Window.Hero == hero)
                UIHelper.FillList(starRow, row.StarRating, (star, place) => star.Child("Icon").Active = place < stars);
        }
    }

    public void OnClickStarUpBtn()
    {
        if (Window.Hero is not { HeroCfg: { } row } hero) return;

        if (!TableSet.HasStarSteps(row))
        {
            UIHero_Upgrade.OpenHeroPage(hero, ShowTabIndex.TAB_4);
            return;
        }

        if (hero.Star == row.StarRating)
        {
            FloatTips.FloatKey("Hero_Star_Already_Full");
            return;
        }

        Window.Panels.OpenPanel(GrowthPanels.Star);
        starPanel.Child("Text").Active = GrowthPanels.HasPreview;
        RefreshStarUpPanel(hero);
    }

    public void RefreshStarUpPanel(HeroData hero)
    {
        var (star, step) = NextStep(hero);
        string now = GrowthLeader.PowerOf(hero, hero.Level, hero.Star, hero.StarStep);
        string then = GrowthLeader.PowerOf(hero, hero.Level, star, step);
        Window.Leader.ShowPowerPreview(then);

        starPanel.Get<Text>("LeftPower/Text").Value = now;
        starPanel.Get<Text>("RightPower/Text").Value = then;
        starPanel.Get<Text>("Slider/ExpSlider/Text").Value = "0/0";
        starPanel.Get<Slider>("Slider/ExpSlider").Value = 0;
        UIHelper.SetImage(starPanel.Get<Image>("Slider/Item/Icon"), hero.HeroCfg!.Icon, "Hero");

        ShowNextSkill(hero.HeroCfg, hero.Star + 1);
        Window.ChangeState(State.UpStar);
    }

    public void OnClickSkillUpBtn()
    {
        if (Window.Hero is not { } hero || !CanRaiseSkills(hero)) return;

        Window.Panels.OpenPanel(GrowthPanels.Skill);
        RefreshSkillUpPanel(hero);
    }

    public void RefreshSkillUpPanel(HeroData hero)
    {
        passiveGrid.Clear();
        foreach (var skill in hero.HeroSkillDatas.Values)
            if (!skill.Active) passiveGrid.AddItem<UIHeroSkillUpItem>().InitData(skill, hero);
        Window.ChangeState(State.UpSkill);
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnHeroStepsUpgradeAck);

    /// <summary>
    /// The hero's stars and steps after the next step. The number of steps to a star is the number of entries in its cost.
    /// </summary>
    static (int Star, int Step) NextStep(HeroData hero)
    {
        string? costs = hero.HeroCfg?.StarStageCost.ElementAtOrDefault(hero.Star);
        bool hasFurtherStep = hero.StarStep < costs?.Count(',');
        return hasFurtherStep ? (hero.Star, hero.StarStep + 1) : (hero.Star + 1, 0);
    }

    void ShowNextSkill(CR8Hero row, int star)
    {
        int skill = row.SkillUnlock.ElementAtOrDefault(star);
        var reward = starPanel.Child("SkillReward");
        reward.Active = skill > 0;
        starPanel.Child("NoSkillReward").Active = false;
        if (skill < 1 || StarSkill.Of(skill, isActive: skill == row.ActiveSkill) is not { } starSkill)
            return;

        UIHelper.SetImage(reward.Get<Image>("Info/Item/Icon"), starSkill.Icon, "HeroSkill");
        reward.Get<Text>("Info/Title").Value = starSkill.Name;
        reward.Get<Text>("Info/Text").Value = starSkill.Effect;
    }

    [PopupEvent(TEventType.HeroSkillUp)]
    void OnSkillUp() => UIHelper.Burst(skillUpEffect);

    void OnHeroStepsUpgradeAck(HeroStepsUpgradeAck answer)
    {
        if (answer.hero is not { } record || !Window.TryUpdateHero(record, answer.preview)) return;

        Window.Leader.RefreshPower();
        Window.Leader.RefreshSkill();
        RefreshStar(playEffect: true);
        Window.Panels.RefreshPanels();
    }
}
