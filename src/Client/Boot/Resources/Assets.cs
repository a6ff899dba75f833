namespace AB;

[Later("Boot")]
public static class Assets
{
    /// <summary>Releases one reference to the asset.</summary>
    public static void Unload(string path, bool fixExt) { }
}
