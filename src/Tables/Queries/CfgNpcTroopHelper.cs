namespace Cfg.Helper;

public static class CfgNpcTroopHelper
{
    public static CNpcTroopClass? GetNpcTroopClassCfg(int classIndex) => CH<CNpcTroopClass>.RawList().Find(row => row.Class == classIndex);

    public static CNpcTroop? FindNpcTroopByCategoryAndLevel(int category, int level) =>
        CH<CNpcTroop>.RawList().Find(row => row.ClassId == category && row.Lvl == level);
}

public static class CfgSearchHelper
{
    /// <summary>The first search that lists the troop; 0 when none does.</summary>
    public static int FindSearchIDByNpcTroopID(int npcTroopID) =>
        CH<CSearch>.RawList().Find(row => row.NpcId.Contains(npcTroopID))?.Id ?? 0;
}
