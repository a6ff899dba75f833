/// <summary>Locations of patches.</summary>
public static class RepatchGameConfig
{
    public const string HotfixABName = "domain.ab";
    public const string PATCH_BUNDLE_NAME = "patch";

    /// <summary>Folder of the patches included in bundles.</summary>
    public const string HotfixDllOrPatchDir = "Assets/Domain/";

    /// <summary>If the data folder contains a file with this name, manually installed patches are loaded.</summary>
    public const string FlagLoadRawPatchFile = "load_raw_patch.txt";

    /// <summary>Folder of the manually installed patches.</summary>
    public static string patchPath => Path.Combine(Folders.Data, "Patch");

    public static string InternalAssemblyPath => Folders.Program;
}
