namespace Skeln.Map;

/// <summary>
/// What the cluster does while the view moves: it tells when that comes or goes, and how low the camera may sink over a city.
/// </summary>
partial class BuildingLODManager
{
    /// <summary>A city has come into view when this circle around it has.</summary>
    const float RealCityRadius = 3;

    float lastCheckZoom;

    /// <summary>The middle of the view lies in the city.</summary>
    bool isInside;

    public bool IsInViewport(float radius, Rect viewport) =>
        Utils.IsRectCircleIntersected(viewport.X, viewport.Y, viewport.Max.X, viewport.Max.Y, position.X, position.Z, radius);

    /// <summary>Forgets where the camera is, which may go anywhere while the cluster is hidden.</summary>
    protected override void OnDisable() => ForgetCamera();

    protected virtual void UpdateCitiesInViewport(bool isInViewport) { }
    protected virtual void UpdateCityEnterLeaveViewport(bool isInViewport) { }

    /// <summary>Called when the middle of the view comes into the city.</summary>
    protected virtual void EnterCity() { }

    /// <summary>Called when the middle of the view leaves the city.</summary>
    protected virtual void LeaveCity() { }

    /// <summary>Lets the camera go lower over a city than over the open land. In a ring around it that limit changes evenly.</summary>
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

    void ForgetCamera()
    {
        isInside = false;
        lastCheckZoom = 0;
    }
}
