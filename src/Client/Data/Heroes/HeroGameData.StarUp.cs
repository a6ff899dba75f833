namespace Game.Data;

// Heroes gain stars by consuming other heroes. This part determines which heroes can gain a star, and which can be consumed for it.
public sealed partial class HeroGameData
{
    /// <summary>Reasons why a hero can't be consumed. <see cref="PartnerMarching"/> means that its symbiont is away.</summary>
    internal const int Marching = 1, PartnerMarching = 2, DefendingCity = 3;

    /// <summary>The heroes that can't be consumed because of where they or their symbionts are, with the reasons.</summary>
    public Dictionary<long, int> GetCanNotUpStarCostHeroDict()
    {
        Dictionary<long, int> barred = [];
        var marching = LineUpGameData.I.GetLineUpData().Where(LineUpGameData.IsAway).SelectMany(lineup => lineup.heroes);
        foreach (var member in marching.Where(member => member.heroID > 0))
        {
            barred.TryAdd(member.heroID, Marching);
            if (GetHeroById(member.heroID) is { IsSymbiont: true, SymbiontMajor: > 0 } symbiont)
                barred.TryAdd(symbiont.SymbiontMajor, PartnerMarching);
        }

        foreach (long id in CityDefenseGameData.I.DefenceBattleHeroIds.Where(id => id > 0))
            barred.TryAdd(id, DefendingCity);
        return barred;
    }

    /// <param name="costTemplatePool">Shared by all calls of one evaluation, so that the candidates for identical heroes are only
    /// searched and sorted once.</param>
    public awakeData GenHeroAwakeData(
        HeroData originRObj, List<HeroData> roleArr, Dictionary<long, int> canNotCostHeroDict,
        ref Dictionary<string, List<long>> costTemplatePool)
    {
        var rising = originRObj;
        var record = new awakeData { mainHid = rising.HeroId, mainRid = rising.ModelId, canNotCostHeroDict = new(canNotCostHeroDict) };
        if (rising.HeroCfg is not { } row) return record;

        var costs = TableSet.Current.StarCosts(row, rising.AwakeLv);
        foreach (var cost in costs)
        {
            var fitting = costTemplatePool.GetOrAdd($"{rising.ModelId}_{rising.StarLv}_{cost.Column}", _ =>
                Materials(row, cost, roleArr.Where(hero => !canNotCostHeroDict.ContainsKey(hero.HeroId))));
            record.GetCostArr(cost.Column).AddRange(fitting.Where(id => id != rising.HeroId));
        }

        record.checkNum = costs.Count;
        record.canselect = rising is { IsSymbiont: false, HasMaxStars: false };
        record.canawake = costs.Count > 0 && CanPayAll(costs.Select(cost => record.GetCostArr(cost.Column)));
        return record;
    }

    /// <summary>
    /// Whether there is a different hero for each cost. The costs with the fewest candidates choose first, since others could take them.
    /// </summary>
    static bool CanPayAll(IEnumerable<List<long>> costs)
    {
        HashSet<long> used = [];
        return costs.OrderBy(candidates => candidates.Count).All(candidates => candidates.Exists(used.Add));
    }

    /// <summary>One record for each hero except symbionts. Those that can gain a star now come first.</summary>
    public List<awakeData> GetAwakeRoleArr()
    {
        var ordered = Candidates()
            .OrderByDescending(each => (each.Record.canselect, each.Record.canawake))
            .ThenByDescending(each => (each.Hero.StarLv, each.Hero.Level, each.Hero.HeroCfg?.SoldiersType, each.Hero.ModelId));
        return [.. ordered.Select(each => each.Record)];
    }

    public bool CheckHasHeroCanUpStar() => Candidates().Any(each => CanAwaken(each.Record));

    static bool CanAwaken(awakeData record) => record is { canawake: true, canselect: true };

