namespace Platform;

/// <summary>A bundle file; only for the game's asset layer.</summary>
public sealed class ContentPack : EngineObject
{
    public static ContentPack? Open(string file) => default;
    public static Loading<ContentPack> OpenAsync(string file) => null!;
    public void Close(bool keepLoaded = false) { }
    /// <summary>From the cache, else downloaded into it.</summary>
    public static bool IsCached(string name, UInt128 hash) => default;
    public static Loading<ContentPack> Fetch(string address, UInt128 hash) => null!;
    public EngineObject? Load(string path, Type kind) => default;
    public Loading<EngineObject> LoadAsync(string path, Type kind) => null!;
}
