namespace Game.Data;

/// <summary>The city's defence: its walls, the heroes at its gates, and the bonds between heroes.</summary>
public sealed partial class CityDefenseGameData : SessionIns<CityDefenseGameData>
{
    /// <summary>How many weaker heroes at a gate are worth a hint.</summary>
    const int ManyWeaker = 3;

    /// <summary>The gates' unlock keys in their order.</summary>
    static readonly string[] doorOpenLimitKeyArr =
    [
        "Unlock_City_Wall_Appoint_North", "Unlock_City_Wall_Appoint_South", "Unlock_City_Wall_Appoint_West",
        "Unlock_City_Wall_Appoint_East",
    ];

    /// <summary>The four gates. In each place stands a hero's id, or 0.</summary>
    public List<WallDoorInfo> DoorInfo { get; private set; } = [];

    /// <summary>The bonds of which at least one hero has joined.</summary>
    public List<WallBondageInfo> BondageInfo { get; private set; } = [];

    public List<long> DefenceBattleHeroIds { get; private set; } = [];

    static HeroGameData Heroes => HeroGameData.I;

    /// <summary>Who stands at no gate, the best first.</summary>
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
        ListenToWalls();
        MessageMgr.RegisterMsg<CityDefenceBattleNtf>(this, notice => DefenceBattleHeroIds = notice.IDs);
        MessageMgr.RegisterMsg<PvpBeAttackPensionNtf>(this, OnFirstLoss);
        MessageMgr.RegisterMsg<WallAppointSlotDataNtf>(this, notice => SetDoors(ErrCodeSuccess, notice.door));
        MessageMgr.RegisterMsg<WallAppointHeroAck>(this, answer => SetDoors(answer.err, answer.door));
        MessageMgr.RegisterMsg<WallRemoveHeroAck>(this, answer => SetDoors(answer.err, answer.door));
        MessageMgr.RegisterMsg<WallBondageDataNtf>(this, OnBonds);
        MessageMgr.RegisterMsg<WallBondageActiveAck>(this, OnSealed);
        MessageMgr.RegisterMsg<WallBondageHeroAddNtf>(this, OnHeroOfBond);
    }

    public static string KeyOfDoor(int door) => doorOpenLimitKeyArr[door];

    public static bool IsDoorOpen(int door) => MenuOepnUtils.CheckFuncOpenState(KeyOfDoor(door));

    public bool IsActive(CHerobondage bond) => Find(bond.Id)?.actived == true;

    public bool IsActivatable(CHerobondage bond) =>
        Find(bond.Id) is { actived: false } held && bond.Bondage.TrueForAll(held.heroCfgIDs.Contains);

    /// <summary>Whether the hero has ever joined the bond.</summary>
    public bool HasMet(CHerobondage bond, int heroCfgId) =>
        Find(bond.Id) is { } held && (held.actived || held.heroCfgIDs.Contains(heroCfgId));

    /// <summary>Whether a gate has room for a free hero, or several heroes who are worse than the best free one.</summary>
    public bool CheckDefendGateAppointRedPoint() =>
        FreeHeroes.FirstOrDefault() is { } best && Enumerable.Range(0, DoorInfo.Count).Any(door => WantsHero(door, best));

    public bool WantsHero(int door, HeroData best)
    {
        if (!IsDoorOpen(door)) return false;

        bool hasRoom = DoorInfo[door].heroIds.Exists(id => id < 1);
        return hasRoom || WeakerThan(best, door).Count >= ManyWeaker;
    }

    /// <summary>The heroes at a gate with fewer stars; nobody while they are too few for a hint.</summary>
    public List<long> ToReplace(int door, HeroData best)
    {
        var weaker = WeakerThan(best, door);
        return weaker.Count >= ManyWeaker ? weaker : [];
    }

    public bool CheckDefendGateFettersRedPoint() => CH<CHerobondage>.RawList().Exists(IsActivatable);

    List<long> WeakerThan(HeroData best, int door) =>
        DoorInfo[door].heroIds.FindAll(id => Heroes.GetHeroById(id) is { } hero && hero.StarLv < best.StarLv);

    WallBondageInfo? Find(int bondId) => BondageInfo.Find(bond => bond.bondageId == bondId);

    void SetDoors(ErrCode err, List<WallDoorInfo> doors)
    {
        if (err != ErrCodeSuccess) return;

        if (doors.Count > 0) DoorInfo = doors;
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    void OnBonds(WallBondageDataNtf notice)
    {
        BondageInfo = notice.infoList;
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    void OnSealed(WallBondageActiveAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        Find(answer.bondageId)?.actived = true;
        EventMgr.FireEvent(TEventType.OnUIDefendGateActiveFetters, answer.bondageId);
        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    void OnHeroOfBond(WallBondageHeroAddNtf notice)
    {
        foreach (int id in notice.bondageIds)
        {
            if (Find(id) == null) BondageInfo.Add(new WallBondageInfo { bondageId = id });
            Find(id)!.heroCfgIDs.Add(notice.heroCfgID);
        }

        EventMgr.FireEvent(TEventType.OnUIRefreshDefendGateRedIcon);
    }

    /// <summary>Shows the consolation for the first defence that was lost.</summary>
    static void OnFirstLoss(PvpBeAttackPensionNtf notice) => PopupManager.I.ShowDialog<UIMsgRewardBox>(new UIMsgRewardBoxData
    {
        tittle = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_title"),
        content = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_content"),
        rewards = notice.assets,
    });
}
