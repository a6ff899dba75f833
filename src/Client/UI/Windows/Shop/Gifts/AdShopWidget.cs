namespace UI;

/// <summary>Free gifts for watching a video. Videos aren't supported, so the gift centre has no tab for them.</summary>
public sealed class AdShopWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title/Text")] Text title;
    [PopupField("Title/Time/BG")] TimeTextWidget time;
    [PopupField("Grid")] SceneObject grid;

    readonly List<AdShopItemWidget> cards = [];

    public override bool SetData()
    {
        title.Value = LocalizationMgr.Get("Gift_freereward_title");
        if (GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Daily) is [var daily, ..])
            time.SetData(daily.GetInvalidTime());

        var rows = AdShopGameData.I.GetAdShopPanelData();
        UIHelper.FillSlots(cards, rows, (card, row) => card.SetData(row));
        return rows is not [];
    }

    public override void Clear()
    {
        time.Clear();
        foreach (var card in cards) card.Clear();
    }

    protected override void OnInit() => cards.AddRange(grid.Children.Select(node => new AdShopItemWidget(node)));
}

/// <summary>A gift for watching a video. Shows today's count, the time until the next one, or what unlocks it.</summary>
public sealed class AdShopItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Lock")] SceneObject open;
    [PopupField("UnLock")] SceneObject locked;
    [PopupField("UnLock/Text0")] Text lockText;
    [PopupField("Lock/Bg")] Image paper;
    [PopupField("Lock/Title")] Text title;
    [PopupField("Lock/Item")] SceneObject item;
    [PopupField("Lock/Buttom")] ShopBtnWidget button;
    [PopupField("Lock/Buttom/Icon")] SceneObject playSign;
    [PopupField("Lock/AllGet")] SceneObject allClaimed;
    [PopupField("Lock/AllGet/Claimed/Text")] Text allClaimedText;
    [PopupField("Lock/Slider")] Slider slider;
    [PopupField("Lock/Slider/fill/TxtNum")] Text sliderText;
    [PopupField("Lock/ui_baoxiang_shuaguang")] SceneObject shine;
    [PopupField("Lock/Free")] SceneObject freeSign;

    public void SetData(CADShop row)
    {
        Clear();
        open.Active = !row.IsLocked;
        locked.Active = row.IsLocked;
        lockText.Value = LocalizationMgr.Format("Gift_freereward_desc_01", row.Openlevel);
        if (row.IsLocked || AdShopGameData.I.GetAdGroupData(row.Group) is not { } group) return;

        title.Value = LocalizationMgr.Get(row.Name);
        UIItemNewUtils.SetData(item, new TypIDVal { typ = row.ShowType, ID = row.ShowIcon, val = row.Amount });
        ShowProgress(group);
        ShowButton(row, group);
        rootObj.OnClick(() => Watch(row));
    }

    public override void Clear() => button.Clear();

    void ShowProgress(AdShopData group)
    {
        bool isDone = group.GetAdLeftTime() == 0;
        allClaimed.Active = isDone;
        allClaimedText.Value = LocalizationMgr.Get("Gift_monthcard_btn_02");
        slider.SceneObject.Active = !isDone;
        slider.Value = (float)group.GetAdCountNow() / Math.Max(1, group.GetMaxAdCount());
        sliderText.Value = $"{group.GetAdCountNow()}/{group.GetMaxAdCount()}";
    }

    void ShowButton(CADShop row, AdShopData group)
    {
        bool isDone = group.GetAdLeftTime() == 0;
        bool isWaiting = !isDone && group.NextTime > GameTime.Time;

        // With the month card, the gift is marked as free.
        bool isFree = MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && !isDone && !isWaiting;
        freeSign.Active = isFree;
        shine.Active = isFree;
        playSign.Active = !isFree;
        Theme.Recolor(paper, isFree ? "gold" : "mist");
        button.SetRootVisible(!isDone && !isFree);

        if (isWaiting)
            button.SetTimeBtnData(group.NextTime, intervalTime: 0, () => SetData(row));
        else
            button.SetUsedBtnData(LocalizationMgr.Get("Shop_Btn_1"));
        button.SetBtnClickCallBack(() => Watch(row));
    }

    static void Watch(CADShop row) => AdTimingMgr.I.Play(AdTimingConst.MonthCardPop, _ =>
    {
        AdTimingMgr.I.AdTimingBI("AdEndToBuyFreeAdItem", $"groupId:{row.Group}", $"adShopId:{row.Id}");
        AdShopMgr.I.BuyAdItem(row.Id);
    });
}
