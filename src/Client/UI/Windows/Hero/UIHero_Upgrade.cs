namespace UI;

public sealed class UIHero_UpgradeData : UIData
{
    /// <summary>Its place among the open line-ups. Below 0 the window shows <see cref="mHeroData"/> alone.</summary>
    public int lineUpId;

    public HeroData? mHeroData;
}

/// <summary>
/// The leaders of the line-ups, one at a time, with their growth and what a line-up can do. A second page holds the kinds of
/// soldiers. While it is shown, the hero button of the main screen acts for it.
/// </summary>
[Beside(typeof(UIHeroListNew))]
[OverTab(HERO)]
public sealed partial class UIHero_Upgrade : SceneUI
{
    const int Alone = -1;

    [PopupField("Root")] Animator panels;
    [PopupField("Root/HeroNode")] SceneObject heroPage;
    [PopupField("Root/MercenaryNode")] SceneObject soldierPage;
    [PopupField("Root/MercenaryNode/scroll_view")] ExpandCircularScrollView soldierList;
    [PopupField("Root/Tab/TitleText")] SceneObject title;
    [PopupField("Root/Tab/tabs")] SceneObject pageTabs;
    [PopupField("Root/Tab/tabs/1")] SkelnTab heroTab;
    [PopupField("Root/Tab/tabs/2")] SkelnTab soldierTab;
    [PopupField("Root/HeroNode/TopLeft/Tab/Tabs")] UIGrid lineUpTabs;
    [PopupField("Root/HeroNode/TopLeft/Tab/Tabs/itemAdd")] SceneObject addLineUpBtn;
    [PopupField("Root/HeroNode/Arrow/LeftArrow")] SceneObject leftArrow;
    [PopupField("Root/HeroNode/Arrow/RightArrow")] SceneObject rightArrow;
    [PopupField("Root/HeroNode/BtnClose")] SceneObject closeBtn;

    SoldierKinds soldiers = null!;

    /// <summary>The place of the shown line-up among the open ones, or <see cref="Alone"/>.</summary>
    int tabIndex;

    public override string assetPath => "Hero/UIHeroUpgradeV2";
    public override int SortingLayer => CustomSortingLayer.SceneUI;
    public override bool SyncLoad => true;

    /// <summary>The hero's own page lies over this window and shows the answers. This window follows when that closes.</summary>
    static bool IsCovered => PopupManager.I.FindPopup<UIHeroMainPop>() != null;

    static LineUpGameData LineUps => LineUpGameData.I;

    static Game.Data.HeroGameData Heroes => HeroGameData.I;

    /// <summary>Null for a hero who is shown alone.</summary>
    Lineup? LineUp => tabIndex >= 0 && tabIndex < LineUps.LockedCount ? LineUps.GetLineUpDataByIndex(LineUps.lockedList[tabIndex]) : null;

    public override void Pop()
    {
        CloseSelf();
        MainTabs.Return();
    }

    protected override void OnLoad()
    {
        soldiers = new(soldierList);
        sceneObject.Child("Back").OnClick(BackToRoster);
        heroTab.AddTabClickEvent((_, _) => SwitchPage(toHeroes: true));
        soldierTab.AddTabClickEvent((_, _) => SwitchPage(toHeroes: false));
        leftArrow.OnClick(() => ChangeTabClick(tabIndex - 1));
        rightArrow.OnClick(() => ChangeTabClick(tabIndex + 1));
        closeBtn.OnClick(CloseWhatIsOpen);
        foreach (string ground in (string[])["Root/BG", "Root/HeroNode/HeroSkeletal"])
            sceneObject.Child(ground)
                .AddListener(EventTriggerType.EndDrag, (_, pointer) => OnDragged(pointer.Position.X - pointer.PressPosition.X));
        sceneObject.Child("Root/BG").OnClick(UIBubbleTipsMgr.I.HideTips);

        LoadHero();
        LoadLevelPanel();
        LoadStarPanels();
        LoadLineUp();
    }

    protected override void OnShown()
    {
        if (LineUps.LockedCount == 0)
        {
            D.Error("当前无队列，请查证！");
            CloseSelf();
            return;
        }

        MessageMgr.RegisterMsg<HeroLvlUpAck>(this, OnHeroLevelUpAck);
        MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnHeroStepsUpgradeAck);
        Every(1, SetRePowerBtnVisible);

