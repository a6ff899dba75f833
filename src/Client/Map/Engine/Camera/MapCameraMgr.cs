namespace Skeln.Map;

/// <summary>
/// The camera over the map. Once a frame its actions say where it goes, and the border may object. It never moves the rig itself: it tells
/// the listener, which moves the map's view and the rig together.
/// </summary>
public static partial class MapCameraMgr
{
    /// <summary>How long a throw of the map lasts.</summary>
    const float InertiaSeconds = 1.2f;

    /// <summary>How long the map takes to come to rest after a throw.</summary>
    const float SlowSeconds = .8f;

    static readonly CameraActionList globalActions = new();

    /// <summary>These move the cameras' container within the rig.</summary>
    static readonly CameraActionList localActions = new();

    static Action<Vector3, float, float>? onCameraPositionChanging;
    static Vector3 updatedPosition;
    static bool isUpdating;

    public static event Action? CameraStartMoveToTargetCallback, CameraStopMoveToTargetCallback;
    public static event Action? CameraStartMoveToTargetRevCallback, CameraStopMoveToTargetRevCallback;
    public static event Action? CameraStopFollowTargetCallback;

    /// <summary>The rig. Its position is that of the camera, a shake aside.</summary>
    public static SceneObject? MapCameraRoot { get; set; }

    /// <summary>Null until <see cref="Init"/>.</summary>
    public static MapCameras? MapCamera { get; private set; }

    /// <summary>The last places of the rig.</summary>
    public static CameraStatistics statistics { get; private set; } = new(historySize: 5);

    public static float currentCameraHeight { get; private set; }

    /// <summary>The height before the last move.</summary>
    public static float lastCameraHeight { get; private set; }

    public static bool isMovingToTarget { get; set; }

    public static bool enableUpdateClipPlane { get; set; } = true;

    /// <summary>Where the actions have brought the camera so far in this frame; between updates, where it stands.</summary>
    public static Vector3 updatedCameraPosition =>
        isUpdating ? updatedPosition : MapCameraRoot.Alive?.Transform.Position ?? default;

    /// <summary>The camera's size on maps that are seen without perspective.</summary>
    public static float updatedOrthographicSize { get; set; }

    public static float minOrthoSize => 20;
    public static float maxOrthoSize => 2000;

    /// <summary>Reads the camera settings and makes the actions. A second rig is ignored.</summary>
    public static void Init(SceneObject root)
    {
        if (MapCamera != null) return;

        MapCameraRoot = root;
        MapCamera = new(root);
        clampBorder = MapModule.cameraClampBorder;
        enableUpdateClipPlane = MapModule.enableUpdateClipPlane;
        if (MapModule.is2DGame) MapCamera.orthographicSize = MapCamera.firstCamera.PixelSize.Y / 2;
        updatedOrthographicSize = MapCamera.orthographicSize;

        LoadSettings();
        AddActions();

        currentCameraHeight = root.Transform.Position.Y;
        lastCameraHeight = currentCameraHeight;
        statistics = new(historySize: 5);
        bounceRange = 0;
    }

    public static void Uninit()
    {
        MapCamera = null;
        MapCameraRoot = null;
        isMovingToTarget = false;
        globalActions.Clear();
        localActions.Clear();
    }

    /// <summary>Called once a frame, before the map's own update.</summary>
    public static void Update()
    {
        if (MapCamera == null || MapCameraRoot == null) return;

        RunLocalActions();

        var start = MapCameraRoot.Transform.Position;
        float startSize = MapCamera.orthographicSize;
        updatedPosition = start;
        updatedOrthographicSize = startSize;

        isUpdating = true;
        bool acted = globalActions.Run(ref updatedPosition, out bool affectViewCenter);
        isUpdating = false;

        bool moved = acted && !Utils.Same(updatedPosition, start);
        bool resized = !Utils.Approximately(updatedOrthographicSize, startSize);
        if (affectViewCenter && (moved || resized)) MoveTowards(updatedPosition);
        if (resized) MapCamera.orthographicSize = updatedOrthographicSize;

        if (enableUpdateClipPlane)
            MapCameraClipPlaneUpdate.UpdateClipPlane(Map.currentMap?.data.farClipOffset ?? 0);
        statistics.Add(MapCameraRoot.Transform.Position);
    }

    /// <summary>Sets the one who is told of every move: the point in the middle of the view, the camera's height, and the zoom.</summary>
    public static void SetCameraPositionChangingListener(Action<Vector3, float, float> listener) => onCameraPositionChanging = listener;

