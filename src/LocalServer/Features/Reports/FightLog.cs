namespace LocalServer;

/// <summary>Writes the detailed log of a fight, second by second. The client turns its entries into texts.</summary>
static class FightLog
{
    /// <summary>Kinds of troops. The client has a different text for each.</summary>
    const int PlayerTroop = 101, Rally = 102, NpcTroop = 103;

    public static BReportLog Of(FightRecord fight) => new()
    {
        ID = fight.Id,
        introduction = Line(BlogType.BRlogTypeTroopAtkTroop, [.. Name(fight, attacks: true), .. Name(fight, attacks: false)]),
        atkTroop = [.. fight.Attackers.Select(Formation)],
        defTroop = [.. fight.Defenders.Select(Formation)],
        roundLogs = [.. Enumerable.Range(1, fight.Seconds).SelectMany(second => Round(fight, second))],
        battleEnd = fight.IsDraw ? null : End(fight),
    };

    /// <summary>
    /// Returns the entries for one second. Both sides strike at the same time, and their losses are spread evenly over the fight.
    /// </summary>
    static IEnumerable<BLog> Round(FightRecord fight, int second)
    {
        Arg[] attacker = Name(fight, attacks: true), defender = Name(fight, attacks: false);
        var (attackers, fallenAttackers) = Left(fight.Attackers);
        var (defenders, fallenDefenders) = Left(fight.Defenders);

        yield return Line(BlogType.BRlogTypeRoundStart);
        yield return Line(BlogType.BRlogTypeAttack, [.. attacker, attackers, .. defender, defenders]);
        yield return Line(BlogType.BRlogTypeCounter, [.. defender, defenders, .. attacker, attackers]);
        if (fallenDefenders > 0) yield return Line(BlogType.BRlogTypeDmg, [.. defender, fallenDefenders]);
        if (fallenAttackers > 0) yield return Line(BlogType.BRlogTypeDmg, [.. attacker, fallenAttackers]);

        (int Remaining, int Fallen) Left(IReadOnlyList<FightTroop> side)
        {
            int total = side.Sum(troop => troop.Total);
            int lost = side.Sum(troop => troop.Lost);
            int before = lost * (second - 1) / fight.Seconds;
            int after = lost * second / fight.Seconds;
            return (total - before, after - before);
        }
    }

    static BLog Formation(FightTroop troop)
    {
        var owner = troop.Info.owner;
        if (owner.typ == OwnerTypeNpcOwner)
            return Line(BlogType.BRlogTypeNpcTroopInfo, TroopRow(owner), troop.Total);

        var heroes = troop.Info.heroes;
        var levels = heroes.SelectMany(hero => new Arg[] { hero.cfgID, hero.lv });
        return Line(BlogType.BRlogTypeTroopInfo, [owner.unionName, owner.playerName, heroes.Count, .. levels, troop.Total]);
    }

    static BLog End(FightRecord fight)
    {
        var winners = fight.AttackerWins ? fight.Attackers : fight.Defenders;
        return Line(BlogType.BRlogTypeBattleEnd, [.. Name(fight, fight.AttackerWins), winners.Sum(troop => troop.Left)]);
    }

    /// <summary>
    /// Returns the name of a side, which is that of its first line-up. Several attackers are called a rally, but several defenders aren't.
    /// </summary>
    static Arg[] Name(FightRecord fight, bool attacks)
    {
        var side = attacks ? fight.Attackers : fight.Defenders;
        var owner = side[0].Info.owner;
        return owner.typ == OwnerTypeNpcOwner
            ? [NpcTroop, TroopRow(owner)]
            : [attacks && side.Count > 1 ? Rally : PlayerTroop, owner.unionName, owner.playerName, 0];
    }

    static int TroopRow(MCBIPlayerInfo owner) => TableSet.MonsterId(owner.npcTroopCfgID, owner.npcLevel);

    public static BLog Line(BlogType kind, params Arg[] args) => new() { typ = kind, args = [.. args.Select(arg => arg.Value)] };

    /// <summary>An argument of an entry: a number, an id or a text.</summary>
    public readonly record struct Arg(BLogArg Value)
    {
        /// <summary>Values of <see cref="BLogArg.type"/>.</summary>
        const int Int32 = 2, Int64 = 3, Text = 5;

        public static implicit operator Arg(int number) => new(new() { type = Int32, i32v = number });
        public static implicit operator Arg(long id) => new(new() { type = Int64, i64v = id });
        public static implicit operator Arg(string text) => new(new() { type = Text, strv = text });
    }
}
