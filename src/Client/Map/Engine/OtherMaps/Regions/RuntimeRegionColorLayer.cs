namespace Skeln.Map;

/// <summary>
/// Provides the properties that each region gives to the objects in it, such as a tint. Near a border, the values of both sides are
/// blended. The layer itself isn't visible.
/// </summary>
public sealed class RuntimeRegionColorLayer : MapDataLayer<RuntimeRegionColorLayerData, DummyLayerView>
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.RuntimeRegionColorLayerData record) return;

        var map = Map.currentMap!;
        mLayerData = new(new(record.id, record.name, 0, 0, 0, 0, GridType.Rectangle, record.origin), record.layers);
        mLayerView = new(mLayerData) { active = record.active };
        if (MapModuleResourceMgr.ReadOnce($"{map.dataFolder}/{MapCoreDef.MAP_REGION_COLOR_FILE_NAME}") is { } file)
            mLayerData.Describe(MapStream.Read(file));
        map.AddMapLayer(this);
    }

    /// <summary>Returns black where there is no region.</summary>
    public Color GetRegionColor(int layerIdx, Vector3 worldPosition) => mLayerData!.RegionAt(layerIdx, worldPosition)?.Color ?? Color.Black;

    /// <inheritdoc cref="GetRegionColor(int, Vector3)"/>
    public Color GetRegionColor(int layerIdx, int x, int y) => mLayerData!.RegionAt(layerIdx, x, y)?.Color ?? Color.Black;

    /// <summary>Sets the position for which the three queries below return the blended properties.</summary>
    public void BeginQueryInterpolatedProperty(int layerIdx, Vector3 worldPosition) =>
        mLayerData!.BeginQueryInterpolatedProperty(layerIdx, worldPosition);

    public float QueryInterpolatedFloat(string propName) => mLayerData!.Mix(region => new(region.Properties.GetFloat(propName))).X;
    public Vector4 QueryInterpolatedVector4(string propName) => mLayerData!.Mix(region => region.Properties.GetVector4(propName));

    public Color QueryInterpolatedColor(string propName)
    {
        var mixed = mLayerData!.Mix(region => PartsOf(region.Properties.GetColor(propName)));
        return new(mixed.X, mixed.Y, mixed.Z, mixed.W);

        static Vector4 PartsOf(Color color) => new(color.R, color.G, color.B, color.A);
    }

    /// <summary>Passes the properties to the shaders of all renderers of an object.</summary>
    public void ApplyPropertiesToReferenceSceneObject(SceneObject sceneObject, PropertyDatas properties)
    {
        foreach (var renderer in sceneObject.AllBelow<Renderer>(inactive: true))
            properties.ApplyTo(renderer.Values);
    }
}
