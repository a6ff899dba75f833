namespace Skeln.Map;

/// <summary>The borders around the centre of the map. From far away, only those that represent all of them are shown, if any.</summary>
public sealed class CircleBorderLayer : ModelLayer
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.CircleBorderLayerData record) return;

        var data = new CircleBorderLayerData(
            HeaderOf(record, record.width, record.height, setting), MapLayerLODConfig.From(record.config), record.combineBorderLOD);
        Build(data, new CircleBorderLayerView(data), record.active, record.objects.Select(BorderOf));
    }

    /// <summary>Returns null if there is no border.</summary>
    public string? GetBorderTemplatePath() => mLayerData?.objects.Values.FirstOrDefault()?.GetAssetPath(0);

    static CircleBorderData? BorderOf(config.CircleBorderData record) => TemplateOf(record) is { } template
        ? new(record.id, template, record.isAlwaysVisibleAtHigherLODs, record.position, record.rotation, record.scale)
        : null;
}

public sealed class CircleBorderData(
    int id, ModelTemplate template, bool isAlwaysVisibleAtHigherLODs, Vector3 position, Quaternion rotation, Vector3 scale)
    : ModelData(id, 0, position, rotation, scale, template, calculateBounds: true)
{
    public bool isAlwaysVisibleAtHigherLODs { get; } = isAlwaysVisibleAtHigherLODs;

    public override bool IgnoreViewport() => isAlwaysVisibleAtHigherLODs;
}

/// <param name="combineBorderLOD">The first level at which ordinary borders are hidden.</param>
public sealed class CircleBorderLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, int combineBorderLOD)
    : QuadTreeObjectLayerData(header, config)
{
    public int combineBorderLOD { get; set; } = combineBorderLOD;
}

/// <summary>Shows the borders. One that represents all of them fades in while the camera rises.</summary>
public sealed class CircleBorderLayerView(CircleBorderLayerData layerData) : ModelLayerView(layerData)
{
    const float CrossfadeHeight = 400;

    public float crossFadeLowerHeight { get; } = layerData.GetLODHeight(layerData.combineBorderLOD);
    public float crossFadeUpperHeight => crossFadeLowerHeight + CrossfadeHeight;

    protected override MapObjectView CreateObjectView(IMapObjectData data) => new CircleBorderView(data, this);
}

public sealed class CircleBorderView(IMapObjectData data, MapLayerView view) : LODModelView(data, view)
{
    protected override bool IsHidden =>
        base.IsHidden || Layer.currentLOD >= Layer.combineBorderLOD && Data is CircleBorderData { isAlwaysVisibleAtHigherLODs: false };

    CircleBorderLayerData Layer => (CircleBorderLayerData)layerView.layerData;

    protected override ModelBase CreateModelInternal(int lod)
    {
        if (IsHidden || !Data.IsObjActive() || Data.GetModelTemplate() is not { } template)
            return ModelPlaceholder.Require();

        // Only a border that represents all of them fades in. The others disappear at once.
        int level = Math.Max(lod, 0);
        bool standsForAll = level >= Layer.combineBorderLOD;
        bool rises = Layer.lastLOD < level;
        var model = standsForAll && rises
            ? Create(template, Layer.lastLOD, level, keepOldLOD: false)
            : Create(template, level, level, keepOldLOD: true);
        OnModelReady(model.sceneObject);
        return model;
    }

    /// <summary>Nothing fades if both levels are the same.</summary>
    CrossfadeModel Create(ModelTemplate template, int oldLOD, int newLOD, bool keepOldLOD)
    {
        var heights = (CircleBorderLayerView)layerView;
        return CrossfadeModel.Require(
            template, oldLOD, newLOD, heights.crossFadeLowerHeight, heights.crossFadeUpperHeight, keepOldLOD,
            Data.GetPosition(), Data.GetScale(), Data.GetRotation());
    }
}
