namespace UI;

/// <summary>A pack or another reward whose contents are shown.</summary>
public sealed class UICommonGiftPopData : PopupData
{
    /// <summary>The pack to show. If set, only <see cref="showBtn"/> is used of the fields below.</summary>
    public GiftItemData? giftData;

    public List<TypIDVal> rewards = [];
    public string title = "", btnStr = "";
    public Action? btnAction;

    /// <summary>Whether the button is enabled.</summary>
    public bool btnVisible = true;

    public bool showBtn = true;
}

/// <summary>Lists the contents of a pack or another reward, with a button to buy or claim it.</summary>
[Beside(typeof(UIGiftPop), typeof(UIVip))]
[Popup("Shop/UIShopGiftBagPop")]
public sealed class UICommonGiftPop : HistoricPopup
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Root/ButtomText")] Text bottomText;
    [PopupField("Root/Button")] BtnDescWidget buyBtn;

    bool isSoldOut;

    public override bool PopBackEnabled => true;

    /// <summary>The pack shown; null for any other reward.</summary>
    public GiftItemData? Pack { get; private set; }

    protected override void OnPreShown()
    {
        var data = (UICommonGiftPopData)InitData!;
        Pack = data.giftData;
        buyBtn.SetRootVisible(data.showBtn);
        if (Pack != null)
        {
            ShowPack(Pack);
            return;
        }

        title.Value = data.title;
        buyBtn.SetData(data.btnStr);
        buyBtn.SetBtnClickCallBack(() => data.btnAction?.Invoke(), unless: () => data.btnVisible ? null : data.btnStr);
        bottomText.Value = "";
        ShowRewards(data.rewards);
    }

    /// <summary>Called when packs may have changed. This one may have been bought from the list beside the window.</summary>
    [PopupEvent(TEventType.CommonGiftRefresh)]
    void OnPacksChanged()
    {
        if (Pack == null) return;

        var offered = GiftGameData.I.GetPeriodGiftData(Pack.CfgId);
        if (offered == null || (offered.IsSoldOut && !isSoldOut))
            Close();
        else
            ShowPack(offered);
    }

    void ShowPack(GiftItemData gift)
    {
        Pack = gift;
        isSoldOut = gift.IsSoldOut;
        title.Value = gift.GetName();
        buyBtn.SetPrice(gift);
        buyBtn.SetBtnClickCallBack(() => Buy(gift), unless: () => gift.IsSoldOut ? "Gift_dailygift_tips_01" : null);
        ShowRewards(GiftMgr.ContentsOf(gift));
        ShowTime(gift);
        Every(1, () => ShowTime(gift));
    }

    void Buy(GiftItemData gift) => GiftMgr.I.Buy(gift, isBought =>
    {
        // The player may have moved on to another pack in the meantime.
        if (isBought && gift.CfgId == Pack?.CfgId) Close();
    });

    void ShowRewards(List<TypIDVal> rewards) =>
        loopListView.SetRows(rewards, (row, reward) => GiftDetailWidget.Fill(row, reward, "Item", "Count"));

    void ShowTime(GiftItemData gift)
    {
        long left = gift.GetInvalidTime() - GameTime.Time;
        bottomText.Value = gift.HasEndTime && left > 0 ? LocalizationMgr.Format("Event_ends", UIHelper.GetFormatTime(left)) : "";
    }
}
