namespace UI;

/// <summary>The shield over the city: how long it still holds, and those that can be put up.</summary>
[Popup("ProtectionCover/UIProtectMain")]
[OverTab(TRAIN, WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerCityBuff : HistoricPopup
{
    const string Top = "Root/Content/Top/", List = "Root/Content/Grid/Viewport/Content", Rules = "Root/TipContent/";

    readonly List<UICityBuffItem> rows = [];

    [PopupField("Root/Title/CloseBtn")] SceneObject closeButton;
    [PopupText("Root/Title/TitleText", "Castle_Protection_Name")] Text title;
    [PopupField(List)] SceneObject buffContent;
    [PopupField(List + "/Item")] SceneObject buffItemTemplate;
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
        closeButton.OnClick(() => Close());
        rulesButton.OnClick(() => tipObj.Active = true);
        foreach (string part in (ReadOnlySpan<string>)["Tip", "Black", "BG"]) tipObj.Child(part).OnClick(() => tipObj.Active = false);

        buffItemTemplate.Active = false;
        foreach (int item in ShieldItemWidget.Items)
        {
            var row = buffItemTemplate.Clone(buffContent);
            row.Active = true;
            rows.Add(new(row, item));
        }
    }

    protected override void OnShown()
    {
        tipObj.Active = false;
        OnRefreshBuffItem();
        ShowTime();
        Every(1, ShowTime);
    }

    [PopupEvent(TEventType.ActiveShieldSucceed)]
    void OnShieldUp()
    {
        EventMgr.FireEvent(TEventType.PlayerProtect);
        OnRefreshBuffItem();
        ShowTime();
    }

    void OnRefreshBuffItem() => rows.ForEach(row => row.RefreshBuffItem());

    void ShowTime()
    {
        var (left, total) = (LEnergyGauge.I.ShieldRemainTime, LEnergyGauge.I.ShieldTotalTime);
        shieldObj.Active = shieldRemainSlider.SceneObject.Active = left >= 1000;
        shieldRemainTime.Value = SCommon.Seconds2DHMS(Math.Max(0, left / 1000));
        if (total >= 1000) shieldRemainSlider.Value = (float)left / total;
    }
}
