/*
 * Measures how a hero's level and equipment change a line-up, as whole percentages over the same
 * hero at level 1 without equipment. Measure builds a new player through With each time, so the
 * two sides of a comparison share no state. Gains turns two such measurements into a text like
 * "load +10%", and the tests compare the whole text, so an unexpected gain fails them as well as a
 * missing one.
 */
namespace LocalServer.Tests;

public class PassiveSkillTests
{
    /// <summary>Returns a player with a city on the map, whose first line-up consists of the given hero with soldiers.</summary>
    static TestPlayer With(int heroRow)
    {
        var player = TestPlayer.New();
        // Must come before NewMapCityReq, which is refused while the stage is too low.
        player.Player.Progress.Stage = 40;
        player.Grant(Amount.Hero(heroRow));
        player.Send(new NewMapCityReq());

        var hero = player.Player.Heroes.All.First(hero => hero.cfgId == heroRow);
        int kind = player.Player.Tables.Get<CR8Hero>(heroRow).SoldiersType;
        var troop = player.Player.Lineups.All[0];
        troop.HeroIds = [hero.heroId];
        troop.Soldiers = new() { [kind] = 100 };
        return player;
    }

    /// <summary>Measures the line-up with its hero at the given level and with the given equipment. Higher values are better.</summary>
    static Dictionary<string, double> Measure(int heroRow, int level, params int[] worn)
    {
        var player = With(heroRow);
        var troop = player.Player.Lineups.All[0];
        var hero = player.Player.Heroes.Find(troop.HeroIds[0])!;
        hero.level = level;
        // Index() pairs each piece with its position, so the first one given goes into slot 0, the
        // second into slot 1.
        foreach (var (part, piece) in worn.Index()) hero.equips[part] = piece;

        var lineups = player.Feature<LineupStrengthFeature>();
        var side = lineups.SideOf(player.Player, troop, player.Player.NowMilliseconds);
        // Adding 1 turns a bonus of 0 into the factor 1, which Gains can divide by: a bonus of
        // 0.06 gives 1.06 / 1, so +6%. The hero's own power is subtracted to leave that of the
        // soldiers, and the march time is inverted so that a shorter march counts as a gain.
        return new()
        {
            ["damage"] = 1 + side.MoreDamage,
            ["defence"] = 1 + side.LessDamage,
            ["gathering"] = GatherTests.MeasureGatherSpeed(player),
            ["load"] = lineups.LoadOf(player.Player, troop),
            ["soldiers"] = lineups.FullPowerOf(player.Player, troop) - hero.power,
            ["marches"] = 1.0 / MarchSeconds(player),
        };
    }

    static double MarchSeconds(TestPlayer player)
    {
        var home = player.Player.City.Place!;
        return player.Feature<MarchFeature>().SecondsFor(player.Player, home, home.Moved(5000, 0), player.Player.Lineups.All[0]);
    }

    [Theory]
    [InlineData(1005006, 9, "")]
    [InlineData(1005006, 10, "load +10%")]
    [InlineData(1005007, 30, "marches +10%")]
    [InlineData(1005002, 10, "gathering +5%")]
    [InlineData(1005008, 10, "soldiers +100%")] // The power per soldier is doubled.
    [InlineData(1005009, 61, "defence +6%, load +20%")]
    public void A_heros_line_up_gains_exactly_what_the_passive_skills_say(int heroRow, int level, string expected)
    {
        Assert.Equal(expected, Gains(Measure(heroRow, level: 1), Measure(heroRow, level)));
    }

    [Theory]
    [InlineData(3, "")]
    [InlineData(6, "damage +3%, defence +3%, marches +8%")]
    public void The_best_equipment_also_strengthens_the_heros_soldiers(int quality, string expected)
    {
        const int drover = 1005006;
        Assert.Equal(expected, Gains(Measure(drover, 1), Measure(drover, 1, 2001000 + quality, 2002000 + quality, 2003000 + quality)));
    }

    static string Gains(Dictionary<string, double> before, Dictionary<string, double> with)
    {
        // Rounding drops changes below half a percent. The names keep the order in which Measure
        // adds them, which the expected texts must follow.
        var gains = with.Select(entry => (Name: entry.Key, Percent: Math.Round(100 * (entry.Value / before[entry.Key] - 1))));
        return string.Join(", ", gains.Where(gain => gain.Percent != 0).Select(gain => $"{gain.Name} +{gain.Percent}%"));
    }
}
