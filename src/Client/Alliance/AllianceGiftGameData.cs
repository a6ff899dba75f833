namespace Game.Data;

/// <summary>The gifts that members leave for each other, and the alliance's chest.</summary>
public sealed class AllianceGiftGameData : SessionIns<AllianceGiftGameData>
{
    /// <summary>How many common gifts the player has claimed today.</summary>
    public int GetRewardCount { get; private set; }

    public int Level { get; private set; } = 1;

    /// <summary>Progress towards the chest's next level.</summary>
    public long Exp { get; private set; }

    /// <summary>Progress towards the next big chest.</summary>
    public long Key { get; private set; }

    public List<R8UnionGift> UnionGifts { get; private set; } = [];
    public List<UnionBigChest> UnionBigChests { get; private set; } = [];

    public CUnionChest? CurChestMeta => CH<CUnionChest>.RawList().FirstOrDefault(row => row.Level == Level);

    public int ChestMaxLevel => CH<CUnionChest>.RawList() is [.., var last] ? last.Level : 1;

    /// <summary>How many common gifts the player may claim in a day. Null while the rank isn't known.</summary>
    public int? ClaimLimit => LAllianceMgr.I.GetMemberClassInfo() is { } rank
        ? rank.Gifttimes + (int)AlliancePropGameData.I.GetPropSpeedUp(GameConfig.AllianceGiftLimitBuffId)
        : null;

    /// <summary>Number of big chests and claimable gifts. Common gifts count until the daily limit is reached.</summary>
    public int TotalRedPoint
    {
        get
        {
            bool isLimitReached = NormalRewardLimit();
            return UnionBigChests.Count + UnionGifts.Count(CanClaimToday);

            bool CanClaimToday(R8UnionGift gift) =>
                IsClaimable(gift) && (!isLimitReached || !IsOfType(gift, UnionGiftType.NormalGift));
        }
    }

    public void Init()
    {
        MessageMgr.RegisterMsg<UnionGiftInfoAck>(this, OnInfo, silentRefusal: true);
        MessageMgr.RegisterMsg<ReceiveGiftAck>(this, OnClaimed);
        MessageMgr.RegisterMsg<ReceiveBigChestAck>(this, OnOpened);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, RefreshUnionGiftInfo, this);
        EventMgr.RegisterEvent(TEventType.DayStarted, RefreshUnionGiftInfo, this);
        RefreshUnionGiftInfo();
    }

    public void RefreshUnionGiftInfo()
    {
        if (LPlayer.I.IsPlayerInUnion()) MessageMgr.Send(new UnionGiftInfoReq());
    }

    public bool NormalRewardLimit() => GetRewardCount >= ClaimLimit;

    public static bool IsClaimable(R8UnionGift gift) => !gift.isRewarded && gift.invalidTime > GameTime.Time;

    /// <summary>Opens the next big chest. Returns false if there is none.</summary>
    /// <param name="asker">Receives the answer, even if the player has moved on to another window.</param>
    public bool ReceiveBigChests(Action<ReceiveBigChestAck>? asker = null)
    {
        if (UnionBigChests is not [var next, ..]) return false;

        UnionBigChests.RemoveAt(0);
        MessageMgr.SendOnce(new ReceiveBigChestReq { chestID = next.chestID }, asker);
        return true;
    }

    /// <param name="asker">Gets the answer, as in <see cref="ReceiveBigChests"/>.</param>
    public void ReqReceiveAllGift(int type, Action<ReceiveGiftAck>? asker = null)
    {
        var waiting = UnionGifts.Where(gift => !gift.isRewarded && IsOfType(gift, (UnionGiftType)type));
        List<long> giftIds = [.. waiting.Select(gift => gift.giftID)];
        if (giftIds.Count > 0) ReqReceiveGift(giftIds, type, asker);
    }

    /// <param name="asker">Gets the answer, as in <see cref="ReceiveBigChests"/>.</param>
    public void ReqReceiveGift(List<long> giftIDs, int type, Action<ReceiveGiftAck>? asker = null) =>
        MessageMgr.SendOnce(new ReceiveGiftReq { giftIDs = [.. giftIDs], giftType = (UnionGiftType)type }, asker);

    static bool IsOfType(R8UnionGift gift, UnionGiftType type) => CH<CUnionGift>.I(gift.cfgID)?.Type == (int)type;

    void OnInfo(UnionGiftInfoAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        Level = answer.level;
        Exp = answer.exp;
        Key = answer.key;
        GetRewardCount = answer.receiveTimes;
        UnionGifts = answer.unionGifts;
        UnionBigChests = answer.unionBigChests;
        EventMgr.FireEvent(TEventType.UnionGiftInfoAck);
    }

    void OnClaimed(ReceiveGiftAck answer)
    {
        RefreshUnionGiftInfo();
        if (answer.err != ErrCodeSuccess) return;

        foreach (var gift in UnionGifts.Where(gift => answer.giftIDs.Contains(gift.giftID)))
            gift.isRewarded = true;
        EventMgr.FireEvent(TEventType.ReceiveGiftAck, answer);
    }

    void OnOpened(ReceiveBigChestAck answer)
    {
        RefreshUnionGiftInfo();
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.ReceiveBigChestsAck, answer);
    }
}
