namespace Logic;

/// <summary>
/// What belongs to each kind of event: here its modules, and beside the windows its pages. A new kind is a line or two in both.
/// </summary>
public static partial class ActivityModuleMapper
{
    public const int ActivityBannerModuleIDConst = 1000;

    static readonly Dictionary<int, Func<int, long, ActivityModule>> modules = new()
    {
        [1] = Make<ActivityPassLevelRankModule>,
        [1001] = Make<ActivityBannerModule>,
        [2] = Make<ActivityServenDaysSignInModule>,
        [1002] = Make<ActivityBannerModule>,
        [3] = Make<ActivityCommanderModule>,
        [1003] = Make<ActivityBannerModule>,
        [4] = Make<ActivityKingRoadModule>,
        [1004] = Make<ActivityKingRoadBannerModule>,
        [5] = Make<ActivityAccumulativeRechargeModule>,
        [1005] = Make<ActivityAccumulativeRechargeBannerModule>,
        [6] = Make<ActivityBattlePassModule>,
        [1006] = Make<ActivityBattlePassBannerModule>,
        [8] = Make<ActivityExchangeModule>,
        [1008] = Make<ActivityBannerModule>,
        [9] = Make<ActivityDailyTaskModule>,
        [1009] = Make<ActivityDailyTaskBannerModule>,
        [10] = Make<ActivityThroneWarModule>,
        [1010] = Make<ActivityBannerModule>,
        [11] = Make<ActivitySummonMonsterModule>,
        [1011] = Make<ActivityBannerModule>,
        [1012] = Make<ActivityBannerModule>,
        [50] = Make<ActivityCalendarModule>,
    };

    /// <summary>The page and the banner, as far as the kind has them.</summary>
    public static IEnumerable<int> ModulesOf(int type) => new[] { type, type + ActivityBannerModuleIDConst }.Where(modules.ContainsKey);

    public static ActivityModule CreateModule(int moduleId, long actId) => modules[moduleId](moduleId, actId);

    static ActivityModule Make<T>(int moduleId, long actId) where T : ActivityModule, new() => new T { ModuleId = moduleId, ActId = actId };
}
