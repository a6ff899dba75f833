namespace LocalServer;

/// <summary>Lets players find the cities of their allies, wherever these are, and move next to them.</summary>
sealed class AllyCitiesFeature(
    World world, AllianceBookFeature alliances, CityFeature cities, GroundFeature ground, MapViewFeature map, LandFeature land)
{
    public WildMapUnionViewAck List(Player player, WildMapUnionViewReq request) =>
        new() { entities = CitiesOf(player, alliances.AllianceOf(player.Id)) };

    /// <summary>Not requested by the client. The id is 0 for a member who has no place on the map yet.</summary>
    public UnionMemberCityAck Find(Player player, UnionMemberCityReq request) => cities.AreAllied(player, request.targetPlayerID)
        ? new() { cityID = cities.PositionOf(request.targetPlayerID) == null ? 0 : MapIds.CityOf(request.targetPlayerID) }
        : new() { errCode = ErrCodePlayerNotInUnion };

    /// <summary>
    /// Returns a free place on the alliance's land or, if there is none, near the city of the highest-ranking other member who has one.
    /// Fails if no other member has a city.
    /// </summary>
    public UnionRandomCoordAck Invite(Player player, UnionRandomCoordReq request)
    {
        var free = alliances.AllianceOf(player.Id) is { } alliance ? FindPlace(player, alliance) : null;
        return free == null ? new() { errCode = ErrCodeCannotFindCoord } : new() { coord = free };
    }

    Coord? FindPlace(Player player, Alliance alliance)
    {
        var others = alliance.Members.Where(member => member.Id != player.Id).OrderByDescending(member => member.Rank);
        var leader = others.Select(member => cities.PositionOf(member.Id)).FirstOrDefault(place => place != null);
        if (leader == null) return null;

        var buildings = world.Alliances.Peek<LandBook>().Of(alliance.Id).Where(building => building.IsClaimed);
        foreach (var building in buildings.OrderBy(building => building.Place.DistanceTo(leader)))
        {
            if (FindFreeNear(building.Place, IsOwnLand) is { } free) return free;
        }

        return FindFreeNear(leader, place => land.OwnerOf(place) == 0 || IsOwnLand(place));

        bool IsOwnLand(Coord place) => land.OwnerOf(place) == alliance.Id;

        // Keep some distance from fortresses and flags, so that their pictures and names don't cover the city.
        bool IsCovered(Coord place) => buildings.Any(building =>
            Math.Abs(place.X - building.Place.X) < 20_000 && place.Z - building.Place.Z is > -25_000 and < 16_000);

        bool HasRoom(Coord place) => map.HasRoom(player, place, cities.Radius, exceptId: MapIds.CityOf(player.Id));

        Coord? FindFreeNear(Coord middle, Predicate<Coord> isWanted) =>
            ground.FindFreeNear(middle, FreeGround.CityRadius, place => isWanted(place) && !IsCovered(place) && HasRoom(place));
    }

    public void OnJoined(Player player, JoinedAlliance joined)
    {
        var alliance = alliances.Find(joined.AllianceId);
        player.Send(new UnionEntitiesNtf { entities = CitiesOf(player, alliance), timestamp = player.NowMilliseconds });
        NotifyAllies(player);
    }

    public void OnLeft(Player player, LeftAlliance left)
    {
        long[] ids = [.. alliances.Find(left.AllianceId)?.Members.Select(member => MapIds.CityOf(member.Id)) ?? []];
        player.Send(new UnionDelEntitiesNtf { ids = [.. ids], timestamp = player.NowMilliseconds });

        foreach (var ally in world.Players.Where(other => alliances.AllianceIdOf(other.Id) == left.AllianceId))
            SendRemoval(ally, MapIds.CityOf(player.Id));
    }

    /// <summary>
    /// Tells the players of an alliance that a neighbour's city has joined or left. <see cref="OnJoined"/> and <see cref="OnLeft"/> do this
    /// for players.
    /// </summary>
    public void OnMemberMoved(Player player, MemberMoved moved)
    {
        if (world.FindPlayer(moved.PersonId) != null) return;

        long cityId = MapIds.CityOf(moved.PersonId);
        foreach (var ally in world.Players.Where(other => alliances.AllianceIdOf(other.Id) == moved.AllianceId))
        {
            if (!moved.HasJoined)
                SendRemoval(ally, cityId);
            else if (map.Find(ally, cityId) is { } city)
                ally.Send(new UnionEntitiesNtf { entities = [city], timestamp = ally.NowMilliseconds });
        }
    }

    void SendRemoval(Player ally, long cityId)
    {
        ally.Send(new UnionDelEntitiesNtf { ids = [cityId], timestamp = ally.NowMilliseconds });
        map.Resend(ally, cityId);
    }

    public void OnSettled(Player player, CitySettled _) => NotifyAllies(player);

    public void OnMoved(Player player, CityMoved _) => NotifyAllies(player);

    void NotifyAllies(Player player)
    {
        if (map.Find(player, MapIds.CityOf(player.Id)) is not { } city) return;

        var notice = new UnionEntitiesNtf { entities = [city], timestamp = player.NowMilliseconds };
        foreach (var ally in world.Players.Where(other => other != player && cities.AreAllied(player, other.Id)))
            ally.Send(notice);
    }

    List<EntityInfo> CitiesOf(Player player, Alliance? alliance)
    {
        var cities = alliance?.Members.Select(member => map.Find(player, MapIds.CityOf(member.Id))) ?? [];
        return [.. cities.OfType<EntityInfo>()];
    }
}
