namespace Logic;

/// <summary>Which offers open by themselves after a login: at most one a day, and each only so many times in all.</summary>
public sealed class AutoOpenMgr : SessionIns<AutoOpenMgr>
{
    const string key = "AutoOpen", timeKey = "AutoOpenTime", LastDay = "AutoOpenDay";

    /// <summary>The rows of <see cref="CR8GiftPackage"/> that may, and when.</summary>
    static readonly Dictionary<int, Func<bool>> rules = new()
    {
        [1001] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_first_package) && IcebreakingMgr.I.CheckHasIceGift(),
        [1002] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_monthly_card) && !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common),
        [1003] = () => PopGiftMgr.I.CheckPopGiftShow(out _),
        [1004] = () => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Pop_up_special_package) && !CommonGiftMgr.I.CheckCommonGiftAllBuy(),
    };

    static int Today => (int)(GameTime.Time / 1000 / TimeSpan.SecondsPerDay);

    /// <summary>No offer opens by itself today.</summary>
    public static void SkipToday() => GamePlayerPrefs.Set(LastDay, Today);

    public void AutoOpenLogic()
    {
        var offers = PopGiftMgr.FindOffers();
        foreach (var (package, _) in offers)
        {
            if (!rules.TryGetValue(package.Id, out var check) || SetPrefs(package.Id, package.DayTimes, check) != 1) continue;

            PopupManager.I.ShowPanel<UIGiftPopupPop>(new UIGiftPopupData { PopId = package.Id });
            return;
        }
    }

    /// <summary>Notes that an offer opens now.</summary>
    /// <param name="max">How often it may, on this device.</param>
    /// <returns>1 when it may; 0 when it has been open often enough, or another one has today; -1 when the check says no.</returns>
    public int SetPrefs(int id, int max, Func<bool>? check)
    {
        int count = GamePlayerPrefs.GetInt($"{timeKey}{id}");
        if (count >= max || GamePlayerPrefs.GetInt(LastDay) == Today) return 0;
        if (check?.Invoke() == false) return -1;

        GamePlayerPrefs.Set($"{timeKey}{id}", count + 1);
        GamePlayerPrefs.Set($"{key}{id}", $"{GameTime.Time / 1000}");
        GamePlayerPrefs.Set(LastDay, Today);
        return 1;
    }
}
