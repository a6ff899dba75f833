using Cfg.G;
using Cfg.H;
using cspb;
using Dizi.Game.Data;
using Dizi.UI;
using LocalServer;
using Skeln;
using UI;

namespace Testing.Formation;

public sealed class LotteryTests
{
    [Fact]
    public void The_free_lucky_card_must_be_taken_and_a_double_click_buys_nothing() => Play.AtStage(7, game =>
    {
        int closed = 0;
        OfferLuck(game, () => closed++);
        long diamonds = GameData.CurrencyData.ResDiamond;

        game.Back();
        game.Tap(new Vector2(5, 5));
        Assert.True(WndMgr.IsUIShow<UILotteryPopNew>());

        game.Script.Delay<RandomSoliderGetLuckAck>(.5);
        game.Click("Card2/Button");
        game.Click("Soldier_icon/Card1/Button");
        game.Within(2, () => !game.IsShown("Soldier_icon/Card2"));
        game.Back();

        Assert.Equal([1], game.Player.Draws.Picked);
        Assert.Equal((diamonds, 2), (GameData.CurrencyData.ResDiamond, closed));
        Assert.False(WndMgr.IsUIShow<UILotteryPopNew>());
    });

    [Fact]
    public void Tour_of_the_lottery() => Play.AtStage(7, game =>
    {
        OfferLuck(game);
        Tour.Add("lottery-lucky");

        WndMgr.Show<UILotteryPopNew>(new UILotteryPopNew.CreateData { CardPoolType = 1, AddLuckyValue = 2, SoldierList = [new() { ID = 107003, val = 1 }] });
        game.Seconds(1.2f);
        Assert.Equal(("+2", "x2"), (game.Text("Lucky_Value/Lucky_Text"), game.Text("Lucky_Value/Number")));
        Tour.Add("lottery-card");

        WndMgr.Show<UILotteryPopNew>(new UILotteryPopNew.CreateData());
        game.Seconds(1);
        Assert.Equal("70.0%", game.Text("Normal_text/Normal_Num"));
        Tour.Add("lottery-pools");
    }, window: true);

    static void OfferLuck(PlayDriver game, Action? closed = null)
    {
        game.Player.Draws.Luck = GameData.HeroData.LuckyValue = (int)CH<CR8Config>.I(530)!.Val;
        GameData.HeroData.RandomSoliderReq(1);
        game.Within(2, () => game.Player.Draws.IsChoosing);
        WndMgr.Show<UILotteryPopNew>(new UILotteryPopNew.CreateData { CardPoolType = 1, SoldierList = game.Player.Draws.PendingOffer, CallbackClose = closed });
        game.Seconds(1);
    }
}
