namespace LocalServer;

/// <summary>
/// The current and recent fights between members of an alliance and other people, or the guards of areas. Rallies are only included if
/// others started them, because the alliance's own have a separate list.
/// </summary>
sealed class WarRecordFeature(World world, TableSet tables, AllianceBookFeature book, PeopleFeature people)
{
    public PvpInfoAck List(Player player, PvpInfoReq request)
    {
        var running = new ListingBattles([]);
        player.Raise(running);
        var current = running.Battles.Select(entry => Describe(entry.AttackerId, entry.Battle)).OfType<WarRecord>();
        var now = current.Select(record => (record, PvpStatusGoOn));
        var before = world.Alliances.Peek<WarRecords>().Finished.Select(record => (record, PvpStatusFinish));

        var answer = new PvpInfoAck();
        foreach (var (record, status) in now.Concat(before).Where(entry => IsListed(player, entry.record)))
        {
            if (record.Area == 0)
                answer.pi.Add(Show(player, record, status));
            else
                answer.di.Add(ShowArea(player, record, status));
        }

        return answer;
    }

    /// <summary>Must be called when a fight is over.</summary>
    public void RecordFight(long attackerId, MapBattle battle)
    {
        if (Describe(attackerId, battle) is { } record) world.Alliances.Get<WarRecords>().Add(record);
    }

    /// <summary>Returns the record of a fight; null if it isn't recorded, such as most fights with monsters.</summary>
    WarRecord? Describe(long attackerId, MapBattle battle)
    {
        if (battle.Record is not { Attackers: [var attacker, ..], Defenders: [var defender, ..] } fight)
            return null;

        int area = (int)MapIds.NumberIn(MapIds.Areas, battle.OpponentId);
        bool isHunt = defender.Info.owner.playerID == 0 && (area == 0 || MapIds.IsIn(MapIds.Rallies, attackerId));
        if (attacker.Info.owner.playerID == 0 || isHunt) return null;

        return new(battle.Start, fight.AttackerWins, SideOf(attackerId, fight.Attackers), SideOf(battle.OpponentId, fight.Defenders))
        {
            Area = area,
        };
    }

    WarSide SideOf(long unitId, IReadOnlyList<FightTroop> troops)
    {
        var leader = troops[0].Info;
        long alliance = book.AllianceIdOf(leader.owner.playerID);
        long power = troops.Sum(troop => troop.Info.combatPower);
        int soldiers = troops.Sum(troop => troop.Total);
        return new(leader.owner.playerID, alliance, unitId, power, soldiers, leader.pos)
        {
            Tag = book.CardOf(alliance)?.Tag ?? "",
        };
    }

    /// <summary>Returns a fight from the point of view of the player's side.</summary>
    PvpInfo Show(Player player, WarRecord record, PvpStatus status)
    {
        bool isAttacker = IsOwn(player, record.Attacker);
        var (own, other) = isAttacker ? (record.Attacker, record.Defender) : (record.Defender, record.Attacker);
        var opponent = people.FindPerson(other.PersonId)?.Info;
        return new()
        {
            battleID = record.Attacker.UnitId,
            status = status,
            timestamp = record.Time,
            isAtk = isAttacker,
            isWin = status == PvpStatusFinish && record.AttackerWins == isAttacker,
            selfId = own.PersonId,
            selfHead = people.FindPerson(own.PersonId)?.Info.head.Copy(),
            selfPower = own.Power,
            selfTroopCount = own.Soldiers,
            selfUnitId = own.UnitId,
            selfCoord = own.Place,
            hostileId = other.PersonId,
            hostileHead = opponent?.head.Copy(),
            hostileUnionNickName = other.Tag ?? opponent?.unionNickName ?? "",
            hostilePower = other.Power,
            hostileTroopCount = other.Soldiers,
            hostileUnitId = other.UnitId,
            hostileCoord = other.Place,
        };
    }

    /// <summary>Returns a fight for an area from the point of view of the player's side.</summary>
    PvdInfo ShowArea(Player player, WarRecord record, PvpStatus status)
    {
        var (attacker, defender) = (record.Attacker, record.Defender);
        bool isAttacker = IsOwn(player, attacker);
        return new()
        {
            timestamp = record.Time,
            status = status,
            isAtk = isAttacker,
            isWin = status == PvpStatusFinish && record.AttackerWins == isAttacker,
            troopPlayerId = attacker.PersonId,
            troopUnitId = attacker.UnitId,
            troopPlayerHead = people.FindPerson(attacker.PersonId)?.Info.head.Copy(),
            troopPower = attacker.Power,
            troopCount = attacker.Soldiers,
            troopCoord = attacker.Place,
            draNestCfgId = record.Area,
            draNestUnionId = defender.AllianceId,
            draNestUnitId = defender.UnitId,
            draNestPower = defender.Power,
            draNestTroopCount = defender.Soldiers,
            draNestCoord = defender.Place,
            draNestBuildingId = tables.Find<CUnionWarArea>(record.Area)?.BuildingID ?? 0,
        };
    }

    bool IsListed(Player player, WarRecord record)
    {
        bool isRally = MapIds.IsIn(MapIds.Rallies, record.Attacker.UnitId);
        return IsOwn(player, record.Attacker) ? !isRally : IsOwn(player, record.Defender);
    }

    bool IsOwn(Player player, WarSide side)
    {
        long alliance = book.AllianceIdOf(player.Id);
        return side.PersonId == player.Id || alliance != 0 && side.AllianceId == alliance;
    }
}

/// <param name="Time">When the fight began, in milliseconds.</param>
sealed record WarRecord(long Time, bool AttackerWins, WarSide Attacker, WarSide Defender)
{
    /// <summary>The area that was fought for; 0 for none.</summary>
    public int Area { get; init; }
}

/// <param name="PersonId">The leader of this side; 0 for an area's guards.</param>
/// <param name="UnitId">Id on the map of the line-up, rally, city or building.</param>
sealed record WarSide(long PersonId, long AllianceId, long UnitId, long Power, int Soldiers, Coord Place)
{
    /// <summary>
    /// Tag of the alliance for which this side fought, or an empty string. It is saved because the leader may change alliances later. Null
    /// in old records.
    /// </summary>
    public string? Tag { get; init; }
}

sealed class WarRecords
{
    const int MaxRecords = 100;

    /// <summary>In milliseconds: the longest time for which people remember who has attacked them.</summary>
    const long GrudgeDuration = TimeSpan.MillisecondsPerDay;

    /// <summary>The latest fights of all people, newest first.</summary>
    public List<WarRecord> Finished { get; } = [];

    public bool HasGrudge(long victimId, long attackerId, long now) => Finished.Exists(
        record => record.Defender.PersonId == victimId && record.Attacker.PersonId == attackerId && now - record.Time < GrudgeDuration);

    public void Add(WarRecord record)
    {
        Finished.Insert(0, record);
        if (Finished.Count > MaxRecords) Finished.RemoveAt(MaxRecords);
    }
}
