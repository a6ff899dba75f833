namespace Skeln.Map;

// The two tile layers share their queues and find their actions there by type. So each layer has its own class for every type of action.

/// <summary>An action of a tile layer. Each class has its own pool.</summary>
public abstract class TileFrameAction<T> : FrameAction where T : TileFrameAction<T>, new()
{
    static readonly ObjectPool<T> pool = new(1000, static () => new());

    long actionKey;

    public sealed override long key => actionKey;
    public sealed override object? owner => mLayerData;
    public sealed override string name => mLayerData is TileGridObjectLayerData2 ? $"{title} 2" : title;

    /// <summary>A description of the action, shown when debugging the queues.</summary>
    protected abstract string title { get; }

    protected TileGridLayerData mLayerData { get; private set; } = null!;

    protected static T Require(TileGridLayerData layerData)
    {
        var action = pool.Require();
        action.InitAction();
        action.mLayerData = layerData;
        return action;
    }

    protected void SetKey(int id, int lod = 0) => actionKey = MakeActionKey(id, lod, type);

    public static long MakeActionKey(int id, int lod, FrameActionType type) => MakeKeyHelper(id, type) | (long)lod << 16;

    protected override void OnDestroyImpl()
    {
        mLayerData = null!;
        pool.Release((T)this);
    }
}

/// <summary>
/// Updates the tiles after a change of the view. Tiles that appear, disappear or change their level get child actions.
/// </summary>
public abstract class UpdateTileViewport<T> : TileFrameAction<T> where T : UpdateTileViewport<T>, new()
{
    Rect oldViewport, newViewport;
    float newZoom;

    public sealed override string debugInfo => $"{name} old Zoom {mLayerData.LastZoom}, new Zoom {newZoom}";

    protected sealed override string title => "Update Front Layer Viewport";

    public static T Require(TileGridLayerData layerData, Rect oldViewport, Rect newViewport, float newZoom)
    {
        var action = Require(layerData);
        action.SetKey(layerData.id);
        action.oldViewport = oldViewport;
        action.newViewport = newViewport;
        action.newZoom = newZoom;
        return action;
    }

    protected override void DoImpl()
    {
        bool lodChanged = mLayerData.SetZoomFromAction(this, oldViewport, newZoom, newViewport);
        if (newViewport != oldViewport)
            mLayerData.UpdateViewportFromAction(this, lodChanged, oldViewport, newViewport);
    }
}

public sealed class FrameActionUpdateFrontLayerViewport : UpdateTileViewport<FrameActionUpdateFrontLayerViewport>
{
    public override FrameActionType type => FrameActionType.UpdateFrontLayerViewport;
}

public sealed class FrameActionUpdateFrontLayerViewport2 : UpdateTileViewport<FrameActionUpdateFrontLayerViewport2>
{
    public override FrameActionType type => FrameActionType.UpdateFrontLayerViewport2;
}

/// <summary>Shows or hides a tile's objects of one level. Each object to be created or removed becomes a child.</summary>
public abstract class SetTileVisibility<T> : TileFrameAction<T> where T : SetTileVisibility<T>, new()
{
    int tileIndex, lod;

    public sealed override string debugInfo => $"{name} Tile Index: {tileIndex}, LOD: {lod}";

    protected sealed override string title => mVisible ? "Show Front Tile" : "Hide Front Tile";
    protected bool mVisible { get; private set; }

    public static T Require(TileGridLayerData layerData, int tileIndex, int lod, bool visible)
    {
        var action = Require(layerData);
        action.tileIndex = tileIndex;
        action.lod = lod;
        action.mVisible = visible;
        action.SetKey(tileIndex, lod);
        return action;
    }

    protected override void DoImpl() => mLayerData.SetObjectActiveFromAction(this, tileIndex, lod, mVisible);
}

public sealed class FrameActionSetFrontTileVisibility : SetTileVisibility<FrameActionSetFrontTileVisibility>
{
    public override FrameActionType type => mVisible ? FrameActionType.ShowFrontTile : FrameActionType.HideFrontTile;
}

public sealed class FrameActionSetFrontTileVisibility2 : SetTileVisibility<FrameActionSetFrontTileVisibility2>
{
    public override FrameActionType type => mVisible ? FrameActionType.ShowFrontTile2 : FrameActionType.HideFrontTile2;
}

/// <summary>Creates one object of a tile.</summary>
public abstract class AddTileObject<T> : TileFrameAction<T> where T : AddTileObject<T>, new()
{
    int objectDataID, tileIndex, lod, localIndex;

    protected sealed override string title => "Add Tile Object";

    public static T Require(TileGridLayerData layerData, int objectDataID, int tileIndex, int lod, int localIndex)
    {
        var action = Require(layerData);
        action.objectDataID = objectDataID;
        action.tileIndex = tileIndex;
        action.lod = lod;
        action.localIndex = localIndex;
        action.SetKey(objectDataID);
        return action;
    }

    protected override void DoImpl() => mLayerData.AddTileObject(objectDataID, tileIndex, lod, localIndex);
}

public sealed class FrameActionAddTileObject : AddTileObject<FrameActionAddTileObject>
{
    public override FrameActionType type => FrameActionType.AddTileObject;
}

public sealed class FrameActionAddTileObject2 : AddTileObject<FrameActionAddTileObject2>
{
    public override FrameActionType type => FrameActionType.AddTileObject2;
}

