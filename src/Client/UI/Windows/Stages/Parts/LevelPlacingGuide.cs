using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelPlacingGuide PlacingGuide;
}

/// <summary>
/// Tells who has lost a stage how to place the soldiers there: one move after the other, until all stand as the text wants them, he has made
/// the first few or the fight begins. Who moves somebody else has an answer of his own, and is left alone. Stages without a row of the guide say
/// nothing.
/// </summary>
public sealed class LevelPlacingGuide(SceneObject root) : LevelPart(root)
{
    /// <summary>So many help nearly as much as all, and nobody wants to be led by the hand for longer.</summary>
    public const int MostMoves = 4;

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    /// <summary>What is still to be done, through presses and other windows. Null without advice.</summary>
    UIGuidItem? advice;

    /// <summary>At whom the hand points.</summary>
    TBaseArmyFormation? placed;

    PlacingMove shown;
    int moves;

    /// <summary>Who stood on each cell when the hand came.</summary>
    long[] before = [];

    /// <summary>How often the player has waved this hand away by a press on the board.</summary>
    int waves;

    /// <summary>He has lifted somebody since.</summary>
    bool hasLifted;

    /// <summary>
    /// The player has pressed something since the hand came. Who sends it away by a key, or by a click on its words, has read enough.
    /// </summary>
    bool isPressed;

    /// <summary>Since the last advice he has moved somebody as it says.</summary>
    public bool IsFollowed { get; private set; }

    /// <summary>Somebody stands elsewhere than the advice for this stage wants him.</summary>
    public bool HasMoves => !IsSpecial && AdviceFor(Stage).Dialogue is { } text && PlacingAdvice.MoveFor(text) is { Goal: not null };

    bool IsOnWords => placed != null && WndMgr.Get<UIGuid>()?.IsLineUnderPointer == true;

    /// <summary>Without a text where the stage has none.</summary>
    public static UIGuidItem AdviceFor(int stage) => GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, $"lost{stage}").FirstOrDefault();

    /// <returns>False where the stage has no advice of its own.</returns>
    public bool Advise()
    {
        var step = AdviceFor(Stage);
        if (IsSpecial || step.Dialogue == null || PlacingAdvice.MoveFor(step.Dialogue) is not { } move) return false;

        advice = move.Goal == null ? null : step;
        moves = 1;
        (IsFollowed, waves) = (false, 0);
        Show(step, move);
        return true;
    }

    /// <summary>Shows the next move, if one is still to be done and nothing else is in the way.</summary>
    public void GoOn()
    {
        if (advice is not { } step || IsSpecial || UIGuid.HaveWakeGuid() || !InputHandleDataLocator.IsOnTop<UILevel>()) return;

        bool isDone = shown.Goal!.id == before[shown.Soldiers.posId], isMoved = !before.SequenceEqual(Cells);
        IsFollowed |= isDone;
        if (isDone) waves = 0;
        if (!isDone && (waves > 1 || (isMoved && hasLifted)))
        {
            advice = null;
            return;
        }

        if (PlacingAdvice.MoveFor(step.Dialogue!) is { Goal: not null } move && (move == shown || ++moves <= MostMoves))
        {
            Show(step, move);
            return;
        }

        advice = null;
        if (!DrawAdvice.HasSpareGold)
        {
            Window.Hand.Point("placed");
            return;
        }

        // The hand says now what the line beside the button has said so far.
        Window.DrawCard.Advise("");
        Window.Advice.PointAt(ArmyHelp.Draw);
    }

    static IEnumerable<long> Cells => FormationGameData.I.GetFormation().Select(cell => cell.id);

    public override void OnUpdate(float deltaTime)
    {
        if (Input.PointerDown) isPressed = !IsOnWords;
        hasLifted |= InputMgr.I.SynthesisCtrl.IsActorDraging;
        if (placed != null && !UIGuid.HaveWakeGuid())
        {
            placed = null;

            // Under another window the advice waits.
            isPressed |= !InputHandleDataLocator.IsOnTop<UILevel>();
            if (!isPressed) advice = null;
        }
        else if (placed != null && !Input.PointerHeld)
        {
            isPressed = false; // A mere click on him leaves the hand.
        }

        bool isAtRest = !Input.PointerHeld && !InputMgr.I.SynthesisCtrl.IsActorDraging;
        if (placed == null && isPressed && isAtRest && area.SceneObject.Parent!.IsActiveInScene) GoOn();
        Place();
    }

    public override void OnStarting()
    {
        advice = null;
        placed = null;
    }

    protected override void OnHidden() => placed = null;

    void Show(UIGuidItem step, PlacingMove move)
    {
        (placed, shown, isPressed, hasLifted, before) = (move.Soldiers, move, false, false, [.. Cells]);
        Place();
        Window.Hand.Point(step with { DragsTo = move.Goal?.CenterPosition });
    }

    /// <summary>Over the soldier, wherever the camera sees him.</summary>
    void Place()
    {
        if (placed != null && TerrainMgr.I.GetPhalanx(placed.posId) is { } cell)
            area.AnchoredPosition = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position) + new Vector2(0, 30);
    }

    /// <summary>Any hand goes before the board looks who is pressed: whoever stands beside it can be dragged at once.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (placed == null)
        {
            UIGuid.MakeWay();
        }
        else if (!IsOnWords && !UIHelper.IsUnderPointer(area))
        {
            placed = null;
            waves++;
            WndMgr.Hide<UIGuid>();
        }
    }

    /// <summary>Who drags the soldier from under the hand has him under his finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (placed != null) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        placed = null;
    }
}
