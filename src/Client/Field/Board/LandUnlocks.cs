namespace Game.Map.MapLand;

/// <summary>The stages that unlock the plots of the merge field.</summary>
public static class LandUnlocks
{
    public static int StageOf(MapLandType type, int landId) =>
        type == MapLandType.LAND_TOWER ? GetTowerInfo(landId) : GetComposeInfo(landId + 1);

    /// <summary>Returns the stage that unlocks a tower; 0 for tower 1, which is open from the start.</summary>
    public static int GetTowerInfo(int landID) => landID switch
    {
        0 => MetaConfig.TowerIDUnlockLevel[0],
        >= 2 and <= 5 => MetaConfig.TowerIDUnlockLevel[landID - 1],
        _ => 0,
    };

    /// <summary>Returns the first stage with this number of merge plots; 0 if there is none.</summary>
    public static int GetComposeInfo(int lands)
    {
        var first = CH<CR8Opensheet>.RawList().FirstOrDefault(row => row.SynthesisPosNum == lands);
        return first == null ? 0 : first.Id + 1;
    }
}
