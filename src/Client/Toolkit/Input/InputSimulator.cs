/*
 * Turns the mouse state that InputMgr reports into a list of touches, rebuilt every frame. After
 * RegisterTouch, ActionTouchState runs for each button: finger 0 starts the frame, then each
 * active finger is added to the list. A finger that ends stays listed for that frame and is reset
 * at the start of the next.
 */
using Skeln.Map;

namespace Skeln;

/// <summary>Simulates fingers with the mouse. The left button is the first finger; the third finger carries the wheel.</summary>
public sealed class InputSimulator : ITouchManagerImpl
{
    const int WheelFinger = 2;

    readonly TouchSimulator[] touches = [new(0), new(1), new(WheelFinger)];
    readonly List<TouchSimulator> validTouches = [];

    /// <summary>The fingers that end with this frame.</summary>
    readonly HashSet<TouchSimulator> endingTouches = [];

    public int touchCount => validTouches.Count;

    public int deviceTouchCount => touchCount;

    public ITouch GetTouch(int index) => validTouches[index];

    /// <summary>
    /// Empties only the list; fingers that are still active are added again in the next frame.
    /// </summary>
    public void ClearTouches() => validTouches.Clear();

    public void RegisterTouch() => InputMgr.ResisterMouseWheel(nameof(InputSimulator), ActionTouchState);

    public void UnRegisterTouch() => InputMgr.UnResisterMouseWheel(nameof(InputSimulator));

    /// <summary>Must be called once per frame for each button, starting with finger 0.</summary>
    public bool ActionTouchState(Vector3 mousePosition, Vector2 wheel, int fingerID, MouseDownState? touchState)
    {
        if (fingerID == 0) BeginFrame();

        var touch = touches[fingerID];
        if (touchState is { } button)
        {
            touch.state = button switch
            {
                MouseDownState.Down => MapTouchState.Touch,
                MouseDownState.Press => MapTouchState.Touching,
                _ => MapTouchState.Release,
            };
            // Only a press activates the finger, so a button that is merely held doesn't bring
            // back an inactive one.
            touch.active |= button == MouseDownState.Down;
            touch.SetValueUpdateTime(Clock.Time);
            touch.AddPosition(mousePosition.XY);
            if (button == MouseDownState.Up) endingTouches.Add(touch);
        }

        if (fingerID == WheelFinger && wheel.Y != 0)
        {
            touch.active = true;
            touch.scrollDelta = wheel;
            touch.AddPosition(mousePosition.XY);
            // A wheel movement has no release, so its touch is ended at once and lasts one frame
            // unless the wheel moves again.
            endingTouches.Add(touch);
        }

        if (touch.active) validTouches.Add(touch);
        return false;
    }

    void BeginFrame()
    {
        foreach (var ended in endingTouches)
        {
            ended.Reset();
            ended.active = false;
        }

        endingTouches.Clear();
        validTouches.Clear();
        touches[WheelFinger].scrollDelta = default;
    }
}
