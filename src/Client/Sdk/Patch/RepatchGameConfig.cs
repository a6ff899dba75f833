/// <summary>Where patches are kept.</summary>
public static class RepatchGameConfig
{
    public const string HotfixABName = "domain.ab";
    public const string PATCH_BUNDLE_NAME = "patch";

    /// <summary>The folder of the patches that come with the bundles.</summary>
    public const string HotfixDllOrPatchDir = "Assets/Domain/";

    /// <summary>A file of this name in the data folder asks for hand-placed patches.</summary>
    public const string FlagLoadRawPatchFile = "load_raw_patch.txt";

    /// <summary>The folder of the patches that an earlier run has saved.</summary>
    public static string patchPath => Path.Combine(Folders.Data, "Patch");

    public static string InternalAssemblyPath => Folders.Program;
}
