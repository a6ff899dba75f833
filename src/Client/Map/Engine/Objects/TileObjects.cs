namespace Skeln.Map;

/// <summary>An object on a tile in view. It comes from a pool, and represents a different object the next time it is used.</summary>
public class TileObjectData()
    : ModelData(0, ObjectFlag.kAddToObjectList, default, Quaternion.Identity, Vector3.One, modelTemplate: null, calculateBounds: false)
{
    TemplateInitInfo template = null!;
    Rect worldBounds;
    Action<TileObjectData>? onObjectScaleChangeCallback;

    /// <summary>The index among the tile's objects at this level.</summary>
    public int localIndex { get; private set; }

    public int tileIndex { get; private set; }
    public int lod { get; private set; }
    public TileObjectType objectType { get; private set; }

    /// <summary>The scale of the template, before it is adapted to the camera height.</summary>
    public float baseScale => template.scale.X;

    public string templatePath => template.templatePath;

    /// <summary>The id in the cull manager, which reports when the object enters or leaves the view; 0 for none.</summary>
    public long cullObjectID { get; set; }

    public bool useCullManager => cullObjectID != 0;

    public bool isDecoration => IsDecoration(objectType);

    // The neighbours in the linked list of the tile's objects.
    internal TileObjectData? Before { get; set; }
    internal TileObjectData? After { get; set; }

    /// <summary>The scene object that shows this object on the front layer.</summary>
    internal SceneObject? Shown { get; set; }

    /// <summary>Whether objects of this type are hidden on occupied ground.</summary>
    public static bool IsDecoration(TileObjectType type) =>
        type is TileObjectType.NoneScaleDecorationObject or TileObjectType.ScaleDecorationObject;

    public override string GetAssetPath(int lodLevel) => templatePath;
    public override Rect GetBounds() => worldBounds;

    /// <summary>Applies the same scale to all axes, and notifies the view.</summary>
    public void SetScale(float scale)
    {
        SetScale(new Vector3(scale));
        onObjectScaleChangeCallback?.Invoke(this);
    }

    public override void OnDestroy()
    {
        SetObjActive(false);

        // The pool outlives the map, and mustn't keep it alive.
        onObjectScaleChangeCallback = null;
    }

    /// <summary>Makes this instance represent another object, which can then be found on the map by its id.</summary>
    internal void Init(
        TileGridLayerData layer, int objectID, int tile, int level, int index, Action<TileObjectData>? onObjectScaleChangeCallback)
    {
        id = objectID;
        tileIndex = tile;
        lod = level;
        localIndex = index;
        cullObjectID = 0;
        this.onObjectScaleChangeCallback = onObjectScaleChangeCallback;

        var place = layer.GetBigTileData(tile)!.TransformOf(level, index);
        objectType = place.objectType;
        template = layer.templateInfos[place.templateInitInfoIndex];

        var corner = layer.GetTilePosition(tile);
        worldBounds = template.FootprintAt(corner.X + place.x, corner.Z + place.z);
        SetPosition(corner + new Vector3(place.x, template.y, place.z));
        SetRotation(template.rotation);
        SetScale(template.scale);

        Map.currentMap!.AddObject(this);
    }
}

/// <summary>An object of the decoration layer.</summary>
public sealed class TileObjectData2 : TileObjectData
{
    /// <summary>All objects with this id share one scene object.</summary>
    public int viewID { get; internal set; }

    /// <summary>Whether the object has been hidden to make room for an entity.</summary>
    public bool collidesWithNPC { get; set; }
}

/// <summary>The pool for the objects of the front layer.</summary>
public static class TileObjectDataPool
{
    static readonly TileObjectPool<TileObjectData> pool = new(10000);

    public static TileObjectData Require() => pool.Require();
    public static void Release(TileObjectData tileObject) => pool.Release(tileObject);
}

/// <summary>The pool for the objects of the decoration layer.</summary>
public static class TileObjectDataPool2
{
    static readonly TileObjectPool<TileObjectData2> pool = new(1000);

    public static TileObjectData2 Require() => pool.Require();
    public static void Release(TileObjectData2 tileObject) => pool.Release(tileObject);
}

sealed class TileObjectPool<T>(int size) where T : TileObjectData, new()
{
    readonly ObjectPool<T> pool = new(size, static () => new());

    public T Require() => pool.Require();

    /// <summary>Also removes the object from the map.</summary>
    public void Release(T tileObject)
    {
        tileObject.OnDestroy();
        Map.currentMap?.RemoveObject(tileObject.id);
        pool.Release(tileObject);
    }
}
