using Game.Config;

namespace Cfg.H;

// What the dragon learns, which client and server must answer alike.
public sealed partial class TableSet
{
    const int PlainestDragonTech = 1;

    /// <param name="quality">From 1, the plainest technology.</param>
    public CR8NewDragon? DragonTech(int quality, int level) =>
        All<CR8NewDragon>().FirstOrDefault(row => row.Quality == quality && row.Level == level);

    /// <summary>The level of the plainer technology before it for which a level of this one waits; 0 for none.</summary>
    public static int PlainerLevelFor(int quality, int level) =>
        quality == PlainestDragonTech ? 0 : MetaConfig.UpgradeRestrictions[quality - PlainestDragonTech - 1] * level;
}
