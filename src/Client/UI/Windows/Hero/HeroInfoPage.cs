namespace UI;

/// <summary>The hero's page, with their identity and attributes. The <see cref="HeroPanels"/> are below.</summary>
sealed class HeroInfoPage(SceneObject root) : WindowPart<UIHeroMainPop>(root)
{
    public static readonly (string NameKey, string TipKey, Func<HeroData, long> Of)[] Attributes =
    [
        ("ui_soldier_attribute_attack", "Hero_tip_attack", hero => hero.Attack),
        ("ui_soldier_attribute_define", "Hero_tip_defence", hero => hero.Defense),
        ("ui_soldier_attribute_hp", "Hero_tip_health", hero => hero.Hp),
        ("Hero_Number_of_army", "Hero_tip_soldiers", hero => hero.SoldierLimit),
    ];

    [PopupField("")] HeroPortrait portrait;
    [PopupField("effect")] SceneObject levelUpEffect;
    [PopupField("TopRight/LockBtn")] SceneObject lockBtn;
    [PopupField("TopRight/LineUpBtn")] SceneObject lineUpBtn;
    [PopupField("TopRight/InfoBtn")] SceneObject symbiontInfoBtn;
    [PopupField("TopRight/LvBackBtn")] SceneObject lvBackBtn;

    List<HeroData> heroList = [];
    RollingNumber[] figures = [];
    (int Level, long Power) shown;

    public void ShowPage2()
    {
        heroList = HeroGameData.I.GetAllHeroDataList(HeroSortType.QUALITY);
        if (Window.GetCurHeroData() == null && heroList is [var best, ..]) Window.SetCurHeroId(best.HeroId);

        UpdatePage2(isRollingNum: false, playHeroVoice: true);
        Window.Panels.DoSwitchEquipOrSkillPl();
    }

    public void UpdatePage2(bool isRollingNum, bool playHeroVoice)
    {
        if (!Window.IsTabSelected(ShowTabIndex.TAB_2) || Window.GetCurHeroData() is not { HeroCfg: { } row } hero)
            return;

        shown = (hero.Level, hero.Power);
        Window.topResBar2.UpdateResBar();
        portrait.Show(hero, hero.StarLv, playHeroVoice);
        portrait.ShowPower(hero.Power);
        foreach (var (figure, attribute) in figures.Zip(Attributes))
            figure.Show(attribute.Of(hero), isRollingNum);

        ShowLock(hero.Locked);
        ShowLineUpBtn();
        symbiontInfoBtn.Active = hero.IsSymbiont;
        lvBackBtn.Active = !hero.IsSymbiont && !hero.isInAltar() && hero.Level > 1;
        Window.LevelUp.SetBtns(hero);
        Window.Panels.Show(hero, row);
    }

    /// <param name="num">1 for the next hero, -1 for the previous one. The list wraps around.</param>
    public void DoSwitchHeroInfoPage(int num)
    {
        if (heroList is []) return;

        int next = heroList.FindIndex(entry => entry.HeroId == UIHeroMainPop.ShownHeroId) + num;
        var hero = next < 0 ? heroList[^1] : heroList[next % heroList.Count];
        Window.SetCurHeroId(hero.HeroId);
        UpdatePage2(isRollingNum: false, playHeroVoice: true);
    }

