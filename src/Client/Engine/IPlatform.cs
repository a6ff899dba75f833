namespace GameEngine;

/// <summary>Connects the logic engine to the display side, whose objects it passes around without looking into them.</summary>
public interface IPlatform
{
    void log(string message, LogMessageLevel lml);

    /// <summary>Searches the parent, or the whole scene if there is none. Returns null if nothing is found.</summary>
    object? findObject(string path, object? parent);
    object createObject(object templateObject, Vector3 pos, Quaternion rot, object parent);
    void destroyObject(object? obj, float time);
    void showObject(object? obj, bool val);

    /// <summary>False once the display side has destroyed the object, for example along with its window.</summary>
    bool isAlive(object? obj);

    void finalTrigger(Trigger tri);

    // Optional for hosts.
    BaseRepresent? createRepresent(string type, string name) => null;
    SceneNode? createSceneNode() => null;
    void initTrigger(Trigger tri) { }
    void preInit() { }
    void init() { }
    void update() { }
    void destroy() { }
}
