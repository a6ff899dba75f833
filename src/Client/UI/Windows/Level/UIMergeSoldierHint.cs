using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>Shows the merge rule on a little stage, again and again: a finger carries one squad onto its equal, and a better one rises.</summary>
public sealed class UIMergeSoldierHint : UIBase
{
    const int MergingArmy = 102002, MergedArmy = 102003;
    const float FingerFadeTime = .3f, FingerMoveUpTime = .5f, LevelUpScaleTime = .5f, RestTime = 2.3f;
    const float LeftArmyMoveUpTime = .5f, LeftArmyMoveRightTime = 1, LeftArmyMoveDownTime = .5f, RightArmyMoveUpTime = .3f, MergedArmyMoveDownTime = .3f;
    const string MergeEffect = "Assets/q5/Effects/Templates/Map/map_compose_g.template";

    static readonly Vector3 Carried = new(0, 2, 0), Meeting = new(0, .4f, 0);

    [PopupField("Animation/Camera")] Camera stageCamera;
    [PopupField("Animation/content")] RawImage picture;
    [PopupField("Animation/stage")] SceneObject stage;
    [PopupField("Animation/stage/leftArmy")] Transform leftArmy;
    [PopupField("Animation/stage/rightArmy")] Transform rightArmy;
    [PopupField("Animation/stage/mergedArmy")] Transform mergedArmy;
    [PopupField("Animation/stage/effect")] SceneObject effect;
    [PopupField("Animation/levelUp")] Transform levelUp;
    [PopupField("Animation/finger")] Image finger;
    [PopupField("Animation/left")] Transform overLeft;
    [PopupField("Animation/right")] Transform overRight;

    Vector3 leftFrom, rightFrom, fingerFrom;
    CameraView? view;
    Tween? armies;

    public override string assetPath => "Level/UIMergeSoldierHint";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType { get; set; } = EUIResCacheTypeEnum.IMMEDIATELY;

    protected override void OnLoad()
    {
        sceneObject.Child("Animation/CloseBtn").OnClick(CloseSelf);
        (leftFrom, rightFrom, fingerFrom) = (leftArmy.LocalPosition, rightArmy.LocalPosition, finger.Transform.LocalPosition);
        Muster(leftArmy, MergingArmy);
        Muster(rightArmy, MergingArmy);
        Muster(mergedArmy, MergedArmy);
        ResourceMgr.LoadSceneObject(MergeEffect)!.SetParent(effect, keepPlace: false);
        foreach (var node in stage.AllBelow<Transform>(inactive: true)) node.SceneObject.Layer = stage.Layer;
    }

    protected override void OnShown()
    {
        base.OnShown();
        if (view != null) return;

        view = new(stageCamera, picture, picture.SceneObject.RectTransform.Size);
        ShowStage();
    }

    protected override void OnHidden(bool isClearAll)
    {
        armies?.Kill();
        view?.Dispose();
        view = null;
        base.OnHidden(isClearAll);
    }

    static void Muster(Transform root, int armyId)
    {
        var army = TableSet.Current.Get<CArmy>(armyId);
        var middle = new Vector3(ArmyConfig.GridCellRowNum - 1, 0, 1 - ArmyConfig.GridCellColNum) / 2;
        foreach (var (row, column) in ArmyFormationUtils.GetArmyFormationPosArray(army.ArmyCount))
        {
            var soldier = ResourceMgr.LoadSceneObject(BattleAssets.PathOf(army.SelfTemplate))!;
            soldier.Get<NavAgent>().Enabled = soldier.Child("Die").Active = false;
            soldier.SetParent(root.SceneObject, keepPlace: false);
            soldier.Transform.LocalPosition = (new Vector3(row, 0, -column) - middle) * ArmyConfig.SoldierPosScale;

            var figure = soldier.Get<AutoAnimator>("Anim");
            figure.Init(isSelf: true);
            figure.SceneObject.Get<SpriteRenderer>().Material = figure.m_selfMaterial;
            figure.SwitchState(SpriteAnimStateEnum.ANIM_STAND, SpriteDirectionEnum.SE);
        }
    }

    void ShowStage()
    {
        (leftArmy.LocalPosition, rightArmy.LocalPosition, finger.Transform.LocalPosition) = (leftFrom, rightFrom, fingerFrom);
        levelUp.LocalScale = Vector3.Zero;
        ShowMerged(false);

        Tween.Chain(
            Tween.Fade(finger, 1, FingerFadeTime),
            Tween.MoveLocal(finger.Transform, overLeft.LocalPosition, FingerMoveUpTime),
            Tween.MoveLocal(finger.Transform, overRight.LocalPosition, LeftArmyMoveRightTime).Delay(LeftArmyMoveUpTime),
            Tween.Fade(finger, 0, FingerFadeTime));
        armies = Tween.Chain(
            Tween.MoveLocal(leftArmy, leftFrom + Carried, LeftArmyMoveUpTime).Delay(FingerFadeTime + FingerMoveUpTime).Ease(Ease.OutCubic),
            Tween.MoveLocal(leftArmy, rightFrom + Carried, LeftArmyMoveRightTime),
            Tween.Scale(levelUp, Vector3.One, LevelUpScaleTime).OnEnd(RaiseRightArmy),
            Tween.MoveLocal(leftArmy, rightFrom + Meeting, LeftArmyMoveDownTime).OnEnd(Merge),
            Tween.Pause(RestTime).OnEnd(ShowStage));
    }

    void RaiseRightArmy() => Tween.MoveLocal(rightArmy, rightFrom + Meeting, RightArmyMoveUpTime).Delay(LeftArmyMoveDownTime - RightArmyMoveUpTime);

    void Merge()
    {
        mergedArmy.LocalPosition = rightFrom + Meeting;
        ShowMerged(true);
        Tween.MoveLocal(mergedArmy, rightFrom, MergedArmyMoveDownTime);
        Tween.Scale(levelUp, Vector3.Zero, LevelUpScaleTime);
    }

    void ShowMerged(bool isMerged)
    {
        leftArmy.SceneObject.Active = rightArmy.SceneObject.Active = !isMerged;
        mergedArmy.SceneObject.Active = effect.Active = isMerged;
    }
}
