namespace cspb;

/// <summary>The activities that a player's troop and a rally's troop have in common.</summary>
public interface ITroopActivity
{
    BattleInfo? battleInfo { get; }
    GatherInfo? gather { get; }
    DefendInfo? defend { get; }
}

public static class TroopActivity
{
    extension(ITroopActivity troop)
    {
        public bool IsGathering => troop.gather is { gatherID: not 0 };
        public bool IsInBattle => troop.battleInfo is { inBattle: true };
        public long BattleTarget => troop.battleInfo?.target ?? 0;

        /// <summary>Whether the troop camps on open ground.</summary>
        public bool IsStationed => troop.defend is { typ: MapUnitStub };

        /// <summary>Whether the troop defends something.</summary>
        public bool IsDefended => troop.DefendEntityType != MapUnitStub;

        public MapUnitType DefendEntityType => troop.defend?.typ ?? MapUnitStub;
        public bool IsGuard => troop.DefendEntityType == MapUnitPlayerCity;
        public bool IsDefendConvoy => troop.DefendEntityType == MapUnitUraniumConvoy;
        public bool IsDefendCentralCity => troop.DefendEntityType == MapUnitCentralCity;
        public bool IsDefendThroneCity => troop.DefendEntityType == MapUnitThroneCity;

        /// <summary>Whether the troop is inside a city or another building, and therefore invisible.</summary>
        public bool IsInside => troop.IsGuard || troop.IsDefendCentralCity || troop.IsDefendThroneCity || troop.IsDefendFortressFlag;

        public bool IsDefendFortressFlag => troop.DefendEntityType is MapUnitFort or MapUnitFlag;
    }
}

public partial class TroopInfo : ITroopActivity
{
    public List<TroopSoldier> Soldiers => soldiers;
    public int SoldierCount => soldiers.Sum(group => group.curNum);
    public bool IsDead => SoldierCount == 0;
    public int Power => soldiers.Aggregate(0, (sum, group) => sum + group.RequiredRow.Power * group.curNum);
    public int Capacity => soldiers.Aggregate(0, (sum, group) => sum + group.RequiredRow.Load * group.curNum);
    public int Speed => GetTroopSpeed();
    public float TotalLoad => (float)Math.Ceiling(loads.Sum(load => (double)load.val));

    /// <summary>Also true if the troop isn't gathering.</summary>
    public bool IsOverMaxLoad => TotalLoad >= (gather?.maxLoad ?? 0);

    /// <summary>The speed of the slowest soldiers; int.MaxValue if there are none.</summary>
    public int GetTroopSpeed() => soldiers.Select(group => group.RequiredRow.Speed).DefaultIfEmpty(int.MaxValue).Min();

    public List<TroopHero> TroopHeroList() => heros;

    public List<DisplaySoldier> GetDisplaySoldiers() => SoldierHelper.GetDisplaySoldiers(soldiers, evoInfo: null, MapUnitPlayerTroop);

    /// <summary>The id of the best soldier in the largest category; 0 if there are no soldiers left.</summary>
    public int FindMaxCountSoldier() =>
        SoldierHelper.GroupSoldierByType(soldiers).Values.Where(group => group.curNum > 0).MaxBy(group => group.curNum)?.CfgID ?? 0;
}

// Its troops are separate entities, starting with the leader's.
public partial class RallyTroopInfo : ITroopActivity
{
    public List<EntityInfo> PlayerTroops => troops;
    public int SoldierCount => troops.Sum(troop => troop.PlayerTroop!.SoldierCount);

    public EntityInfo? GetPlayerTroop(long id) => troops.Find(troop => troop.ID == id);

    public List<EntityInfo> GetPlayerTroopsBySoldier(int soldierId) =>
        troops.FindAll(troop => troop.PlayerTroop!.soldiers.Exists(group => group.CfgID == soldierId));

    /// <summary>Whether the leader's troop has an owner other than the given one.</summary>
    public bool IsOtherAssistance(long entityId) => troops is [{ owner: { } leader }, ..] && leader.ID != entityId;

    /// <summary>The leader's first hero; 0 if there is none.</summary>
    public int GetRallyTroopHeroCfgId() => troops is [{ PlayerTroop.heros: [var hero, ..] }, ..] ? hero.cfgID : 0;

    /// <summary>The id of the leader's troop entity, not of the player; 0 if there is none.</summary>
    public long GetRallyTroopLeaderId() => troops is [{ PlayerTroop: not null } leader, ..] ? leader.ID : 0;

    public List<DisplaySoldier> GetDisplaySoldiers() =>
        SoldierHelper.GetDisplaySoldiers([.. troops.SelectMany(troop => troop.PlayerTroop!.soldiers)], evoInfo: null, MapUnitRallyTroop);
}

public partial class NewTroopReq
{
    /// <summary>Uses the caller's dictionary without copying it.</summary>
    public void SetSoldiers(Dictionary<int, int> counts) => soldiers = counts;

    /// <summary>Uses the caller's list without copying it.</summary>
    public void SetHeroIds(List<int> heroIds) => HeroIDs = heroIds;
}

// The first troop is the leader's.
public partial class Rally
{
    public RallyTroopDetail? Leader => troops.FirstOrDefault();
    public long LeaderId => Leader?.ownerID ?? 0;
    public string? LeaderName => Leader?.name;
    public int LeaderAvatarCfgId => Leader?.avatarCfgID ?? 0;
    public long BeginTime => rallyBeginTS;

    /// <summary>When the current state ends.</summary>
    public long EndTime => rallyStateEndTS;

    public Vector3 RallyPosition => rallyCoord.WorldPosition;
    public int SoldierCount => troops.Sum(troop => troop.SoldierCount);
    public bool IsSoldierMaxReached => SoldierCount >= rallyMaxNum;
    public bool IsCurrentStateCanKickOrQuitRally => rallyState is not (RallyStateMarching or RallyStateBattling);
    public bool IsCurrentStateCanJoinRally => rallyState != RallyStateWaiting;
}

public partial class RallyTroopDetail
{
    public int SoldierCount => soldiers.Values.Sum();
}
