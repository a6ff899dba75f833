namespace UI;

/// <summary>
/// Screen of the hero tab, with the player's heroes and a second page for the kinds of soldiers. A wide page shows both side by side.
/// </summary>
[OverTab(HERO)]
public sealed class UIHeroListNew : SceneUI
{
    const int MaxPerRow = 4, MaxPerWideRow = 8;
    const float GlideSeconds = .6f;

    [PopupField("Root/TopBar/TopResourceEx")] SceneObject resourceBar;
    [PopupField("Root/TopBar/TopResourceEx")] HeroResourceBar resources;
    [PopupField("Root/Content/Tab")] SceneObject tabStrip;
    [PopupField("Root/Content/Tab/tabs")] SkelnTabGroup tabGroup;
    [PopupField("Root/Content/Tab/tabs/tab1")] SkelnTab heroTab;
    [PopupField("Root/Content/Tab/tabs/tab2")] SkelnTab soldierTab;
    [PopupField("Root/Content/Scroll")] ExpandCircularScrollView heroList;
    [PopupField("Root/Content/NoneTip")] SceneObject noneTip;
    [PopupField("Root/Content/MercenaryNode")] SceneObject soldierPage;
    [PopupField("Root/Content/Title/TitleText")] Text title;
    [PopupField("Root/Content/Leaders")] SceneObject leadersButton;

    SoldierKinds soldiers = null!;
    List<HeroData> shownHeroes = [];
    int cardsPerRow = MaxPerRow;
    bool showsHeroes = true;
    bool isOutdated;

    /// <summary>
    /// Whether the screen has just been opened and <see cref="StartGuideOrOpenHero"/> hasn't run yet. Only set if there are heroes.
    /// </summary>
    bool isNew;

    public override string assetPath => "Hero/UIHeroNew";
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool SyncLoad => true;

    static Game.Data.HeroGameData Heroes => HeroGameData.I;

    public override void Pop() => MainTabs.Return();

    protected override void OnLoad()
    {
        heroList.Init(OnInitializeHeroItem);
        soldiers = new(soldierPage.Get<ExpandCircularScrollView>("scroll_view"));
        sceneObject.Child("Root/TopBar/Close").OnClick(Pop);
        tabStrip.Child("AddBtn").OnClick(DoBuyHeroBag);
        leadersButton.OnClick(UIHero_Upgrade.ShowInsteadOfRoster);
        heroTab.AddTabClickEvent(() => SwitchTab(toHeroes: true));
        soldierTab.AddTabClickEvent(() => SwitchTab(toHeroes: false));
    }

    protected override void OnShown()
    {
        EventMgr.RegisterEvent(TEventType.HeroBuyCellFinish, ShowHeroCount, this);
        UpdateEnable = true;
        soldiers.Show(soldierTab);
        ShowResources();
        InitHeroList();
        resources.UpdateResBar();

        tabStrip.Active = shownHeroes is not [] || MenuOepnUtils.CheckFuncOpenState("Hero_System_OpenLevel");
        tabGroup.SetDefaultTabOn(tabStrip.Active ? heroTab : soldierTab);
        SwitchTab(toHeroes: tabStrip.Active);
        isNew = shownHeroes is not [];
    }

    protected override void OnHidden(bool isClearAll) => shownHeroes = [];

    static void DoBuyHeroBag()
    {
        var dearest = CH<CHeroBackpackSpend>.RawList().LastOrDefault();
        var offer = CH<CHeroBackpackSpend>.I(Heroes.HeroCellBuyTimes + 1) ?? dearest;
        if (Heroes.HeroCellBuyTimes >= (int)MetaConfig.Hero_BackpackBuyNumMax || offer?.HeroBackpack is not [var price, ..])
        {
            FloatTips.FloatKey("Hero_Backpackbuynummax");
            return;
        }

        // The price is only shown in this question, so players can't turn it off until the price has stopped rising.
        string question = LocalizationMgr.Format("Hero_Backpackbuy_tittle", price.Val, MetaConfig.Hero_BackpackBuyNum);
        UIHelper.OpenConfirmPop(
            Buy, title: LocalizationMgr.GetUIString("MAIL_mail_pop_up_title"), content: question,
            openComfirmBtn: offer.Id == dearest?.Id, openSecondEnum: OpenSecondEnum.BuyHeroBag);

        void Buy()
        {
            if (!PlayerAssetsMgr.I.HasDiamonds(price.Val))
                HeroSupply.OfferDiamonds(price.Val);
            else
                MessageMgr.Send(new HeroBuyCellReq());
        }
    }

