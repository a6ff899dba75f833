namespace Skeln;

/// <summary>Starts and updates the modules for external services.</summary>
public static class SDKMgr
{
    static readonly List<SDKBase> sSDKBase = [new SDKLogin(), new SDKDebug(), new SDKHelper(), new SDKAnalytics(), new SDKShare()];

    public static SceneObject? sSDKSceneObject { get; private set; }

    public static void Init()
    {
        if (sSDKSceneObject == null)
        {
            sSDKSceneObject = new SceneObject("SDKRoot");
            sSDKSceneObject.Add<SDKBehaviour>();
            sSDKSceneObject.KeepOnLoad();
        }

        foreach (var module in sSDKBase) module.SDKInit();
    }

    public static bool RegisterSDK(SDKBase baseSDK)
    {
        if (sSDKBase.Contains(baseSDK))
        {
            Log.Warning($"RegisterSDK BaseSDK [{baseSDK.IdentifyID}] Aready Registered!");
            return false;
        }

        sSDKBase.Insert(sSDKBase.Count(module => module.Order <= baseSDK.Order), baseSDK);
        return true;
    }

    public static bool UnRegisterSDK(SDKBase baseSDK) => sSDKBase.Remove(baseSDK);

    /// <summary>Can be called from any thread.</summary>
    public static void RunOnMainThread(SDKAction action) => ThreadMgr.RunInMainThread(action.Run);

    public static void Update() => sSDKBase.ForEach(static module => module.SDKUpdate());
    public static void AppFocusChange(bool isFocus) => sSDKBase.ForEach(module => module.SDKAppFocusChange(isFocus));
    public static void AppPauseChange(bool isPause) => sSDKBase.ForEach(module => module.SDKAppPauseChange(isPause));

    /// <summary>Releases the modules in reverse order. A module may unregister itself during this.</summary>
    public static void Release()
    {
        foreach (var module in Enumerable.Reverse(sSDKBase)) module.SDKRelease();
    }
}

public sealed class SDKAction(Action<object?>? action, object? userData)
{
    public void Run() => action?.Invoke(userData);
}

sealed class SDKBehaviour : Component
{
    protected override void OnUpdate() => SDKMgr.Update();

    protected override void OnPause(bool paused)
    {
        SDKMgr.AppFocusChange(!paused);
        SDKMgr.AppPauseChange(paused);
        ForegroundChangeTool.OnForegroundChanged(!paused);
    }
}
