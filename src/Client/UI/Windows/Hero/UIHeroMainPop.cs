namespace UI;

public enum ShowTabIndex { NONE, TAB_1, TAB_2, TAB_3, TAB_4 }

public sealed class UIHeroMainData : PopupData
{
    public ShowTabIndex tabIndex;

    /// <summary>Id of the hero to show; -1 for none in particular.</summary>
    public long heroUniqueId = -1;

    /// <summary>Whether to select the hero on the star page straight away.</summary>
    public bool isSelectedForStar;
}

/// <summary>Template references of the hero window.</summary>
public sealed class UIHeroMain : UIWidget
{
    /// <summary>Labels for attack, defence, health and number of soldiers.</summary>
    public Text[] TextProperty = [];
}

/// <summary>
/// The player's heroes, one at a time. Each page is a part with its own class, and the selected tab's button performs the main action of
/// its page.
/// </summary>
[Beside(typeof(UIHeroListNew))]
[Popup("Hero/UIHeroMain", LoadSynchronously = true)]
public sealed class UIHeroMainPop : HistoricPopupLayer
{
    const int FlyingIcons = 10;

    static readonly ShowTabIndex[] tabs = [ShowTabIndex.TAB_1, ShowTabIndex.TAB_2, ShowTabIndex.TAB_3, ShowTabIndex.TAB_4];

    [PopupField("Root/Page1")] internal HeroAltarPage Altar;
    [PopupField("Root/Page2")] internal HeroInfoPage Info;
    [PopupField("Root/Page2")] internal HeroPanels Panels;
    [PopupField("Root/MenuRoot/Menu/Btn2")] internal HeroLevelUp LevelUp;
    [PopupField("Root/Page4")] internal HeroStarPage Stars;
    [PopupField("Root/MenuRoot/Menu/Btn4")] internal HeroStarUp StarUp;
    [PopupField("Root")] internal PowerChange PowerChange;
    [PopupField("Root/TopResourceEx")] internal HeroResourceBar topResBar2;

    [PopupField("Root/FlyHeroExp")] SceneObject flyHeroExp;
    [PopupField("Root/FlyHeroStone")] SceneObject flyHeroStone;

    ShowTabIndex curTabIndex = ShowTabIndex.TAB_1, lastTabIndex;

    public override int PanelId { get; set; } = 44;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;

    /// <summary>Id of the hero shown; 0 for none, also while the window is closed.</summary>
    public static long ShownHeroId
    {
        get;
        private set
        {
            field = value;
            EventMgr.FireEvent(TEventType.OpenEntryChanged);
        }
    }

    /// <summary>The star page, if it is open beside the roster; otherwise null.</summary>
    internal static HeroStarPage? StarPageBesideRoster
    {
        get
        {
            var page = PopupManager.I.FindPopup<UIHeroMainPop>();
            return page is { IsShow: true, Roster: not null } && page.IsTabSelected(ShowTabIndex.TAB_4) ? page.Stars : null;
        }
    }

    /// <summary>The hero list beside this window; null if there is none.</summary>
    internal UIHeroListNew? Roster => WndMgr.Get<UIHeroListNew>() is { } roster && Columns.IsAtLeft(roster.sceneObject) ? roster : null;

    public HeroData? GetCurHeroData() => HeroGameData.I.GetHeroById(ShownHeroId);

    public void SetCurHeroId(long heroId)
    {
        ShownHeroId = heroId;
        PowerChange.Stop();
    }

    /// <summary>Selects the page. The third tab has no page of its own and leads to the second one.</summary>
    public void SetCurIndex(ShowTabIndex tabIndex)
    {
        lastTabIndex = curTabIndex;
        curTabIndex = tabIndex is ShowTabIndex.TAB_3 or ShowTabIndex.NONE ? ShowTabIndex.TAB_2 : tabIndex;
    }

    internal bool IsTabSelected(ShowTabIndex tab) => curTabIndex == tab;

    internal SceneObject ButtonOf(ShowTabIndex tab) => sceneObject.Child($"Root/MenuRoot/Menu/Btn{(int)tab}");

