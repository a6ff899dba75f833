namespace Platform;

/// <summary>
/// Moves its object across a <see cref="NavSurface"/>, around holes and other agents. Walking changes neither rotation nor height.
/// </summary>
public sealed class NavAgent : Component
{
    NavSurface? surface;
    Vector3 lastPosition;

    /// <summary>In units per second.</summary>
    public float Speed { get; set; } = 3.5f;

    public float StoppingDistance { get; set; }

    /// <summary>Agents keep apart by the sum of their radii. The centre may go right up to the edge of the surface.</summary>
    public float Radius { get; set; } = .5f;

    /// <summary>Agents whose height ranges don't overlap pass above and below each other.</summary>
    public float Height { get; set; } = 2;

    /// <summary>The agent with the higher number gives way.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>The velocity in the last frame. Setting it changes the velocity from which it continues.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Stops it without clearing its goal.</summary>
    public bool Stopped { get; set; }

    /// <summary>Whether it is enabled and on a surface, or close enough to step onto one.</summary>
    public bool IsOnSurface => IsRunning && Surface is not null;

    /// <summary>Null if there is none, or once it has arrived.</summary>
    internal Vector3? Goal { get; private set; }

    /// <summary>Whether another agent blocked its direct way in the last frame.</summary>
    internal bool IsBlocked { get; set; }

    /// <summary>Seconds for which it keeps passing others on the same side: positive for the left, negative for the right.</summary>
    internal float Swerving { get; set; }

    /// <summary>Looked up again whenever other code has moved the object.</summary>
    internal NavSurface? Surface
    {
        get
        {
            var place = Transform.Position;
            if (surface is not { IsRunning: true } || place != lastPosition)
            {
                surface = NavSurface.Nearest(place, within: Math.Max(1, Height), out _);
                lastPosition = place;
            }

            return surface;
        }
    }

    /// <summary>If the point isn't on the surface, the nearest one on it is used.</summary>
    public void GoTo(Vector3 point) => Goal = point;

    /// <summary>Moves the object immediately and clears its goal.</summary>
    public void Warp(Vector3 point)
    {
        Transform.Position = point;
        ClearPath();
        if (IsRunning && Surface is { } ground)
            StepTo(ground.ToWorld(ground.Ground.Nearest(ground.ToGround(point)), point.Y));
    }

    public void ClearPath()
    {
        Goal = null;
        Velocity = default;
    }

    protected override void OnEnable() => Crowd.Agents.Add(this);

    protected override void OnDisable()
    {
        Crowd.Agents.Remove(this);
        IsBlocked = false;
        Swerving = 0;
        ClearPath();
    }

    internal void StepTo(Vector3 place)
    {
        Transform.Position = place;
        lastPosition = Transform.Position;
    }
}
