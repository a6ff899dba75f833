using Game.Config;

namespace LocalServer;

/// <summary>
/// The areas of the world. An alliance that beats the guards of an area's building, or those who hold it, and then keeps it for a while
/// gets the land around it. The fights themselves are handled by <see cref="StrongholdFightFeature"/>.
/// </summary>
sealed partial class AreaFeature(
    World world, TableSet tables, AllianceBookFeature book, AllianceFeature alliances, LandFeature land, StrongholdFeature strongholds,
    MapViewFeature map)
{
    /// <summary>In milliseconds: how long the guards need to recover.</summary>
    static readonly long recoveryDuration = MetaConfig.Union_NPCWar_Recover_Interval;

    /// <summary>The areas that alliances can take.</summary>
    public IEnumerable<CUnionWarArea> Rows => tables.All<CUnionWarArea>().Where(row => row.Level > 0);

    public CUnionWarArea RowOf(int area) => tables.Get<CUnionWarArea>(area);

    public CUnionWarBuilding BuildingOf(CUnionWarArea row) => tables.Get<CUnionWarBuilding>(row.BuildingID);

    public static long IdOf(int area) => MapIds.Areas + area;

    public static Coord PositionOf(CUnionWarArea row) => new() { X = row.BuildingCoordX * 1000, Z = row.BuildingCoordY * 1000 };

    /// <summary>Returns the area to which a building belongs; null for anything else on the map.</summary>
    public CUnionWarArea? Find(long entityId) =>
        tables.Find<CUnionWarArea>((int)MapIds.NumberIn(MapIds.Areas, entityId)) is { Level: > 0 } row ? row : null;

    /// <summary>Returns the state of an area for reading only, as changes to it aren't saved.</summary>
    public Area Peek(int area) => world.Alliances.Peek<AreaBook>().Areas.GetValueOrDefault(area) ?? new();

    /// <summary>Returns the saved state of an area for changing it.</summary>
    public Area Open(int area) => world.Alliances.Get<AreaBook>().Areas.GetOrAdd(area);

    public IEnumerable<CUnionWarArea> HeldBy(long allianceId) => Rows.Where(row => Peek(row.Id).OwnerId == allianceId);

    public UnionWarGiveUpAck GiveUp(Player player, UnionWarGiveUpReq request)
    {
        var err = CheckOrder(player, request.ID, AlliancePermissionEnum.UpdateTerritory, whileTaken: ErrCodeUnionWarGiveUpOccupy);
        if (err == ErrCodeUnionAuthorityDenied) err = ErrCodeUnionWarGiveUpLevel;
        if (err == ErrCodeSuccess)
        {
            strongholds.DismissPlayers(player, IdOf(request.ID));
            strongholds.SendAllHome(IdOf(request.ID), player.NowMilliseconds);
            SetOwner(player, request.ID, allianceId: 0, player.NowMilliseconds);
        }

        return new() { err = err, ID = request.ID };
    }

    /// <summary>Lets an officer send another member's line-up home.</summary>
    public UnionWarKickAck SendHome(Player player, UnionWarKickReq request)
    {
        var err = CheckOrder(player, request.aID, AlliancePermissionEnum.UnionAuthorityUnionWarKick, whileTaken: ErrCodeUnionWarOwnerErr);
        if (err != ErrCodeSuccess) return err;
        if (!strongholds.TryDismiss(player, IdOf(request.aID), request.troopID)) return ErrCodeMarchNotFound;

        Notify(request.aID);
        return ErrCodeSuccess;
    }

    public void OnSeekingSite(Player player, SeekingSite search)
    {
        if (Find(search.Id) is not { } row) return;

        var building = BuildingOf(row);
        var area = Peek(row.Id);
        search.Found = new(PositionOf(row), building.RadiusOccupy / 1000, LetterArg.Text(building.Name))
        {
            Room = building.NumberLimit,
            Refusal = Check(player, area, building, search.Time),
            Guards = area.IsGuarded ? GuardsOf(building, area, search.Time) : null,
        };
    }

    public void OnFought(Player player, StrongholdFought fought)
    {
        if (Find(fought.Id) is not { } row || Peek(row.Id) is not { IsGuarded: true }) return;

        var area = Open(row.Id);
        int full = PowerOf(BuildingOf(row));
        int left = RemainingPowerOf(area, full, fought.Time);
        area.GuardsLost = full - left + (int)(fought.Outcome.DefenderLoss * left);
        area.HurtAt = fought.Time;
        if (fought.Outcome.AttackerWins) player.Raise(new GuardsBeaten(row.Id, fought.Time));
        Notify(row.Id);
    }

    public void OnEntered(Player player, StrongholdEntered entered)
    {
        if (Find(entered.Id) is not { } row) return;

        var area = Open(row.Id);
        if (entered.AllianceId == area.OwnerId)
        {
            area.TakerId = 0;
        }
        else if (entered.AllianceId != area.TakerId)
        {
            area.TakerId = entered.AllianceId;
            area.TakenAt = entered.Time + BuildingOf(row).OccupyTime;
            Remind(row.Id, area.TakenAt);
        }

        Notify(row.Id);
    }

    /// <summary>If an alliance leaves an area before it owns it, the area stays with its previous owner.</summary>
    public void OnLeft(Player player, StrongholdLeft left)
    {
        if (Find(left.Id) is not { } row) return;

        var area = Open(row.Id);
        if (area.TakerId == left.AllianceId) area.TakerId = 0;

        // The owner's alliance may have been closed while others were taking the area.
        if (area.HolderId != 0 && book.CardOf(area.HolderId) == null)
        {
            SetOwner(player, row.Id, allianceId: 0, left.Time);
            return;
        }

        if (area.IsGuarded)
        {
            area.GuardsLost = 0;
            strongholds.Open(left.Id).ResetDamage();
        }

        Notify(row.Id);
    }

    /// <summary>
    /// Frees the areas that an alliance holds or is taking when it is closed. Its members still get their share of the gold stored in its
    /// own.
    /// </summary>
    public void OnEnding(Player player, AllianceEnds ending)
    {
        long now = world.Moment;
        foreach (var row in Rows.Where(row => Peek(row.Id).HolderId == ending.AllianceId).ToArray())
        {
            strongholds.SendAllHome(IdOf(row.Id), now);
            if (Peek(row.Id).OwnerId == ending.AllianceId)
                SetOwner(player, row.Id, allianceId: 0, now);
            else
                OnLeft(player, new StrongholdLeft(IdOf(row.Id), ending.AllianceId, now));
        }
    }

    public void OnDue(Player player, AreaDue due)
    {
        var area = Peek(due.Area);
        if (area.TakerId != 0 && area.TakenAt == due.Time)
            SetOwner(player, due.Area, area.TakerId, due.Time);
        else if (area.PeaceUntil == due.Time)
            Notify(due.Area);
    }

    /// <summary>Gives an area to an alliance from the given time on; 0 gives it back to its guards.</summary>
    /// <param name="witness">Any player, for whom the events that follow are raised.</param>
    public void SetOwner(Player witness, int number, long allianceId, long time)
    {
        var row = RowOf(number);
        var area = Open(number);
        long former = area.OwnerId;
        if (former != 0)
        {
            land.Withdraw(former, PositionOf(row));
            SendToAll(new UnionLandDelNtf { coord = PositionOf(row), unionId = former });
        }

        area.OwnerId = allianceId;
        area.Since = time;
        area.TakerId = 0;
        area.GuardsLost = 0;
        area.PeaceUntil = allianceId == 0 ? 0 : time + BuildingOf(row).PeaceTime;
        if (allianceId != 0)
        {
            land.Claim(ClaimOf(row, allianceId, time));
            SendToAll(new UnionLandNtf { land = LandOf(row) });
            if (area.PeaceUntil > witness.NowMilliseconds) Remind(number, area.PeaceUntil);
        }

        witness.Raise(new AreaChanged(number, former, allianceId, time));
        Notify(number);
    }

    ErrCode Check(Player player, Area area, CUnionWarBuilding building, long time)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == area.OwnerId || own == area.TakerId) return ErrCodeSuccess;
        if (area.PeaceUntil > time) return ErrCodeUnionWarProtecting;
        if (player.Techs.CastleLevel < building.LevelRequest) return ErrCodeUnionWarOccupyLimitLevel;
        if (HeldBy(own).Count() >= MetaConfig.UnionWarBuildingNum) return ErrCodeUnionWarOccupyLimitCount;
        return ErrCodeSuccess;
    }

    /// <param name="whileTaken">The error to return while others are inside and have driven out the owner.</param>
    ErrCode CheckOrder(Player player, int area, AlliancePermissionEnum right, ErrCode whileTaken)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0) return ErrCodePlayerNotInUnion;
        if (Peek(area).OwnerId != own) return ErrCodeUnionWarOwnerErr;
        if (Peek(area).HolderId != own) return whileTaken;

        alliances.OpenFor(player, right, out var err);
        return err;
    }

    void Remind(int area, long time)
    {
        foreach (var player in world.Players) player.Schedule(new AreaDue(area, time), time);
    }

    /// <summary>Returns the power of the guards when they are unhurt.</summary>
    public int PowerOf(CUnionWarBuilding building) => tables.MonsterPower(building.NPCTroop[0], building.NPCTroop[1]);

    /// <summary>Returns the current power of the guards. Some time after the last attack, they have recovered completely.</summary>
    static int RemainingPowerOf(Area area, int full, long time)
    {
        bool isRested = time >= area.HurtAt + recoveryDuration;
        return isRested ? full : Math.Max(1, full - area.GuardsLost);
    }

    NpcTroopInfo GuardsOf(CUnionWarBuilding building, Area area, long time)
    {
        int kind = building.NPCTroop[0];
        int level = building.NPCTroop[1];

        // Their soldiers are as good as those of a player whose castle has ten times their level.
        int soldierLevel = 10 * level;
        int soldiers = 200 * level;
        int power = RemainingPowerOf(area, PowerOf(building), time);
        var band = tables.Get<CR8NpcTroopClass>(kind);
        return new()
        {
            npcTroopID = kind,
            level = level,
            power = power,
            combatPower = power,
            soldiers = [new TroopSoldier { cfgID = TableSet.SoldierRow(band.NPCType, soldierLevel), curNum = soldiers, maxNum = soldiers }],
            heros = [.. band.LeaderComposition.Select(leader => new TroopHero { cfgID = leader.Id, star = 1, level = level })],
        };
    }

    Territory ClaimOf(CUnionWarArea row, long allianceId, long time)
    {
        int range = tables.All<CMapSize>()[0].DragonNestSize;
        var center = LandFeature.CellOf(PositionOf(row));
        var area = LandArea.Around(center, range, range);
        return new(allianceId, center, area, time, IsSrc: true, IsTemp: false, UnionTerritoryType.DragonNest);
    }
}
