using Game.Config;

namespace LocalServer;

/// <summary>
/// Where alliances can place fortresses and flags. A fortress can be on any free ground that no other alliance has claimed, and allows a
/// number of flags. A flag also has to be on or next to land that its alliance already owns. After that, <see
/// cref="AllianceLandCourseFeature"/> takes over.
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
        if (found == null || found.AllianceId != book.AllianceIdOf(player.Id))
            return new() { errCode = ErrCodeUnionFortIsDestoryed, id = request.id };

        if (alliances.OpenFor(player, PermissionFor(tables.RowOf(found)), out var err) != null)
        {
            strongholds.DismissPlayers(player, found.Id);
            course.Remove(player, found);
        }

        return new() { errCode = err, id = request.id };
    }

    /// <summary>
    /// Places a building for any alliance, as close to the given place as possible, without price or permission. An alliance can't have the
    /// same fortress twice, so an earlier one is removed.
    /// </summary>
    /// <returns>Null if there is no room.</returns>
    public LandBuilding? Set(Player player, Alliance alliance, CUnionTerritory row, Coord target, bool isFinished)
    {
        var place = ground.FindFreeNear(target, row.Radius, place => !BelongsToOthers(alliance, place) && HasRoom(player, row, place));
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
        if (alliances.OpenFor(player, PermissionFor(row), out var err) is not { } alliance) return err;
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
        if (BelongsToOthers(alliance, place)) return ErrCodeUnionFortCannotBuildEnemy;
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

    bool BelongsToOthers(Alliance alliance, Coord place) => land.ClaimAt(place) is { } claim && claim.ID != alliance.Id;

    bool HasRoom(Player player, CUnionTerritory row, Coord place)
    {
        // The map doesn't check the distance from the player's own city.
        bool isAtOwnCity = player.City.Place?.DistanceTo(place) < 2 * FreeGround.CityRadius;
        return !isAtOwnCity && map.HasRoom(player, place, row.Radius);
    }

    static AlliancePermissionEnum PermissionFor(CUnionTerritory row) =>
        row.IsFlag ? AlliancePermissionEnum.UnionAuthorityCreateFlag : AlliancePermissionEnum.UnionAuthorityCreateFort;
}
