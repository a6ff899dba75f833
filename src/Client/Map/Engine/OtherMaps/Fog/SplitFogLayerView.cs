using static Skeln.Map.SplitFogLayerData;

namespace Skeln.Map;

/// <summary>
/// Shows the fog: single tiles with one template per combination of covered corners, each rectangle as a single sheet, and from far away
/// everything as one plane with the mask.
/// </summary>
public sealed class SplitFogLayerView : MapLayerView, IFogView
{
    /// <summary>Slightly above the fog, so that the selection is visible.</summary>
    const float SelectionHeight = .1f;

    const int OneCorner = 1;

    readonly SplitFogLayerData data;
    readonly config.SplitFogLayerData record;
    readonly SceneObjectPool objectPool = Map.currentMap!.view.reusableSceneObjectPool;
    readonly Dictionary<(int, int), (string Path, SceneObject Shown)> tileViews = [];
    readonly Dictionary<int, SceneObject> rectMeshViews = [];
    readonly Stack<SceneObject> rectObjectPool = [];
    readonly Texture maskTexture;
    readonly SceneObject? fogPlane;

    /// <summary>The materials of a completely covered tile, shared by all rectangles.</summary>
    readonly Material[] planeMaterials;

    readonly Mesh planeMesh;
    readonly SceneObject? selection;

    /// <summary>The position in the fog's atlas for each combination of covered corners.</summary>
    readonly Vector2[]?[] tileAtlasUVs;

