using Cfg.G;
using Cfg.H;

namespace cspb;

public partial class TroopSoldier
{
    /// <summary>If the id is for a level beyond the table, the id for the highest level is stored.</summary>
    public int CfgID
    {
        get => cfgID;
        set => cfgID = value == cfgID ? value : SoldierHelper.GetCR8Soldier(value)?.Id ?? value;
    }

    public int CurNum { get => curNum; set => curNum = value; }
    public int MaxNum { get => maxNum; set => maxNum = value; }
    public int Level => RequiredRow.Lvl;
    public int Priority => SoldierHelper.PriorityOf(RequiredRow);
    public int Hp => RequiredRow.GetCountByHp(curNum);

    internal CSoldier? Row => CH<CSoldier>.I(cfgID);
    internal CSoldier RequiredRow => TableSet.Current.Get<CSoldier>(cfgID);

    public CR8Soldier? getData() => SoldierHelper.GetCR8Soldier(cfgID);

    public TroopSoldier Copy() => new() { maxNum = maxNum, curNum = curNum, CfgID = cfgID };
}