    public static void UnsetCameraPositionChangingListener() => onCameraPositionChanging = null;

    static void RunLocalActions()
    {
        var container = MapCamera!.transform;
        var position = container.LocalPosition;
        if (localActions.Run(ref position, out _)) container.LocalPosition = position;
    }

    /// <summary>
    /// Goes as far towards the target as the borders allow: sets the camera's height and field of view, and has the listener move the rig.
    /// </summary>
    static void MoveTowards(Vector3 target)
    {
        var start = MapCameraRoot!.Transform.Position;
        var position = KeepInside(start, target);
        if (!MapModule.is2DGame) cameraSetting.SetCameraFOV(position.Y);
        currentCameraHeight = position.Y;
        lastCameraHeight = start.Y;
        onCameraPositionChanging?.Invoke(
            MapCamera!.ViewCenter(position), position.Y, Map.currentMap?.CalculateCameraZoom(position.Y) ?? 0);
    }

    /// <summary>How far towards the target the borders let the camera go.</summary>
    static Vector3 KeepInside(Vector3 start, Vector3 target)
    {
        var position = ClampPosition(target, clampBorder);
        if (Map.currentMap is not { data.isCircleMap: true } map || !MapModule.cameraCheckCircleBorderCollision) return position;

        return MapCameraBorderCollisionCheck.CheckCollision(
            start, position, cameraColliderRadius: 1, MapModule.cameraBorderColliderRadius, map.data.borderHeight);
    }

    static void AddActions()
    {
        bool flat = MapModule.is2DGame;
        AddGlobalAction(new CameraFollowTarget(CameraActionType.FollowTarget) { finishedCallback = FinishCameraFollowTarget });
        AddGlobalAction(new CameraDrag(CameraActionType.Drag, InertiaSeconds, SlowSeconds));
        AddGlobalAction(flat ? new CameraZoom2D(CameraActionType.Zoom) : new CameraZoomAndPan(CameraActionType.Zoom));
        AddGlobalAction(flat ? new CameraScroll2D(CameraActionType.Scroll) : new CameraScroll(CameraActionType.Scroll));
        if (!flat)
        {
            AddGlobalAction(new CameraMayaZoom(CameraActionType.MayaZoom));
            AddGlobalAction(new CameraCurveZoom(CameraActionType.CurveZoom));
        }

        AddMove(flat ? new CameraMoveToTarget2D(CameraActionType.MoveToTarget) : new CameraMoveToTarget(CameraActionType.MoveToTarget));
        AddMove(new CameraMoveStraightToTarget(CameraActionType.MoveToTargetStraight));
        AddGlobalAction(new CameraMoveToTargetInstantly(CameraActionType.MoveToTargetInstantly));
        AddGlobalAction(new CameraMoveToTargetRev(CameraActionType.MoveToTargetRev)
        {
            finishedCallback = OnCameraReachToTargetRev,
            interrupedCallback = InterruptCameraMoveToTargetRev,
        });

        AddGlobalAction(MapModule.useNewCameraHeightAutoUpdateAlgorithm
            ? new CameraAutoUpdateHeight(CameraActionType.AutoUpdateHeight)
            : new CameraHeightChange(CameraActionType.ChangeCameraHeight));
        AddGlobalAction(new CameraKeys(CameraActionType.KeyboardMovement));
        AddLocalAction(new CameraShake(CameraActionType.Shake));
        if (MapModule.enableCameraCollision)
        {
            AddGlobalAction(new CameraCollisionResolve(
                CameraActionType.CollisionResolve, colliderRadius: 10, triggerLength: 40, maxCheckHeight: 100));
        }
    }

    static void AddMove(CameraAction move)
    {
        move.finishedCallback = OnCameraReachToTarget;
        move.interrupedCallback = InterruptCameraMoveToTarget;
        AddGlobalAction(move);
    }

    static void OnCameraReachToTarget()
    {
        EnableCameraCollisionCheck(true);
        CameraStopMoveToTargetCallback?.Invoke();
    }

    static void InterruptCameraMoveToTarget(CameraActionType by) => OnCameraReachToTarget();
    static void OnCameraReachToTargetRev() => CameraStopMoveToTargetRevCallback?.Invoke();
    static void InterruptCameraMoveToTargetRev(CameraActionType by) => OnCameraReachToTargetRev();
    static void FinishCameraFollowTarget() => CameraStopFollowTargetCallback?.Invoke();
}
