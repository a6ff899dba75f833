namespace Cfg.H;

// What opens when: features, cells and places of the formation, and the levels of VIPs.
public sealed partial class TableSet
{
    const int FirstEraCellValue = 10000;

    /// <summary>A row of <see cref="CR8Config"/>.</summary>
    const int HeroPlacesRow = 535;

    /// <summary>The rule that opens the feature with this key; letter case matters.</summary>
    public CUnlockConfig? UnlockRule(string key)
    {
        var rules = Index(static tables =>
            tables.All<CUnlockConfig>().DistinctBy(rule => rule.Constant).ToDictionary(rule => rule.Constant));
        return rules.GetValueOrDefault(key);
    }

    /// <summary>Whether a cell of the player's formation is open; row and column count from 0.</summary>
    public bool IsCellOpen(int row, int column, int stage, int era)
    {
        int needed = CellUnlockValue(row, column);
        return needed < FirstEraCellValue ? stage > needed : era >= needed - FirstEraCellValue;
    }

    /// <summary>The stage after which the cell opens, or 10000 plus the era in which it does.</summary>
    public int CellUnlockValue(int row, int column) => All<CFormationDizi>()[row].Get($"k{column + 1}") as int? ?? 0;

    /// <summary>How many heroes may stand in a formation in that era.</summary>
    public int HeroPlaces(int era) => Get<CR8Config>(HeroPlacesRow).Array.Count(needed => needed <= era);

    /// <summary>The VIP level that so many points reach.</summary>
    public CVipInfo? VipLevel(long points) => All<CVipInfo>().LastOrDefault(row => row.Exp <= points);
}
