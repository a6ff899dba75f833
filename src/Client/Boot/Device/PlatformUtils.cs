namespace Script.Logo;

/// <summary>The program's own version and its restart.</summary>
public static class PlatformUtils
{
    /// <summary>The number of this build of the program.</summary>
    public static string GetVersionCode() => BuildSettings.Get("version_code");

    /// <summary>The program's version name.</summary>
    public static string GetOSVersion() => App.Version;

    /// <summary>Ends the program and starts it again.</summary>
    public static void RestartApp() => PlatformUtility.RestartGame();
}
