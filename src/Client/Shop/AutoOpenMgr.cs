namespace Logic;

/// <summary>Which offers open by themselves after a login: at most one a day, and each so many times before any comes again.</summary>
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
        var offers = PopGiftMgr.FindOffers().ConvertAll(offer => offer.Package)
            .FindAll(package => package.DayTimes > 0 && rules.ContainsKey(package.Id));
        var next = offers.Find(package => SetPrefs(package.Id, package.DayTimes, rules[package.Id]) == 1)
            ?? offers.OrderBy(LastTime).FirstOrDefault(package => SetPrefs(package.Id, int.MaxValue, rules[package.Id]) == 1);
        if (next != null) PopupManager.I.ShowPanel<UIGiftPopupPop>(new UIGiftPopupData { PopId = next.Id });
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

    static long LastTime(CR8GiftPackage package) =>
        long.TryParse(GamePlayerPrefs.GetString($"{key}{package.Id}"), out long seconds) ? seconds : 0;
}
