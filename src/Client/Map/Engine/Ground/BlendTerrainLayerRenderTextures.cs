namespace Skeln.Map;

/// <summary>
/// The ground from afar as a few pictures: a square of large tiles, each showing a block of the layer's own ones, drawn once from above
/// with the rivers that lie on it. Only blocks whose tiles have changed are drawn again.
/// </summary>
public sealed class BlendTerrainLayerRenderTextures
{
    const int BelowGround = 1800;
    const float CameraDistance = 300;

    readonly BlendTerrainLayer layer;
    readonly SceneObject root;
    readonly RenderObjectToTexture rt;
    readonly RenderTexture[] bigTileRenderTextures;
    readonly bool[] bigTileDirty;
    readonly int bigTileCount, smallTileCountPerBlock;

    BlendTerrainLayerRenderTextures(SceneObject parent, BlendTerrainLayer layer, int bigTileCount, int textureSize)
    {
        this.layer = layer;
        this.bigTileCount = bigTileCount;
        smallTileCountPerBlock = layer.horizontalTileCount / bigTileCount;
        root = new("RenderTextures Root", parent);
        root.Transform.LocalPosition = new(0, -1, 0);
        rt = new(root);
        bigTileRenderTextures = new RenderTexture[bigTileCount * bigTileCount];
        bigTileDirty = new bool[bigTileRenderTextures.Length];
        for (int i = 0; i < bigTileRenderTextures.Length; i++)
        {
            bigTileRenderTextures[i] = new(textureSize, textureSize, depthBits: 24);
            bigTileDirty[i] = true;
            CreateBigTileSceneObject(i);
        }
    }

    /// <summary>Of all large tiles.</summary>
    public bool active { get => root.Active; set => root.Active = value; }

    /// <summary>Large tiles that the next <see cref="Update"/> draws.</summary>
    public IEnumerable<int> dirtyTiles => Enumerable.Range(0, bigTileDirty.Length).Where(i => bigTileDirty[i]);

    /// <summary>Drawn at once. Null for ground that can't be cut into so many equal blocks.</summary>
    /// <param name="bigTileCount">Along each side.</param>
    /// <param name="textureSize">The side of each picture, in pixels.</param>
    public static BlendTerrainLayerRenderTextures? Create(SceneObject parent, BlendTerrainLayer layer, int bigTileCount, int textureSize)
    {
        if (!CheckValidation(layer, bigTileCount)) return null;

        var textures = new BlendTerrainLayerRenderTextures(parent, layer, bigTileCount, textureSize);
        textures.Update();
        return textures;
    }

    public static bool CheckValidation(BlendTerrainLayer layer, int horizontalBlockCount) =>
        layer.verticalTileCount == layer.horizontalTileCount && horizontalBlockCount > 0
            && layer.horizontalTileCount % horizontalBlockCount == 0;

    public void OnSmallTileChange(int x, int y) =>
        bigTileDirty[x / smallTileCountPerBlock + y / smallTileCountPerBlock * bigTileCount] = true;

    public void Update()
    {
        for (int i = 0; i < bigTileDirty.Length; i++)
        {
            if (!bigTileDirty[i]) continue;

            bigTileDirty[i] = false;
            RenderBigTile(i);
        }
    }

    public void OnDestroy()
    {
        foreach (var tile in root.AllBelow<MeshRenderer>(inactive: true)) tile.Mesh.Alive?.Destroy();
        foreach (var picture in bigTileRenderTextures) picture.DestroyNow();
        rt.OnDestroy();
        root.Destroy();
    }

    /// <summary>The first of the layer's tiles in a large one.</summary>
    (int X, int Y) FirstTileOf(int bigTile) =>
        (bigTile % bigTileCount * smallTileCountPerBlock, bigTile / bigTileCount * smallTileCountPerBlock);

    Rect AreaOf(int bigTile)
    {
        var (x, y) = FirstTileOf(bigTile);
        var corner = layer.FromCoordinateToWorldPosition(x, y);
        return new(corner.X, corner.Z, smallTileCountPerBlock * layer.tileWidth, smallTileCountPerBlock * layer.tileHeight);
    }

    void CreateBigTileSceneObject(int bigTile)
    {
        var area = AreaOf(bigTile);
        var tile = new SceneObject($"big tile {bigTile}", root);
        tile.Transform.LocalPosition = area.Min.OnGround;
        var renderer = tile.Add<MeshRenderer>();
        renderer.Mesh = GroundPlane.CreateMesh(area.Size);
        renderer.Material = new(Shader.Find("Unlit/GroundFading")!) { MainTexture = bigTileRenderTextures[bigTile], Queue = BelowGround };
    }

    void RenderBigTile(int bigTile)
    {
        var map = Map.currentMap!;
        var instances = map.view.reusableSceneObjectPool;
        var block = new SceneObject($"{bigTile}");
        List<(string Path, SceneObject Part)> parts = [];

        var (left, low) = FirstTileOf(bigTile);
        for (int y = low; y < low + smallTileCountPerBlock; y++)
            for (int x = left; x < left + smallTileCountPerBlock; x++)
                if (layer.GetTileTemplatePath(x, y, lod: 0) is { } path)
                    Put(path, layer.FromCoordinateToWorldPosition(x, y), Vector3.One, Quaternion.Identity);

        var area = AreaOf(bigTile);
        List<IMapObjectData> rivers = [];
        map.riverLayer?.layerData?.GetObjectInBounds(area, rivers);
        foreach (var river in rivers) Put(river.GetAssetPath(0), river.GetPosition(), river.GetScale(), river.GetRotation());

        var bounds = Utils.RectToBounds(area);
        rt.Render(block, renderFront: false, CameraDistance, bigTileRenderTextures[bigTile], ref bounds);
        foreach (var (path, part) in parts) instances.Release(path, part);
        block.Destroy();

        void Put(string path, Vector3 position, Vector3 scale, Quaternion rotation)
        {
            var part = instances.Require(path, position, scale, rotation);
            part.SetParent(block, keepPlace: false);
            parts.Add((path, part));
        }
    }
}
