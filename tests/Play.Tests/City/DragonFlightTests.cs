namespace Testing;

public sealed class DragonFlightTests
{
    const int Food = CfgConst.FoodId;

    [Fact]
    public void The_dragon_flies_when_its_cave_is_first_opened_and_a_guide_leads_into_it() => Play.AtStage(28, game =>
    {
        game.UntilHud();
        game.Give(Food, 1000);
        UIMainPopup.I!.TrySwitch("Skill");
        game.Within(10, () => game.IsShown("BuildingTouch_3"));
        game.Seconds(1);
        game.Click("BuildingTouch_3");
        game.WaitFor<UIMainCityAni>();
        game.Seconds(1.2f);
        Tour.Add("dragon-flight");
        game.Seconds(2.3f);
        Tour.Add("dragon-flight-landed");
        game.Within(10, () => !PopupManager.I.IsOnTop<UIMainCityAni>());

        FollowFinger(game, "BuildingTouch_3");
        game.Within(10, () => PopupManager.I.IsOnTop<UIDragon>());
        FollowFinger(game, "btn_upgrade");
        FollowFinger(game, "BtnClose");
        game.Within(10, () => !PopupManager.I.IsOnTop<UIDragon>() && WndMgr.Get<UIGuid>()?.Target == null);

        game.Seconds(1);
        game.Click("BuildingTouch_3");
        game.Within(10, () => PopupManager.I.IsOnTop<UIDragon>());
    }, window: true);

    [Fact]
    public void Power_gained_by_the_dragon_flies_to_the_power_counter_and_the_dragon_over_the_city() => Play.AtStage(30, game =>
    {
        game.UntilHud();
        UIMainPopup.I!.TrySwitch("Skill");
        game.Within(10, () => game.IsShown("DragonFlight/Dragon"));
        game.Seconds(2);
        Tour.Add("dragon-over-city");

        game.Give(Food, 100_000);
        PopupManager.I.ShowLayer<UIDragon>();
        game.WaitFor<UIDragon>();
        long before = LPlayer.I.TotalPower;
        Assert.Equal(UIStringUtils.ExchangeCostValue(before), game.Text("Root/Power/Text"));

        game.Click("btn_upgrade");
        game.Within(5, () => game.IsShown("PowerTurn/Gain"));
        game.Seconds(.3f);
        Tour.Add("dragon-power");
        Assert.Equal($"+{LPlayer.I.TotalPower - before}", game.Text("PowerTurn/Gain/Text"));
        game.Within(10, () => game.Text("Root/Power/Text") == UIStringUtils.ExchangeCostValue(LPlayer.I.TotalPower));
    }, window: true);

    [Fact]
    public void The_shop_button_of_the_older_city_disappears_on_other_tabs() => Play.AtStage(40, game =>
    {
        game.UntilHud();
        WndMgr.Show<UIMainCityOld>();
        game.Within(5, () => game.IsShown("UIMainCityOld"));
        game.Seconds(1);
        Tour.Add("city-older-open");

        var shop = game.All("UIMainCityOld/Root/ShopBtn").Single();
        Assert.True(shop.Active);
        UIMainPopup.I!.TrySwitch("Alliance");
        game.Seconds(1);
        Assert.False(shop.Active);
    }, window: true);

    static void FollowFinger(PlayDriver game, string target)
    {
        game.Within(5, () => WndMgr.Get<UIGuid>()?.Target?.Name == target);
        game.Seconds(1);
        Tour.Add($"dragon-flight-{target}");
        game.Tap(game.PositionOf(WndMgr.Get<UIGuid>()!.Target!));
    }
}
