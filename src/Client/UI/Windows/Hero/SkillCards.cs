namespace UI;

/// <summary>The words of a hero's skills, each on a card, one under the other. Only a broad page has room for them.</summary>
sealed class SkillCards(SceneObject root)
{
    /// <summary>The space between two cards.</summary>
    const float Gap = 10;

    /// <summary>The space above and below the words of a card, together.</summary>
    const float Rims = 36;

    /// <summary>A card gets this much higher than its words where there is room.</summary>
    const float MostSpare = 96;

    SceneObject[] cards = [];

    /// <summary>Explains each skill at the level that the hero has brought it to. A locked one is explained as it will begin.</summary>
    public void Show(IReadOnlyList<HeroSkill> skills, int heroLevel)
    {
        cards = [.. root.Children.Take(skills.Count)];
        UIHelper.FillSlots(root.Children, skills, (card, skill) =>
        {
            int level = Math.Max(skill.LevelAt(heroLevel), 1);
            card.Get<Text>("Name").Value = skill.Look(level)?.Name ?? "";
            card.Get<Text>("Text").Value = skill.Describe(level);
            card.Get<Text>("Next").Value = Announce(skill, level + 1);
        });
    }

    /// <summary>Shares the room out between the cards, and gives the height of each.</summary>
    public float[] Arrange(float room)
    {
        float roomForCards = room - Gap * (cards.Length - 1);
        ShowNextLevels(roomForCards);

        float spare = Math.Clamp((roomForCards - cards.Sum(Measure)) / cards.Length, 0, MostSpare);
        float[] heights = [.. cards.Select(card => Measure(card) + spare)];
        foreach (var (card, height) in cards.Zip(heights))
            card.RectTransform.Size = card.RectTransform.Size with { Y = height };
        return heights;
    }

    /// <summary>What a later level brings, and when it comes; empty if it never does.</summary>
    static string Announce(HeroSkill skill, int level)
    {
        if (skill.Look(level) == null || skill.HeroLevelFor(level) is not { } opensAt) return "";

        string gain = UIHelper.Pair(LocalizationMgr.Get($"Hero_Skill_Level{level}"), skill.Describe(level));
        return gain + UIHelper.Aside(LocalizationMgr.Format("Hero_Skill_Unlock_Tips", opensAt));
    }

    /// <summary>Lays out the words of a card, and gives the height that they need.</summary>
    static float Measure(SceneObject card)
    {
        var words = card.Child("Name").Parent!.RectTransform;
        words.LayoutNow();
        return words.Size.Y + Rims;
    }

    /// <summary>Tells what the next levels bring where that fits. The last cards are the first to leave it out.</summary>
    void ShowNextLevels(float room)
    {
        foreach (var card in cards) card.Child("Next").Active = card.Get<Text>("Next").Value != "";
        foreach (var card in cards.Reverse())
            if (cards.Sum(Measure) > room) card.Child("Next").Active = false;
    }
}
