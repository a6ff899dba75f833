namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelGuides Guides;
}

/// <summary>What the player is shown when the board has opened: what a stage teaches, what helps after a loss, whom to merge.</summary>
public sealed class LevelGuides(SceneObject root) : LevelPart(root)
{
    const int DrawGuideStage = 2, HeroesGuideStage = 6;

    static readonly int[] mergeReminderStages = [10, 15, 20];

    /// <summary>The stages at which a hand has pointed at the draw button.</summary>
    readonly HashSet<int> drawHintStages = [];

    bool areDue;

    public override void OnPreparing() => areDue = true;

    public override void OnStarting() => areDue = false;

    /// <summary>Starts the guides that are due, as soon as no popup covers the board.</summary>
    public override void OnUpdate(float deltaTime)
    {
        if (!areDue || !rootObj.Active || PopupManager.I.AnyPopup) return;

        areDue = false;
        if (!IsSpecial) TryTriggerGuideLevelDrawCard();
        Window.Advice.Advise();
        Window.PlacingGuide.GoOn();
        if (IsSpecial) return;

        // One hand points at a time.
        ShowFirstHeroes();
        TryTriggerOptionalGuideLevelDrawCard();
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
        if (mergeReminderStages.Contains(Stage) && !UIGuid.HaveWakeGuid())
            Window.MergeGuide.ShowGuideLineSoliderSynthesis();
    }

    protected override void OnHidden() => areDue = false;

    void TryTriggerGuideLevelDrawCard()
    {
        if (Stage != DrawGuideStage || GamePlayerPrefs.GetBoolByRole(UIFormationDrawCard.PrefKeyDrawCard))
            return;

        BILog.UserFte("UILevel.DrawCardGuide", "UILevel");
        TeachOnce();
    }

    /// <summary>Points at the first heroes, who have just joined and wait where no player has looked so far.</summary>
    void ShowFirstHeroes()
    {
        if (Stage == HeroesGuideStage && !UIGuid.HaveWakeGuid() && GameLevelMgr.I.CheckHaveHeroCanPutOnTeam())
            TeachOnce();
    }

    /// <summary>Points at what this stage brings, once for each player.</summary>
    void TeachOnce()
    {
        if (GuideConfig.NoteFirst($"{TriggerGuideEnum.EnterLevel}_{Stage}"))
            Window.Hand.Point($"{Stage}");
    }

    void TryTriggerOptionalGuideLevelDrawCard()
    {
        bool isUseful = MetaConfig.Level_Recruit_Fte.Contains(Stage) && DrawAdvice.CanDraw(1);
        if (isUseful && !UIGuid.HaveWakeGuid() && drawHintStages.Add(Stage))
            Window.Hand.Point(CH<CR8Guide>.I(MetaConfig.Mercenary_Recruitment_Fte)!.TriggerParam);
    }
}
