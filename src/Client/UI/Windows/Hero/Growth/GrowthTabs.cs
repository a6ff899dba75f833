namespace UI;

/// <summary>Selects the line-up, by a tab for each unlocked one, by arrows, or by dragging the hero.</summary>
sealed class GrowthTabs(SceneObject root) : WindowPart<UIHero_Upgrade>(root)
{
    const int SingleHero = -1;

    [PopupField("HeroNode/TopLeft/Tab/Tabs")] UIGrid tabs;
    [PopupField("HeroNode/TopLeft/Tab/Tabs/itemAdd")] SceneObject addLineUpBtn;
    [PopupField("HeroNode/Arrow/LeftArrow")] SceneObject leftArrow;
    [PopupField("HeroNode/Arrow/RightArrow")] SceneObject rightArrow;
    [PopupField("HeroNode/BtnClose")] SceneObject closeBtn;

    /// <summary>Index of the selected line-up among the unlocked ones, or <see cref="SingleHero"/>.</summary>
    int tabIndex;

    /// <summary>The selected line-up; null if a single hero is shown instead.</summary>
    public Lineup? Shown
    {
        get
        {
            bool isOpen = tabIndex >= 0 && tabIndex < LineUps.LockedCount;
            return isOpen ? LineUps.GetLineUpDataByIndex(LineUps.lockedList[tabIndex]) : null;
        }
    }

    static LineUpGameData LineUps => LineUpGameData.I;

    public void ShowSingleHero(HeroData? hero)
    {
        tabIndex = SingleHero;
        tabs.Clear();
        addLineUpBtn.Active = false;
        leftArrow.Active = false;
        rightArrow.Active = false;
        closeBtn.Active = true;
        Window.LineUp.SetRePowerBtnVisible();
        Window.ShowHero(hero);
    }

    public void InitTabs(int chosen)
    {
        closeBtn.Active = false;
        tabs.Clear();
        for (int place = 0; place < LineUps.LockedCount; place++) tabs.AddItem<TabItem>().InitData(place);
        addLineUpBtn.SiblingIndex = int.MaxValue;
        addLineUpBtn.Active = LineUps.LockedCount < MetaConfig.Player_max_march_count;
        ChangeTabClick(Math.Min(chosen, LineUps.LockedCount - 1));
    }

    protected override void OnLoad()
    {
        leftArrow.OnEachClick(() => ChangeTabClick(tabIndex - 1));
        rightArrow.OnEachClick(() => ChangeTabClick(tabIndex + 1));
        closeBtn.OnClick(CloseTopmost);
        addLineUpBtn.OnClick(HeroSupply.OfferLineUps);
        foreach (string ground in (string[])["BG", "HeroNode/HeroSkeletal"])
        {
            rootObj.Child(ground)
                .AddListener(EventTriggerType.EndDrag, (_, pointer) => OnDragged(pointer.Position.X - pointer.PressPosition.X));
        }
    }

    void ChangeTabClick(int place)
    {
        var tab = tabs.MList[place].Get<TabItem>();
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
        Window.RefreshHeroInfo();
    }

    [PopupEvent(TEventType.RefreshLineData)]
    void OnLineUpsChanged()
    {
        if (tabIndex != SingleHero) InitTabs(tabIndex);
    }

    /// <summary>Switches to the line-up that the player drags into view. Dragging to the right shows the previous one.</summary>
    void OnDragged(float distance)
    {
        if (distance > 1 && tabIndex > 0)
            ChangeTabClick(tabIndex - 1);
        else if (distance < -1 && tabIndex != SingleHero && tabIndex < LineUps.LockedCount - 1)
            ChangeTabClick(tabIndex + 1);
    }

    /// <summary>Closes the open panel, or else returns from a single hero to the line-ups, or else closes the window.</summary>
    void CloseTopmost()
    {
        if (Window.Panels.ClosePanels()) return;

        if (tabIndex == SingleHero)
            InitTabs(0);
        else
            Window.Pop();
    }
}
