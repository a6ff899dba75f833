namespace UI;

public sealed class UIHero_UpgradeData : UIData
{
    /// <summary>Index of the line-up among the unlocked ones. If negative, the window only shows <see cref="mHeroData"/>.</summary>
    public int lineUpId;

    public HeroData? mHeroData;
}

/// <summary>
/// The leaders of the line-ups, one at a time, with their growth and actions for their line-up. A second page lists the kinds of soldiers.
/// Each part has its own class. While the window is open, the main screen's hero button acts for it.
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

    /// <summary>State that the heroes' page wants for the main screen's button.</summary>
    HeroOpState heroPageState;

    public override string assetPath => "Hero/UIHeroUpgradeV2";
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool SyncLoad => true;

    public HeroData? SelectedLevelUpHero => Hero;

    /// <summary>The hero shown; null if the line-up is empty.</summary>
    internal HeroData? Hero { get; private set; }

    /// <summary>
    /// State of the main screen's button. The soldiers' page doesn't use it, so updates of heroes must not change it there.
    /// </summary>
    HeroOpState CurState => soldierPage.Active ? HeroOpState.HeroMercenary : heroPageState;

    /// <summary>Opens the window instead of the hero list, or beside it on a wide screen.</summary>
    public static void ShowInsteadOfRoster()
    {
        if (!Screen.IsWide) WndMgr.Hide<UIHeroListNew>();
        WndMgr.Show<UIHero_Upgrade>();
    }

    /// <summary>Called when the player clicks the main screen's hero button.</summary>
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

    /// <summary>Opens the hero's own page, for upgrades that this window doesn't offer.</summary>
    internal static void OpenHeroPage(HeroData hero, ShowTabIndex tab) =>
        PopupManager.I.ShowLayer<UIHeroMainPop>(
            new UIHeroMainData { tabIndex = tab, heroUniqueId = hero.HeroId, isSelectedForStar = tab == ShowTabIndex.TAB_4 });

    internal void ReturnToRoster()
    {
        CloseSelf();
        WndMgr.Show<UIHeroListNew>();
    }

    internal void ChangeState(HeroOpState state)
    {
        heroPageState = state;
        ShowAction(CurState);
    }

    /// <param name="hero">Null if the line-up is empty.</param>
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
    /// Takes over the selected hero's data from an answer. Returns false for previews and other heroes, and while the hero's own page is
    /// open above this window, since that page shows the answers.
    /// </summary>
    internal bool TryUpdateHero(cspb.HeroData record, bool isPreview)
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
        sceneObject.Child("Back").OnClick(ReturnToRoster);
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

        var upgradeData = InitData as UIHero_UpgradeData;
        if (upgradeData?.lineUpId < 0)
            Tabs.ShowSingleHero(upgradeData.mHeroData);
        else
            Tabs.InitTabs(upgradeData?.lineUpId ?? 0);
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

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged() => soldiers.Show(soldierTab);
}
