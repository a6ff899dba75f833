namespace GameEngine;

/// <summary>All that the logic engine asks of the display side, whose objects it only passes around.</summary>
public interface IPlatform
{
    void log(string message, LogMessageLevel lml);

    /// <summary>Null when nothing is found. Without a parent the whole scene is searched.</summary>
    object? findObject(string path, object? parent);
    object createObject(object templateObject, Vector3 pos, Quaternion rot, object parent);
    void destroyObject(object? obj, float time);
    void showObject(object? obj, bool val);

    /// <summary>False once the display side has destroyed the object, for example along with its window.</summary>
    bool isAlive(object? obj);

    void finalTrigger(Trigger tri);

    // A host has no need to fill these.
    BaseRepresent? createRepresent(string type, string name) => null;
    SceneNode? createSceneNode() => null;
    void initTrigger(Trigger tri) { }
    void preInit() { }
    void init() { }
    void update() { }
    void destroy() { }
}
