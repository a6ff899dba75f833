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
    [PopupField(List)] SceneObject _buffContent;
    [PopupField(List + "/Item")] SceneObject _buffItemTemplate;
    [PopupField(Top + "Protect")] SceneObject _shieldObj;
    [PopupField(Top + "Slider")] Slider _shieldRemainSlider;
    [PopupField(Top + "Slider/TxtNum")] Text _shieldRemainTime;
    [PopupField(Top + "Tip")] SceneObject rulesButton;
    [PopupField("Root/TipContent")] SceneObject _tipObj;
    [PopupText(Rules + "TitleText", "Castle_Protection_Name")] Text rulesTitle;
    [PopupText(Rules + "ContentText", "Castle_Protection_Tips")] Text rules;

    public override bool PopBackEnabled => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    protected override void OnLoad()
    {
        closeButton.OnClick(() => Close());
        rulesButton.OnClick(() => _tipObj.Active = true);
        foreach (string part in (ReadOnlySpan<string>)["Tip", "Black", "BG"]) _tipObj.Child(part).OnClick(() => _tipObj.Active = false);

        _buffItemTemplate.Active = false;
        foreach (int item in ShieldItemWidget.Items)
        {
            var row = _buffItemTemplate.Clone(_buffContent);
            row.Active = true;
            rows.Add(new(row, item));
        }
    }

    protected override void OnShown()
    {
        _tipObj.Active = false;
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
        _shieldObj.Active = _shieldRemainSlider.SceneObject.Active = left >= 1000;
        _shieldRemainTime.Value = SCommon.Seconds2DHMS(Math.Max(0, left / 1000));
        if (total >= 1000) _shieldRemainSlider.Value = (float)left / total;
    }
}
