namespace Logic;

/// <summary>Selects the offer that opens automatically after a login: the first one that hasn't been opened often enough.</summary>
public sealed class AutoOpenMgr : SessionIns<AutoOpenMgr>
{
    /// <summary>Minimum number of seconds between two offers. Without it, every click on a tab would open another one.</summary>
    const float Rest = 600;

    /// <summary>Prefix of the setting for when an offer was last opened, in seconds. It is followed by the offer's id.</summary>
    const string LastOpenedKey = "AutoOpen";

    /// <summary>Prefix of the setting for how many times an offer has been opened. It is followed by the offer's id.</summary>
    const string OpenCountKey = "AutoOpenTime";

    const string SkippedDayKey = "AutoOpenDay";

    /// <summary>Rows of <see cref="CR8GiftPackage"/> that can open automatically, with their conditions.</summary>
    static readonly Dictionary<int, Func<bool>> rules = new()
    {
        [1001] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_first_package) && IcebreakingMgr.I.CheckHasIceGift(),
        [1002] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_monthly_card) && !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common),
        [1003] = () => PopGiftMgr.I.CheckPopGiftShow(out _),
        [1004] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_special_package) && !CommonGiftMgr.I.CheckCommonGiftAllBuy(),
    };

    float cooldownEnd;

    /// <summary>Whether an offer was opened a short while ago. Offers that aren't urgent should then wait.</summary>
    public bool IsCoolingDown => Clock.Time < cooldownEnd;

    /// <summary>Called by tests, which offers would interrupt.</summary>
    public static void SkipToday() => GamePlayerPrefs.Set(SkippedDayKey, $"{Today}");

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

    /// <summary>Whether an offer can open now. If so, counts it as opened.</summary>
    /// <param name="max">How many times it can open on this device. After that, it can open once per day.</param>
    public bool TryOpen(int id, int max, Func<bool>? check = null) => SetPrefs(id, max, check) == 1;

    /// <inheritdoc cref="TryOpen"/>
    /// <returns>1 if it can open, 0 if it has been opened often enough, and -1 if the check has failed.</returns>
    public int SetPrefs(int id, int max, Func<bool>? check)
    {
        int count = GamePlayerPrefs.GetInt($"{OpenCountKey}{id}");
        bool wasOpenOftenEnough = count >= max && IsToday($"{LastOpenedKey}{id}");
        if (wasOpenOftenEnough || IsToday(SkippedDayKey)) return 0;
        if (check?.Invoke() == false) return -1;

        GamePlayerPrefs.Set($"{OpenCountKey}{id}", count + 1);
        GamePlayerPrefs.Set($"{LastOpenedKey}{id}", $"{GameTime.Time / 1000}");
        cooldownEnd = Clock.Time + Rest;
        return 1;
    }

    static long Today => UIStringUtils.GetZeroTime(GameTime.Time / 1000);

    static bool IsToday(string noted) =>
        long.TryParse(GamePlayerPrefs.GetString(noted), out long seconds) && UIStringUtils.GetZeroTime(seconds) == Today;
}
