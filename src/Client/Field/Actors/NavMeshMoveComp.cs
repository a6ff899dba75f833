namespace Game.Sprite;

/// <summary>Lets a hero or summon walk freely on the grass. Avoids towers, and other heroes and summons.</summary>
public sealed class NavMeshMoveComp
{
    const float Room = .18f;

    readonly NavAgent agent;

    public NavMeshMoveComp(TActor owner)
    {
        agent = owner.sceneObject.Add<NavAgent>();
        agent.Radius = Room;
        agent.Height = 1;
        agent.StoppingDistance = .05f;
    }

    /// <summary>In world units per second.</summary>
    public float Speed { set => agent.Speed = value; }

    /// <summary>Whether the point, or a point close to it, is walkable.</summary>
    public static bool IsInNavMesh(Vector3 point, out Vector3 ground) => NavSurface.Nearest(point, within: .6f, out ground) != null;

    /// <param name="warp">Moves the actor there instantly instead of letting it walk.</param>
    public void SetMoveTargetPos(Vector3 pos, bool warp)
    {
        Enable(true);
        if (warp)
            agent.Warp(pos);
        else
            agent.GoTo(pos);
    }

    public void Stop() => agent.ClearPath();

    /// <summary>While disabled, the actor can also be moved to places where it can't walk.</summary>
    public void Enable(bool enabled) => agent.Enabled = enabled;
}
