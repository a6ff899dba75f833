using DeepUI;
using LocalServer;
using Logic;
using UI;
using Xunit;

namespace Testing.Shop;

/// <summary>The gift centre and the store's sheet, with the real server behind them.</summary>
public sealed class GiftTests
{
    const string FirstBuy = "Content/Diamond/List/Content/0/Buy";

    [Fact]
    public void Diamonds_come_once_for_who_takes_them_and_not_for_who_says_not_now() => WithShop(game =>
    {
        long before = game.Player.Assets.Diamonds;
        Tour.Add("gift-diamonds");
        game.Click(FirstBuy);
        game.Within(5, () => PopupManager.I.FindPopup<StoreSheet>()?.Context?.Exposure == true);
        game.Seconds(1);
        Tour.Add("store-sheet");
        game.Click("Root/CancelBtn");
        game.Seconds(2);
        Assert.Equal((before, "5.00"), (game.Player.Assets.Diamonds, $"{game.Player.PlayCredit}"));

        game.Click(FirstBuy);
        game.Within(5, () => PopupManager.I.FindPopup<StoreSheet>()?.Context?.Exposure == true);
        game.Seconds(1);
        game.Click("Root/TakeBtn");
        game.Within(5, () => PopupManager.I.FindPopup<UIGetRewardList>()?.IsShow == true);
        game.Seconds(1);
        Tour.Add("gift-bought");
        Assert.Equal((before + 40, "4.01"), (game.Player.Assets.Diamonds, $"{game.Player.PlayCredit}"));
        Assert.Empty(game.Player.StorePurchases.Unconsumed);
        Assert.True(GiftMgr.I.CheckPay());
    });

    [Fact]
    public void Tour_of_the_daily_packs() => WithShop(game =>
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.DailyGift);
        game.Seconds(1);
        Tour.Add("gift-daily");
    });

    static void WithShop(Action<PlayDriver> test) => Play.AtStage(8, game =>
    {
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Diamond);
        game.Within(5, () => game.IsShown(FirstBuy));
        game.Seconds(1);
        test(game);
    }, window: true);
}
