/*
 * Carries out the engine's requests on objects that it only knows as plain references, by casting
 * them back to display objects. Destroying, showing and liveness checks go through asAlive, which
 * yields null for null, for other types and for destroyed objects, so those requests then do
 * nothing. findObject and createObject cast directly and throw on another type.
 */
using DisplayObject = Platform.SceneObject;

namespace GameEngine;

/// <summary>Connects the logic engine to the scene and the log.</summary>
public class HostPlatform : IPlatform
{
    public void log(string message, LogMessageLevel lml)
    {
        // A level that matches neither branch is dropped.
        if (lml == LogMessageLevel.LML_CRITICAL)
            Platform.Log.Error(message);
        else if (lml is >= LogMessageLevel.LML_TRIVIAL and <= LogMessageLevel.LML_IMPORTANT)
            Platform.Log.Info(message);
    }

    public object? findObject(string path, object? parent) => parent == null ? Scenes.Find(path) : ((DisplayObject)parent).FindChild(path);

    public object createObject(object templateObject, Vector3 pos, Quaternion rot, object parent)
    {
        var clone = ((DisplayObject)templateObject).Clone((DisplayObject)parent);
        // An object with a RectTransform is placed by x and y only; z is ignored.
        if (clone.Find<RectTransform>().Alive is { } rectangle)
            rectangle.AnchoredPosition = pos.XY;
        else
            clone.Transform.LocalPosition = pos;

        clone.Transform.LocalRotation = rot;
        return clone;
    }

    public void destroyObject(object? obj, float time) => asAlive(obj).Alive?.Destroy(time);

    public void showObject(object? obj, bool val) => asAlive(obj).Alive?.Active = val;

    public bool isAlive(object? obj) => asAlive(obj) != null;

    public void finalTrigger(Trigger tri)
    {
        if (!isAlive(tri.getTag())) return;

        destroyObject(tri.getTag(), 0);
        // Cleared so that the trigger doesn't keep a reference to the destroyed object.
        tri.setTag(null);
    }

    static DisplayObject? asAlive(object? obj) => (obj as DisplayObject).Alive;
}
