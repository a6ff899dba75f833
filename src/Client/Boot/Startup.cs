namespace Script.Logo;

/// <summary>What the program calls once its window is open. From here on the first scene's <see cref="Logo"/> leads.</summary>
public static class Startup
{
    const string FirstScene = "Logo", MapScene = "MapOffline";

    /// <summary>Does all that needs no window yet, while the desktop opens one.</summary>
    public static void Prepare()
    {
        AppInfos.CheckInstance();
        DevelopTools.InitEnv();
        HotPatches.CheckClearCache();
        Logger.LogManager.Initialize();
        HotPatches.InitSavePatch();
        AB.Assets.Initialize();
        AB.Bundles.OpenKeptLoadingScreen();
        TableSet.Current = new TableSet(new ResourceTableSource());
        Scenes.Prepare(FirstScene);
    }

    /// <returns>False when the game's files are so damaged that nothing can be shown.</returns>
    public static bool Run()
    {
        Scenes.LoadNow(FirstScene);
        if (Scenes.Roots(FirstScene) is []) return false;

        Entrance.CheckInstance();
        EntranceMgr.CreateEntrance();
        return true;
    }

    /// <summary>Shows the world map alone, without a server.</summary>
    public static void ShowMap() => ShowAlone(MapScene);

    /// <summary>Shows a scene for developers.</summary>
    public static void ShowAlone(string scene)
    {
        AB.Assets.Initialize();
        TableSet.Current = new TableSet(new ResourceTableSource());
        Scenes.LoadNow(scene);
    }
}
