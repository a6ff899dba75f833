namespace Skeln.Map;

/// <summary>A layer of the world map. Some of them control a layer of the map engine.</summary>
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

    /// <summary>Parent of the objects that the layer creates itself.</summary>
    protected SceneObject? Node => layerNode.Alive;

    public virtual bool LayerEnable
    {
        get => layerNode.Alive is { IsActiveInScene: true };
        set => layerNode.Alive?.Active = value;
    }

    /// <summary>Set when the view changes. Cleared by layers that have reacted to it.</summary>
    public virtual bool DirtyFlag { get; set; }

    /// <summary>Called by <see cref="MapMgr.LoadMap"/>, after the engine has created its own layers.</summary>
    public virtual bool Load()
    {
        DirtyFlag = true;
        return true;
    }

    public virtual void Unload() { }
    public virtual void SetLookAtPosition(Vector3 pos) => DirtyFlag = true;
    public virtual void SetZoom(float v) => DirtyFlag = true;

    /// <summary>-1 if there is none.</summary>
    public virtual int GetCurrentLOD() => -1;

    public virtual void Update() { }
    public virtual void OnCurrentMapChange() { }

    /// <summary>Called to hide the decorations under an object.</summary>
    public virtual void OnShowNPC(long npcId, Vector3 center, float radius) { }

    public virtual void OnHideNPC(long npcId) { }
}

/// <summary>Passes the view to a layer of the map engine, at most once per frame.</summary>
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

/// <summary>A layer that belongs to a plugin of the map.</summary>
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
