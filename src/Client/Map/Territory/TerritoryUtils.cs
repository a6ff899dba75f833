using Skeln.Map;

namespace Logic;

/// <summary>Rules for the land of alliances: how much a building claims, who owns a position, and who can build there.</summary>
public static class TerritoryUtils
{
    const int DefaultRange = 105000, DefaultFlagRange = 75000;

    static readonly Color own = Color.Parse("#52773F");

    /// <summary>The row of the player's server; without one, the first.</summary>
    public static CMapSize? MapSizeCfg => CH<CMapSize>.I(LPlayer.I.ServerId) ?? CH<CMapSize>.RawList().FirstOrDefault();

    /// <summary>Null while there is no map.</summary>
    public static MapLayerTerritory? TerritoryLayer => MapMgr.GetMapLayer<MapLayerTerritory>(MapCoreDef.MAP_LAYER_NODE_TERRITORY);

    public static int GridWidth => LandCell.Size;

    /// <summary>Width of the land that a building claims, in thousandths of a unit.</summary>
    public static int GetRange(int type) => (UnionTerritoryType)type switch
    {
        UnionTerritoryType.Fort => MapSizeCfg?.FortSize ?? LogMissingRow(DefaultRange),
        UnionTerritoryType.Flag => MapSizeCfg?.FlagSize ?? LogMissingRow(DefaultFlagRange),
        UnionTerritoryType.DragonNest => MapSizeCfg?.DragonNestSize ?? LogMissingRow(DefaultRange),
        UnionTerritoryType.Throne => MapSizeCfg?.ThroneSize ?? LogMissingRow(DefaultRange),
        _ => LogUnknownType(type),
    };

    public static void ClearAll() => TerritoryLayer?.ClearAll();

    /// <summary>Returns the index of a cell.</summary>
    /// <param name="x">Column of the cell. Y is its row.</param>
    public static int GetIndex(int x, int y) => x + MapMgr.WorldSize / GridWidth * y;

    /// <summary>Returns the corner of the cell that contains the position. Both are in units, not in thousandths.</summary>
    public static Coord GetGridPos(Coord place) => new() { X = place.X / GridWidth * GridWidth, Z = place.Z / GridWidth * GridWidth };

    /// <summary>The player's own alliance is green. The colours of the others depend on their ids.</summary>
    public static Color GetColor(long unionId)
    {
        if (IsOwn(unionId)) return own;

        return Color.Parse(MetaConfig.Union_territory_color[ColorIndex(unionId)].Typ);
    }

    /// <summary>Suffix of the pictures that show an alliance's buildings in its colour.</summary>
    public static string GetClothColor(long unionId) => IsOwn(unionId) ? "mine" : $"{ColorIndex(unionId)}";

    /// <summary>
    /// Whether the player's alliance can build at this position. It must not be on land owned by others or reserved for the throne, and
    /// flags must be connected to the alliance's own land. The server also checks this.
    /// </summary>
    /// <param name="width">Width of the land that the building claims in units, like the height.</param>
    public static bool CanBuild(Vector3 position, int width, int height, UnionTerritoryType type)
    {
        if (IsInOtherLand(position)) return false;

        return type != UnionTerritoryType.Flag || IsOnOrNextToOwnLand(position, width, height);
    }

    /// <summary>
    /// Whether a building would be on the land of the player's alliance, even if that is cut off, or would claim land that overlaps or
    /// touches its effective land.
    /// </summary>
    /// <inheritdoc cref="CanBuild"/>
    public static bool IsOnOrNextToOwnLand(Vector3 position, int width, int height) => IsInSelfLand(position, out _)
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

    public static AlliancePermissionEnum BuildPermissionFor(CUnionTerritory cfg) => cfg.TerritoryType == UnionTerritoryType.Flag
        ? AlliancePermissionEnum.UnionAuthorityCreateFlag
        : AlliancePermissionEnum.UnionAuthorityCreateFort;

    /// <summary>Whether the player's alliance has enough members and power for the building.</summary>
    public static bool IsLargeEnoughFor(CUnionTerritory row)
    {
        LAllianceMgr.I.GetUnionMemberNum(out int members, out _);
        return members >= row.BuildMember && LAllianceMgr.I.GetUnionPower() >= row.BuildPower;
    }

    /// <inheritdoc cref="AllianceBuildingSite.Choose"/>
    public static void GoToBuild(CUnionTerritory cfg, Action leaving) => AllianceBuildingSite.Choose(cfg, leaving);

    static bool IsOwn(long unionId) => unionId > 0 && unionId == LPlayer.I.UnionID;

    static int ColorIndex(long unionId) => (int)Math.Max(0, unionId % MetaConfig.Union_territory_color.Count);

    static int LogMissingRow(int range)
    {
        D.Error("not find CMapSize by serverId ={0}", LPlayer.I.ServerId);
        return range;
    }

    static int LogUnknownType(int type)
    {
        D.Error("not find TerritoryType={0}", type);
        return DefaultRange;
    }
}
