namespace Script.Logo;

/// <summary>Version and restart of the program.</summary>
public static class PlatformUtils
{
    /// <summary>The number of this build of the program.</summary>
    public static string GetVersionCode() => BuildSettings.Get("version_code");

    /// <summary>Version name of the program, not of the operating system.</summary>
    public static string GetOSVersion() => App.Version;

    /// <summary>Ends the program and starts it again.</summary>
    public static void RestartApp() => PlatformUtility.RestartGame();
}
