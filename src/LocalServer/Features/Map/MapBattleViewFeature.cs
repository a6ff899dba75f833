namespace LocalServer;

/// <summary>Shows the fights on the map to everyone watching, second by second. Their outcome has already been decided.</summary>
sealed class MapBattleViewFeature(World world, TableSet tables, MapViewFeature map)
{
    /// <summary>How many seconds after the start of a fight the first hero uses their skill.</summary>
    const int FirstSkillSecond = 2;

    const int SecondsBetweenSkills = 4;

    public void OnSecond(Player player, SecondPassed _)
    {
        List<BLog> lines = [];
        world.RunReadOnly(() =>
        {
            var listing = new ListingBattles([]);
            player.Raise(listing);
            foreach (var (id, battle) in listing.Battles)
            {
                if (map.HasSent(player, id)) lines.AddRange(Blows(id, battle, player.NowMilliseconds));
            }
        });
        if (lines.Count > 0)
            player.Send(new BattleFrameV2Ntf { blogs = lines, timestamp = player.NowMilliseconds });
    }

    /// <summary>
    /// Returns what happens in this second: a blow from each side, now and then a skill, and the remaining strength of both sides.
    /// </summary>
    IEnumerable<BLog> Blows(long marchId, MapBattle battle, long now)
    {
        var before = battle.LeftAt(now - 1000);
        var after = battle.LeftAt(now);

        // Both sides take turns.
        long sinceFirst = (now - battle.Start) / 1000 - FirstSkillSecond;
        long sinceAnswer = sinceFirst - SecondsBetweenSkills / 2;
        return
        [
            .. Skill(sinceFirst, battle.Record?.Attackers, marchId, battle.OpponentId),
            .. Skill(sinceAnswer, battle.Record?.Defenders, battle.OpponentId, marchId),
            .. Blow(marchId, battle.OpponentId, before.Opponent - after.Opponent, after.Opponent, battle.OpponentHealth),
            .. Blow(battle.OpponentId, marchId, before.Own - after.Own, after.Own, battle.OwnHealth),
        ];
    }

    /// <summary>
    /// Returns the skill of a side's first hero if it is their turn. It is only for show, because the fight has already been decided.
    /// </summary>
    /// <param name="sinceFirst">Seconds since their first turn; negative before it.</param>
    IEnumerable<BLog> Skill(long sinceFirst, IReadOnlyList<FightTroop>? side, long striker, long struck)
    {
        bool isTheirTurn = sinceFirst >= 0 && sinceFirst % SecondsBetweenSkills == 0;
        if (!isTheirTurn || side is not [{ Info.heroes: [var leader, ..] }, ..]) return [];
        if (tables.Find<CR8Hero>(leader.cfgID) is not { ActiveSkill: > 0 } hero) return [];

        return [FightLog.Line(BlogType.BlogTypeT2TSkill, hero.ActiveSkill, hero.Id, striker, struck)];
    }

    /// <summary>Returns the lines for one blow: the attack, its damage, and the remaining strength of the side that was hit.</summary>
    internal static IEnumerable<BLog> Blow(long striker, long struck, long damage, long left, long max) =>
    [
        FightLog.Line(BlogType.BlogTypeT2TSkill, 0, 0, striker, struck),
        FightLog.Line(BlogType.BlogTypeTroopDmg, 0, struck, striker, int.CreateSaturating(damage)),
        FightLog.Line(BlogType.BlogTypeRoundOver, struck, max, left),
    ];
}