    public SplitFogLayerView(SplitFogLayerData data, config.SplitFogLayerData record) : base(data, loadsLater: false)
    {
        this.data = data;
        this.record = record;

        maskTexture = new(2 * data.horizontalTileCount, 2 * data.verticalTileCount);
        maskTexture.SetPixels([.. Enumerable.Repeat(byte.MaxValue, 16 * data.horizontalTileCount * data.verticalTileCount)]);

        tileAtlasUVs = [.. Enumerable.Range(0, WholeTile + 1).Select(AtlasUVsOf)];
        planeMaterials = MaterialsOf(WholeTile);
        planeMesh = CreatePlaneMesh(planeMaterials.Length);

        if (record.fogLOD1TemplatePath != "") fogPlane = CreateLODPlane(record.fogLOD1TemplatePath);
        if (record.selectionMaterialPath != "") selection = CreateSelection(record.selectionMaterialPath);
    }

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }

    public void ShowTile(int x, int y, int tileType)
    {
        string path = PathOf(tileType);
        var shown = objectPool.Require(path);
        shown.SetParent(root, keepPlace: false);
        shown.Transform.LocalPosition = CornerOf(x, y);
        tileViews[(x, y)] = (path, shown);
    }

    public void HideTile(int x, int y)
    {
        if (tileViews.Remove((x, y), out var view)) objectPool.Release(view.Path, view.Shown);
    }

    public void OnCreateRectFog(FogRect fog)
    {
        if (!rectObjectPool.TryPop(out var sheet))
        {
            sheet = new("Fog", root);
            var renderer = sheet.Add<MeshRenderer>();
            renderer.Mesh = planeMesh;
            renderer.Materials = planeMaterials;
        }

        sheet.Transform.LocalPosition = CornerOf(fog.tiles.minX, fog.tiles.minY);
        sheet.Transform.LocalScale = new(fog.tiles.width * data.tileWidth, 1, fog.tiles.height * data.tileHeight);
        sheet.Active = true;
        rectMeshViews[fog.id] = sheet;
    }

    public void OnRemoveRectFog(FogRect fog)
    {
        if (!rectMeshViews.Remove(fog.id, out var sheet)) return;

        sheet.Active = false;
        rectObjectPool.Push(sheet);
    }

    public void OnLODChange(bool fromAfar) => fogPlane.Alive?.Active = fromAfar;
    public void OnMaskChange(byte[] pixels) => maskTexture.SetPixels(pixels);
    public void OnFogHeightChange(float height) => root.Transform.LocalPosition = root.Transform.LocalPosition with { Y = height };
    public void OnHideSelection() => selection.Alive?.Active = false;

    public bool OnSelectionChange(Rect2D tiles)
    {
        if (selection == null) return true;

        var marked = new GroundSheets();
        foreach (var (x, y) in tiles)
        {
            if (!IfTileCanBeOpened(tiles, x, y)) continue;

            int covered = Math.Min(data.GetTileType(x, y), WholeTile);
            var ground = Rect.Between(CornerOf(x, y).XZ, CornerOf(x + 1, y + 1).XZ);
            marked.Add(ground, tileAtlasUVs[covered]);
        }

        marked.Fill(selection.Get<MeshRenderer>().Mesh!);
        selection.Active = !marked.IsEmpty;
        return !marked.IsEmpty;
    }

    public override void OnDestroy()
    {
        foreach (var (path, shown) in tileViews.Values) objectPool.Release(path, shown);
        tileViews.Clear();
        selection.Alive?.Get<MeshRenderer>().Mesh.Alive?.Destroy();
        planeMesh.Destroy();
        maskTexture.Destroy();
        base.OnDestroy();
    }

    /// <summary>Whether the tile is completely covered, or one of its covered corners lies within the rectangle.</summary>
    bool IfTileCanBeOpened(Rect2D tiles, int x, int y)
    {
        int covered = data.GetTileType(x, y);
        if (covered >= WholeTile) return true;

        int left = x > tiles.minX ? HighLeft | LowLeft : 0;
        int right = x < tiles.maxX ? HighRight | LowRight : 0;
        int low = y > tiles.minY ? LowLeft | LowRight : 0;
        int high = y < tiles.maxY ? HighLeft | HighRight : 0;
        return covered > 0 && (covered & (left | right) & (low | high)) != 0;
    }

    /// <summary>Returns "" if there is no template for these corners.</summary>
    string PathOf(int tileType) => record.fogTileTemplatePaths.ElementAtOrDefault(tileType) ?? "";

    MeshRenderer? TemplateOf(int tileType)
    {
        string path = PathOf(tileType);
        return path == "" ? null : MapModuleResourceMgr.LoadTemplate(path).Alive?.FindBelow<MeshRenderer>().Alive;
    }

    Material[] MaterialsOf(int tileType) => [.. TemplateOf(tileType).Alive?.Materials ?? []];

    /// <summary>Returns null if the template is missing or doesn't use an atlas.</summary>
    Vector2[]? AtlasUVsOf(int tileType)
    {
        var corners = TemplateOf(tileType).Alive?.Mesh.Alive?.Uv2.ToArray();
        return corners is { Length: 4 } ? corners : null;
    }

    Vector3 CornerOf(int x, int y) => data.FromCoordinateToWorldPosition(x, y);

    SceneObject? CreateLODPlane(string path)
    {
        if (MapModuleResourceMgr.LoadSceneObject(path).Alive is not { } plane) return null;

        plane.SetParent(root, keepPlace: false);
        plane.Transform.LocalPosition = data.layerOffset + new Vector3(data.GetLayerWidthInMeter(), 0, data.GetLayerHeightInMeter()) / 2;
        plane.FindBelow<MeshRenderer>()?.OwnMaterial().Values.Set("_FogMaskTex", maskTexture);
        plane.Active = false;
        return plane;
    }

    /// <summary>
    /// Creates a sheet of one by one unit with the picture of a whole tile. Its triangles are repeated for each material.
    /// </summary>
    Mesh CreatePlaneMesh(int parts)
    {
        var mesh = GroundPlane.CreateMesh(Vector2.One);
        if (TemplateOf(WholeTile).Alive?.Mesh.Alive is { Uv.Length: 4 } tile)
            mesh.Uv = tile.Uv;
        int[] triangles = mesh.Triangles.ToArray();
        for (int part = 1; part < parts; part++) mesh.SetTriangles(part, triangles);
        return mesh;
    }

    /// <summary>
    /// Creates the highlight for selected tiles. It uses the picture of the fog's edge, like a tile with one covered corner.
    /// </summary>
    SceneObject CreateSelection(string materialPath)
    {
        var mark = new SceneObject("Selection", root) { Active = false };
        mark.Transform.LocalPosition = new(0, SelectionHeight, 0);
        var renderer = mark.Add<MeshRenderer>();
        renderer.Mesh = new("Selected fog");
        renderer.Material = MapModuleResourceMgr.LoadMaterial(materialPath);

        // The first material is that of the fog itself, the second one that of its edge.
        var rim = MaterialsOf(OneCorner).Take(2).LastOrDefault();
        ShaderKey picture = record.fogMaskTexPropertyName;
        if (rim.Alive?.Values.GetTexture(picture).Alive is { } atlas)
            renderer.OwnMaterial().Values.Set(picture, atlas);
        return mark;
    }
}
