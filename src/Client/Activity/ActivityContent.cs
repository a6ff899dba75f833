namespace Logic;

/// <summary>What is in an event: a module for its page and one for its banner, made when the first notice of it comes.</summary>
public sealed class ActivityContent
{
    readonly OrderedDictionary<int, ActivityModule> modules = [];

    /// <summary>How many rewards wait.</summary>
    public int RedNum => modules.Values.Sum(module => module.RedNum);

    public IEnumerable<ActivityModule> Modules => modules.Values;

    public bool HaveDetail => modules.Count > 0;

    public ActivityModule? GetModule(int moduleId) => modules.GetValueOrDefault(moduleId);

    /// <summary>The notice of the event is new.</summary>
    public void Update(Activity activity)
    {
        if (activity.Brief.ActvInfo is not { Type: var type })
        {
            D.Error("GetDetail ActvClientInfo is null! id:{0}", activity.Id);
            return;
        }

        var ids = ActivityModuleMapper.ModulesOf(type).ToList();
        if (ids is []) D.Error("Create activity module failed! the module id : {0}", type);
        foreach (int id in ids)
        {
            if (!modules.ContainsKey(id)) modules[id] = ActivityModuleMapper.CreateModule(id, activity.Id);
            modules[id].RefreshData();
        }
    }
}

/// <summary>A part of an event. It takes what its window shows from the newest notice.</summary>
public abstract class ActivityModule
{
    public int ModuleId { get; init; }
    public long ActId { get; init; }

    /// <summary>How many rewards wait.</summary>
    public virtual int RedNum => 0;

    protected static ActivityGameData Data => ActivityGameData.I;

    public virtual void RefreshData() { }
}

/// <summary>What all banners show.</summary>
public class ActivityBannerModule : ActivityModule
{
    Actv? Record => Data.GetActvById(ActId);

    public ActvClientInfo? data => Record?.clientInfo;
    public int BannerImg => data?.bannerImg ?? 0;

    /// <summary>Localization keys.</summary>
    public string Title => data?.lcBannerTitle ?? "";
    public string Desc => data?.lcBannerDesc ?? "";
    public string Tips => data?.lcTips ?? "";

    public List<TypIDVal> rewards => data?.DisplayReward ?? [];
    public List<TypIDVal> FinalReward => data?.finalReward ?? [];
    public List<int> FinalRewardIcon => data?.finalRewardIcon ?? [];

    public long Startime => Record?.startTs ?? 0;
    public long EndTime => Record?.endTs ?? 0;
    public long CloseTime => Record?.closeTs ?? 0;
}
