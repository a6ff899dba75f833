using Skeln.Map;

namespace Render;

/// <summary>
/// Lets the player choose where something new shall stand: the camera flies there, the thing can be dragged about, and all around is seen
/// what takes ground already. It is over with <see cref="End"/>, and never begins again.
/// </summary>
public abstract class MapPlacer
{
    /// <summary>The highest level of the map at which one sees where it may stand. From higher up monsters aren't told of.</summary>
    const int MaxUpdateLod = 4;

    const float Zoom = 4;
    const float MoveSeconds = .3f;
    const float ZoomSeconds = .4f;

    readonly SceneObject thing;
    readonly int radius;
    PlacedObject? placed;
    bool isOver;

    /// <param name="thing">Belongs to the placer from now on, and is destroyed with it.</param>
    /// <param name="radius">The radius of the ground that the thing takes, in units.</param>
    protected MapPlacer(SceneObject thing, Vector3 position, int radius)
    {
        this.thing = thing;
        this.radius = radius;
        Position = position;
        thing.Active = false;

        MapPlacerManager.I.AddProcessingPlacer(this);
        MapMgr.ShowObstacles(true);
        FlyTo(position, Arrive);
    }

    /// <summary>Where the thing stands: at whole units, once the camera has arrived.</summary>
    public Vector3 Position { get; private set; }

    /// <summary>Whether the camera is near enough to see what is in the way.</summary>
    public bool IsSeenFromNear => MapMgr.CurrentLod <= MaxUpdateLod;

    /// <summary>Fired when the player has let go of the thing.</summary>
    public event Action? DragEnd;

    /// <summary>Whether the ground here is free and can be built on.</summary>
    protected bool IsFree { get; private set; }

    /// <summary>Brings the camera down to the thing.</summary>
    public void LookAtPlace() => FlyTo(Position, null);

    public void End()
    {
        if (isOver) return;

        isOver = true;
        FrameUpdateMgr.UnregisterLateUpdate(this);
        MapMgr.ShowObstacles(false);
        MapCollisionManager.I.Clear();
        MapCameraMgr.EnableCameraDrag(true);
        placed?.Destroy();
        thing.Alive?.Destroy();
        MapPlacerManager.I.RemoveProcessingPlacer(this);
        OnEnd();
    }

    protected virtual void OnEnd() { }

    /// <summary>Called when the camera is there and the thing can be dragged.</summary>
    protected abstract void OnArrived();

    /// <summary>Called when the thing stands elsewhere, or when something has come into its way or left it.</summary>
    /// <returns>Whether it may be built here.</returns>
    protected abstract bool OnChanged();

    static void FlyTo(Vector3 place, Action? onReach) =>
        MapCameraMgr.MoveCameraToTarget(
            place.X, place.Z, Zoom, MoveSeconds, ZoomSeconds, onReach, forceMoving: true, clampToBorder: false);

    void Arrive()
    {
        // The player may have given up while the camera flew.
        if (isOver) return;

        thing.Active = true;
        placed = new PlacedObject(thing, Position, radius);
        placed.Moved += OnMoved;
        placed.Dropped += () => DragEnd?.Invoke();
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        OnMoved();
        OnArrived();
    }

    void LateUpdate(float deltaTime)
    {
        // This is still called in the frame in which the placing ends, and after a logout there is no map.
        if (isOver) return;

        placed!.KeepInPicture();
        placed.IsCircleShown = IsSeenFromNear;
        if (!IsSeenFromNear)
        {
            MapCollisionManager.I.Clear();
            return;
        }

        bool wasFree = IsFree;
        ShowGroundAround();
        if (IsFree != wasFree) Judge();
    }

    void OnMoved()
    {
        Position = placed!.Site;
        ShowGroundAround();
        Judge();
    }

    /// <summary>Shows whose ground is taken around the thing, and finds out whether its own is free.</summary>
    void ShowGroundAround()
    {
        MapCollisionManager.I.SetCollider(Position, radius);
        MapCollisionManager.I.Update();
        IsFree = !MapCollisionManager.I.IsCollided && RMap.IsFreeGround(Position, radius);
    }

    void Judge() => placed!.IsAllowed = OnChanged();
}
