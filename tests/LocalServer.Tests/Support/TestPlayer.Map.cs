namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    /// <summary>The game's own tables, with all open that they keep closed.</summary>
    public static TableSet AllOpen(params IEnumerable<TBaseConfigEx> rows)
    {
        const int never = 9999;
        var tables = TestTables.Shipped(rows);
        foreach (var row in tables.All<CUnlockConfig>().Where(row => row.Level == never)) row.Level = 1;
        return tables;
    }

    /// <summary>Lets somebody new live on the map, at that stage: with a city, and with two heroes in his first line-up.</summary>
    /// <param name="heroLevel">The one with which they come, if it isn't given.</param>
    /// <param name="also">What he is given besides.</param>
    public TestPlayer Settle(int stage, int heroLevel = 0, params IEnumerable<Amount> also)
    {
        Reach(stage);
        Feature<AssetFeature>().Grant(Player, [Amount.Hero(1005001), Amount.Hero(1005003), .. also]);
        if (heroLevel > 0)
        {
            foreach (var hero in Player.Heroes.All) hero.level = heroLevel;
            Feature<HeroFeature>().Settle(Player, [.. Player.Heroes.All]);
        }

        Send(new NewMapCityReq());
        return this;
    }
}
