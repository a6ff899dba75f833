using Cfg;
using Cfg.G;
using Cfg.H;

namespace cspb;

/// <summary>Who gathers on a resource tile.</summary>
public enum OccupyState { None, Self, Enemy, Ally }

public partial class NpcGatherInfo
{
    public int Level => CH<CR8Gather>.I(npcGatherID)?.Level ?? 0;
    public string? ModelPath => Models.PathOf(CH<CR8Gather>.I(npcGatherID)?.Model);
}

public partial class NpcTroopInfo
{
    /// <summary>The one troop of the ordinary type that is fought by rallies.</summary>
    const int RallyTroopId = NpcTroopClass.RuinMonster;

    public NpcType Type => CH<CR8NpcTroopClass>.I(npcTroopID)?.Type ?? NpcType.Classic;

    /// <summary>A nest's guard, or a monster that somebody has called. To fight them costs no stamina, and brings no chests.</summary>
    public bool IsGuardOrSummoned => Type is NpcType.DragonBossGuard or NpcType.SummonBoss;

    public bool IsRallyNpc => npcTroopID == RallyTroopId || Type is NpcType.Elite or NpcType.SummonBoss;

    /// <summary>Soldiers without hit points don't count.</summary>
    public int Power => soldiers.Aggregate(0, (sum, group) => sum + PowerOf(group));

    public List<DisplaySoldier> GetDisplaySoldiers() => SoldierHelper.GetDisplaySoldiers(soldiers, evoInfo: null, MapUnitNpcTroop);

    /// <summary>The level of a dynamic troop grows with the player's.</summary>
    public int LevelFor(int trainLevel)
    {
        if (!dynamic) return level;

        int least = IsRallyNpc ? 10 : 1;
        return Math.Max(level + trainLevel, least);
    }

    static int PowerOf(TroopSoldier group) => group.Row is { Hp: not 0 } row ? row.Power * group.curNum : 0;
}

// The gathering display's working values. It sets them up from the detail and counts them on each second; they never travel.
public partial class GatherInfoAck
{
    /// <summary>What is left at the place.</summary>
    public double Gather { get; set; }

    /// <summary>What this gathering has brought.</summary>
    public double Current { get; set; }

    public double UseLoad { get; set; }
    public double CanUseLoad { get; set; }
    public double MaxUseLoad { get; set; }

    /// <summary>Per second.</summary>
    public double Speed { get; set; }

    public bool IsInBattle { get; set; }
    public double OriginalGather { get; set; }
    public double OriginalCurrent { get; set; }
    public double OriginalUseLoad { get; set; }

    /// <summary>Whole seconds counted since the detail's time.</summary>
    public long UpdateCount { get; set; }
}
