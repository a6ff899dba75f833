using Skeln.Map;

namespace Render;

/// <summary>
/// Lets the player choose where something new shall stand: the camera flies there, the thing can be dragged about, and all around is seen
/// what takes ground already. It is over with <see cref="End"/>, and never begins again.
/// </summary>
public abstract class MapPlacer
{
    /// <summary>The highest level of the map at which one sees where it may stand.</summary>
    const int MaxUpdateLod = 5;

    readonly SceneObject thing;
    readonly int radius;
    PlacedObject? placed;
    bool isOver;

    /// <param name="thing">From now on it belongs to this, and is destroyed with it.</param>
    /// <param name="radius">Of the ground that it takes, in units.</param>
    protected MapPlacer(SceneObject thing, Vector3 position, int radius)
    {
        const float zoom = 4, moveSeconds = .3f, zoomSeconds = .4f;
        this.thing = thing;
        this.radius = radius;
        Position = position;
        thing.Active = false;

        MapPlacerManager.I.AddProcessingPlacer(this);
        MapMgr.ShowObstacles(true);
        MapCameraMgr.MoveCameraToTarget(
            position.X, position.Z, zoom, moveSeconds, zoomSeconds, Arrive, forceMoving: true, clampToBorder: false);
    }

    public Vector3 Position { get; private set; }

    /// <summary>The player has let go of it.</summary>
    public event Action? DragEnd;

    /// <summary>Nothing takes the ground here, and it can be built on.</summary>
    protected bool IsFree { get; private set; }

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

    /// <summary>The camera is there, and the thing can be dragged.</summary>
    protected abstract void OnArrived();

    /// <summary>It stands elsewhere now, or something has come into its way or left it.</summary>
    /// <returns>Whether it may be built here.</returns>
    protected abstract bool OnChanged();

    void Arrive()
    {
        // The player may have given up while the camera flew.
        if (isOver) return;

        thing.Active = true;
        placed = new PlacedObject(thing, Position, radius);
        placed.Moved += Check;
        placed.Dropped += () => DragEnd?.Invoke();
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        Check();
        OnArrived();
    }

    void LateUpdate(float deltaTime)
    {
        placed!.KeepInPicture();
        bool isLow = MapMgr.CurrentLod <= MaxUpdateLod;
        placed.IsCircleShown = isLow;
        if (!isLow)
            MapCollisionManager.I.Clear();
        else if (IsFree != LookAround())
            Check();
    }

    void Check()
    {
        Position = placed!.Position;
        IsFree = LookAround();
        placed.IsAllowed = OnChanged();
    }

    bool LookAround()
    {
        MapCollisionManager.I.SetCollider(Position, radius);
        MapCollisionManager.I.Update();
        return !MapCollisionManager.I.IsCollided && !MapMgr.IsIntersectWithObstacle(Position.X, Position.Z, radius);
    }
}
