namespace UI;

public sealed class UIDefendGateData : PopupData
{
    public bool showsGuards;
}

public enum UIDefendGate_ShowTabIndex { TAB_1 = 1, TAB_2 }

/// <summary>
/// The city's gates, with two pages that each have their own class: the heroes who guard the gates, and the bonds between heroes. Opens on
/// the bonds unless the guards are requested.
/// </summary>
[Popup("Hero/UIDefendGate")]
public sealed class UIDefendGate : HistoricPopupLayer
{
    const string AppointKey = "Unlock_Wall_Hero_Appoint";
    const float TipSeconds = 2.5f;

    [PopupField("Root/Page1")] GuardsPage guards;
    [PopupField("Root/Page2")] BondsPage bonds;

    /// <summary>Blocks all clicks during the animation for sealing a bond.</summary>
    [PopupField("Root/TouchMask")] internal SceneObject TouchMask;

    [PopupField("Root/TitleImg/Text")] Text title;
    [PopupField("Root/BuffActiveSuccFlowText")] SceneObject bonusTip;

    UIDefendGate_ShowTabIndex curTabIndex = UIDefendGate_ShowTabIndex.TAB_2;
    Tween? tipTimer;

    public override int PanelId { get; set; } = 65;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    bool IsGatesTab => curTabIndex == UIDefendGate_ShowTabIndex.TAB_1;

    /// <summary>Shows the notice that bonuses have been activated.</summary>
    internal void PlayBuffActiveTips()
    {
        tipTimer?.Kill();

        // Hide the notice first, since its animation plays whenever it is activated.
        bonusTip.Active = false;
        bonusTip.Active = true;
        GameAudio.PlayAudioInQ5R8(AudioID.UiAttributeActivatedPopup);
        tipTimer = Tween.Pause(TipSeconds).OnEnd(() => bonusTip.Active = false);
    }

    protected override void OnLoad()
    {
        foreach (var tab in Enum.GetValues<UIDefendGate_ShowTabIndex>())
            ButtonOf(tab).OnClick(() => OnClickSwitchTab(tab));
    }

    protected override void OnShown()
    {
        bonusTip.Active = false;
        TouchMask.Active = false;
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_1).Active = MenuOepnUtils.CheckFuncOpenState(AppointKey);

        bool showsGuards = Data is UIDefendGateData { showsGuards: true };
        Switch(showsGuards ? UIDefendGate_ShowTabIndex.TAB_1 : UIDefendGate_ShowTabIndex.TAB_2);
    }

    protected override void OnHidden() => tipTimer?.Kill();

    SceneObject ButtonOf(UIDefendGate_ShowTabIndex tab) => sceneObject.Child($"Root/MenuRoot/Menu/Btn{(int)tab}");

    void OnClickSwitchTab(UIDefendGate_ShowTabIndex tab)
    {
        GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);
        if (tab == curTabIndex)
            ButtonOf(tab).Get<Animation>().PlayClick();
        else
            Switch(tab);
    }

    void Switch(UIDefendGate_ShowTabIndex tab)
    {
        if (tab != curTabIndex) ButtonOf(curTabIndex).Get<Animation>().PlayDeselect();
        curTabIndex = tab;
        ButtonOf(tab).Get<Animation>().PlaySelect();

        foreach (var other in Enum.GetValues<UIDefendGate_ShowTabIndex>())
        {
            sceneObject.Child($"Root/BG{(int)other}").Active = other == tab;
            sceneObject.Child($"Root/Page{(int)other}").Active = other == tab;
            ButtonOf(other).Child("Defualt").Active = other != tab;
            ButtonOf(other).Child("Selected").Active = other == tab;
        }

        title.Value = LocalizationMgr.Get(IsGatesTab ? "City_Wall_Appoint_Tittle" : "Bondage_Name");
        if (IsGatesTab)
            guards.SwitchToPage1();
        else
            bonds.SwitchToPage2();
        UpdateTabsRedPoint();
    }

    /// <summary>Shows a red dot on the other tab if something is waiting there.</summary>
    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void UpdateTabsRedPoint()
    {
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_1).Child("Defualt/redPoint").Active =
            !IsGatesTab && Defence.CheckDefendGateAppointRedPoint();
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_2).Child("Defualt/redPoint").Active =
            IsGatesTab && Defence.CheckDefendGateFettersRedPoint();
    }
}

/// <summary>Template reference to the label that says when a locked gate opens.</summary>
public sealed class UIDefendGatePop : Component
{
    public Text TextUnlock;
}
