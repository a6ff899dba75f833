using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>Looping animation that explains merging: a finger drags a squad onto a matching one, and a better squad appears.</summary>
public sealed class UIMergeSoldierHint : UIBase
{
    const string MergeEffect = "Assets/q5/Effects/Templates/Map/map_compose_g.template";

    const int MergingArmy = 102002;
    const int MergedArmy = 102003;

    const float FingerFadeTime = .3f;
    const float FingerMoveUpTime = .5f;
    const float LeftArmyMoveUpTime = .5f;
    const float LeftArmyMoveRightTime = 1;
    const float LeftArmyMoveDownTime = .5f;
    const float RightArmyMoveUpTime = .3f;
    const float MergedArmyMoveDownTime = .3f;
    const float LevelUpScaleTime = .5f;
    const float RestTime = 2.3f;

    /// <summary>Height to which the finger lifts a squad.</summary>
    static readonly Vector3 liftOffset = new(0, 2, 0);

    /// <summary>Height above the ground at which the two squads meet.</summary>
    static readonly Vector3 meetingOffset = new(0, .4f, 0);

    [PopupField("Animation/Camera")] Camera stageCamera;
    [PopupField("Animation/content")] RawImage image;
    [PopupField("Animation/stage")] SceneObject stageRoot;
    [PopupField("Animation/stage/leftArmy")] Transform leftArmy;
    [PopupField("Animation/stage/rightArmy")] Transform rightArmy;
    [PopupField("Animation/stage/mergedArmy")] Transform mergedArmy;
    [PopupField("Animation/stage/effect")] SceneObject mergeEffect;
    [PopupField("Animation/levelUp")] Transform levelUp;
    [PopupField("Animation/finger")] Image fingerImage;
    [PopupField("Animation/left")] Transform left;
    [PopupField("Animation/right")] Transform right;

    Vector3 leftArmyStart, rightArmyStart, fingerStart;
    CameraView? view;
    Tween? armyTween;

    public override string assetPath => "Level/UIMergeSoldierHint";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType { get; set; } = EUIResCacheTypeEnum.IMMEDIATELY;

    protected override void OnLoad()
    {
        leftArmyStart = leftArmy.LocalPosition;
        rightArmyStart = rightArmy.LocalPosition;
        fingerStart = fingerImage.Transform.LocalPosition;
        CreateStage();
    }

    void CreateStage()
    {
        CreateSquad(leftArmy, MergingArmy);
        CreateSquad(rightArmy, MergingArmy);
        CreateSquad(mergedArmy, MergedArmy);
        ResourceMgr.LoadSceneObject(MergeEffect)!.SetParent(mergeEffect, keepPlace: false);
        foreach (var node in stageRoot.AllBelow<Transform>(inactive: true))
            node.SceneObject.Layer = stageRoot.Layer;
    }

    protected override void OnShown()
    {
        if (view != null) return;

        view = new(stageCamera, image, image.SceneObject.RectTransform.Size);
        ShowStage();
    }

    protected override void OnHidden(bool isClearAll)
    {
        armyTween?.Kill();
        view?.Dispose();
        view = null;
    }

    static void CreateSquad(Transform root, int armyId)
    {
        var army = TableSet.Current.Get<CArmy>(armyId);
        var middle = new Vector3(ArmyConfig.GridCellRowNum - 1, 0, 1 - ArmyConfig.GridCellColNum) / 2;
        foreach (var (row, column) in ArmyFormationUtils.GetArmyFormationPosArray(army.ArmyCount))
        {
            var soldier = Recruit(army);
            soldier.SetParent(root.SceneObject, keepPlace: false);
            soldier.Transform.LocalPosition = (new Vector3(row, 0, -column) - middle) * ArmyConfig.SoldierPosScale;
            PlayStand(soldier.Get<AutoAnimator>("Anim"));
        }
    }

    static SceneObject Recruit(CArmy army)
    {
        var soldier = ResourceMgr.LoadSceneObject(BattleAssets.PathOf(army.SelfTemplate))!;
        soldier.Child("Die").Active = false;
        soldier.Get<NavAgent>().Enabled = false;
        soldier.Get<LevelStand>("Shadow").Show(army.Quality);
        return soldier;
    }

    static void PlayStand(AutoAnimator figure)
    {
        figure.Init(isSelf: true);
        figure.SceneObject.Get<SpriteRenderer>().Material = figure.m_selfMaterial;
        figure.SwitchState(SpriteAnimStateEnum.ANIM_STAND, SpriteDirectionEnum.SE);
    }

    void ShowStage()
    {
        leftArmy.LocalPosition = leftArmyStart;
        rightArmy.LocalPosition = rightArmyStart;
        fingerImage.Transform.LocalPosition = fingerStart;
        levelUp.LocalScale = Vector3.Zero;
        ShowMerged(false);
        StageFinger();
        StageLeftArmy();
    }

    void StageFinger() => Tween.Chain(
        Tween.Fade(fingerImage, 1, FingerFadeTime),
        Tween.MoveLocal(fingerImage.Transform, left.LocalPosition, FingerMoveUpTime),
        Tween.MoveLocal(fingerImage.Transform, right.LocalPosition, LeftArmyMoveRightTime).Delay(LeftArmyMoveUpTime),
        Tween.Fade(fingerImage, 0, FingerFadeTime));

    void StageLeftArmy() => armyTween = Tween.Chain(
        Tween.MoveLocal(leftArmy, leftArmyStart + liftOffset, LeftArmyMoveUpTime)
            .Delay(FingerFadeTime + FingerMoveUpTime).Ease(Ease.OutCubic),
        Tween.MoveLocal(leftArmy, rightArmyStart + liftOffset, LeftArmyMoveRightTime),
        Tween.Scale(levelUp, Vector3.One, LevelUpScaleTime).OnEnd(StageRightArmy),
        Tween.MoveLocal(leftArmy, rightArmyStart + meetingOffset, LeftArmyMoveDownTime).OnEnd(StageMerge),
        Tween.Pause(RestTime).OnEnd(ShowStage));

    void StageRightArmy() =>
        Tween.MoveLocal(rightArmy, rightArmyStart + meetingOffset, RightArmyMoveUpTime).Delay(LeftArmyMoveDownTime - RightArmyMoveUpTime);

    void StageMerge()
    {
        mergedArmy.LocalPosition = rightArmyStart + meetingOffset;
        ShowMerged(true);
        Tween.MoveLocal(mergedArmy, rightArmyStart, MergedArmyMoveDownTime);
        Tween.Scale(levelUp, Vector3.Zero, LevelUpScaleTime);
    }

    void ShowMerged(bool isMerged)
    {
        leftArmy.SceneObject.Active = !isMerged;
        rightArmy.SceneObject.Active = !isMerged;
        mergedArmy.SceneObject.Active = isMerged;
        mergeEffect.Active = isMerged;
    }
}
