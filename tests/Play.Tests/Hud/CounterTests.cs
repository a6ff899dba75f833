namespace Testing;

public sealed class CounterTests
{
    [Fact]
    public void Gold_received_while_the_counter_is_rolling_is_included() => Play.AtStage(6, game =>
    {
        Gain(100);
        UIMainPopup.I!.Resources.ShowRssNumAdd(GameCurrencyEnum.CURRENCY_GOLD);
        game.Seconds(.3f);
        Gain(15);
        game.Seconds(2);

        Assert.Equal(PlayerAssetsMgr.I.GetShortVMCount(Config.ConfigID.VM_Gold), game.Text("Coin/Layout/Text"));

        void Gain(int gold)
        {
            game.Grant(Amount.Gold(gold));
            game.Seconds(.2f);
        }
    });
}
