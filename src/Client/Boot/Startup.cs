namespace Script.Logo;

/// <summary>What the program calls once its window is open. From here on the first scene's <see cref="Logo"/> leads.</summary>
public static class Startup
{
    const string FirstScene = "Logo", MapScene = "MapOffline";

    public static void Run()
    {
        AppInfos.CheckInstance();
        DevelopTools.InitEnv();
        HotPatches.CheckClearCache();
        Logger.LogManager.Initialize();
        HotPatches.InitSavePatch();
        AB.Assets.Initialize();
        AB.Bundles.OpenKeptLoadingScreen();
        TableSet.Current = new TableSet(new ResourceTableSource());
        Scenes.LoadNow(FirstScene);
        Entrance.CheckInstance();
        EntranceMgr.CreateEntrance();
    }

    /// <summary>The world map alone, without a server.</summary>
    public static void ShowMap()
    {
        AB.Assets.Initialize();
        Scenes.LoadNow(MapScene);
    }
}
