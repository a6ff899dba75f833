using Skeln.Map;

namespace Render;

/// <summary>
/// The world map during the game. Loads and updates the map, tells the server where the player is looking, and handles taps.
/// </summary>
public static partial class RMap
{
    internal const int MIN_PAGER_CAMERA_HEIGHT = 7200, MAX_NORMAL_CAMERA_HEIGHT = 800;

    /// <summary>How far the view may go beyond the world on the parchment.</summary>
    const int ParchmentMargin = 500;

    static readonly object listener = new();
    static RadialFadingTransition? fadingTransition;

    /// <summary>False during the transition between the land and the parchment.</summary>
    public static bool FadingTransitionFinished { get; private set; } = true;

    public static Vector3 ViewCenter => MapMgr.GetLookAtPosition();

    /// <summary>Loads the map and the parchment. Must be called before <see cref="InitRMap"/>.</summary>
    public static void InitMapMgr()
    {
        if (!MapMgr.LoadMap("main", 0, 0)) return;
        if (MapModuleResourceMgr.LoadTemplate(MapDef.MAP_PAPER_RES).Alive is not { } parchment) return;

        fadingTransition = new RadialFadingTransition(
            parchment, MIN_PAGER_CAMERA_HEIGHT, MAX_NORMAL_CAMERA_HEIGHT, "camera_setting_paper_lod",
            keepOriginalDurationWhenBreakMoving: true, OnLODChangeStart, OnLODChangeFinish, null);
        MapMgr.SetGroundLayerLODSwitchTransitionHandler(fadingTransition);
    }

    public static void DeInitMapMgr() => MapMgr.UnloadMap();

    public static void InitRMap()
    {
        MapCameraMgr.SetCameraPositionChangingListener(OnCameraPositionChanging);
        MapCameraMgr.BlockOtherActionsWhenCameraMoveToTarget(true);
        ForceMoveViewCenter(LPlayer.I.GetMainCityPosition());

        GestureManager.RegisterGestureListener(GestureType.kOneFingerTap, OnMapClick);
        GestureManager.RegisterGestureListener(GestureType.LongTap, OnMapLongTap);
        UIInput.Beneath += ReachAt;
        EventMgr.RegisterEvent(TEventType.EntityUpdate, HideSceneryUnder, listener);
        EventMgr.RegisterEvent(TEventType.CameraStopFollow, MapCameraMgr.StopFollowTarget, listener);

        // Request the view again after a reconnect. The server may have been restarted, and not know where the player is looking.
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, ClearRequests, listener);
        MapMgr.MapLODChangeEvent += OnLodChanged;
        FrameUpdateMgr.RegisterRenderingUpdate(listener, Update);
    }

    public static void DeInitRMap()
    {
        FrameUpdateMgr.UnregisterRenderingUpdate(listener);
        MapMgr.MapLODChangeEvent -= OnLodChanged;
        MapVisionTile.Unload();
        EventMgr.UnregisterEvent(listener);
        GestureManager.UnregisterGestureListener(GestureType.kOneFingerTap, OnMapClick);
        GestureManager.UnregisterGestureListener(GestureType.LongTap, OnMapLongTap);
        UIInput.Beneath -= ReachAt;
        MapCameraMgr.UnsetCameraPositionChangingListener();
        clickHandlers.Clear();
        MapClickEnable = false;
        ClearRequests();

        // The session may have ended in the middle of a jump from the parchment.
        FadingTransitionFinished = true;
        CancelJump();
    }

    /// <summary>Places the camera over a point, at the height for looking at cities.</summary>
    public static void ForceMoveViewCenter(Vector3 center) =>
        MapMgr.SetLookAtPosition(center.X, center.Z, MapCameraMgr.GetCameraHeight("city_world"));

    /// <summary>Raises the camera to the parchment, which then shows this place.</summary>
    public static void RiseToParchment(Vector3 center, float seconds)
    {
        fadingTransition?.NextCenter = center;
        MapCameraMgr.MoveCameraToTargetRevHeight(
            ViewCenter.X, ViewCenter.Z, MapCameraMgr.GetCameraHeight("max"), seconds, seconds, null);
    }

    static void OnCameraPositionChanging(Vector3 center, float cameraHeight, float zoom)
    {
        MapMgr.SetLookAtPosition(center.X, center.Z, cameraHeight);
        MapMgr.SetZoom(zoom);
    }

    static void Update(float deltaTime)
    {
        if (!MapMgr.IsLoaded() || !WorldSwitchMgr.I.IsMapShown) return;

        MapMgr.LateUpdate();
        MapVisionTile.Update(MapMgr.viewport, MapMgr.CurrentLod);
        LocationMgr.Update(deltaTime);
        UpdateViewport(deltaTime);
        ContinueJump();
    }

    /// <summary>Called when the camera rises to the parchment, and when it comes down from it.</summary>
    static void OnLODChangeStart(bool risingCamera)
    {
        FadingTransitionFinished = false;
        UIMainPopup.I?.ShowParchment(risingCamera);

        if (risingCamera)
        {
            const int end = MapMgr.WorldSize + ParchmentMargin;
            MapCameraMgr.SetCameraMoveLookAtRange(-ParchmentMargin, -ParchmentMargin, end, end);
        }
        else
        {
            MapCameraMgr.SetCameraMoveLookAtRange(MapMgr.MinSize, MapMgr.MinSize, MapMgr.MaxSize, MapMgr.MaxSize);
        }
    }

    static void OnLODChangeFinish(bool risingCamera)
    {
        FadingTransitionFinished = true;
        if (!risingCamera) ContinueJump();
    }

    /// <summary>Hides the scenery under some of the entities that occupy ground.</summary>
    static void HideSceneryUnder(EntityInfo entity)
    {
        bool isPlace = entity.type is MapUnitPlayerCity or MapUnitAltar or MapUnitNpcGatherable or MapUnitThroneTower;
        bool isRallyMonster = entity.NpcTroop?.IsRallyNpc == true;
        if (isPlace || isRallyMonster) MapMgr.OnShowNPC(entity.ID, entity.CurrentPosition, LMapEntityManager.I.GetOccupyRadius(entity));
    }
}
