namespace UI;

/// <summary>
/// Makes the icon of something newly unlocked fly to a point on the merge field, and then unlocks it there. Does nothing while the world
/// map is shown.
/// </summary>
public sealed class FlyTowerPanel : UIBase
{
    const string TowerFlyKey = "towerFlyKey", ComposeFlyKey = "composeFlyKey";

    [PopupField("Root/Active")] RectTransform activeTran;
    [PopupField("Root/Model/tower_fly")] SceneObject flyTowerModel;
    [PopupField("Root/Model/compose_fly")] SceneObject composeFlyModel;

    public override string assetPath => "Template/Tower_fly";
    public override int PanelId => 15;
    public override bool SyncLoad => true;
    public override bool MissIfPop => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override ESortingOrder SortingOrder => ESortingOrder.FlyRes;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void FlyTower(Vector3 target) => Fly(TowerFlyKey, flyTowerModel, target, UnLockGameData.I.UpdateTower);

    public void FlyCompose(Vector3 target) => Fly(ComposeFlyKey, composeFlyModel, target, UnLockGameData.I.UpdateCompose);

    void Fly(string key, SceneObject model, Vector3 target, Action unlock)
    {
        if (FlyingObject.IsOnWorldMap) return;

        FlyingObject.Spawn<TowerFlyInfo>(PanelId, key, model, activeTran)
            .InitTowerInfo(UIHelper.WordToScenePoint(activeTran, target), FlyingObject.Recycler(PanelId, key) + (_ => unlock()));
    }
}

/// <summary>The flying icon of a new tower or of new merge plots.</summary>
public sealed class TowerFlyInfo : FlyingObject
{
    public Vector3 _startPos;

    public void InitTowerInfo(Vector2 target, Action<SceneObject>? action)
    {
        Put(_startPos.XY, .5f);
        Live(Steps(), action);

        IEnumerator Steps()
        {
            yield return ScaleTo(1, .1f);
            yield return ScaleTo(.85f, .1f);
            ScaleTo(.85f * .48f, .6f);
            yield return MoveTo(target, .6f);
        }
    }
}
