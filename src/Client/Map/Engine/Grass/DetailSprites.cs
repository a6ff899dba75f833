namespace Skeln.Map;

/// <summary>
/// Grass and flowers, only visible from close up. Their positions are calculated from a few numbers per cell, so no file has to store each
/// plant. They fade as the camera rises, and make room for cities and other entities.
/// </summary>
public sealed class DetailSprites
{
    /// <summary>Higher than for layers that are also seen from far away.</summary>
    const float PixelsPerUnit = 120;

    const int BelowTowns = -10;

    static readonly ShaderKey tint = "_TintColor";

    readonly DetailSpriteFile file;
    readonly DetailSpawnPoints spawnPoints;
    readonly SceneObjectPool pool = Map.currentMap!.view.reusableSceneObjectPool;
    readonly Dictionary<(int, int), List<(string Path, SceneObject Sprite)>> cells = [];
    readonly Dictionary<long, (Vector2 Center, float Radius)> settled = [];
    readonly StandingRenderer renderer;

    /// <summary>The scale of each template, and the radius of its picture.</summary>
    readonly Dictionary<string, (float Scale, float Radius)> sizes = [];

    readonly KeepScaleUpdater? scaleUpdater;
    Rect2D shown = Rect2D.empty;
    float scale = 1;

    DetailSprites(DetailSpriteFile file, DetailSpawnPoints spawnPoints, KeepScaleConfig? growth)
    {
        if (growth != null) scaleUpdater = new(growth);
        this.file = file;
        this.spawnPoints = spawnPoints;
        renderer = new SceneObject("Grass", Map.currentMap!.root).Add<StandingRenderer>();
        renderer.SortingOrder = BelowTowns;
        renderer.Depth = Map.currentMap.mapHeight;

        renderer.Page = new(LoadPictures(), PixelsPerUnit);
    }

    /// <summary>The number of plants that are shown.</summary>
    public int count => cells.Values.Sum(sprites => sprites.Count);

    /// <summary>Returns null if the map has no plants.</summary>
    /// <param name="scaleConfigPath">Defines how the plants grow while the camera rises, if the map uses that.</param>
    public static DetailSprites? Load(string spritePath, string spawnPointPath, string scaleConfigPath)
    {
        if (MapModuleResourceMgr.ReadOnce(spritePath) is not { } file || MapModuleResourceMgr.ReadOnce(spawnPointPath) is not { } places)
            return null;

        var sprites = DetailSpriteFile.Read(file);
        var spawnPoints = DetailSpawnPoints.Read(places);
        var growth = sprites.updateScale ? MapModuleResourceMgr.LoadIfExists<KeepScaleConfig>(scaleConfigPath) : null;
        return new(sprites, spawnPoints, growth);
    }

    /// <summary>Called once per frame.</summary>
    public void Update()
    {
        float height = MapCameraMgr.currentCameraHeight;
        bool isNear = height <= file.alpha0Height;
        if (!isNear)
        {
            Show(Rect2D.empty);
            return;
        }

        UpdateScale();
        Show(CellsIn(Map.currentMap!.originalViewport));
        if (file.crossfading) renderer.Values.Set(tint, Color.White * new Color(1, 1, 1, GetAlpha(height)));
    }

    /// <summary>Clears a circle for an entity on the map. Another circle with the same id replaces the first one.</summary>
    public void OnShowNPC(long npcID, float x, float z, float radius)
    {
        settled[npcID] = (new(x, z), radius);
        foreach (var sprites in cells.Values)
        {
            for (int i = sprites.Count - 1; i >= 0; i--)
            {
                var (path, sprite) = sprites[i];
                float distance = Vector2.Distance(sprite.Transform.LocalPosition.XZ, new(x, z));
                if (distance > radius + sizes.GetValueOrDefault(path).Radius) continue;

                pool.Release(path, sprite);
                sprites.RemoveAt(i);
            }
        }
    }

    /// <summary>Lets plants grow in that circle again, the next time its cells come into view.</summary>
    public void OnHideNPC(long npcID) => settled.Remove(npcID);

