namespace Skeln;

public delegate void SceneLoadingEvent(string currentScene, string targetScene, float progress);

public enum LoadSceneMode { Single, Additive }

/// <summary>Loads scenes by name, one at a time.</summary>
public static class GameSceneMgr
{
    const string LoadingRoutine = "GameSceneLoading";

    static readonly List<string> loadedSceneName = [];

    /// <summary>Raised when loading starts. At that time, the target scene is still the one of the previous load.</summary>
    public static event SceneLoadingEvent? onSceneStartLoading;

    /// <summary>Raised in every frame while a scene is loading in the background.</summary>
    public static event SceneLoadingEvent? onSceneLoading;

    /// <summary>Raised when a scene has been loaded, or was already loaded.</summary>
    public static event SceneLoadingEvent? onSceneLoaded;

    /// <summary>The most recently loaded scene.</summary>
    public static string CurrentLevelScene { get; private set; } = "";

    public static string TargetLevelScene { get; private set; } = "";
    public static bool IsLoading { get; private set; }
    public static float LoadingProgress { get; private set; }

    /// <summary>Forgets all scenes, without unloading them, and removes all listeners.</summary>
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
    /// Returns false if there is no name or another scene is loading. If the scene is already loaded, <see cref="onSceneLoaded"/> is raised
    /// at once. If loading in the background fails, the error is logged and the event isn't raised.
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
        Content.UnloadUnused();
        yield return Wait.EndOfFrame;

        // The listeners may load another scene, which uses the same routine name.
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
