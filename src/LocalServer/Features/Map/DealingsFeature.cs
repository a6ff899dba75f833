namespace LocalServer;

/// <summary>Describes a player's relations with another person: recent fights, who is stronger, and who would take revenge.</summary>
sealed class DealingsFeature(
    World world, TableSet tables, PeopleFeature people, CityFeature cities, CityGarrisonFeature garrisons, LootFeature loot,
    LineupStrengthFeature lineups, MarchFeature marches, RevengeFeature revenge)
{
    const int MaxFights = 2;

    public DealingsAck DescribeDealings(Player player, DealingsReq request)
    {
        long other = request.playerID;
        if (other == player.Id || !people.Exists(other))
            return new() { errCode = ErrCodePlayerNotFound, playerID = other };

        var place = cities.PositionOf(other);
        bool isAlly = cities.AreAllied(player, other);
        bool isTarget = place != null && !isAlly && player.City.Place != null;
        var fights = world.Alliances.Peek<WarRecords>().Finished.Select(record => Between(player, other, record)).OfType<Dealing>();
        return new()
        {
            playerID = other,
            place = place,
            isAlly = isAlly,
            fights = [.. fights.Take(MaxFights)],
            chance = isTarget ? ChanceAgainst(player, other, place!) : 0,
            avenger = isTarget ? revenge.AvengerFor(player, other)?.Name ?? "" : "",
            isPoor = isTarget && loot.Of(player, other) is [],
        };
    }

    static Dealing? Between(Player player, long other, WarRecord record)
    {
        bool isAttack = record.Attacker.PersonId == player.Id && record.Defender.PersonId == other;
        bool isDefence = record.Attacker.PersonId == other && record.Defender.PersonId == player.Id;
        return isAttack || isDefence
            ? new() { timestamp = record.Time, isAtk = isAttack, isWin = record.AttackerWins == isAttack }
            : null;
    }

    /// <summary>Returns the id of the <see cref="CPowerCompare"/> row with the player's chances now; 0 if they have no troops.</summary>
    int ChanceAgainst(Player player, long other, Coord place)
    {
        long now = player.NowMilliseconds;

        // Heroes don't march alone. Line-ups that are out only count if none is at home, because they can't be sent now.
        var ready = player.Lineups.All.Where(troop => troop.SoldierCount > 0).ToLookup(troop => troop.IsAtHome);
        var best = ready[ready.Contains(true)].MaxBy(troop => lineups.PowerOf(player, troop, now));
        if (best == null) return 0;

        // The wounds on both sides heal on the way.
        long arrival = now + 1000L * marches.SecondsFor(player, player.City.Place!, place, best);
        double ratio = MapFight.Compare(lineups.SideOf(player, best, arrival), garrisons.Defend(other, place, arrival).Side);
        var verdicts = tables.All<CPowerCompare>().OrderBy(row => row.PowerGe);
        return (verdicts.FirstOrDefault(row => ratio <= row.PowerGe) ?? verdicts.Last()).Id;
    }
}
