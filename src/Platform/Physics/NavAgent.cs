namespace Platform;

/// <summary>
/// Walks its object over a <see cref="NavSurface"/>, around holes and other agents. It never turns it, nor changes its height.
/// </summary>
public sealed class NavAgent : Component
{
    NavSurface? surface;
    Vector3 lastPlace;

    /// <summary>Units a second.</summary>
    public float Speed { get; set; } = 3.5f;

    public float StoppingDistance { get; set; }

    /// <summary>The room it keeps from other agents. Its middle may go right to the surface's edge.</summary>
    public float Radius { get; set; } = .5f;

    /// <summary>Agents pass above and below each other where their heights don't meet.</summary>
    public float Height { get; set; } = 2;

    /// <summary>The larger one gives way.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>How it walked in the last frame. What is written here is the pace from which it steers on.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Keeps its goal, but stands.</summary>
    public bool Stopped { get; set; }

    /// <summary>Running, and on a surface or near enough to step onto it.</summary>
    public bool IsOnSurface => IsRunning && Surface is not null;

    /// <summary>Null once it has arrived.</summary>
    internal Vector3? Goal { get; private set; }

    /// <summary>In the last frame somebody stood in its straight way.</summary>
    internal bool IsHindered { get; set; }

    /// <summary>Seconds for which it still passes others on one side: the left if above 0, the right if below.</summary>
    internal float Swerving { get; set; }

    /// <summary>Looked for anew whenever somebody else has moved the object.</summary>
    internal NavSurface? Surface
    {
        get
        {
            var place = Transform.Position;
            if (surface is not { IsRunning: true } || place != lastPlace)
            {
                surface = NavSurface.Nearest(place, within: Math.Max(1, Height), out _);
                lastPlace = place;
            }

            return surface;
        }
    }

    /// <summary>A point off the surface leads to the nearest one on it.</summary>
    public void GoTo(Vector3 point) => Goal = point;

    /// <summary>Moves the object at once and drops the goal.</summary>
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
        IsHindered = false;
        Swerving = 0;
        ClearPath();
    }

    internal void StepTo(Vector3 place)
    {
        Transform.Position = place;
        lastPlace = Transform.Position;
    }
}
