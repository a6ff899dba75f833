namespace LocalServer;

/// <summary>Shows the fights on the map to all who look, second by second. They are decided already.</summary>
sealed class MapBattleViewFeature(World world, TableSet tables, MapViewFeature map)
{
    /// <summary>The second of a fight in which the first hero shows what he can do.</summary>
    const int FirstSkill = 2;

    const int SecondsBetweenSkills = 4;

    public void OnSecond(Player player, SecondPassed _)
    {
        List<BLog> lines = [];
        world.Look(() =>
        {
            var listing = new ListingBattles([]);
            player.Raise(listing);
            foreach (var (id, battle) in listing.Battles)
            {
                if (map.Knows(player, id)) lines.AddRange(Blows(id, battle, player.NowMilliseconds));
            }
        });
        if (lines.Count > 0)
            player.Send(new BattleFrameV2Ntf { blogs = lines, timestamp = player.NowMilliseconds });
    }

    /// <summary>What this second has brought: a blow from each side, now and then a skill, and what both have left.</summary>
    IEnumerable<BLog> Blows(long marchId, MapBattle battle, long now)
    {
        var before = battle.LeftAt(now - 1000);
        var after = battle.LeftAt(now);

        // Both sides take turns.
        long sinceFirst = (now - battle.Start) / 1000 - FirstSkill;
        long sinceAnswer = sinceFirst - SecondsBetweenSkills / 2;
        return
        [
            .. Skill(sinceFirst, battle.Record?.Attackers, marchId, battle.OpponentId),
            .. Skill(sinceAnswer, battle.Record?.Defenders, battle.OpponentId, marchId),
            .. Blow(marchId, battle.OpponentId, before.Opponent - after.Opponent, after.Opponent, battle.OpponentHealth),
            .. Blow(battle.OpponentId, marchId, before.Own - after.Own, after.Own, battle.OwnHealth),
        ];
    }

    /// <summary>What the first hero of a side can do, when it is his turn. The fight is decided already: it only shows.</summary>
    /// <param name="sinceFirst">The seconds since his first turn; below 0 before it.</param>
    IEnumerable<BLog> Skill(long sinceFirst, IReadOnlyList<FightTroop>? side, long striker, long struck)
    {
        bool isHisTurn = sinceFirst >= 0 && sinceFirst % SecondsBetweenSkills == 0;
        if (!isHisTurn || side is not [{ Info.heroes: [var leader, ..] }, ..]) return [];
        if (tables.Find<CR8Hero>(leader.cfgID) is not { ActiveSkill: > 0 } hero) return [];

        return [FightStory.Line(BlogType.BlogTypeT2TSkill, hero.ActiveSkill, hero.Id, striker, struck)];
    }

    /// <summary>The client drops all that follows a line of another form.</summary>
    internal static IEnumerable<BLog> Blow(long striker, long struck, long damage, long left, long most) =>
    [
        FightStory.Line(BlogType.BlogTypeT2TSkill, 0, 0, striker, struck),
        FightStory.Line(BlogType.BlogTypeTroopDmg, 0, struck, striker, int.CreateSaturating(damage)),
        FightStory.Line(BlogType.BlogTypeRoundOver, struck, most, left),
    ];
}
