using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelAdvice Advice;
}

/// <summary>
/// Advises players who have lost or abandoned a stage. Shows them the stage's solution, which is a recommended arrangement of the soldiers,
/// or a way to make the army stronger.
/// </summary>
public sealed class LevelAdvice(SceneObject root) : LevelPart(root)
{
    /// <summary>Progress of a player who has come from a result to draw soldiers.</summary>
    enum DrawStep
    {
        None,
        Drawing,

        /// <summary>Drawn soldiers have landed. The lottery may still be offering the other soldiers of a lucky draw.</summary>
        Landed,
    }

    readonly HashSet<ArmyHelp> told = [];
    int lastAdvisedStage;

    DrawStep drawStep;

    /// <summary>Whether rearranging the army was advisable when the last fight was started on this screen.</summary>
    public bool IsPlacementFirst { get; private set; }

    bool CanPlacementHelp =>
        !StageAnswers.IsTried(Stage)
        && FormationGameData.I.HasPlacementChoice
        && !MergeAdvice.IsBetterThanPlacing
        && Window.PlacementGuide.HasMoves;

    /// <summary>Whether the player can't afford a single draw now, but could with the supplies by the roadside.</summary>
    bool LacksGold => !IsSpecial && DrawAdvice.CanSuppliesHelp && MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    /// <summary>Called when the board has opened and no popup covers it.</summary>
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

    void AdviseAfterLoss(bool hasJustDrawn)
    {
        if (UIGuid.HaveWakeGuid()) return;

        bool isDue = LossAdvice.I.TryConsume(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL);
        if (!isDue) return;

        if (lastAdvisedStage != Stage) told.Clear();
        lastAdvisedStage = Stage;

        // If the player could double the army, suggest drawing before showing the solution, unless they have already had that advice.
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

    /// <summary>Shows the recommended arrangement, without recording that the player has read it.</summary>
    void ShowPlacingAdviceOnly()
    {
        Window.PlacementGuide.Advise();
        Window.DrawCard.SetAdvice(LacksGold ? "Guide_level_draw_poor" : UIFormationDrawCard.NoTip);
    }

    /// <summary>
    /// The best way to get stronger that hasn't been suggested to the player yet, or the best one if all have been. Null if there is none.
    /// </summary>
    ArmyHelp? NextHelp(bool mayDraw)
    {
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
