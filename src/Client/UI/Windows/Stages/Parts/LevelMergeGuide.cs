using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelMergeGuide MergeGuide;
}

/// <summary>Shows how to merge two matching soldiers on the board.</summary>
public sealed class LevelMergeGuide(SceneObject root) : LevelPart(root)
{
    const float HandSeconds = 2;

    /// <summary>Offset from a soldier's feet to their centre, in UI units.</summary>
    internal static readonly Vector2 FeetToCenter = new(0, 30);

    /// <summary>How much larger the highlighted area is than the distance between the two soldiers, in UI units.</summary>
    static readonly Vector2 guideMargin = new(150, 170);

    [PopupField("Root/Battle")] SceneObject preparation;
    [PopupField("Root/Battle/MergePair")] RectTransform mergeGuideArea;

    bool isGuideShown;
    Tween? mergeHand;
    (Vector3 From, Vector3 To)? shownPair;

    /// <summary>Starts the guide to merging, once per player, if there are two matching soldiers on the board.</summary>
    public void TryTriggerGuideFormationArmySoliderSynthesis()
    {
        const string Record = GuideConfig.LOCAL_SAVE_KEY_FORMATION_SOLDIER_SYNTHESIS;
        bool isBoardFree = preparation.IsActiveInScene && !UIGuid.HaveWakeGuid();
        if (IsSpecial || !isBoardFree || GuideConfig.WasSeen(Record) || MergePair() == null) return;

        PlaceMergeGuide();
        GuideConfig.SaveGuideRecord(Record);
        isGuideShown = GuideConfig.DoTriigerGuide(TriggerGuideEnum.FormationArmySoliderSynthesis, 0);
        if (isGuideShown) ShowGuideLineSoliderSynthesis();
    }

    /// <summary>Shows a hand that slides from one of two matching soldiers to the other.</summary>
    public void ShowGuideLineSoliderSynthesis()
    {
        HideGuideLineSoliderSynthesis();
        shownPair = MergePair();
        if (shownPair is not var (from, to)) return;

        GameInstance.GuideDragLineObject.Active = true;
        GameInstance.GuideDragLineRenderer.Points = [from, to];
        var room = GameInstance.GuideDragHandTran;
        var hand = room.SceneObject.Get<RectTransform>("Hand");
        mergeHand = Tween.Run(hand, HandSeconds, PlayGuideLineHand).Ease(Ease.Linear).Repeat();

        // For the second half of the time, the hand stays at the target.
        void PlayGuideLineHand(float time)
        {
            float share = Ease.OutQuad.At(Math.Min(1, 2 * time));
            hand.AnchoredPosition = UIHelper.WordToScenePoint(room, Vector3.Lerp(from, to, share));
        }
    }

    [PopupEvent(TEventType.BoardTouched)]
    public void HideGuideLineSoliderSynthesis()
    {
        if (mergeHand == null) return;

        mergeHand.Kill();
        mergeHand = null;
        GameInstance.GuideDragLineObject.Active = false;
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isGuideShown) PlaceMergeGuide();

        // The pair can change without the player touching the board, for example if a key merges all soldiers.
        if (mergeHand != null && MergePair() != shownPair) ShowGuideLineSoliderSynthesis();
    }

    public override void OnStarting() => End();

    protected override void OnHidden() => End();

    /// <summary>Positions of two matching soldiers; null if there are none.</summary>
    static (Vector3 From, Vector3 To)? MergePair()
    {
        if (!FormationGameData.I.GetMergeFormationSolider(out int a, out int b)) return null;
        if (TerrainMgr.I.GetPhalanx(a) is not { } from || TerrainMgr.I.GetPhalanx(b) is not { } to) return null;
        return (from.root.Transform.Position, to.root.Transform.Position);
    }

    /// <summary>Keeps the highlighted area on both soldiers. The camera moves when the window's shape changes.</summary>
    void PlaceMergeGuide()
    {
        if (MergePair() is not var (from, to)) return;

        var a = UIHelper.WordToScenePoint(rootObj.RectTransform, from);
        var b = UIHelper.WordToScenePoint(rootObj.RectTransform, to);
        mergeGuideArea.AnchoredPosition = (a + b) / 2 + FeetToCenter;
        mergeGuideArea.Size = Vector2.Abs(a - b) + guideMargin;
    }

    /// <summary>Called when the guide's text disappears. The hand stays, since the player may only have clicked.</summary>
    [PopupEvent(TEventType.GuideStepBeforeEnd)]
    void OnGuideStepBeforeEnd()
    {
        if (isGuideShown) ShowGuideLineSoliderSynthesis();
        isGuideShown = false;
    }

    /// <summary>Forwards the press from the guide to the board, so that the soldier below it can be dragged.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (mergeHand != null) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
    }

    void End()
    {
        isGuideShown = false;
        HideGuideLineSoliderSynthesis();
    }
}
