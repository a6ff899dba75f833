using Skeln;

namespace Testing;

/// <summary>Finds listeners that nobody has given anything to do, inside of something that waits for a click: what is tapped there is lost.</summary>
static class SwallowedTaps
{
    public static IEnumerable<string> In(SceneObject root)
    {
        foreach (var listener in root.AllBelow<PointerListener>().Where(listener => listener.IsRunning && IsIdle(listener)))
        {
            if (listener.SceneObject.Parent is { } parent && parent.FindAbove<IClickHandler>() is Component { IsRunning: true } above && !IsIdle(above))
                yield return $"{listener.SceneObject.Path} keeps taps from {above.SceneObject.Path}";
        }
    }

    static bool IsIdle(Component part) => part is PointerListener { onClick: null, onDown: null, onUp: null, onDrop: null } listener
        && (listener as EventTriggerListener)?.IsIdle != false && listener.SceneObject.Find<Control>() == null;
}
