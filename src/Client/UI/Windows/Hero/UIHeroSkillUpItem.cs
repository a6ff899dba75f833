namespace UI;

/// <summary>A skill in the grids of the older growth screen, where stars unlock skills.</summary>
public sealed class UIHeroSkillUpItem : UIGridItem
{
    const float RiseSeconds = 1.5f;
    const float RiseHeight = 50;

    public Image Icon;
    public Image? Corner;
    public Text maxLabel, levelLabel;
    public SceneObject lockGa;
    public Transform? upEffect;

    /// <summary>The star that unlocks it; -1 if none does.</summary>
    int unlockStar;
    (int Id, int Level, bool IsActive) shown;
    bool unlock;

    public void InitData(HeroData.HeroSkillData skill, HeroData hero)
    {
        ShowRise(skill.id == shown.Id && skill.level > shown.Level);
        shown = (skill.id, skill.level, skill.Active);
        unlockStar = hero.HeroCfg?.SkillUnlock.IndexOf(skill.id) ?? -1;
        unlock = unlockStar >= 0 && unlockStar <= hero.Star;

        bool isLearnt = unlock && hero.HeroSkillDatas.ContainsKey(skill.id);
        bool isTop = skill.Active || skill.MaxLevel(out _);
        maxLabel.Value = isLearnt && isTop ? LocalizationMgr.Get("TECH_Common_Max") : "";
        levelLabel.Value = isLearnt && !isTop ? LocalizationMgr.Format("LV_offline", skill.level) : "";
        ShowIcons();
        lockGa.Active = !unlock;
        Icon.Color = new(1, 1, 1, unlock ? 1 : .5f);
        Corner.Alive?.Color = Icon.Color;
    }

    /// <summary>A skill as a star brings it; null if there is none of that id.</summary>
    internal static (string Icon, string Name, string Effect)? LookOf(int id, bool isActive)
    {
        if (isActive)
        {
            return CH<CR8Skill>.I(id) is { } active
                ? ($"{active.Icon}", LocalizationMgr.Get(active.Name), LocalizationMgr.Get(active.Desc))
                : null;
        }

        return CH<CR8HeroPassiveSkill>.I(id) is { } passive
            ? ($"{passive.Icon}", LocalizationMgr.Get(passive.Name), EffectOf(passive, passive.Value))
            : null;
    }

    protected override void OnStart() => SceneObject.OnClick(Explain);

    static string EffectOf(CR8HeroPassiveSkill passive, float value)
    {
        var property = CH<CBuffProperty>.I(passive.BuffPropertyId);
        string figure = property is null or { ValueType: 0 }
            ? FormattableString.Invariant($"{(decimal)value}")
            : FormattableString.Invariant($"{(decimal)value * 100:0.##}%");
        return property == null ? figure : LocalizationMgr.Format(property.Name, figure);
    }

    void ShowRise(bool hasRisen)
    {
        if (upEffect == null) return;

        Tween.KillAll(upEffect);
        upEffect.SceneObject.Active = hasRisen;
        upEffect.LocalPosition = Vector3.Zero;
        if (hasRisen)
            Tween.MoveLocal(upEffect, new(0, RiseHeight, 0), RiseSeconds).OnEnd(() => upEffect.SceneObject.Active = false);
    }

    void ShowIcons()
    {
        var passive = shown.IsActive ? null : CH<CR8HeroPassiveSkill>.I(shown.Id);
        string? picture = shown.IsActive ? CH<CR8Skill>.I(shown.Id)?.Icon.ToString() : passive?.Icon.ToString();
        if (picture == null) return;

        UIHelper.SetImage(Icon, picture, "HeroSkill");
        Corner.Alive?.SceneObject.Active = passive?.IconSmall > 0;
        if (passive?.IconSmall > 0) UIHelper.SetImage(Corner, passive.IconSmall, "HeroSkill");
    }

    void Explain()
    {
        if (shown.IsActive && unlock && CH<CR8Skill>.I(shown.Id) is { } active)
            UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get(active.Name), LocalizationMgr.Get(active.Desc), active.Quality, Transform);
        else if (!shown.IsActive && CH<CR8HeroPassiveSkill>.I(shown.Id) is { } passive)
            UIBubbleTipsMgr.I.ShowTip(LocalizationMgr.Get(passive.Name), Describe(passive), 0, Transform);
    }

    string Describe(CR8HeroPassiveSkill passive)
    {
        var step = CH<CR8SkillUpgrade>.RawList().LastOrDefault(row => row.SkillId == shown.Id && row.Level == Math.Max(shown.Level, 1));
        string effect = EffectOf(passive, step?.Value ?? passive.Value);
        return unlock ? effect : $"{effect}\n{LocalizationMgr.Format("Hero_Skill_Desc_Unlock", unlockStar)}";
    }
}
