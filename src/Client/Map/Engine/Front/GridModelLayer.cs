using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// What stands on the land, tile by tile: woods, mountains, single trees. The tiles in view fill over several frames; where the camera has risen to
/// another level, the old pictures stay until the new ones are there.
/// </summary>
public sealed class GridModelLayer : MapDataLayer<GridModelLayerData, GridModelLayerView>
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.GridModelLayerData record) return;

        var map = Map.currentMap!;
        var origin = record.origin + (setting?.origin ?? default);
        var header = new MapLayerDataHeader(
            record.id, record.name, record.zTileCount, record.xTileCount, record.tileWidth, record.tileHeight, record.gridType, origin);
        var tiles = Array.ConvertAll(record.objects, tile => tile == null ? null : map.FindObject(tile.modelTemplateID) as ModelTemplate);
        mLayerData = new(header, MapLayerLODConfig.From(record.config), tiles);
        string scale = MapModule.configResDirectory + "keep_decoration_size.asset";
        mLayerView = new(mLayerData, MapModuleResourceMgr.Exists(scale) ? MapModuleResourceMgr.LoadResource<KeepScaleConfig>(scale) : null) { active = record.active };
        map.AddMapLayer(this);
    }

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        bool lodChanged = base.UpdateViewport(newViewport, newCameraZoom);
        mLayerView!.Show(mLayerData!.cells);
        mLayerView.UpdateObjectScale();
        return lodChanged;
    }

    /// <summary>Every frame: puts up as much as a frame has room for.</summary>
    public void Update() => mLayerView?.Fill();

    /// <summary>Nothing grows where somebody has settled. A second circle of the same id replaces the first.</summary>
    public void OnShowNPC(long npcID, Vector3 center, float radius) => mLayerView!.Clear(npcID, center.XZ, radius);

    /// <summary>What stood there comes back with the next view of its tile.</summary>
    public void OnHideNPC(long npcID) => mLayerView!.Leave(npcID);
}

/// <param name="tiles">Row by row, what stands on each; null for nothing.</param>
public sealed class GridModelLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, ModelTemplate?[] tiles) : MapLayerData(header, config)
{
    /// <summary>Those in view.</summary>
    public Rect2D cells { get; private set; } = Rect2D.empty;

    public ModelTemplate? TileAt(int x, int y) => tiles[x + y * horizontalTileCount];

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        var (left, low) = FromWorldPositionToCoordinate(newViewport.Min.OnGround);
        var (right, high) = FromWorldPositionToCoordinate(newViewport.Max.OnGround);
        cells = new(Math.Max(0, left), Math.Max(0, low), Math.Min(horizontalTileCount - 1, right), Math.Min(verticalTileCount - 1, high));
        return SetZoom(newZoom);
    }

    public override void RefreshObjectsInViewport() { }
    public override bool Contains(int objectID) => false;
    public override void OnDestroy() { }
}

public sealed class GridModelLayerView : MapLayerView
{
    /// <summary>More new pictures than that would make a frame long.</summary>
    const int PicturesInFrame = 400;

    /// <summary>After so many it looks at the clock.</summary>
    const int PicturesInStep = 20;

    const float PixelsPerUnit = 50;

    /// <summary>And above the lines on the land.</summary>
    const int BelowTowns = -10;

    readonly GridModelLayerData mData;
    readonly SceneObjectPool mPool = Map.currentMap!.view.reusableSceneObjectPool;
    readonly Dictionary<(int, int), Tile> mTiles = [];
    readonly List<(int, int)> mGone = [];
    readonly Stack<Tile> mSpares = [];
    readonly Dictionary<long, (Vector2 Center, float Radius)> mSettled = [];
    readonly StandingRenderer mPictures;
    readonly KeepScaleUpdater mScaleUpdater;
    Rect2D mCells = Rect2D.empty;

    /// <summary>Of the things that keep their size on the screen.</summary>
    float mGrowth = 1;

    /// <param name="scale">How those things grow while the camera rises; null leaves them as they are.</param>
    public GridModelLayerView(GridModelLayerData data, KeepScaleConfig? scale) : base(data, loadsLater: true)
    {
        mData = data;
        mScaleUpdater = new(scale);
        mPictures = root.Add<StandingRenderer>();
        mPictures.SortingOrder = BelowTowns;
        mPictures.Depth = data.GetLayerHeightInMeter();
        mPictures.Page = new(Pictures(data), PixelsPerUnit);
    }

    public int pictureCount => mPictures.Count;

    /// <summary>All tiles in view hold what they should.</summary>
    public bool IsComplete
    {
        get
        {
            foreach (var tile in mTiles.Values)
                if (tile.Level != mData.currentLOD) return false;

            return true;
        }
    }

    /// <summary>Tiles out of view are emptied at once, new ones wait for <see cref="Fill"/>.</summary>
    public void Show(Rect2D cells)
    {
        if (cells == mCells) return;

        mCells = cells;
        foreach (var (cell, tile) in mTiles)
            if (!cells.Contains(cell.Item1, cell.Item2)) mGone.Add(cell);

        foreach (var cell in mGone)
        {
            mTiles.Remove(cell, out var tile);
            Release(tile!.Shown);
            Release(tile.Coming);
            mSpares.Push(tile);
        }

        mGone.Clear();
        for (int y = cells.maxY; y >= cells.minY; y--)
            for (int x = cells.minX; x <= cells.maxX; x++)
                if (mData.TileAt(x, y) is { } template && !mTiles.ContainsKey((x, y))) mTiles[(x, y)] = TileFor(template, mData.FromCoordinateToWorldPosition(x, y));
    }

