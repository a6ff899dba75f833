namespace UI;

/// <summary>The skills that a new level of the hero brings forward, on a node with two cards. It is hidden if none rises.</summary>
static class RisingSkills
{
    public static List<HeroSkill> Between(HeroData? before, int newLevel) => before?.HeroCfg is { } row
        ? [.. HeroSkill.AllOf(row).Where(skill => skill.LevelAt(before.Level) < skill.LevelAt(newLevel))]
        : [];

    /// <summary>Shows the first one: a new skill on one card, a known one as it was and, on the other card, as it will be.</summary>
    public static void ShowFirst(SceneObject node, HeroData? before, int newLevel)
    {
        var rising = Between(before, newLevel);
        node.Active = rising is not [];
        if (rising is not [var skill, ..]) return;

        int level = skill.LevelAt(newLevel);
        bool isNew = level == 1;
        Fill(node.Child("Item1"), skill, level, NameOf(isNew ? level : level - 1), isNew);
        node.Child("Item2").Active = !isNew;
        if (!isNew) Fill(node.Child("Item2"), skill, level, NameOf(level), isNew);
    }

    /// <summary>Shows each on a card of its own, as it was and as it will be. There are two at most.</summary>
    public static void ShowAll(SceneObject node, HeroData? before, int newLevel)
    {
        var rising = Between(before, newLevel);
        node.Active = rising is not [];
        UIHelper.FillSlots(UIHelper.NumberedNodes(node, "Item", 2), rising, (item, skill) =>
        {
            int was = skill.LevelAt(before!.Level);
            int level = skill.LevelAt(newLevel);
            Fill(item, skill, level, was < 1 ? NameOf(level) : $"{NameOf(was)} > {NameOf(level)}", isNew: was < 1);
        });
    }

    static string NameOf(int level) => LocalizationMgr.Get($"Hero_Skill_Level{level}");

    /// <param name="level">Gives the name and the picture.</param>
    static void Fill(SceneObject item, HeroSkill skill, int level, string levelText, bool isNew)
    {
        var (name, icon) = skill.Look(level) ?? ("", $"skill {skill.BaseId}");
        UIHelper.SetImage(item.Get<Image>("Icon"), icon, "HeroSkill");
        item.Get<Text>("SkillNameText").Value = name;
        item.Get<Text>("SkillLevelText").Value = levelText;
        item.Child("NewBg").Active = isNew;
    }
}
