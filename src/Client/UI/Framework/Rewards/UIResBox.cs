namespace UI;

/// <summary>Texts that are null are the usual ones.</summary>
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
    [PopupField("Root/Title/TitleText")] Text _title;
    [PopupField("Root/Desc")] Text _explain;
    [PopupField("Root/Content/Item")] SceneObject _item;
    [PopupField("Root/Content/Num")] Text _numRes;
    [PopupField("Root/button/left")] SceneObject _left;
    [PopupField("Root/button/right")] SceneObject _right;

    UIResBoxData _uiData = new();
    bool confirmed;

    public override string assetPath => "Common/MsgBox/UIResBox";
    public override bool IsDiziPanel => true;
    public override bool IsPopup => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    public void OnClickLeftBtn() => CloseSelf();

    public void OnClickRightBtn()
    {
        confirmed = true;
        CloseSelf();
    }

    protected override void OnLoad()
    {
        _left.OnClick(OnClickLeftBtn);
        _right.OnClick(OnClickRightBtn);
    }

    protected override void OnShown()
    {
        _uiData = InitData as UIResBoxData ?? new();
        _title.Value = _uiData.Title ?? LocalizationMgr.Get("Army_Warehouse_text7");
        _explain.Value = _uiData.Desc ?? "";
        _numRes.Value = $"X {_uiData.NumRes}";
        UIHelper.SetButtonText(_left, _uiData.CancelBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_cancel"));
        UIHelper.SetButtonText(_right, _uiData.ConfirmBtnText ?? LocalizationMgr.Get("PLAYER_settings_btn_confirm"));

        // Without a known id the template's gold stays.
        string? type = CH<CVm>.I(_uiData.ResId) != null ? "vm" : CH<CRss>.I(_uiData.ResId) != null ? "rss" : null;
        if (type != null) UIItemNewUtils.SetData(_item, new TypIDVal { typ = type, ID = _uiData.ResId }, needCount: false);
    }

    protected override void OnHidden(bool isClearAll) => (confirmed ? _uiData.OnConfirm : _uiData.OnCancel)?.Invoke();
}

public static class RssConsumeHelper
{
    /// <summary>Goes on when the player owns enough of each resource. Else the failure hears what is missing; without one a toast says so.</summary>
    public static void UseRss(IEnumerable<PublicFunc.RssConsume> costAssets, Action succCallback, Action<List<PublicFunc.RssConsume>>? failCallback = null)
    {
        var missing = costAssets
            .Select(cost => new PublicFunc.RssConsume { Typ = cost.Typ, Id = cost.Id, Val = cost.Val - PlayerAssetsMgr.I.GetRssCountByID(cost.Id) })
            .Where(lack => lack.Val > 0).ToList();
        if (missing.Count == 0)
            succCallback();
        else if (failCallback != null)
            failCallback(missing);
        else
            FloatTips.FloatKey("LC_BUILDING_insufficient_resources");
    }
}
