namespace Logic;

/// <summary>A technology of the dragon. Except for the lowest quality, each level requires a minimum level of the one below.</summary>
public sealed class DragonTech(int quality, int level = 0)
{
    public const int Brz = 1;
    public const int Slv = 2;
    public const int Gld = 3;
    public const int Gem = 4;

    public int Quality => quality;

    /// <summary>0 while it is locked.</summary>
    public int Level { get; set; } = level;

    public bool IsLocked => Level == 0;

    /// <summary>The row of the current level; null while the technology is locked.</summary>
    public CR8NewDragon? Row => GetLevelInfo(Level);

    public CR8NewDragon? NextConfig => GetLevelInfo(Level + 1);

    /// <summary>The row that windows display, since even a locked technology has a name and a picture.</summary>
    public CR8NewDragon MConfig => Row ?? NextConfig ?? CH<CR8NewDragon>.RawList().Last(row => row.Quality == quality);

    public List<CValTypId_isi> UpgradeCost => NextConfig?.UpgradeCost ?? [];

    /// <summary>Whether all requirements except the price are met.</summary>
    public bool CanUpdate => NextConfig != null && CheckUnlock() && HasRequiredCityLevel && HasRequiredTech;

    public bool ReadToUpdate => CanUpdate && PlayerAssetsMgr.I.HaveAssets(UpgradeCost) == "";

    /// <summary>Number of levels that the player can buy in a row, considering their assets and the other technologies.</summary>
    public int AffordableLevels
    {
        get
        {
            var purse = new Dictionary<int, long>();
            var next = new DragonTech(quality, Level);
            for (int levels = 0; ; levels++, next.Level++)
            {
                if (!next.CanUpdate) return levels;

                foreach (var cost in next.UpgradeCost)
                {
                    purse.TryAdd(cost.Id, PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id));
                    purse[cost.Id] -= cost.Val;
                    if (purse[cost.Id] < 0) return levels;
                }
            }
        }
    }

    public bool HasRequiredCityLevel => LSkill.I.GetMainCityLevel() >= (NextConfig?.CityLevelLimit ?? 0);

    public bool HasRequiredTech => UpdateRequiredTech is not { } needed || DragonData.I.TechLevel(needed.Quality) >= needed.Level;

    /// <summary>The technology that the next level requires, at the required level; null for none.</summary>
    public DragonTech? UpdateRequiredTech
    {
        get
        {
            int needed = TableSet.RequiredLowerTechLevel(quality, Level + 1);
            return needed == 0 ? null : new(quality - 1, needed);
        }
    }

    /// <summary>Whether the player has reached the required era.</summary>
    public bool CheckUnlock() => (TaskGameData.I.EraTaskData?.curID ?? 0) >= (NextConfig?.EraLevel ?? 0);

    public CR8NewDragon? GetLevelInfo(int level) => TableSet.Current.DragonTech(quality, level);
}
