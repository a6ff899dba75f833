namespace UI;

public sealed class UIMsgPopData : PopupData
{
    /// <summary>Localized.</summary>
    public string Title = "", Content = "";

    /// <summary>The price.</summary>
    public VMData? BtnData;

    /// <summary>Called after the box has closed: the first if the player buys and can pay, the second if they close the box.</summary>
    public Action? BtnClickCallBack, BtnCloseCallBack;
}

/// <summary>Asks whether the player wants to buy something for the price on the button.</summary>
[Popup("Public/UIMessagePop")]
public sealed class UIMsgPop : HistoricPopup
{
    [PopupField("CentreOther/Board/Title/CloseBtn")] SceneObject closeButton;
    [PopupField("CentreOther/Board/Title/TitleText")] Text title;
    [PopupField("CentreOther/Board/Content/TxtInfo")] Text content;
    [PopupField("CentreOther/DiamondBtn")] BtnCostWidget costWidget;

    UIMsgPopData panelData = new();

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    protected internal override void OnBack() => Answer(panelData.BtnCloseCallBack);

    protected override void OnLoad()
    {
        closeButton.OnClick(OnBack);
        costWidget.SetBtnClickCallBack(() => Answer(panelData.BtnClickCallBack));
    }

    protected override void OnShown()
    {
        MessageBoxView.PlayPrompt();
        panelData = Data as UIMsgPopData ?? new();
        title.Value = panelData.Title;
        content.Value = panelData.Content;
        costWidget.SetData(vMData: panelData.BtnData, desc: LocalizationMgr.Get("MENU_buy_cap"));
    }

    void Answer(Action? callback)
    {
        Close();
        callback?.Invoke();
    }
}
