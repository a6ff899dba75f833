namespace Game.Sprite;

/// <summary>Moves an actor along the path, from waypoint to waypoint. For actors that don't use the path, only sets the position.</summary>
public sealed class SpriteMoveComp(TActor actor)
{
    /// <summary>Once a monster is heading for this waypoint, the door may close behind it.</summary>
    const int DoorWaypoint = 2;

    const float Arrived = .01f;

    Vector3 destination;

    /// <summary>The waypoint that the actor is heading for. After the last one, the actor has reached the home.</summary>
    public int CurrWayPointId { get; private set; }

    public bool IsCanMove { get; private set; }

    /// <summary>Whether the actor has come through the door to the first waypoint. Until then it can't be hit.</summary>
    public bool HasPassedDoor => CurrWayPointId > 0;

    /// <summary>In world units per second.</summary>
    public float Speed { get; set; }

    /// <summary>Moves the actor to that position and restarts its path.</summary>
    public void Reset(Vector3 pos)
    {
        CurrWayPointId = 0;
        IsCanMove = false;
        actor.UpdateSpeed();
        Warp(pos);
    }

    public void Warp(Vector3 pos) => actor.tran.Position = pos;

    /// <summary>Continues towards the current waypoint.</summary>
    public void MoveToDestination()
    {
        IsCanMove = true;
        SetDestination();
    }

    public void Stop() => IsCanMove = false;

    public void Update(float seconds)
    {
        if (!IsCanMove) return;

        var place = actor.tran.Position;
        var delta = (destination - place) with { Y = 0 };
        float distance = delta.Length();
        float stride = Speed * seconds;
        if (distance > Math.Max(stride, Arrived))
        {
            Warp(place + delta * (stride / distance));
            return;
        }

        Warp(destination);
        CurrWayPointId++;
        if (CurrWayPointId == DoorWaypoint) Level.GameLevelManager.I.OnDoorReached();
        SetDestination();
        if (!IsCanMove) Fight.FightManager.I.MonsterArrivedLevelEnd(actor);
    }

    /// <summary>Heads for the current waypoint. Stops after the last one.</summary>
    void SetDestination()
    {
        var next = GameInstance.PathWay.Alive?.GetWayPoint(CurrWayPointId);
        if (next.Alive is not { } point)
        {
            IsCanMove = false;
            return;
        }

        destination = point.Position;
        actor.AnimComp.Face(destination);
    }
}
