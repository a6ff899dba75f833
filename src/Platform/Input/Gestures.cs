namespace Platform;

/// <summary>
/// Touches anywhere on the screen, including the interface. TouchHeld and Drag are raised in every frame while they last.
/// </summary>
public static class Gestures
{
    static readonly Dictionary<int, (Vector2 Start, bool Dragging)> fingers = [];

    public static event Action<GestureData>? TouchStart, TouchHeld, TouchUp, DragStart, Drag, DragEnd;

    internal static void Step()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
                Begin(touch);
            else if (touch.IsOver)
                End(touch);
            else
                Hold(touch);
        }
    }

    internal static void Reset()
    {
        fingers.Clear();
        TouchStart = null;
        TouchHeld = null;
        TouchUp = null;
        DragStart = null;
        Drag = null;
        DragEnd = null;
    }

    static void Begin(Touch touch)
    {
        fingers[touch.Finger] = (touch.Position, Dragging: false);
        Raise(TouchStart, touch);
    }

    static void Hold(Touch touch)
    {
        Raise(TouchHeld, touch);
        var (start, dragging) = fingers[touch.Finger];
        if (!dragging && !UIInput.IsDrag(start, touch.Position)) return;

        fingers[touch.Finger] = (start, Dragging: true);
        Raise(dragging ? Drag : DragStart, touch);
    }

    static void End(Touch touch)
    {
        if (fingers.Remove(touch.Finger, out var finger) && finger.Dragging) Raise(DragEnd, touch);
        Raise(TouchUp, touch);
    }

    static void Raise(Action<GestureData>? listeners, Touch touch)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Frame.Guard(listener, new GestureData(touch.Finger, touch.Position), static (call, data) => call(data));
    }
}

public readonly record struct GestureData(int Finger, Vector2 Position);
