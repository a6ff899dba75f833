namespace Skeln.Map;

/// <summary>An object on a tile in view. It comes from a pool, and stands for another object at its next use.</summary>
public class TileObjectData()
    : ModelData(0, ObjectFlag.kAddToObjectList, default, Quaternion.Identity, Vector3.One, modelTemplate: null, calculateBounds: false)
{
    TemplateInitInfo template = null!;
    Rect worldBounds;
    Action<TileObjectData>? onObjectScaleChangeCallback;

    /// <summary>Its place among its tile's objects at that level.</summary>
    public int localIndex { get; private set; }

    public int tileIndex { get; private set; }
    public int lod { get; private set; }
    public TileObjectType objectType { get; private set; }

    /// <summary>The template's scale, before the camera's height changes it.</summary>
    public float baseScale => template.scale.X;

    public string templatePath => template.templatePath;

    /// <summary>Its id with the cull manager, which tells when it comes into view; 0 for none.</summary>
    public long cullObjectID { get; set; }

    public bool useCullManager => cullObjectID != 0;

    public bool isDecoration => IsDecoration(objectType);

    // The neighbours in the chain of the tile's objects.
    internal TileObjectData? Before { get; set; }
    internal TileObjectData? After { get; set; }

    /// <summary>The scene object that shows it, if it doesn't share that with others.</summary>
    internal SceneObject? Shown { get; set; }

    /// <summary>Whether such objects are hidden where somebody settles.</summary>
    public static bool IsDecoration(TileObjectType type) =>
        type is TileObjectType.NoneScaleDecorationObject or TileObjectType.ScaleDecorationObject;

    public override string GetAssetPath(int lodLevel) => templatePath;
    public override Rect GetBounds() => worldBounds;

    /// <summary>Scales all axes alike, and tells the view.</summary>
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

    /// <summary>Makes it stand for another object, which the map then finds by that id.</summary>
    internal void Init(
        TileGridLayerData layer, int objectID, int tile, int level, int index, Action<TileObjectData>? onObjectScaleChangeCallback)
    {
        id = objectID;
        tileIndex = tile;
        lod = level;
        localIndex = index;
        cullObjectID = 0;
        this.onObjectScaleChangeCallback = onObjectScaleChangeCallback;

        var place = layer.GetBigTileData(tile)!.PlaceOf(level, index);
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

    /// <summary>Whether somebody has settled on its place.</summary>
    public bool collidesWithNPC { get; set; }
}

/// <summary>Keeps the front layer's objects for their next use.</summary>
public static class TileObjectDataPool
{
    static readonly TileObjectPool<TileObjectData> pool = new(10000);

    public static TileObjectData Require() => pool.Require();
    public static void Release(TileObjectData gone) => pool.Release(gone);
}

/// <summary>Keeps the decoration layer's objects for their next use.</summary>
public static class TileObjectDataPool2
{
    static readonly TileObjectPool<TileObjectData2> pool = new(1000);

    public static TileObjectData2 Require() => pool.Require();
    public static void Release(TileObjectData2 gone) => pool.Release(gone);
}

sealed class TileObjectPool<T>(int size) where T : TileObjectData, new()
{
    readonly ObjectPool<T> pool = new(size, static () => new());

    public T Require() => pool.Require();

    /// <summary>Takes the object off the map, too.</summary>
    public void Release(T gone)
    {
        gone.OnDestroy();
        Map.currentMap?.RemoveObject(gone.id);
        pool.Release(gone);
    }
}
