namespace Logic;

/// <summary>
/// Evolution of one type of marching soldier. Points fill up a level. When it is full, the soldiers can evolve to the next level.
/// </summary>
public sealed class EvolutionData(int soldierType)
{
    public int SoldierType => soldierType;
    public int EvoLevel { get; private set; } = 1;
    public int TotalExp { get; private set; }

    /// <summary>The row of the current level.</summary>
    public CR8Evolution? ConfigData => GetPreMeta(EvoLevel);

    public CR8Evolution? GetNextMeta() => GetPreMeta(EvoLevel + 1);

    public CR8Evolution? GetPreMeta(int lv) => TableSet.Current.Evolution(soldierType, lv);

    /// <summary>Points within the current level.</summary>
    public int CurExp => TableSet.Current.EvolutionPoints(soldierType, EvoLevel, TotalExp);

    public bool ReadyToEvolute => GetNextMeta() != null && CurExp >= ConfigData?.Exp;

    /// <summary>Whether the player has reached the era in which these soldiers can evolve to the next level.</summary>
    public bool IsEraReached => (TaskGameData.I.EraTaskData?.curID ?? 0) >= ConfigData?.UnlockLevel;

    /// <summary>Whether the level has room for more points.</summary>
    public bool CanToUp => !ReadyToEvolute && GetNextMeta() != null && ConfigData?.EachUpgradeCost is not (null or []);

    public List<CValTypId_isi> CostToUpgrade => CostOf(1);

    /// <summary>Type of the first asset that the player doesn't have enough of for the next point; empty if there is none.</summary>
    public string CostEnoughToUpgrade => PlayerAssetsMgr.I.HaveAssets(CostToUpgrade);

    /// <summary>Type of the first asset that the player doesn't have enough of for the next level; empty if there is none.</summary>
    public string CostEnoughToEvoLvUp => PlayerAssetsMgr.I.HaveAssets(ConfigData?.UpgradeCost);

    /// <summary>Number of points that the player can afford, up to the end of the level.</summary>
    public int CanUpgradetTimes
    {
        get
        {
            if (!CanToUp) return 0;

            int missing = ConfigData!.Exp - CurExp;
            int times = 0;
            while (times < missing && PlayerAssetsMgr.I.HaveAssets(CostOf(times + 1)) == "") times++;
            return times;
        }
    }

    /// <summary>Power of a soldier of this type before any evolution.</summary>
    public int BasePower => TableSet.Current.BaseSoldierPower(soldierType);

    /// <summary>Power gained through evolution, relative to the start. 0.1 means 10% more.</summary>
    public float CurPower => PowerAt(EvoLevel, CurExp);

    public float PowerAt(int level, int points) => TableSet.Current.EvolutionPower(soldierType, level, points);

    /// <summary>Index, in the map's search, of the monsters to look for if an item is missing.</summary>
    public int SearchEnemyIndex => soldierType - 1;

    /// <summary>Shows the player how to get what they lack for the next point.</summary>
    public void ToUpgradeGoGetRss() => PlayerAssetsMgr.I.HaveAssetsToGO(CostToUpgrade, SearchEnemyIndex);

    /// <summary>Shows the player how to get what they lack to evolve to the next level.</summary>
    public void ToEvoUpGoGetRss() => PlayerAssetsMgr.I.HaveAssetsToGO(ConfigData?.UpgradeCost ?? [], SearchEnemyIndex);

    public int[] GetSoldierSkillIdArr() => [.. ConfigData?.Array ?? []];

    /// <summary>Returns the evolution as it would be with additional points.</summary>
    public EvolutionData WithExtraPoints(int morePoints)
    {
        var later = new EvolutionData(soldierType);
        later.UpdateEvolutionData(EvoLevel, TotalExp + morePoints);
        return later;
    }

    List<CValTypId_isi> CostOf(int times) => ConfigData is { } row ? TableSet.EvolutionCost(row, CurExp, times) : [];

    internal void UpdateEvolutionData(int level, int total)
    {
        EvoLevel = level;
        TotalExp = total;
    }
}
