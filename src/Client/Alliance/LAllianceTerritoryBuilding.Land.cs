using Skeln.Map;

namespace Logic;

// The land of all alliances: whose it is, and how the map shows that.
public sealed partial class LAllianceTerritoryBuilding
{
    static MapLayerTerritory? Layer => TerritoryUtils.TerritoryLayer;

    /// <summary>True until there is a map to draw the land on.</summary>
    public bool NeedFirstDraw { get; private set; } = true;

    public void JoinUnion(long curUnionId) => Recolour(curUnionId);

    /// <summary>Whether the place is so near the throne that no shield holds there.</summary>
    public bool CheckInThroneRange(Vector3 place) => Layer?.IsInTerritoryByType(place, (int)UnionTerritoryType.Throne) == true;

    /// <summary>
    /// A building of the player's alliance claims the place. That is known before there is a map, which alone knows whose the land is
    /// where others claim it, too.
    /// </summary>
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

    /// <summary>Draws what has come while there was no map.</summary>
    public void TryFirstDraw()
    {
        if (!NeedFirstDraw || Layer == null) return;

        NeedFirstDraw = false;
        foreach (var land in Data.Lands.ToArray()) SetLand(land);
    }

    void HearOfLand()
    {
        MessageMgr.RegisterMsg<UnionLandsNtf>(this, notice => OnAllLand(notice.lands));
        MessageMgr.RegisterMsg<UnionLandNtf>(this, notice => OnLand(notice.land));
        MessageMgr.RegisterMsg<UnionLandDelNtf>(this, notice => OnLandLost(notice.unionId, notice.coord));
        EventMgr.RegisterEvent(TEventType.AllianceJoining, JoinUnion, this);
    }

    /// <summary>What was lost while the player was cut off is not among them.</summary>
    void OnAllLand(List<LandInfo> lands)
    {
        HashSet<(long, long, long)> held = [.. lands.Select(KeyOf)];
        foreach (var lost in Data.Lands.Where(land => !held.Contains(KeyOf(land))).ToArray())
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

        // Others may have had the nest or the throne before.
        if (before != null && land.type > (int)UnionTerritoryType.Flag)
            RemoveLand(before.unionId, before.coord);
        if (!NeedFirstDraw) SetLand(land);
    }

    /// <summary>An alliance's land is green for its members alone.</summary>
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
