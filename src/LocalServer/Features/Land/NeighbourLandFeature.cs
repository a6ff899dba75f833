namespace LocalServer;

/// <summary>Each alliance of the neighbours has a fortress beside its village, with flags on both sides.</summary>
sealed class NeighbourLandFeature(World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, GroundFeature ground)
{
    /// <summary>How far from the middle of its village a fortress stands, in units.</summary>
    const int FromVillage = 130;

    /// <summary>How far from a fortress its flags stand, in units: so far that the land of both touches.</summary>
    const int BesideFort = 90;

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
            Coord[] homes = [.. neighbours.Of(alliance.Id).Select(neighbour => cities.PlaceOf(neighbour.Id)!)];
            double x = homes.Average(home => home.X);
            double z = homes.Average(home => home.Z);
            var village = new Coord { X = (int)x, Z = (int)z };
            if (Place(village.Moved(0, FromVillage), fort) is not { } center) continue;

            settled.Add(Stand(alliance.Id, fort, center));
            for (int flags = 0; flags < 2; flags++)
            {
                var flag = tables.NextFlag(flags)!;
                if (Place(center.Moved(flags == 0 ? -BesideFort : BesideFort, 0), flag) is { } place)
                    settled.Add(Stand(alliance.Id, flag, place));
            }
        }
        return settled;

        Coord? Place(Coord wanted, CUnionTerritory row)
        {
            var taken = cities.Places.Concat(settled.Select(other => other.Place));
            return ground.FreeNear(wanted, row.Size / 1000, place => taken.All(other => other.DistanceTo(place) >= 20));
        }

        LandBuilding Stand(long alliance, CUnionTerritory row, Coord place)
        {
            long now = world.NowMilliseconds;
            return new()
            {
                Id = MapIds.Land + ++book.LastBuilding,
                AllianceId = alliance,
                Row = row.Id,
                Place = place,
                BuilderId = neighbours.Of(alliance).First().Id,
                Since = now,
                Built = now,
                IsClaimed = true,
            };
        }
    }
}
