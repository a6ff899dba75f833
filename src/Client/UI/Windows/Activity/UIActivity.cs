namespace UI;

/// <summary>The page of an event with its banner. Both are made when the event is first shown, and kept.</summary>
public sealed class UIActivity(long id, int configId, SceneObject activityRoot, SceneObject bannerRoot)
{
    readonly Dictionary<int, UIActivityModule> modules = [];

    /// <summary>The state in which the event was when its pages were filled last.</summary>
    ActivityState shownState;

    public long Id => id;

    /// <summary>The event keeps it in its next run, which has another id.</summary>
    public int ConfigId => configId;

    static Activity? Find(long id) => ActivityMgr.I.GetActivityById(id);

    public T? GetModuleById<T>(int moduleId) where T : UIActivityModule => modules.GetValueOrDefault(moduleId) as T;

    public void Show() => Fill((page, activity, module) => page.Show(activity, module));

    /// <summary>Called when the server has news of the event.</summary>
    public void Refresh() => Fill((page, activity, module) =>
    {
        if (page.isShow)
            page.Refresh(activity, module);
        else
            page.Show(activity, module);
    });

    public void Hide()
    {
        foreach (var page in modules.Values) page.Hide();
    }

    /// <summary>Called every second. Shows at once that the event has begun or ended, without waiting until the server says so.</summary>
    public void UpdateSecond()
    {
        if (Find(id) is { } activity && activity.Brief.CurrentState != shownState) Refresh();
        foreach (var page in modules.Values) page.UpdateSecond();
    }

    public void Update(float deltaTime)
    {
        foreach (var page in modules.Values) page.Update(deltaTime);
    }

    public void Destroy()
    {
        foreach (var page in modules.Values)
        {
            page.Destroy();
            page.rootObj.Destroy();
        }

        modules.Clear();
    }

    void Fill(Action<UIActivityModule, Activity, ActivityModule> fill)
    {
        if (Find(id) is not { } activity) return;

        shownState = activity.Brief.CurrentState;
        foreach (var module in activity.Content.Modules)
        {
            var page = modules.GetOrAdd(module.ModuleId, Make);
            fill(page, activity, module);
        }
    }

    UIActivityModule Make(int moduleId)
    {
        string name = ActivityModuleMapper.GetUIActivityModuleName(moduleId);
        bool isBanner = moduleId > ActivityModuleMapper.ActivityBannerModuleIDConst;
        var root = ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5R8($"Activity/{name}"))!;
        root.Name = name;

        // The page is first shown in its place, and so fits the screen before it is filled.
        root.Active = false;
        root.SetParent(isBanner ? bannerRoot : activityRoot, keepPlace: false);
        return ActivityModuleMapper.CreateUiActivityModule(moduleId, root);
    }
}
