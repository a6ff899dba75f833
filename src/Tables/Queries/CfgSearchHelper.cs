namespace Cfg.Helper;

public static class CfgSearchHelper
{
    /// <summary>The first search that lists the troop; 0 when none does.</summary>
    public static int FindSearchIDByNpcTroopID(int npcTroopID) =>
        CH<CSearch>.RawList().Find(row => row.NpcId.Contains(npcTroopID))?.Id ?? 0;
}
