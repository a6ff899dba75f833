using Game.Config;

namespace Cfg.H;

// Technologies of the dragon. Client and server must get the same results.
public sealed partial class TableSet
{
    const int LowestDragonTech = 1;

    /// <param name="quality">Starts at 1, the lowest technology.</param>
    public CR8NewDragon? DragonTech(int quality, int level) =>
        All<CR8NewDragon>().FirstOrDefault(row => row.Quality == quality && row.Level == level);

    /// <summary>Returns the level that the next lower technology must have before this one can reach the given level; 0 for none.</summary>
    public static int RequiredLowerTechLevel(int quality, int level) =>
        quality == LowestDragonTech ? 0 : MetaConfig.UpgradeRestrictions[quality - LowestDragonTech - 1] * level;
}
