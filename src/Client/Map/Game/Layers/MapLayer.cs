namespace Skeln.Map;

/// <summary>A layer as the game drives it. Some have a layer of the engine behind them.</summary>
public abstract class MapLayer
{
    readonly SceneObject? layerNode;

    protected MapLayer(string name, SceneObject layerRootNode)
    {
        LayerName = name;
        layerNode = layerRootNode.AllBelow<Transform>(inactive: true)
            .Select(node => node.SceneObject)
            .FirstOrDefault(node => node.Name == name);
    }

    public string LayerName { get; }

    /// <summary>The parent of all that the layer makes itself.</summary>
    protected SceneObject? Node => layerNode.Alive;

    public virtual bool LayerEnable
    {
        get => layerNode.Alive is { IsActiveInScene: true };
        set => layerNode.Alive?.Active = value;
    }

    /// <summary>True when the view has changed since the last update.</summary>
    public virtual bool DirtyFlag { get; set; }

    /// <summary>Called for a new map, when the engine has already built its own layers.</summary>
    public virtual bool Load()
    {
        DirtyFlag = true;
        return true;
    }

    public virtual void Unload() { }
    public virtual void SetLookAtPosition(Vector3 pos) => DirtyFlag = true;
    public virtual void SetZoom(float v) => DirtyFlag = true;

    /// <summary>-1 for a layer without levels.</summary>
    public virtual int GetCurrentLOD() => -1;

    public virtual void Update() { }
    public virtual void OnCurrentMapChange() { }

    /// <summary>Called when something stands in that circle, so that what grows there makes room.</summary>
    public virtual void OnShowNPC(long npcId, Vector3 center, float radius) { }

    public virtual void OnHideNPC(long npcId) { }
}

/// <summary>Hands the view to the engine's layer, at most once a frame.</summary>
public abstract class MapLayerProxy(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    /// <summary>The engine's layer of the current map, if it has one.</summary>
    protected abstract MapLayerBase? EngineLayer { get; }

    public override int GetCurrentLOD() => EngineLayer?.GetCurrentLOD() ?? -1;

    public override void Update()
    {
        if (!DirtyFlag || EngineLayer is not { } engine) return;

        DirtyFlag = false;
        if (engine.UpdateViewport(MapMgr.viewport, MapMgr.GetZoom())) OnLODChange();
    }

    protected virtual void OnLODChange() { }
}

/// <summary>A layer that a plugin of the map brings along.</summary>
public abstract class MapLayerPlugin(string name, SceneObject layerRootNode) : MapLayer(name, layerRootNode)
{
    public override void Update()
    {
        if (!DirtyFlag) return;

        DirtyFlag = false;
        UpdateImpl();
    }

    protected abstract void UpdateImpl();
}

public sealed class MapLayerGround(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Ground;

    static BlendTerrainLayer? Ground => Map.currentMap?.blendTerrainLayer;

    public override int GetCurrentLOD() => Math.Max(0, base.GetCurrentLOD());

    public override void Update()
    {
        base.Update();
        Ground?.UpdateLODTransition();
    }

    public void LODSwitchCameraToHeight(float cameraHeight, Vector3 viewCenter) =>
        Ground?.ForceLODSwitchTransition(viewCenter, cameraHeight);
    public void SetLODSwitchTransitionHandler(IGroundLayerLODSwitchTransitionHandler? handler) => Ground?.SetLODSwitchHandler(handler);
    public void EnableLODSwitchTransition(bool enable) => Ground?.EnableLODSwitchTransition(enable);
}

/// <summary>Tells at which level of the map the camera is.</summary>
public sealed class MapLayerLOD(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    /// <summary>Fired with the new level and the camera's height.</summary>
    public event Action<int, float>? OnLODChanged;

    protected override MapLayerBase? EngineLayer => Map.currentMap?.lodLayer;

    public override int GetCurrentLOD() => Math.Max(0, base.GetCurrentLOD());
    public int GetLODFromCameraHeight(float height) => EngineLayer?.GetLayerData()?.GetLODFromCameraHeight(height) ?? 0;

    protected override void OnLODChange() => OnLODChanged?.Invoke(GetCurrentLOD(), MapCameraMgr.currentCameraHeight);
}
