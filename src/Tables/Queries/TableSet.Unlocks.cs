namespace Cfg.H;

// Unlock conditions of features, cells and hero slots, and VIP levels
public sealed partial class TableSet
{
    const int FirstEraCellValue = 10000;

    /// <summary>A row of <see cref="CR8Config"/>.</summary>
    const int HeroSlotsRow = 535;

    /// <summary>Returns the unlock condition for a feature. The key is case-sensitive.</summary>
    public CUnlockConfig? UnlockRule(string key)
    {
        var rules = Index(static tables =>
            tables.All<CUnlockConfig>().DistinctBy(rule => rule.Constant).ToDictionary(rule => rule.Constant));
        return rules.GetValueOrDefault(key);
    }

    /// <summary>Whether a cell of the player's formation is unlocked. Row and column start at 0.</summary>
    public bool IsCellOpen(int row, int column, int stage, int era)
    {
        int needed = CellUnlockValue(row, column);
        return needed < FirstEraCellValue ? stage > needed : era >= needed - FirstEraCellValue;
    }

    /// <summary>Returns the stage after which a cell is unlocked, or 10000 plus the era in which it is.</summary>
    public int CellUnlockValue(int row, int column) => All<CFormationDizi>()[row].Get($"k{column + 1}") as int? ?? 0;

    /// <summary>Returns the maximum number of heroes in a formation in this era.</summary>
    public int HeroSlots(int era) => Get<CR8Config>(HeroSlotsRow).Array.Count(needed => needed <= era);

    public CVipInfo? VipLevel(long points) => All<CVipInfo>().LastOrDefault(row => row.Exp <= points);
}
