using Skeln.TechArtTool;

namespace Skeln.Map;

/// <summary>
/// Shows the world map without a server, for map designers. Clicking the parchment goes down to the land there; clicking two positions on
/// the land shows the path between them. The middle button creates a resource point or removes it again, and W, A, S, D and X move the
/// camera by a hundred units. For the other keys, see <see cref="OnUpdate"/>.
/// </summary>
public sealed class MapOffline : Component
{
    const float Middle = MapMgr.WorldSize / 2;
    const float TestRadius = FreeGround.CityRadius;
    const string LandSetting = "camera_setting", StreetSetting = "camera_setting_fte", PaperSetting = "camera_setting_paper_lod";

    readonly List<Vector3> way = [];
    bool isObstacleVisible;
    bool zoomToMax;
    bool isAtStreetLevel;

    /// <summary>How often land has been claimed.</summary>
    int claims;

    /// <summary>Start of the next path, if it has already been clicked.</summary>
    Vector3? pathStart;

    GroundLine pathLine = null!;
    GroundLine freeCircle = null!;
    GroundLine blockedCircle = null!;

    protected override void OnStart()
    {
        LoadMap();
        pathLine = AddLine("Way", "#FCF4E1", .8f);
        freeCircle = AddCircle("Free", "#52773F");
        blockedCircle = AddCircle("Blocked", "#CB3A2D");
    }

    protected override void OnUpdate()
    {
        InputMgr.Update();
        MapMgr.LateUpdate();
        if (!MapMgr.IsLoaded()) return;

        var pointed = MapMgr.GetMapHitPosition(Input.Pointer.X, Input.Pointer.Y);
        switch (Input.Typed.ToLowerInvariant())
        {
            case "z": FlyToMiddle(); break;
            case "m": FlyToCorner(); break;
            case "c": CurveZoom(); break;
            case "p": MapCameraMgr.Shake(.5f, range: .5f, speed: 200); break;
            case "e": ToggleViewLock(pointed); break;
            case "g": ShowObstacles(); break;
            case "l": ClaimLand(pointed); break;
            case "t": CreateTown(pointed); break;
            case "f": SavePicture(); break;
        }

        TestPlace(pointed);
        if (Input.MiddleDown) ResourceBuildingLODTest.Test(pointed, newOne: false);
        BuildingLODManagerController.Update(forceUpdate: false);
    }

    protected override void OnDestroy()
    {
        GestureManager.UnregisterGestureListener(GestureType.kOneFingerTap, OnTap);
        MapMgr.UnloadMap();
        MapMgr.DeInit();
    }

    /// <summary>
    /// Fixes the view at that position with its current size, so that the camera can leave it to show what is loaded around it. The second
    /// call releases the view.
    /// </summary>
    static void ToggleViewLock(Vector3 place)
    {
        var map = Map.currentMap!;
        map.isEditorMap = !map.isEditorMap;

        // Keeps the current level of detail as the camera rises.
        map.enableLOD = !map.isEditorMap;
        if (map.isEditorMap) map.SetEditorLookAtPosition(place, map.originalViewport.Size);
    }

    /// <summary>Shows or hides the areas where building is blocked, and the areas occupied by towns.</summary>
    void ShowObstacles()
    {
        isObstacleVisible = !isObstacleVisible;
        MapMgr.ShowObstacles(isObstacleVisible);
        foreach (var ground in Map.currentMap!.root!.AllBelow<DrawPolygon>(inactive: true))
            ground.SceneObject.Active = isObstacleVisible;
    }

    void CreateTown(Vector3 place)
    {
        if (CityLODTest.Create(place).Alive is not { } town) return;

        MapMgr.OnShowNPC(town.SceneObject.InstanceId, place, 2 * town.cityRadius);
        OutlineGround(town);
    }