        soldiers.Show(soldierTab);
        bool hasHeroes = MenuOepnUtils.HeroOpenState;
        title.Active = !hasHeroes;
        pageTabs.Active = hasHeroes;
        heroTab.On = hasHeroes;

        var wanted = InitData as UIHero_UpgradeData;
        if (wanted?.lineUpId < 0)
            ShowAlone(wanted.mHeroData);
        else
            InitTabs(wanted?.lineUpId ?? 0);
        SwitchPage(hasHeroes);
    }

    protected override void OnHidden(bool isClearAll)
    {
        ClosePanels();
        ShowAction(HeroOpState.None);
        voice.ClearData();
    }

    /// <summary>It stands in the roster's place, or beside it.</summary>
    public static void ShowInPlaceOfRoster()
    {
        if (!Screen.IsWide) WndMgr.Hide<UIHeroListNew>();
        WndMgr.Show<UIHero_Upgrade>();
    }

    void BackToRoster()
    {
        CloseSelf();
        WndMgr.Show<UIHeroListNew>();
    }

    void SwitchPage(bool toHeroes)
    {
        heroPage.Active = toHeroes;
        soldierPage.Active = !toHeroes;
        ShowAction(CurState);
    }

    void ShowAlone(HeroData? hero)
    {
        tabIndex = Alone;
        lineUpTabs.Clear();
        addLineUpBtn.Active = leftArrow.Active = rightArrow.Active = false;
        closeBtn.Active = true;
        SetRePowerBtnVisible();
        ShowHero(hero);
    }

    void InitTabs(int chosen)
    {
        closeBtn.Active = false;
        lineUpTabs.Clear();
        for (int place = 0; place < LineUps.LockedCount; place++) lineUpTabs.AddItem<TabItem>().InitData(place);
        addLineUpBtn.SiblingIndex = int.MaxValue;
        addLineUpBtn.Active = LineUps.LockedCount < MetaConfig.Player_max_march_count;
        ChangeTabClick(Math.Min(chosen, LineUps.LockedCount - 1));
    }

    void ChangeTabClick(int place)
    {
        var tab = lineUpTabs.MList[place].Get<TabItem>();
        tab.SelectedItem(place);
        tab.OnClickTab();
    }

    [PopupEvent(TEventType.ClickTab)]
    void OnClickTab(int place)
    {
        if (place >= LineUps.LockedCount) return;

        tabIndex = place;
        leftArrow.Active = place > 0;
        rightArrow.Active = place < LineUps.LockedCount - 1;
        RefreshHeroInfo();
    }

    /// <summary>To the right the player pulls the line-up before this one into sight.</summary>
    void OnDragged(float way)
    {
        if (way > 1 && tabIndex > 0)
            ChangeTabClick(tabIndex - 1);
        else if (way < -1 && tabIndex != Alone && tabIndex < LineUps.LockedCount - 1)
            ChangeTabClick(tabIndex + 1);
    }

    /// <summary>First an open panel, then the hero who is shown alone, whom the line-ups follow.</summary>
    void CloseWhatIsOpen()
    {
        if (ClosePanels()) return;

        if (tabIndex == Alone)
            InitTabs(0);
        else
            Pop();
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged() => soldiers.Show(soldierTab);

    [PopupEvent(TEventType.RefreshLineData)]
    void OnLineUpsChanged()
    {
        if (tabIndex != Alone) InitTabs(tabIndex);
    }

    [PopupEvent(TEventType.OnRefreshHeroListUI)]
    [PopupEvent(TEventType.RefreshHeroData)]
    [PopupEvent(TEventType.RePowerDiamondAck)]
    [PopupEvent(TEventType.RePowerAdvAck)]
    [PopupEvent(TEventType.UseRePowerItemAck)]
    [PopupEvent(TEventType.RePowerItemAck)]
    void RefreshHeroInfo()
    {
        SetRePowerBtnVisible();
        if (LineUp is not { } lineup) return;

        if (lineup.heroes is not [var leader, ..])
            ShowHero(null);
        else if (Heroes.GetHeroById(leader.heroID) is { } hero)
            ShowHero(hero);
        else
            D.Error("UIHero_Upgrade  _heroData is null");
    }
}
