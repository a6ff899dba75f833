using Cfg;
using Cfg.G;
using Cfg.H;

namespace cspb;

/// <summary>The owner of the troop gathering on a resource tile, relative to the player.</summary>
public enum OccupyState { None, Self, Enemy, Ally }

public partial class NpcGatherInfo
{
    public int Level => CH<CR8Gather>.I(npcGatherID)?.Level ?? 0;
    public string? ModelPath => Models.PathOf(CH<CR8Gather>.I(npcGatherID)?.Model);
}

public partial class NpcTroopInfo
{
    /// <summary>Can only be attacked by a rally, regardless of its type.</summary>
    const int RallyTroopId = NpcTroopClass.RuinMonster;

    public NpcType Type => CH<CR8NpcTroopClass>.I(npcTroopID)?.Type ?? NpcType.Classic;

    /// <summary>Whether it is the guard of a nest or a summoned monster.</summary>
    public bool IsGuardOrSummoned => Type is NpcType.DragonBossGuard or NpcType.SummonBoss;

    public bool IsRallyNpc => npcTroopID == RallyTroopId || Type is NpcType.Elite or NpcType.SummonBoss;

    /// <summary>Ignores soldiers without hit points.</summary>
    public int Power => soldiers.Aggregate(0, (sum, group) => sum + PowerOf(group));

    public List<DisplaySoldier> GetDisplaySoldiers() => SoldierHelper.GetDisplaySoldiers(soldiers, evoInfo: null, MapUnitNpcTroop);

    /// <summary>
    /// The troop's level. For a dynamic troop, it increases with the merge level of the player's castle. The local server has none.
    /// </summary>
    public int LevelFor(int trainLevel)
    {
        if (!dynamic) return level;

        int minLevel = IsRallyNpc ? 10 : 1;
        return Math.Max(level + trainLevel, minLevel);
    }

    static int PowerOf(TroopSoldier group) => group.Row is { Hp: not 0 } row ? row.Power * group.curNum : 0;
}

// Working values of the gathering display. Never sent.
public partial class GatherInfoAck
{
    /// <summary>Amount left at the resource tile.</summary>
    public double Gather { get; set; }

    /// <summary>Amount gathered so far.</summary>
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

    /// <summary>Number of whole seconds from the time of the detail to the last update.</summary>
    public long UpdateCount { get; set; }
}
