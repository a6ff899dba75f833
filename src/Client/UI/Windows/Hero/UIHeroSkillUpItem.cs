namespace UI;

/// <summary>A skill in the older growth screen, where skills are unlocked by stars.</summary>
public sealed class UIHeroSkillUpItem : UIGridItem
{
    const float RiseSeconds = 1.5f;
    const float RiseHeight = 50;

    public Image Icon;
    public Image? Corner;
    public Text maxLabel, levelLabel;
    public SceneObject lockGa;
    public Transform? upEffect;

    /// <summary>Number of stars that unlocks the skill; -1 if none does.</summary>
    int unlockStar;
    bool isUnlocked;
    (int Id, int Level, bool IsActive) shown;
    StarSkill? look;

    public void InitData(HeroData.HeroSkillData skill, HeroData hero)
    {
        ShowRise(skill.id == shown.Id && skill.level > shown.Level);
        shown = (skill.id, skill.level, skill.Active);
        look = StarSkill.Of(skill.id, skill.Active, skill.level);
        unlockStar = hero.HeroCfg?.SkillUnlock.IndexOf(skill.id) ?? -1;
        isUnlocked = unlockStar >= 0 && unlockStar <= hero.Star;

        bool isLearnt = isUnlocked && hero.HeroSkillDatas.ContainsKey(skill.id);
        bool isTop = skill.Active || skill.MaxLevel(out _);
        maxLabel.Value = isLearnt && isTop ? LocalizationMgr.Get("TECH_Common_Max") : "";
        levelLabel.Value = isLearnt && !isTop ? LocalizationMgr.Format("LV_offline", skill.level) : "";
        ShowIcons();
        lockGa.Active = !isUnlocked;
        Icon.Color = new(1, 1, 1, isUnlocked ? 1 : .5f);
        Corner.Alive?.Color = Icon.Color;
    }

    protected override void OnStart() => SceneObject.OnClick(Explain);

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
        if (look is not { } skill) return;

        UIHelper.SetImage(Icon, skill.Icon, "HeroSkill");
        Corner.Alive?.SceneObject.Active = skill.Corner > 0;
        if (skill.Corner > 0) UIHelper.SetImage(Corner, skill.Corner, "HeroSkill");
    }

    /// <summary>Explains the skill. For a locked passive skill, also says when it unlocks; a locked active skill isn't explained.</summary>
    void Explain()
    {
        if (look is not { } skill || (shown.IsActive && !isUnlocked)) return;

        string description = isUnlocked ? skill.Effect : $"{skill.Effect}\n{LocalizationMgr.Format("Hero_Skill_Desc_Unlock", unlockStar)}";
        UIBubbleTipsMgr.I.ShowTip(skill.Name, description, skill.Quality, Transform);
    }
}
