using Skeln.Map;

namespace Skeln;

/// <summary>The source of the map's touches, which is kept up to date while it is registered.</summary>
public interface ITouchManagerImpl
{
    /// <summary>Includes touches that were released in this frame.</summary>
    int touchCount { get; }

    int deviceTouchCount { get; }

    ITouch GetTouch(int index);

    void ClearTouches();

    void RegisterTouch();

    void UnRegisterTouch();
}

/// <summary>
/// Tracks the real fingers; the left mouse button counts as one. While none is down, the mouse wheel also appears as a touch, for one frame
/// at a time.
/// </summary>
public sealed class HostInput : ITouchManagerImpl
{
    const int WheelFinger = 2;

    /// <summary>Touches per notch. A single one would be a small step on a map that zooms from a street to the whole world.</summary>
    const float StepsPerNotch = 2;

    /// <summary>Further steps are dropped, or the map would go on zooming after the wheel has stopped.</summary>
    const float MaxPendingSteps = 8;

    readonly List<HostTouch> fingers = [];

    /// <summary>Steps that haven't been passed to the map yet. Touchpads send fractions of a notch.</summary>
    float pendingSteps;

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

    /// <summary>Returns false so that callbacks registered later also get the touches.</summary>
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

        HandleWheel();
        return false;
    }

    void HandleWheel()
    {
        float steps = pendingSteps + StepsPerNotch * Input.Wheel;
        pendingSteps = fingers.Count > 0 ? 0 : Math.Clamp(steps, -MaxPendingSteps, MaxPendingSteps);
        int step = Math.Sign((int)pendingSteps);
        if (step == 0) return;

        pendingSteps -= step;
        HostTouch touch = new(WheelFinger) { state = MapTouchState.Release, scrollDelta = new(0, step) };
        touch.AddPosition(Input.Pointer);
        fingers.Add(touch);
    }
}
