namespace LocalServer;

/// <summary>What the members of an alliance fight out with other people, and what they have fought out lately. Rallies have a list of their own.</summary>
sealed class WarRecordFeature(World world, AllianceBookFeature book, PeopleFeature people)
{
    public PvpInfoAck List(Player player, PvpInfoReq request)
    {
        var running = new ListingBattles([]);
        player.Raise(running);
        var now = running.Battles.Select(entry => Describe(entry.AttackerId, entry.Battle)).OfType<WarRecord>();

        return new()
        {
            pi =
            [
                .. now.Select(record => Show(player, record, PvpStatus.PvpStatusGoOn)).OfType<PvpInfo>(),
                .. world.Alliances.Peek<WarRecords>().Finished.Select(record => Show(player, record, PvpStatus.PvpStatusFinish)).OfType<PvpInfo>(),
            ],
        };
    }

    /// <summary>A battle is over.</summary>
    public void Remember(long attackerId, MapBattle battle)
    {
        if (Describe(attackerId, battle) is { } record) world.Alliances.Get<WarRecords>().Add(record);
    }

    /// <summary>Null for a fight with monsters, and for a rally's.</summary>
    WarRecord? Describe(long attackerId, MapBattle battle)
    {
        bool isRally = MapIds.NumberIn(MapIds.Rallies, attackerId) != 0;
        if (isRally || battle.Record is not { Attackers: [var attacker, ..], Defenders: [var defender, ..] } fight) return null;
        if (attacker.Info.owner.playerID == 0 || defender.Info.owner.playerID == 0) return null;

        return new(battle.Start, fight.AttackerWins, SideOf(attackerId, fight.Attackers), SideOf(battle.OpponentId, fight.Defenders));
    }

    WarSide SideOf(long unitId, IReadOnlyList<FightTroop> troops)
    {
        var leader = troops[0].Info;
        return new(leader.owner.playerID, book.IdOf(leader.owner.playerID), unitId, troops.Sum(troop => troop.Info.combatPower), troops.Sum(troop => troop.Total), leader.pos);
    }

    /// <summary>As the player's side saw it; null when it was none of its business.</summary>
    PvpInfo? Show(Player player, WarRecord record, PvpStatus status)
    {
        bool isAttacker = IsOwn(player, record.Attacker);
        if (!isAttacker && !IsOwn(player, record.Defender)) return null;

        var (own, other) = isAttacker ? (record.Attacker, record.Defender) : (record.Defender, record.Attacker);
        var opponent = people.FindPerson(other.PersonId)?.Info;
        return new()
        {
            battleID = record.Attacker.UnitId,
            status = status,
            timestamp = record.Time,
            isAtk = isAttacker,
            isWin = status == PvpStatus.PvpStatusFinish && record.AttackerWins == isAttacker,
            selfId = own.PersonId,
            selfHead = people.FindPerson(own.PersonId)?.Info.head.Copy(),
            selfPower = own.Power,
            selfTroopCount = own.Soldiers,
            selfUnitId = own.UnitId,
            selfCoord = own.Place,
            hostileId = other.PersonId,
            hostileHead = opponent?.head.Copy(),
            hostileUnionNickName = opponent?.unionNickName ?? "",
            hostilePower = other.Power,
            hostileTroopCount = other.Soldiers,
            hostileUnitId = other.UnitId,
            hostileCoord = other.Place,
        };
    }

    bool IsOwn(Player player, WarSide side)
    {
        long alliance = book.IdOf(player.Id);
        return side.PersonId == player.Id || alliance != 0 && side.AllianceId == alliance;
    }
}

/// <param name="Time">When it began, in milliseconds.</param>
sealed record WarRecord(long Time, bool AttackerWins, WarSide Attacker, WarSide Defender);

/// <param name="PersonId">Who leads it.</param>
/// <param name="UnitId">What stood on the map: a line-up or a city.</param>
sealed record WarSide(long PersonId, long AllianceId, long UnitId, long Power, int Soldiers, Coord Place);

sealed class WarRecords
{
    const int Most = 100;

    /// <summary>Those of all alliances, the last one first.</summary>
    public List<WarRecord> Finished { get; } = [];

    public void Add(WarRecord record)
    {
        Finished.Insert(0, record);
        if (Finished.Count > Most) Finished.RemoveAt(Most);
    }
}