    /// <summary>As many pictures as the map's time for such work allows, and at least a few.</summary>
    public void Fill()
    {
        long start = Stopwatch.GetTimestamp(), budget = Map.currentMap!.frameActionManager.maxExecuteTimePerFrame;
        int level = mData.currentLOD, left = PicturesInFrame;
        foreach (var tile in mTiles.Values)
        {
            if (tile.Level == level) continue;
            if (tile.ComingLevel != level)
            {
                Release(tile.Coming);
                tile.ComingLevel = level;
                tile.Next = 0;
            }

            var places = IsHidden(level) ? [] : tile.Template.GetChildTemplateTransform(level);
            for (; tile.Next < places.Count && left > 0; tile.Next++, left--)
            {
                Put(tile, tile.Next, places[tile.Next]);
                if (left % PicturesInStep == 0 && Stopwatch.GetElapsedTime(start).TotalMilliseconds >= budget) left = 1;
            }

            if (tile.Next < places.Count) return;

            Release(tile.Shown);
            (tile.Shown, tile.Coming) = (tile.Coming, tile.Shown);
            tile.Level = level;
        }
    }

    /// <summary>For the camera's height.</summary>
    public void UpdateObjectScale()
    {
        float growth = mScaleUpdater.UpdateObjectScaleAtHeight();
        if (growth == 0 || growth == mGrowth) return;

        mGrowth = growth;
        foreach (var tile in mTiles.Values)
        {
            Grow(tile.Shown);
            Grow(tile.Coming);
        }
    }

    public void Clear(long id, Vector2 center, float radius)
    {
        mSettled[id] = (center, radius);
        foreach (var tile in mTiles.Values)
        {
            var within = center - tile.Node.Transform.LocalPosition.XZ;
            Clear(tile.Shown, within, radius);
            Clear(tile.Coming, within, radius);
        }
    }

    public void Leave(long id) => mSettled.Remove(id);

    public override void SetZoom(float zoom, bool lodChanged) { }

    public override void ReloadVisibleViews()
    {
        foreach (var tile in mTiles.Values) tile.Level = tile.ComingLevel = -1;
    }

    public override void OnDestroy()
    {
        Show(Rect2D.empty);
        mPictures.Page?.Dispose();
        base.OnDestroy();
    }

    static IEnumerable<Picture> Pictures(GridModelLayerData data)
    {
        var templates = Enumerable.Range(0, data.horizontalTileCount * data.verticalTileCount)
            .Select(i => data.TileAt(i % data.horizontalTileCount, i / data.horizontalTileCount)).OfType<ModelTemplate>();
        return templates.SelectMany(tile => Enumerable.Range(0, data.lodCount).SelectMany(tile.GetChildrenModelTemplates)).Distinct()
            .SelectMany(child => MapModuleResourceMgr.LoadTemplate(child.GetLODTemplatePath(0)).Alive?.AllBelow<StandingPicture>(inactive: true) ?? [])
            .Select(standing => standing.Picture.Alive).OfType<Picture>();
    }

    Tile TileFor(ModelTemplate template, Vector3 corner)
    {
        if (!mSpares.TryPop(out var tile)) tile = new(new("Tile", root));
        tile.Node.Transform.LocalPosition = corner;
        tile.Template = template;
        tile.Level = tile.ComingLevel = -1;
        return tile;
    }

    void Put(Tile tile, int index, in ChildTemplateTransform place)
    {
        if (IsSettled((tile.Node.Transform.LocalPosition + place.position).XZ)) return;

        string path = tile.Template.GetChildrenModelTemplates(tile.ComingLevel)[index].GetLODTemplatePath(0);
        var table = Map.currentMap!.transformTable!;
        bool grows = place.objectType == TileObjectType.ScaleDecorationObject;
        var size = place.GetScaling(table);
        var thing = mPool.Require(path, place.position, grows ? size * mGrowth : size, place.GetRotation(table));
        thing.SetParent(tile.Node, keepPlace: false);
        tile.Coming.Add(new(path, thing, grows ? size : null));
    }

    void Grow(List<Standing> things)
    {
        foreach (var thing in things)
            if (thing.OwnSize is { } size) thing.Thing.Transform.LocalScale = size * mGrowth;
    }

    bool IsHidden(int level) => mData.lodConfig?.GetLOD(level) is { hideObject: true };

    bool IsSettled(Vector2 place)
    {
        foreach (var (center, radius) in mSettled.Values)
            if (Vector2.DistanceSquared(place, center) < radius * radius) return true;

        return false;
    }

    void Clear(List<Standing> things, Vector2 center, float radius)
    {
        for (int i = things.Count - 1; i >= 0; i--)
        {
            var (path, thing, _) = things[i];
            if (Vector2.DistanceSquared(thing.Transform.LocalPosition.XZ, center) >= radius * radius) continue;

            mPool.Release(path, thing);
            things.RemoveAt(i);
        }
    }

    void Release(List<Standing> things)
    {
        foreach (var (path, thing, _) in things) mPool.Release(path, thing);
        things.Clear();
    }

    /// <param name="OwnSize">Of a thing that keeps its size on the screen.</param>
    readonly record struct Standing(string Path, SceneObject Thing, Vector3? OwnSize);

    /// <param name="node">Holds its things, since one leaves a parent the slower the more others there are.</param>
    sealed class Tile(SceneObject node)
    {
        public readonly SceneObject Node = node;
        public ModelTemplate Template = null!;

        /// <summary>What is seen, and what takes its place once it is whole.</summary>
        public List<Standing> Shown = [], Coming = [];

        /// <summary>Of what is seen; -1 for nothing yet.</summary>
        public int Level = -1, ComingLevel = -1;

        /// <summary>The next to come.</summary>
        public int Next;
    }
}
