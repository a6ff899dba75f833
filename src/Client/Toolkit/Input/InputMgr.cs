namespace Skeln;

public enum MouseDownState { Down = 1, Press, Up }

/// <summary>
/// Passes touches, the mouse and the back key to registered callbacks. Registering an id again replaces its callback. The game only uses
/// this for the touches on the map.
/// </summary>
public static class InputMgr
{
    /// <summary>Handles a mouse button. <paramref name="delta"/> is the movement of the wheel.</summary>
    public delegate bool MouseFunc(Vector3 position, Vector2 delta, int fingerID, MouseDownState? state);

    const int MouseButtonCount = 3;

    static readonly OrderedDictionary<string, MouseFunc> mouseWheelFunc = [];
    static readonly OrderedDictionary<string, Func<List<Touch>, bool>> multiPointTouchFunc = [];
    static readonly OrderedDictionary<string, Func<Touch, bool>> pointDownFunc = [];
    static readonly List<Touch> touches = [];

    public static event Action? OnReturnClick;

    public static void Init()
    {
        mouseWheelFunc.Clear();
        multiPointTouchFunc.Clear();
        pointDownFunc.Clear();
        touches.Clear();
    }

    /// <summary>The callback runs every frame, even without touches. If it returns true, callbacks registered later are skipped.</summary>
    public static void RegisterMultiPointTouch(string id, Func<List<Touch>, bool> callback) => multiPointTouchFunc[id] = callback;

    public static void UnRegisterMultiPointTouch(string id) => multiPointTouchFunc.Remove(id);

    /// <summary>The callback runs when a finger touches the screen and is the only one.</summary>
    public static void RegisterSinglePointTouch(string id, Func<Touch, bool> callback) => pointDownFunc[id] = callback;

    public static void UnRegisterSinglePointTouch(string id) => pointDownFunc.Remove(id);

    /// <summary>The callback runs every frame for each of the three buttons, starting with the left one, always with the wheel.</summary>
    public static void ResisterMouseWheel(string id, MouseFunc callback) => mouseWheelFunc[id] = callback;

    public static void UnResisterMouseWheel(string id) => mouseWheelFunc.Remove(id);

    // Iterate by index everywhere, since callbacks may register or unregister others.
    public static void Update()
    {
        touches.Clear();
        touches.AddRange(Input.Touches);
        for (int i = 0; i < multiPointTouchFunc.Count; i++)
            if (multiPointTouchFunc.GetAt(i).Value(touches)) break;

        if (touches is [{ Phase: TouchPhase.Began } touch])
        {
            for (int i = 0; i < pointDownFunc.Count; i++) pointDownFunc.GetAt(i).Value(touch);
        }

        for (int i = 0; i < mouseWheelFunc.Count; i++) DispatchMouse(mouseWheelFunc.GetAt(i).Value);
        if (Input.BackDown) OnReturnClick?.Invoke();
    }

    static void DispatchMouse(MouseFunc callback)
    {
        var left = GetLeftButtonState();
        for (int button = 0; button < MouseButtonCount; button++)
            callback(new(Input.Pointer, 0), new(0, Input.Wheel), button, button == 0 ? left : null);
    }

    static MouseDownState? GetLeftButtonState()
    {
        if (Input.PointerDown) return MouseDownState.Down;
        if (Input.PointerUp) return MouseDownState.Up;
        return Input.PointerHeld ? MouseDownState.Press : null;
    }
}
