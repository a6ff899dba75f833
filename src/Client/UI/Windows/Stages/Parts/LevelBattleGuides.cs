using Dizi.Game.Utils;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/BattleIn/_PassClickForSpawnGuide")] internal LevelBattleGuides BattleGuides;

    /// <inheritdoc cref="LevelBattleGuides.TryTriggerGuideFirstLevelBattleHeroSkill"/>
    public bool TryTriggerGuideFirstLevelBattleHeroSkill() => BattleGuides.TryTriggerGuideFirstLevelBattleHeroSkill();

    public void ClearGuideHeroSkillTimer() => BattleGuides.ClearGuideHeroSkillTimer();

    public void ClearGuideLevelBattleSpawnArmyAndHeroSkill() => BattleGuides.ClearGuideLevelBattleSpawnArmyAndHeroSkill();
}

/// <summary>Guides for reinforcements and heroes' skills. The fight is paused while they are shown.</summary>
public sealed class LevelBattleGuides(SceneObject root) : LevelPart(root)
{
    const int SpawnGuideStage = 3;
    const float SpawnGuideDelay = 3;
    const float StepInterval = .07f;

    int spawnGuideTimer, stepTimer;
    bool isBattleGuided;

    bool IsSpawnGuideStage => !IsSpecial && Stage == SpawnGuideStage;

    /// <summary>Starts the guide to the heroes' skills, once per player. Returns true if it has started and paused the fight.</summary>
    public bool TryTriggerGuideFirstLevelBattleHeroSkill() =>
        GuideConfig.TryMarkSeen(GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL)
        && StartBattleGuide(TriggerGuideEnum.FirstLevelBattleUseHeroSkill);

    /// <summary>
    /// At the guide's stage, starts the guide to reinforcements after a few seconds, unless some have already been called in this fight.
    /// </summary>
    public void TryTriggerGuideFirstLevelBattleSpawnArmy()
    {
        if (!IsSpawnGuideStage) return;

        spawnGuideTimer = NTimer.CountDown(SpawnGuideDelay, () =>
        {
            bool hasCalled = Window.Reinforcements.CalledCount > 0;
            rootObj.Active = !hasCalled && StartBattleGuide(TriggerGuideEnum.FirstLevelBattleSpawnArmy);
        });
    }

    public void ReportSpawnGuide()
    {
        if (IsSpawnGuideStage) BILog.UserFte("UILevel.SpawnGuide", "UILevel");
    }

    /// <summary>Called when reinforcements are requested, which completes the guide.</summary>
    /// <param name="toPlace">Whether the player has clicked a spot on the field. If so, they don't need the guide any more.</param>
    public void OnSpawn(bool toPlace)
    {
        if (toPlace) GuideConfig.SkipGuide(TriggerGuideEnum.FirstLevelBattleSpawnArmy, "0");
        if (IsSpawnGuideStage) HideGuide();
    }

    public void ClearGuideHeroSkillTimer() => NTimer.Destroy(stepTimer);

    public void ClearGuideLevelBattleSpawnArmyAndHeroSkill()
    {
        NTimer.Destroy(spawnGuideTimer);
        ClearGuideHeroSkillTimer();
        if (!isBattleGuided) return;

        rootObj.Active = false;
        isBattleGuided = false;
        SetGuideBattleTimePause(false);
        GuideMgr.I.StopGuide();

        // An open guide would intercept the back key, which the pause menu needs.
        HideGuide();
    }

    /// <summary>Once the guide's window has closed, a click resumes the fight.</summary>
    public override void OnFightUpdate(float deltaTime)
    {
        if (isBattleGuided && Input.PointerUp && !UIGuid.HaveWakeGuid())
            ClearGuideLevelBattleSpawnArmyAndHeroSkill();
    }

    public override void OnPause() => ClearGuideLevelBattleSpawnArmyAndHeroSkill();

    protected override void OnLoad()
    {
        var listener = rootObj.AddListener(EventTriggerType.Click, (_, pointer) => Window.Reinforcements.SpawnAt(pointer.Position));
        listener.Alive?.AcceptsEachClick = true;
    }

    protected override void OnHidden() => ClearGuideLevelBattleSpawnArmyAndHeroSkill();

    static void HideGuide()
    {
        if (UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
    }

    static void SetGuideBattleTimePause(bool isHeld) => GameLevelUtils.SetTimeScale(isHeld ? 0 : 1);

    bool StartBattleGuide(TriggerGuideEnum trigger)
    {
        if (!GuideConfig.DoTriigerGuide(trigger, 0)) return false;

        isBattleGuided = true;
        SetGuideBattleTimePause(true);
        return true;
    }

    /// <summary>Resumes the fight. If there is another step, pauses it again a moment later.</summary>
    [PopupEvent(TEventType.GuideStepBeforeEnd)]
    void OnGuideStepBeforeEnd()
    {
        if (!isBattleGuided) return;

        SetGuideBattleTimePause(false);
        ClearGuideHeroSkillTimer();
        stepTimer = NTimer.CountDown(StepInterval, () =>
        {
            if (UIGuid.HaveWakeGuid())
                SetGuideBattleTimePause(true);
            else
                ClearGuideLevelBattleSpawnArmyAndHeroSkill();
        });
    }

    [PopupEvent(TEventType.LevelBattleOver)]
    void OnLevelBattleOver()
    {
        ClearGuideLevelBattleSpawnArmyAndHeroSkill();
        HideGuide();
    }
}
