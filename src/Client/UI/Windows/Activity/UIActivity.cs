namespace UI;

/// <summary>An event's page and banner. Both are created when they are needed.</summary>
public sealed class UIActivity(long id, int configId, SceneObject activityRoot, SceneObject bannerRoot)
{
    readonly Dictionary<int, UIActivityModule> modules = [];

    /// <summary>State of the event when its pages were last filled.</summary>
    ActivityState shownState;

    public long Id => id;

    /// <summary>Stays the same in the event's next run, whereas the id changes.</summary>
    public int ConfigId => configId;

    static Activity? Find(long id) => ActivityMgr.I.GetActivityById(id);

    public T? GetModuleById<T>(int moduleId) where T : UIActivityModule => modules.GetValueOrDefault(moduleId) as T;

    public void Show() => Fill((page, activity, module) => page.Show(activity, module));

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

    /// <summary>Refreshes the page when the event begins or ends, without waiting for the server.</summary>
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

        // Stay hidden until the page is in place, so that it fits the screen before it is filled.
        root.Active = false;
        root.SetParent(isBanner ? bannerRoot : activityRoot, keepPlace: false);
        return ActivityModuleMapper.CreateUiActivityModule(moduleId, root);
    }
}
