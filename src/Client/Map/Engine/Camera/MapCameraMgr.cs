namespace Skeln.Map;

/// <summary>
/// The camera over the map. Once per frame, the actions decide where it goes, within the limits of the borders. This class never moves the
/// rig itself: it notifies the listener, which moves the map's view and the rig together.
/// </summary>
public static partial class MapCameraMgr
{
    /// <summary>How long a throw of the map lasts.</summary>
    const float InertiaSeconds = 1.2f;

    /// <summary>How long the map takes to come to rest after a throw.</summary>
    const float SlowdownSeconds = .8f;

    static readonly CameraActionList globalActions = new();

    /// <summary>Actions that move the cameras within the rig.</summary>
    static readonly CameraActionList localActions = new();

    static Action<Vector3, float, float>? onCameraPositionChanging;
    static Vector3 updatedPosition;
    static bool isUpdating;

    public static event Action? CameraStartMoveToTargetCallback, CameraStopMoveToTargetCallback;
    public static event Action? CameraStartMoveToTargetRevCallback, CameraStopMoveToTargetRevCallback;
    public static event Action? CameraStopFollowTargetCallback;

    /// <summary>The camera rig. Its position is that of the camera, apart from shaking.</summary>
    public static SceneObject? MapCameraRoot { get; set; }

    /// <summary>Null before <see cref="Init"/> and after <see cref="Uninit"/>.</summary>
    public static MapCameras? MapCamera { get; private set; }

    /// <summary>The last positions of the rig.</summary>
    public static CameraStatistics statistics { get; private set; } = new(historySize: 5);

    public static float currentCameraHeight { get; private set; }

    /// <summary>The height before the last move.</summary>
    public static float lastCameraHeight { get; private set; }

    public static bool isMovingToTarget { get; set; }

    public static bool enableUpdateClipPlane { get; set; } = true;

    /// <summary>During an update, the position that the actions have reached so far; otherwise the camera's current position.</summary>
    public static Vector3 updatedCameraPosition =>
        isUpdating ? updatedPosition : MapCameraRoot.Alive?.Transform.Position ?? default;

    /// <summary>The size of the camera on maps without perspective.</summary>
    public static float updatedOrthographicSize { get; set; }

    public static float minOrthoSize => 20;
    public static float maxOrthoSize => 2000;

    /// <summary>Loads the camera settings and creates the actions. Does nothing if there is already a rig.</summary>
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

    /// <summary>Called before the map's own update.</summary>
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

        bool moved = acted && !Utils.IsSamePoint(updatedPosition, start);
        bool resized = !Utils.Approximately(updatedOrthographicSize, startSize);
        if (affectViewCenter && (moved || resized)) MoveTowards(updatedPosition);
        if (resized) MapCamera.orthographicSize = updatedOrthographicSize;

        if (enableUpdateClipPlane)
            MapCameraClipPlaneUpdate.UpdateClipPlane(Map.currentMap?.data.farClipOffset ?? 0);
        statistics.Add(MapCameraRoot.Transform.Position);
    }

    /// <summary>Sets the listener that moves the rig. It receives the centre of the view, the camera height and the zoom.</summary>
    public static void SetCameraPositionChangingListener(Action<Vector3, float, float> listener) => onCameraPositionChanging = listener;

    public static void UnsetCameraPositionChangingListener() => onCameraPositionChanging = null;

    static void RunLocalActions()
    {
        var container = MapCamera!.transform;
        var position = container.LocalPosition;
        if (localActions.Run(ref position, out _)) container.LocalPosition = position;
    }

    /// <summary>
    /// Moves as far towards the target as the borders allow: sets the camera's height and field of view, and lets the listener move the
    /// rig.
    /// </summary>
    static void MoveTowards(Vector3 target)
    {
        var start = MapCameraRoot!.Transform.Position;
        var position = ClampToBorders(start, target);
        if (!MapModule.is2DGame) cameraSetting.SetCameraFOV(position.Y);
        currentCameraHeight = position.Y;
        lastCameraHeight = start.Y;
        onCameraPositionChanging?.Invoke(
            MapCamera!.ViewCenter(position), position.Y, Map.currentMap?.CalculateCameraZoom(position.Y) ?? 0);
    }

    /// <summary>Returns the target, corrected so that the camera stays within the borders.</summary>
    static Vector3 ClampToBorders(Vector3 start, Vector3 target)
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
        AddGlobalAction(new CameraDrag(CameraActionType.Drag, InertiaSeconds, SlowdownSeconds));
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
