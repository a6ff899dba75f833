namespace UI;

/// <summary>The page for chests, with a button for their odds.</summary>
public sealed class TreasureWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title/Text")] Text title;
    [PopupField("Title/RewardBtn")] BtnDescWidget detailBtn;
    [PopupField("Grid/NormalCard0")] BoxWidget commonBox;
    [PopupField("Grid/NormalCard1")] BoxWidget middleBox;
    [PopupField("Grid/NormalCard2")] BoxWidget advancedBox;

    public override bool SetData()
    {
        if (TreasureMgr.I.GetTreasureData() is not [var common, var middle, var advanced, ..]) return false;

        commonBox.SetData(common);
        middleBox.SetData(middle);
        advancedBox.SetData(advanced);
        return true;
    }

    public override void Clear()
    {
        commonBox.Clear();
        middleBox.Clear();
        advancedBox.Clear();
    }

    protected override void OnInit()
    {
        title.Value = LocalizationMgr.Get("Shop_Title_1");
        detailBtn.SetData(LocalizationMgr.Get("Odd_detail_btn_001"));
        detailBtn.SetBtnClickCallBack(() => TreasureDetailMgr.I.OpenTreasureDetail(TreasureTypeEnum.Wood));
    }
}

/// <summary>A chest, which is opened for free when it is due, opened with keys, or bought.</summary>
public sealed class BoxWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Bg")] Image bgImg;
    [PopupField("Icon/Img")] Image boxIconImg;
    [PopupField("NumGrid/Count")] Text countText;
    [PopupField("BG")] SceneObject countBg;
    [PopupField("BG/Txt")] Text timeText;
    [PopupField("ui_baoxiang_shuaguang")] SceneObject effectObj;
    [PopupField("")] Animation effAnim;
    [PopupField("Buttom")] ShopBtnWidget btnWidget;

    NTimer.Timer? timer;

    public void SetData(ShopItemData chest)
    {
        Clear();
        int keys = int.CreateSaturating(TreasureMgr.GetUsedCount(chest.D_Cfg.MinorCost.Id));
        bool hasFree = chest.D_Cfg.Interval > 0;
        bool isFree = hasFree && TreasureMgr.I.IsDrawCardFreeTime();

        UIHelper.SetImage(boxIconImg, CH<CItem>.I(chest.D_Cfg.MinorCost.Id)?.StandardIcon ?? "");
        countText.Value = keys > 0 ? LocalizationMgr.Format("Shop_Text_a2", keys) : "";
        ShowReady(isFree || keys > 0);
        ShowButton(chest, isFree, keys);

        bool countsDown = hasFree && !isFree && keys == 0;
        countBg.Active = countsDown;
        if (!countsDown) return;

        ShowTime();
        NTimer.TickNoPool(ref timer, NTimer.INF, 1, OnSecond);
    }

    public override void Clear()
    {
        NTimer.SafeDestroy(ref timer);
        btnWidget.Clear();
    }

    void ShowButton(ShopItemData chest, bool isFree, int keys)
    {
        if (isFree)
        {
            btnWidget.SetFreeData();
            Bind(() => OpenFree(chest));
        }
        else if (keys > 0)
        {
            btnWidget.SetUsedBtnData(LocalizationMgr.Get("Shop_chest_use_all"));
            Bind(() => TreasureMgr.I.ShopUsed(chest.CfgId, chest.Id, keys));
        }
        else
        {
            // Clicking only opens the chest's own window, where one or ten are bought. That window shows unaffordable prices in red.
            btnWidget.SetMoneyBtnData(chest.PriceOf(1), needColor: false);
            Bind(() => ShopMgr.I.ShowTreasureBoxPop(chest));
        }
    }

    /// <summary>
    /// Opens the free chest. Checks again, since the button may still say "free" although the next chest already costs a key.
    /// </summary>
    static void OpenFree(ShopItemData chest)
    {
        if (TreasureMgr.I.IsDrawCardFreeTime()) TreasureMgr.I.ShopUsed(chest.CfgId, chest.Id, 1);
    }

    /// <summary>Sets the handler for clicks on any part of the card.</summary>
    void Bind(Action onClick)
    {
        rootObj.OnClick(onClick);
        btnWidget.SetBtnClickCallBack(onClick);
    }

    void ShowReady(bool isReady)
    {
        Theme.Recolor(bgImg, isReady ? "gold" : "mist");
        effectObj.Active = isReady;
        if (isReady)
            effAnim.Play("ready");
        else
            effAnim.Stop();
    }

    void ShowTime()
    {
        long left = TreasureMgr.I.GetDrawCardFreeTime() - GameTime.Time;
        timeText.Value = LocalizationMgr.Format("Shop_Text_a4", UIHelper.GetFormatTime(left, useDay: false));
    }

    void OnSecond()
    {
        ShowTime();
        if (!TreasureMgr.I.IsDrawCardFreeTime()) return;

        Clear();
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.TreasureBox);
    }
}
