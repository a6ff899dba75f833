namespace Logic;

/// <summary>
/// State of a step of the growth fund. <see cref="GiftStatusEnum.CanGet"/> means that it is reached, but can't be claimed without the fund.
/// </summary>
public enum GiftStatusEnum { None, NoOpen, HasGot, CanGet, ReallyCanGet }

/// <summary>The growth fund: whether the player has bought it, and which of its steps they have claimed.</summary>
public sealed class GrouthFundMgr : SessionIns<GrouthFundMgr>
{
    const int NotBought = -1;
    const string LastReminderKey = "GrouthLoginOne";

    readonly HashSet<int> claimed = [];

    int growthFundGiftId = NotBought;

    /// <summary>When the bought fund ends, in seconds.</summary>
    long growthFundGiftInvalidSec;

    /// <summary>The reached steps that don't light the red dot. Null until the server has sent which ones are claimed.</summary>
    HashSet<int>? seen;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GrowthFundInfoAck>(this, OnInfo);
        MessageMgr.RegisterMsg<UpdateGrowthFundNtf>(this, OnStep);
        MessageMgr.RegisterMsg<RecvGrowthFundAck>(this, OnClaimed);
        GetGrowthGundInfo();
    }

    public void GetGrowthGundInfo() => MessageMgr.Send(new GrowthFundInfoReq());

    public bool IsBuyGrouthGift() => growthFundGiftId != NotBought && growthFundGiftInvalidSec > GameTime.Time / 1000;

    public List<CR8GrowthFund> GetGrouthFunDataLists() => [.. CH<CR8GrowthFund>.RawList().OrderBy(step => step.Id)];

    public GiftStatusEnum GetStatus(CR8GrowthFund step)
    {
        if (claimed.Contains(step.Id)) return GiftStatusEnum.HasGot;
        if (LevelGameData.I.CurrGameLevel <= step.Stage) return GiftStatusEnum.NoOpen;
        return IsBuyGrouthGift() ? GiftStatusEnum.ReallyCanGet : GiftStatusEnum.CanGet;
    }

    /// <summary>The diamonds of all steps that were reached and not claimed, whether the fund was bought or not.</summary>
    public int GetFundDiamondCount() => Reached.Sum(step => step.Gem);

    public void GetGrouthFund(int step) => MessageMgr.SendOnce(new RecvGrowthFundReq { fundId = step });

    public GiftItemData? GetGrouthFundGift() => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Grow).FirstOrDefault();

    /// <summary>Despite its name: whether the fund is on offer or was bought.</summary>
    public bool IsInvalidFund() => GetGrouthFundGift() != null || IsBuyGrouthGift();

    /// <summary>Whether the fund was bought and all its steps are claimed.</summary>
    public bool IsFullyClaimed => IsBuyGrouthGift() && CH<CR8GrowthFund>.RawList().All(step => claimed.Contains(step.Id));

    /// <summary>Whether to remind the player of reached steps, even if they haven't bought the fund.</summary>
    /// <param name="redCount">Number of all steps that are reached but not claimed; 0 if the result is false.</param>
    public bool CheckRedNotify(out int redCount)
    {
        bool isCalling = seen is { } seenIds && Reached.Any(step => !seenIds.Contains(step.Id)) && IsInvalidFund();
        redCount = isCalling ? Reached.Count() : 0;
        return isCalling;
    }

    /// <summary>Called when the player opens the fund's page.</summary>
    public void SyncRedInfo()
    {
        seen = ReachedIds();
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.GrowthFund);
    }

    public void OpenGrouthPop() => PopupManager.I.ShowPanel<UIGrouthPop>();

    IEnumerable<CR8GrowthFund> Reached =>
        CH<CR8GrowthFund>.RawList().Where(step => GetStatus(step) is GiftStatusEnum.CanGet or GiftStatusEnum.ReallyCanGet);

    HashSet<int> ReachedIds() => [.. Reached.Select(step => step.Id)];

    void OnInfo(GrowthFundInfoAck answer)
    {
        growthFundGiftId = answer.id;
        growthFundGiftInvalidSec = answer.invalidSecTs;
        claimed.Clear();
        foreach (var (step, isWaiting) in answer.rewards)
            if (!isWaiting) claimed.Add(step);

        // Reminds the player once per day.
        seen ??= RecordReminder() ? [] : ReachedIds();
        NotifyChange();
    }

    void OnStep(UpdateGrowthFundNtf notice)
    {
        if (notice.status)
        {
            claimed.Remove(notice.id);
        }
        else
        {
            claimed.Add(notice.id);

            // Claiming a step reminds the player of the others.
            seen?.Clear();
        }

        NotifyChange();
    }

    static void OnClaimed(RecvGrowthFundAck answer)
    {
        if (answer.err == ErrCodeSuccess)
            UIHelper.ShowFlyEffect([new TypIDVal { typ = AssetType.Vm, ID = ConfigID.VM_Diamond, val = answer.diamond }]);
    }

    /// <summary>Stores that the player has been reminded today.</summary>
    /// <returns>Whether this was the first reminder of the day.</returns>
    static bool RecordReminder()
    {
        long now = GameTime.Time / 1000;
        _ = long.TryParse(GamePlayerPrefs.GetString(LastReminderKey), out long last);
        GamePlayerPrefs.Set(LastReminderKey, $"{now}");
        return UIStringUtils.GetZeroTime(now) > UIStringUtils.GetZeroTime(last);
    }

    static void NotifyChange()
    {
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.GrowthFund);
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.GrowthFund);
    }
}
