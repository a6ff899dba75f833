namespace Skeln.Map;

// Controls the camera and the layers, and passes events to the map.
partial class MapMgr
{
    static MapLayerGround? Ground => GetMapLayer<MapLayerGround>(MapCoreDef.MAP_LAYER_NODE_GROUND);

    public static void SetMinimumCameraHeight(float height) => MapCameraMgr.currentMinimumHeight = height;

    public static void LODSwitchCameraToHeight(Vector3 viewCenter, float targetCameraHeight) =>
        Ground?.LODSwitchCameraToHeight(targetCameraHeight, viewCenter);

    public static void EnableGroundLayerLODSwitchTransition(bool enable) => Ground?.EnableLODSwitchTransition(enable);

    /// <summary>Sets the handler for the transition between the land and the parchment.</summary>
    public static void SetGroundLayerLODSwitchTransitionHandler(IGroundLayerLODSwitchTransitionHandler? handler) =>
        Ground?.SetLODSwitchTransitionHandler(handler);

    public static void SetLayerVisible(string mapLayerName, bool visible) =>
        layerMap.GetValueOrDefault(mapLayerName)?.LayerEnable = visible;

    public static void ReplaceTemplate(string oldTemplatePath, string newTemplatePath) =>
        Map.currentMap?.ReplaceModelTemplateTemplate(oldTemplatePath, newTemplatePath);

    /// <summary>Sends a click to the object at this position.</summary>
    /// <returns>The object that was hit.</returns>
    public static Transform? MapOnTap(Vector3 worldPos)
    {
        var hit = FirstHit(worldPos);
        Receivers.Send<IClickHandler>(hit, listener => listener.OnPointerClick(new()));
        return hit.Alive?.Transform;
    }

    /// <summary>Hides the decorations under an object.</summary>
    public static void OnShowNPC(long npcId, Vector3 center, float radius)
    {
        foreach (var layer in layerMap.Values) layer.OnShowNPC(npcId, center, radius);
        Map.currentMap?.detailSprites?.OnShowNPC(npcId, center.X, center.Z, radius);
    }

    /// <summary>Allows the decorations under the object to reappear.</summary>
    public static void OnHideNPC(long npcId)
    {
        foreach (var layer in layerMap.Values) layer.OnHideNPC(npcId);
        Map.currentMap?.detailSprites?.OnHideNPC(npcId);
    }
}
