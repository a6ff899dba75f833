namespace Logic;

/// <summary>How far a step of the growth fund is. Without the fund a step that was reached can't be claimed yet.</summary>
public enum GiftStatusEnum { None, NoOpen, HasGot, CanGet, ReallyCanGet }

/// <summary>The growth fund: what the player has bought and claimed of it.</summary>
public sealed class GrouthFundMgr : SessionIns<GrouthFundMgr>
{
    const int NotBought = -1;
    const string LastCall = "GrouthLoginOne";

    readonly HashSet<int> claimed = [];

    int grouthFunGiftId = NotBought;

    /// <summary>When the bought fund ends, in seconds.</summary>
    long grouthFunGiftInvalidSec;

    /// <summary>
    /// How many steps were reached when the player looked last; 0 on a new day, which calls him again. Null until the steps are known.
    /// </summary>
    int? seenCount;

    public void InitData()
    {
        MessageMgr.RegisterMsg<GrowthFundInfoAck>(this, OnInfo);
        MessageMgr.RegisterMsg<UpdateGrowthFundNtf>(this, OnStep);
        MessageMgr.RegisterMsg<RecvGrowthFundAck>(this, OnClaimed);
        GetGrowthGundInfo();
    }

    public void GetGrowthGundInfo() => MessageMgr.Send(new GrowthFundInfoReq());

    public bool IsBuyGrouthGift() => grouthFunGiftId != NotBought && grouthFunGiftInvalidSec > GameTime.Time / 1000;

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
    public bool IsUsedUp => IsBuyGrouthGift() && CH<CR8GrowthFund>.RawList().All(step => claimed.Contains(step.Id));

    /// <summary>The steps that were reached, also for who hasn't bought the fund, until he has looked.</summary>
    public bool CheckRedNotify(out int redCount)
    {
        int reached = Reached.Count();
        redCount = seenCount is { } seen && seen != reached && IsInvalidFund() ? reached : 0;
        return redCount > 0;
    }

    /// <summary>Called when the player has looked at the fund.</summary>
    public void SyncRedInfo()
    {
        seenCount = Reached.Count();
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.GrowthFund);
    }

    public void OpenGrouthPop() => PopupManager.I.ShowPanel<UIGrouthPop>();

    IEnumerable<CR8GrowthFund> Reached =>
        CH<CR8GrowthFund>.RawList().Where(step => GetStatus(step) is GiftStatusEnum.CanGet or GiftStatusEnum.ReallyCanGet);

    void OnInfo(GrowthFundInfoAck answer)
    {
        grouthFunGiftId = answer.id;
        grouthFunGiftInvalidSec = answer.invalidSecTs;
        claimed.Clear();
        foreach (var (step, isWaiting) in answer.rewards)
            if (!isWaiting) claimed.Add(step);
        if (seenCount == null)
        {
            bool isFirstOfDay = NoteCall();
            seenCount = isFirstOfDay ? 0 : Reached.Count();
        }

        Announce();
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

            // The next step that is reached is a new one, though as many wait as when the player looked.
            if (seenCount != null) seenCount = 0;
        }

        Announce();
    }

    static void OnClaimed(RecvGrowthFundAck answer)
    {
        if (answer.err == ErrCodeSuccess)
            UIHelper.ShowFlyEffect([new TypIDVal { typ = AssetType.Vm, ID = ConfigID.VM_Diamond, val = answer.diamond }]);
    }

    /// <summary>Remembers that the player has been called today.</summary>
    /// <returns>Whether this was the first call of the day.</returns>
    static bool NoteCall()
    {
        long now = GameTime.Time / 1000;
        _ = long.TryParse(GamePlayerPrefs.GetString(LastCall), out long last);
        GamePlayerPrefs.Set(LastCall, $"{now}");
        return UIStringUtils.GetZeroTime(now) > UIStringUtils.GetZeroTime(last);
    }

    static void Announce()
    {
        EventMgr.FireEvent(TEventType.ShopModuleRefresh, ShopModuleEnum.GrowthFund);
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.GrowthFund);
    }
}
