namespace Client.Tests;

/// <summary>No screen opens this window yet, so it is tested with sample income.</summary>
public class OfflineIncomeTests
{
    const int FirstLimitPack = 107001, SecondLimitPack = 107002;

    [Fact]
    public void Tour_of_the_offline_income() => WindowStage.Run(stage =>
    {
        UnLockGameData.I.RefreshData(60);
        Offer(FirstLimitPack, SecondLimitPack);
        Keep(new()
        {
            current = 12_480, max = 3_000_000, maxTime = 3_600_000, addPerHour = 12_500, slotCount = 3, maxBought = [FirstLimitPack],
        });
        Open(stage);
        stage.Until(() => stage.Text("Root/Income/Rate") == "12.5K/h");
        Tour.Add("offline-income");
        Assert.Equal(("12.5K", "12.5K/h"), (stage.Text("Root/Income/Amount/Text"), stage.Text("Root/Income/Rate")));

        stage.Click("Root/Turn/HelpBtn");
        stage.Settle();
        Tour.Add("offline-income-help");
        Assert.Equal("5M", stage.Text("Root/Desc/MaxTime/Time/Then"));
    }, window: true);

    [Fact]
    public void Without_income_and_steps_to_buy_the_buttons_are_hidden() => WindowStage.Run(stage =>
    {
        Offer(FirstLimitPack);
        Keep(new() { max = 1_500_000, maxBought = [FirstLimitPack, SecondLimitPack, 107003, 107004] });
        var window = Open(stage);

        Assert.False(window.SceneObject.Child("Root/Income/Limit/AddBtn").Active);
        Assert.False(window.SceneObject.Child("Root/Desc/MaxTime").Active);
    });

    static UIOfflineRevenue Open(WindowStage stage) =>
        stage.OpenPanel<UIOfflineRevenue>(new UIOfflineRevenueData { title = "While you were away", btnText = "Claim" });

    static void Keep(OfflineIncomeInfo income)
    {
        LOfflineRevenue.I.Init();
        MessageMgr.Notify(typeof(AdventureOfflineIncomeNtf), new AdventureOfflineIncomeNtf { OfflineIncome = income });
    }

    static void Offer(params int[] packs) => GiftGameData.I.SetOffers(
    [
        new GiftList { gifts =
        [
            .. packs.Select(pack => new GiftInfo { id = pack, type = (int)GiftTypeEnum.OffLine, price = 2, BuyLimit = 1, buyType = 1 }),
        ] },
    ]);
}
