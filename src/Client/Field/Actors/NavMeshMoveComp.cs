namespace Game.Sprite;

/// <summary>Lets a hero or a summon walk where it likes: over the grass, around towers and each other.</summary>
public sealed class NavMeshMoveComp
{
    const float Room = .18f;

    readonly TActor actor;
    readonly NavAgent agent;

    public NavMeshMoveComp(TActor owner)
    {
        actor = owner;
        agent = owner.sceneObject.Add<NavAgent>();
        agent.Radius = Room;
        agent.Height = 1;
        agent.StoppingDistance = .05f;
    }

    /// <summary>World units a second.</summary>
    public float Speed { set => agent.Speed = value; }

    /// <summary>Whether the ground there, or close by, can be walked on.</summary>
    public static bool IsInNavMesh(Vector3 point, out Vector3 ground) => NavSurface.Nearest(point, within: .6f, out ground) != null;

    /// <param name="warp">Puts it there at once.</param>
    public void SetMoveTargetPos(Vector3 pos, bool warp)
    {
        Enable(true);
        if (warp)
            agent.Warp(pos);
        else
            agent.GoTo(pos);
    }

    public void Stop() => agent.ClearPath();

    /// <summary>Switches it off while a finger carries the actor.</summary>
    public void Enable(bool enabled) => agent.Enabled = enabled;
}
