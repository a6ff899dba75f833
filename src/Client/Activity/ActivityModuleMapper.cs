using static Logic.ActivityType;

namespace Logic;

/// <summary>
/// Maps each event type to its modules here, and to its pages in the other part of this class, in UI/Windows/Activity. A new type needs a
/// line or two in both.
/// </summary>
public static partial class ActivityModuleMapper
{
    public const int ActivityBannerModuleIDConst = 1000;

    static readonly Dictionary<int, Func<int, long, ActivityModule>> modules = new()
    {
        [PageOf(PassLevel)] = Make<ActivityPassLevelRankModule>,
        [BannerOf(PassLevel)] = Make<ActivityBannerModule>,
        [PageOf(SevenDaysSignIn)] = Make<ActivityServenDaysSignInModule>,
        [BannerOf(SevenDaysSignIn)] = Make<ActivityBannerModule>,
        [PageOf(Commander)] = Make<ActivityCommanderModule>,
        [BannerOf(Commander)] = Make<ActivityBannerModule>,
        [PageOf(KingRoad)] = Make<ActivityKingRoadModule>,
        [BannerOf(KingRoad)] = Make<ActivityKingRoadBannerModule>,
        [PageOf(AccumulativeRecharge)] = Make<ActivityAccumulativeRechargeModule>,
        [BannerOf(AccumulativeRecharge)] = Make<ActivityAccumulativeRechargeBannerModule>,
        [PageOf(BattlePass)] = Make<ActivityBattlePassModule>,
        [BannerOf(BattlePass)] = Make<ActivityBattlePassBannerModule>,
        [PageOf(Exchange)] = Make<ActivityExchangeModule>,
        [BannerOf(Exchange)] = Make<ActivityBannerModule>,
        [PageOf(DailyTask)] = Make<ActivityDailyTaskModule>,
        [BannerOf(DailyTask)] = Make<ActivityDailyTaskBannerModule>,
        [PageOf(ThroneWar)] = Make<ActivityThroneWarModule>,
        [BannerOf(ThroneWar)] = Make<ActivityBannerModule>,
        [PageOf(SummonMonster)] = Make<ActivitySummonMonsterModule>,
        [BannerOf(SummonMonster)] = Make<ActivityBannerModule>,
        [BannerOf(LuckyWheel)] = Make<ActivityBannerModule>,
        [PageOf(Calendar)] = Make<ActivityCalendarModule>,
    };

    /// <summary>The module ids of the type's page and banner, if it has them.</summary>
    public static IEnumerable<int> ModulesOf(ActivityType type) => new[] { PageOf(type), BannerOf(type) }.Where(modules.ContainsKey);

    public static ActivityModule CreateModule(int moduleId, long actId) => modules[moduleId](moduleId, actId);

    static int PageOf(ActivityType type) => (int)type;
    static int BannerOf(ActivityType type) => (int)type + ActivityBannerModuleIDConst;

    static ActivityModule Make<T>(int moduleId, long actId) where T : ActivityModule, new() => new T { ModuleId = moduleId, ActId = actId };
}
