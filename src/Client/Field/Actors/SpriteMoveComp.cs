namespace Game.Sprite;

/// <summary>Walks an actor along the path, from one way point to the next. Everybody else it only puts in a place.</summary>
public sealed class SpriteMoveComp(TActor actor)
{
    /// <summary>An actor who makes for this way point counts as having come in.</summary>
    const int DoorPoint = 2;

    const float Arrived = .01f;

    Vector3 destination;

    /// <summary>The way point it walks to. Beyond the last one it has reached the home.</summary>
    public int CurrWayPointId { get; private set; }

    public bool IsCanMove { get; private set; }

    /// <summary>Whether the actor is past the door, just behind which the first way point lies. Before that he can't be hit.</summary>
    public bool HasPassedDoor => CurrWayPointId > 0;

    /// <summary>World units a second.</summary>
    public float Speed { get; set; }

    /// <summary>Puts the actor there, with the whole way before it.</summary>
    public void Reset(Vector3 pos)
    {
        CurrWayPointId = 0;
        IsCanMove = false;
        actor.UpdateSpeed();
        Warp(pos);
    }

    public void Warp(Vector3 pos) => actor.tran.Position = pos;

    /// <summary>Walks on towards the way point at which it had stopped.</summary>
    public void MoveToDestination()
    {
        IsCanMove = true;
        Aim();
    }

    public void Stop() => IsCanMove = false;

    public void Update(float seconds)
    {
        if (!IsCanMove) return;

        var place = actor.tran.Position;
        var way = (destination - place) with { Y = 0 };
        float distance = way.Length();
        float stride = Speed * seconds;
        if (distance > Math.Max(stride, Arrived))
        {
            Warp(place + way * (stride / distance));
            return;
        }

        Warp(destination);
        CurrWayPointId++;
        if (CurrWayPointId == DoorPoint) Level.GameLevelManager.I.OnDoorReached();
        Aim();
        if (!IsCanMove) Fight.FightManager.I.MonsterArrivedLevelEnd(actor);
    }

    /// <summary>Turns to the way point that comes next. After the last one the actor stands still.</summary>
    void Aim()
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
