namespace cspb;

// Describes what a map entity is. The client adds whatever depends on the player or the clock, such as whether the player owns it.
public partial class EntityInfo
{
    const string LockKey = "lock";

    /// <summary>The client's own notes. <see cref="MergeLocalStates"/> transfers them from one record of an entity to the next.</summary>
    public Dictionary<string, object>? LocalStates { get; set; }

    /// <summary>Only set for altars.</summary>
    public ClientAltarInfo? ClientAltar { get; set; }

    /// <summary>Whether the player is choosing a line-up to send to it.</summary>
    public bool IsLocked
    {
        get => LocalStates?.GetValueOrDefault(LockKey) is true;
        set => (LocalStates ??= [])[LockKey] = value;
    }

    public OwnerType OwnerType => owner?.type ?? default;

    public TroopInfo? PlayerTroop => property?.troop;
    public MapCityInfo? PlayerCity => property?.mapCity;
    public NpcGatherInfo? NpcGather => property?.npcGather;
    public NpcTroopInfo? NpcTroop => property?.npcTroop;
    public RallyTroopInfo? RallyTroop => property?.rallyTroop;
    public RelayInfo? Relay => property?.relay;
    public TrainInfo? Train => property?.train;
    public RuinInfo? Ruin => property?.ruin;
    public SubwayInfo? Subway => property?.subway;
    public RewardBox? RewardBox => property?.rewardBox;
    public CentralCityInfo? CentralCity => property?.centralCity;
    public ThroneCityInfo? ThroneCity => property?.throneCity;
    public ThroneTowerInfo? ThroneTower => property?.throneTower;
    public FortInfo? FortressInfo => property?.fort;
    public FlagInfo? FlagInfo => property?.flag;
    public CoordsFav? CoordsFav => property?.coordsFav;
    public AltarInfo? Altar => property?.altar;

    /// <summary>Always the same wrapper, updated to the entity's current fortress or flag.</summary>
    public BuildingInfoWrap BuildingInfo
    {
        get
        {
            field ??= new BuildingInfoWrap();
            field.SetData(FortressInfo ?? (ITerritoryBuilding?)FlagInfo);
            return field;
        }
    }

    /// <summary>The activity of a player's troop or a rally's troop; otherwise null.</summary>
    public ITroopActivity? Activity => PlayerTroop ?? (ITroopActivity?)RallyTroop;

    public bool IsGathering => PlayerTroop?.IsGathering == true;
    public bool IsGuard => RallyTroop?.IsGuard == true;

    /// <summary>Only troops have one; null for all others.</summary>
    public BattleInfo? BattleInfo() => type switch
    {
        MapUnitPlayerTroop => PlayerTroop?.battleInfo,
        MapUnitNpcTroop => NpcTroop?.battleInfo,
        MapUnitRallyTroop => RallyTroop?.battleInfo,
        _ => null,
    };

    public bool IsInBattle() => BattleInfo()?.inBattle == true;

    public long TargetId() => BattleInfo()?.target ?? 0;

    public List<DisplaySoldier> GetDisplaySoldiers() => type switch
    {
        MapUnitPlayerTroop => PlayerTroop?.GetDisplaySoldiers(),
        MapUnitNpcTroop => NpcTroop?.GetDisplaySoldiers(),
        MapUnitRallyTroop => RallyTroop?.GetDisplaySoldiers(),
        _ => null,
    } ?? [];

    /// <summary>Adopts the notes of an earlier record of the same entity. If both have a value, the older one wins.</summary>
    public void MergeLocalStates(EntityInfo? older)
    {
        if (older?.LocalStates is not { } notes) return;

        LocalStates ??= notes;
        if (LocalStates == notes) return;

        foreach (var (key, value) in notes) LocalStates[key] = value;
    }
}

public partial class PropertyUnion
{
    /// <summary>Only set for entities that the client creates for the player's favourite places.</summary>
    public CoordsFav? coordsFav { get; set; }
}
