namespace Logic;

public static partial class ActivityModuleMapper
{
    /// <summary>The classes by the numbers of their modules. A banner has the number of its page and 1000 more.</summary>
    static readonly Dictionary<int, Page> pages = new()
    {
        [1] = new(nameof(UIActivityPassLevelRank), root => new UIActivityPassLevelRank(root)),
        [1001] = new(nameof(UIActivityPassLevelBanner), root => new UIActivityPassLevelBanner(root)),
        [2] = new(nameof(UIActivityServenDaysSignIn), root => new UIActivityServenDaysSignIn(root)),
        [1002] = new(nameof(UIActivityServenDaysSignInBanner), root => new UIActivityServenDaysSignInBanner(root)),
        [3] = new(nameof(UIActivityCommander), root => new UIActivityCommander(root)),
        [1003] = new(nameof(UIActivityCommanderBanner), root => new UIActivityCommanderBanner(root)),
        [4] = new(nameof(UIActivityKingRoad), root => new UIActivityKingRoad(root)),
        [1004] = new(nameof(UIActivityKingRoadBanner), root => new UIActivityKingRoadBanner(root)),
        [5] = new(nameof(UIActivityAccumulativeRecharge), root => new UIActivityAccumulativeRecharge(root)),
        [1005] = new(nameof(UIActivityAccumulativeRechargeBanner), root => new UIActivityAccumulativeRechargeBanner(root)),
        [6] = new(nameof(UIActivityBattlePass), root => new UIActivityBattlePass(root)),
        [1006] = new(nameof(UIActivityBattlePassBanner), root => new UIActivityBattlePassBanner(root)),
        [8] = new(nameof(UIActivityExchange), root => new UIActivityExchange(root)),
        [1008] = new(nameof(UIActivityExchangeBanner), root => new UIActivityExchangeBanner(root)),
        [9] = new(nameof(UIActivityDailyActiveTask), root => new UIActivityDailyActiveTask(root)),
        [1009] = new(nameof(UIActivityDailyActiveTaskBanner), root => new UIActivityDailyActiveTaskBanner(root)),
        [10] = new(nameof(UIActivityThroneWar), root => new UIActivityThroneWar(root)),
        [1010] = new(nameof(UIActivityThroneWarBanner), root => new UIActivityThroneWarBanner(root)),
        [11] = new(nameof(UIActivitySummonMonster), root => new UIActivitySummonMonster(root)),
        [1011] = new(nameof(UIActivitySummonMonsterBanner), root => new UIActivitySummonMonsterBanner(root)),
        [1012] = new(nameof(UIActivityLuckyWheelBanner), root => new UIActivityLuckyWheelBanner(root)),
        [50] = new(nameof(UIActivityCalendar), root => new UIActivityCalendar(root)),
    };

    public static UIActivityModule CreateUiActivityModule(int moduleId, SceneObject root) => pages[moduleId].Create(root);

    /// <summary>The class of the page, which is also the name of its template.</summary>
    public static string GetUIActivityModuleName(int moduleId) => pages[moduleId].Name;

    sealed record Page(string Name, Func<SceneObject, UIActivityModule> Create);
}
