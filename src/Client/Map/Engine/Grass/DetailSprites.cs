namespace Skeln.Map;

/// <summary>
/// Grass and flowers, seen only from close by. Where they stand follows from a few numbers for each cell of the map, so nothing is stored for a
/// single one. They fade as the camera rises, and leave room for whoever settles.
/// </summary>
public sealed class DetailSprites
{
    /// <summary>Finer than what is seen from afar, too.</summary>
    const float PixelsPerUnit = 120;

    const int BelowTowns = -10;

    static readonly ShaderKey tint = "_TintColor";

    readonly DetailSpriteFile mFile;
    readonly DetailSpawnPoints mSpawnPoints;
    readonly SceneObjectPool mPool = Map.currentMap!.view.reusableSceneObjectPool;
    readonly Dictionary<(int, int), List<(string Path, SceneObject Sprite)>> mCells = [];
    readonly Dictionary<long, (Vector2 Center, float Radius)> mSettled = [];
    readonly StandingRenderer mPictures;

    /// <summary>How far each kind reaches from its foot.</summary>
    readonly Dictionary<string, float> mRadii = [];

    readonly KeepScaleUpdater? mScaleUpdater;
    Rect2D mShown = Rect2D.empty;
    float mScale = 1;

    DetailSprites(DetailSpriteFile file, DetailSpawnPoints spawnPoints, KeepScaleConfig? scale)
    {
        if (scale != null) mScaleUpdater = new(scale);
        mFile = file;
        mSpawnPoints = spawnPoints;
        mPictures = new SceneObject("Grass", Map.currentMap!.root).Add<StandingRenderer>();
        mPictures.SortingOrder = BelowTowns;
        mPictures.Depth = Map.currentMap.mapHeight;

        List<Picture> pictures = [];
        foreach (string path in file.groups.SelectMany(paths => paths).Distinct())
        {
            if (MapModuleResourceMgr.LoadTemplate(path).Alive?.FindBelow<StandingPicture>()?.Picture.Alive is not { } picture) continue;

            pictures.Add(picture);
            mRadii[path] = MathF.Max(picture.NativeSize.X, picture.NativeSize.Y) / picture.PixelsPerUnit / 2;
        }

        mPictures.Page = new(pictures, PixelsPerUnit);
    }

    /// <summary>Null for a map without.</summary>
    /// <param name="scaleConfigPath">How they grow while the camera rises, if the map wants that.</param>
    public static DetailSprites? Load(string spritePath, string spawnPointPath, string scaleConfigPath)
    {
        if (MapModuleResourceMgr.ReadOnce(spritePath) is not { } file || MapModuleResourceMgr.ReadOnce(spawnPointPath) is not { } places) return null;

        var sprites = DetailSpriteFile.Read(file);
        return new(sprites, DetailSpawnPoints.Read(places), sprites.updateScale ? MapModuleResourceMgr.LoadIfThere<KeepScaleConfig>(scaleConfigPath) : null);
    }

    /// <summary>How many stand there.</summary>
    public int count => mCells.Values.Sum(sprites => sprites.Count);

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        float height = MapCameraMgr.currentCameraHeight;
        bool isNear = height <= mFile.alpha0Height;
        if (isNear) UpdateScale();
        Show(isNear ? CellsIn(Map.currentMap!.originalViewport) : Rect2D.empty);
        if (isNear && mFile.crossfading) mPictures.Values.Set(tint, Color.White * new Color(1, 1, 1, GetAlpha(height)));
    }

    /// <summary>Nothing grows in that circle any more. A second one of the same id replaces the first.</summary>
    public void OnShowNPC(long npcID, float x, float z, float radius)
    {
        mSettled[npcID] = (new(x, z), radius);
        foreach (var sprites in mCells.Values)
            for (int i = sprites.Count - 1; i >= 0; i--)
            {
                var (path, sprite) = sprites[i];
                if (Vector2.Distance(sprite.Transform.LocalPosition.XZ, new(x, z)) > radius + mRadii.GetValueOrDefault(path)) continue;

                mPool.Release(path, sprite);
                sprites.RemoveAt(i);
            }
    }

    /// <summary>What grew there comes back with the next view of its cell.</summary>
    public void OnHideNPC(long npcID) => mSettled.Remove(npcID);

    public void OnDestroy()
    {
        Show(Rect2D.empty);
        mPictures.Page?.Dispose();
        mPictures.SceneObject.Destroy();
    }

    public float GetAlpha(float height) => 1 - Math.Clamp((height - mFile.alpha1Height) / (mFile.alpha0Height - mFile.alpha1Height), 0, 1);

    void UpdateScale()
    {
        mScaleUpdater?.UpdateObjectScaleAtHeight();
        if (mScaleUpdater is not { currentScaleFactor: > 0 and var scale } || scale == mScale) return;

        mScale = scale;
        foreach (var sprites in mCells.Values)
            foreach (var (_, sprite) in sprites) sprite.Transform.LocalScale = new(scale);
    }

    Rect2D CellsIn(Rect view)
    {
        int last = (int)(mFile.tileSize / mFile.gridSize) * mFile.cols - 1;
        return new(CellOf(view.Min.X), CellOf(view.Min.Y), CellOf(view.Max.X), CellOf(view.Max.Y));

        int CellOf(float place) => Math.Clamp((int)MathF.Floor(place / mFile.gridSize), 0, last);
    }

    void Show(Rect2D cells)
    {
        if (cells == mShown) return;

        for (int y = mShown.minY; y <= mShown.maxY; y++)
            for (int x = mShown.minX; x <= mShown.maxX; x++)
            {
                if (cells.Contains(x, y) || !mCells.Remove((x, y), out var sprites)) continue;

                foreach (var (path, sprite) in sprites) mPool.Release(path, sprite);
            }

        var before = mShown;
        mShown = cells;
        for (int y = cells.minY; y <= cells.maxY; y++)
            for (int x = cells.minX; x <= cells.maxX; x++)
                if (!before.Contains(x, y)) mCells[(x, y)] = Grow(x, y);
    }

    List<(string, SceneObject)> Grow(int x, int y)
    {
        List<(string, SceneObject)> sprites = [];
        int cellsInTile = (int)(mFile.tileSize / mFile.gridSize), cell = x + y * cellsInTile * mFile.cols;
        if (mFile.groups.ElementAtOrDefault(mFile.groupIndices[cell]) is not { Length: > 0 } kinds) return sprites;
        if (!CellDice.Reaches(x / cellsInTile, y / cellsInTile, cellsInTile)) return sprites;

        var dice = new CellDice(x / cellsInTile, y / cellsInTile, x % cellsInTile, y % cellsInTile);
        foreach (byte key in mSpawnPoints.KeysOf(cell))
        {
            var place = new Vector2(x + dice.Number(key + 1), y + dice.Number(key + 2)) * mFile.gridSize;
            string path = kinds[(int)(dice.Number(key) * (kinds.Length - 1) + .5f)];
            if (IsSettled(place, mRadii.GetValueOrDefault(path))) continue;

            var sprite = mPool.Require(path, place.OnGround with { Y = Map.currentMap!.GetTerrainHeightAtPos(place.X, place.Y) }, new(mScale), Quaternion.Identity);
            sprite.SetParent(mPictures.SceneObject, keepPlace: false);
            sprites.Add((path, sprite));
        }

        return sprites;
    }

    bool IsSettled(Vector2 place, float reach)
    {
        foreach (var (center, radius) in mSettled.Values)
            if (Vector2.Distance(place, center) <= radius + reach) return true;

        return false;
    }
}
