using Game.Config;

namespace LocalServer;

/// <summary>What alliances have built, finished or not.</summary>
sealed class LandBook
{
    public List<LandBuilding> Buildings { get; } = [];
    public long LastBuilding { get; set; }

    /// <summary>Whether the neighbours' alliances have theirs.</summary>
    public bool IsSettled { get; set; }

    public LandBuilding? Find(long id) => Buildings.Find(building => building.Id == id);

    public IEnumerable<LandBuilding> Of(long allianceId) => Buildings.Where(building => building.AllianceId == allianceId);
}

/// <summary>Times are in milliseconds.</summary>
sealed class LandBuilding
{
    public long Id { get; set; }
    public long AllianceId { get; set; }
    public int Row { get; set; }
    public required Coord Place { get; set; }
    public long BuilderId { get; set; }

    /// <summary>When the building was whole for the first time; 0 before.</summary>
    public long Built { get; set; }

    /// <summary>Whether the building stands, and the land around it is its alliance's.</summary>
    public bool IsClaimed { get; set; }

    public FortState State { get; set; }

    /// <summary>What it lacked of its durability at the time in <see cref="Since"/>.</summary>
    public double Missing { get; set; }

    /// <summary>When <see cref="Missing"/> was counted last.</summary>
    public long Since { get; set; }

    /// <summary>How much durability it gains a second; below 0 while it is worn down.</summary>
    public double Speed { get; set; }

    /// <summary>When its state is over; 0 for never.</summary>
    public long Ends { get; set; }

    /// <summary>When the building will be whole or gone if all goes on as at that time; 0 for never.</summary>
    public long EndFrom(long time, int whole)
    {
        if (Speed == 0) return 0;

        double left = Speed > 0 ? Missing : whole - Missing;
        return time + (long)Math.Ceiling(left / Math.Abs(Speed) * 1000);
    }

    public double MissingAt(long time, int whole) => Math.Clamp(Missing - Speed * (time - Since) / 1000, 0, whole);
}

/// <summary>What goes on with a fortress or flag is over: it is whole, or it is gone.</summary>
sealed record LandBuildingDue(long Id) : PlayerEvent;

/// <summary>A fortress or flag was torn down. It is raised once, whoever the player may be.</summary>
/// <param name="VictorId">The alliance that has done it.</param>
/// <param name="Time">In milliseconds.</param>
sealed record LandBuildingFallen(int Row, Coord Place, long AllianceId, long VictorId, long Time) : PlayerEvent;

/// <summary>The player has placed a fortress or flag, and nobody builds it yet.</summary>
sealed record LandBuildingPlaced(long Id, Coord Place) : PlayerEvent;

/// <summary>A fortress or flag is whole for the first time. It is raised once, whoever the player may be.</summary>
sealed record LandBuildingStands(long Id, long Time) : PlayerEvent;

static class LandBuildingRows
{
    extension(TableSet tables)
    {
        public CUnionTerritory RowOf(LandBuilding building) => tables.Get<CUnionTerritory>(building.Row);

        /// <summary>What a fortress or a flag gives all members of its alliance.</summary>
        public IEnumerable<CUnionTerritoryProperty> BonusesOf(CUnionTerritory row) =>
            row.Property.Select(tables.Find<CUnionTerritoryProperty>).OfType<CUnionTerritoryProperty>();

        /// <summary>What an altar or the building of an area gives all members of the alliance that has it.</summary>
        public IEnumerable<CUnionWarBuildingProperty> BonusesOf(CUnionWarBuilding building) =>
            building.Property.Select(tables.Find<CUnionWarBuildingProperty>).OfType<CUnionWarBuildingProperty>();

        /// <summary>The side of the land that such a building claims, in thousandths of a unit.</summary>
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

        /// <summary>The radius of the ground that it occupies, in units.</summary>
        public int Radius => row.Size / 1000;
    }
}
