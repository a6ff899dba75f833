namespace Testing;

/// <summary>Shows all pages of the gift centre and the windows around it to an advanced player who has bought nothing.</summary>
public sealed class GiftTourTests
{
    [Fact]
    public void Tour_of_the_gift_centre() => Play.AtStage(36, game =>
    {
        ShopTabEnum[] pages =
        [
            ShopTabEnum.Commerce, ShopTabEnum.Diamond, ShopTabEnum.DailyGift, ShopTabEnum.MonthCard, ShopTabEnum.FlashSale,
            ShopTabEnum.Limited, ShopTabEnum.GrowthFund, ShopTabEnum.IceBreak,
            ShopTabEnum.Treasure, ShopTabEnum.Castle,
        ];
        foreach (var page in pages)
        {
            ShopMgr.I.OpenGiftPanel(page);
            game.WaitFor<UIGiftPop>();
            game.Seconds(1);
            Tour.Add($"gift-{page}".ToLowerInvariant());
        }
    }, window: true);

    /// <summary>Their packs are already on other pages, so the table gives these lists no tab.</summary>
    [Fact]
    public void Tour_of_the_plain_lists_of_packs() => Play.AtStage(36, game =>
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond);
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPop>()?.IsShow == true);
        var pages = PopupManager.I.FindPopup<UIGiftPop>()!.SceneObject.Child("Root/Shop/Content");
        pages.Child("Diamond").Active = false;
        Show("SceneGift", page => new SceneGiftWidget(page));
        Show("CommonGift", page => new CommonGiftWidget(page));

        void Show(string name, Func<SceneObject, UIWidgetBase> create)
        {
            var page = pages.Child(name);
            page.Active = true;
            Assert.True(create(page).SetData());
            game.Seconds(1);
            Tour.Add($"gift-{name}".ToLowerInvariant());
            page.Active = false;
        }
    }, window: true);

    [Fact]
    public void Tour_of_the_windows_around_the_gift_centre() => Play.AtStage(36, game =>
    {
        Show<UIVip>("vip", () => VipManager.I.OpenVip());
        Show<UIVipStore>("vip-store", () => VipManager.I.OpenVipStore());
        Show<UIArenaShop>("arena-shop-alone", () => PopupManager.I.ShowLayer<UIArenaShop>());
        Show<UIGiftPopupPop>("gift-popup", () => PopupManager.I.ShowPanel<UIGiftPopupPop>());
        Show<UIMonthCard>("month-card", () => MonthCardMgr.I.OpenMonthCardPop(MonthCardEnum.Common));
        Show<UITreasureDetail>("chest-odds", () => TreasureDetailMgr.I.OpenTreasureDetail(TreasureTypeEnum.Gold));
        Show<UITreasureDetail>("tavern-odds", () => TreasureDetailMgr.I.OpenTreasureDetail(TreasureTypeEnum.Arecruit));
        Show<UITreasurePop>("chest-buy", () => ShopMgr.I.ShowTreasureBoxPop(TreasureMgr.I.GetTreasureData()[1]));
        Show<UIGrouthPop>("fund-offer", GrouthFundMgr.I.OpenGrouthPop);
        Show<UICommonGiftPop>(
            "pack-contents", () => CommonGiftMgr.I.OpenCommonGiftDetail(CommonGiftMgr.I.GetCommonGiftDatas()[0], btnOpen: true));
        Show<UIPopGift>("pack-of-the-moment", () => PopupManager.I.ShowPanel<UIPopGift>());
        Show<UIGiftInfoPop>("pack-info", () =>
            PopupManager.I.ShowDialog<UIGiftInfoPop>(new UIGiftInfoPopData { gift = CommonGiftMgr.I.GetCommonGiftDatas()[0] }));

        void Show<T>(string name, Action open) where T : BasePopup
        {
            open();
            game.WaitFor<T>();
            game.Seconds(1);
            Tour.Add(name);
            PopupManager.I.ClosePopup<T>();
            game.Seconds(1);
        }
    }, window: true);
}
