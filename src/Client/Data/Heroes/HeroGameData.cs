namespace Game.Data;

public enum HeroSortType { QUALITY = 1, LEVEL, POWER }

/// <summary>The heroes that the player owns. Lookups hand out the records themselves: only answers of the server change them.</summary>
public sealed partial class HeroGameData : SessionIns<HeroGameData>
{
    /// <summary>In seconds.</summary>
    const float PowerRequestPause = 2;

    /// <summary>A hero with so many times the power of another is worth a hint.</summary>
    const float FarStronger = 1.5f;

    const string EquipmentClass = "item_equip";

    readonly List<HeroData> heroList = [];
    readonly Dictionary<long, HeroData> heroDic = [];
    float nextPowerRequest = -1;

    public int CurHeroBagCapacity { get; set; }
    public int HeroCellBuyTimes { get; set; }
    public int CurHeroCount => heroList.Count;

    /// <summary>Called once for each login.</summary>
    public void Init()
    {
        InitNetMessage();
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Ask, this);
        Ask();
    }

    /// <summary>Heroes who are known already change in place, since windows may hold them.</summary>
    public void InitHeroGameData(IEnumerable<cspb.HeroData> heroDatas, int capacity, int buyCellTimes)
    {
        CurHeroBagCapacity = capacity;
        HeroCellBuyTimes = buyCellTimes;

        var gone = heroDic.Keys.Except(heroDatas.Select(hero => hero.heroId)).ToArray();
        foreach (long id in gone) RemoveHero(id);
        UpdateHeroGameData(heroDatas);
    }

    public void UpdateHeroGameData(IEnumerable<cspb.HeroData> heroes)
    {
        foreach (var record in heroes) UpdateHero(record, sendPowerEvent: false);
    }

    /// <summary>Changes the hero in place, or adds it. A record without a row id is no hero.</summary>
    public void UpdateHero(cspb.HeroData? hero, bool sendPowerEvent)
    {
        if (hero is null or { cfgId: 0 }) return;

        Unknown.RowOrReport<CR8Hero>(hero.cfgId);
        if (GetHeroById(hero.heroId) is { } known)
        {
            known.UpdateHeroData(hero, sendPowerEvent);
            return;
        }

        var added = new HeroData(hero);
        heroDic.Add(hero.heroId, added);
        heroList.Add(added);
    }

    public void RemoveHero(long heroId)
    {
        if (heroDic.Remove(heroId, out var hero)) heroList.Remove(hero);
    }

    public HeroData? GetHeroById(long heroId) => heroDic.GetValueOrDefault(heroId);

    /// <summary>The player's hero, or a preview at level 1 of one that he lacks.</summary>
    public HeroData GetHeroByCfgId(int heroCfgID) => heroList.Find(hero => hero.ModelId == heroCfgID) ?? GenVirtualHeroData(heroCfgID, 1);

    /// <summary>The hero of that kind who came last.</summary>
    public HeroData GetNewcomer(int heroCfgId) => heroList.FindLast(hero => hero.ModelId == heroCfgId) ?? GenVirtualHeroData(heroCfgId, 1);

    public HeroData GenVirtualHeroData(int heroCfgId, int lv) => new(new cspb.HeroData { cfgId = heroCfgId, level = lv });

    /// <summary>
    /// The best of a kind by level, star and experience. Of equals the earlier wins, and <paramref name="maxHero"/> is the earliest.
    /// </summary>
    public HeroData? GetMaxHeroByModelID(int modelID, HeroData? maxHero) =>
        heroList.Where(hero => hero.ModelId == modelID).Prepend(maxHero).MaxBy(hero => (hero?.Level, hero?.Star, hero?.Exp));

    /// <summary>The strongest of the player's heroes who are the same person, whatever their stars.</summary>
    public HeroData? FindSame(CR8Hero person) => heroList.Where(hero => hero.HeroCfg?.MutexId == person.MutexId).MaxBy(hero => hero.Power);

    /// <summary>How many of the player's heroes are the same person.</summary>
    public int CountSame(CR8Hero person) => heroList.Count(hero => hero.HeroCfg?.MutexId == person.MutexId);

    /// <summary>Previews of the heroes that may be shown and that the player lacks at any star.</summary>
    public List<HeroData> GetDidNotHaveHero()
    {
        var owned = heroList.Select(hero => hero.HeroCfg?.MutexId).ToHashSet();
        return [.. CH<CR8Hero>.RawList().Where(row => row.Show != 0 && !owned.Contains(row.MutexId))
            .Select(row => GenVirtualHeroData(row.Id, 1))];
    }

    public List<HeroData> GetPlayerInfoHeroData() => [.. heroList, .. GetDidNotHaveHero()];

    public CR8Skill? GetHeroSkillCfg(int skillId) => CH<CR8Skill>.I(skillId);

    public void UpdateHeroSkillTime(long heroId, int skillId, long time) => GetHeroById(heroId)?.UpdateSkillTime(skillId, time);

    /// <summary>The live list, in order of arrival.</summary>
    public List<HeroData> GetHaveHeroList() => heroList;

    /// <summary>A new list, the best first. <see cref="HeroSortType.LEVEL"/> keeps the order of arrival.</summary>
    public List<HeroData> GetAllHeroDataList(HeroSortType type) => type switch
    {
        HeroSortType.POWER => [.. heroList.OrderByDescending(hero => (hero.Power, hero.StarLv, hero.Level))],
        HeroSortType.QUALITY => [.. heroList.OrderByDescending(hero => (hero.Level, hero.StarLv, hero.Quality, hero.Power))],
        _ => [.. heroList],
    };

    public List<HeroData> GetAllHeroDataList(int type) => GetAllHeroDataList((HeroSortType)type);

    /// <summary>The heroes that meet one condition of a technology's invitation.</summary>
    public List<CHeroSlect> GetAllHeroDataListByType(TchLappingParamItem param, int condIndex)
    {
        return heroList.FindAll(hero => hero.StarLv >= param.star && Fits(hero))
            .ConvertAll(hero => new CHeroSlect { mHeroData = hero, mParams = condIndex });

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

    /// <summary>
    /// Whether somebody could join the heroes on a board: there is a place for him, and neither one of his kind nor his partner is there.
    /// </summary>
    /// <param name="board">The unit on each cell; null while it isn't known.</param>
    public bool CanAnotherJoin(List<long>? board)
    {
        if (board == null) return false;

        var placed = board.Select(GetHeroById).OfType<HeroData>().ToList();
        bool hasRoom = placed.Count < MenuOepnUtils.GetFormationUnlockHeroCount();
        return hasRoom && heroList.Exists(hero => !placed.Exists(other => other.ArmyId == hero.ArmyId || other.IsPartnerOf(hero)));
    }

    /// <summary>Whether somebody who waits could take the place of one on the board who is far weaker.</summary>
    /// <param name="board">The unit on each cell; null while it isn't known.</param>
    public bool IsStrongerWaiting(List<long>? board)
    {
        var placed = board?.Select(GetHeroById).OfType<HeroData>().ToList() ?? [];
        if (placed.MinBy(hero => hero.Power) is not { } weakest) return false;

        return heroList.Exists(hero => hero.Power > weakest.Power * FarStronger && CanReplaceWeakest(hero));

        bool CanReplaceWeakest(HeroData hero) =>
            !placed.Contains(hero)
            && !placed.Exists(other => other.IsPartnerOf(hero) || (other != weakest && other.ArmyId == hero.ArmyId));
    }

    public int GetHeroBagLeftSlot() => Math.Max(0, CurHeroBagCapacity - CurHeroCount);

    /// <summary>Asks what the heroes' power is made of; unless <paramref name="req"/> forces it, at most every two seconds.</summary>
    public void GetPower(bool req)
    {
        if (!req && nextPowerRequest >= Clock.Time) return;

        nextPowerRequest = Clock.Time + PowerRequestPause;
        MessageMgr.Send(new ShowPowerReq());
    }

    /// <summary>The heroes of the rows that lead a line-up.</summary>
    public List<HeroData> GetInBattleHeros() => heroList.FindAll(Leads);

    public List<HeroData> GetOutBattleHeros(int type = 0) => heroList.FindAll(hero => !Leads(hero));

    /// <summary>The same as <see cref="GetInBattleHeros"/>, but a second hero who leads the line-up of id 0 comes first.</summary>
    public List<HeroData> GetInBattleHeroOrder()
    {
        var heroes = GetInBattleHeros();
        var leader = LineUpGameData.I.GetLineUpDataById(0)?.heroes.FirstOrDefault();
        if (heroes is [_, var second, ..] && second.HeroId == leader?.heroID) heroes.Reverse(0, 2);
        return heroes;
    }

    public int GetLevelByBattleHeros(int heroid) => GetInBattleHeros().Find(hero => hero.ModelId == heroid)?.Level ?? 0;

    // Heroes are no longer stacked by row, and their skills change no properties. The older screens still ask.
    public HeroData GetMaxHeroByModelID(HeroData model) => model;
    public bool GetLockedByModelID(HeroData model) => false;
    public int GetBumByModelID(HeroData model) => 1;
    public int GetOtherHero() => 0;
    public Prop? GetHeroSkillProp(long heroId, int propId) => null;
    public float GetHeroMarchSpeedUp(long heroId, int buffId) => 0;

    /// <summary>Asks again with each new connection, since an answer may have been lost with the old one.</summary>
    static void Ask()
    {
        MessageMgr.Send(new GetHeroListReq());
        MessageMgr.Send(new HeroSkillPropReq());
        MessageMgr.Send(new HeroAltarInfoReq());
    }

    static bool Leads(HeroData hero) => LineUpGameData.I.BattleHero.ContainsValue(hero.ModelId);
}
