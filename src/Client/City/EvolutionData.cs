namespace Logic;

/// <summary>How far one kind of marching soldier has evolved. Points fill a level; then the kind takes the step to the next.</summary>
public sealed class EvolutionData(int soldierType)
{
    public int SoldierType => soldierType;
    public int EvoLevel { get; private set; } = 1;
    public int TotalExp { get; private set; }

    /// <summary>The row of the present level.</summary>
    public CR8Evolution? ConfigData => GetPreMeta(EvoLevel);

    public CR8Evolution? GetNextMeta() => GetPreMeta(EvoLevel + 1);

    public CR8Evolution? GetPreMeta(int lv) => TableSet.Current.Evolution(soldierType, lv);

    /// <summary>The points within the level.</summary>
    public int CurExp => TableSet.Current.EvolutionPoints(soldierType, EvoLevel, TotalExp);

    public bool ReadyToEvolute => GetNextMeta() != null && CurExp >= ConfigData?.Exp;

    /// <summary>Whether the era has come in which the soldiers may take that step.</summary>
    public bool IsEraReached => (TaskGameData.I.EraTaskData?.curID ?? 0) >= ConfigData?.UnlockLevel;

    /// <summary>Whether the level has room for more points.</summary>
    public bool CanToUp => !ReadyToEvolute && GetNextMeta() != null && ConfigData?.EachUpgradeCost is not (null or []);

    public List<CValTypId_isi> CostToUpgrade => CostOf(1);

    /// <summary>What is short for the next point; empty if nothing is.</summary>
    public string CostEnoughToUpgrade => PlayerAssetsMgr.I.HaveAssets(CostToUpgrade);

    /// <summary>What is short for the step to the next level; empty if nothing is.</summary>
    public string CostEnoughToEvoLvUp => PlayerAssetsMgr.I.HaveAssets(ConfigData?.UpgradeCost);

    /// <summary>How many points the purse allows, up to the end of the level.</summary>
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

    /// <summary>What a soldier of the kind is worth at the start.</summary>
    public int BasePower => TableSet.Current.BaseSoldierPower(soldierType);

    /// <summary>How much stronger the kind is than at its start: 0.1 is a tenth.</summary>
    public float CurPower => PowerAt(EvoLevel, CurExp);

    public float PowerAt(int level, int points) => TableSet.Current.EvolutionPower(soldierType, level, points);

    /// <summary>The monsters that have what the kind needs, by their place in the map's search.</summary>
    public int SearchEnemyIndex => soldierType - 1;

    /// <summary>Opens the way to what is short for the next point.</summary>
    public void ToUpgradeGoGetRss() => PlayerAssetsMgr.I.HaveAssetsToGO(CostToUpgrade, SearchEnemyIndex);

    /// <summary>Opens the way to what is short for the step to the next level.</summary>
    public void ToEvoUpGoGetRss() => PlayerAssetsMgr.I.HaveAssetsToGO(ConfigData?.UpgradeCost ?? [], SearchEnemyIndex);

    public int[] GetSoldierSkillIdArr() => [.. ConfigData?.Array ?? []];

    /// <summary>The kind as it would be with that many more points.</summary>
    public EvolutionData With(int morePoints)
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
