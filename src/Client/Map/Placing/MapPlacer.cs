using Skeln.Map;

namespace Render;

/// <summary>
/// Lets the player choose the position of a new object. The camera moves there, the player can drag the object, and circles show which
/// ground is already occupied. Each instance is used once, until <see cref="End"/> is called.
/// </summary>
public abstract class MapPlacer
{
    /// <summary>
    /// The highest level of detail that shows where the object can be placed. Beyond it, the server doesn't send everything that occupies
    /// ground.
    /// </summary>
    const int MaxUpdateLod = 4;

    const float Zoom = 4;
    const float MoveSeconds = .3f;
    const float ZoomSeconds = .4f;

    readonly SceneObject model;
    readonly int radius;
    PlacedObject? placed;
    bool isFinished;

    /// <param name="model">The object. It now belongs to the placer, which destroys it at the end.</param>
    /// <param name="radius">Radius of the ground that the object occupies, in units.</param>
    protected MapPlacer(SceneObject model, Vector3 position, int radius)
    {
        this.model = model;
        this.radius = radius;
        Position = position;
        model.Active = false;

        MapPlacerManager.I.AddProcessingPlacer(this);
        MapMgr.ShowObstacles(true);
        FlyTo(position, OnCameraArrived);
    }

    /// <summary>Current position of the object. Rounded down to whole units once the camera has arrived.</summary>
    public Vector3 Position { get; private set; }

    /// <summary>Whether the camera is low enough to show obstacles.</summary>
    public bool IsCameraNear => MapMgr.CurrentLod <= MaxUpdateLod;

    /// <inheritdoc cref="PlacedObject.Dropped"/>
    public event Action? DragEnd;

    /// <summary>Whether the ground here is free and can be built on.</summary>
    protected bool IsFree { get; private set; }

    /// <summary>Moves the camera to the object.</summary>
    public void FocusCamera() => FlyTo(Position, null);

    public void End()
    {
        if (isFinished) return;

        isFinished = true;
        FrameUpdateMgr.UnregisterLateUpdate(this);
        MapMgr.ShowObstacles(false);
        MapCollisionManager.I.Clear();
        MapCameraMgr.EnableCameraDrag(true);
        placed?.Destroy();
        model.Alive?.Destroy();
        MapPlacerManager.I.RemoveProcessingPlacer(this);
        OnEnd();
    }

    protected virtual void OnEnd() { }

    /// <summary>Called when the camera has arrived and the object can be dragged.</summary>
    protected abstract void OnArrived();

    /// <summary>Called when the camera has arrived, when the object has been moved, and when its ground becomes free or occupied.</summary>
    /// <returns>Whether the object can be built here.</returns>
    protected abstract bool OnChanged();

    static void FlyTo(Vector3 place, Action? onReach) =>
        MapCameraMgr.MoveCameraToTarget(
            place.X, place.Z, Zoom, MoveSeconds, ZoomSeconds, onReach, forceMoving: true, clampToBorder: false);

    void OnCameraArrived()
    {
        // The player may have cancelled while the camera was moving.
        if (isFinished) return;

        model.Active = true;
        placed = new PlacedObject(model, Position, radius);
        placed.Moved += OnMoved;
        placed.Dropped += () => DragEnd?.Invoke();
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        OnMoved();
        OnArrived();
    }

    void LateUpdate(float deltaTime)
    {
        // May run once more after the placer has ended. After a logout, there is no map any more.
        if (isFinished) return;

        placed!.KeepInView();
        placed.IsCircleShown = IsCameraNear;
        if (!IsCameraNear)
        {
            MapCollisionManager.I.Clear();
            return;
        }

        bool wasFree = IsFree;
        ShowGroundAround();
        if (IsFree != wasFree) UpdateAllowed();
    }

    void OnMoved()
    {
        Position = placed!.SnappedPosition;
        ShowGroundAround();
        UpdateAllowed();
    }

    /// <summary>Shows the occupied ground around the object, and checks whether its own ground is free.</summary>
    void ShowGroundAround()
    {
        MapCollisionManager.I.SetCollider(Position, radius);
        MapCollisionManager.I.Update();
        IsFree = !MapCollisionManager.I.IsCollided && RMap.IsFreeGround(Position, radius);
    }

    void UpdateAllowed() => placed!.IsAllowed = OnChanged();
}
