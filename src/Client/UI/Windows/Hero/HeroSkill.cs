namespace UI;

/// <summary>One of a hero's skills. The row of its level L has the id <paramref name="BaseId"/> + L.</summary>
/// <param name="Column">Its place in the skill levels of the heroes' level table; 0 is the active skill's.</param>
readonly record struct HeroSkill(int BaseId, int Column)
{
    public bool IsActive => Column == 0;

    public static IEnumerable<HeroSkill> AllOf(CR8Hero hero)
    {
        var baseIds = hero.PassiveSkill.Prepend(hero.ActiveSkill);
        var skills = baseIds.Select((id, column) => new HeroSkill(id, column));
        return skills.Where(skill => skill.BaseId > 0);
    }

    /// <summary>The skill's level in a hero of that level; 0 while it is locked.</summary>
    public int LevelAt(int heroLevel)
    {
        var reached = CH<CR8HeroLv>.RawList().Where(row => row.Id <= heroLevel);
        return reached.Select(LevelIn).LastOrDefault(level => level > 0);
    }

    /// <summary>The hero level that brings this level of the skill; null if none does.</summary>
    public int? HeroLevelFor(int level)
    {
        foreach (var row in CH<CR8HeroLv>.RawList())
            if (LevelIn(row) >= level) return row.Id;
        return null;
    }

    /// <summary>Name and picture; null for a level that the skill doesn't have.</summary>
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
