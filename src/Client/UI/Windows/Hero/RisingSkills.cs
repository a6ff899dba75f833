namespace UI;

/// <summary>Shows the skills that improve with a new hero level, on a node with two cards. The node is hidden if there are none.</summary>
static class RisingSkills
{
    public static List<HeroSkill> Between(HeroData? before, int newLevel) => before?.HeroCfg is { } row
        ? [.. HeroSkill.AllOf(row).Where(skill => skill.LevelAt(before.Level) < skill.LevelAt(newLevel))]
        : [];

    /// <summary>Shows the first improved skill. A new skill takes one card; for a known one, the second card shows its new level.</summary>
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

    /// <summary>Shows up to two improved skills, each on its own card with the old level, if any, and the new one.</summary>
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

    /// <param name="level">Level whose name and icon are shown.</param>
    static void Fill(SceneObject item, HeroSkill skill, int level, string levelText, bool isNew)
    {
        var (name, icon) = skill.Look(level) ?? ("", $"skill {skill.BaseId}");
        UIHelper.SetImage(item.Get<Image>("Icon"), icon, "HeroSkill");
        item.Get<Text>("SkillNameText").Value = name;
        item.Get<Text>("SkillLevelText").Value = levelText;
        item.Child("NewBg").Active = isNew;
    }
}