    /// <summary>Outlines the area occupied by all houses of a town, clipped to the map.</summary>
    void OutlineGround(CityLODManager town)
    {
        var map = Map.currentMap!;
        var ground = new SceneObject("Ground", town.SceneObject) { Active = isObstacleVisible };
        var outline = ground.Add<TemplateOutline>();
        outline.hasRange = true;
        outline.range = new(0, 0, map.mapWidth, map.mapHeight);
        outline.CreateFrom([.. town.SceneObject.AllBelow<BuildingLODControl>().Select(house => house.SceneObject)]);
        outline.ClampToBorder();
        ground.Add<DrawPolygon>().SetVertices(outline.GetWorldSpaceOutlineVertices(TemplateOutlineType.ObjectPlacementObstacle));
    }

    /// <summary>Saves a picture of the view in the data folder.</summary>
    static void SavePicture()
    {
        const int scale = 2;
        if (MapMgr.MapCamera.Alive is not { } camera) return;

        Log.Info($"Saved {CameraViewScreenshot.Save(camera, CameraViewScreenshot.NewName(), scale, crop: false)}");
    }

    /// <summary>Claims the land around a position for one of four alliances in turn: first a fortress for each, then flags.</summary>
    void ClaimLand(Vector3 place)
    {
        const int alliances = 4;
        if (TerritoryUtils.TerritoryLayer is not { } land) return;

        int alliance = claims % alliances + 1;
        bool isFortress = claims < alliances;
        int type = (int)(isFortress ? UnionTerritoryType.Fort : UnionTerritoryType.Flag);
        int range = TerritoryUtils.GetRange(type);
        claims++;
        land.SubmitGroup(alliance, TerritoryUtils.GetColor(alliance));
        land.SubmitRect(
            alliance, (int)place.X, (int)place.Z, range, range, createTime: claims, isSrc: isFortress, isTemp: false, type);
    }

    /// <summary>While obstacles are visible, shows a circle whose colour tells whether a town can be placed there.</summary>
    void TestPlace(Vector3 place)
    {
        bool isAsked = isObstacleVisible || Input.MiddleDown;
        bool isBlocked = isAsked && MapMgr.IsIntersectWithObstacle(place.X, place.Z, TestRadius);
        freeCircle.Transform.Position = place;
        blockedCircle.Transform.Position = place;
        freeCircle.SceneObject.Active = isObstacleVisible && !isBlocked;
        blockedCircle.SceneObject.Active = isObstacleVisible && isBlocked;
        if (Input.MiddleDown && isBlocked) Log.Info("Hit obstacle");
    }

    void LoadMap()
    {
        GestureManager.RegisterGestureListener(GestureType.kOneFingerTap, OnTap);
        MapMgr.MapSize = MapMgr.WorldSize;
        MapMgr.Init();
        if (!MapMgr.LoadMap("main", 0, 0)) return;

        MapMgr.StartInitNavigation(MapCoreDef.GetNavMeshDataFilePath(Map.currentMap!.dataFolder));
        MapMgr.SetCameraEnable(true);
        MapCameraMgr.AddGlobalAction(new CameraKeyboardMovement(CameraActionType.KeyboardMovement));
        MapCameraMgr.SetCameraPositionChangingListener(OnCameraPositionChanging);

        // There is only sea at the map's origin.
        FlyTo(Middle, Middle, "city_world", seconds: 0);
        ShowParchmentFromAbove();
    }

    static void ShowParchmentFromAbove()
    {
        if (MapModuleResourceMgr.LoadTemplate(MapDef.MAP_PAPER_RES).Alive is not { } parchment) return;

        MapMgr.SetGroundLayerLODSwitchTransitionHandler(new RadialFadingTransition(
            parchment, RMap.MIN_PAGER_CAMERA_HEIGHT, RMap.MAX_NORMAL_CAMERA_HEIGHT, PaperSetting,
            keepOriginalDurationWhenBreakMoving: true,
            rising => Log.Info($"OnStartTransition {rising}"), rising => Log.Info($"OnFinishTransition {rising}"), null));
    }

