namespace Cfg.H;

// Appearance and shields of cities
public sealed partial class TableSet
{
    /// <summary>Returns the variant of a skin for the city's level; null if the skin still has its basic appearance.</summary>
    public CR8NormalSkin? CityVariant(int skinId, int cityLevel) =>
        All<CR8NormalSkin>().Where(variant => variant.SenceId == skinId && variant.Unlock <= cityLevel).MaxBy(variant => variant.Unlock);

    /// <summary>Items that activate a shield, shortest first.</summary>
    public static readonly int[] ShieldItems = [21113004, 21113005, 21113006];

    /// <summary>Shields that are paid for with energy, shortest first, with their duration in milliseconds and their price.</summary>
    public IEnumerable<(int Time, int Energy)> EnergyShields
    {
        get
        {
            const int pointsInCellRow = 10133011;
            int pointsInCell = (int)(Find<CConstConfig>(pointsInCellRow)?.Val ?? 0);
            return All<CEnergyGauge>().OrderBy(row => row.Shieldtime).Select(row => (row.Shieldtime, row.Energynum * pointsInCell));
        }
    }
}
