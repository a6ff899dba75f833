namespace UI;

public sealed class UIHero_UpgradeData : UIData
{
    /// <summary>The place of the line-up among those that are open. Below 0 the window shows <see cref="mHeroData"/> alone.</summary>
    public int lineUpId;

    public HeroData? mHeroData;
}

/// <summary>
/// The leaders of the line-ups, one at a time, with their growth and what a line-up can do. A second page holds the kinds of soldiers. It
/// holds its parts together, each with a class of its own. While it is shown, the hero button of the main screen acts for it.
/// </summary>
[Beside(typeof(UIHeroListNew))]
[OverTab(HERO)]
public sealed class UIHero_Upgrade : SceneUI, IHasParts
{
    public enum HeroOpState { None, Recommend, CanUpgrade, Upgrade, SelectHero, UpStar, UpSkill, HeroRecruit, HeroMercenary }

    [PopupField("Root")] internal GrowthTabs Tabs;
    [PopupField("Root")] internal GrowthPanels Panels;
    [PopupField("Root/HeroNode")] internal GrowthLeader Leader;
    [PopupField("Root/HeroNode")] internal GrowthLevel Level;
    [PopupField("Root/HeroNode")] internal GrowthStars Stars;
    [PopupField("Root/HeroNode")] internal GrowthLineUp LineUp;

    [PopupField("Root/HeroNode")] SceneObject heroPage;
    [PopupField("Root/MercenaryNode")] SceneObject soldierPage;
    [PopupField("Root/MercenaryNode/scroll_view")] ExpandCircularScrollView soldierList;
    [PopupField("Root/Tab/TitleText")] SceneObject title;
    [PopupField("Root/Tab/tabs")] SceneObject pageTabs;
    [PopupField("Root/Tab/tabs/1")] SkelnTab heroTab;
    [PopupField("Root/Tab/tabs/2")] SkelnTab soldierTab;

    WindowPart[] parts = [];
    SoldierKinds soldiers = null!;

    /// <summary>What the page of the heroes wants of the main screen's button.</summary>
    HeroOpState wantedState;

    public override string assetPath => "Hero/UIHeroUpgradeV2";
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool SyncLoad => true;

    public HeroData? SelectedLevelUpHero => Hero;

    /// <summary>Who is shown; null while a line-up has nobody.</summary>
    internal HeroData? Hero { get; private set; }

    /// <summary>The soldiers have no use for the button, whatever the server tells of the heroes meanwhile.</summary>
    HeroOpState CurState => soldierPage.Active ? HeroOpState.HeroMercenary : wantedState;

    /// <summary>Opens the window in the roster's place, or beside it on a wide screen.</summary>
    public static void ShowInPlaceOfRoster()
    {
        if (!Screen.IsWide) WndMgr.Hide<UIHeroListNew>();
        WndMgr.Show<UIHero_Upgrade>();
    }

    /// <summary>Called when the player has pressed the main screen's button.</summary>
    public void PublicOnClick()
    {
        switch (CurState)
        {
            case HeroOpState.Recommend: LineUp.OnClickAddHeroBtn(); break;
            case HeroOpState.CanUpgrade: Level.OnClickLevelUpBtn(); break;
            case HeroOpState.Upgrade: Level.OnUpdateHero(); break;
            case HeroOpState.SelectHero: Level.OnClickSelectHero(); break;
            case HeroOpState.HeroRecruit: GrowthLineUp.OnClickRecruitHero(); break;
        }
    }

    public override void Pop()
    {
        CloseSelf();
        MainTabs.Return();
    }

    /// <summary>Opens the hero's own page, where he can be given what this window can't.</summary>
    internal static void OpenPageOf(HeroData hero, ShowTabIndex tab) =>
        PopupManager.I.ShowLayer<UIHeroMainPop>(
            new UIHeroMainData { tabIndex = tab, heroUniqueId = hero.HeroId, getsStar = tab == ShowTabIndex.TAB_4 });

