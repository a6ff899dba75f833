namespace Skeln.Map;

/// <summary>Shows or hides an object of a layer.</summary>
public sealed class FrameActionSetObjectActive : FrameAction
{
    static readonly ObjectPool<FrameActionSetObjectActive> pool = new(1000, static () => new());

    MapObjectLayerData layerData = null!;
    IMapObjectData objectData = null!;
    bool visible;
    int lod;

    public override long key => MakeKeyHelper(objectData.GetEntityID(), type);
    public override FrameActionType type => FrameActionType.SetObjectActive;
    public override string name => "Set Object Active";
    public override object? owner => layerData;

    public static FrameActionSetObjectActive Require(MapObjectLayerData layerData, IMapObjectData objectData, bool visible, int lod)
    {
        var action = pool.Require();
        action.InitAction();
        action.layerData = layerData;
        action.objectData = objectData;
        action.visible = visible;
        action.lod = lod;
        return action;
    }

    protected override void DoImpl()
    {
        // The object may have left the layer in the meantime.
        if (layerData.GetObjectData(objectData.GetEntityID()) == objectData)
            layerData.SetObjectActiveFromAction(objectData, visible, lod);
    }

    protected override void OnDestroyImpl()
    {
        layerData = null!;
        objectData = null!;
        pool.Release(this);
    }
}
