namespace Skeln.Map;

/// <summary>
/// A type of layer that the game adds to the engine's own. It loads its data from a separate file in the map's folder.
/// </summary>
public abstract class MapPluginLayerBase : MapLayerBase
{
    int layerID;
    string? layerName;
    SceneObject? root;

    /// <summary>The entry in the plugin list that this layer was created from.</summary>
    public MapPluginLayerInfo? pluginLayerInfo { get; set; }

    public MapLayerLODConfig? lodConfig { get; set; } = new();

    public override int id => layerID;
    public override string? name => layerName;
    public override SceneObject? sceneObject => root.Alive;
    public override bool active { get => root.Alive?.Active ?? false; set => root.Alive?.Active = value; }
    public override GridType gridType => GridType.Rectangle;
    public override Vector3 layerOffset => default;
    public override int lodCount => lodConfig?.lodConfigs.Length ?? 0;

    protected int mCurrentLOD { get; private set; }

    /// <summary>The level before the last change.</summary>
    protected int mLastLOD { get; private set; }

    /// <summary>Reads the layer's data and adds the layer to the current map.</summary>
    public abstract void LoadGameData();

    // These three are for creating maps. The game itself doesn't call them.
    public abstract void SaveGameData(string folder);
    public abstract void SaveEditorData(string folder);
    public abstract bool LoadEditorData(string folder);

    /// <summary>Does nothing, since the map's own file has no data for it.</summary>
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting) { }

    public override void Unload()
    {
        base.Unload();
        root.Alive?.Destroy();
        root = null;
    }

    public override int GetCurrentLOD() => mCurrentLOD;
    public override bool Contains(int objectID) => false;
    public override MapLayerData? GetLayerData() => null;
    public override MapLayerView? GetLayerView() => null;
    public override float GetTotalWidth() => tileWidth * horizontalTileCount;
    public override float GetTotalHeight() => tileHeight * verticalTileCount;

    /// <summary>Gives the layer a name, an id and a root in the scene.</summary>
    protected void CreateSceneObject(string name)
    {
        var map = Map.currentMap!;
        layerName = name;
        layerID = map.nextCustomObjectID;
        root = new(name);
        root.SetParent(map.view.root);
    }

    /// <summary>Sets the level of detail for this zoom. Returns whether it has changed. The map isn't notified.</summary>
    protected bool UpdateLODStatus(float zoom)
    {
        int level = lodConfig?.GetLODLevel(mCurrentLOD, zoom) ?? mCurrentLOD;
        if (level == mCurrentLOD) return false;

        mLastLOD = mCurrentLOD;
        mCurrentLOD = level;
        return true;
    }
}
