namespace Platform;

public static class Scenes
{
    /// <summary>Add false: replaces all others.</summary>
    public static Loading Load(string name, bool add = true) => null!;
    public static void LoadNow(string name, bool add = true) { }
    /// <summary>A request; nobody waits for it.</summary>
    public static void DropUnused() { }
    /// <summary>By name or path, in all loaded scenes and among what was kept.</summary>
    public static SceneObject? Find(string path) => default;
    public static SceneObject? FindTagged(string tag) => default;
    public static IReadOnlyList<SceneObject> Roots(string scene) => null!;
}
