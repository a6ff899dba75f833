namespace UI;

/// <summary>A hero's skill. The table row for its level L has the id <paramref name="BaseId"/> + L.</summary>
/// <param name="Column">Index of the skill in the skill levels of the hero level table; 0 for the active skill.</param>
readonly record struct HeroSkill(int BaseId, int Column)
{
    public bool IsActive => Column == 0;

    public static IEnumerable<HeroSkill> AllOf(CR8Hero hero)
    {
        var baseIds = hero.PassiveSkill.Prepend(hero.ActiveSkill);
        var skills = baseIds.Select((id, column) => new HeroSkill(id, column));
        return skills.Where(skill => skill.BaseId > 0);
    }

    /// <summary>The skill's level at the given hero level; 0 while it is locked.</summary>
    public int LevelAt(int heroLevel)
    {
        var reached = CH<CR8HeroLv>.RawList().Where(row => row.Id <= heroLevel);
        return reached.Select(LevelIn).LastOrDefault(level => level > 0);
    }

    /// <summary>Hero level that unlocks this level of the skill; null if none does.</summary>
    public int? HeroLevelFor(int level)
    {
        foreach (var row in CH<CR8HeroLv>.RawList())
            if (LevelIn(row) >= level) return row.Id;
        return null;
    }

    /// <summary>Name and icon; null if the skill doesn't have this level.</summary>
    public (string Name, string Icon)? Look(int level)
    {
        int id = BaseId + level;
        if (IsActive)
        {
            if (CH<CArmySkill>.I(id) is not { } active) return null;

            return (LocalizationMgr.Get(active.Name), $"{active.Icon}");
        }

        if (CH<CR8HeroPassiveSkill>.I(id) is not { } passive) return null;

        return (LocalizationMgr.Get(passive.Name), $"{passive.Icon}");
    }

    public string Describe(int level, string? figureColor = null)
    {
        int id = BaseId + level;
        return IsActive ? HeroUtils.GetActiveSkillDesc(id, figureColor) : HeroUtils.GetPasstiveSkillDesc(id, figureColor);
    }

    int LevelIn(CR8HeroLv row) => row.SkillLevel.ElementAtOrDefault(Column);
}
