using Dizi.Game.Utils;
using Dizi.Game.Data;
using Guide;

namespace Dizi.UI;

public sealed partial class UILevel
{
    const int DrawGuideStage = 2, SpawnGuideStage = 3;
    const float SpawnGuideDelay = 3, RunBetweenSteps = .07f, HandSeconds = 2;

    static readonly int[] mergeReminderStages = [10, 15, 20];

    [PopupField("Root/BattleIn/_PassClickForSpawnGuide")] SceneObject passClickForSpawnGuide;
    [PopupField("Root/Battle/MergePair")] RectTransform mergeGuideArea;

    readonly HashSet<int> guidedDrawCardIdList = [];
    int timerIdGuideBattleSpawnArmy, timerIdGuideHeroSkill;
    bool guidesAreDue, advisesDraw, advisesCamp, isBattleGuided, startGuideSoliderSynthesis;
    Tween? mergeHand;

    bool IsSpawnGuideStage => !isSpecial && Stage == SpawnGuideStage;

    /// <summary>Once for each player, as soon as two equal soldiers stand on the board.</summary>
    public void TryTriggerGuideFormationArmySoliderSynthesis()
    {
        const string Record = GuideConfig.LOCAL_SAVE_KEY_FORMATION_SOLDIER_SYNTHESIS;
        if (isSpecial || !_battleObj.IsActiveInScene || UIGuid.HaveWakeGuid() || GuideConfig.CheckGuideRecord(Record, out _)) return;
        if (MergePair() == null) return;

        PlaceMergeGuide();
        GuideConfig.SaveGuideRecord(Record);
        startGuideSoliderSynthesis = GuideConfig.DoTriigerGuide(TriggerGuideEnum.FormationArmySoliderSynthesis, 0);
    }

    /// <summary>Once for each player. True when it has started and holds the fight.</summary>
    public bool TryTriggerGuideFirstLevelBattleHeroSkill()
    {
        const string Record = GuideConfig.LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL;
        if (GuideConfig.CheckGuideRecord(Record, out _)) return false;

        GuideConfig.SaveGuideRecord(Record);
        return StartBattleGuide(TriggerGuideEnum.FirstLevelBattleUseHeroSkill);
    }

    public void ClearGuideHeroSkillTimer() => NTimer.Destroy(timerIdGuideHeroSkill);

    public void ClearGuideLevelBattleSpawnArmyAndHeroSkill()
    {
        NTimer.Destroy(timerIdGuideBattleSpawnArmy);
        ClearGuideHeroSkillTimer();
        if (!isBattleGuided) return;

        isBattleGuided = passClickForSpawnGuide.Active = false;
        SetGuideBattleTimePause(false);
        GuideMgr.I.StopGuide();
    }

    public void HideGuideLineSoliderSynthesis()
    {
        if (mergeHand == null) return;

        mergeHand.Kill();
        mergeHand = null;
        GameInstance.GuideDragLineObject.Active = false;
    }

    static (Vector3 From, Vector3 To)? MergePair() =>
        FormationGameData.I.GetMergeFormationSolider(out int a, out int b)
            && TerrainMgr.I.GetPhalanx(a) is { } from && TerrainMgr.I.GetPhalanx(b) is { } to
            ? (from.root.Transform.Position, to.root.Transform.Position)
            : null;

    /// <summary>Over both soldiers, wherever the camera sees them: it moves when the player gives the window another shape.</summary>
    void PlaceMergeGuide()
    {
        if (MergePair() is not var (from, to)) return;

        Vector2 a = UIHelper.WordToScenePoint(rectTransform, from), b = UIHelper.WordToScenePoint(rectTransform, to);
        mergeGuideArea.AnchoredPosition = (a + b) / 2 + new Vector2(0, 30);
        mergeGuideArea.Size = Vector2.Abs(a - b) + new Vector2(150, 170);
    }

