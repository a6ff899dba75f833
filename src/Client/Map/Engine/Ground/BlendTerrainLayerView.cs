namespace Skeln.Map;

/// <summary>The scene objects of the visible tiles, in one grid per level. They are taken from the map's pool.</summary>
public sealed class BlendTerrainLayerView(BlendTerrainLayerData data) : MapLayerView(data, loadsLater: false)
{
    SceneObject?[][,] terrainTiles = GridsFor(data);

    /// <summary>The original meshes of the templates, by path. Tiles with heights get them back before they return to the pool.</summary>
    readonly Dictionary<string, Mesh> originalMeshes = [];

    readonly SceneObjectPool objectPool = Map.currentMap!.view.reusableSceneObjectPool;

    /// <summary>Adapts to a new size of the layer. Only call it while no tiles are shown.</summary>
    public void SetSize() => terrainTiles = GridsFor(data);

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public void OnObjectActiveStateChange(ModelData tile, int x, int y, int lod)
    {
        if (tile.IsObjActive())
            ShowObject(tile, x, y, lod);
        else
            HideObject(tile, x, y, lod);
    }

    public void ShowObject(ModelData tile, int x, int y, int lod)
    {
        ref var shown = ref CellOf(x, y, lod);
        if (shown != null) return;

        string path = tile.GetAssetPath(lod);
        var instance = objectPool.Require(path);
        instance.SetParent(root, keepPlace: false);
        instance.Transform.LocalPosition = tile.GetPosition();
        instance.Transform.LocalRotation = tile.GetRotation();
        shown = instance;
        if (lod > 0 || tile is not BlendTerrainTileData { hasHeightData: true }) return;

        if (instance.FindBelow<MeshRenderer>()?.Mesh.Alive is { } flat) originalMeshes.TryAdd(path, flat);
        SetMesh(instance, HeightMeshOf(x, y));
    }

    public void HideObject(ModelData tile, int x, int y, int lod)
    {
        ref var shown = ref CellOf(x, y, lod);
        string path = tile.GetAssetPath(lod);
        if (lod == 0 && tile is BlendTerrainTileData { hasHeightData: true })
            SetMesh(shown, originalMeshes.GetValueOrDefault(path));
        objectPool.Release(path, shown);
        shown = null;
    }

    /// <summary>Stores the original meshes of these templates.</summary>
    public void PreprocessHeightMeshies(string[] usedTileTemplatePaths)
    {
        foreach (string path in usedTileTemplatePaths)
        {
            if (MapModuleResourceMgr.LoadTemplate(path).Alive?.FindBelow<MeshRenderer>()?.Mesh.Alive is { } mesh)
                originalMeshes[path] = mesh;
        }
    }

    static SceneObject?[][,] GridsFor(BlendTerrainLayerData data) =>
    [
        .. Enumerable.Range(0, data.defaultLODCount).Select(_ => new SceneObject?[data.verticalTileCount, data.horizontalTileCount]),
        .. data.otherLODTiles.Select(grid => new SceneObject?[grid.GetLength(0), grid.GetLength(1)]),
    ];

    static Mesh? HeightMeshOf(int x, int y) =>
        MapModuleResourceMgr.LoadResource<Mesh>(MapCoreDef.GetTerrainMeshPath(Map.currentMap!.dataFolder, x, y));

    static void SetMesh(SceneObject? tile, Mesh? mesh)
    {
        if (mesh != null) tile.Alive?.FindBelow<MeshRenderer>()?.Mesh = mesh;
    }

    ref SceneObject? CellOf(int x, int y, int lod) => ref terrainTiles[Math.Min(lod, terrainTiles.Length - 1)][y, x];
}
