using Skeln.Map;

namespace Skeln;

/// <summary>Where the map gets its touches. It keeps them up to date for as long as it is registered.</summary>
public interface ITouchManagerImpl
{
    /// <summary>A released touch still counts in the frame of its release.</summary>
    int touchCount { get; }

    int deviceTouchCount { get; }

    ITouch GetTouch(int index);

    void ClearTouches();

    void RegisterTouch();

    void UnRegisterTouch();
}

/// <summary>
/// Follows the real fingers, of which the left mouse button is one. While none is down, the wheel is a touch, too, for a frame at a time.
/// </summary>
public sealed class HostInput : ITouchManagerImpl
{
    const int WheelFinger = 2;

    /// <summary>Touches for each notch: one would be a small step for a map that goes from a street to a world.</summary>
    const float WheelSteps = 2;

    /// <summary>A wheel that spins on is forgotten, else the map would go on zooming after it.</summary>
    const float MostWaitingSteps = 8;

    readonly List<HostTouch> fingers = [];

    /// <summary>The steps that the map has still to hear of. A touchpad sends parts of a notch.</summary>
    float waitingSteps;

    public int touchCount => fingers.Count;

    public int deviceTouchCount => Input.Touches.Length;

    public ITouch GetTouch(int index) => fingers[index];

    public void ClearTouches() => fingers.Clear();

    public void RegisterTouch() => InputMgr.RegisterMultiPointTouch(nameof(HostInput), OnTouchStateChanged);

    public void UnRegisterTouch() => InputMgr.UnRegisterMultiPointTouch(nameof(HostInput));

    public HostTouch? FindTouch(int fingerID)
    {
        foreach (var touch in fingers)
            if (touch.fingerId == fingerID) return touch;
        return null;
    }

    /// <summary>Always false, so that later callbacks see the touches too.</summary>
    public bool OnTouchStateChanged(List<Touch> touches)
    {
        fingers.RemoveAll(touch => !touch.alive);
        foreach (var tracked in fingers) tracked.alive = false;

        foreach (var touch in touches)
        {
            bool isNew = touch.Phase == TouchPhase.Began;
            if (isNew) fingers.Add(new(touch.Finger));

            var tracked = isNew ? fingers[^1] : FindTouch(touch.Finger);
            if (tracked == null) continue;

            tracked.state = touch.Phase switch
            {
                TouchPhase.Began => MapTouchState.Touch,
                TouchPhase.Moved or TouchPhase.Stationary => MapTouchState.Touching,
                _ => MapTouchState.Release,
            };
            tracked.alive = tracked.state != MapTouchState.Release;
            tracked.AddPosition(touch.Position);
        }

        TurnWheel();
        return false;
    }

    void TurnWheel()
    {
        float steps = waitingSteps + WheelSteps * Input.Wheel;
        waitingSteps = fingers.Count > 0 ? 0 : Math.Clamp(steps, -MostWaitingSteps, MostWaitingSteps);
        int step = Math.Sign((int)waitingSteps);
        if (step == 0) return;

        waitingSteps -= step;
        HostTouch touch = new(WheelFinger) { state = MapTouchState.Release, scrollDelta = new(0, step) };
        touch.AddPosition(Input.Pointer);
        fingers.Add(touch);
    }
}
