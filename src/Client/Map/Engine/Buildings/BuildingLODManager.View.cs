namespace Skeln.Map;

/// <summary>Follows the view: reports when it enters or leaves a city, and sets how low the camera may go over a city.</summary>
partial class BuildingLODManager
{
    /// <summary>
    /// The radius of cities for <see cref="UpdateCityEnterLeaveViewport"/>, regardless of their <see cref="cityRadius"/>.
    /// </summary>
    const float RealCityRadius = 3;

    float lastCheckZoom;

    /// <summary>Whether the centre of the view was inside the city at the last update.</summary>
    bool isInside;

    public bool IsInViewport(float radius, Rect viewport) =>
        Utils.IsRectCircleIntersected(viewport.X, viewport.Y, viewport.Max.X, viewport.Max.Y, position.X, position.Z, radius);

    protected override void OnDisable() => ResetCameraState();

    protected virtual void UpdateCitiesInViewport(bool isInViewport) { }
    protected virtual void UpdateCityEnterLeaveViewport(bool isInViewport) { }

    protected virtual void EnterCity() { }
    protected virtual void LeaveCity() { }

    /// <summary>Lets the camera go lower over a city than over open land. In a ring around the city, the limit changes gradually.</summary>
    void UpdateCameraTargetHeight()
    {
        var setting = MapCameraMgr.cameraSetting;
        float beyond = Vector3.Distance(Map.currentMap!.viewCenter, position) - cityRadius;
        float ring = setting.cameraRisingTransitionSize;
        float height = float.Lerp(setting.cameraMinHeight, setting.cameraWorldMapMinHeight, Math.Clamp(beyond / ring, 0, 1));
        MapCameraMgr.SetAutoUpdateTargetHeight(height, StateAt(beyond, ring));
    }

    static CameraAutoUpdateState StateAt(float beyondCity, float ring)
    {
        if (beyondCity <= 0) return CameraAutoUpdateState.InCityRange;
        return beyondCity >= ring ? CameraAutoUpdateState.InWorld : CameraAutoUpdateState.InTransitionRange;
    }

    void FollowView(Rect viewport)
    {
        bool isInView = IsInViewport(cityRadius, viewport);
        UpdateCitiesInViewport(isInView);
        UpdateCityState();
        if (BuildingLODManagerUpdateDataCache.isValidLowerHeight && (isPlayerCity || isInView))
            FollowZoom();
    }

    void UpdateCityState()
    {
        bool wasInside = isInside;
        isInside = Vector3.Distance(Map.currentMap!.viewCenter, position) <= cityRadius;
        if (isInside == wasInside) return;

        if (isInside)
            EnterCity();
        else
            LeaveCity();
    }

    void FollowZoom()
    {
        float zoom = Map.currentMap!.GetZoom();
        if (MathF.Abs(zoom - lastCheckZoom) <= Tolerance) return;

        lastCheckZoom = zoom;
        DoUpdateCity();
    }

    void ResetCameraState()
    {
        isInside = false;
        lastCheckZoom = 0;
    }
}