    internal void BackToRoster()
    {
        CloseSelf();
        WndMgr.Show<UIHeroListNew>();
    }

    internal void ChangeState(HeroOpState state)
    {
        wantedState = state;
        ShowAction(CurState);
    }

    /// <param name="hero">Null while the line-up has nobody.</param>
    internal void ShowHero(HeroData? hero)
    {
        bool isAnother = hero?.HeroId != Hero?.HeroId;
        Hero = hero;
        if (isAnother || hero == null) Panels.ClosePanels();
        Leader.Show(hero);
        if (hero?.HeroCfg == null)
        {
            ChangeState(HeroGameData.I.GetHaveHeroList() is [] ? HeroOpState.None : HeroOpState.Recommend);
            return;
        }

        if (Panels.Current == null) ChangeState(HeroOpState.CanUpgrade);
        Stars.RefreshStar(playEffect: false);
        Level.ShowExperience();
        Panels.RefreshPanels();
    }

    /// <summary>
    /// Takes the shown hero as an answer tells him. While his own page lies over this window, that shows the answers, and this one follows
    /// when it closes.
    /// </summary>
    internal bool TakeGrown(cspb.HeroData record, bool isPreview)
    {
        if (isPreview || record.heroId != Hero?.HeroId || PopupManager.I.IsOnTop<UIHeroMainPop>())
            return false;

        Hero = new HeroData(record);
        return true;
    }

    [PopupEvent(TEventType.OnRefreshHeroListUI)]
    [PopupEvent(TEventType.RefreshHeroData)]
    [PopupEvent(TEventType.RePowerDiamondAck)]
    [PopupEvent(TEventType.RePowerAdvAck)]
    [PopupEvent(TEventType.UseRePowerItemAck)]
    [PopupEvent(TEventType.RePowerItemAck)]
    internal void RefreshHeroInfo()
    {
        LineUp.SetRePowerBtnVisible();
        if (Tabs.Shown is not { } lineup) return;

        if (lineup.heroes is not [var leader, ..])
            ShowHero(null);
        else if (HeroGameData.I.GetHeroById(leader.heroID) is { } hero)
            ShowHero(hero);
        else
            D.Error("UIHero_Upgrade  _heroData is null");
    }

    protected override void OnLoad()
    {
        soldiers = new(soldierList);
        sceneObject.Child("Back").OnClick(BackToRoster);
        sceneObject.Child("Root/BG").OnClick(UIBubbleTipsMgr.I.HideTips);
        heroTab.AddTabClickEvent(() => SwitchPage(toHeroes: true));
        soldierTab.AddTabClickEvent(() => SwitchPage(toHeroes: false));

        parts = FindParts<WindowPart>();
        foreach (var part in parts) part.Load(this);
    }

    protected override void OnShown()
    {
        if (LineUpGameData.I.LockedCount == 0)
        {
            D.Error("当前无队列，请查证！");
            CloseSelf();
            return;
        }

        foreach (var part in parts) part.Show();
        soldiers.Show(soldierTab);
        bool hasHeroes = MenuOepnUtils.HeroOpenState;
        title.Active = !hasHeroes;
        pageTabs.Active = hasHeroes;
        heroTab.On = hasHeroes;

        var wanted = InitData as UIHero_UpgradeData;
        if (wanted?.lineUpId < 0)
            Tabs.ShowAlone(wanted.mHeroData);
        else
            Tabs.InitTabs(wanted?.lineUpId ?? 0);
        SwitchPage(hasHeroes);
    }

    protected override void OnHidden(bool isClearAll)
    {
        foreach (var part in parts) part.Hide();
        ShowAction(HeroOpState.None);
    }

    static void ShowAction(HeroOpState state) => UIMainPopup.I?.HeroTab.ShowAction(state);

    void SwitchPage(bool toHeroes)
    {
        heroPage.Active = toHeroes;
        soldierPage.Active = !toHeroes;
        ShowAction(CurState);
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged() => soldiers.Show(soldierTab);
}