    /// <summary>Plans new stars for the heroes who are ready, without using any hero twice.</summary>
    /// <param name="isOneKeyStarUp">True if the plan is for the lowest range of stars. The next range is only used if nobody there is
    /// ready.</param>
    public List<oneKeyStarUpItemInfo> MakeOneKeyStarUpList(out bool isOneKeyStarUp)
    {
        // Each setting names the first and the last star of its band.
        int lastOfLowest = MetaConfig.Hero_Starup_All_Star[1];
        int lastOfNext = MetaConfig.Hero_4Starup_All_Star[1];
        var ready = Candidates().Where(each => CanAwaken(each.Record) && each.Hero.StarLv <= lastOfNext).ToList();
        var lowest = ready.FindAll(each => each.Hero.StarLv <= lastOfLowest);

        isOneKeyStarUp = lowest.Count > 0;
        return PlanFor(isOneKeyStarUp ? lowest : ready);
    }

    /// <summary>The heroes of the highest grade choose first.</summary>
    static List<oneKeyStarUpItemInfo> PlanFor(List<(HeroData Hero, awakeData Record)> band)
    {
        List<oneKeyStarUpItemInfo> plan = [];
        HashSet<long> used = [];
        foreach (var (hero, record) in band.OrderByDescending(each => (each.Hero.HeroCfg?.HeroLetter, each.Hero.Level)))
        {
            if (used.Contains(hero.HeroId)) continue;

            List<long> picks = [];
            foreach (var candidates in new[] { record.cost1, record.cost2, record.cost3 })
                picks.AddRange(candidates.Where(id => !used.Contains(id) && !picks.Contains(id)).Take(1));
            if (picks.Count < record.checkNum) continue;

            used.UnionWith([hero.HeroId, .. picks]);
            plan.Add(new(hero.HeroId, picks, isSelect: true));
        }

        return plan;
    }

    IEnumerable<(HeroData Hero, awakeData Record)> Candidates()
    {
        var sorted = GetAllHeroDataList(HeroSortType.QUALITY);
        var barred = GetCanNotUpStarCostHeroDict();
        Dictionary<string, List<long>> pool = [];
        return sorted.Where(hero => !hero.IsSymbiont).Select(hero => (hero, GenHeroAwakeData(hero, sorted, barred, ref pool)));
    }

    /// <summary>In the order in which they are offered. Heroes in the altar and heroes with a symbiont come last.</summary>
    static List<long> Materials(CR8Hero rising, StarCost cost, IEnumerable<HeroData> offered) =>
    [
        .. from hero in offered
           where hero is { Locked: false, IsSymbiont: false, HeroCfg: { } row } && TableSet.Current.CanPay(cost, rising, row, hero.AwakeLv)
           orderby
               hero.SymbiontMinor > 0 || hero.isInAltar(),
               hero.HeroCfg?.HeroLetter descending,
               hero.Level,
               hero.HeroCfg?.SoldiersType == rising.SoldiersType descending,
               hero.ModelId descending
           select hero.HeroId,
    ];

    /// <summary>The heroes who could be consumed for another hero's next star. Plain copies share the lists.</summary>
    public struct awakeData()
    {
        /// <summary>Whether every cost can be paid, each with another hero.</summary>
        public bool canawake;

        /// <summary>Whether the hero has a star left to gain.</summary>
        public bool canselect = true;

        public List<long> cost1 = [], cost2 = [], cost3 = [];

        /// <summary>Number of costs.</summary>
        public int checkNum;

        public long mainHid;
        public int mainRid;

        /// <summary>The window's choice for each cost.</summary>
        public List<long> costArr = [0, 0, 0];

        public Dictionary<long, int> canNotCostHeroDict = [];
        public int sortWeights;

        /// <summary>Whether the record isn't for any hero.</summary>
        public readonly bool IsEmpty => mainHid == 0;

        public void Init(long heroId, int heroCfgId) => this = new() { mainHid = heroId, mainRid = heroCfgId };

        public readonly List<long> GetCostArr(int idx) => idx switch { 1 => cost1, 2 => cost2, _ => cost3 };

        public readonly awakeData Clone() => this with
        {
            cost1 = [.. cost1],
            cost2 = [.. cost2],
            cost3 = [.. cost3],
            costArr = [.. costArr],
            canNotCostHeroDict = new(canNotCostHeroDict),
        };
    }

    public record struct oneKeyStarUpItemInfo(long mainHeroId, List<long> costHeroList, bool isSelect)
    {
        public void Init(long mainHeroId, List<long> costHeroList, bool isSelect) => this = new(mainHeroId, costHeroList, isSelect);
    }
}
