/*
 * Stress test for marches: whatever mix of orders three players give, no march or rally may be
 * left hanging. Ready gives each player a second line-up and soldiers, then Act sends one random
 * order per player and minute while the clock runs. Afterwards everything is recalled, and the
 * test checks that marches and rallies are gone and line-ups are home. The players share one
 * world, so passing time through the first player moves the others' marches too.
 */
namespace LocalServer.Tests;

public class EveningTests
{
    const int Golem = Cfg.NpcTroopClass.RuinMonster, Guard = 13330007, Boar = 13330012;

    static TestPlayer Ready(TestPlayer player)
    {
        player.Settle(45, heroLevel: 30, Amount.Hero(1005005), Amount.Hero(1005006));
        // Only heroes outside a line-up qualify, and at least one must exist, or free[0] below
        // throws. That hero goes into line-up 1, because Act picks index 0 or 1.
        long[] free = [.. player.Player.Heroes.All.Select(hero => hero.heroId).Where(id => player.Player.Lineups.Of(id) == null)];
        player.Send(new LineupEditReq { list = [new() { index = 1, heroIDs = [free[0]] }] });
        // The reserve is raised before the quick edit, so that there are soldiers to fill the
        // line-ups with.
        player.Player.Lineups.Reserve += 2000;
        player.Send(new LineupQuickEditSoldiersReq());
        return player;
    }

    /// <summary>Three players, two of them allies, send random orders for an hour. Then all line-ups are recalled.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void After_random_orders_on_the_map_all_line_ups_return_home(int seed)
    {
        var first = Ready(TestPlayer.InAlliance(seed));
        var ally = Ready(first.Ally("ally"));
        var stranger = Ready(first.Another("stranger").LogIn().ReachAllianceStage());
        TestPlayer[] players = [first, ally, stranger];
        var dice = new Random(seed);
        var wild = first.Feature<WildFeature>();

        for (int minute = 0; minute < 60; minute++)
        {
            foreach (var player in players) Act(player);
            // Twelve steps of 5 seconds make the minute, so marches move on in small steps between
            // two rounds of orders.
            for (int second = 0; second < 60; second += 5) first.Pass(5);
        }

        foreach (var player in players)
        {
            // Iterates over a copy, since a recall may change the list of marches.
            foreach (var march in player.Player.Marches.All.ToArray())
                player.Send(new RecallMarchReq { entityID = march.Id });
        }

        // Four hours for the way home. Marches still out after that are recalled once more and get
        // another 20 minutes.
        for (int minute = 0; minute < 240; minute++) first.Pass(60);
        foreach (var player in players)
        {
            foreach (var march in player.Player.Marches.All.ToArray())
                player.Send(new RecallMarchReq { entityID = march.Id });
        }

        first.Pass(1200);

        Assert.Empty(first.World.Alliances.Peek<Rallies>().Running);
        Assert.All(players, player => Assert.Empty(player.Player.Marches.All));
        Assert.All(players, player => Assert.All(player.Player.Lineups.All, troop => Assert.True(troop.IsAtHome)));

        void Act(TestPlayer player)
        {
            var home = player.Player.City.Place!;
            int lineup = dice.Next(2);
            // Puts a new target near the player's home for 20 minutes. Only the chosen switch arm
            // runs, so nothing is placed for other orders.
            long Thing(int row) =>
                (wild.Place(home, 40, row, 1, TimeSpan.FromMinutes(20)) ?? throw new InvalidOperationException("There is no room.")).Id;
            // Never picks the player itself: for index 1 the sum is 2 or 3, which modulo 3 gives
            // player 2 or 0. Without a march there, the target is 0.
            long Other() =>
                players[(Array.IndexOf(players, player) + 1 + dice.Next(2)) % 3].Player.Marches.All is [var march, ..] ? march.Id : 0;
            NewTroopReq order = dice.Next(12) switch
            {
                0 => new()
                {
                    action = MarchActAttack,
                    targetID = wild.FindNear(home, 200, thing => thing is { IsPoint: false, Level: 1 }).First().Id,
                },
                1 or 2 => new()
                {
                    action = MarchActGather,
                    targetID = wild.FindNear(home, 500, thing => thing.IsPoint).ElementAt(dice.Next(5)).Id,
                },
                3 => new() { action = MarchActAttack, targetID = Thing(Guard) },
                4 => new() { action = MarchActRally, targetID = Thing(Golem) },
                5 => new() { action = MarchActRally, targetID = Thing(Boar) },
                6 => new() { action = MarchActRally, targetID = Other() },
                7 => new() { action = MarchActAttack, targetID = Other() },
                8 => new() { action = MarchActAttack, targetID = MapIds.CityOf(players[dice.Next(3)].Id) },
                9 => new()
                {
                    action = MarchActJoinRally,
                    targetID = player.Feature<RallyFeature>().OpenFor(player.Player).FirstOrDefault()?.Id ?? 0,
                },
                10 => new() { action = MarchActReinforce, targetID = MapIds.CityOf(players[dice.Next(3)].Id) },
                _ => new() { action = MarchActMove, endCoord = home.Moved(dice.Next(-200, 200), dice.Next(-200, 200)) },
            };
            order.lineupIndex = lineup;
            player.Send(order);

            // Sometimes the player recalls a march at once.
            if (dice.Next(4) == 0 && player.Player.Marches.All is [_, ..] marches)
                player.Send(new RecallMarchReq { entityID = marches[dice.Next(marches.Count)].Id });
        }
    }
}
