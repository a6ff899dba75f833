namespace Skeln.Map;

/// <summary>
/// Shows the world map without a server, for those who build it. A click on the parchment lands there. Keys: Z flies to the middle and up or down, M to a corner, C bends down to
/// the street and back, P shakes.
/// </summary>
public sealed class MapOffline : Component
{
    const int MIN_PAGER_CAMERA_HEIGHT = 7200, MAX_NORMAL_CAMERA_HEIGHT = 800;
    const string LandSetting = "camera_setting", StreetSetting = "camera_setting_fte", PaperSetting = "camera_setting_paper_lod";

    bool mZoomToMax;
    bool mCurveZoomIn = true;

    protected override void OnStart() => LoadMap();

    protected override void OnUpdate()
    {
        InputMgr.Update();
        MapMgr.LateUpdate();
        if (!MapMgr.IsLoaded()) return;

        switch (Input.Typed.ToLowerInvariant())
        {
            case "z": Zoom(mZoomToMax = !mZoomToMax); break;
            case "c": CurveZoom(); break;
            case "p": MapCameraMgr.Shake(.5f, range: .5f, speed: 200); break;
            case "m": MapCameraMgr.MoveCameraToTarget(200, 200, zoom: 2.3f, moveDuration: 1, zoomDuration: 1, null, false, false); break;
        }
    }

    protected override void OnDestroy()
    {
        GestureManager.UnregisterGestureListener(GestureType.kOneFingerTap, OnTap);
        MapMgr.UnloadMap();
        MapMgr.DeInit();
    }

    static void LoadMap()
    {
        GestureManager.RegisterGestureListener(GestureType.kOneFingerTap, OnTap);
        MapMgr.MapSize = 7200;
        MapMgr.Init();
        if (!MapMgr.LoadMap("main", 0, 0)) return;

        MapMgr.SetCameraEnable(true);
        MapCameraMgr.SetCameraPositionChangingListener(OnCameraPositionChanging);
        if (MapModuleResourceMgr.LoadTemplate(MapDef.MAP_PAPER_RES).Alive is { } parchment)
            MapMgr.SetGroundLayerLODSwitchTransitionHandler(new RadialFadingTransition(
                parchment, MIN_PAGER_CAMERA_HEIGHT, MAX_NORMAL_CAMERA_HEIGHT, PaperSetting, keepOriginalDurationWhenBreakMoving: true,
                rising => Log.Info($"OnStartTransition {rising}"), rising => Log.Info($"OnFinishTransition {rising}"), null));
    }

    static void OnCameraPositionChanging(Vector3 lookAt, float cameraHeight, float zoom)
    {
        MapMgr.SetLookAtPosition(lookAt.X, lookAt.Z, cameraHeight);
        MapMgr.SetZoom(zoom);
    }

    static void OnTap(Gesture gesture)
    {
        bool isOnParchment = MapCameraMgr.currentCameraHeight >= MIN_PAGER_CAMERA_HEIGHT;
        if (gesture is not OneFingerTapGesture { state: GestureState.Starting } tap || !isOnParchment) return;

        var place = MapMgr.GetMapHitPosition(tap.position.X, tap.position.Y);
        MapCameraMgr.MoveCameraToTarget(place.X, place.Z, "city_world", moveDuration: .5f, zoomDuration: .5f, null, true, false);
    }

    static void Zoom(bool zoomToMax) =>
        MapCameraMgr.MoveCameraToTarget(3600, 3600, zoomToMax ? "max" : "world_min", moveDuration: .3f, zoomDuration: .3f, null, true, false);

    void CurveZoom()
    {
        bool goesIn = mCurveZoomIn;
        mCurveZoomIn = !mCurveZoomIn;
        MapCameraMgr.enableUpdateClipPlane = !goesIn;
        if (goesIn)
        {
            MapCameraMgr.SetActiveCameraSetting(StreetSetting);
            MapCameraMgr.MapCamera!.farClipPlane = 500;
            MapCameraMgr.StartCurveZoom(0, targetHeight: 4.36f, targetAngle: 5, duration: .3f, null);
        }
        else
        {
            MapCameraMgr.StartCurveZoom(0, targetHeight: 20, targetAngle: 45, duration: .3f, () => MapCameraMgr.SetActiveCameraSetting(LandSetting));
        }
    }
}
