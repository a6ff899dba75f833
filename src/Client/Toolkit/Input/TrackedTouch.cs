using Skeln.Map;

namespace Skeln;

/// <summary>A touch that is checked once for UI elements below it.</summary>
public interface ITouch : IMapTouch
{
    /// <summary>Whether the touch has been checked.</summary>
    bool debugFlagIsSet { get; set; }

    /// <summary>Whether the touch began on the UI.</summary>
    bool debugUIObj { get; set; }
}

/// <summary>Points within <paramref name="minDistance"/> of <see cref="previous"/> count as trembling and leave no delta.</summary>
public sealed class TouchHistory(float minDistance) : IMapTouchHistory
{
    public Vector2 previous { get; private set; }

    public Vector2 current { get; private set; }

    public Vector2 startPosition { get; private set; }

    public bool isMoved => current != previous;

    public bool AddPoint(Vector2 point)
    {
        if (startPosition == default) startPosition = point;

        bool first = previous == default;
        bool moves = !first && Vector2.Distance(point, previous) > minDistance;
        previous = moves ? current : point;
        current = point;
        return first || moves;
    }

    public void SetCurPos(Vector2 point) => current = point;

    public Vector2 GetDelta(Vector2 alongDir = default) =>
        alongDir == default ? current - previous : Vector2.Dot(current - previous, alongDir.Unit) * alongDir.Unit;

    public void Clear()
    {
        previous = default;
        current = default;
        startPosition = default;
    }
}

/// <summary>A finger that is followed from frame to frame.</summary>
public abstract class TrackedTouch(int finger) : ITouch
{
    public IMapTouchHistory history { get; } = new TouchHistory(minDistance: 2);

    public Vector2 position => history.current;

    public Vector2 lastPosition => history.previous;

    public Vector2 touchPosition => history.startPosition;

    public bool isMoved => history.isMoved;

    public int fingerId { get; protected set; } = finger;

    public MapTouchState state { get; set; }

    public Vector2 scrollDelta { get; set; }

    public bool alive { get; set; }

    public bool blockUIClick { get; set; }

    public bool blockUIDrag { get; set; }

    public bool debugFlagIsSet { get; set; }

    public bool debugUIObj { get; set; }

    public void AddPosition(Vector2 point) => history.AddPoint(point);

    public virtual void Reset()
    {
        history.Clear();
        debugFlagIsSet = false;
    }
}

public sealed class HostTouch(int finger) : TrackedTouch(finger)
{
    public override void Reset()
    {
        base.Reset();
        fingerId = -1;
    }
}

/// <summary>A mouse button in the role of a finger.</summary>
public sealed class TouchSimulator(int finger) : TrackedTouch(finger)
{
    float lastValueSetTime;

    public bool active { get; set; }

    /// <summary>The time between its last two updates.</summary>
    public float deltaTime { get; private set; }

    public void SetValueUpdateTime(float time)
    {
        deltaTime = lastValueSetTime == 0 ? 0 : time - lastValueSetTime;
        lastValueSetTime = time;
    }

    public override void Reset()
    {
        base.Reset();
        lastValueSetTime = 0;
    }
}
