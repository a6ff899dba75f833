namespace UI;

/// <summary>Display data of a skill that comes with a star.</summary>
/// <param name="Corner">Display key of the small symbol on the icon; 0 for none.</param>
/// <param name="Quality">Determines the colour of the tooltip.</param>
readonly record struct StarSkill(string Icon, int Corner, string Name, string Effect, int Quality)
{
    /// <param name="level">Current level of a passive skill; null for its basic value.</param>
    /// <returns>Null if there is no skill with this id.</returns>
    public static StarSkill? Of(int id, bool isActive, int? level = null)
    {
        if (isActive)
        {
            return CH<CR8Skill>.I(id) is { } active
                ? new($"{active.Icon}", Corner: 0, LocalizationMgr.Get(active.Name), LocalizationMgr.Get(active.Desc), active.Quality)
                : null;
        }

        if (CH<CR8HeroPassiveSkill>.I(id) is not { } passive) return null;

        string effect = EffectOf(passive, level == null ? passive.Value : ValueAt(passive, level.Value));
        return new($"{passive.Icon}", passive.IconSmall, LocalizationMgr.Get(passive.Name), effect, Quality: 0);
    }

    static float ValueAt(CR8HeroPassiveSkill passive, int level)
    {
        var steps = CH<CR8SkillUpgrade>.RawList();
        return steps.LastOrDefault(row => row.SkillId == passive.Id && row.Level == Math.Max(level, 1))?.Value ?? passive.Value;
    }

    static string EffectOf(CR8HeroPassiveSkill passive, float value)
    {
        var property = CH<CBuffProperty>.I(passive.BuffPropertyId);
        string figure = property is null or { ValueType: 0 }
            ? FormattableString.Invariant($"{(decimal)value}")
            : FormattableString.Invariant($"{(decimal)value * 100:0.##}%");
        return property == null ? figure : LocalizationMgr.Format(property.Name, figure);
    }
}
