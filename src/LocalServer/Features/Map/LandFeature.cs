namespace LocalServer;

/// <summary>
/// Whose land is whose. Whatever lets an alliance build tells here what the building claims, and lists it for whoever logs in.
/// </summary>
sealed class LandFeature(World world)
{
    /// <summary>The side of the map, in cells.</summary>
    const int CellsInRow = 7200 / LandCell.Size;

    TerritoryGrid? grid;
    int gridVersion;

    /// <summary>All in one notice: what isn't in it is land no more.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var listing = new ListingLand();
        player.Raise(listing);
        player.Send(new UnionLandsNtf { lands = listing.Lands });
    }

    /// <summary>The claim takes the place of an earlier one of the same alliance on that cell.</summary>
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

    /// <summary>The alliance that has the place; 0 for nobody.</summary>
    public long OwnerOf(Coord place) => ClaimAt(place)?.ID ?? 0;

    /// <summary>The claim that decides whose the place is. The throne's land may be claimed for nobody.</summary>
    public Territory? ClaimAt(Coord place) => Grid.OwnerOf(CellOf(place));

    /// <summary>Whether land that hangs together with a fortress of the alliance lies in that square or right beside it.</summary>
    /// <param name="range">Its side, in thousandths of a unit.</param>
    public bool IsBeside(long allianceId, Coord place, int range) =>
        Grid.IsConnectLand(allianceId, CellOf(place), LandArea.Around(CellOf(place), range, range));

    /// <summary>Whether the place is the alliance's and hangs together with one of its fortresses.</summary>
    public bool IsEffective(long allianceId, Coord place) =>
        allianceId != 0 && OwnerOf(place) == allianceId && Grid.IsEffective(CellOf(place));

    public static LandCell CellOf(Coord place) => new(place.X / 1000 / LandCell.Size, place.Z / 1000 / LandCell.Size);

    TerritoryGrid Grid
    {
        get
        {
            var lands = world.Shared.Peek<Lands>();
            if (grid == null || gridVersion != lands.Version) grid = new(lands.Claims, CellsInRow);
            gridVersion = lands.Version;
            return grid;
        }
    }
}

sealed class Lands
{
    public List<Territory> Claims { get; } = [];

    /// <summary>Rises with each change of the claims.</summary>
    public int Version { get; set; }
}

/// <summary>All land that alliances have is being listed; each feature whose buildings claim some adds it.</summary>
sealed record ListingLand : PlayerEvent
{
    public List<LandInfo> Lands { get; } = [];
}

/// <summary>The alliance is about to lose the land around that place. It is raised once, whoever the player may be.</summary>
sealed record LandLeaving(long AllianceId, Coord Place) : PlayerEvent;

/// <summary>Some land has another owner. It is raised once, whoever the player may be.</summary>
sealed record LandChanged : PlayerEvent;
