using Skeln.Map;

namespace Logic;

/// <summary>What the game asks of the alliances' land: how much a building claims, whose a place is, and who may build there.</summary>
public static class TerritoryUtils
{
    const int DefaultRange = 105000, DefaultFlagRange = 75000;

    static readonly Color own = Color.Parse("#52773F");

    /// <summary>The row of the player's server; without one, the first.</summary>
    public static CMapSize? MapSizeCfg => CH<CMapSize>.I(LPlayer.I.ServerId) ?? CH<CMapSize>.RawList().FirstOrDefault();

    /// <summary>Null while there is no map.</summary>
    public static MapLayerTerritory? TerritoryLayer => MapMgr.GetMapLayer<MapLayerTerritory>(MapCoreDef.MAP_LAYER_NODE_TERRITORY);

    public static int GridWidth => LandCell.Size;

    /// <summary>The side of the land that a building claims, in thousandths of a unit.</summary>
    public static int GetRange(int type) => (UnionTerritoryType)type switch
    {
        UnionTerritoryType.Fort => MapSizeCfg?.FortSize ?? WithoutRow(DefaultRange),
        UnionTerritoryType.Flag => MapSizeCfg?.FlagSize ?? WithoutRow(DefaultFlagRange),
        UnionTerritoryType.DragonNest => MapSizeCfg?.DragonNestSize ?? WithoutRow(DefaultRange),
        UnionTerritoryType.Throne => MapSizeCfg?.ThroneSize ?? WithoutRow(DefaultRange),
        _ => UnknownRange(type),
    };

    public static void ClearAll() => TerritoryLayer?.ClearAll();

    /// <summary>A number for each cell of the land.</summary>
    /// <param name="x">Where the corner of the cell is, in units, as y is.</param>
    public static int GetIndex(int x, int y) => x + MapMgr.WorldSize / GridWidth * y;

    /// <summary>The corner of the cell that a place lies in.</summary>
    public static Coord GetGridPos(Coord place) => new() { X = place.X / GridWidth * GridWidth, Z = place.Z / GridWidth * GridWidth };

    /// <summary>The player's alliance is green, and each other one always has the same colour.</summary>
    public static Color GetColor(long unionId)
    {
        if (IsOwn(unionId)) return own;

        return Color.Parse(MetaConfig.Union_territory_color[ColorIndex(unionId)].Typ);
    }

    /// <summary>The name of the pictures that show an alliance's buildings in its colour.</summary>
    public static string GetCloth(long unionId) => IsOwn(unionId) ? "mine" : $"{ColorIndex(unionId)}";

    /// <summary>
    /// Whether the player's alliance may build there: nothing on others' land, and a flag only where it joins its own land. The server says
    /// the same.
    /// </summary>
    /// <param name="width">The width of the land that the building claims, in units, as the height is.</param>
    public static bool CanBuild(Vector3 position, int width, int height, UnionTerritoryType type)
    {
        if (IsInOtherLand(position)) return false;

        return type != UnionTerritoryType.Flag || JoinsOwnLand(position, width, height);
    }

    /// <summary>Whether a building there would lie on the alliance's land, even a part that is cut off, or touch land that isn't.</summary>
    /// <inheritdoc cref="CanBuild"/>
    public static bool JoinsOwnLand(Vector3 position, int width, int height) => IsInSelfLand(position, out _)
        || TerritoryLayer?.IsConnectLand(LPlayer.I.UnionID, position, width * 1000, height * 1000) == true;

    public static bool IsInSelfLand(Vector3 pos, out bool isEffect) => IsInLand(LPlayer.I.UnionID, pos, out isEffect);

    public static bool IsInOtherLand(Vector3 pos) => TerritoryLayer?.IsInOtherTerritory(LPlayer.I.UnionID, pos) == true;

    public static bool IsInLand(long hordeID, Vector3 pos, out bool isEffect)
    {
        isEffect = false;
        return TerritoryLayer?.IsInTerritory(hordeID, pos, out isEffect) == true;
    }

    public static bool IsInEffectLand(long hordeID, Vector3 pos) => IsInLand(hordeID, pos, out bool isEffect) && isEffect;

    public static void SetChronicleAreaEvent(Vector3 pos1, Vector3 pos2, bool visible) =>
        ChronicleEventAreaMgr.SetEventArea(pos1, pos2, visible);

    public static AlliancePermissionEnum RightToBuild(CUnionTerritory cfg) => cfg.TerritoryType == UnionTerritoryType.Flag
        ? AlliancePermissionEnum.UnionAuthorityCreateFlag
        : AlliancePermissionEnum.UnionAuthorityCreateFort;

    /// <summary>Whether the player's alliance has the members and the power that the building asks for.</summary>
    public static bool IsLargeEnoughFor(CUnionTerritory row)
    {
        LAllianceMgr.I.GetUnionMemberNum(out int members, out _);
        return members >= row.BuildMember && LAllianceMgr.I.GetUnionPower() >= row.BuildPower;
    }

    /// <inheritdoc cref="AllianceBuildingSite.Choose"/>
    public static void GoToBuild(CUnionTerritory cfg, Action leaving) => AllianceBuildingSite.Choose(cfg, leaving);

    static bool IsOwn(long unionId) => unionId > 0 && unionId == LPlayer.I.UnionID;

    static int ColorIndex(long unionId) => (int)Math.Max(0, unionId % MetaConfig.Union_territory_color.Count);

    static int WithoutRow(int range)
    {
        D.Error("not find CMapSize by serverId ={0}", LPlayer.I.ServerId);
        return range;
    }

    static int UnknownRange(int type)
    {
        D.Error("not find TerritoryType={0}", type);
        return DefaultRange;
    }
}
