namespace Skeln.Map;

// Information about the view, the camera and the layers, and about what is at a position of the screen.
partial class MapMgr
{
    public static SceneObject? MapCameraRoot => MapCameraMgr.MapCameraRoot.Alive;
    public static Camera? MapCamera => MapCameraMgr.MapCamera?.firstCamera;

    /// <summary>The part of the ground whose objects are loaded.</summary>
    public static Rect viewport => Map.currentMap?.viewport ?? default;

    /// <summary>The map's current level of detail.</summary>
    public static int CurrentLod => GetMapLayer<MapLayerLOD>(MapCoreDef.MAP_LAYER_NODE_LOD)?.GetCurrentLOD() ?? 0;

    public static float GetZoom() => Map.currentMap?.GetZoom() ?? 0;
    public static Vector3 GetLookAtPosition() => Map.currentMap?.viewCenter ?? default;
    public static Rect GetRenderArea() => viewport;
    public static Rect GetRenderAreaAtPosition(float fov, Vector3 cameraPos) => Map.currentMap!.GetViewportRect(fov, cameraPos);

    public static Vector2 GetViewportSize(float widthExtension, float heightExtension) =>
        Map.currentMap!.GetViewportSize(widthExtension, heightExtension);

    public static Vector2 CalculateViewportSizeFromHeight(float height) => Map.currentMap!.CalculateViewportSizeFromHeight(height);

    public static float GetMapCameraMaxHeight() => MapCameraMgr.cameraSetting.cameraMaxHeight;
    public static Vector2 GetCameraMoveHeightRange() => Map.currentMap!.GetCameraMoveHeightRange();
    public static float GetCameraFOVAtHeight(float cameraHeight) => Map.currentMap!.GetCameraFOVAtHeight(cameraHeight);
    public static float CalculateCameraZoom(float cameraHeight) => Map.currentMap!.CalculateCameraZoom(cameraHeight);
    public static float CalculateCameraHeightFromZoom(float zoom) => Map.currentMap!.CalculateCameraHeightFromZoom(zoom);

    public static Vector3 CalculateLookAtPositionFromCameraPose(Vector3 cameraPos) =>
        Map.currentMap?.GetViewCenterFromCamera(cameraPos) ?? default;

    public static Vector3 CalculateCameraPositionFromLookAtPosition(float posX, float posZ, float cameraHeight, float posY) =>
        MapCameraMgr.MapCamera!.PositionFor(new(posX, posY, posZ), cameraHeight);

    public static T? GetMapLayer<T>(string layerName) where T : MapLayer => layerMap.GetValueOrDefault(layerName) as T;
    public static bool IsLayerVisible(string mapLayerName) => layerMap.GetValueOrDefault(mapLayerName)?.LayerEnable ?? false;

    /// <summary>Returns a layer's level of detail. For most layers without levels, this is the integer part of the zoom.</summary>
    public static int GetMapLayerCurrentLOD(string layerName) => layerMap.GetValueOrDefault(layerName)?.GetCurrentLOD() switch
    {
        null => 0,
        -1 => (int)GetZoom(),
        { } lod => lod,
    };

    public static int GetLODFromCameraHeight(float cameraHeight) =>
        GetMapLayer<MapLayerLOD>(MapCoreDef.MAP_LAYER_NODE_LOD)?.GetLODFromCameraHeight(cameraHeight) ?? 0;

    /// <summary>Returns the point on the ground at this screen position.</summary>
    public static Vector3 GetMapHitPosition(float screenX, float screenY) => ConvertScreenPositionToWorldPosition(new(screenX, screenY));

    /// <inheritdoc cref="GetMapHitPosition"/>
    public static Vector3 ConvertScreenPositionToWorldPosition(Vector2 screenPos) =>
        Map.currentMap?.FromScreenToWorldPosition(screenPos, 0) ?? default;

    /// <summary>
    /// Whether the first collider on the ray from the camera through a world position has such a component, on its object or a parent.
    /// </summary>
    public static bool Raycast<T>(Vector3 worldPosition, out Transform? hitTransform) where T : class
    {
        var hit = FirstHit(worldPosition);
        bool found = hit.Alive?.FindAbove<T>() != null;
        hitTransform = found ? hit!.Transform : null;
        return found;
    }

    /// <summary>
    /// Whether any collider on the ray from the camera through a world position has such a component, on its object or a child.
    /// </summary>
    public static bool RaycastAll<T>(Vector3 worldPosition) where T : class
    {
        List<Hit> hits = [];
        if (RayTo(worldPosition) is { } ray) Physics.CastAll(ray, hits);
        return hits.Exists(hit => hit.SceneObject.FindBelow<T>() != null);
    }

    /// <summary>Converts units to the server's integers, which are thousandths of a unit.</summary>
    public static int F2I(float v) => (int)(v * 1000);

    /// <summary>Converts the server's integers, which are thousandths of a unit, to units.</summary>
    public static float I2F(int v) => v / 1000f;

    /// <summary>Converts thousandths to whole units, rounded towards 0.</summary>
    public static int I2I(int v) => v / 1000;

    static SceneObject? FirstHit(Vector3 worldPosition) =>
        RayTo(worldPosition) is { } ray && Physics.Cast(ray, out var hit) ? hit.SceneObject : null;

    /// <summary>The endless ray from the camera through a place; null without a camera.</summary>
    static Ray? RayTo(Vector3 worldPosition) =>
        MapCameraRoot.Alive?.Transform.Position is { } eye ? new(eye, worldPosition - eye) : null;
}
