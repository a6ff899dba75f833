namespace LocalServer;

/// <summary>
/// The land around the throne. It belongs to the alliance that owns the throne, or to nobody, and cities there can't have a shield.
/// </summary>
sealed class ThroneLandFeature(World world, TableSet tables, LandFeature land)
{
    /// <summary>When the throne's land was claimed. This is before anything that alliances build, so they can't take any of it.</summary>
    const long Since = 1;

    CKingWarBuilding? Throne => tables.All<CKingWarBuilding>().FirstOrDefault();

    long Owner => world.Alliances.Peek<ThroneBook>().Owner;

    public bool Contains(Coord place) => Throne is { } throne && AreaOf(throne).Contains(LandFeature.CellOf(place));

    /// <summary>In a new world, the land hasn't been claimed yet.</summary>
    public void OnLoggedIn(Player player, LoggedIn _) => UpdateOwner();

    public void OnListingLand(Player player, ListingLand listing)
    {
        if (Throne is { } throne) listing.Lands.Add(Describe(throne));
    }

    /// <summary>Must be called when the throne may have a new owner.</summary>
    public void UpdateOwner()
    {
        if (Throne is not { } throne) return;

        var place = PositionOf(throne);
        var claim = land.ClaimAt(place);
        if (claim is { Type: UnionTerritoryType.Throne } && claim.ID == Owner) return;

        if (claim is { Type: UnionTerritoryType.Throne }) land.Withdraw(claim.ID, place);
        land.Claim(new(
            Owner, LandFeature.CellOf(place), AreaOf(throne), Since, IsSrc: true, IsTemp: false, UnionTerritoryType.Throne));
        foreach (var player in world.OnlinePlayers) player.Send(new UnionLandNtf { land = Describe(throne) });
    }

    LandInfo Describe(CKingWarBuilding throne) =>
        new() { coord = PositionOf(throne), type = (int)UnionTerritoryType.Throne, unionId = Owner, buildAt = Since };

    LandArea AreaOf(CKingWarBuilding throne)
    {
        int size = tables.All<CMapSize>()[0].ThroneSize;
        return LandArea.Around(LandFeature.CellOf(PositionOf(throne)), size, size);
    }

    public static Coord PositionOf(CKingWarBuilding throne) => new() { X = throne.CoordX * 1000, Z = throne.CoordY * 1000 };
}
