namespace Logic;

/// <summary>An event's content: the modules for its page and its banner.</summary>
public sealed class ActivityContent
{
    readonly OrderedDictionary<int, ActivityModule> modules = [];

    /// <summary>Number for the event's red dot.</summary>
    public int RedNum => modules.Values.Sum(module => module.RedNum);

    public IEnumerable<ActivityModule> Modules => modules.Values;

    public bool HaveDetail => modules.Count > 0;

    public ActivityModule? GetModule(int moduleId) => modules.GetValueOrDefault(moduleId);

    /// <summary>Creates the modules the first time, and lets them read the event's latest notice.</summary>
    public void Update(Activity activity)
    {
        if (activity.Brief.ActvInfo is not { Type: var type })
        {
            D.Error("GetDetail ActvClientInfo is null! id:{0}", activity.Id);
            return;
        }

        var ids = ActivityModuleMapper.ModulesOf((ActivityType)type).ToList();
        if (ids is []) D.Error("Create activity module failed! the module id : {0}", type);
        foreach (int id in ids)
        {
            if (!modules.ContainsKey(id)) modules[id] = ActivityModuleMapper.CreateModule(id, activity.Id);
            modules[id].RefreshData();
        }
    }
}
