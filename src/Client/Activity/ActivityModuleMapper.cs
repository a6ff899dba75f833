namespace Logic;

/// <summary>Which module and which page belong to each kind of event. A new kind is two lines here.</summary>
public static class ActivityModuleMapper
{
    public const int ActivityBannerModuleIDConst = 1000;

    static readonly Dictionary<int, Entry> entries = new()
    {
        [1] = Entry.Of<ActivityPassLevelRankModule, UIActivityPassLevelRank>(root => new(root)),
        [1001] = Entry.Of<ActivityBannerModule, UIActivityPassLevelBanner>(root => new(root)),
        [2] = Entry.Of<ActivityServenDaysSignInModule, UIActivityServenDaysSignIn>(root => new(root)),
        [1002] = Entry.Of<ActivityBannerModule, UIActivityServenDaysSignInBanner>(root => new(root)),
        [3] = Entry.Of<ActivityCommanderModule, UIActivityCommander>(root => new(root)),
        [1003] = Entry.Of<ActivityBannerModule, UIActivityCommanderBanner>(root => new(root)),
        [4] = Entry.Of<ActivityKingRoadModule, UIActivityKingRoad>(root => new(root)),
        [1004] = Entry.Of<ActivityKingRoadBannerModule, UIActivityKingRoadBanner>(root => new(root)),
        [5] = Entry.Of<ActivityAccumulativeRechargeModule, UIActivityAccumulativeRecharge>(root => new(root)),
        [1005] = Entry.Of<ActivityAccumulativeRechargeBannerModule, UIActivityAccumulativeRechargeBanner>(root => new(root)),
        [6] = Entry.Of<ActivityBattlePassModule, UIActivityBattlePass>(root => new(root)),
        [1006] = Entry.Of<ActivityBattlePassBannerModule, UIActivityBattlePassBanner>(root => new(root)),
        [8] = Entry.Of<ActivityExchangeModule, UIActivityExchange>(root => new(root)),
        [1008] = Entry.Of<ActivityBannerModule, UIActivityExchangeBanner>(root => new(root)),
        [9] = Entry.Of<ActivityDailyTaskModule, UIActivityDailyActiveTask>(root => new(root)),
        [1009] = Entry.Of<ActivityDailyTaskBannerModule, UIActivityDailyActiveTaskBanner>(root => new(root)),
        [10] = Entry.Of<ActivityThroneWarModule, UIActivityThroneWar>(root => new(root)),
        [1010] = Entry.Of<ActivityBannerModule, UIActivityThroneWarBanner>(root => new(root)),
        [1011] = Entry.Of<ActivityBannerModule, UIActivitySummonMonsterBanner>(root => new(root)),
        [1012] = Entry.Of<ActivityBannerModule, UIActivityLuckyWheelBanner>(root => new(root)),
        [50] = Entry.Of<ActivityCalendarModule, UIActivityCalendar>(root => new(root)),
    };

    /// <summary>The page and the banner, as far as the kind has them.</summary>
    public static IEnumerable<int> ModulesOf(int type) => new[] { type, type + ActivityBannerModuleIDConst }.Where(entries.ContainsKey);

    public static ActivityModule CreateModule(int moduleId, long actId) => entries[moduleId].Module(moduleId, actId);

    public static UIActivityModule CreateUiActivityModule(int moduleId, SceneObject root) => entries[moduleId].Page(root);

    /// <summary>The class of the page, which is also the name of its template.</summary>
    public static string GetUIActivityModuleName(int moduleId) => entries[moduleId].Name;

    sealed record Entry(string Name, Func<int, long, ActivityModule> Module, Func<SceneObject, UIActivityModule> Page)
    {
        public static Entry Of<TModule, TPage>(Func<SceneObject, TPage> page) where TModule : ActivityModule, new() where TPage : UIActivityModule =>
            new(typeof(TPage).Name, (id, actId) => new TModule { ModuleId = id, ActId = actId }, page);
    }
}
