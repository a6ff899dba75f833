/*
 * Builds a map layer from region records and lets callers switch the area and the border line of a
 * region by its number. The wanted state lives in RuntimeRegionData, while RuntimeRegionView
 * applies it in ShowParts. A switch therefore sets the flag first and then refreshes the view if
 * there is one; a view created later picks the flags up itself. Border lines come from the map's
 * object pool and go back to it when the view is destroyed.
 */
namespace Skeln.Map;

/// <summary>Numbered regions. Each has an area and optionally a border, which can be shown and hidden.</summary>
public sealed class RuntimeRegionLayer : ModelLayer
{
    readonly Dictionary<int, RuntimeRegionData> regions = [];

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.RuntimeRegionLayerData record) return;

        // The number is the key for callers, so two records with the same number make Add throw.
        foreach (var region in record.regions) regions.Add(region.number, Create(region));
        var data = new QuadTreeObjectLayerData(HeaderOf(record, record.layerWidth, record.layerHeight, setting), null);
        Build(data, new RuntimeRegionLayerView(data, record.borderTemplatePath), record.active, regions.Values);
    }

    public void ShowRegionMesh(int regionNumber, bool show)
    {
        if (regions.GetValueOrDefault(regionNumber) is not { } region) return;

        region.regionMeshVisible = show;
        // Must follow the change of the flag, which ShowParts reads. Without a view, the flag
        // alone keeps the state.
        ViewOf(region)?.ShowParts();
    }

    public bool IsRegionMeshVisible(int regionNumber) => regions.GetValueOrDefault(regionNumber) is { regionMeshVisible: true };

    public void ShowRegionBorderLineMesh(int regionNumber, bool show)
    {
        if (regions.GetValueOrDefault(regionNumber) is not { } region) return;

        region.borderLineVisible = show;
        ViewOf(region)?.ShowParts();
    }

    public bool IsRegionBorderLineMeshVisible(int regionNumber) => regions.GetValueOrDefault(regionNumber) is { borderLineVisible: true };

    /// <summary>
    /// Views are found by object id, not by region number.
    /// </summary>
    RuntimeRegionView? ViewOf(RuntimeRegionData region) => mLayerView!.GetObjectView(region.id) as RuntimeRegionView;

    static RuntimeRegionData Create(config.RuntimeRegionData record)
    {
        int id = Map.currentMap!.nextCustomObjectID;
        // The template is requested with the same id that the region gets.
        var template = Map.currentMap.GetOrCreateModelTemplate(id, record.assetPath, tileModelTemplate: false, preload: false);
        return new(id, record, template);
    }
}

/// <summary>A region. Its templates use world coordinates, so it is placed at the origin.</summary>
public sealed class RuntimeRegionData(int id, config.RuntimeRegionData record, ModelTemplate? template)
    : ModelData(id, 0, default, Quaternion.Identity, Vector3.One, template, calculateBounds: false)
{
    public int number { get; } = record.number;
    public string borderLineTemplatePath { get; } = record.borderLineTemplatePath;
    public bool regionMeshVisible { get; set; } = true;
    public bool borderLineVisible { get; set; }

    /// <summary>
    /// The stored bounds are used as they are, which is why the constructor turns off their
    /// calculation.
    /// </summary>
    public override Rect GetBounds() => record.worldBounds;
}

public sealed class RuntimeRegionLayerView : ModelLayerView
{
    /// <param name="borderTemplatePath">The template for the common border of all regions; "" for none.</param>
    public RuntimeRegionLayerView(MapObjectLayerData layerData, string borderTemplatePath) : base(layerData)
    {
        if (borderTemplatePath != "")
            MapModuleResourceMgr.LoadSceneObject(borderTemplatePath).Alive?.SetParent(root);
    }

    protected override MapObjectView CreateObjectView(IMapObjectData data)
    {
        var view = new RuntimeRegionView(data, this);

        // The border may have been switched on before the region was first visible.
        view.ShowParts();
        return view;
    }
}

public sealed class RuntimeRegionView(IMapObjectData data, MapLayerView layerView) : ModelView(data, layerView)
{
    /// <summary>
    /// Taken from the pool when the border is first wanted, then kept and just switched on and off
    /// until OnDestroy.
    /// </summary>
    SceneObject? borderLine;

    RuntimeRegionData Region => (RuntimeRegionData)Data;

    public void ShowParts()
    {
        // An area is visible only if the object is active and its own flag is set. The border
        // below follows the same rule with its own flag.
        model?.active = Data.IsObjActive() && Region.regionMeshVisible;
        if (borderLine == null && Region.borderLineVisible && Region.borderLineTemplatePath != "")
        {
            borderLine = Map.currentMap!.view.reusableSceneObjectPool.Require(Region.borderLineTemplatePath);
            // The parent is the layer's root, not the model, so the border can stay visible while
            // the area is hidden.
            borderLine.SetParent(layerView.root, keepPlace: false);
        }

        borderLine.Alive?.Active = Data.IsObjActive() && Region.borderLineVisible;
    }

    /// <summary>Also changes the colour of all other areas with the same material.</summary>
    public void SetColor(Color color) => model?.sceneObject.Alive?.FindBelow<MeshRenderer>()?.Material.Alive?.Color = color;

    public override void SetActive(bool active)
    {
        base.SetActive(active);
        // Runs after the base method, so that a region's flags have the last word on what is
        // shown.
        ShowParts();
    }

    public override void OnDestroy()
    {
        // The path must be the one used for Require in ShowParts. The map itself may already be
        // gone here.
        Map.currentMap?.view.reusableSceneObjectPool.Release(Region.borderLineTemplatePath, borderLine);
        borderLine = null;
        base.OnDestroy();
    }

    /// <summary>Keeps a hidden area hidden when its model is replaced.</summary>
    protected override ModelBase CreateModelInternal(int lod)
    {
        var shown = base.CreateModelInternal(lod);
        // Only ever switches the model off; otherwise the state set by the base method stays.
        if (!Region.regionMeshVisible) shown.active = false;
        return shown;
    }
}
