namespace LocalServer;

/// <summary>Gives each of the neighbours' alliances a fortress near its cities, with a flag on either side.</summary>
sealed class NeighbourLandFeature(World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, GroundFeature ground)
{
    /// <summary>Distance of a fortress from the centre of its alliance's cities, in units.</summary>
    const int DistanceFromMiddle = 130;

    /// <summary>Distance of the flags from their fortress, in units. It is chosen so that their lands touch.</summary>
    const int FlagDistance = 90;

    /// <summary>Minimum distance of fortresses and flags from cities and from each other, in units.</summary>
    const int MinSpacing = 20;

    /// <returns>The new buildings; none if they were placed earlier.</returns>
    public IReadOnlyList<LandBuilding> PlaceBuildings()
    {
        if (world.Alliances.Peek<LandBook>().IsSettled) return [];
        if (tables.All<CUnionTerritory>().FirstOrDefault(row => row.TerritoryType == UnionTerritoryType.Fort) is not { } fort) return [];

        var book = world.Alliances.Get<LandBook>();
        book.IsSettled = true;
        List<LandBuilding> settled = [];
        foreach (var alliance in neighbours.Alliances)
        {
            var target = MiddleOf(alliance).Moved(0, DistanceFromMiddle);
            if (Build(alliance.Id, fort, target) is not { } center) continue;

            Build(alliance.Id, tables.NextFlag(0)!, center.Moved(-FlagDistance, 0));
            Build(alliance.Id, tables.NextFlag(1)!, center.Moved(FlagDistance, 0));
        }

        return settled;

        // Returns the place, as close to the wanted one as possible; null if there is no room.
        Coord? Build(long allianceId, CUnionTerritory row, Coord target)
        {
            var occupied = cities.Places.Concat(settled.Select(other => other.Place));
            var free = ground.FindFreeNear(target, row.Radius, place => occupied.All(other => other.DistanceTo(place) >= MinSpacing));
            if (free == null) return null;

            long now = world.NowMilliseconds;
            settled.Add(new()
            {
                Id = MapIds.Land + ++book.LastBuilding,
                AllianceId = allianceId,
                Row = row.Id,
                Place = free,
                BuilderId = neighbours.Of(allianceId).First().Id,
                Since = now,
                Built = now,
                IsClaimed = true,
            });
            return free;
        }
    }

    /// <summary>Returns the centre of the cities that belong to an alliance's neighbours.</summary>
    Coord MiddleOf(AllianceCard alliance)
    {
        Coord[] homes = [.. neighbours.Of(alliance.Id).Select(cities.HomeOf)];
        return new() { X = (int)homes.Average(home => home.X), Z = (int)homes.Average(home => home.Z) };
    }
}
