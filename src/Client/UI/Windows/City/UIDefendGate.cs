namespace UI;

public sealed class UIDefendGateData : PopupData;

public enum UIDefendGate_ShowTabIndex { TAB_1 = 1, TAB_2 }

/// <summary>The city's gates, a page each: the heroes who guard them, and the bonds between heroes. It opens on the bonds.</summary>
[Popup("Hero/UIDefendGate")]
public sealed partial class UIDefendGate : HistoricPopupLayer
{
    const string animName = "MainMenuBtnAnim", animReverseName = "MainMenuBtnAnimReverse", animClickName = "MainMenuBtnAnimClick";
    const string AppointKey = "Unlock_Wall_Hero_Appoint";
    const int TabSound = 15220034, BonusSound = 15220059;
    const float TipSeconds = 2.5f;

    [PopupField("Root/TitleImg/Text")] Text titleTx;
    [PopupField("Root/TouchMask")] SceneObject touchMask;
    [PopupField("Root/BuffActiveSuccFlowText")] SceneObject buffActiveTipsNode;

    UIDefendGate_ShowTabIndex curTabIndex = UIDefendGate_ShowTabIndex.TAB_2;
    Tween? buffTipsQuence;

    public override int PanelId { get; set; } = 65;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;

    static CityDefenseGameData Defence => CityDefenseGameData.I;

    bool IsOnGates => curTabIndex == UIDefendGate_ShowTabIndex.TAB_1;

    protected override void OnLoad()
    {
        foreach (var tab in Enum.GetValues<UIDefendGate_ShowTabIndex>()) ButtonOf(tab).OnClick(() => OnClickSwitchTab(tab));
        OnLoadPage1();
        OnLoadPage2();
    }

    protected override void OnShown()
    {
        ListenToPage2();
        touchMask.Active = buffActiveTipsNode.Active = false;
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_1).Active = MenuOepnUtils.CheckFuncOpenState(AppointKey);
        Switch(UIDefendGate_ShowTabIndex.TAB_2);
    }

    protected override void OnHidden()
    {
        buffTipsQuence?.Kill();
        StopPage1();
        StopPage2();
    }

    SceneObject ButtonOf(UIDefendGate_ShowTabIndex tab) => sceneObject.Child($"Root/MenuRoot/Menu/Btn{(int)tab}");

    void OnClickSwitchTab(UIDefendGate_ShowTabIndex tab)
    {
        GameAudio.PlayAudioInQ5R8(TabSound);
        if (tab == curTabIndex)
            ButtonOf(tab).Get<Animation>().Play(animClickName);
        else
            Switch(tab);
    }

    void Switch(UIDefendGate_ShowTabIndex tab)
    {
        if (tab != curTabIndex) ButtonOf(curTabIndex).Get<Animation>().Play(animReverseName);
        curTabIndex = tab;
        ButtonOf(tab).Get<Animation>().Play(animName);

        foreach (var other in Enum.GetValues<UIDefendGate_ShowTabIndex>())
        {
            sceneObject.Child($"Root/BG{(int)other}").Active = other == tab;
            sceneObject.Child($"Root/Page{(int)other}").Active = other == tab;
            ButtonOf(other).Child("Defualt").Active = other != tab;
            ButtonOf(other).Child("Selected").Active = other == tab;
        }

        titleTx.Value = LocalizationMgr.Get(IsOnGates ? "City_Wall_Appoint_Tittle" : "Bondage_Name");
        if (IsOnGates)
            SwitchToPage1();
        else
            SwitchToPage2();
        UpdateTabsRedPoint();
    }

    [PopupEvent(TEventType.OnUIRefreshDefendGateRedIcon)]
    void OnDefenceChanged()
    {
        UpdateTabsRedPoint();
        if (IsOnGates)
            OnDoorsChanged();
        else
            OnBondsChanged();
    }

    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        if (IsOnGates)
            UpdatePage1();
        else
            UpdatePage2AllCardsStatus();
    }

    /// <summary>Only the other page calls.</summary>
    void UpdateTabsRedPoint()
    {
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_1).Child("Defualt/redPoint").Active = !IsOnGates && Defence.CheckDefendGateAppointRedPoint();
        ButtonOf(UIDefendGate_ShowTabIndex.TAB_2).Child("Defualt/redPoint").Active = IsOnGates && Defence.CheckDefendGateFettersRedPoint();
    }

    void PlayBuffActiveTips()
    {
        buffTipsQuence?.Kill();
        buffActiveTipsNode.Active = false;
        buffActiveTipsNode.Active = true;
        GameAudio.PlayAudioInQ5R8(BonusSound);
        buffTipsQuence = Tween.Pause(TipSeconds).OnEnd(() => buffActiveTipsNode.Active = false);
    }

    static void Explain(string titleKey, string textKey) => UIMsgBox.Push(
        EMsgBoxType.one_nc, titleKey == "" ? "" : LocalizationMgr.Get(titleKey), LocalizationMgr.Get(textKey),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap")));
}

/// <summary>Names the label that says when a closed gate opens.</summary>
public sealed class UIDefendGatePop : Component
{
    public Text TextUnlock = null!;
}
