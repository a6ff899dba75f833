namespace LocalServer.Tests;

public class CourtBonusTests
{
    const int King = 100;

    static TestPlayer Courtier() => TestPlayer.InAlliance().Settle(40);

    /// <summary>Measures the effects of the player's bonuses, keyed by the names in the rows below. Higher values are better.</summary>
    static Dictionary<string, double> Measure(TestPlayer player)
    {
        var troop = player.Player.Lineups.All[0];
        var side = player.Feature<LineupStrengthFeature>().SideOf(player.Player, troop, player.Player.NowMilliseconds);
        return new()
        {
            ["damage"] = side.MoreDamage,
            ["defence"] = side.LessDamage,
            ["marches"] = -player.Feature<MarchFeature>()
                .SecondsFor(player.Player, new() { X = 2_300_000, Z = 3_000_000 }, new() { X = 4_900_000, Z = 3_000_000 }),
            ["idle"] = IdleGold(player),
            ["gathering"] = GatherTests.MeasureGatherSpeed(player),
            ["training"] = -TrainingTime(player),
        };
    }

    static long IdleGold(TestPlayer player)
    {
        player.Player.Section<IdleChest>().Emptied = player.Player.NowMilliseconds - 8 * 3_600_000;
        return player.Ask(new AutoCollectOpenReq()).awards[0].val;
    }

    static long TrainingTime(TestPlayer player)
    {
        player.Player.Barracks.End();
        player.Grant(new Amount(Cfg.AssetType.Vm, Cfg.CfgConst.FoodId, 1000));
        player.Send(new SlgCampProduceReq { Count = 20 });
        return player.Player.Barracks.Duration;
    }

    [Theory]
    [InlineData(King, "damage defence idle marches")]
    [InlineData(101, "damage marches")]
    [InlineData(102, "gathering idle")]
    [InlineData(103, "training")]
    [InlineData(104, "marches")]
    [InlineData(105, "defence")]
    [InlineData(106, "gathering marches")]
    public void The_bonuses_of_a_position_apply_to_its_holder_and_end_with_it(int position, string expected)
    {
        var player = Courtier();
        var before = Measure(player);

        var court = player.World.Alliances.Get<ThroneBook>();
        if (position == King)
            court.Reigns.Add(new() { KingId = player.Id, Begin = 1 });
        else
            court.Posts[position] = new(player.Id, 1);
        var with = Measure(player);
        Assert.Equal(expected, string.Join(' ', with.Keys.Where(name => with[name] > before[name]).Order()));

        court.Reigns.Clear();
        court.Posts.Clear();
        Assert.Equal(before, Measure(player));
    }
}
