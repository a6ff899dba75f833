using Cfg.G;

namespace Cfg.H;

// How cities look, and what shields them.
public sealed partial class TableSet
{
    /// <summary>What a city of that skin looks like from its level on; null while it is still as the skin itself says.</summary>
    public CR8NormalSkin? CityVariant(int skinId, int cityLevel) =>
        All<CR8NormalSkin>().Where(variant => variant.SenceId == skinId && variant.Unlock <= cityLevel).MaxBy(variant => variant.Unlock);

    /// <summary>The items that put up a shield, the shortest first.</summary>
    public static readonly int[] ShieldItems = [21113004, 21113005, 21113006];

    /// <summary>The shields that energy pays for: how many milliseconds each lasts, the shortest first, and its price.</summary>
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
