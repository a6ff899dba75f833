namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    /// <summary>The shipped tables, with all features unlocked that the game keeps locked.</summary>
    public static TableSet AllUnlocked(params IEnumerable<TBaseConfigEx> rows)
    {
        const int never = 9999;
        var tables = TestTables.Shipped(rows);
        foreach (var row in tables.All<CUnlockConfig>().Where(row => row.Level == never)) row.Level = 1;
        return tables;
    }

    /// <summary>Gives a new player a city on the map at this stage, with two heroes in their first line-up.</summary>
    /// <param name="heroLevel">The level of all heroes; 0 for the one they join with.</param>
    /// <param name="also">Further assets to grant.</param>
    public TestPlayer Settle(int stage, int heroLevel = 0, params IEnumerable<Amount> also)
    {
        Reach(stage);
        Feature<AssetFeature>().Grant(Player, [Amount.Hero(1005001), Amount.Hero(1005003), .. also]);
        if (heroLevel > 0)
        {
            foreach (var hero in Player.Heroes.All) hero.level = heroLevel;
            Feature<HeroFeature>().Recalculate(Player, [.. Player.Heroes.All]);
        }

        Send(new NewMapCityReq());
        return this;
    }
}
