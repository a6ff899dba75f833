namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelGuides Guides;
}

/// <summary>Guides that start when the board has opened: for new features of a stage, for help after a defeat, and for merging.</summary>
public sealed class LevelGuides(SceneObject root) : LevelPart(root)
{
    const int DrawGuideStage = 2, HeroesGuideStage = 6;

    static readonly int[] mergeReminderStages = [10, 15, 20];

    readonly HashSet<int> drawHintStages = [];

    bool areGuidesDue;

    public override void OnPreparing() => areGuidesDue = true;

    public override void OnStarting() => areGuidesDue = false;

    /// <summary>Starts the pending guides as soon as no popup covers the board.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!areGuidesDue || !rootObj.Active || PopupManager.I.AnyPopup) return;

        areGuidesDue = false;
        if (!IsSpecial) TryTriggerGuideLevelDrawCard();
        Window.Advice.Advise();
        Window.PlacementGuide.GoOn();
        if (IsSpecial) return;

        // Only one hand can point at a time.
        ShowFirstHeroes();
        TryTriggerOptionalGuideLevelDrawCard();
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
        if (mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid())
            Window.MergeGuide.ShowGuideLineSoliderSynthesis();
    }

    protected override void OnHidden() => areGuidesDue = false;

    void TryTriggerGuideLevelDrawCard()
    {
        if (Stage != DrawGuideStage || GamePlayerPrefs.GetBoolByRole(UIFormationDrawCard.PrefKeyDrawCard))
            return;

        BILog.UserFte("UILevel.DrawCardGuide", "UILevel");
        ShowHintOnce();
    }

    /// <summary>Points at the heroes in the bag.</summary>
    void ShowFirstHeroes()
    {
        if (Stage == HeroesGuideStage && !UIGuid.HaveWakeGuid() && GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
            ShowHintOnce();
    }

    /// <summary>Points at the stage's new feature, once per player.</summary>
    void ShowHintOnce()
    {
        if (GuideConfig.TryMarkSeen($"{TriggerGuideEnum.EnterLevel}_{Stage}"))
            Window.Hand.Point($"{Stage}");
    }

    void TryTriggerOptionalGuideLevelDrawCard()
    {
        bool isUseful = MetaConfig.Level_Recruit_Fte.Contains(Stage) && DrawAdvice.CanDraw(1);
        if (isUseful && !UIGuid.HaveWakeGuid() && drawHintStages.Add(Stage))
            Window.Hand.Point(CH<CR8Guide>.I(MetaConfig.Mercenary_Recruitment_Fte)!.TriggerParam);
    }
}
