namespace Game.Data;

public enum HeroSortType { QUALITY = 1, LEVEL, POWER }

/// <summary>The heroes that the player owns. Lookups return the records themselves, which the server's messages update.</summary>
public sealed partial class HeroGameData : SessionIns<HeroGameData>
{
    /// <summary>In seconds.</summary>
    const float PowerRequestInterval = 2;

    const string EquipmentClass = "item_equip";

    /// <summary>In order of arrival.</summary>
    readonly OrderedDictionary<long, HeroData> heroes = [];

    float nextPowerRequest = -1;

    public int CurHeroBagCapacity { get; set; }
    public int HeroCellBuyTimes { get; set; }
    public int CurHeroCount => heroes.Count;

    /// <summary>Whether to suggest a new level or better equipment for one of the heroes, or a visit to the altar.</summary>
    public bool AnyCanImprove => CheckShowAltarRedPoint() || heroes.Values.Any(CanImprove);

    /// <summary>Called once for each login.</summary>
    public void Init()
    {
        InitNetMessage();
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    /// <summary>Updates known heroes in place, since windows may hold references to them.</summary>
    public void InitHeroGameData(IEnumerable<cspb.HeroData> heroDatas, int capacity, int buyCellTimes)
    {
        CurHeroBagCapacity = capacity;
        HeroCellBuyTimes = buyCellTimes;

        var removedIds = heroes.Keys.Except(heroDatas.Select(hero => hero.heroId)).ToArray();
        foreach (long id in removedIds) RemoveHero(id);
        UpdateHeroGameData(heroDatas);
    }

    public void UpdateHeroGameData(IEnumerable<cspb.HeroData> records)
    {
        foreach (var record in records) UpdateHero(record, sendPowerEvent: false);
    }

    /// <summary>Updates the hero in place, or adds them. Ignores records without a row id.</summary>
    public void UpdateHero(cspb.HeroData? hero, bool sendPowerEvent)
    {
        if (hero is null or { cfgId: 0 }) return;

        Unknown.RowOrReport<CR8Hero>(hero.cfgId);
        if (GetHeroById(hero.heroId) is { } existing)
            existing.UpdateHeroData(hero, sendPowerEvent);
        else
            heroes.Add(hero.heroId, new HeroData(hero));
    }

    public void RemoveHero(long heroId) => heroes.Remove(heroId);

    public HeroData? GetHeroById(long heroId) => heroes.GetValueOrDefault(heroId);

    /// <summary>The player's hero, or a preview at level 1 if the player doesn't own them.</summary>
    public HeroData GetHeroByCfgId(int heroCfgID) =>
        heroes.Values.FirstOrDefault(hero => hero.ModelId == heroCfgID) ?? GenVirtualHeroData(heroCfgID, 1);

    /// <summary>The player's latest hero of that type, or a preview at level 1 if there is none.</summary>
    public HeroData GetLatestHero(int heroCfgId) =>
        heroes.Values.LastOrDefault(hero => hero.ModelId == heroCfgId) ?? GenVirtualHeroData(heroCfgId, 1);

    public HeroData GenVirtualHeroData(int heroCfgId, int lv) => new(new cspb.HeroData { cfgId = heroCfgId, level = lv });

    /// <summary>
    /// The best hero of a type by level, star and experience. If several are equal, the earliest is returned, starting with
    /// <paramref name="maxHero"/>.
    /// </summary>
    public HeroData? GetMaxHeroByModelID(int modelID, HeroData? maxHero) =>
        heroes.Values.Where(hero => hero.ModelId == modelID).Prepend(maxHero).MaxBy(hero => (hero?.Level, hero?.Star, hero?.Exp));

    /// <summary>The strongest of the player's heroes who are the same person, regardless of their stars.</summary>
    public HeroData? FindSamePerson(CR8Hero person) =>
        heroes.Values.Where(hero => hero.HeroCfg?.MutexId == person.MutexId).MaxBy(hero => hero.Power);

    /// <summary>How many of the player's heroes are the same person.</summary>
    public int CountSamePerson(CR8Hero person) => heroes.Values.Count(hero => hero.HeroCfg?.MutexId == person.MutexId);

    /// <summary>Previews of all visible heroes that the player doesn't own with any number of stars.</summary>
    public List<HeroData> GetDidNotHaveHero()
    {
        var owned = heroes.Values.Select(hero => hero.HeroCfg?.MutexId).ToHashSet();
        return [.. CH<CR8Hero>.RawList().Where(row => row.Show != 0 && !owned.Contains(row.MutexId))
            .Select(row => GenVirtualHeroData(row.Id, 1))];
    }

    public List<HeroData> GetPlayerInfoHeroData() => [.. heroes.Values, .. GetDidNotHaveHero()];

    public CR8Skill? GetHeroSkillCfg(int skillId) => CH<CR8Skill>.I(skillId);

    public void UpdateHeroSkillTime(long heroId, int skillId, long time) => GetHeroById(heroId)?.UpdateSkillTime(skillId, time);

    /// <summary>The live list, in order of arrival.</summary>
    public IReadOnlyList<HeroData> GetHaveHeroList() => heroes.Values;

    /// <summary>A new list, the best first. <see cref="HeroSortType.LEVEL"/> keeps the order of arrival.</summary>
    public List<HeroData> GetAllHeroDataList(HeroSortType type) => type switch
    {
        HeroSortType.POWER => [.. heroes.Values.OrderByDescending(hero => (hero.Power, hero.StarLv, hero.Level))],
        HeroSortType.QUALITY => [.. heroes.Values.OrderByDescending(hero => (hero.Level, hero.StarLv, hero.Quality, hero.Power))],
        _ => [.. heroes.Values],
    };

    public List<HeroData> GetAllHeroDataList(int type) => GetAllHeroDataList((HeroSortType)type);

    /// <summary>The heroes who meet a condition.</summary>
    public List<CHeroSlect> GetAllHeroDataListByType(TchLappingParamItem param, int condIndex)
    {
        var fitting = heroes.Values.Where(hero => hero.StarLv >= param.star && Fits(hero));
        return [.. fitting.Select(hero => new CHeroSlect { mHeroData = hero, mParams = condIndex })];

        bool Fits(HeroData hero) => param.type switch
        {
            HeroCondition.Named => param.solders.ContainsKey(hero.ModelId),
            HeroCondition.OfKind => param.soldierType == 0 || hero.HeroCfg?.SoldiersType == param.soldierType,
            _ => false,
        };
    }

    /// <summary>The pieces in the bag that fit a part.</summary>
    public List<ItemData> GetCanWearEquipListByPartId(int partId) =>
        PlayerAssetsMgr.I.GetItemListByClass(EquipmentClass)
            .FindAll(item => item.Count > 0 && CH<CR8HeroEquip>.I(item.ConfigID)?.Part == partId);

    public int GetHeroBagLeftSlot() => Math.Max(0, CurHeroBagCapacity - CurHeroCount);

    /// <summary>
    /// Requests the sources of the heroes' power, at most every two seconds unless <paramref name="req"/> forces it. Unused: the local
    /// server doesn't answer this request.
    /// </summary>
    public void GetPower(bool req)
    {
        if (!req && nextPowerRequest >= Clock.Time) return;

        nextPowerRequest = Clock.Time + PowerRequestInterval;
        MessageMgr.Send(new ShowPowerReq());
    }

    /// <summary>The heroes whose row is that of a line-up's leader.</summary>
    public List<HeroData> GetInBattleHeros() => [.. heroes.Values.Where(IsLeader)];

    public List<HeroData> GetOutBattleHeros(int type = 0) => [.. heroes.Values.Where(hero => !IsLeader(hero))];

    /// <summary>The same as <see cref="GetInBattleHeros"/>, since line-up 0 is never found.</summary>
    public List<HeroData> GetInBattleHeroOrder()
    {
        var leaders = GetInBattleHeros();
        var first = LineUpGameData.I.GetLineUpDataById(0)?.heroes.FirstOrDefault();
        if (leaders is [_, var second, ..] && second.HeroId == first?.heroID) leaders.Reverse(0, 2);
        return leaders;
    }

    public int GetLevelByBattleHeros(int heroid) => GetInBattleHeros().Find(hero => hero.ModelId == heroid)?.Level ?? 0;

    public HeroData GetMaxHeroByModelID(HeroData model) => model;
    public bool GetLockedByModelID(HeroData model) => false;
    public int GetBumByModelID(HeroData model) => 1;
    public int GetOtherHero() => 0;
    public Prop? GetHeroSkillProp(long heroId, int propId) => null;
    public float GetHeroMarchSpeedUp(long heroId, int buffId) => 0;

    /// <summary>Requests the heroes and the state of the altar. Called at the start of a session and after each reconnect.</summary>
    static void Ask()
    {
        MessageMgr.Send(new GetHeroListReq());
        MessageMgr.Send(new HeroSkillPropReq());
        MessageMgr.Send(new HeroAltarInfoReq());
    }

    static bool CanImprove(HeroData hero) => hero.CheckShowGreenLvUpArrow() || (hero.IsFighting && hero.HasBetterEquipment);

    static bool IsLeader(HeroData hero) => LineUpGameData.I.BattleHero.ContainsValue(hero.ModelId);
}