    protected override void OnLoad()
    {
        figures = [.. Window.getWidget<UIHeroMain>()!.TextProperty.Select(text => new RollingNumber(text))];
        foreach (var (index, attribute) in Attributes.Index())
        {
            var item = rootObj.Child($"Info/attrInfo/attrItem{index + 1}");
            item.OnClick(() => OnClickAttrItem(item, attribute.NameKey, attribute.TipKey));
        }

        rootObj.Child("Arrow/LeftArrow").OnEachClick(() => DoSwitchHeroInfoPage(-1));
        rootObj.Child("Arrow/RightArrow").OnEachClick(() => DoSwitchHeroInfoPage(1));
        lockBtn.OnClick(OnClickLockBtn);
        lineUpBtn.OnClick(() => PopupManager.I.ShowPanel<UIHero_Upgrade_ChooseTroop>(
            new UIHero_Upgrade_ChooseTroopData { heroID = UIHeroMainPop.ShownHeroId }));
        symbiontInfoBtn.OnClick(() =>
            PopupManager.I.ShowPanel<UIHeroSymbiontTips>(new UIHeroSymbiontTipsData { heroUniqueId = UIHeroMainPop.ShownHeroId }));
        lvBackBtn.OnClick(
            () => PopupManager.I.ShowPanel<UIHeroLvBack>(new UIHeroLvBackData { tarHeroId = UIHeroMainPop.ShownHeroId }),
            unless: Reason.WhilePending<HeroRevertAck>);
    }

    protected override void OnShown() => MessageMgr.RegisterMsg<HeroLockAck>(this, OnHeroLockAck);

    protected override void OnHidden()
    {
        heroList = [];
        portrait.Clear();
    }

    static void OnClickAttrItem(SceneObject item, string nameKey, string tipKey) =>
        UIBubbleTipsMgr.I.ShowLine(UIHelper.Pair(LocalizationMgr.Get(nameKey), LocalizationMgr.Get(tipKey)), item.Transform);

    void OnClickLockBtn()
    {
        if (Window.GetCurHeroData() is { } hero)
            MessageMgr.SendOnce(new HeroLockReq { @lock = !hero.Locked, IDs = [hero.HeroId] });
    }

    void OnHeroLockAck(HeroLockAck answer)
    {
        if (answer.IDs is []) return;

        if (answer.IDs.Contains(UIHeroMainPop.ShownHeroId)) ShowLock(answer.@lock);
        FloatTips.FloatKey(answer.@lock ? "Hero_Louckin" : "Hero_Unlouckin");
    }

    void ShowLock(bool isLocked)
    {
        lockBtn.Child("Icon1").Active = isLocked;
        lockBtn.Child("Icon2").Active = !isLocked;
    }

    /// <summary>Shows the button if line-ups are unlocked and the hero isn't in one.</summary>
    [PopupEvent(TEventType.RefreshLineData)]
    void ShowLineUpBtn() =>
        lineUpBtn.Active = MenuOepnUtils.CheckFuncOpenState("Unlock_formation") && Window.GetCurHeroData()?.isInLineUp() == false;

    /// <summary>Updates the page if the hero's level or power has changed, for example while the connection was lost.</summary>
    [PopupEvent(TEventType.RefreshHeroData)]
    void OnHeroesChanged()
    {
        if (Window.GetCurHeroData() is { } hero && (hero.Level, hero.Power) != shown)
            UpdatePage2(isRollingNum: true, playHeroVoice: false);
    }

    [PopupEvent(TEventType.HeroLevelUpComplete)]
    void OnHeroLevelUpComplete(long heroId)
    {
        if (heroId != UIHeroMainPop.ShownHeroId) return;

        UIHelper.Burst(levelUpEffect);
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SUCCESS);
        UpdatePage2(isRollingNum: true, playHeroVoice: false);
    }

    [PopupEvent(TEventType.OnUIHeroSymbiontConnect)]
    [PopupEvent(TEventType.OnUIHeroSymbiontRemove)]
    void OnSymbiosisChanged() => UpdatePage2(isRollingNum: true, playHeroVoice: true);

    [PopupEvent(TEventType.OnUIHeroLvBack)]
    void OnUIHeroLvBack(long heroId, int oldLevel, long oldPower)
    {
        var refund = HeroGameData.I.GetHeroById(heroId)?.Before?.LevelRefund() ?? [];
        PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = refund, flyAssets = false, callBack = ApplyRefund });

        void ApplyRefund()
        {
            EventMgr.FireEvent(TEventType.HeroPowerDown, heroId, oldPower);
            UpdatePage2(isRollingNum: false, playHeroVoice: true);
            Window.FlyToBar(experience: true, rebirthStones: refund.Count > 1);
        }
    }
}