    /// <summary>
    /// Starts the guide to the cards the first time. After that, if there is room, opens the page of the best hero with an arrow for the
    /// next level, or else of the best hero, since many players click "Level up" without checking whose page it is.
    /// </summary>
    void StartGuideOrOpenHero()
    {
        isNew = false;
        bool isGuided = GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroList, 0);
        if (!isGuided && IsShow && Screen.IsWide && !PopupManager.I.AnyPopup)
            UIHeroListNewItem.ShowPageOf(shownHeroes.Find(hero => hero.CheckShowGreenLvUpArrow()) ?? shownHeroes[0]);
    }

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        ShowResources();
        SwitchTab(showsHeroes); // must come before the lists measure their pages
        soldiers.Show(soldierTab);
        InitHeroList();
    }

    /// <summary>Shows the counters, unless another window is open beside the list.</summary>
    void ShowResources() => resourceBar.Active = !Columns.IsAtLeft(sceneObject);

    [PopupEvent(TEventType.OpenEntryChanged)]
    void MarkOpenHero()
    {
        foreach (var card in heroList.SceneObject.AllBelow<UIHeroListNewItem>()) card.MarkIfOpen();
    }

    internal void GlideTo(long heroId) =>
        heroList.GlideToRow(shownHeroes.FindIndex(hero => hero.HeroId == heroId) / cardsPerRow, GlideSeconds);

    void SwitchTab(bool toHeroes)
    {
        bool hasBoth = Columns.IsBroad(sceneObject);
        if (hasBoth && tabStrip.Active)
        {
            // The next hero's page will open beside the heroes.
            toHeroes = true;
            tabGroup.TurnTabOn(heroTab);
        }

        bool hasHeroes = toHeroes || hasBoth;
        showsHeroes = toHeroes;
        heroList.SceneObject.Active = hasHeroes;
        noneTip.Active = hasHeroes && shownHeroes is [];
        leadersButton.Active = hasHeroes && MenuOepnUtils.CheckFuncOpenState("Unlock_formation");
        soldierPage.Active = !toHeroes || hasBoth;
        title.Value = LocalizationMgr.Get(hasHeroes ? "UI_Button_Hero" : "Mercenary_Tittle");
        ShowMenuIcon(toHeroes);
    }

    /// <summary>Updates the main menu's button, which shows the current page.</summary>
    static void ShowMenuIcon(bool showsHeroes)
    {
        if (UIMainPopup.I is not { IsShow: true } hud) return;

        hud.HeroBtn.Child("Selected/None").Active = showsHeroes;
        hud.HeroBtn.Child("Selected/HeroMercenary").Active = !showsHeroes;
    }

    /// <summary>
    /// Called when heroes have changed, have been assigned elsewhere or have been spent. On a wide screen, the list is visible then.
    /// </summary>
    [PopupEvent(TEventType.OnRefreshHeroListUI)]
    [PopupEvent(TEventType.HeroPowerUp)]
    [PopupEvent(TEventType.HeroPowerDown)]
    [PopupEvent(TEventType.RefreshHeroData)]
    [PopupEvent(TEventType.RefreshLineData)]
    [PopupEvent(TEventType.OnUIHeroOneKeyUpStar)]
    [PopupEvent(TEventType.OnUIHeroSymbiontAltarAddHeroAck)]
    [PopupEvent(TEventType.OnUIHeroSymbiontAltarRemoveHeroAck)]
    [PopupEvent(TEventType.OnUIHeroSymbiontAltarLevelUp)]
    void OnRefreshHeroListUI() => isOutdated = true;

    /// <summary>
    /// Called when the player's assets have changed, since they may now be able to pay for a level or have new equipment.
    /// </summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        resources.UpdateResBar();
        isOutdated = true;
    }

    protected override void Update(float deltaTime)
    {
        // At this point, the tab has been switched and its old windows are closed, but nothing has been drawn yet.
        if (isNew) StartGuideOrOpenHero();

        // A single change fires several events, so refresh only once per frame.
        if (!isOutdated) return;

        InitHeroList();
        SwitchTab(showsHeroes);
    }

    void InitHeroList()
    {
        isOutdated = false;
        shownHeroes = Heroes.GetAllHeroDataList(HeroSortType.QUALITY);
        ShowHeroCount();

        int maxPerRow = Screen.IsWide ? MaxPerWideRow : MaxPerRow;
        cardsPerRow = heroList.SceneObject.Get<LargeWhenFew>().Fit(maxPerRow, shownHeroes.Count);
        int rows = (shownHeroes.Count + cardsPerRow - 1) / cardsPerRow;
        heroList.ShowList($"{rows}");
    }

    void ShowHeroCount() => UIHelper.SetTabText(heroTab, "UI_Button_Hero", shownHeroes.Count, Heroes.CurHeroBagCapacity);

    void OnInitializeHeroItem(SceneObject header, SceneObject? row, int groupNumber, int rowNumber)
    {
        if (row == null) return;

        row.RectTransform.Size = row.RectTransform.Size with { X = heroList.RectTransform.Size.X };
        var grid = row.Get<UIGrid>();
        grid.Clear();
        foreach (var (place, hero) in shownHeroes.Skip((rowNumber - 1) * cardsPerRow).Take(cardsPerRow).Index())
        {
            var item = grid.AddItem<UIHeroListNewItem>();

            // Guides look cards up by this name.
            item.SceneObject.Name = $"Hero{place + 1}";
            item.InitData(hero);
        }
    }
}
