namespace UI;

/// <summary>Explanations of a hero's skills, on cards below each other. Only a wide page has room for them.</summary>
sealed class SkillCards(SceneObject root)
{
    /// <summary>The space between two cards.</summary>
    const float Gap = 10;

    /// <summary>Total padding above and below a card's text.</summary>
    const float CardPadding = 36;

    /// <summary>Maximum extra height of a card if there is room.</summary>
    const float MaxExtraHeight = 96;

    SceneObject[] cards = [];

    /// <summary>Explains each skill at its current level. For a locked skill, explains its first level.</summary>
    public void Show(IReadOnlyList<HeroSkill> skills, int heroLevel)
    {
        cards = [.. root.Children.Take(skills.Count)];
        UIHelper.FillSlots(root.Children, skills, (card, skill) =>
        {
            int level = Math.Max(skill.LevelAt(heroLevel), 1);
            card.Get<Text>("Name").Value = skill.Look(level)?.Name ?? "";
            card.Get<Text>("Text").Value = skill.Describe(level);
            card.Get<Text>("Next").Value = DescribeLevel(skill, level + 1);
        });
    }

    /// <summary>Distributes the available height between the cards, and returns the height of each.</summary>
    public float[] Arrange(float room)
    {
        float roomForCards = room - Gap * (cards.Length - 1);
        ShowNextLevels(roomForCards);

        float spare = Math.Clamp((roomForCards - cards.Sum(Measure)) / cards.Length, 0, MaxExtraHeight);
        float[] heights = [.. cards.Select(card => Measure(card) + spare)];
        foreach (var (card, height) in cards.Zip(heights))
            card.RectTransform.Size = card.RectTransform.Size with { Y = height };
        return heights;
    }

    /// <summary>Text with the effect of a later level and the hero level that unlocks it; empty if it can't be unlocked.</summary>
    static string DescribeLevel(HeroSkill skill, int level)
    {
        if (skill.Look(level) == null || skill.HeroLevelFor(level) is not { } opensAt) return "";

        string gain = UIHelper.Pair(LocalizationMgr.Get($"Hero_Skill_Level{level}"), skill.Describe(level));
        return gain + UIHelper.Aside(LocalizationMgr.Format("Hero_Skill_Unlock_Tips", opensAt));
    }

    /// <summary>Lays out a card's text and returns the height that it needs.</summary>
    static float Measure(SceneObject card)
    {
        var textRoot = card.Child("Name").Parent!.RectTransform;
        textRoot.LayoutNow();
        return textRoot.Size.Y + CardPadding;
    }

    /// <summary>Shows the next levels' effects as far as there is room, leaving them out on the last cards first.</summary>
    void ShowNextLevels(float room)
    {
        foreach (var card in cards) card.Child("Next").Active = card.Get<Text>("Next").Value != "";
        foreach (var card in cards.Reverse())
            if (cards.Sum(Measure) > room) card.Child("Next").Active = false;
    }
}
