namespace UI;

/// <summary>Shared code of the windows about the evolution of soldiers.</summary>
public static class EvolutionUtils
{
    /// <summary>Tint of a soldier's picture, which stays a shadow until the soldiers can evolve.</summary>
    public static Color GetEvolutionStateColor(bool isReady) => isReady ? Color.White : Color.Parse("3C3C3CBD");

    /// <summary>Shows a soldier's picture and name at the given level.</summary>
    public static void ShowSoldier(Image picture, Text name, CR8Evolution row)
    {
        UIHelper.SetImage(picture, row.Icon, "SoldierPaint", asyncMode: false);
        name.Value = $"{LocalizationMgr.Get(row.Name)} {row.EvolutionLevel}";
    }

    /// <summary>Shows the skill that the next level unlocks, or hides its card if there is none.</summary>
    public static void ShowNewSkill(SceneObject card, CR8Evolution? now, CR8Evolution next)
    {
        bool isNew = next.Array.Count > (now?.Array.Count ?? 0);
        var skill = isNew ? CH<CR8Skill>.I(LSkill.SkillIdOf(next.SoldierType, next.Array[^1])) : null;
        card.Active = skill != null;
        if (skill == null) return;

        UIHelper.SetImage(card.Get<Image>("Icon"), skill.Icon, "Skill", asyncMode: false);
        card.Get<Text>("Name").Value = LocalizationMgr.Get(skill.NameTech is "" ? skill.Name : skill.NameTech);
        card.Get<Text>("Desc").Value = LocalizationMgr.Get(skill.Desc);
    }

    /// <summary>Formats a bonus for display: 0.125 is "12.5%".</summary>
    public static string Percent(float bonus) => FormattableString.Invariant($"{bonus * 100:0.0}%");
}
