using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelMergeGuide MergeGuide;
}

/// <summary>Shows how two equal soldiers on the board become one.</summary>
public sealed class LevelMergeGuide(SceneObject root) : LevelPart(root)
{
    const float HandSeconds = 2;

    [PopupField("Root/Battle")] SceneObject preparation;
    [PopupField("Root/Battle/MergePair")] RectTransform mergeGuideArea;

    bool startGuideSoliderSynthesis;
    Tween? mergeHand;
    (Vector3 From, Vector3 To)? shownPair;

    /// <summary>Once for each player, as soon as two equal soldiers stand on the board.</summary>
    public void TryTriggerGuideFormationArmySoliderSynthesis()
    {
        const string Record = GuideConfig.LOCAL_SAVE_KEY_FORMATION_SOLDIER_SYNTHESIS;
        if (IsSpecial || !preparation.IsActiveInScene) return;
        if (UIGuid.HaveWakeGuid() || GuideConfig.WasSeen(Record)) return;
        if (MergePair() == null) return;

        PlaceMergeGuide();
        GuideConfig.SaveGuideRecord(Record);
        startGuideSoliderSynthesis = GuideConfig.DoTriigerGuide(TriggerGuideEnum.FormationArmySoliderSynthesis, 0);
        if (startGuideSoliderSynthesis) ShowGuideLineSoliderSynthesis();
    }

    /// <summary>A hand slides from one of two equal soldiers to the other, until the player touches the board.</summary>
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

        // It rests at the goal for the second half.
        void PlayGuideLineHand(float time) =>
            hand.AnchoredPosition = UIHelper.WordToScenePoint(room, Vector3.Lerp(from, to, Ease.OutQuad.At(Math.Min(1, 2 * time))));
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
        if (startGuideSoliderSynthesis) PlaceMergeGuide();

        // All have merged without a touch of the board.
        if (mergeHand != null && MergePair() != shownPair) ShowGuideLineSoliderSynthesis();
    }

    public override void OnStarting() => End();

    protected override void OnHidden() => End();

    static (Vector3 From, Vector3 To)? MergePair() =>
        FormationGameData.I.GetMergeFormationSolider(out int a, out int b)
            && TerrainMgr.I.GetPhalanx(a) is { } from && TerrainMgr.I.GetPhalanx(b) is { } to
            ? (from.root.Transform.Position, to.root.Transform.Position)
            : null;

    /// <summary>Over both soldiers, wherever the camera sees them: it moves when the player gives the window another shape.</summary>
    void PlaceMergeGuide()
    {
        if (MergePair() is not var (from, to)) return;

        var a = UIHelper.WordToScenePoint(rootObj.RectTransform, from);
        var b = UIHelper.WordToScenePoint(rootObj.RectTransform, to);
        mergeGuideArea.AnchoredPosition = (a + b) / 2 + new Vector2(0, 30);
        mergeGuideArea.Size = Vector2.Abs(a - b) + new Vector2(150, 170);
    }

    /// <summary>Its words go. The hand stays for who has only clicked.</summary>
    [PopupEvent(TEventType.GuideStepBeforeEnd)]
    void OnGuideStepBeforeEnd()
    {
        if (startGuideSoliderSynthesis) ShowGuideLineSoliderSynthesis();
        startGuideSoliderSynthesis = false;
    }

    /// <summary>Who doesn't wait for the hand, but drags at once, has the soldier under his finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (mergeHand != null) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
    }

    void End()
    {
        startGuideSoliderSynthesis = false;
        HideGuideLineSoliderSynthesis();
    }
}