    /// <summary>They wait for a popup that still covers the board.</summary>
    void StartPreparationGuides()
    {
        if (!guidesAreDue || !_battleObj.Active || PopupManager.I.AnyPopup) return;

        guidesAreDue = false;
        if (!isSpecial)
        {
            TryTriggerGuideLevelDrawCard();
            TryTriggerOptionalGuideLevelDrawCard();
            TryTriggerGuideFormationArmySoliderSynthesis();
        }

        if (advisesCamp && !advisesDraw && !UIGuid.HaveWakeGuid() && FormationGameData.I.IsStrengthInCamp())
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "camp");
        if (advisesDraw && _battleObj.Child("DrawCard").Active && !UIGuid.HaveWakeGuid())
            UIGuid.StartGuid(
                new() { guidItems = [new() { UIName = nameof(UILevel), UIItem = "Root/Battle/DrawCard", HideBGMask = true }] }, true);

        // One hand points at a time.
        if (!isSpecial && mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid()) ShowGuideLineSoliderSynthesis();
    }

    void TryTriggerGuideLevelDrawCard()
    {
        if (Stage != DrawGuideStage || GamePlayerPrefs.GetBoolByRole(UIFormationDrawCard.PrefKeyDrawCard)) return;

        BILog.UserFte("UILevel.DrawCardGuide", "UILevel");
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, Stage);
    }

    void TryTriggerOptionalGuideLevelDrawCard()
    {
        bool canPay = CurrencyGameData.I.ResGold >= HeroGameData.I.GetCurrDrawCost(1);
        if (MetaConfig.Level_Recruit_Fte.Contains(Stage) && canPay && !UIGuid.HaveWakeGuid() && guidedDrawCardIdList.Add(Stage))
            GuideConfig.DoTriigerGuide(MetaConfig.Mercenary_Recruitment_Fte, noCheckSave: true);
    }

    void TryTriggerGuideFirstLevelBattleSpawnArmy()
    {
        if (!IsSpawnGuideStage) return;

        timerIdGuideBattleSpawnArmy = NTimer.CountDown(SpawnGuideDelay, () =>
            passClickForSpawnGuide.Active = battleSpawnCount == 0 && StartBattleGuide(TriggerGuideEnum.FirstLevelBattleSpawnArmy));
    }

    void ReportSpawnGuide()
    {
        if (IsSpawnGuideStage) BILog.UserFte("UILevel.SpawnGuide", "UILevel");
    }

    bool StartBattleGuide(TriggerGuideEnum trigger)
    {
        if (!GuideConfig.DoTriigerGuide(trigger, 0)) return false;

        isBattleGuided = true;
        SetGuideBattleTimePause(true);
        return true;
    }

    static void SetGuideBattleTimePause(bool isHeld) => GameLevelUtils.SetTimeScale(isHeld ? 0 : 1);

    void OnGuideStepBeforeEnd()
    {
        if (startGuideSoliderSynthesis) ShowGuideLineSoliderSynthesis();
        startGuideSoliderSynthesis = false;
        if (!isBattleGuided) return;

        // The fight runs for a moment, so that the step's click takes effect; a further step holds it again.
        SetGuideBattleTimePause(false);
        ClearGuideHeroSkillTimer();
        timerIdGuideHeroSkill = NTimer.CountDown(RunBetweenSteps, () =>
        {
            if (UIGuid.HaveWakeGuid())
                SetGuideBattleTimePause(true);
            else
                ClearGuideLevelBattleSpawnArmyAndHeroSkill();
        });
    }

    /// <summary>A hand slides from one of two equal soldiers to the other, until the player touches the board.</summary>
    void ShowGuideLineSoliderSynthesis()
    {
        HideGuideLineSoliderSynthesis();
        if (MergePair() is not var (from, to)) return;

        GameInstance.GuideDragLineObject.Active = true;
        GameInstance.GuideDragLineRenderer.Points = [from, to];
        var room = GameInstance.GuideDragHandTran;
        var hand = room.SceneObject.Get<RectTransform>("Hand");
        mergeHand = Tween.Run(hand, HandSeconds, PlayGuideLineHand).Ease(Ease.Linear).Repeat();

        // It rests at the goal for the second half.
        void PlayGuideLineHand(float time) =>
            hand.AnchoredPosition = UIHelper.WordToScenePoint(room, Vector3.Lerp(from, to, Ease.OutQuad.At(Math.Min(1, 2 * time))));
    }

    void EndGuides()
    {
        guidesAreDue = startGuideSoliderSynthesis = false;
        HideGuideLineSoliderSynthesis();
        ClearGuideLevelBattleSpawnArmyAndHeroSkill();
    }
}
