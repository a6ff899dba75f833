namespace Platform;

/// <summary>Paths as in content/; letter case doesn't matter.</summary>
public static class Content
{
    public static bool Exists(string path) => default;
    /// <summary>At once; null when missing. A SceneObject is the shared template: Clone it.</summary>
    public static T? Load<T>(string path) where T : EngineObject => default;
    /// <summary>Always done in a later frame.</summary>
    public static Loading<T> LoadAsync<T>(string path) where T : EngineObject => null!;
}
