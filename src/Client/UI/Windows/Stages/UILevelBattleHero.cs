using Dizi.Game.Sprite;
using HeroGameData = Game.Data.HeroGameData;

namespace Dizi.UI;

/// <summary>A hero's button during a fight, with their health and the skill's cooldown. Clicking it uses the skill.</summary>
public sealed class UILevelBattleHero(SceneObject root) : UIWidgetBase(root)
{
    const float CastScale = 1.35f;

    [PopupField("Icon")] Image imageIcon;
    [PopupField("Quality")] Image imageQuality;
    [PopupField("Mask")] Image imageMask;
    [PopupField("Hp/Slider")] Slider sliderHp;
    [PopupField("Hp/Slider/FillArea/Fill")] Image imageCurHp;
    [PopupField("Dead")] SceneObject imageDead;
    [PopupField("UIHeroSkillReadyFxFire")] SceneObject fxSkillReadyFire;
    [PopupField("UIHeroSkillReadyFxFrame")] SceneObject fxSkillReadyFrame;

    TActor? actor;

    /// <summary>Whether to start the guide when this hero's skill is ready. Only the first button does so, once per player.</summary>
    bool isGuideDue;

    /// <summary>Whether the guide has started for this hero and is waiting for the skill to be used.</summary>
    bool isGuideOn;

    public bool IsShow => rootObj.Active;

    /// <summary>Assigns the button to the hero whose skill the unit has. Hides it if there is none.</summary>
    public void SetData(TActor? unit)
    {
        Hide();
        if (unit?.Data.heroSkill is not { } skill) return;
        if (HeroGameData.I.GetHeroById(skill.HeroID) is not { HeroCfg: { } row } hero) return;

        actor = unit;
        rootObj.Active = true;
        UIHelper.SetImage(imageIcon, row.Icon1, "NewItem");
        UIHelper.SetQualityPaper(imageQuality, hero.Quality);
        UpdateHp(1);
        SetActiveSkillReady(false);
    }

    public void Hide()
    {
        actor = null;
        rootObj.Active = false;
    }

    public void Update()
    {
        if (actor?.Data is not { heroSkill: { } skill } data) return;

        UpdateHp(Math.Max(0, data.HpRatio));
        if (data.HpRatio > 0) UpdateCD(skill);
    }

    protected override void OnInit()
    {
        isGuideDue = rootObj.Name == "Hero1" && !GuideConfig.WasSeen(GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL);
        imageIcon.SceneObject.OnClick(OnClick);
        Hide();
    }

    void UpdateHp(float ratio)
    {
        bool isDead = ratio <= 0;
        sliderHp.Value = ratio;
        imageCurHp.Enabled = !isDead;
        imageMask.SceneObject.Active = !isDead;
        imageDead.Active = isDead;
        imageIcon.Grey = isDead;
        imageQuality.Grey = isDead;
        if (isDead) SetActiveSkillReady(false);
    }

    void UpdateCD(SpriteHeroSkillData skill)
    {
        if (skill.IsReadyAttack())
        {
            imageMask.Fill = 1;
            return;
        }

        var (start, cooldown) = skill.GetSkillTime();
        float elapsed = Math.Max(0, Clock.Time - start);
        imageMask.Fill = 1 - elapsed / cooldown;
        SetActiveSkillReady(imageMask.Fill <= 0 && !skill.InActionTime());
        if (isGuideDue && elapsed > cooldown) StartGuide();
    }

    void StartGuide()
    {
        isGuideDue = false;
        isGuideOn = WndMgr.Get<UILevel>() is { Showed: true } screen && screen.TryTriggerGuideFirstLevelBattleHeroSkill();
    }

    void SetActiveSkillReady(bool isReady)
    {
        fxSkillReadyFrame.Active = isReady;
        fxSkillReadyFire.Active = isReady;
    }

    void OnClick()
    {
        var skill = actor?.Data is { IsDie: false } data ? data.heroSkill : null;

        // The skill has already been requested or is being used. This may be the second click of a double click.
        if (skill?.InSuperArmor() == true) return;

        bool isCast = skill?.ReadyAttack() == true;
        if (!isCast)
        {
            BoardFeedback.ShowRefusal(rootObj.Transform);
            return;
        }

        // Players who use a skill don't need the guide any more, even if it is still waiting for the first hero's.
        GuideConfig.SkipGuide(TriggerGuideEnum.FirstLevelBattleUseHeroSkill, "0");
        BoardFeedback.Pop(imageQuality.Transform, CastScale);
        SetActiveSkillReady(false);
        imageMask.Fill = 1;
        if (isGuideOn) WndMgr.Get<UILevel>()?.ClearGuideHeroSkillTimer();
        isGuideOn = false;
    }
}
