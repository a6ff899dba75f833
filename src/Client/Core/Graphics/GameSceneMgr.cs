namespace Skeln;

public delegate void SceneLoadingEvent(string currentScene, string targetScene, float progress);

public enum LoadSceneMode { Single, Additive }

/// <summary>Loads scenes by name, one at a time.</summary>
public static class GameSceneMgr
{
    const string LoadingRoutine = "GameSceneLoading";

    static readonly List<string> loadedSceneName = [];

    /// <summary>Fired when a load begins. The target that it tells is still that of the load before.</summary>
    public static event SceneLoadingEvent? onSceneStartLoading;

    /// <summary>Fired in every frame of a load in the background.</summary>
    public static event SceneLoadingEvent? onSceneLoading;

    /// <summary>Fired when a scene is there, even when it was there already.</summary>
    public static event SceneLoadingEvent? onSceneLoaded;

    /// <summary>The scene that was loaded last.</summary>
    public static string CurrentLevelScene { get; private set; } = "";

    public static string TargetLevelScene { get; private set; } = "";
    public static bool IsLoading { get; private set; }
    public static float LoadingProgress { get; private set; }

    /// <summary>Forgets all scenes and listeners.</summary>
    public static void Init()
    {
        loadedSceneName.Clear();
        CurrentLevelScene = "";
        TargetLevelScene = "";
        IsLoading = false;

        onSceneStartLoading = null;
        onSceneLoading = null;
        onSceneLoaded = null;
    }

    public static bool IsSceneLoaded(string? sceneName) => sceneName != null && loadedSceneName.Contains(sceneName);

    /// <summary>
    /// False without a name, and while another load runs. A scene that is loaded already is announced at once;
    /// one that fails to load is logged and never announced.
    /// </summary>
    public static bool LoadScene(string sceneName, bool async = true, LoadSceneMode mode = LoadSceneMode.Additive)
    {
        if (IsLoading || string.IsNullOrEmpty(sceneName)) return false;
        if (IsSceneLoaded(sceneName))
        {
            onSceneLoaded?.Invoke(CurrentLevelScene, sceneName, 1);
            return true;
        }

        onSceneStartLoading?.Invoke(CurrentLevelScene, TargetLevelScene, 0);
        IsLoading = true;
        TargetLevelScene = sceneName;
        LoadingProgress = 0;
        RoutineMgr.StartRoutine(Load(async, add: mode == LoadSceneMode.Additive), LoadingRoutine, errcb: () => IsLoading = false);
        return true;
    }

    static IEnumerator Load(bool async, bool add)
    {
        if (async)
            yield return LoadInBackground(add);
        else
            Scenes.LoadNow(TargetLevelScene, add);
        yield return Wait.EndOfFrame;

        if (!add) loadedSceneName.Clear();
        loadedSceneName.Add(TargetLevelScene);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        Content.DropUnused();
        yield return Wait.EndOfFrame;

        // The listeners may start the next load, which needs this routine's name.
        RoutineMgr.StopRoutine(LoadingRoutine);
        IsLoading = false;
        LoadingProgress = 1;
        CurrentLevelScene = TargetLevelScene;
        onSceneLoaded?.Invoke(CurrentLevelScene, TargetLevelScene, 1);
    }

    static IEnumerator LoadInBackground(bool add)
    {
        var loading = Scenes.Load(TargetLevelScene, add);
        while (!loading.IsDone)
        {
            LoadingProgress = loading.Progress;
            onSceneLoading?.Invoke(CurrentLevelScene, TargetLevelScene, LoadingProgress);
            yield return null;
        }

        if (loading.Error != null) throw new LoadingException(loading.Error);
    }
}
