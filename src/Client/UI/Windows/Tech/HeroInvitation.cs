namespace UI;

/// <summary>Assigns heroes to the conditions of a task. Each hero can be assigned to one condition that they meet.</summary>
public sealed class HeroInvitation
{
    /// <summary>All heroes who meet at least one condition, without duplicates.</summary>
    readonly List<CHeroSlect> heroes;

    /// <summary>Suggested hero for each condition; null if there are none left.</summary>
    readonly CHeroSlect?[] proposals;

    public HeroInvitation(CR8TechLappingTask task)
    {
        Conditions = TableSet.ConditionsOf(task);
        var fitting = Conditions.ConvertAll(HeroesFor);
        heroes = [.. fitting.SelectMany(found => found).Distinct().Select(hero => ToChoice(hero, fitting))];
        proposals = Propose(fitting);
    }

    public List<HeroCondition> Conditions { get; }

    /// <summary>Selected hero for each condition; null if none has been selected yet.</summary>
    public IReadOnlyList<CHeroSlect?> Chosen => [.. Conditions.Select((_, place) => heroes.Find(hero => hero.mCell == place))];

    public bool CanFill => !IsComplete && !proposals.Contains(null);
    public bool IsComplete => heroes.Count(hero => hero.mIsSlect) == Conditions.Count;

    /// <summary>The heroes. Selected ones come first, and those who don't meet any open condition last.</summary>
    public List<CHeroSlect> Heroes => [.. heroes.OrderByDescending(hero => hero.mIsSlect).ThenBy(hero => hero.mIsGrey)];

    /// <summary>Assigns the hero to the first open condition that they meet, or deselects them.</summary>
    public void Toggle(CHeroSlect hero)
    {
        hero.mCell = hero.mIsSlect ? -1 : FreeConditionFor(hero);
        foreach (var other in heroes) other.mIsGrey = !other.mIsSlect && FreeConditionFor(other) < 0;
    }

    /// <summary>
    /// Fills the open conditions with the suggested heroes or, if the player has already selected those, with other suitable ones.
    /// </summary>
    public void Fill()
    {
        foreach (var hero in proposals.Concat(heroes))
            if (hero is { mIsSlect: false }) Toggle(hero);
    }

    static List<HeroData> HeroesFor(HeroCondition condition)
    {
        var filter = new TchLappingParamItem
        {
            type = condition.Type,
            soldierType = condition.Id,
            star = condition.Stars,
            solders = condition.Type == HeroCondition.Named ? TableSet.Current.FormsOf(condition.Id).ToDictionary(form => form) : [],
        };
        return HeroGameData.I.GetAllHeroDataListByType(filter, 0).ConvertAll(found => found.mHeroData!);
    }

    /// <param name="fitting">Suitable heroes for each condition.</param>
    static CHeroSlect ToChoice(HeroData hero, List<List<HeroData>> fitting)
    {
        var choice = new CHeroSlect { mHeroData = hero };
        foreach (var (place, found) in fitting.Index())
            if (found.Contains(hero)) choice.mParams |= 1 << place;
        return choice;
    }

    /// <summary>For each condition, suggests the last suitable hero who hasn't been suggested for an earlier one.</summary>
    CHeroSlect?[] Propose(List<List<HeroData>> fitting)
    {
        List<HeroData?> proposed = [];
        foreach (var found in fitting) proposed.Add(found.FindLast(hero => !proposed.Contains(hero)));
        return [.. proposed.Select(data => heroes.Find(hero => hero.mHeroData == data))];
    }

    /// <summary>Index of the first open condition that the hero meets; -1 if there is none.</summary>
    int FreeConditionFor(CHeroSlect hero)
    {
        for (int place = 0; place < Conditions.Count; place++)
        {
            bool isMet = (hero.mParams & 1 << place) != 0;
            if (isMet && !heroes.Exists(other => other.mCell == place)) return place;
        }

        return -1;
    }
}
