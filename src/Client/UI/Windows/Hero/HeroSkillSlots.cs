namespace UI;

/// <summary>Up to four skills. Clicking one explains it; a wide page shows the explanations directly.</summary>
sealed class HeroSkillSlots(SceneObject root)
{
    const float ActiveScale = .8f, PassiveScale = .65f;
    const float EffectSeconds = 2;

    /// <summary>Height of a slot when there is no explanation beside it.</summary>
    const float SlotHeight = 300;

    static readonly Color lockedColor = Color.Parse("FF3F48"), levelColor = Color.Parse("FFF33F");
    static readonly Vector3 tipsOffset = new(0, 90, 0);

    readonly SceneObject[] skillInfoList = [.. UIHelper.NumberedNodes(root, "BG/SkillItem", 4)];
    readonly SkillCards? cards = root.FindChild("Texts") is { } texts ? new(texts) : null;
    List<HeroSkill> skills = [];
    Tween? effectTween;

    /// <param name="isPreview">Whether to show locked skills at their first level, and to explain all skills as if locked.</param>
    public void Show(CR8Hero hero, int heroLevel, bool isPreview = false)
    {
        StopSkillEffect();
        skills = [.. HeroSkill.AllOf(hero).Take(skillInfoList.Length)];
        UIHelper.FillSlots(skillInfoList, skills, ShowSkill);
        cards?.Show(skills, heroLevel);
        Arrange();

        void ShowSkill(SceneObject slot, HeroSkill skill)
        {
            int reached = skill.LevelAt(heroLevel);
            Fill(slot, skill, isPreview ? Math.Max(reached, 1) : reached);

            var button = slot.Child("Root");
            int explained = skill.BaseId + (isPreview ? 0 : reached);
            button.OnClick(() =>
                UIBubbleTipsMgr.I.ShowHeroSkillTips(skill.IsActive, explained, hero.Id, button.Transform.Position, tipsOffset));
        }
    }

    /// <summary>On a wide page, gives each skill the height of its explanation, which is beside it.</summary>
    public void Arrange()
    {
        if (skills is [] || cards == null) return;

        bool isBroad = Columns.IsBroad(root);
        float[] heights = isBroad ? cards.Arrange(root.RectTransform.Size.Y) : [.. skillInfoList.Select(_ => SlotHeight)];
        foreach (var (slot, height) in skillInfoList.Zip(heights))
            slot.RectTransform.Size = slot.RectTransform.Size with { Y = height };
    }

    /// <summary>Makes a skill sparkle for a moment. Returns false if it isn't shown.</summary>
    public bool PlaySkillEffect(int baseId)
    {
        int index = skills.FindIndex(skill => skill.BaseId == baseId);
        if (index < 0) return false;

        effectTween?.Kill();
        skillInfoList[index].Child("Effect").Active = true;
        effectTween = Tween.Pause(EffectSeconds).OnEnd(StopSkillEffect);
        return true;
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

    void StopSkillEffect()
    {
        effectTween?.Kill();
        foreach (var slot in skillInfoList) slot.Alive?.Child("Effect").Active = false;
    }
}
