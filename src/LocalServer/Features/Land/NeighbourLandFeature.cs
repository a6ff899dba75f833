namespace LocalServer;

/// <summary>Each alliance of the neighbours has a fortress beside its village, with flags on both sides.</summary>
sealed class NeighbourLandFeature(World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, GroundFeature ground)
{
    /// <summary>How far from the middle of its village a fortress stands, in units.</summary>
    const int FromVillage = 130;

    /// <summary>How far from a fortress its flags stand, in units: so far that the land of both touches.</summary>
    const int BesideFort = 90;

    /// <summary>How far fortresses and flags stay from cities and from each other, in units.</summary>
    const int FromOthers = 20;

    /// <returns>What is new: all of them at the first question, and later nothing.</returns>
    public IReadOnlyList<LandBuilding> Settle()
    {
        if (world.Alliances.Peek<LandBook>().IsSettled) return [];
        if (tables.All<CUnionTerritory>().FirstOrDefault(row => row.TerritoryType == UnionTerritoryType.Fort) is not { } fort) return [];

        var book = world.Alliances.Get<LandBook>();
        book.IsSettled = true;
        List<LandBuilding> settled = [];
        foreach (var alliance in neighbours.Alliances)
        {
            var wanted = VillageOf(alliance).Moved(0, FromVillage);
            if (Build(alliance.Id, fort, wanted) is not { } center) continue;

            Build(alliance.Id, tables.NextFlag(0)!, center.Moved(-BesideFort, 0));
            Build(alliance.Id, tables.NextFlag(1)!, center.Moved(BesideFort, 0));
        }

        return settled;

        // Returns the place near the wanted one; null when there is no room.
        Coord? Build(long allianceId, CUnionTerritory row, Coord wanted)
        {
            var taken = cities.Places.Concat(settled.Select(other => other.Place));
            var free = ground.FreeNear(wanted, row.Radius, place => taken.All(other => other.DistanceTo(place) >= FromOthers));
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

    /// <summary>The middle of the cities in which an alliance's neighbours live.</summary>
    Coord VillageOf(AllianceCard alliance)
    {
        Coord[] homes = [.. neighbours.Of(alliance.Id).Select(cities.HomeOf)];
        return new() { X = (int)homes.Average(home => home.X), Z = (int)homes.Average(home => home.Z) };
    }
}
