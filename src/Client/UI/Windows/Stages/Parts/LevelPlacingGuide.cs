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

    enum Hand
    {
        Pointing,

        /// <summary>It still points, but the player presses the board, which may send it away.</summary>
        Pressed,

        /// <summary>It has gone, and comes back as soon as the player has let go of what he moves.</summary>
        Due,

        /// <summary>The player has left the screen. It comes back when the board opens, or at the next press.</summary>
        Away,
    }

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    /// <summary>The last move that the hand has shown, through presses and other windows. Null without advice.</summary>
    ShownMove? shown;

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

    bool IsPointing => shown?.Hand is Hand.Pointing or Hand.Pressed;

    bool IsOnWords => IsPointing && WndMgr.Get<UIGuid>()?.IsLineUnderPointer == true;

    /// <summary>The step of the guide for a lost stage. It has no text where the stage has no advice of its own.</summary>
    public static UIGuidItem AdviceFor(int stage) => GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, $"lost{stage}").FirstOrDefault();

    /// <summary>Begins the advice for this stage, if it has one of its own.</summary>
    public void Advise()
    {
        var step = AdviceFor(Stage);
        if (IsSpecial || step.Dialogue == null || PlacingAdvice.MoveFor(step.Dialogue) is not { } move)
            return;

        IsFollowed = false;
        Show(new(step, move));
    }

    /// <summary>Shows the next move, if one is still to be done and nothing else is in the way.</summary>
    public void GoOn()
    {
        if (shown is not { HasGoal: true } last || IsSpecial || UIGuid.HaveWakeGuid() || !WndMgr.IsOnTop<UILevel>())
            return;

        shown = null;
        if (last.IsDone)
            IsFollowed = true;
        else if (last.Waves > 1 || last.IsRefused)
            return;

        var next = PlacingAdvice.MoveFor(last.Step.Dialogue!);
        int number = next == last.Move ? last.Number : last.Number + 1;
        if (next is { Goal: not null } move && number <= MostMoves)
            Show(new(last.Step, move) { Number = number, Waves = last.IsDone ? 0 : last.Waves });
        else
            End();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (shown == null) return;

        bool isDragging = InputMgr.I.SynthesisCtrl.IsActorDraging;
        shown.HasLifted |= isDragging;
        WatchHand(shown);

        bool isAtRest = !Input.PointerHeld && !isDragging;
        if (shown?.Hand == Hand.Due && isAtRest && area.SceneObject.Parent!.IsActiveInScene) GoOn();
        Place();
    }

    public override void OnStarting() => shown = null;

    protected override void OnHidden()
    {
        if (IsPointing) shown!.Hand = Hand.Away;
    }

    /// <summary>Notices when the hand has gone, and whether the player still wants advice then.</summary>
    void WatchHand(ShownMove move)
    {
        if (!IsPointing)
        {
            if (Input.PointerDown) move.Hand = Hand.Due;
            return;
        }

        if (Input.PointerDown) move.Hand = IsOnWords ? Hand.Pointing : Hand.Pressed;
        if (UIGuid.HaveWakeGuid())
        {
            // A mere click on the soldier leaves the hand there.
            if (!Input.PointerHeld) move.Hand = Hand.Pointing;
            return;
        }

        // Under another window the advice waits. A player who sends the hand away by a key, or by a click on its words, has read enough.
        bool isWanted = move.Hand == Hand.Pressed || !WndMgr.IsOnTop<UILevel>();
        if (isWanted)
            move.Hand = Hand.Due;
        else
            shown = null;
    }

    void Show(ShownMove next)
    {
        shown = next;
        Place();
        Window.Hand.Point(next.Step with { DragsTo = next.Move.Goal?.CenterPosition });
    }

    void End()
    {
        if (!DrawAdvice.IsGoldLeftLying)
        {
            Window.Hand.Point("placed");
            return;
        }

        // The hand says now what the line beside the button has said so far.
        Window.DrawCard.Advise(UIFormationDrawCard.Silence);
        Window.Advice.PointAt(ArmyHelp.Draw);
    }

    /// <summary>Keeps the area over the soldier, wherever the camera sees him.</summary>
    void Place()
    {
        if (IsPointing && TerrainMgr.I.GetPhalanx(shown!.Move.Soldiers.posId) is { } cell)
        {
            var feet = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position);
            area.AnchoredPosition = feet + LevelMergeGuide.FromFeet;
        }
    }

    /// <summary>Called before the board finds out who is pressed. Any hand goes, so whoever stands beside it can be dragged.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (!IsPointing)
        {
            UIGuid.MakeWay();
        }
        else if (!IsOnWords && !UIHelper.IsUnderPointer(area))
        {
            shown!.Hand = Hand.Due;
            shown.Waves++;
            WndMgr.Hide<UIGuid>();
        }
    }

    /// <summary>Passes the press that the guide has taken on to the board, which lifts the soldier under the finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (!IsPointing) return;

        InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        shown!.Hand = Hand.Due;
    }

    /// <summary>A move, and what the player has done since the hand came to show it.</summary>
    /// <param name="step">The step of the guide that wants it.</param>
    sealed class ShownMove(UIGuidItem step, PlacingMove move)
    {
        readonly long[] before = [.. Cells];

        public UIGuidItem Step => step;
        public PlacingMove Move => move;

        /// <summary>Counts the moves of a piece of advice from 1.</summary>
        public int Number { get; init; } = 1;

        /// <summary>How often the player has waved the hand away by a press on the board since he last did as it shows.</summary>
        public int Waves { get; set; }

        public Hand Hand { get; set; }

        public bool HasLifted { get; set; }

        /// <summary>False where all stand as the text wants them, and it is only to be read.</summary>
        public bool HasGoal => move.Goal != null;

        public bool IsDone => move.Goal!.id == before[move.Soldiers.posId];

        /// <summary>The player has moved somebody else.</summary>
        public bool IsRefused => HasLifted && !before.SequenceEqual(Cells);

        static IEnumerable<long> Cells => FormationGameData.I.GetFormation().Select(cell => cell.id);
    }
}
