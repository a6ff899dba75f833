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
    /// <summary>How far a player is who has come from a result to draw soldiers. He gets further advice when that is done.</summary>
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
    bool LacksGold =>
        !IsSpecial
        && FormationGameData.I.HasRoom
        && !DrawAdvice.CanDraw(1)
        && MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    /// <summary>Called when the board has opened and nothing lies over it.</summary>
    public void Advise()
    {
        if (drawStep == DrawStep.None)
            AdviseAfterLoss();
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
            ArmyHelp.PlaceHero => "heroes",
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

        // The step ends after the advice, which doesn't send him to draw again.
        AdviseAfterLoss();
        drawStep = DrawStep.None;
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

    void AdviseAfterLoss()
    {
        if (UIGuid.HaveWakeGuid()) return;

        bool isDue = LossAdvice.I.TryTake(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL);
        if (!isDue) return;

        if (toldStage != Stage) told.Clear();
        toldStage = Stage;

        // Gold for half an army comes before the answer, unless he has just let it lie.
        bool isDrawFirst = IsOffered(ArmyHelp.Draw) && DrawAdvice.ComesBeforePlaces && !told.Contains(ArmyHelp.Draw);
        string besideDraw = "";
        if (!isDrawFirst && TryShowAnswer())
        {
            if (DrawAdvice.IsGoldLeftLying) besideDraw = "Guide_level_draw_again";
        }
        else if (!TryPointAtNext())
        {
            Window.PlacingGuide.Advise();
            if (LacksGold) besideDraw = "Guide_level_draw_poor";
        }

        Window.DrawCard.Advise(besideDraw);
    }

    /// <summary>Shows who should stand where, if that helps.</summary>
    bool TryShowAnswer()
    {
        if (!DoPlacesHelp || !Window.PlacingGuide.Advise()) return false;

        StageAnswers.NoteRead(Stage);
        return true;
    }

    /// <returns>False if nothing would make the army stronger, and only the places are left.</returns>
    bool TryPointAtNext()
    {
        ArmyHelp[] ways = [.. ArmyAdvice.BestFirst().Where(IsOffered)];
        if (ways is []) return false;

        if (ways.All(told.Contains)) told.Clear();
        var next = ways.First(help => !told.Contains(help));
        told.Add(next);
        PointAt(next);
        return true;
    }

    /// <summary>Whether that help is offered. From a special level the player is led nowhere else, so only merging helps there.</summary>
    bool IsOffered(ArmyHelp help) => help switch
    {
        ArmyHelp.MergeAll => true,
        ArmyHelp.Draw => !IsSpecial && drawStep == DrawStep.None,
        _ => !IsSpecial,
    };
}
