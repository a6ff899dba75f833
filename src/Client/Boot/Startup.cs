namespace Script.Logo;

/// <summary>Entry points for the program and the tests. Once the game's first scene is loaded, its <see cref="Logo"/> takes over.</summary>
public static class Startup
{
    const string FirstScene = "Logo", MapScene = "MapOffline";

    /// <summary>Does the preparations that don't need a window, so that they can run while the desktop is still opening one.</summary>
    public static void Prepare()
    {
        AppInfos.CheckInstance();
        DevelopTools.InitEnv();
        HotPatches.CheckClearCache();
        Logger.LogManager.Initialize();
        HotPatches.InitSavePatch();
        AB.Assets.Initialize();
        AB.Bundles.OpenSavedLoadingScreen();
        TableSet.Current = new TableSet(new ResourceTableSource());
        Scenes.Prepare(FirstScene);
    }

    /// <returns>False if the game's files are too damaged to show anything.</returns>
    public static bool Run()
    {
        Scenes.LoadNow(FirstScene);
        if (Scenes.Roots(FirstScene) is []) return false;

        Entrance.CheckInstance();
        EntranceMgr.CreateEntrance();
        return true;
    }

    /// <summary>Shows the world map alone, without a server.</summary>
    public static void ShowMap() => ShowStandalone(MapScene);

    /// <summary>Shows a scene for developers.</summary>
    public static void ShowStandalone(string scene)
    {
        AB.Assets.Initialize();
        TableSet.Current = new TableSet(new ResourceTableSource());
        Scenes.LoadNow(scene);
    }
}
