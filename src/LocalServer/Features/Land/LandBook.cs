namespace LocalServer;

/// <summary>The fortresses and flags of all alliances, finished or not.</summary>
sealed class LandBook
{
    public List<LandBuilding> Buildings { get; } = [];
    public long LastBuilding { get; set; }

    /// <summary>Whether the neighbours' alliances have been given their first buildings.</summary>
    public bool IsSettled { get; set; }

    public LandBuilding? Find(long id) => Buildings.Find(building => building.Id == id);

    public IEnumerable<LandBuilding> Of(long allianceId) => Buildings.Where(building => building.AllianceId == allianceId);
}

/// <summary>A fortress or flag. Times are in milliseconds.</summary>
sealed class LandBuilding
{
    public long Id { get; set; }
    public long AllianceId { get; set; }
    public int Row { get; set; }
    public required Coord Place { get; set; }
    public long BuilderId { get; set; }

    /// <summary>When the building was first finished; 0 before that.</summary>
    public long Built { get; set; }

    /// <summary>Whether the building was finished, and claims the land around it for its alliance.</summary>
    public bool IsClaimed { get; set; }

    public FortState State { get; set; }

    /// <summary>Missing durability at the time in <see cref="Since"/>.</summary>
    public double Missing { get; set; }

    /// <summary>When <see cref="Missing"/> was last updated.</summary>
    public long Since { get; set; }

    /// <summary>Durability gained per second; negative while the building is being destroyed.</summary>
    public double Speed { get; set; }

    /// <summary>When the current state ends; 0 for never.</summary>
    public long Ends { get; set; }

    /// <summary>
    /// Returns when the building will be finished, repaired or destroyed if nothing changes after the given time; 0 for never.
    /// </summary>
    public long EndFrom(long time, int durability)
    {
        if (Speed == 0) return 0;

        double left = Speed > 0 ? Missing : durability - Missing;
        return time + (long)Math.Ceiling(left / Math.Abs(Speed) * 1000);
    }

    public double MissingAt(long time, int durability) => Math.Clamp(Missing - Speed * (time - Since) / 1000, 0, durability);
}

/// <summary>A fortress or flag may now be finished, repaired or destroyed. This is scheduled for every player.</summary>
sealed record LandBuildingDue(long Id) : PlayerEvent;

/// <summary>A fortress or flag was destroyed. This is raised once, for any one player.</summary>
/// <param name="VictorId">The alliance that destroyed it.</param>
/// <param name="Time">In milliseconds.</param>
sealed record LandBuildingFallen(int Row, Coord Place, long AllianceId, long VictorId, long Time) : PlayerEvent;

/// <summary>The player has placed a fortress or flag. Nobody is building it yet.</summary>
sealed record LandBuildingPlaced(long Id, Coord Place) : PlayerEvent;

/// <summary>A fortress or flag is finished for the first time. This is raised once, for any one player.</summary>
sealed record LandBuildingStands(long Id, long Time) : PlayerEvent;

static class LandBuildingRows
{
    extension(TableSet tables)
    {
        public CUnionTerritory RowOf(LandBuilding building) => tables.Get<CUnionTerritory>(building.Row);

        /// <summary>Returns the bonuses that a fortress or flag gives to all members of its alliance.</summary>
        public IEnumerable<CUnionTerritoryProperty> BonusesOf(CUnionTerritory row) =>
            row.Property.Select(tables.Find<CUnionTerritoryProperty>).OfType<CUnionTerritoryProperty>();

        /// <summary>
        /// Returns the bonuses that an altar or the building of an area gives to all members of the alliance that owns it.
        /// </summary>
        public IEnumerable<CUnionWarBuildingProperty> BonusesOf(CUnionWarBuilding building) =>
            building.Property.Select(tables.Find<CUnionWarBuildingProperty>).OfType<CUnionWarBuildingProperty>();

        /// <summary>Returns the side length of the land that such a building claims, in thousandths of a unit.</summary>
        public int RangeOf(CUnionTerritory row)
        {
            var sizes = tables.All<CMapSize>()[0];
            return row.IsFlag ? sizes.FlagSize : sizes.FortSize;
        }
    }

    extension(CUnionTerritory row)
    {
        /// <summary>False for a fortress.</summary>
        public bool IsFlag => row.TerritoryType == UnionTerritoryType.Flag;

        /// <summary>Radius of the ground that it occupies, in units.</summary>
        public int Radius => row.Size / 1000;
    }
}
