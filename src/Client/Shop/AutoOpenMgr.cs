namespace Logic;

/// <summary>Selects the offer that opens automatically after a login, and limits how often each offer opens by itself.</summary>
public sealed class AutoOpenMgr : SessionIns<AutoOpenMgr>
{
    /// <summary>For this many seconds after an offer, <see cref="PopGiftMgr"/> doesn't select another one.</summary>
    const float Rest = 600;

    /// <summary>Prefix of the setting for when an offer was last opened, in seconds. It is followed by the offer's id.</summary>
    const string LastOpenedKey = "AutoOpen";

    /// <summary>Prefix of the setting for how many times an offer has been opened. It is followed by the offer's id.</summary>
    const string OpenCountKey = "AutoOpenTime";

    const string SkippedDayKey = "AutoOpenDay";

    /// <summary>Conditions of the offers that open after a login, by the ids of <see cref="CR8GiftPackage"/>. 1003 has no row.</summary>
    static readonly Dictionary<int, Func<bool>> rules = new()
    {
        [1001] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_first_package) && IcebreakingMgr.I.CheckHasIceGift(),
        [1002] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_monthly_card) && !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common),
        [1003] = () => PopGiftMgr.I.CheckPopGiftShow(out _),
        [1004] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_special_package) && !CommonGiftMgr.I.CheckCommonGiftAllBuy(),
    };

    float cooldownEnd;

    /// <summary>Whether an offer was opened a short while ago.</summary>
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

    /// <summary>Does the same as <see cref="TryOpen"/>, but returns a reason.</summary>
    /// <returns>1 if it can open, 0 if it has been opened often enough or tests skip offers, -1 if the check has failed.</returns>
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

    static bool IsToday(string key) =>
        long.TryParse(GamePlayerPrefs.GetString(key), out long seconds) && UIStringUtils.GetZeroTime(seconds) == Today;
}
