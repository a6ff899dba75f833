using Game.Config;

namespace Cfg.H;

// Leaders, flags and technologies of alliances.
public sealed partial class TableSet
{
    /// <summary>Returns how long an alliance's leader must have been inactive before another member can replace them.</summary>
    /// <param name="castle">Level of the leader's castle.</param>
    /// <param name="ofRank">Time in the table for the other member's rank. Only used if the leader's castle has a very high level.</param>
    public long SecondsToReplaceLeader(long castle, int ofRank)
    {
        if (castle > MetaConfig.Fast_Impeach_Level) return ofRank;

        float hours = MetaConfig.Fast_Impeach_Time_Para * castle + MetaConfig.Fast_Impeach_Time_Basic;
        return (long)MathF.Ceiling(hours) * 3600;
    }

    /// <summary>Returns the row of an alliance's next flag; null if it already has all of them.</summary>
    public CUnionTerritory? NextFlag(int standingFlags) =>
        All<CUnionTerritory>().FirstOrDefault(row => row.TerritoryType == UnionTerritoryType.Flag && row.Max > standingFlags);

    /// <summary>Returns the row id of an alliance technology at the given level.</summary>
    public static int AllianceTechId(int group, int level) => int.Parse($"{group}{level:00}");
}
