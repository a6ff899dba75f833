namespace Testing;

public sealed class MidnightTests
{
    [Fact]
    public void At_midnight_the_open_gift_centre_has_its_free_supplies_again() => Play.AtStage(12, game =>
    {
        const int day = 24 * 60 * 60, evening = 40;
        double now = Platform.Clock.UtcNow.TimeOfDay.TotalSeconds;
        game.Restart(secondsAway: 2 * day - evening - now);
        game.UntilHud();
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Commerce);
        game.Within(5, () => PopupManager.I.FindPopup<UIGiftPop>()?.IsShow == true);
        Assert.True(HasDot());

        MonthCardMgr.I.GetSupplies(0);
        game.Within(5, () => !HasDot());
        game.Within(evening + 10, HasDot);

        static bool HasDot() =>
            PopupManager.I.FindPopup<UIGiftPop>()!.SceneObject.Child("Root/Shop/Tabs/SBarTab/Content").Children[0].Child("Red").Active;
    });
}
