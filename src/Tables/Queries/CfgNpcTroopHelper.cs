/*
 * Scans the client's shared row lists from the start, so the first match in list order wins and no
 * match gives null.
 */
namespace Cfg.Helper;

/// <summary>Finds rows of troops on the map.</summary>
public static class CfgNpcTroopHelper
{
    public static CNpcTroopClass? GetNpcTroopClassCfg(int classIndex) => CH<CNpcTroopClass>.RawList().Find(row => row.Class == classIndex);

    public static CNpcTroop? FindNpcTroopByCategoryAndLevel(int category, int level) =>
        CH<CNpcTroop>.RawList().Find(row => row.ClassId == category && row.Lvl == level);
}
