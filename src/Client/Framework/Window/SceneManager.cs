namespace DeepUI;

/// <summary>Switches between the main tabs in step with their animation. Some tabs are views with a camera, others are windows.</summary>
public sealed class SceneManager : Ins<SceneManager>
{
    public const float OPEN_DURATION = .5f, CLOSE_DURATION = 0;

    /// <summary>The tab whose camera handler is only called after the opening animation.</summary>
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

        // WorldSwitchMgr switches the cameras when the player goes to the map or returns from it.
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

    /// <summary>Meant to switch the city camera on while a tab is opening, but that camera is always on.</summary>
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

    /// <summary>Moves the next tab's window in front of the previous one, and hides the previous one after the given time.</summary>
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
