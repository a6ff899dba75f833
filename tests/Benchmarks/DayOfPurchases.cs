using Cfg;
using cspb;
using LocalServer;
using Testing;

namespace Benchmarks;

/// <summary>
/// Plays the same stages with and without everything that a day's suns buy, and prints how many fights each run takes:
/// <c>dotnet run -c Release --project tests/Benchmarks -- purchases [SEED…]</c>.
/// </summary>
static class DayOfPurchases
{
    const int FirstStage = 20, LastStage = 30, PackForFiveSuns = 102005, HourOfGold = 4, HourOfExp = 5, HourOfGoldItem = 1041,
        HourOfExpItem = 1051;

    public static void Run(int[] seeds)
    {
        foreach (int seed in seeds)
        {
            int plain = 0, bought = 0;
            Stage.Run(() => plain = Play(seed, buys: false));
            Stage.Run(() => bought = Play(seed, buys: true));
            Console.WriteLine($"seed {seed}: stages {FirstStage} to {LastStage} take {plain} fights, {bought} with a day's purchases");
        }
    }

    static int Play(int seed, bool buys)
    {
        using var game = new PlayDriver(FirstStage, seed);
        game.StartSeeded();
        if (buys) Buy(game);

        var player = new ScriptedPlayer(game);
        player.PlayThrough(LastStage);
        return player.Fights.Count;
    }

    /// <summary>Buys the daily pack that costs a full day's suns, and spends diamonds on gold and hero experience.</summary>
    static void Buy(PlayDriver game)
    {
        var me = game.Player;
        game.Feature<GiftFeature>().Deliver(me, PackForFiveSuns);
        foreach (int entry in (int[])[HourOfGold, HourOfExp])
            game.Feature<ItemStoreFeature>().Buy(me, new ItemStoreBuyReq { cfgID = entry, count = 1 });
        foreach (int item in (int[])[HourOfGoldItem, HourOfExpItem])
        {
            game.Feature<ItemFeature>()
                .Use(me, new UseItemReq { items = [new() { CfgID = item, count = (int)me.Assets[AssetType.Item, item] }] });
        }

        game.Feature<AssetFeature>().Buy(me, new CoinBuyAssetReq { buy = [Amount.Gold(50 * Math.Min(20, me.Assets.Diamonds))] });
        game.Seconds(2);
    }
}
