using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle")] internal LevelAdvice Advice;
}

/// <summary>
/// Advises a player who has lost a stage or given it up. The answer to the stage, which says who should stand where, takes turns with what
/// would make his army stronger.
/// </summary>
public sealed class LevelAdvice(SceneObject root) : LevelPart(root)
{
    /// <summary>The steps of a player who has come from a result to draw soldiers. He gets further advice when they are done.</summary>
    enum DrawStep
    {
        None,
        Drawing,

        /// <summary>All whom he has drawn are in place. The lottery may still offer the others of a lucky draw.</summary>
        Landed,
    }

    /// <summary>What he has heard of at this stage. Each loss tells him of another way, until he knows them all.</summary>
    readonly HashSet<ArmyHelp> told = [];
    int toldStage;

    DrawStep drawStep;

    /// <summary>When the last fight began, others should have stood in front. The result says so first.</summary>
    public bool ArePlacesFirst { get; private set; }

    bool DoPlacesHelp =>
        !StageAnswers.IsTried(Stage)
        && FormationGameData.I.HasChoiceOfPlaces
        && !MergeAdvice.ComesBeforePlaces
        && Window.PlacingGuide.HasMoves;

    /// <summary>The player can't pay for a single soldier, but gold waits by the road.</summary>
    bool LacksGold => !IsSpecial && DrawAdvice.DoSuppliesHelp && MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    /// <summary>Called when the board has opened and nothing lies over it.</summary>
    public void Advise()
    {
        if (drawStep == DrawStep.None)
            AdviseAfterLoss(hasJustDrawn: false);
        else if (MergeAdvice.ComesBeforeDraws)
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
        PutOffAdvice();
        StageAnswers.NoteFight(Window.PlacingGuide.IsFollowed);
        ArePlacesFirst = DoPlacesHelp;
        DrawAdvice.NoteGold();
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

    protected override void OnHidden() => PutOffAdvice();

    /// <summary>Lets the advice after a draw wait until soldiers have landed again.</summary>
    void PutOffAdvice()
    {
        if (drawStep == DrawStep.Landed) drawStep = DrawStep.Drawing;
    }

    /// <param name="hasJustDrawn">He isn't sent to draw again.</param>
    void AdviseAfterLoss(bool hasJustDrawn)
    {
        if (UIGuid.HaveWakeGuid()) return;

        bool isDue = LossAdvice.I.TryTake(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL);
        if (!isDue) return;

        if (toldStage != Stage) told.Clear();
        toldStage = Stage;

        // Gold for half an army comes before the answer, unless he has just let it lie.
        bool mayDraw = !IsSpecial && !hasJustDrawn;
        bool isDrawFirst = mayDraw && DrawAdvice.ComesBeforePlaces && !told.Contains(ArmyHelp.Draw);
        if (DoPlacesHelp && !isDrawFirst)
            ShowAnswer();
        else if (NextWay(mayDraw) is { } way)
            Tell(way);
        else
            ShowPlacesAlone();
    }

    void ShowAnswer()
    {
        Window.PlacingGuide.Advise();
        StageAnswers.NoteRead(Stage);
        Window.DrawCard.Advise(DrawAdvice.IsGoldLeftLying ? "Guide_level_draw_again" : UIFormationDrawCard.Silence);
    }

    void Tell(ArmyHelp way)
    {
        bool hasHeardAll = told.Contains(way);
        if (hasHeardAll) told.Clear();
        told.Add(way);
        PointAt(way);
        Window.DrawCard.Advise(UIFormationDrawCard.Silence);
    }

    /// <summary>Nothing would make the army stronger.</summary>
    void ShowPlacesAlone()
    {
        Window.PlacingGuide.Advise();
        Window.DrawCard.Advise(LacksGold ? "Guide_level_draw_poor" : UIFormationDrawCard.Silence);
    }

    /// <summary>The best way to a stronger army of which he hasn't heard yet, or the best of all when he knows them.</summary>
    ArmyHelp? NextWay(bool mayDraw)
    {
        // From a special level he is led nowhere else, so only merging helps there.
        ArmyHelp[] ways = [.. ArmyAdvice.BestFirst().Where(way => way switch
        {
            ArmyHelp.MergeAll => true,
            ArmyHelp.Draw => mayDraw,
            _ => !IsSpecial,
        })];
        if (ways is []) return null;

        int next = Array.FindIndex(ways, way => !told.Contains(way));
        return ways[Math.Max(next, 0)];
    }
}
