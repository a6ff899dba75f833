using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelAdvice Advice;
}

/// <summary>
/// Advises players who have lost or abandoned a stage. Alternates between the stage's solution, which is a recommended arrangement of the
/// soldiers, and ways to make the army stronger.
/// </summary>
public sealed class LevelAdvice(SceneObject root) : LevelPart(root)
{
    /// <summary>Progress of a player who has come from a result to draw soldiers. Once this is done, they get further advice.</summary>
    enum DrawStep
    {
        None,
        Drawing,

        /// <summary>All drawn soldiers are in place. The lottery may still be offering the other soldiers of a lucky draw.</summary>
        Landed,
    }

    /// <summary>
    /// Advice already given for this stage. Each defeat adds another way to get stronger, until the player has seen them all.
    /// </summary>
    readonly HashSet<ArmyHelp> told = [];
    int lastAdvisedStage;

    DrawStep drawStep;

    /// <summary>Whether the army should have been arranged differently in the last fight. If so, the result mentions this first.</summary>
    public bool IsPlacementFirst { get; private set; }

    bool CanPlacementHelp =>
        !StageAnswers.IsTried(Stage)
        && FormationGameData.I.HasPlacementChoice
        && !MergeAdvice.IsBetterThanPlacing
        && Window.PlacementGuide.HasMoves;

    /// <summary>Whether the player can't afford a single draw, although there is gold to collect in the roadside chest.</summary>
    bool LacksGold => !IsSpecial && DrawAdvice.CanSuppliesHelp && MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    /// <summary>Called when the board has opened and nothing covers it.</summary>
    public void Advise()
    {
        if (drawStep == DrawStep.None)
            AdviseAfterLoss(hasJustDrawn: false);
        else if (MergeAdvice.IsBetterThanDrawing)
            PointAt(ArmyHelp.MergeAll);
        else if (rootObj.Child("DrawCard").Active && !UIGuid.HaveWakeGuid())
            Window.Hand.Point(new UIGuidItem { UIName = nameof(UILevel), UIItem = "Root/Battle/DrawCard", HideBGMask = true });
    }

    public void PointAt(ArmyHelp help)
    {
        string hint = help switch
        {
            ArmyHelp.MergeAll => "camp",
            ArmyHelp.Draw => "advice",
            ArmyHelp.PlaceHero when GameLevelMgr.I.CheckHaveHeroCanPutOnTeam() => "heroes",
            ArmyHelp.PlaceHero => "stronger",
            ArmyHelp.RaiseCastle => "castle",
            _ => "train",
        };
        Window.Hand.Point(hint);
    }

    public void OnDrawnLanded()
    {
        if (drawStep == DrawStep.Drawing) drawStep = DrawStep.Landed;
    }

    public override void OnStarting()
    {
        PostponeAdvice();
        StageAnswers.RecordFight(Window.PlacementGuide.IsFollowed);
        IsPlacementFirst = CanPlacementHelp;
        DrawAdvice.RecordGold();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (drawStep != DrawStep.Landed || !rootObj.Active) return;
        if (PopupManager.I.AnyPopup || WndMgr.IsUIShow<UILotteryPopNew>()) return;

        drawStep = DrawStep.None;
        AdviseAfterLoss(hasJustDrawn: true);
    }

    protected override void OnShown()
    {
        drawStep = GameLevelMgr.I.showCardTip ? DrawStep.Drawing : DrawStep.None;
        GameLevelMgr.I.showCardTip = false;
    }

    protected override void OnHidden() => PostponeAdvice();

    /// <summary>Postpones the advice that follows a draw until the next soldiers have landed.</summary>
    void PostponeAdvice()
    {
        if (drawStep == DrawStep.Landed) drawStep = DrawStep.Drawing;
    }

    /// <param name="hasJustDrawn">Whether the player has just drawn soldiers. If so, drawing isn't suggested again.</param>
    void AdviseAfterLoss(bool hasJustDrawn)
    {
        if (UIGuid.HaveWakeGuid()) return;

        bool isDue = LossAdvice.I.TryConsume(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL);
        if (!isDue) return;

        if (lastAdvisedStage != Stage) told.Clear();
        lastAdvisedStage = Stage;

        // If the player could double the army, suggest drawing before showing the solution, unless they have already heard that advice.
        bool mayDraw = !IsSpecial && !hasJustDrawn;
        bool isDrawFirst = mayDraw && DrawAdvice.IsBetterThanPlacing && !told.Contains(ArmyHelp.Draw);
        if (CanPlacementHelp && !isDrawFirst)
            ShowSolution();
        else if (NextHelp(mayDraw) is { } help)
            GiveAdvice(help);
        else
            ShowPlacingAdviceOnly();
    }

    void ShowSolution()
    {
        Window.PlacementGuide.Advise();
        StageAnswers.RecordRead(Stage);
        Window.DrawCard.SetAdvice(DrawAdvice.IsGoldUnused ? "Guide_level_draw_again" : UIFormationDrawCard.NoTip);
    }

    void GiveAdvice(ArmyHelp help)
    {
        bool hasHeardAll = told.Contains(help);
        if (hasHeardAll) told.Clear();
        told.Add(help);
        PointAt(help);
        Window.DrawCard.SetAdvice(UIFormationDrawCard.NoTip);
    }

    /// <summary>Only shows the recommended arrangement, since nothing would make the army stronger.</summary>
    void ShowPlacingAdviceOnly()
    {
        Window.PlacementGuide.Advise();
        Window.DrawCard.SetAdvice(LacksGold ? "Guide_level_draw_poor" : UIFormationDrawCard.NoTip);
    }

    /// <summary>
    /// The best way to get stronger that the player hasn't been told yet, or the best of all if they have heard every one.
    /// </summary>
    ArmyHelp? NextHelp(bool mayDraw)
    {
        // A special level must not send the player elsewhere, so only merging can be suggested there.
        ArmyHelp[] options = [.. ArmyAdvice.BestFirst().Where(help => help switch
        {
            ArmyHelp.MergeAll => true,
            ArmyHelp.Draw => mayDraw,
            _ => !IsSpecial,
        })];
        if (options is []) return null;

        int next = Array.FindIndex(options, help => !told.Contains(help));
        return options[Math.Max(next, 0)];
    }
}
