using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelPlacingGuide PlacingGuide;
}

/// <summary>
/// Tells a player who has lost a stage how to place his soldiers there: one move after the other, until all stand as the text wants them,
/// he has made the first few, or the fight begins. Whoever moves somebody else has an answer of his own, and is left alone. Stages without
/// a row of the guide say nothing.
/// </summary>
public sealed class LevelPlacingGuide(SceneObject root) : LevelPart(root)
{
    /// <summary>So few moves help nearly as much as all, and nobody wants to be led by the hand for longer.</summary>
    public const int MostMoves = 4;

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    /// <summary>What is still to be done, through presses and other windows. Null without advice.</summary>
    UIGuidItem? advice;

    int moves;

    /// <summary>How often the player has waved the hand away from the same move by a press on the board.</summary>
    int waves;

    /// <summary>The last move that the hand has shown.</summary>
    ShownMove? last;

    bool isPointing;

    /// <summary>The player has moved somebody as the last advice says.</summary>
    public bool IsFollowed { get; private set; }

    /// <summary>Somebody stands elsewhere than the advice for this stage wants him.</summary>
    public bool HasMoves
    {
        get
        {
            if (IsSpecial || AdviceFor(Stage).Dialogue is not { } text) return false;
            return PlacingAdvice.MoveFor(text) is { Goal: not null };
        }
    }

    bool IsOnWords => isPointing && WndMgr.Get<UIGuid>()?.IsLineUnderPointer == true;

    /// <summary>The step of the guide for a lost stage. It has no text where the stage has no advice of its own.</summary>
    public static UIGuidItem AdviceFor(int stage) => GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, $"lost{stage}").FirstOrDefault();

    /// <returns>False where the stage has no advice of its own.</returns>
    public bool Advise()
    {
        var step = AdviceFor(Stage);
        if (IsSpecial || step.Dialogue == null || PlacingAdvice.MoveFor(step.Dialogue) is not { } move)
            return false;

        advice = move.Goal == null ? null : step;
        moves = 1;
        waves = 0;
        IsFollowed = false;
        Show(step, move);
        return true;
    }

    /// <summary>Shows the next move, if one is still to be done and nothing else is in the way.</summary>
    public void GoOn()
    {
        if (advice is not { } step || IsSpecial || UIGuid.HaveWakeGuid() || !InputHandleDataLocator.IsOnTop<UILevel>())
            return;

        if (last!.IsDone)
        {
            IsFollowed = true;
            waves = 0;
        }
        else if (waves > 1 || last.IsRefused)
        {
            advice = null;
            return;
        }

        if (PlacingAdvice.MoveFor(step.Dialogue!) is not { Goal: not null } move)
        {
            End();
            return;
        }

        if (move != last.Move) moves++;
        if (moves <= MostMoves)
            Show(step, move);
        else
            End();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (last == null) return;

        bool isDragging = InputMgr.I.SynthesisCtrl.IsActorDraging;
        last.HasLifted |= isDragging;
        if (Input.PointerDown) last.IsPressed = !IsOnWords;
        if (isPointing) WatchHand(last);

        bool isAtRest = !Input.PointerHeld && !isDragging;
        bool isNextDue = !isPointing && last.IsPressed && isAtRest;
        if (isNextDue && area.SceneObject.Parent!.IsActiveInScene) GoOn();
        Place();
    }

    public override void OnStarting()
    {
        advice = null;
        isPointing = false;
    }

    protected override void OnHidden() => isPointing = false;

    /// <summary>Notices when the hand has gone, and whether the player still wants advice then.</summary>
    void WatchHand(ShownMove shown)
    {
        if (!UIGuid.HaveWakeGuid())
        {
            isPointing = false;

            // Under another window the advice waits.
            shown.IsPressed |= !InputHandleDataLocator.IsOnTop<UILevel>();
            if (!shown.IsPressed) advice = null;
        }
        else if (!Input.PointerHeld)
        {
            // A mere click on the soldier leaves the hand there.
            shown.IsPressed = false;
        }
    }

    void Show(UIGuidItem step, PlacingMove move)
    {
        last = new(move);
        isPointing = true;
        Place();
        Window.Hand.Point(step with { DragsTo = move.Goal?.CenterPosition });
    }

    void End()
    {
        advice = null;
        if (!DrawAdvice.IsGoldLeftLying)
        {
            Window.Hand.Point("placed");
            return;
        }

        // The hand says now what the line beside the button has said so far.
        Window.DrawCard.Advise("");
        Window.Advice.PointAt(ArmyHelp.Draw);
    }

    /// <summary>Keeps the area over the soldier, wherever the camera sees him.</summary>
    void Place()
    {
        if (isPointing && TerrainMgr.I.GetPhalanx(last!.Move.Soldiers.posId) is { } cell)
        {
            var feet = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position);
            area.AnchoredPosition = feet + LevelMergeGuide.FromFeet;
        }
    }

    /// <summary>Called before the board looks who is pressed. Any hand goes, so whoever stands beside it can be dragged.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (!isPointing)
        {
            UIGuid.MakeWay();
        }
        else if (!IsOnWords && !UIHelper.IsUnderPointer(area))
        {
            isPointing = false;
            waves++;
            WndMgr.Hide<UIGuid>();
        }
    }

    /// <summary>Passes the press that the guide has taken on to the board, which lifts the soldier under the finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (isPointing) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        isPointing = false;
    }

    /// <summary>A move, and what the player has done since the hand came to show it.</summary>
    sealed class ShownMove(PlacingMove move)
    {
        readonly long[] before = [.. Cells];

        public PlacingMove Move => move;

        public bool HasLifted { get; set; }

        /// <summary>
        /// The player has pressed the board. Who sends the hand away by a key, or by a click on its words, has read enough.
        /// </summary>
        public bool IsPressed { get; set; }

        public bool IsDone => move.Goal!.id == before[move.Soldiers.posId];

        /// <summary>The player has moved somebody else.</summary>
        public bool IsRefused => HasLifted && !before.SequenceEqual(Cells);

        static IEnumerable<long> Cells => FormationGameData.I.GetFormation().Select(cell => cell.id);
    }
}