    static void OnCameraPositionChanging(Vector3 lookAt, float cameraHeight, float zoom)
    {
        MapMgr.SetLookAtPosition(lookAt.X, lookAt.Z, cameraHeight);
        MapMgr.SetZoom(zoom);
    }

    void OnTap(Gesture gesture)
    {
        if (gesture is not OneFingerTapGesture { state: GestureState.Starting } tap) return;

        var place = MapMgr.GetMapHitPosition(tap.position.X, tap.position.Y);
        bool isOnParchment = MapCameraMgr.currentCameraHeight >= RMap.MIN_PAGER_CAMERA_HEIGHT;
        if (isOnParchment)
            FlyTo(place.X, place.Z, "city_world", seconds: .5f);
        else
            ShowPath(place);
    }

    /// <summary>The first click sets the start, the second shows the path from there.</summary>
    void ShowPath(Vector3 place)
    {
        pathLine.Points = [];
        if (pathStart is not { } start)
        {
            pathStart = place;
            return;
        }

        pathStart = null;
        MapMgr.WaitInitNavigation();
        MapMgr.FindPath(start, place, way);
        pathLine.Points = [.. way.SelectMany(bend => (float[])[bend.X, bend.Z])];
        if (way.Count == 0) Log.Info($"There is no path from {start.XZ} to {place.XZ}.");
    }

    GroundLine AddLine(string name, string color, float width)
    {
        var line = new SceneObject(name, SceneObject).Add<GroundLine>();
        line.Bands = [new() { Color = Color.Parse(color), Width = width, Least = 5 }];
        return line;
    }

    GroundLine AddCircle(string name, string color)
    {
        var circle = AddLine(name, color, width: .5f);
        circle.IsClosed = true;
        circle.Points = CircleOf(TestRadius);
        return circle;
    }

    static float[] CircleOf(float radius)
    {
        const int corners = 48;
        float[] places = new float[2 * corners];
        for (int i = 0; i < corners; i++)
        {
            float angle = i * MathF.Tau / corners;
            places[2 * i] = radius * MathF.Cos(angle);
            places[2 * i + 1] = radius * MathF.Sin(angle);
        }

        return places;
    }

    /// <summary>Flies to the middle of the map, alternating between a large and a small height.</summary>
    void FlyToMiddle()
    {
        zoomToMax = !zoomToMax;
        FlyTo(Middle, Middle, zoomToMax ? "max" : "world_min", seconds: .3f);
    }

    static void FlyToCorner() =>
        MapCameraMgr.MoveCameraToTarget(
            200, 200, zoom: 2.3f, moveDuration: 1, zoomDuration: 1, null, forceMoving: false, clampToBorder: false);

    /// <param name="height">The name of a height in the camera's setting.</param>
    static void FlyTo(float x, float z, string height, float seconds) =>
        MapCameraMgr.MoveCameraToTarget(x, z, height, seconds, seconds, null, forceMoving: true, clampToBorder: false);

    /// <summary>Lowers the camera to street level in a curve, or raises it again.</summary>
    void CurveZoom()
    {
        isAtStreetLevel = !isAtStreetLevel;
        MapCameraMgr.enableUpdateClipPlane = !isAtStreetLevel;
        if (isAtStreetLevel)
        {
            MapCameraMgr.SetActiveCameraSetting(StreetSetting);
            MapCameraMgr.MapCamera!.farClipPlane = 500;
            MapCameraMgr.StartCurveZoom(0, targetHeight: 4.36f, targetAngle: 5, duration: .3f, null);
        }
        else
        {
            MapCameraMgr.StartCurveZoom(
                0, targetHeight: 20, targetAngle: 45, duration: .3f, () => MapCameraMgr.SetActiveCameraSetting(LandSetting));
        }
    }
}
