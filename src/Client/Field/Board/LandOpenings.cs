namespace Game.Map.MapLand;

/// <summary>The stage from which a land of the merge field is open.</summary>
public static class LandOpenings
{
    public static int StageOf(MapLandType type, int landId) =>
        type == MapLandType.LAND_TOWER ? GetTowerInfo(landId) : GetComposeInfo(landId + 1);

    /// <summary>The stage that opens a tower land; land 1 is open from the start.</summary>
    public static int GetTowerInfo(int landID) => landID switch
    {
        0 => MetaConfig.TowerIDUnlockLevel[0],
        >= 2 and <= 5 => MetaConfig.TowerIDUnlockLevel[landID - 1],
        _ => 0,
    };

    /// <summary>The stage from which the field has that many soldier lands; 0 when it never has.</summary>
    public static int GetComposeInfo(int lands)
    {
        var first = CH<CR8Opensheet>.RawList().FirstOrDefault(row => row.SynthesisPosNum == lands);
        return first == null ? 0 : first.Id + 1;
    }
}
