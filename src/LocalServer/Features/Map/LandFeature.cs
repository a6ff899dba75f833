namespace LocalServer;

/// <summary>
/// Keeps track of which alliance owns which land. Features whose buildings claim land register the claims here, and list them for players
/// who log in.
/// </summary>
sealed class LandFeature(World world)
{
    /// <summary>Side length of the map, in cells.</summary>
    const int CellsPerSide = 7200 / LandCell.Size;

    TerritoryGrid? grid;
    int gridVersion;

    /// <summary>Sends all land in one notice, because clients treat any land missing from it as unclaimed.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var listing = new ListingLand();
        player.Raise(listing);
        player.Send(new UnionLandsNtf { lands = listing.Lands });
    }

    /// <summary>Adds a claim. It replaces an earlier one by the same alliance on the same cell.</summary>
    public void Claim(Territory claim)
    {
        var lands = world.Shared.Get<Lands>();
        lands.Claims.RemoveAll(other => other.ID == claim.ID && other.Center == claim.Center);
        lands.Claims.Add(claim);
        lands.Version++;
    }

    public void Withdraw(long allianceId, Coord place)
    {
        var lands = world.Shared.Get<Lands>();
        if (lands.Claims.RemoveAll(claim => claim.ID == allianceId && claim.Center == CellOf(place)) > 0)
            lands.Version++;
    }

    /// <summary>Returns the alliance that owns a place; 0 for none.</summary>
    public long OwnerOf(Coord place) => ClaimAt(place)?.ID ?? 0;

    /// <summary>Returns the claim that determines who owns a place. The throne's land can be claimed without an owner.</summary>
    public Territory? ClaimAt(Coord place) => Grid.OwnerOf(CellOf(place));

    /// <summary>
    /// Whether the alliance has land that isn't cut off (see <see cref="TerritoryGrid"/>) in or right next to the square around a place.
    /// The place's own cell doesn't count.
    /// </summary>
    /// <param name="range">Side length of the square, in thousandths of a unit.</param>
    public bool IsBeside(long allianceId, Coord place, int range) =>
        Grid.IsConnectLand(allianceId, CellOf(place), LandArea.Around(CellOf(place), range, range));

    /// <summary>Whether a place belongs to the alliance and isn't cut off.</summary>
    public bool IsEffective(long allianceId, Coord place) =>
        allianceId != 0 && OwnerOf(place) == allianceId && Grid.IsEffective(CellOf(place));

    public static LandCell CellOf(Coord place) => new(place.X / 1000 / LandCell.Size, place.Z / 1000 / LandCell.Size);

    TerritoryGrid Grid
    {
        get
        {
            var lands = world.Shared.Peek<Lands>();
            if (grid == null || gridVersion != lands.Version) grid = new(lands.Claims, CellsPerSide);
            gridVersion = lands.Version;
            return grid;
        }
    }
}

sealed class Lands
{
    public List<Territory> Claims { get; } = [];

    /// <summary>Increases with each change of the claims.</summary>
    public int Version { get; set; }
}

/// <summary>The land of all alliances is being listed. Each feature whose buildings claim land adds it.</summary>
sealed record ListingLand : PlayerEvent
{
    public List<LandInfo> Lands { get; } = [];
}

/// <summary>The alliance is about to lose a fortress or flag and the land around it. This is raised once, for any one player.</summary>
sealed record LandLeaving(long AllianceId, Coord Place) : PlayerEvent;

/// <summary>The land of a fortress, flag or area was claimed or lost. This is raised once, for any one player.</summary>
sealed record LandChanged : PlayerEvent;
