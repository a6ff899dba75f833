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

    [PopupField("Animation/Camera")] Camera _stageCamera;
    [PopupField("Animation/content")] RawImage _image;
    [PopupField("Animation/stage")] SceneObject _stageRoot;
    [PopupField("Animation/stage/leftArmy")] Transform _leftArmy;
    [PopupField("Animation/stage/rightArmy")] Transform _rightArmy;
    [PopupField("Animation/stage/mergedArmy")] Transform _mergedArmy;
    [PopupField("Animation/stage/effect")] SceneObject _mergeEffect;
    [PopupField("Animation/levelUp")] Transform _levelUp;
    [PopupField("Animation/finger")] Image _fingerImage;
    [PopupField("Animation/left")] Transform _left;
    [PopupField("Animation/right")] Transform _right;

    Vector3 _leftArmyFrom, _rightArmyFrom, _fingerFrom;
    CameraView? view;
    Tween? armies;

    public override string assetPath => "Level/UIMergeSoldierHint";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType { get; set; } = EUIResCacheTypeEnum.IMMEDIATELY;

    protected override void OnLoad()
    {
        (_leftArmyFrom, _rightArmyFrom, _fingerFrom) = (_leftArmy.LocalPosition, _rightArmy.LocalPosition, _fingerImage.Transform.LocalPosition);
        CreateStage();
    }

    void CreateStage()
    {
        Muster(_leftArmy, MergingArmy);
        Muster(_rightArmy, MergingArmy);
        Muster(_mergedArmy, MergedArmy);
        ResourceMgr.LoadSceneObject(MergeEffect)!.SetParent(_mergeEffect, keepPlace: false);
        foreach (var node in _stageRoot.AllBelow<Transform>(inactive: true)) node.SceneObject.Layer = _stageRoot.Layer;
    }

    protected override void OnShown()
    {
        if (view != null) return;

        view = new(_stageCamera, _image, _image.SceneObject.RectTransform.Size);
        ShowStage();
    }

    protected override void OnHidden(bool isClearAll)
    {
        armies?.Kill();
        view?.Dispose();
        view = null;
    }

    static void Muster(Transform root, int armyId)
    {
        var army = TableSet.Current.Get<CArmy>(armyId);
        var middle = new Vector3(ArmyConfig.GridCellRowNum - 1, 0, 1 - ArmyConfig.GridCellColNum) / 2;
        foreach (var (row, column) in ArmyFormationUtils.GetArmyFormationPosArray(army.ArmyCount))
        {
            var soldier = ResourceMgr.LoadSceneObject(BattleAssets.PathOf(army.SelfTemplate))!;
            soldier.Get<NavAgent>().Enabled = soldier.Child("Die").Active = false;
            soldier.Get<LevelStand>("Shadow").Show(army.Quality);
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
        (_leftArmy.LocalPosition, _rightArmy.LocalPosition, _fingerImage.Transform.LocalPosition) = (_leftArmyFrom, _rightArmyFrom, _fingerFrom);
        _levelUp.LocalScale = Vector3.Zero;
        ShowMerged(false);
        StageFinger();
        StageLeftArmy();
    }

    void StageFinger() => Tween.Chain(
        Tween.Fade(_fingerImage, 1, FingerFadeTime),
        Tween.MoveLocal(_fingerImage.Transform, _left.LocalPosition, FingerMoveUpTime),
        Tween.MoveLocal(_fingerImage.Transform, _right.LocalPosition, LeftArmyMoveRightTime).Delay(LeftArmyMoveUpTime),
        Tween.Fade(_fingerImage, 0, FingerFadeTime));

    void StageLeftArmy() => armies = Tween.Chain(
        Tween.MoveLocal(_leftArmy, _leftArmyFrom + Carried, LeftArmyMoveUpTime).Delay(FingerFadeTime + FingerMoveUpTime).Ease(Ease.OutCubic),
        Tween.MoveLocal(_leftArmy, _rightArmyFrom + Carried, LeftArmyMoveRightTime),
        Tween.Scale(_levelUp, Vector3.One, LevelUpScaleTime).OnEnd(StageRightArmy),
        Tween.MoveLocal(_leftArmy, _rightArmyFrom + Meeting, LeftArmyMoveDownTime).OnEnd(StageMerge),
        Tween.Pause(RestTime).OnEnd(ShowStage));

    void StageRightArmy() => Tween.MoveLocal(_rightArmy, _rightArmyFrom + Meeting, RightArmyMoveUpTime).Delay(LeftArmyMoveDownTime - RightArmyMoveUpTime);

    void StageMerge()
    {
        _mergedArmy.LocalPosition = _rightArmyFrom + Meeting;
        ShowMerged(true);
        Tween.MoveLocal(_mergedArmy, _rightArmyFrom, MergedArmyMoveDownTime);
        Tween.Scale(_levelUp, Vector3.Zero, LevelUpScaleTime);
    }

    void ShowMerged(bool isMerged)
    {
        _leftArmy.SceneObject.Active = _rightArmy.SceneObject.Active = !isMerged;
        _mergedArmy.SceneObject.Active = _mergeEffect.Active = isMerged;
    }
}
