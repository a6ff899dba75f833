namespace UI;

/// <summary>The row of up to four skills under a hero. A click on one explains it; a broad page has room to do so at once.</summary>
sealed class HeroSkillSlots(SceneObject root)
{
    const float ActiveScale = .8f, PassiveScale = .65f;
    const float EffectSeconds = 2;

    const float SlotHeight = 300;

    /// <summary>The space between two of the cards in which a broad page explains the skills.</summary>
    const float Gap = 10;

    /// <summary>The space above and below the words of a card, together.</summary>
    const float Rims = 36;

    /// <summary>A card gets so much higher than its words where there is room.</summary>
    const float MostSpare = 96;

    static readonly Color lockedColor = Color.Parse("FF3F48"), levelColor = Color.Parse("FFF33F");
    static readonly Vector3 tipsOffset = new(0, 90, 0);

    readonly SceneObject[] skillInfoList = [.. UIHelper.NumberedNodes(root, "BG/SkillItem", 4)];
    List<HeroSkill> skills = [];
    Tween? celebration;

    /// <param name="isPreview">Shows locked skills at their first level, and explains each from its start.</param>
    public void Show(CR8Hero hero, int heroLevel, bool isPreview = false)
    {
        EndCelebration();
        skills = [.. HeroSkill.AllOf(hero).Take(skillInfoList.Length)];
        foreach (var (index, slot) in skillInfoList.Index())
        {
            slot.Active = index < skills.Count;
            root.FindChild($"Texts/{index + 1}")?.Active = slot.Active;
            if (slot.Active) ShowSkill(index);
        }

        Arrange();

        void ShowSkill(int index)
        {
            var skill = skills[index];
            int reached = skill.LevelAt(heroLevel);
            int atLeastFirst = Math.Max(reached, 1);
            if (root.FindChild($"Texts/{index + 1}") is { } words) Explain(words, skill, atLeastFirst);
            Fill(skillInfoList[index], skill, isPreview ? atLeastFirst : reached);

            var button = skillInfoList[index].Child("Root");
            int explained = skill.BaseId + (isPreview ? 0 : reached);
            button.OnClick(() =>
                UIBubbleTipsMgr.I.ShowHeroSkillTips(skill.IsActive, explained, hero.Id, button.Transform.Position, tipsOffset));
        }
    }

    /// <summary>Puts the skills one under the other on a broad page, each with its words.</summary>
    public void Arrange()
    {
        if (skills is [] || root.FindChild("Texts") is not { } texts) return;

        if (!Columns.IsBroad(root))
        {
            foreach (var slot in skillInfoList) SetHeight(slot, SlotHeight);
            return;
        }

        var cards = texts.Children.Take(skills.Count).ToArray();
        float room = root.RectTransform.Size.Y - Gap * (cards.Length - 1);
        ShowNextLevels(cards, room);

        float spare = Math.Clamp((room - cards.Sum(HeightOf)) / cards.Length, 0, MostSpare);
        foreach (var (card, slot) in cards.Zip(skillInfoList))
        {
            float height = HeightOf(card) + spare;
            SetHeight(card, height);
            SetHeight(slot, height);
        }
    }

    /// <summary>Lets a skill sparkle for a moment; false if it isn't in the row.</summary>
    public bool Celebrate(int baseId)
    {
        int index = skills.FindIndex(skill => skill.BaseId == baseId);
        if (index < 0) return false;

        celebration?.Kill();
        skillInfoList[index].Child("Effect").Active = true;
        celebration = Tween.Pause(EffectSeconds).OnEnd(EndCelebration);
        return true;
    }

    /// <summary>Tells what the next levels bring where that fits. The last cards are the first to leave it out.</summary>
    static void ShowNextLevels(SceneObject[] cards, float room)
    {
        foreach (var card in cards) card.Child("Next").Active = card.Get<Text>("Next").Value != "";
        foreach (var card in cards.Reverse())
            if (cards.Sum(HeightOf) > room) card.Child("Next").Active = false;
    }

    static float HeightOf(SceneObject card)
    {
        var words = card.Child("Name").Parent!.RectTransform;
        words.LayoutNow();
        return words.Size.Y + Rims;
    }

    static void SetHeight(SceneObject node, float height) => node.RectTransform.Size = node.RectTransform.Size with { Y = height };

    static void Explain(SceneObject words, HeroSkill skill, int level)
    {
        words.Get<Text>("Name").Value = skill.Look(level)?.Name ?? "";
        words.Get<Text>("Text").Value = skill.Describe(level);
        words.Get<Text>("Next").Value = Announce(skill, level + 1);
    }

    /// <summary>What a later level brings, and when it comes; empty if it never does.</summary>
    static string Announce(HeroSkill skill, int level)
    {
        if (skill.Look(level) == null || skill.HeroLevelFor(level) is not { } opensAt) return "";

        string gain = UIHelper.Pair(LocalizationMgr.Get($"Hero_Skill_Level{level}"), skill.Describe(level));
        return gain + UIHelper.Aside(LocalizationMgr.Format("Hero_Skill_Unlock_Tips", opensAt));
    }

    static void Fill(SceneObject slot, HeroSkill skill, int level)
    {
        bool isLocked = level < 1;
        var (name, picture) = skill.Look(Math.Max(level, 1)) ?? ("", $"skill {skill.BaseId}");
        var icon = slot.Get<Image>("Root/Icon");
        var levelText = slot.Get<Text>("Root/LvText");

        slot.Transform.LocalScale = new(skill.IsActive ? ActiveScale : PassiveScale);
        UIHelper.SetImage(icon, picture, "HeroSkill");
        icon.Grey = isLocked;
        slot.Child("Root/Lock").Active = isLocked;
        slot.Get<Text>("Root/NameText").Value = name;
        levelText.Value = isLocked ? UIHeroNewUtils.LevelText(skill.HeroLevelFor(1) ?? 0) : LocalizationMgr.Get($"Hero_Skill_Level{level}");
        levelText.Color = isLocked ? lockedColor : levelColor;
    }

    void EndCelebration()
    {
        celebration?.Kill();
        foreach (var slot in skillInfoList) slot.Alive?.Child("Effect").Active = false;
    }
}
