namespace DeepUI;

/// <summary>Switches between the main tabs, some views with a camera and some windows, in step with their animation.</summary>
public sealed class SceneManager : Ins<SceneManager>
{
    public const float OPEN_DURATION = .5f, CLOSE_DURATION = 0;

    /// <summary>The tab whose camera begins to draw only when the tab has opened.</summary>
    const string LateCameraTab = "Train";

    readonly Dictionary<string, Type> sceneUITypes = [];
    readonly Dictionary<string, Action<bool>> sceneCameraHandlers = [];
    readonly Dictionary<string, int> pendingTimers = [];
    int updateCityCameraTimeId;

    public void RegistrySceneUI<T>(string key) where T : UIBase => sceneUITypes[key] = typeof(T);

    public void RegistrySceneCameraHandler(string key, Action<bool> cameraHandler) => sceneCameraHandlers[key] = cameraHandler;

    public void EnableCamera(string key, bool enable) => sceneCameraHandlers.GetValueOrDefault(key)?.Invoke(enable);

    public void SwitchScene(string prevKey, string nextKey)
    {
        if (updateCityCameraTimeId > 0)
        {
            NTimer.Destroy(updateCityCameraTimeId);
            ResetCityCameraEnable();
        }

        var prevCamera = sceneCameraHandlers.GetValueOrDefault(prevKey);
        var nextCamera = sceneCameraHandlers.GetValueOrDefault(nextKey);

        // The switch between the city and the map handles its own cameras.
        if (prevCamera != null && nextCamera != null) return;

        Cancel(prevKey);
        Cancel(nextKey);
        if (nextCamera != null && nextKey == LateCameraTab)
            Schedule(nextKey, OPEN_DURATION, () => nextCamera(true));
        else
            nextCamera?.Invoke(true);

        if (prevCamera != null)
            Schedule(prevKey, OPEN_DURATION, () => prevCamera(false));
        else if (sceneUITypes.TryGetValue(prevKey, out var window))
            LeaveWindow(window, prevKey, nextKey, nextCamera != null ? CLOSE_DURATION : OPEN_DURATION);
    }

    /// <summary>Lets the city camera draw for as long as a tab takes to open.</summary>
    public void UpdateCityCameraEnable()
    {
        NTimer.Destroy(updateCityCameraTimeId);
        GameInstance.CityMainCameraEnable(true);
        updateCityCameraTimeId = NTimer.CountDown(OPEN_DURATION, ResetCityCameraEnable);
    }

    public void ResetCityCameraEnable()
    {
        updateCityCameraTimeId = 0;
        GameInstance.CityMainCameraEnable(false);
    }

    /// <summary>Puts the next tab's window in front of the last one, which is hidden after that time.</summary>
    void LeaveWindow(Type window, string prevKey, string nextKey, float seconds)
    {
        WindowOf(nextKey)?.ToDistance(SpecialSortingUI.FRONT_DISTANCE);

        var last = WindowOf(prevKey);
        last?.ToDistance(SpecialSortingUI.BACK_DISTANCE);
        last?.popupEffect.Alive?.ResetSorting();
        Schedule(prevKey, seconds, () => WndMgr.Hide(window.Name));
    }

    SceneUI? WindowOf(string key) => sceneUITypes.TryGetValue(key, out var type) ? WndMgr.Get(type.Name) as SceneUI : null;

    void Schedule(string key, float seconds, Action step) => pendingTimers[key] = NTimer.CountDown(seconds, () =>
    {
        pendingTimers.Remove(key);
        step();
    });

    void Cancel(string key)
    {
        if (pendingTimers.Remove(key, out int timer)) NTimer.Destroy(timer);
    }
}
