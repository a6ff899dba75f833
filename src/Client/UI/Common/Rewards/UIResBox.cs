namespace UI;

/// <summary>The offer and its texts. If a text is null, the default is used; the description has none.</summary>
public sealed class UIResBoxData : UIData
{
    public string? Title, Desc, CancelBtnText, ConfirmBtnText;

    /// <summary>One of these is called when the box closes: the second after a click on the confirm button, otherwise the first.</summary>
    public Action? OnCancel, OnConfirm;

    /// <summary>Id of a currency or resource.</summary>
    public int ResId;

    public long NumRes;
}

/// <summary>Asks the player to confirm an offer involving one resource.</summary>
public sealed class UIResBox : UIBase
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/Desc")] Text description;
    [PopupField("Root/Content/Item")] SceneObject item;
    [PopupField("Root/Content/Num")] Text resourceCount;
    [PopupField("Root/button/left")] SceneObject left;
    [PopupField("Root/button/right")] SceneObject right;

    UIResBoxData uiData = new();
    bool confirmed;

    public override string assetPath => "Common/MsgBox/UIResBox";
    public override bool IsDiziPanel => true;
    public override bool IsPopup => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    /// <summary>The back key can't close the box before it has loaded, or the caller would wait forever.</summary>
    public override bool HideIfPop => IsLoaded;

    public void OnClickLeftBtn() => CloseSelf();

    public void OnClickRightBtn()
    {
        confirmed = true;
        CloseSelf();
    }

    protected override void OnLoad()
    {
        left.OnClick(OnClickLeftBtn);
        right.OnClick(OnClickRightBtn);
    }

    protected override void OnShown()
    {
        uiData = InitData as UIResBoxData ?? new();
        title.Value = uiData.Title ?? LocalizationMgr.Get("Army_Warehouse_text7");
        description.Value = uiData.Desc ?? "";
        resourceCount.Value = $"X {uiData.NumRes}";
        UIHelper.SetButtonText(left, uiData.CancelBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_cancel"));
        UIHelper.SetButtonText(right, uiData.ConfirmBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_confirm"));

        // If the id is unknown, the gold icon from the template stays.
        string? type = CH<CVm>.I(uiData.ResId) != null ? AssetType.Vm
            : CH<CRss>.I(uiData.ResId) != null ? AssetType.Rss
            : null;
        if (type != null)
            UIItemNewUtils.SetData(item, new TypIDVal { typ = type, ID = uiData.ResId }, needCount: false);
    }

    protected override void OnHidden(bool isClearAll) => (confirmed ? uiData.OnConfirm : uiData.OnCancel)?.Invoke();
}
