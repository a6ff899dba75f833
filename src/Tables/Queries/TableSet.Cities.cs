using Cfg.G;

namespace Cfg.H;

// The world map's rules.
public sealed partial class TableSet
{
    /// <summary>What a city of that skin looks like from its level on; null while it is still as the skin itself says.</summary>
    public CR8NormalSkin? CityVariant(int skinId, int cityLevel) =>
        All<CR8NormalSkin>().Where(variant => variant.SenceId == skinId && variant.Unlock <= cityLevel).MaxBy(variant => variant.Unlock);
}