    public void OnDestroy()
    {
        Show(Rect2D.empty);
        renderer.Page?.Dispose();
        renderer.SceneObject.Destroy();
    }

    public float GetAlpha(float height) => 1 - Math.Clamp((height - file.alpha1Height) / (file.alpha0Height - file.alpha1Height), 0, 1);

    /// <summary>Loads the picture of each template, and notes its size.</summary>
    List<Picture> LoadPictures()
    {
        List<Picture> pictures = [];
        foreach (string path in file.groups.SelectMany(paths => paths).Distinct())
        {
            if (MapModuleResourceMgr.LoadTemplate(path).Alive is not { } template) continue;
            if (template.FindBelow<StandingPicture>()?.Picture.Alive is not { } picture) continue;

            pictures.Add(picture);
            float size = template.Transform.LocalScale.X;
            float longerSide = MathF.Max(picture.NativeSize.X, picture.NativeSize.Y);
            float radius = size * longerSide / picture.PixelsPerUnit / 2;
            sizes[path] = (size, radius);
        }

        return pictures;
    }

    void UpdateScale()
    {
        if (scaleUpdater == null) return;

        scaleUpdater.UpdateObjectScaleAtHeight();
        float newScale = scaleUpdater.currentScaleFactor;
        if (newScale <= 0 || newScale == scale) return;

        scale = newScale;
        foreach (var sprites in cells.Values)
            foreach (var (path, sprite) in sprites) sprite.Transform.LocalScale = ScaleOf(path);
    }

    Rect2D CellsIn(Rect view)
    {
        int lastX = file.CellsInTile * file.cols - 1;
        int lastY = file.CellsInTile * file.rows - 1;
        return new(
            CellOf(view.Min.X, lastX), CellOf(view.Min.Y, lastY),
            CellOf(view.Max.X, lastX), CellOf(view.Max.Y, lastY));

        int CellOf(float place, int last) => Math.Clamp((int)MathF.Floor(place / file.gridSize), 0, last);
    }

    void Show(Rect2D inView)
    {
        if (inView == shown) return;

        foreach (var (x, y) in shown)
        {
            if (inView.Contains(x, y) || !cells.Remove((x, y), out var sprites)) continue;

            foreach (var (path, sprite) in sprites) pool.Release(path, sprite);
        }

        var before = shown;
        shown = inView;
        foreach (var (x, y) in inView)
            if (!before.Contains(x, y)) cells[(x, y)] = Grow(x, y);
    }

    List<(string, SceneObject)> Grow(int x, int y)
    {
        List<(string, SceneObject)> sprites = [];
        int cell = x + y * file.CellsInTile * file.cols;
        if (file.groups.ElementAtOrDefault(file.groupIndices[cell]) is not { Length: > 0 } kinds) return sprites;
        if (!CellRandom.IsSupported(x, y, file.CellsInTile)) return sprites;

        var random = new CellRandom(x, y, file.CellsInTile);
        foreach (byte key in spawnPoints.KeysOf(cell))
        {
            var place = new Vector2(x + random.Number(key + 1), y + random.Number(key + 2)) * file.gridSize;
            float kind = random.Number(key) * (kinds.Length - 1);
            string path = kinds[(int)(kind + .5f)];
            if (IsSettled(place, sizes.GetValueOrDefault(path).Radius)) continue;

            float height = Map.currentMap!.GetTerrainHeightAtPos(place.X, place.Y);
            var sprite = pool.Require(path, place.OnGround with { Y = height }, ScaleOf(path), Quaternion.Identity);
            sprite.SetParent(renderer.SceneObject, keepPlace: false);
            sprites.Add((path, sprite));
        }

        return sprites;
    }

    Vector3 ScaleOf(string path) => new(scale * sizes.GetValueOrDefault(path, (Scale: 1, Radius: 0)).Scale);

    bool IsSettled(Vector2 place, float margin)
    {
        foreach (var (center, radius) in settled.Values)
            if (Vector2.Distance(place, center) <= radius + margin) return true;

        return false;
    }
}
