using Game.Config;

namespace Cfg.H;

// Leaders, flags and technologies of alliances.
public sealed partial class TableSet
{
    /// <summary>How long an alliance's leader must have been away before another member can replace him.</summary>
    /// <param name="castle">The level of the leader's castle.</param>
    /// <param name="ofRank">What the table says for the other member's rank. It counts only for leaders with a very large castle.</param>
    public long SecondsToReplaceLeader(long castle, int ofRank)
    {
        if (castle > MetaConfig.Fast_Impeach_Level) return ofRank;

        float hours = MetaConfig.Fast_Impeach_Time_Para * castle + MetaConfig.Fast_Impeach_Time_Basic;
        return (long)MathF.Ceiling(hours) * 3600;
    }

    /// <summary>The flag that an alliance with that many standing flags builds next; null when it has them all.</summary>
    public CUnionTerritory? NextFlag(int standingFlags) =>
        All<CUnionTerritory>().FirstOrDefault(row => row.TerritoryType == UnionTerritoryType.Flag && row.Max > standingFlags);

    /// <summary>The row of an alliance's technology at a level.</summary>
    public static int AllianceTechId(int group, int level) => int.Parse($"{group}{level:00}");
}