    internal void GoToTab(ShowTabIndex tab)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);
        SetCurIndex(tab);
        SwitchTabsAnim();
    }

    /// <summary>Updates the red dots of the altar's and the stars' tab. The current tab has none.</summary>
    internal void UpdateTabsRedPoint()
    {
        ShowDot(ShowTabIndex.TAB_1, HeroGameData.I.CheckShowAltarRedPoint());
        ShowDot(ShowTabIndex.TAB_4, HeroGameData.I.CheckHasHeroCanUpStar());

        void ShowDot(ShowTabIndex tab, bool isWanted) => ButtonOf(tab).Child("Defualt/redPoint").Active = isWanted && !IsTabSelected(tab);
    }

    /// <summary>Animates refunded resources, which fly to their counters.</summary>
    internal void FlyToBar(bool experience, bool rebirthStones, Action? onArrived = null)
    {
        if (experience) Fly(flyHeroExp, topResBar2.ExperienceIcon);
        if (rebirthStones) Fly(flyHeroStone, topResBar2.StoneIcon);

        void Fly(SceneObject icon, Transform counter) => UIHelper.Fly(
            icon, sceneObject.Child("Root").Transform, flyHeroExp.Transform.Position, counter.Position, FlyingIcons,
            lastItemReachCallBack: onArrived);
    }

    protected override void OnLoad()
    {
        foreach (var tab in tabs) ButtonOf(tab).OnClick(() => OnClickSwitchTab(tab), unless: () => ReasonAgainst(tab));
        ButtonOf(ShowTabIndex.TAB_3).Active = false;
    }

    protected override void OnShown()
    {
        var openData = Data as UIHeroMainData;
        if (openData is { heroUniqueId: > 0 }) SetCurHeroId(openData.heroUniqueId);

        var tab = openData?.tabIndex ?? ShowTabIndex.TAB_2;
        SetCurIndex(tab == ShowTabIndex.TAB_1 && !HeroGameData.IsAltarOpen ? ShowTabIndex.TAB_2 : tab);
        SwitchTabsAnim();
        if (openData is { isSelectedForStar: true } && GetCurHeroData() is { } hero) Stars.SetUpStarMainHeroChoose(hero);
    }

    /// <summary>Called when the player selects a hero in the roster beside the window, which is also the list for the star page.</summary>
    protected internal override void OnDataUpdated(object? data)
    {
        long chosen = ((UIHeroMainData)data!).heroUniqueId;
        if (IsTabSelected(ShowTabIndex.TAB_4) && HeroGameData.I.GetHeroById(chosen) is { } hero)
        {
            Stars.Tap(hero);
            if (Stars.Chosen.mainHid != chosen) return;
        }

        SetCurHeroId(chosen);
        if (IsTabSelected(ShowTabIndex.TAB_2))
            Info.UpdatePage2(isRollingNum: false, playHeroVoice: true);
        else if (!IsTabSelected(ShowTabIndex.TAB_4))
            GoToTab(ShowTabIndex.TAB_2);
    }

    protected override void OnHidden()
    {
        SetCurHeroId(0);
        EventMgr.FireEvent(TEventType.OnRefreshHeroListUI);
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnAssetsChanged() => topResBar2.UpdateResBar();

    internal void OnClickSwitchTab(ShowTabIndex tab)
    {
        if (!IsTabSelected(tab))
        {
            GoToTab(tab);
            return;
        }

        ButtonOf(tab).Get<Animation>().PlayClick();
        GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);
        switch (tab)
        {
            case ShowTabIndex.TAB_1: Altar.HandleTab1BtnClick(); break;
            case ShowTabIndex.TAB_2: LevelUp.HandleTab2BtnClick(); break;
            case ShowTabIndex.TAB_4: StarUp.HandleTab4BtnClick(); break;
        }
    }

    Reason? ReasonAgainst(ShowTabIndex tab) => tab switch
    {
        ShowTabIndex.TAB_1 => HeroGameData.AltarLockReason,
        ShowTabIndex.TAB_2 => LevelUp.ReasonAgainst,
        ShowTabIndex.TAB_4 => StarUp.ReasonAgainst,
        _ => null,
    };

    void SwitchTabsAnim()
    {
        if (lastTabIndex != curTabIndex) ButtonOf(lastTabIndex).Get<Animation>().PlayDeselect();
        ButtonOf(curTabIndex).Get<Animation>().PlaySelect();

        bool isHeroPage = IsTabSelected(ShowTabIndex.TAB_2);
        topResBar2.Show(experience: isHeroPage, rebirthStones: isHeroPage);
        Altar.SetRootVisible(IsTabSelected(ShowTabIndex.TAB_1));
        Info.SetRootVisible(isHeroPage);
        Stars.SetRootVisible(IsTabSelected(ShowTabIndex.TAB_4));
        switch (curTabIndex)
        {
            case ShowTabIndex.TAB_1: Altar.UpdatePage1(); break;
            case ShowTabIndex.TAB_2: Info.ShowPage2(); break;
            case ShowTabIndex.TAB_4: Stars.UpdatePage4(); break;
        }

        UpdateTabsRedPoint();
        EventMgr.FireEvent(TEventType.OpenEntryChanged);
    }
}
