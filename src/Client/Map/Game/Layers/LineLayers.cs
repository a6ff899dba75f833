/*
 * Connects scene nodes to the engine's river, spline and circle border layers, to which the base
 * class passes view changes.
 */
namespace Skeln.Map;

public sealed class MapLayerRiver(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    /// <summary>
    /// Looked up on each call, so it follows a map change; while null, DirtyFlag stays set.
    /// </summary>
    protected override MapLayerBase? EngineLayer => Map.currentMap?.riverLayer;
}

public sealed class MapLayerSpline(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Map.currentMap?.splineLayer;
}

public sealed class MapLayerCircleBorder(string name, SceneObject layerRootNode) : MapLayerProxy(name, layerRootNode)
{
    protected override MapLayerBase? EngineLayer => Map.currentMap?.circleBorderLayer;

    public string? GetBorderTemplatePath() => Map.currentMap?.circleBorderLayer?.GetBorderTemplatePath();
}
