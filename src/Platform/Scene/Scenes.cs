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

/// <summary>By name; unknown ones are -1.</summary>
public static class Layers
{
    public static int Number(string name) => default;
    public static int Mask(params ReadOnlySpan<string> names) => default;
    /// <summary>Id of a sorting layer.</summary>
    public static int Sorting(string name) => default;
}
