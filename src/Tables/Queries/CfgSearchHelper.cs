namespace Cfg.Helper;

public static class CfgSearchHelper
{
    /// <summary>Returns the id of the first search that includes the troop; 0 if there is none.</summary>
    public static int FindSearchIDByNpcTroopID(int npcTroopID) =>
        CH<CSearch>.RawList().Find(row => row.NpcId.Contains(npcTroopID))?.Id ?? 0;
}
