namespace Skeln.Map;

/// <summary>
/// The ground from afar as a few pictures: a square of large tiles, each showing a block of the layer's own ones, drawn once from above with the rivers
/// that lie on it. Only blocks whose tiles have changed are drawn again.
/// </summary>
public sealed class BlendTerrainLayerRenderTextures
{
    const int BelowGround = 1800;
    const float CameraDistance = 300;

    readonly BlendTerrainLayer mLayer;
    readonly SceneObject mRoot;
    readonly RenderObjectToTexture mRT;
    readonly RenderTexture[] mBigTileRenderTextures;
    readonly bool[] mBigTileDirty;
    readonly int mBigTileCount, mSmallTileCountPerBlock;

    BlendTerrainLayerRenderTextures(SceneObject parent, BlendTerrainLayer layer, int bigTileCount, int textureSize)
    {
        mLayer = layer;
        mBigTileCount = bigTileCount;
        mSmallTileCountPerBlock = layer.horizontalTileCount / bigTileCount;
        mRoot = new("RenderTextures Root", parent);
        mRoot.Transform.LocalPosition = new(0, -1, 0);
        mRT = new(mRoot);
        mBigTileRenderTextures = new RenderTexture[bigTileCount * bigTileCount];
        mBigTileDirty = new bool[mBigTileRenderTextures.Length];
        for (int i = 0; i < mBigTileRenderTextures.Length; i++)
        {
            mBigTileRenderTextures[i] = new(textureSize, textureSize, depthBits: 24);
            mBigTileDirty[i] = true;
            CreateBigTileSceneObject(i);
        }
    }

    /// <summary>Of all large tiles.</summary>
    public bool active { get => mRoot.Active; set => mRoot.Active = value; }

    /// <summary>Large tiles that the next <see cref="Update"/> draws.</summary>
    public IEnumerable<int> dirtyTiles => Enumerable.Range(0, mBigTileDirty.Length).Where(i => mBigTileDirty[i]);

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
        layer.verticalTileCount == layer.horizontalTileCount && horizontalBlockCount > 0 && layer.horizontalTileCount % horizontalBlockCount == 0;

    public void OnSmallTileChange(int x, int y) => mBigTileDirty[x / mSmallTileCountPerBlock + y / mSmallTileCountPerBlock * mBigTileCount] = true;

    public void Update()
    {
        for (int i = 0; i < mBigTileDirty.Length; i++)
        {
            if (!mBigTileDirty[i]) continue;

            mBigTileDirty[i] = false;
            RenderBigTile(i);
        }
    }

    public void OnDestroy()
    {
        foreach (var tile in mRoot.AllBelow<MeshRenderer>(inactive: true)) tile.Mesh.Alive?.Destroy();
        foreach (var picture in mBigTileRenderTextures) picture.DestroyNow();
        mRT.OnDestroy();
        mRoot.Destroy();
    }

    /// <summary>The first of the layer's tiles in a large one.</summary>
    (int X, int Y) FirstTileOf(int bigTile) => (bigTile % mBigTileCount * mSmallTileCountPerBlock, bigTile / mBigTileCount * mSmallTileCountPerBlock);

    Rect AreaOf(int bigTile)
    {
        var (x, y) = FirstTileOf(bigTile);
        var corner = mLayer.FromCoordinateToWorldPosition(x, y);
        return new(corner.X, corner.Z, mSmallTileCountPerBlock * mLayer.tileWidth, mSmallTileCountPerBlock * mLayer.tileHeight);
    }

    void CreateBigTileSceneObject(int bigTile)
    {
        var area = AreaOf(bigTile);
        var tile = new SceneObject($"big tile {bigTile}", mRoot);
        tile.Transform.LocalPosition = area.Min.OnGround;
        var renderer = tile.Add<MeshRenderer>();
        renderer.Mesh = GroundPlane.CreateMesh(area.Size);
        renderer.Material = new(Shader.Find("Unlit/GroundFading")!) { MainTexture = mBigTileRenderTextures[bigTile], Queue = BelowGround };
    }

    void RenderBigTile(int bigTile)
    {
        var map = Map.currentMap!;
        var instances = map.view.reusableSceneObjectPool;
        var block = new SceneObject($"{bigTile}");
        List<(string Path, SceneObject Part)> parts = [];

        var (left, low) = FirstTileOf(bigTile);
        for (int y = low; y < low + mSmallTileCountPerBlock; y++)
            for (int x = left; x < left + mSmallTileCountPerBlock; x++)
                if (mLayer.GetTileTemplatePath(x, y, lod: 0) is { } path) Put(path, mLayer.FromCoordinateToWorldPosition(x, y), Vector3.One, Quaternion.Identity);

        var area = AreaOf(bigTile);
        List<IMapObjectData> rivers = [];
        map.riverLayer?.layerData?.GetObjectInBounds(area, rivers);
        foreach (var river in rivers) Put(river.GetAssetPath(0), river.GetPosition(), river.GetScale(), river.GetRotation());

        var bounds = Utils.RectToBounds(area);
        mRT.Render(block, renderFront: false, CameraDistance, mBigTileRenderTextures[bigTile], ref bounds);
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
