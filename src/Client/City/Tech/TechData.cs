namespace Game.Data;

/// <summary>A technology. Above the last row, the limits continue to rise by fixed steps, while the price stays the same.</summary>
public sealed class TechData(int type)
{
    const int Locked = 1;

    public int Type => type;
    public int Level { get; set; }

    /// <summary>1 locked, 2 unlocked.</summary>
    public int State { get; set; } = Locked;

    public bool IsLocked => State == Locked;

    /// <summary>The rows by level.</summary>
    public Dictionary<int, CR8Tech> AllConfigs { get; } = [];

    public CR8Tech? MConfig => AllConfigs.GetValueOrDefault(Level);
    public CR8Tech? NextConfig => AllConfigs.GetValueOrDefault(Level + 1);

    /// <summary>The row of the highest level.</summary>
    public CR8Tech? MaxConfig { get; private set; }

    /// <summary>The stage required for the next level.</summary>
    public int LimitLv => Extrapolate(row => row.Limit, MetaConfig.Tech_addval[0]);

    public int TrainLv => Extrapolate(row => row.TrainLv, MetaConfig.Tech_addval[1]);
    public int MergeLv => Extrapolate(row => row.MergeLv, MetaConfig.Tech_addval[2]);

    /// <summary>The price of the next level, with the player's discounts.</summary>
    public List<CValTypId_isi> UpgradeCost => Row is { } row ? TableSet.ResearchCost(row, PlayerPropGameData.Bonus) : [];

    /// <summary>Always false for the castle.</summary>
    public bool MaxLevel => Type != TechType.Castle && Level >= Row?.MaxLv;

    public bool ReadyToLevelUp
    {
        get
        {
            if (MaxLevel || Row is not { } row) return false;

            bool canPay = PlayerAssetsMgr.I.HaveAssets(UpgradeCost) == "";
            return canPay && LevelGameData.I.CanToDoByGameLevel(row.Limit, forceCurlevel: true);
        }
    }

    CR8Tech? Row => MConfig ?? MaxConfig;

    public bool HaveTop(out bool white)
    {
        white = true;
        return false;
    }

    public bool HaveBottom(out bool white)
    {
        white = false;
        return false;
    }

    /// <summary>Adds a row of the table. Until the server has sent the player's level, the highest one is used instead.</summary>
    public void AddData(CR8Tech row)
    {
        AllConfigs[row.Level] = row;
        if (row.Level < MaxConfig?.Level) return;

        MaxConfig = row;
        Level = row.Level;
    }

    internal void Take(Technology record)
    {
        Level = record.level;
        State = record.state;
    }

    int Extrapolate(Func<CR8Tech, int> column, int step) =>
        MConfig is { } row ? column(row)
        : MaxConfig is { } last ? column(last) + step * (Level - last.Level)
        : 0;
}
