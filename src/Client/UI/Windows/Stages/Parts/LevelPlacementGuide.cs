using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelPlacementGuide PlacementGuide;
}

/// <summary>
/// Shows players who have lost a stage how to arrange their soldiers there, one move at a time. Stages without a row in the guide's table
/// have no advice.
/// </summary>
public sealed class LevelPlacementGuide(SceneObject root) : LevelPart(root)
{
    /// <summary>Maximum number of moves to show. Longer instructions would be annoying.</summary>
    public const int MaxMoves = 4;

    enum Hand
    {
        Pointing,

        /// <summary>Still pointing while the player presses something, which may dismiss the hand.</summary>
        Pressed,

        /// <summary>Hidden for now.</summary>
        Pending,

        /// <summary>The player has left the screen.</summary>
        Away,
    }

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    /// <summary>The current move, which is kept while other windows are open; null if there is none.</summary>
    ShownMove? shown;

    /// <summary>Whether the player has made at least one of the moves since the advice last started.</summary>
    public bool IsFollowed { get; private set; }

    /// <summary>Whether the advice for this stage recommends a move.</summary>
    public bool HasMoves
    {
        get
        {
            if (IsSpecial || AdviceFor(Stage).Dialogue is not { } text) return false;
            return PlacementAdvice.MoveFor(text) is { Goal: not null };
        }
    }

    bool IsPointing => shown?.Hand is Hand.Pointing or Hand.Pressed;

    bool IsPointerOnText => IsPointing && WndMgr.Get<UIGuid>()?.IsLineUnderPointer == true;

    /// <summary>The guide's step for a lost stage. Its text is null if there is no advice for the stage.</summary>
    public static UIGuidItem AdviceFor(int stage) => GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, $"lost{stage}").FirstOrDefault();

    /// <summary>Starts the advice for this stage, if there is any.</summary>
    public void Advise()
    {
        var step = AdviceFor(Stage);
        if (IsSpecial || step.Dialogue == null || PlacementAdvice.MoveFor(step.Dialogue) is not { } move)
            return;

        IsFollowed = false;
        Show(new(step, move));
    }

    /// <summary>Continues or ends the advice. Does nothing while a guide or another window is open.</summary>
    public void GoOn()
    {
        if (shown is not { HasGoal: true } last || IsSpecial || UIGuid.HaveWakeGuid() || !WndMgr.IsOnTop<UILevel>())
            return;

        shown = null;
        if (last.IsDone)
            IsFollowed = true;
        else if (last.DismissCount > 1 || last.IsIgnored)
            return;

        var next = PlacementAdvice.MoveFor(last.Step.Dialogue!);
        int number = next == last.Move ? last.Number : last.Number + 1;
        if (next is { Goal: not null } move && number <= MaxMoves)
            Show(new(last.Step, move) { Number = number, DismissCount = last.IsDone ? 0 : last.DismissCount });
        else
            End();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (shown == null) return;

        bool isDragging = InputMgr.I.SynthesisCtrl.IsActorDraging;
        shown.HasTouchedSoldier |= isDragging;
        WatchHand(shown);

        bool isAtRest = !Input.PointerHeld && !isDragging;
        if (shown?.Hand == Hand.Pending && isAtRest && area.SceneObject.Parent!.IsActiveInScene) GoOn();
        Place();
    }

    public override void OnStarting() => shown = null;

    protected override void OnHidden()
    {
        if (IsPointing) shown!.Hand = Hand.Away;
    }

    /// <summary>Detects that the hand has disappeared, and whether the player still wants advice.</summary>
    void WatchHand(ShownMove move)
    {
        if (!IsPointing)
        {
            if (Input.PointerDown) move.Hand = Hand.Pending;
            return;
        }

        if (Input.PointerDown) move.Hand = IsPointerOnText ? Hand.Pointing : Hand.Pressed;
        if (UIGuid.HaveWakeGuid())
        {
            // The hand stays if the player has only clicked the soldier.
            if (!Input.PointerHeld) move.Hand = Hand.Pointing;
            return;
        }

        // If another window has opened, continue later. If the player has dismissed the hand with a key or by clicking its text, stop.
        bool isWanted = move.Hand == Hand.Pressed || !WndMgr.IsOnTop<UILevel>();
        if (isWanted)
            move.Hand = Hand.Pending;
        else
            shown = null;
    }

    void Show(ShownMove next)
    {
        shown = next;
        Place();
        Window.Hand.Point(next.Step with { DragTarget = next.Move.Goal?.CenterPosition });
    }

    void End()
    {
        if (!DrawAdvice.IsGoldUnused)
        {
            Window.Hand.Point("placed");
            return;
        }

        // The hand replaces the button's tip.
        Window.DrawCard.SetAdvice(UIFormationDrawCard.NoTip);
        Window.Advice.PointAt(ArmyHelp.Draw);
    }

    /// <summary>Keeps the highlighted area on the soldier when the camera moves.</summary>
    void Place()
    {
        if (IsPointing && TerrainMgr.I.GetPhalanx(shown!.Move.Soldiers.posId) is { } cell)
        {
            var feet = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position);
            area.AnchoredPosition = feet + LevelMergeGuide.FeetToCenter;
        }
    }

    /// <summary>Called before the board determines which soldier is pressed. May hide the guide's hand.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (!IsPointing)
        {
            UIGuid.EndLightGuide();
        }
        else if (!IsPointerOnText && !UIHelper.IsUnderPointer(area))
        {
            shown!.Hand = Hand.Pending;
            shown.DismissCount++;
            WndMgr.Hide<UIGuid>();
        }
    }

    /// <summary>Forwards the press from the guide to the board, so that the soldier below it can be dragged.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (!IsPointing) return;

        InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        shown!.Hand = Hand.Pending;
    }

    /// <summary>A move, and how the player has reacted to it.</summary>
    /// <param name="step">The guide's step that contains the move.</param>
    sealed class ShownMove(UIGuidItem step, PlacementMove move)
    {
        readonly long[] before = [.. Cells];

        public UIGuidItem Step => step;
        public PlacementMove Move => move;

        /// <summary>Number of the move within the advice, from 1.</summary>
        public int Number { get; init; } = 1;

        /// <summary>How often the player has dismissed the hand by pressing the board since they last followed the advice.</summary>
        public int DismissCount { get; set; }

        public Hand Hand { get; set; }

        public bool HasTouchedSoldier { get; set; }

        /// <summary>Whether there is a move to make. If not, the text is only for information.</summary>
        public bool HasGoal => move.Goal != null;

        public bool IsDone => move.Goal!.id == before[move.Soldiers.posId];

        /// <summary>Whether the player has touched a soldier and the board has changed. Only meaningful if the move isn't done.</summary>
        public bool IsIgnored => HasTouchedSoldier && !before.SequenceEqual(Cells);

        static IEnumerable<long> Cells => FormationGameData.I.GetFormation().Select(cell => cell.id);
    }
}
