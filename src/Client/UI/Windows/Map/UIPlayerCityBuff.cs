namespace UI;

/// <summary>The city's shield, with its remaining time and a list of shields to activate.</summary>
[Popup("ProtectionCover/UIProtectMain")]
[OverTab(TRAIN, WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIPlayerCityBuff : HistoricPopup
{
    const string Top = "Root/Content/Top/";
    const string List = "Root/Content/Grid/Viewport/Content";
    const string Rules = "Root/TipContent/";

    readonly List<UICityBuffItem> rows = [];
    readonly List<UIEnergyShieldItem> energyRows = [];

    [PopupText("Root/Title/TitleText", "Castle_Protection_Name")] Text title;
    [PopupField(List + "/Item")] SceneObject buffItemTemplate;
    [PopupField(List + "/EnergyItem")] SceneObject energyItemTemplate;
    [PopupField(Top + "Protect")] SceneObject shieldObj;
    [PopupField(Top + "Slider")] Slider shieldRemainSlider;
    [PopupField(Top + "Slider/TxtNum")] Text shieldRemainTime;
    [PopupField(Top + "Tip")] SceneObject rulesButton;
    [PopupField("Root/TipContent")] SceneObject tipObj;
    [PopupText(Rules + "TitleText", "Castle_Protection_Name")] Text rulesTitle;
    [PopupText(Rules + "ContentText", "Castle_Protection_Tips")] Text rules;

    public override bool PopBackEnabled => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    protected override void OnLoad()
    {
        rulesButton.OnClick(() => tipObj.Active = true);
        foreach (string part in (ReadOnlySpan<string>)["Tip", "Black", "BG"])
            tipObj.Child(part).OnClick(() => tipObj.Active = false);

        foreach (int time in LEnergyGauge.I.ShieldConfigTimes) energyRows.Add(new(UIHelper.Clone(energyItemTemplate), time));
        foreach (int item in TableSet.ShieldItems) rows.Add(new(UIHelper.Clone(buffItemTemplate), item));
        energyItemTemplate.Active = false;
        buffItemTemplate.Active = false;
    }

    protected override void OnShown()
    {
        tipObj.Active = false;
        Refresh();
        Every(1, ShowTimeAndEnergy);
    }

    [PopupEvent(TEventType.ActiveShieldSucceed)]
    void OnShieldActivated()
    {
        EventMgr.FireEvent(TEventType.PlayerProtect);
        Refresh();
    }

    public override void Refresh()
    {
        OnRefreshBuffItem();
        ShowTimeAndEnergy();
    }

    [PopupEvent(TEventType.RefreshAssetAck)]
    void OnRefreshBuffItem() => rows.ForEach(row => row.RefreshBuffItem());

    [PopupEvent(TEventType.EnergyGaugeUpdate)]
    void ShowEnergy() => energyRows.ForEach(row => row.Refresh());

    void ShowTimeAndEnergy()
    {
        ShowTime();
        ShowEnergy();
    }

    void ShowTime()
    {
        long left = LEnergyGauge.I.ShieldRemainTime;
        long total = LEnergyGauge.I.ShieldTotalTime;
        shieldObj.Active = left >= 1000;
        shieldRemainSlider.SceneObject.Active = left >= 1000;
        shieldRemainTime.Value = SCommon.Seconds2DHMS(Math.Max(0, left / 1000));
        if (total >= 1000) shieldRemainSlider.Value = (float)left / total;
    }
}
