using System.Buffers.Binary;
using System.Diagnostics;

namespace Skeln.Map;

/// <summary>
/// Shows the terrain from far away as a square of a few large tiles. Each is a picture of a block of the layer's own tiles, including
/// rivers, forests and decorations. To redraw one after a change, call <see cref="OnSmallTileChange"/>, then <see cref="Update"/>.
/// </summary>
public sealed class BlendTerrainLayerRenderTextures
{
    const int BelowGround = 1800;
    const float CameraDistance = 300;
    const int SavedTextureSize = 2048;

    readonly BlendTerrainLayer layer;
    readonly SceneObject root;
    readonly RenderObjectToTexture rt;
    readonly RenderTexture[] bigTileRenderTextures;
    readonly Material[] bigTileMaterials;
    readonly bool[] bigTileDirty;

    /// <summary>Number of large tiles along each side of the terrain.</summary>
    readonly int bigTileCount;

    /// <summary>Number of the layer's own tiles along each side of a large tile.</summary>
    readonly int smallTileCountPerBlock;

    BlendTerrainLayerRenderTextures(SceneObject parent, BlendTerrainLayer layer, int bigTileCount, int textureSize)
    {
        this.layer = layer;
        this.bigTileCount = bigTileCount;
        smallTileCountPerBlock = layer.horizontalTileCount / bigTileCount;
        root = new("RenderTextures Root", parent);
        root.Transform.LocalPosition = new(0, -1, 0);
        rt = new(root);

        bigTileRenderTextures = new RenderTexture[bigTileCount * bigTileCount];
        bigTileMaterials = new Material[bigTileRenderTextures.Length];
        bigTileDirty = new bool[bigTileRenderTextures.Length];
        for (int i = 0; i < bigTileRenderTextures.Length; i++)
        {
            bigTileRenderTextures[i] = new(textureSize, textureSize, depthBits: 24);
            bigTileDirty[i] = true;
            CreateBigTileSceneObject(i);
        }
    }

    /// <summary>Whether all large tiles are shown.</summary>
    public bool active { get => root.Active; set => root.Active = value; }

    /// <summary>The large tiles that will be drawn by the next <see cref="Update"/>.</summary>
    public IEnumerable<int> dirtyTiles => Enumerable.Range(0, bigTileDirty.Length).Where(i => bigTileDirty[i]);

    /// <summary>Draws all tiles at once. Returns null if the terrain isn't a square that consists of this many equal blocks.</summary>
    /// <param name="bigTileCount">The number of tiles along each side.</param>
    /// <param name="textureSize">Width and height of each picture, in pixels.</param>
    public static BlendTerrainLayerRenderTextures? Create(SceneObject parent, BlendTerrainLayer layer, int bigTileCount, int textureSize)
    {
        if (!CheckValidation(layer, bigTileCount)) return null;

        long start = Stopwatch.GetTimestamp();
        var textures = new BlendTerrainLayerRenderTextures(parent, layer, bigTileCount, textureSize);
        textures.Update();
        Log.Info($"Create Render Textures cost {Stopwatch.GetElapsedTime(start).TotalSeconds} time!");
        return textures;
    }

    /// <summary>
    /// Loads the pictures from the map's files, and draws missing ones. Returns null if the data file is missing, or if the number of tiles
    /// in it doesn't match the terrain.
    /// </summary>
    /// <param name="dataFolder">The map's folder.</param>
    public static BlendTerrainLayerRenderTextures? Load(SceneObject parent, BlendTerrainLayer layer, string dataFolder)
    {
        string folder = dataFolder + "/TerrainRenderTextures";
        if (MapModuleResourceMgr.ReadOnce(folder + "/TerrainRenderTexturesData.bytes") is not { Length: >= 8 } file)
            return null;

        int bigTileCount = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(4));
        if (!CheckValidation(layer, bigTileCount)) return null;

        var textures = new BlendTerrainLayerRenderTextures(parent, layer, bigTileCount, SavedTextureSize);
        for (int i = 0; i < textures.bigTileDirty.Length; i++)
        {
            if (MapModuleResourceMgr.LoadTexture($"{folder}/render_texture_{i}.png").Alive is not { } picture)
                continue;

            textures.bigTileMaterials[i].MainTexture = picture;
            textures.bigTileDirty[i] = false;
        }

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

    /// <summary>Returns the column and row of the first of the layer's own tiles in a large tile.</summary>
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
        var shader = Shader.Find(MapModule.defaultGroundBakingShader) ?? Shader.Find("Unlit/GroundFading")!;
        bigTileMaterials[bigTile] = new(shader) { Queue = BelowGround };
        renderer.Material = bigTileMaterials[bigTile];
    }

    void RenderBigTile(int bigTile)
    {
        var map = Map.currentMap!;
        var instances = map.view.reusableSceneObjectPool;
        var block = new SceneObject($"{bigTile}");
        List<(string Path, SceneObject Part)> parts = [];
        var area = AreaOf(bigTile);

        PutGround();
        PutRivers();
        PutObjectsOf(map.frontLayer?.layerData);
        PutObjectsOf(map.decorationLayer?.layerData);

        var bounds = Utils.RectToBounds(area);
        rt.Render(block, renderFront: false, CameraDistance, bigTileRenderTextures[bigTile], ref bounds);
        bigTileMaterials[bigTile].MainTexture = bigTileRenderTextures[bigTile];
        foreach (var (path, part) in parts) instances.Release(path, part);
        block.Destroy();

        void PutGround()
        {
            var (left, low) = FirstTileOf(bigTile);
            for (int y = low; y < low + smallTileCountPerBlock; y++)
            {
                for (int x = left; x < left + smallTileCountPerBlock; x++)
                {
                    if (layer.GetTileTemplatePath(x, y, lod: 0) is { } path)
                        Put(path, layer.FromCoordinateToWorldPosition(x, y), Vector3.One, Quaternion.Identity);
                }
            }
        }

        void PutRivers()
        {
            List<IMapObjectData> rivers = [];
            map.riverLayer?.layerData?.GetObjectInBounds(area, rivers);
            foreach (var river in rivers)
                Put(river.GetAssetPath(0), river.GetPosition(), river.GetScale(), river.GetRotation());
        }

        void PutObjectsOf(TileGridLayerData? standing)
        {
            if (standing == null) return;

            var infos = standing.templateInfos;
            var cells = standing.GetViewRect(area);
            foreach (var (x, y) in cells)
            {
                if (standing.GetBigTileData(x, y) is not { lodCount: > 0 } tile) continue;

                var corner = standing.GetTilePosition(standing.GetTileIndex(x, y));
                for (int i = 0; i < tile.CountOf(lod: 0); i++)
                {
                    var place = tile.TransformOf(lod: 0, i);
                    string path = infos[place.templateInitInfoIndex].templatePath;
                    Put(path, corner + place.GetPosition(infos), place.GetScale(infos), place.GetRotation(infos));
                }
            }
        }

        void Put(string path, Vector3 position, Vector3 scale, Quaternion rotation)
        {
            var part = instances.Require(path, position, scale, rotation);
            part.SetParent(block, keepPlace: false);
            parts.Add((path, part));
        }
    }
}
