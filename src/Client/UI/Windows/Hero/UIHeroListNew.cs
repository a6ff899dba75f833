namespace UI;

/// <summary>
/// The screen of the hero tab: the player's heroes, and on a second page the kinds of soldiers. A broad page has both side by side.
/// </summary>
[OverTab(HERO)]
public sealed class UIHeroListNew : SceneUI
{
    const int MostInRow = 4, MostInWide = 8;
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
    int inRow = MostInRow;
    bool showsHeroes = true;
    bool isOutdated;

    /// <summary>The screen has just been opened with heroes, and <see cref="Begin"/> is still to come.</summary>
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
        leadersButton.OnClick(UIHero_Upgrade.ShowInPlaceOfRoster);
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

        // Only the question names the price, so nobody can have it left out while that still rises.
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
    /// The first time the player is shown what a card does. Later a page opens by itself where it has room: of the best hero who can rise a
    /// level and fights, since many click "Level up" without a look at whose it is.
    /// </summary>
    void Begin()
    {
        isNew = false;
        bool isGuided = GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterHeroList, 0);
        if (!isGuided && IsShow && Screen.IsWide && !PopupManager.I.AnyPopup)
            UIHeroListNewItem.ShowPageOf(shownHeroes.Find(hero => hero.CheckShowGreenLvUpArrow()) ?? shownHeroes[0]);
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        ShowResources();
        SwitchTab(showsHeroes); // before the lists measure their pages
        soldiers.Show(soldierTab);
        InitHeroList();
    }

    /// <summary>Shows the counters, unless the page of a hero stands beside the list and has the same ones.</summary>
    void ShowResources() => resourceBar.Active = !Columns.IsAtLeft(sceneObject);

    [PopupEvent(TEventType.OpenEntryChanged)]
    void MarkOpenHero()
    {
        foreach (var card in heroList.SceneObject.AllBelow<UIHeroListNewItem>()) card.MarkIfOpen();
    }

    internal void GlideTo(long heroId) => heroList.GlideToRow(shownHeroes.FindIndex(hero => hero.HeroId == heroId) / inRow, GlideSeconds);

    void SwitchTab(bool toHeroes)
    {
        bool hasBoth = Columns.IsBroad(sceneObject);
        if (hasBoth && tabStrip.Active)
        {
            // The next hero who is clicked opens beside the heroes.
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

    /// <summary>The button of the main menu shows which page is on.</summary>
    static void ShowMenuIcon(bool showsHeroes)
    {
        if (UIMainPopup.I is not { IsShow: true } hud) return;

        hud.HeroBtn.Child("Selected/None").Active = showsHeroes;
        hud.HeroBtn.Child("Selected/HeroMercenary").Active = !showsHeroes;
    }

    /// <summary>Called when heroes have changed, serve elsewhere or were used up. In a wide window the list is in sight then.</summary>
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

    /// <summary>Called when the player has got something, which may pay for a level or be worn.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged()
    {
        resources.UpdateResBar();
        isOutdated = true;
    }

    protected override void Update(float deltaTime)
    {
        // By now the tab has changed and closed what lay over the old one, and nothing has been drawn yet.
        if (isNew) Begin();

        // One change brings several events.
        if (!isOutdated) return;

        InitHeroList();
        SwitchTab(showsHeroes);
    }

    void InitHeroList()
    {
        isOutdated = false;
        shownHeroes = Heroes.GetAllHeroDataList(HeroSortType.QUALITY);
        ShowHeroCount();

        int most = Screen.IsWide ? MostInWide : MostInRow;
        inRow = heroList.SceneObject.Get<LargeWhenFew>().Fit(most, shownHeroes.Count);
        int rows = (shownHeroes.Count + inRow - 1) / inRow;
        heroList.ShowList($"{rows}");
    }

    void ShowHeroCount() => UIHelper.SetTabText(heroTab, "UI_Button_Hero", shownHeroes.Count, Heroes.CurHeroBagCapacity);

    void OnInitializeHeroItem(SceneObject header, SceneObject? row, int groupNumber, int rowNumber)
    {
        if (row == null) return;

        row.RectTransform.Size = row.RectTransform.Size with { X = heroList.RectTransform.Size.X };
        var grid = row.Get<UIGrid>();
        grid.Clear();
        foreach (var (place, hero) in shownHeroes.Skip((rowNumber - 1) * inRow).Take(inRow).Index())
        {
            var item = grid.AddItem<UIHeroListNewItem>();

            // Guides point at cards by this name.
            item.SceneObject.Name = $"Hero{place + 1}";
            item.InitData(hero);
        }
    }
}
