using State = UI.UIHero_Upgrade.HeroOpState;

namespace UI;

/// <summary>The hero's available experience, the level that it would pay for, and requests for the next level.</summary>
sealed class GrowthLevel(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    const float RequestInterval = .5f;
    const float SlideDelay = .2f;
    const float SlideSeconds = .3f;

    [PopupField("Info/Level/Lv/LevelText")] Text levelText;
    [PopupField("Info/Level/ExpSlider")] Slider expAfter;
    [PopupField("Info/Level/ExpSlider/fill")] Slider expNow;
    [PopupField("Info/Level/ExpSlider/Text")] Text expText;
    [PopupField("Buttom/SelectHero/NoHeroTip")] Text panelTip;
    [PopupField("effect")] SceneObject levelEffect;

    /// <summary>Earliest time for the next request.</summary>
    float heroSendMsgTime;

    int shownLevel;
    long shownExperience;

    /// <summary>Maximum level for the hero's stars.</summary>
    int MaxLevel => Window.Hero?.MaxLevel ?? 0;

    public void ShowExperience()
    {
        if (Window.Hero is not { } hero) return;

        Tween.KillAll(expNow);
        shownLevel = hero.Level;
        shownExperience = hero.UsableExp;
        levelText.Value = UIHeroNewUtils.LevelText(hero.Level);
        expNow.Value = ProgressOf(hero);
        expAfter.Value = 0;
        expText.Value = $"{UIStringUtils.ExchangeValue(hero.UsableExp)}/{UIStringUtils.ExchangeValue(hero.HeroExp?.Exp ?? 0)}";
    }

    public void OnClickLevelUpBtn()
    {
        if (Window.Hero is not { } hero) return;

        if (UpgradesOnOwnPage(hero))
        {
            UIHero_Upgrade.OpenHeroPage(hero, ShowTabIndex.TAB_2);
            return;
        }

        bool isComplete = hero.UsableExp >= hero.HeroExp?.Exp;
        bool isPanelOpen = Window.Panels.Current == GrowthPanels.Level;
        if (hero.Level >= MaxLevel && (isComplete || isPanelOpen))
        {
            FloatTips.FloatKey("Hero_Errotext_2");
            return;
        }

        if (isComplete)
            RequestLevelUp(hero);
        else if (isPanelOpen)
            HeroSupply.OnGoHerpExpAccess();

        Window.Panels.OpenPanel(GrowthPanels.Level);
        RefreshLevelPanel();
    }

    public void RefreshLevelPanel()
    {
        if (Window.Hero is not { } hero) return;

        int reached = ReachableLevel(hero);
        bool canRise = hero.Level < reached;
        Window.ChangeState(canRise || NeedsRebirth(hero) ? State.Upgrade : State.HeroRecruit);
        panelTip.Value = canRise
            ? LocalizationMgr.Format("Hero_experience_reaches", reached)
            : LocalizationMgr.Get(GetLevelObstacle(hero));
        expAfter.Value = Math.Min(1, ProgressOf(hero));

        if (canRise)
            Window.Leader.ShowPowerPreview(GrowthLeader.PowerOf(hero, reached, hero.Star, hero.StarStep));
        else
            Window.Leader.RefreshPower();
    }

    public void OnUpdateHero()
    {
        if (Window.Hero is not { } hero) return;

        if (UpgradesOnOwnPage(hero))
            UIHero_Upgrade.OpenHeroPage(hero, ShowTabIndex.TAB_2);
        else
            RequestLevelUp(hero);
    }

    /// <summary>Shows a toast if the hero has reached the maximum level.</summary>
    public void OnClickSelectHero()
    {
        if (Window.Hero?.Level >= MaxLevel) FloatTips.FloatKey("Hero_Errotext_2");
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroLvlUpAck>(this, OnHeroLevelUpAck);

    /// <summary>The level that the hero's experience pays for, but no higher than the next rebirth or the maximum.</summary>
    int ReachableLevel(HeroData hero)
    {
        int rebirth = CH<CR8HeroLv>.RawList().FirstOrDefault(row => row.Id >= hero.Level && row.UpGradeCost.Count > 1)?.Id ?? MaxLevel;
        int highest = Math.Max(hero.Level, Math.Min(rebirth, MaxLevel));
        return Math.Clamp(HeroUtils.GetHeroLevel(hero, hero.UsableExp), hero.Level, highest);
    }

    static float ProgressOf(HeroData hero) => hero.HeroExp is { Exp: > 0 } need ? (float)hero.UsableExp / need.Exp : 0;

    static bool NeedsRebirth(HeroData hero) => hero.IsCanReborn() && !hero.IsLevelMax();

    static string GetLevelObstacle(HeroData hero)
    {
        if (NeedsRebirth(hero)) return "Hero_rebirth_due";

        bool lacksStar = hero.IsLevelMax() && hero.StarLv < hero.MaxStarLv;
        return lacksStar ? "ERRCODE_herostarnotenough" : "Hero_no_heroes";
    }

    /// <summary>
    /// Whether the hero's level has to be handled on their own page: because of a rebirth, which has its own price, or because symbionts
    /// borrow their partner's level, and heroes in the altar that of the altar.
    /// </summary>
    static bool UpgradesOnOwnPage(HeroData hero) => NeedsRebirth(hero) || hero.IsSymbiont || hero.isInAltar();

    void RequestLevelUp(HeroData hero)
    {
        if (Clock.Time < heroSendMsgTime)
        {
            FloatTips.FloatKey("Shop_item_shop_tips_03");
            return;
        }

        heroSendMsgTime = Clock.Time + RequestInterval;
        MessageMgr.Send(new HeroLvlUpReq { heroID = hero.HeroId });
    }

    /// <summary>Updates the bar when the player has gained experience, for example in a window above this one.</summary>
    [PopupEvent(TEventType.RefreshVMAck)]
    void OnExperienceChanged()
    {
        if (Window.Hero is not { } hero || hero.UsableExp <= shownExperience) return;

        ShowExperience();
        Window.Panels.RefreshPanels();
    }

    void OnHeroLevelUpAck(HeroLvlUpAck answer)
    {
        if (answer.hero is not { } record || !Window.TryUpdateHero(record, answer.preview)) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
        bool hasRisen = record.level != shownLevel;
        if (hasRisen)
        {
            UIHelper.Burst(levelEffect);
            Window.Leader.OnHeroClick();
        }

        float before = expNow.Value;
        ShowExperience();
        Window.Leader.RefreshPower();
        Window.Panels.RefreshPanels();
        AnimateExpSlider(before, hasRisen);
        EventMgr.FireEvent(TEventType.HeroLevelUpComplete, record.heroId);
    }

    /// <summary>Animates the bar to the new experience. After a level-up, it first fills completely and then starts again.</summary>
    void AnimateExpSlider(float from, bool hasRisen)
    {
        float target = expNow.Value;
        expNow.Value = from;
        if (hasRisen)
            Tween.Chain(Tween.Pause(SlideDelay), Slide(from, 1), Slide(0, target));
        else
            Tween.Chain(Tween.Pause(SlideDelay), Slide(from, target));

        Tween Slide(float start, float end) => Tween.Run(expNow, SlideSeconds, part => expNow.Value = float.Lerp(start, end, part));
    }
}
