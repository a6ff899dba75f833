namespace UI;

// The shown hero: figure, name, power, experience and skills.
public sealed partial class UIHero_Upgrade
{
    const float TouchSeconds = 2;

    [PopupField("Root/HeroNode/HeroSkeletal")] SceneObject stand;
    [PopupField("Root/HeroNode/Name")] SceneObject nameGroup;
    [PopupField("Root/HeroNode/Name/NameText")] Text heroName;
    [PopupField("Root/HeroNode/Name/AttributeImage")] Image kind;
    [PopupField("Root/HeroNode/Info/power")] SceneObject powerGroup;
    [PopupField("Root/HeroNode/Info/power/LeftPower/Text")] Text powerNow;
    [PopupField("Root/HeroNode/Info/power/RightPower")] SceneObject powerThen;
    [PopupField("Root/HeroNode/Info/power/RightPower/Text")] Text powerThenText;
    [PopupField("Root/HeroNode/Buttom/Skill")] HeroSkillSlots skills;
    [PopupField("Root/HeroNode/Buttom/Skill")] SceneObject skillGroup;

    readonly UIHero_Voice voice = new();
    HeroData? selectedHeroData;
    float touchedUntil;

    public HeroData? SelectedLevelUpHero => selectedHeroData;

    static string PowerOf(HeroData hero, int level, int star, int step)
    {
        HeroUtils.GetHeroPowerFrom(hero, level, star, step, out var power);
        return UIStringUtils.ExchangeCostValue(power.total);
    }

    /// <summary>There the hero can be given what this window can't.</summary>
    static void OpenPageOf(HeroData hero, ShowTabIndex tab) =>
        PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { tabIndex = tab, heroUniqueId = hero.HeroId });

    void LoadHero()
    {
        stand.OnClick(OnHeroClick);
        kind.SceneObject.OnClick(ExplainKind);
        powerGroup.Child("TipBtn").OnClick(ExplainPower);
    }

    /// <summary>Without a hero the line-up waits for one.</summary>
    void ShowHero(HeroData? hero)
    {
        bool isAnother = hero?.HeroId != selectedHeroData?.HeroId;
        selectedHeroData = hero;
        if (isAnother || hero == null) ClosePanels();
        SetObjActive(hero != null);
        if (hero is not { HeroCfg: { } row })
        {
            HeroFigure.Show(stand, null);
            ChangeState(Heroes.GetHaveHeroList() is [] ? HeroOpState.None : HeroOpState.Recommend);
            return;
        }

        if (!AnyPanel) ChangeState(HeroOpState.CanUpgrade);
        voice.SetHeroData(row.Id, HeroFigure.Show(stand, row, row.BustIcon), autoPlay: false);
        heroName.Value = LocalizationMgr.Get(row.Name);
        UIHeroNewUtils.SetSoldierKind(kind, row.SoldiersType);
        RefreshPower();
        RefreshSkill();
        RefreshStar(playEffect: false);
        ShowExperience();
        RefreshPanels();
    }

    void SetObjActive(bool hasHero)
    {
        foreach (var part in (SceneObject[])[stand, nameGroup, powerGroup, levelCard, starGroup, skillGroup]) part.Active = hasHero;
        addHeroBtn.Active = !hasHero;
    }

    void RefreshPower()
    {
        if (selectedHeroData is not { } hero) return;

        powerNow.Value = PowerOf(hero, hero.Level, hero.Star, hero.StarStep);
        powerThen.Active = false;
    }

    void ShowPowerThen(string power)
    {
        powerThenText.Value = power;
        powerThen.Active = true;
    }

    void RefreshSkill()
    {
        if (selectedHeroData is { HeroCfg: { } row } hero) skills.Show(row, hero.Level);
    }

    void OnHeroClick()
    {
        if (Clock.Time < touchedUntil) return;

        touchedUntil = Clock.Time + TouchSeconds;
        voice.OnHeroTouch();
    }

    void ExplainKind()
    {
        if (selectedHeroData?.HeroCfg is not { } row) return;

        // The texts are numbered by the soldiers' own order.
        int soldiers = row.SoldiersType switch { 2 => 3, 3 => 2, var other => other };
        string name = LocalizationMgr.Get($"Skill_title_{soldiers}");
        UIBubbleTipsMgr.I.ShowTip(new UIBubbleTipsMgr.UIBubbleTipsArgs
        {
            title = LocalizationMgr.Format("Single_arms_title", name),
            desc = LocalizationMgr.Format("Single_arms_tips", name),
            pos = UIHelper.CenterOf(kind.Transform),
            PosOffset = new(kind.RectTransform.Size.X / 2, 0, 0),
            arrowDir = ArrowDir.Left,
        });
    }

    void ExplainPower()
    {
        if (selectedHeroData is { } hero) PopupManager.I.ShowDialog<UIHeroPowerInfo>(new UIHeroPowerInfoData { hero = hero });
    }
}
