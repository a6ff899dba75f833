namespace Game.Data;

/// <summary>The city's defence: its walls, the heroes at its gates, and the bonds between heroes.</summary>
public sealed partial class CityDefenseGameData : SessionIns<CityDefenseGameData>
{
    /// <summary>A hint is shown if at least this many heroes at a gate are weaker than a free one.</summary>
    const int MinWeakerForHint = 3;

    static readonly IReadOnlyList<string> doorOpenLimitKeyArr = CCityAppoint.UnlockKeys;

    /// <summary>The gates, with the ids of their heroes. 0 is an empty place.</summary>
    public List<WallDoorInfo> DoorInfo { get; private set; } = [];

    public List<long> DefenceBattleHeroIds { get; private set; } = [];

    /// <summary>How many heroes a gate needs for each of its bonuses.</summary>
    public static IReadOnlyList<int> HeroesNeeded => MetaConfig.City_Wall_Appoint_Hero_Need;

    static HeroGameData Heroes => HeroGameData.I;

    /// <summary>Heroes who aren't at any gate, the best first. Symbionts are left out, since they can't guard one.</summary>
    public IEnumerable<HeroData> FreeHeroes
    {
        get
        {
            var placed = DoorInfo.SelectMany(door => door.heroIds).ToHashSet();
            return Heroes.GetHaveHeroList()
                .Where(hero => !placed.Contains(hero.HeroId) && !hero.IsSymbiont)
                .OrderByDescending(hero => (hero.StarLv, hero.Level, hero.HeroCfg?.SoldiersType, hero.Power));
        }
    }

    public void Init()
    {
        SubscribeToWalls();
        MessageMgr.RegisterMsg<CityDefenceBattleNtf>(this, notice => DefenceBattleHeroIds = notice.IDs);
        MessageMgr.RegisterMsg<PvpBeAttackPensionNtf>(this, OnFirstLoss);
        MessageMgr.RegisterMsg<WallAppointSlotDataNtf>(this, notice => SetDoors(ErrCodeSuccess, notice.door));
        MessageMgr.RegisterMsg<WallAppointHeroAck>(this, answer => SetDoors(answer.err, answer.door));
        MessageMgr.RegisterMsg<WallRemoveHeroAck>(this, answer => SetDoors(answer.err, answer.door));
        SubscribeToBonds();
    }

    public static string KeyOfDoor(int door) => doorOpenLimitKeyArr[door];

    public static bool IsDoorOpen(int door) => MenuOepnUtils.CheckFuncOpenState(KeyOfDoor(door));

    /// <summary>The row with a gate's bonuses for that number of stars.</summary>
    public static CCityAppoint? GateRow(int door, int stars) => CH<CCityAppoint>.I(CCityAppoint.IdOf(door, stars));

    public List<HeroData> HeroesAtGate(int door) => [.. DoorInfo[door].heroIds.Select(Heroes.GetHeroById).OfType<HeroData>()];

    /// <summary>The number of stars that count at a gate (0 if there are too few heroes), and the number of its active bonuses.</summary>
    public (int Stars, int Lines) BonusAtGate(int door)
    {
        var heroes = HeroesAtGate(door);
        int stars = heroes.Count < HeroesNeeded[0] ? 0 : heroes.Min(hero => hero.StarLv);
        int lines = HeroesNeeded.Count(needed => heroes.Count >= needed);
        return (stars, lines);
    }

    /// <summary>Whether an open gate has room for a free hero, or several heroes who are worse than the best free one.</summary>
    public bool CheckDefendGateAppointRedPoint() =>
        FreeHeroes.FirstOrDefault() is { } best && Enumerable.Range(0, DoorInfo.Count).Any(door => ShouldSuggestHero(door, best));

    public bool ShouldSuggestHero(int door, HeroData best)
    {
        if (!IsDoorOpen(door)) return false;

        bool hasRoom = DoorInfo[door].heroIds.Exists(id => id < 1);
        return hasRoom || GetWeakerHeroes(door, best) is not [];
    }

    /// <summary>Heroes at a gate who have fewer stars than the given hero. Empty if there are too few for a hint.</summary>
    public List<long> GetWeakerHeroes(int door, HeroData best)
    {
        var weaker = DoorInfo[door].heroIds.FindAll(id => Heroes.GetHeroById(id) is { } hero && hero.StarLv < best.StarLv);
        return weaker.Count >= MinWeakerForHint ? weaker : [];
    }

    void SetDoors(ErrCode err, List<WallDoorInfo> doors)
    {
        if (err != ErrCodeSuccess) return;

        if (doors.Count > 0) DoorInfo = doors;
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    /// <summary>Shows the compensation for the player's first lost defence.</summary>
    static void OnFirstLoss(PvpBeAttackPensionNtf notice) => PopupManager.I.ShowDialog<UIMsgRewardBox>(new UIMsgRewardBoxData
    {
        tittle = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_title"),
        content = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_content"),
        rewards = notice.assets,
    });
}
