namespace Skeln.Map;

/// <summary>An object of a layer comes into view or leaves it. Of several such steps the last one counts.</summary>
public sealed class FrameActionSetObjectActive : FrameAction
{
    static readonly ObjectPool<FrameActionSetObjectActive> mPool = new(1000, static () => new());

    MapObjectLayerData mLayerData = null!;
    IMapObjectData mObjectData = null!;
    bool mVisible;
    int mLOD;

    public override long key => MakeKeyHelper(mObjectData.GetEntityID(), type);
    public override FrameActionType type => FrameActionType.SetObjectActive;
    public override object? owner => mLayerData;

    public static FrameActionSetObjectActive Require(MapObjectLayerData layerData, IMapObjectData objectData, bool visible, int lod)
    {
        var action = mPool.Require();
        action.InitAction();
        action.mLayerData = layerData;
        action.mObjectData = objectData;
        action.mVisible = visible;
        action.mLOD = lod;
        return action;
    }

    protected override void DoImpl()
    {
        // It may have left the layer meanwhile.
        if (mLayerData.GetObjectData(mObjectData.GetEntityID()) == mObjectData) mLayerData.SetObjectActiveFromAction(mObjectData, mVisible, mLOD);
    }

    protected override void OnDestroyImpl()
    {
        mLayerData = null!;
        mObjectData = null!;
        mPool.Release(this);
    }
}
