namespace UI;

/// <summary>Heroes for the conditions of a task. Each stands for one condition that they meet.</summary>
public sealed class HeroInvitation
{
    readonly List<CHeroSlect> heroes = [];
    readonly CHeroSlect?[] chosen, proposals;

    public HeroInvitation(CR8TechLappingTask task)
    {
        Conditions = TableSet.ConditionsOf(task);
        chosen = new CHeroSlect?[Conditions.Count];
        proposals = new CHeroSlect?[Conditions.Count];
        for (int place = 0; place < Conditions.Count; place++)
        {
            var fitting = ListHeroesFor(place);
            proposals[place] = fitting.FindLast(hero => !proposals.Contains(hero));
        }
    }

    public List<HeroCondition> Conditions { get; }

    /// <summary>The hero for each condition; null where none has been chosen yet.</summary>
    public IReadOnlyList<CHeroSlect?> Chosen => chosen;

    public bool CanFill => !IsComplete && !proposals.Contains(null);
    public bool IsComplete => !chosen.Contains(null);

    /// <summary>The chosen ones first, and last those whom no free condition fits.</summary>
    public List<CHeroSlect> Heroes => [.. heroes.OrderByDescending(hero => hero.mIsSlect).ThenBy(hero => hero.mIsGrey)];

    /// <summary>Chooses the hero for the first free condition that fits, or gives them back.</summary>
    public void Toggle(CHeroSlect hero)
    {
        int place = hero.mIsSlect ? hero.mCell : FreePlaceFor(hero);
        if (place < 0) return;

        bool isWanted = !hero.mIsSlect;
        chosen[place] = isWanted ? hero : null;
        hero.mCell = isWanted ? place : -1;
        foreach (var other in heroes) other.mIsGrey = !other.mIsSlect && FreePlaceFor(other) < 0;
    }

    /// <summary>
    /// Chooses the proposed hero for each condition that is still free, or another one beside those whom the player wants.
    /// </summary>
    public void Fill()
    {
        foreach (var hero in proposals.Concat(heroes))
            if (hero is { mIsSlect: false }) Toggle(hero);
    }

    /// <summary>Finds all who meet a condition. Who meets several is listed once, with a bit for each.</summary>
    List<CHeroSlect> ListHeroesFor(int place)
    {
        List<CHeroSlect> fitting = [];
        foreach (var found in HeroGameData.I.GetAllHeroDataListByType(ParamOf(Conditions[place]), 1 << place))
        {
            var hero = heroes.Find(known => known.mHeroData == found.mHeroData);
            if (hero == null)
            {
                hero = found;
                heroes.Add(hero);
            }

            hero.mParams |= found.mParams;
            fitting.Add(hero);
        }

        return fitting;
    }

    static TchLappingParamItem ParamOf(HeroCondition condition) => new()
    {
        type = condition.Type,
        soldierType = condition.Id,
        star = condition.Stars,
        solders = condition.Type == HeroCondition.Named ? TableSet.Current.FormsOf(condition.Id).ToDictionary(form => form) : [],
    };

    /// <summary>The first condition without a hero that this one meets; -1 if there is none.</summary>
    int FreePlaceFor(CHeroSlect hero)
    {
        for (int place = 0; place < chosen.Length; place++)
        {
            bool isMet = (hero.mParams & 1 << place) != 0;
            if (isMet && chosen[place] == null) return place;
        }

        return -1;
    }
}
