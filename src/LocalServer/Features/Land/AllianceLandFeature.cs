using Game.Config;

namespace LocalServer;

/// <summary>
/// Where alliances may place fortresses and flags. A fortress may stand anywhere but on others' land and allows some flags, a flag stands
/// beside land that its alliance has already. What becomes of them then is <see cref="AllianceLandCourseFeature"/>'s.
/// </summary>
sealed class AllianceLandFeature(
    World world, TableSet tables, AllianceLandCourseFeature course, AllianceBookFeature book, AllianceFeature alliances,
    StrongholdFeature strongholds, AssetFeature assets, GroundFeature ground, LandFeature land, MapViewFeature map)
{
    LandBook LandBook => world.Alliances.Peek<LandBook>();

    public UnionFortBuildAck Build(Player player, UnionFortBuildReq request)
    {
        if (tables.Find<CUnionTerritory>(request.cfgID) is not { } row || request.pos == null)
            return new() { errCode = ErrCodeWrongParam, cfgID = request.cfgID, pos = request.pos };

        var err = Begin(player, row, request.pos.Whole, out long id);
        return new() { errCode = err, cfgID = request.cfgID, pos = request.pos, id = id };
    }

    public UnionFortUnbuildAck Remove(Player player, UnionFortUnbuildReq request)
    {
        var found = LandBook.Find(request.id);
        if (found == null || found.AllianceId != book.IdOf(player.Id))
            return new() { errCode = ErrCodeUnionFortIsDestoryed, id = request.id };

        if (alliances.OpenFor(player, RightFor(tables.RowOf(found)), out var err) != null)
        {
            strongholds.DismissPlayers(player, found.Id);
            course.Remove(player, found);
        }

        return new() { errCode = err, id = request.id };
    }

    /// <summary>
    /// Sets a building of any alliance as near to the place as there is room, and asks for no price or right. No alliance has the same
    /// fortress twice, so an earlier one goes.
    /// </summary>
    /// <returns>Null when there is no room.</returns>
    public LandBuilding? Set(Player player, Alliance alliance, CUnionTerritory row, Coord wanted, bool isFinished)
    {
        var place = ground.FreeNear(wanted, row.Radius, place => !IsOthers(alliance, place) && HasRoom(player, row, place));
        if (place == null) return null;

        var earlier = LandBook.Of(alliance.Id).FirstOrDefault(other => other.Row == row.Id);
        if (!row.IsFlag && earlier != null) course.Remove(player, earlier);

        bool isMember = alliance.Find(player.Id) != null;
        var building = course.Add(alliance, row, place, isMember ? player.Id : alliance.Leader.Id);
        if (isFinished)
            course.Finish(player, building, player.NowMilliseconds);
        else if (isMember)
            player.Raise(new LandBuildingPlaced(building.Id, place));
        return building;
    }

    ErrCode Begin(Player player, CUnionTerritory row, Coord place, out long id)
    {
        id = 0;
        if (alliances.OpenFor(player, RightFor(row), out var err) is not { } alliance) return err;
        if (Check(player, alliance, row, place).Fails(out err)) return err;
        if (assets.TryPay(player, [.. row.Cost]).Fails(out err)) return err;

        id = course.Add(alliance, row, place, player.Id).Id;
        player.Raise(new LandBuildingPlaced(id, place));
        return ErrCodeSuccess;
    }

    ErrCode Check(Player player, Alliance alliance, CUnionTerritory row, Coord place)
    {
        if (alliance.Members.Count < row.BuildMember || alliances.PowerOf(alliance) < row.BuildPower)
            return ErrCodeUnionFortCannotBuild;
        if (row.IsFlag && CheckFlag(alliance, row, place).Fails(out var err)) return err;
        if (!row.IsFlag && LandBook.Of(alliance.Id).Any(building => building.Row == row.Id))
            return ErrCodeUnionFortCannotBuildRepeated;
        if (IsOthers(alliance, place)) return ErrCodeUnionFortCannotBuildEnemy;
        if (!ground.IsFree(place, row.Radius) || !HasRoom(player, row, place)) return ErrCodeUnionFortCannotBuildPlace;
        return ErrCodeSuccess;
    }

    ErrCode CheckFlag(Alliance alliance, CUnionTerritory row, Coord place)
    {
        var own = LandBook.Of(alliance.Id).ToArray();
        int flags = own.Count(building => tables.RowOf(building).IsFlag);
        int allowed = own.Where(building => building.IsClaimed).Sum(building => tables.RowOf(building).Flag);
        if (flags >= allowed || tables.NextFlag(flags) != row) return ErrCodeUnionFortCannotBuild;

        bool joins = land.OwnerOf(place) == alliance.Id || land.IsBeside(alliance.Id, place, tables.RangeOf(row));
        if (!joins) return ErrCodeUnionFortCannotBuildLand;
        return ErrCodeSuccess;
    }

    bool IsOthers(Alliance alliance, Coord place) => land.ClaimAt(place) is { } claim && claim.ID != alliance.Id;

    bool HasRoom(Player player, CUnionTerritory row, Coord place)
    {
        // The map leaves out what is the player's own.
        bool isAtOwnCity = player.City.Place?.DistanceTo(place) < 2 * FreeGround.CityRadius;
        return !isAtOwnCity && map.HasRoom(player, place, row.Radius);
    }

    static AlliancePermissionEnum RightFor(CUnionTerritory row) =>
        row.IsFlag ? AlliancePermissionEnum.UnionAuthorityCreateFlag : AlliancePermissionEnum.UnionAuthorityCreateFort;
}
