using DeepUI;
using LocalServer;
using Logic;
using UI;
using Xunit;

namespace Testing.Shop;

public sealed class MidnightTests
{
    [Fact]
    public void At_midnight_the_open_gift_centre_has_its_free_supplies_again_and_the_store_its_goods() => Play.AtStage(12, game =>
    {
        const int day = 24 * 60 * 60, evening = 40, arenaTickets = 24;
        double now = Platform.Clock.UtcNow.TimeOfDay.TotalSeconds;
        game.Restart(secondsAway: 2 * day - evening - now);
        game.UntilHud();
        game.Feature<AssetFeature>().Grant(game.Player, Amount.Diamonds(1000));
        StoreAssetsMgr.I.ItemStoreBuy(arenaTickets, 3);
        game.Within(5, () => TicketsLeft() == 0);

        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Commerce);
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPop>()?.IsShow == true);
        Assert.True(HasDot());

        MonthCardMgr.I.GetSupplies(0);
        game.Within(5, () => !HasDot());
        game.Within(evening + 10, HasDot);
        game.Within(2, () => TicketsLeft() == 3);

        static int TicketsLeft() => ItemStoreMgr.I.GetLeftToBuy(ItemStoreMgr.I.GetItemStoreData(arenaTickets)!);

        static bool HasDot() => PopupManager.I.FindPopup<UIGiftPop>()!.SceneObject.Child("Root/Shop/Tabs/SBarTab/Content").Children[0].Child("Red").Active;
    });
}
