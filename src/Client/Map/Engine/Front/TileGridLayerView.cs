/*
 * Turns the state of a layer's tile objects into scene objects. OnObjectActiveStateChange passes
 * an object to ShowObject or HideObject, which the two subclasses implement on top of the
 * SceneObjectPool they inherit. The front layer notes the scene object in the data object itself,
 * while the decoration layer counts the users of each view id. The constructor gathers the
 * standing pictures of the layer's templates into one page, which OnDestroy disposes.
 */
namespace Skeln.Map;

/// <summary>Shows the objects of a tile layer. Upright pictures are drawn together.</summary>
public abstract class TileGridLayerView : MapLayerView
{
    const float PixelsPerUnit = 50;

    const int BelowTowns = -10;

    readonly StandingRenderer pictures;
    readonly TileGridLayerData data;

    protected TileGridLayerView(TileGridLayerData layerData) : base(layerData, loadsLater: true)
    {
        data = layerData;
        pictures = root.Add<StandingRenderer>();
        pictures.SortingOrder = BelowTowns;
        pictures.Depth = layerData.GetLayerHeightInMeter();
        // Each distinct template path is loaded once, inactive children included, and a template
        // that isn't alive adds no pictures. The array is filled at once because its length
        // decides whether there is a page at all.
        Picture[] needed = [.. PicturesOf(layerData)];
        if (needed.Length > 0) pictures.Page = new(needed, PixelsPerUnit);
        mObjectPool = new(Map.currentMap!.view.LoadSceneObject, home: new("Objects", root));
    }

    public int pictureCount => pictures.Count;

    /// <inheritdoc cref="TileGridLayerData.isComplete"/>
    public bool IsComplete => data.isComplete;

    /// <summary>The number of objects waiting in the pool.</summary>
    public int pooledCount => mObjectPool.count;

    protected SceneObjectPool mObjectPool { get; }

    public void OnObjectActiveStateChange(TileObjectData changed)
    {
        if (changed.IsObjActive())
            ShowObject(changed);
        else
            HideObject(changed);
    }

    /// <summary>
    /// An object without a living scene object is skipped. Its scale isn't lost, as Require reads
    /// it from the data when a scene object is taken from the pool.
    /// </summary>
    public void OnObjectScaleChange(TileObjectData changed) => GetSceneObject(changed).Alive?.Transform.LocalScale = changed.GetScale();

    /// <summary>Returns null if the object isn't shown.</summary>
    public abstract SceneObject? GetSceneObject(TileObjectData shown);

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public override void OnDestroy()
    {
        pictures.Page?.Dispose();
        base.OnDestroy();
    }

    protected abstract void ShowObject(TileObjectData shown);
    protected abstract void HideObject(TileObjectData hidden);

    protected SceneObject Require(TileObjectData shown) =>
        mObjectPool.Require(shown.templatePath, shown.GetPosition(), shown.GetScale(), shown.GetRotation());

    static IEnumerable<Picture> PicturesOf(TileGridLayerData layerData) =>
        layerData.templateInfos.Select(info => info.templatePath).Distinct()
        .SelectMany(path => MapModuleResourceMgr.LoadTemplate(path).Alive?.AllBelow<StandingPicture>(inactive: true) ?? [])
        .Select(standing => standing.Picture.Alive).OfType<Picture>();
}

/// <summary>Shows the front layer, where each object has its own scene object.</summary>
public sealed class TileGridObjectLayerView(TileGridObjectLayerData data) : TileGridLayerView(data)
{
    /// <summary>
    /// By tile id. A null value marks a tile whose view couldn't be obtained, so further entries
    /// for that tile don't try again and log the same error.
    /// </summary>
    readonly Dictionary<int, SceneObject?> obstacles = [];

    static MapLocalObstacleManager Obstacles => Map.currentMap!.data.localObstacleManager;

    public override SceneObject? GetSceneObject(TileObjectData shown) => shown.Shown;

    /// <summary>Shows where building isn't possible. A tile that is listed several times is only marked at its first position.</summary>
    public void ShowObstacles(List<ObstacleDisplayInfo> bigTiles)
    {
        HideObstacles();
        foreach (var (tile, middle) in bigTiles)
            if (!obstacles.ContainsKey(tile.id)) obstacles[tile.id] = RequireObstacleView(tile.id, middle);
    }

    public void HideObstacles()
    {
        foreach (var (tile, shown) in obstacles) Obstacles.ReleaseObstacleView(tile, shown);
        // Without this, a second call, such as the one from OnDestroy, would release the same
        // views again.
        obstacles.Clear();
    }

    public override void OnDestroy()
    {
        HideObstacles();
        base.OnDestroy();
    }

    protected override void ShowObject(TileObjectData shown) => shown.Shown = Require(shown);

    protected override void HideObject(TileObjectData hidden)
    {
        // The path must still be the one that Require used in ShowObject, and the release has to
        // come before Shown is cleared, which holds the reference to the scene object.
        mObjectPool.Release(hidden.templatePath, hidden.Shown);
        hidden.Shown = null;
    }

    SceneObject? RequireObstacleView(int tileID, Vector3 middle)
    {
        if (Obstacles.RequireObstacleView(tileID).Alive is not { } shown)
        {
            Log.Error("No obstacles are created! Please create obstacles in editor first!");
            return null;
        }

        // Moves from the middle of the tile to its corner with the lowest X and Z, keeping the
        // height. With tiles of 20 by 20, a middle of (30, 0, 50) gives (20, 0, 40).
        shown.Transform.Position = middle - new Vector3(layerData.tileWidth, 0, layerData.tileHeight) / 2;
        shown.Active = true;
        return shown;
    }
}

/// <summary>Shows the decoration layer. Objects with the same view id share a scene object until the last of them is hidden.</summary>
public sealed class TileGridObjectLayerView2(TileGridObjectLayerData2 data) : TileGridLayerView(data)
{
    readonly Dictionary<int, TileObjectView> tileViews = [];
    readonly ObjectPool<TileObjectView> tileObjectViewPool = new(3000, static () => new());

    public override SceneObject? GetSceneObject(TileObjectData shown) =>
        tileViews.GetValueOrDefault(((TileObjectData2)shown).viewID)?.sceneObject;

    protected override void ShowObject(TileObjectData shown)
    {
        int id = ((TileObjectData2)shown).viewID;
        // The first object with an id supplies the template, position, scale and rotation; later
        // ones only raise the count. An object listed in three visible tiles reaches 3, stays
        // shown after two of them are hidden, and is released with the third.
        if (!tileViews.TryGetValue(id, out var view))
        {
            // A reused view starts with a count of 0, because HideObject only returns it once its
            // count has dropped to that.
            view = tileObjectViewPool.Require();
            view.sceneObject = Require(shown);
            view.templatePath = shown.templatePath;
            tileViews[id] = view;
        }

        view.activeGridCount++;
    }

    protected override void HideObject(TileObjectData hidden)
    {
        int id = ((TileObjectData2)hidden).viewID;
        if (!tileViews.TryGetValue(id, out var view)) return;

        view.activeGridCount--;
        if (view.activeGridCount > 0) return;

        // The model must be returned under the path that it was loaded from, which may differ from that of the last object.
        mObjectPool.Release(view.templatePath, view.sceneObject);
        view.sceneObject = null;
        tileViews.Remove(id);
        tileObjectViewPool.Release(view);
    }

    sealed class TileObjectView
    {
        public SceneObject? sceneObject;
        public string templatePath = "";
        public int activeGridCount;
    }
}
