using Dizi.Game.Sprite;
using Guide;
using MainData = Game.Data.GameData;

namespace Dizi.UI;

/// <summary>A hero's button in a fight: health, the wait for the skill, and the click that casts it.</summary>
public sealed class UILevelBattleHero
{
    readonly SceneObject button;
    readonly Image portrait, frame, waitMask, healthFill;
    readonly SceneObject deathMark, readyFire, readyFrame;
    readonly Slider health;
    TActor? actor;
    bool offersGuide, isGuided;

    public UILevelBattleHero(SceneObject node)
    {
        button = node;
        (portrait, frame, waitMask) = (node.Get<Image>("Icon"), node.Get<Image>("Quality"), node.Get<Image>("Mask"));
        (health, healthFill) = (node.Get<Slider>("Hp/Slider"), node.Get<Image>("Hp/Slider/FillArea/Fill"));
        (deathMark, readyFire, readyFrame) = (node.Child("Dead"), node.Child("UIHeroSkillReadyFxFire"), node.Child("UIHeroSkillReadyFxFrame"));
        offersGuide = node.Name == "Hero1" && !GuideConfig.CheckGuideRecord(GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL, out _);
        portrait.SceneObject.OnClick(OnClick);
        Hide();
    }

    public bool IsShow => button.Active;

    /// <summary>Gives the buttons the player's heroes in the order of the board, and hides the rest. False when none is shown.</summary>
    public static bool BindAll(IReadOnlyList<UILevelBattleHero> buttons)
    {
        var cells = Game.Data.GameData.FormationData.GetHeroArmyListFormation();
        foreach (var (index, button) in buttons.Index()) button.SetData(cells.ElementAtOrDefault(index)?.GetMatrixActors().FirstOrDefault());
        return buttons.Any(button => button.IsShow);
    }

    /// <summary>A unit without a hero's skill hides the button.</summary>
    public void SetData(TActor? unit)
    {
        Hide();
        if (unit?.Data.heroSkill is not { } skill || MainData.I.HeroData.GetHeroById(skill.HeroID) is not { HeroCfg: { } row } hero) return;

        actor = unit;
        button.Active = true;
        UIHelper.SetImage(portrait, row.Icon1, "NewItem");
        UIHelper.SetQualityPaper(frame, hero.Quality);
        ShowHealth(1);
        SetActiveSkillReady(false);
    }

    public void Hide() => (actor, button.Active) = (null, false);

    public void Update()
    {
        if (actor?.Data is not { heroSkill: { } skill } data) return;

        ShowHealth(Math.Max(0, data.HpRatio));
        if (data.HpRatio > 0) UpdateCD(skill);
    }

    void ShowHealth(float ratio)
    {
        bool isDead = ratio <= 0;
        health.Value = ratio;
        healthFill.Enabled = waitMask.SceneObject.Active = !isDead;
        portrait.Grey = frame.Grey = deathMark.Active = isDead;
        if (isDead) SetActiveSkillReady(false);
    }

    void UpdateCD(SpriteHeroSkillData skill)
    {
        if (skill.IsReadyAttack())
        {
            waitMask.Fill = 1;
            return;
        }

        var (start, wait) = skill.GetSkillTime();
        float elapsed = Math.Max(0, Clock.Time - start);
        waitMask.Fill = 1 - elapsed / wait;
        SetActiveSkillReady(waitMask.Fill <= 0 && !skill.InActionTime());
        if (!offersGuide || elapsed <= wait) return;

        offersGuide = false;
        isGuided = WndMgr.Get<UILevel>() is { Showed: true } screen && screen.TryTriggerGuideFirstLevelBattleHeroSkill();
    }

    void SetActiveSkillReady(bool isReady) => readyFire.Active = readyFrame.Active = isReady;

    void OnClick()
    {
        if (actor?.Data is not { IsDie: false, heroSkill: { } skill } || !skill.ReadyAttack()) return;

        SetActiveSkillReady(false);
        waitMask.Fill = 1;
        if (isGuided) WndMgr.Get<UILevel>()?.ClearGuideHeroSkillTimer();
        isGuided = false;
    }
}
