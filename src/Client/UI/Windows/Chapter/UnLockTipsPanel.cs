using Common.Cache;
using UI.UnlockTips;

namespace UI;

/// <summary>A locked plot on the field.</summary>
public sealed class UnLockInfo : UIData
{
    public Vector3 pos;
    public int landId;
    public MapLandType landType;
}

/// <summary>Bubble above a locked plot of the field that says when it opens. Only one is shown at a time.</summary>
[OverTab(TRAIN)]
public sealed class UnLockTipsPanel : UIBase
{
    const string PoolKey = "unlockTowerKey";

    [PopupField("Root/Active")] RectTransform activeTran;
    [PopupField("Root/Model/TowerTips")] SceneObject tipPrototype;

    public override string assetPath => "UnLockTipsPanel/UnLockTips";

    public override int PanelId => 16;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override WindowTraits Traits => WindowTraits.StaysUp | WindowTraits.Uncounted | WindowTraits.NeverTop;

    public void ShowLockInfo(Vector3 position, int landId, MapLandType landType)
    {
        CloseLockInfo();
        if (FlyingObject.IsOnWorldMap) return;

        var tip = ObjectPoolManager.I.Spawn(PanelId, PoolKey, tipPrototype)!.go;
        tip.SetParent(activeTran.SceneObject, keepPlace: false);
        tip.Active = true;
        tip.Get<UnLockTipsInfo>().InitTowerUnlockTipsInfo(UIHelper.WordToScenePoint(activeTran, position), landId, landType, Recycle);
    }

    public void CloseLockInfo()
    {
        foreach (var tip in activeTran.SceneObject.Children.ToArray()) Recycle(tip);
    }

    protected override void OnShown()
    {
        if (InitData is UnLockInfo land) ShowLockInfo(land.pos, land.landId, land.landType);
    }

    protected override void OnHidden(bool isClearAll) => CloseLockInfo();

    void Recycle(SceneObject tip) => ObjectPoolManager.I.Recycle(PanelId, PoolKey, tip);
}
