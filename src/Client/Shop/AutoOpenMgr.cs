namespace Logic;

/// <summary>Which offer opens by itself after a login: the first that hasn't been open often enough.</summary>
public sealed class AutoOpenMgr : SessionIns<AutoOpenMgr>
{
    /// <summary>The seconds between two offers. Without a rest, each click on a tab would bring another one.</summary>
    const float Rest = 600;

    /// <summary>The setting that tells when an offer was open last, in seconds. The offer's id stands behind it.</summary>
    const string OpenedAt = "AutoOpen";

    /// <summary>The setting that tells how often an offer has been open. The offer's id stands behind it.</summary>
    const string TimesOpened = "AutoOpenTime";

    const string SkippedDay = "AutoOpenDay";

    /// <summary>The rows of <see cref="CR8GiftPackage"/> that may open by themselves, and when.</summary>
    static readonly Dictionary<int, Func<bool>> rules = new()
    {
        [1001] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_first_package) && IcebreakingMgr.I.CheckHasIceGift(),
        [1002] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_monthly_card) && !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common),
        [1003] = () => PopGiftMgr.I.CheckPopGiftShow(out _),
        [1004] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_special_package) && !CommonGiftMgr.I.CheckCommonGiftAllBuy(),
    };

    float restsUntil;

    /// <summary>Whether an offer has opened a short while ago. Then those that can wait do.</summary>
    public bool IsResting => Clock.Time < restsUntil;

    /// <summary>Tests begin without an offer in the way.</summary>
    public static void SkipToday() => GamePlayerPrefs.Set(SkippedDay, $"{Today}");

    public void AutoOpenLogic()
    {
        foreach (var (package, _) in PopGiftMgr.FindOffers())
        {
            bool opensByItself = rules.TryGetValue(package.Id, out var check);
            if (!opensByItself || !TryOpen(package.Id, package.DayTimes, check)) continue;

            PopupManager.I.ShowPanel<UIGiftPopupPop>(new UIGiftPopupData { PopId = package.Id });
            return;
        }
    }

    /// <summary>Whether an offer may open now. If so, it counts as opened.</summary>
    /// <param name="max">How often it may, on this device. After that it may once a day.</param>
    public bool TryOpen(int id, int max, Func<bool>? check = null) => SetPrefs(id, max, check) == 1;

    /// <inheritdoc cref="TryOpen"/>
    /// <returns>1 when it may; 0 when it has been open often enough; -1 when the check says no.</returns>
    public int SetPrefs(int id, int max, Func<bool>? check)
    {
        int count = GamePlayerPrefs.GetInt($"{TimesOpened}{id}");
        bool wasOpenOftenEnough = count >= max && IsToday($"{OpenedAt}{id}");
        if (wasOpenOftenEnough || IsToday(SkippedDay)) return 0;
        if (check?.Invoke() == false) return -1;

        GamePlayerPrefs.Set($"{TimesOpened}{id}", count + 1);
        GamePlayerPrefs.Set($"{OpenedAt}{id}", $"{GameTime.Time / 1000}");
        restsUntil = Clock.Time + Rest;
        return 1;
    }

    static long Today => UIStringUtils.GetZeroTime(GameTime.Time / 1000);

    static bool IsToday(string noted) =>
        long.TryParse(GamePlayerPrefs.GetString(noted), out long seconds) && UIStringUtils.GetZeroTime(seconds) == Today;
}
