using Skeln.Map;

namespace Logic;

// The land of all alliances: who owns it, and how the map shows it.
public sealed partial class LAllianceTerritoryBuilding
{
    static MapLayerTerritory? Layer => TerritoryUtils.TerritoryLayer;

    /// <summary>True until the land has been drawn on the map.</summary>
    public bool NeedFirstDraw { get; private set; } = true;

    public void JoinUnion(long curUnionId) => Recolour(curUnionId);

    /// <summary>Whether the place is so close to the throne that shields don't work there.</summary>
    public bool CheckInThroneRange(Vector3 place) => Layer?.IsInTerritoryByType(place, (int)UnionTerritoryType.Throne) == true;

    /// <summary>Whether a building of the player's alliance claims the place, which may still belong to another alliance.</summary>
    public static bool IsClaimed(Vector3 place)
    {
        var cell = LandCell.At(place);
        return Data.Lands.Any(land => land.unionId == LPlayer.I.UnionID && AreaOf(land).Contains(cell));

        static LandArea AreaOf(LandInfo land)
        {
            int range = TerritoryUtils.GetRange(land.type);
            return LandArea.Around(LandCell.At(land.coord.WorldPosition), range, range);
        }
    }

    /// <summary>Draws the land that was received before there was a map.</summary>
    public void TryFirstDraw()
    {
        if (!NeedFirstDraw || Layer == null) return;

        NeedFirstDraw = false;
        foreach (var land in Data.Lands.ToArray()) SetLand(land);
    }

    void SubscribeToLand()
    {
        MessageMgr.RegisterMsg<UnionLandsNtf>(this, notice => OnAllLand(notice.lands));
        MessageMgr.RegisterMsg<UnionLandNtf>(this, notice => OnLand(notice.land));
        MessageMgr.RegisterMsg<UnionLandDelNtf>(this, notice => OnLandLost(notice.unionId, notice.coord));
        EventMgr.RegisterEvent(TEventType.AllianceJoining, JoinUnion, this);
    }

    /// <summary>Called with the complete list of land. Anything missing from it was lost while the player was disconnected.</summary>
    void OnAllLand(List<LandInfo> lands)
    {
        HashSet<(long, long, long)> currentKeys = [.. lands.Select(KeyOf)];
        foreach (var lost in Data.Lands.Where(land => !currentKeys.Contains(KeyOf(land))).ToArray())
            OnLandLost(lost.unionId, lost.coord);
        foreach (var land in lands) OnLand(land);

        static (long, long, long) KeyOf(LandInfo land) => (land.unionId, land.coord.X, land.coord.Z);
    }

    static void OnLandLost(long unionId, Coord place)
    {
        if (Data.DelLand(unionId, place)) RemoveLand(unionId, place);
    }

    void OnLand(LandInfo land)
    {
        var before = Data.UpdateLand(land);

        // A nest or the throne may have belonged to another alliance before.
        if (before != null && land.type > (int)UnionTerritoryType.Flag)
            RemoveLand(before.unionId, before.coord);
        if (!NeedFirstDraw) SetLand(land);
    }

    /// <summary>Updates the colour of an alliance's land, which is only green for its own members.</summary>
    static void Recolour(long unionId) => Layer?.SubmitGroup(unionId, TerritoryUtils.GetColor(unionId), forceUpdate: true);

    static void SetLand(LandInfo land)
    {
        if (Layer is not { } layer) return;

        int x = land.coord.X / 1000;
        int z = land.coord.Z / 1000;
        int range = TerritoryUtils.GetRange(land.type);
        bool isFlag = land.type == (int)UnionTerritoryType.Flag;
        layer.SubmitGroup(land.unionId, TerritoryUtils.GetColor(land.unionId));
        layer.SubmitRect(land.unionId, x, z, range, range, land.buildAt, isSrc: !isFlag, isTemp: false, land.type);
    }

    static void RemoveLand(long unionId, Coord coord) => Layer?.RemoveRect(unionId, coord.X / 1000, coord.Z / 1000, isTemp: false);
}