/// <summary>Removes one object of a tile.</summary>
public abstract class RemoveTileObject<T> : TileFrameAction<T> where T : RemoveTileObject<T>, new()
{
    int tileObjectID;

    protected sealed override string title => "Remove Tile Object";

    public static T Require(TileGridLayerData layerData, TileObjectData tileObject)
    {
        var action = Require(layerData);
        action.tileObjectID = tileObject.id;
        action.SetKey(tileObject.id);
        return action;
    }

    protected override void DoImpl()
    {
        // The object may already have been removed with everything else on its tile.
        if (mLayerData.GetTileObject(tileObjectID) is { } tileObject) mLayerData.RemoveTileObject(tileObject);
    }
}

public sealed class FrameActionRemoveTileObject : RemoveTileObject<FrameActionRemoveTileObject>
{
    public override FrameActionType type => FrameActionType.RemoveTileObject;
}

public sealed class FrameActionRemoveTileObject2 : RemoveTileObject<FrameActionRemoveTileObject2>
{
    public override FrameActionType type => FrameActionType.RemoveTileObject2;
}

/// <summary>Continuously checks whether a tile's large objects are in view. Each object is a child.</summary>
public abstract class UpdateTileObjects<T> : TileFrameAction<T> where T : UpdateTileObjects<T>, new()
{
    int tileIndex, lod;

    public sealed override bool keepAlive => true;
    public sealed override string debugInfo => $"{name} Tile Index: {tileIndex}, LOD: {lod}, Enabled: {isEnabled}";

    protected sealed override string title => "Update Tile Objects";

    public static T Require(TileGridLayerData layerData, int tileIndex, int lod)
    {
        var action = Require(layerData);
        action.tileIndex = tileIndex;
        action.lod = lod;
        action.SetKey(tileIndex, lod);
        return action;
    }

    protected override void DoImpl() { }
}

public sealed class FrameActionUpdateTileObjects : UpdateTileObjects<FrameActionUpdateTileObjects>
{
    public override FrameActionType type => FrameActionType.UpdateTileObjects;
}

public sealed class FrameActionUpdateTileObjects2 : UpdateTileObjects<FrameActionUpdateTileObjects2>
{
    public override FrameActionType type => FrameActionType.UpdateTileObjects2;
}

/// <summary>Checks whether a single large object is in view.</summary>
public abstract class UpdateTileObject<T> : TileFrameAction<T> where T : UpdateTileObject<T>, new()
{
    int tileObjectID;

    protected sealed override string title => "Update Tile Object";

    public static T Require(TileGridLayerData layerData, int tileObjectID)
    {
        var action = Require(layerData);
        action.tileObjectID = tileObjectID;
        action.SetKey(tileObjectID);
        return action;
    }

    protected override void DoImpl() => mLayerData.UpdateTileObject(tileObjectID);
}

public sealed class FrameActionUpdateTileObject : UpdateTileObject<FrameActionUpdateTileObject>
{
    public override FrameActionType type => FrameActionType.UpdateTileObject;
}

public sealed class FrameActionUpdateTileObject2 : UpdateTileObject<FrameActionUpdateTileObject2>
{
    public override FrameActionType type => FrameActionType.UpdateTileObject2;
}

/// <summary>Updates which small objects are in view, once per frame unless the queues are busy.</summary>
public abstract class UpdateTileObjectCull<T> : TileFrameAction<T> where T : UpdateTileObjectCull<T>, new()
{
    public sealed override bool keepAlive => true;
    public sealed override string debugInfo => name;

    protected sealed override string title => "Update Tile Object Cull";

    public new static T Require(TileGridLayerData layerData)
    {
        var action = TileFrameAction<T>.Require(layerData);
        action.SetKey(layerData.id);
        return action;
    }

    protected override void DoImpl() => mLayerData.UpdateCulling();
}

public sealed class FrameActionUpdateTileObjectCull : UpdateTileObjectCull<FrameActionUpdateTileObjectCull>
{
    public override FrameActionType type => FrameActionType.UpdateTileObjectCull;
}

public sealed class FrameActionUpdateTileObjectCull2 : UpdateTileObjectCull<FrameActionUpdateTileObjectCull2>
{
    public override FrameActionType type => FrameActionType.UpdateTileObjectCull2;
}

/// <summary>Hides the decorations on ground that is now occupied.</summary>
public abstract class CheckTileObjectOverlap<T> : TileFrameAction<T> where T : CheckTileObjectOverlap<T>, new()
{
    long npcid;

    public sealed override string debugInfo => $"{name} {npcid}";

    protected sealed override string title => "Check Decoration Object Overlap";

    public static T Require(TileGridLayerData layerData, long npcID)
    {
        var action = Require(layerData);
        action.npcid = npcID;
        action.SetKey(npcID.GetHashCode());
        return action;
    }

    protected override void DoImpl() => mLayerData.HideDecorationObject(npcid);
}

public sealed class FrameActionCheckDecorationObjectOverlap : CheckTileObjectOverlap<FrameActionCheckDecorationObjectOverlap>
{
    public override FrameActionType type => FrameActionType.CheckDecorationObjectOverlap;
}

public sealed class FrameActionCheckDecorationObjectOverlap2 : CheckTileObjectOverlap<FrameActionCheckDecorationObjectOverlap2>
{
    public override FrameActionType type => FrameActionType.CheckDecorationObjectOverlap2;
}
