namespace UI;

/// <summary>The deal, and the words for it. A text that is null is the usual one.</summary>
public sealed class UIResBoxData : UIData
{
    public string? Title, Desc, CancelBtnText, ConfirmBtnText;

    /// <summary>One of them runs, once; closing the box in any other way cancels.</summary>
    public Action? OnCancel, OnConfirm;

    /// <summary>A currency or a resource.</summary>
    public int ResId;

    public long NumRes;
}

/// <summary>Asks the player to agree to a deal over one resource.</summary>
public sealed class UIResBox : UIBase
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/Desc")] Text explain;
    [PopupField("Root/Content/Item")] SceneObject item;
    [PopupField("Root/Content/Num")] Text numRes;
    [PopupField("Root/button/left")] SceneObject left;
    [PopupField("Root/button/right")] SceneObject right;

    UIResBoxData uiData = new();
    bool confirmed;

    public override string assetPath => "Common/MsgBox/UIResBox";
    public override bool IsDiziPanel => true;
    public override bool IsPopup => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    /// <summary>The back key closes it only when it has loaded, or whoever asks would wait for ever.</summary>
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
        explain.Value = uiData.Desc ?? "";
        numRes.Value = $"X {uiData.NumRes}";
        UIHelper.SetButtonText(left, uiData.CancelBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_cancel"));
        UIHelper.SetButtonText(right, uiData.ConfirmBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_confirm"));

        // Without a known id the template's gold stays.
        string? type = CH<CVm>.I(uiData.ResId) != null ? AssetType.Vm
            : CH<CRss>.I(uiData.ResId) != null ? AssetType.Rss
            : null;
        if (type != null)
            UIItemNewUtils.SetData(item, new TypIDVal { typ = type, ID = uiData.ResId }, needCount: false);
    }

    protected override void OnHidden(bool isClearAll) => (confirmed ? uiData.OnConfirm : uiData.OnCancel)?.Invoke();
}
