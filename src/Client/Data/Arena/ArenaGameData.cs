using Dizi.Game.Data;

namespace Game.Data;

/// <summary>The player's season in the arena: score, opponents, records and purchases.</summary>
public sealed partial class ArenaGameData : SessionIns<ArenaGameData>
{
    /// <summary>Whether the server has sent the player's defence since the last <see cref="ClearData"/>.</summary>
    bool isDefenseKnown;

    public int ChallengeTimes { get; private set; }

    /// <summary>Server time in seconds.</summary>
    public long SeasonEndTime { get; private set; }

    public long SeasonScore { get; private set; }
    public int HistoryHighScore { get; private set; }
    public List<ArenaBattleRecord> BattleRecordList { get; private set; } = [];

    /// <summary>Empty until opponents have been requested. Cleared when a new season begins.</summary>
    public List<ArenaChallenger> ChallengerList { get; private set; } = [];

    public Dictionary<int, int> ShopBuyedDict { get; private set; } = [];
    public Dictionary<long, bool> RevengeMap { get; private set; } = [];
    public List<int> ScoreRewardGetedList { get; private set; } = [];
    public int ChallengerIndex { get; set; }

    /// <summary>The opponent of the latest fight, which may not have begun yet.</summary>
    public ArenaPlayerBattleInfo? ChallengerBattleInfo { get; set; }

    /// <summary>Whether a developer is fighting against their own army. The server isn't involved.</summary>
    bool IsTest => ChallengerBattleInfo?.id == LPlayer.I.PlayerID;

    /// <summary>The result of the last fight. It can be read once.</summary>
    public ArenaChallengeOverAck? ChallengeOverAck
    {
        get
        {
            var answer = field;
            field = null;
            return answer;
        }

        private set;
    }

    static FormationGameData Formation => FormationGameData.I;

    public void Init()
    {
        MessageMgr.RegisterMsg<ArenaRefreshChallengerAck>(this, OnChallengers);
        MessageMgr.RegisterMsg<ArenaChallengeOverAck>(this, OnFightOver);
        MessageMgr.RegisterMsg<ArenaBattleRecordReadAck>(this, OnRecordsRead);
        MessageMgr.RegisterMsg<ArenaGetScoreRewardAck>(this, OnScoreReward);
        MessageMgr.RegisterMsg<ArenaShopBuyAck>(this, OnBought);
        MessageMgr.RegisterMsg<ArenaBattleRecordNtf>(this, OnRecords);
        MessageMgr.RegisterMsg<ArenaDataNtf>(this, OnSeason);
        MessageMgr.RegisterMsg<ArenaChallengeTimesNtf>(this, OnFreeFights);
        MessageMgr.RegisterMsg<ArenaRevengeInfoNtf>(this, notice => RevengeMap = notice.revenge);
        MessageMgr.RegisterMsg<ArenaDefenseFormationAck>(this, OnOpponentDefense);
        MessageMgr.RegisterMsg<CampInfoNtf>(this, OnCamp);
        EventMgr.RegisterEvent(TEventType.DefenseBattleFormationNtf, OnOwnDefense, this);
    }

    /// <summary>Call this if the player's defence may have changed. It is then requested again when it is needed.</summary>
    public void ClearData() => isDefenseKnown = false;

    public void SendArenaBattleRecordReadReq() => MessageMgr.Send(new ArenaBattleRecordReadReq());

    public void SendArenaGetScoreRewardReq(int index, Action<ArenaGetScoreRewardAck> onAnswer) =>
        MessageMgr.SendOnce(new ArenaGetScoreRewardReq { index = index }, onAnswer);

    public void ArenaShopBuyItemReq(int cfgId, int count) => MessageMgr.Send(new ArenaShopBuyReq { cfgID = cfgId, num = (uint)count });

    public void ArenaChallengeReq(Action<ArenaChallengeAck> onAnswer)
    {
        if (ChallengerBattleInfo is { } opponent)
        {
            MessageMgr.Ask(
                new ArenaChallengeReq { targetId = opponent.id, revenge = opponent.revenge, index = (uint)opponent.challengeIndex },
                onAnswer);
        }
    }

    /// <summary>Called when the fight begins. From then on, the server no longer refunds the price.</summary>
    public void SendFightStart()
    {
        // The result of an earlier fight may have arrived late.
        ChallengeOverAck = null;
        if (!IsTest) MessageMgr.Send(new ArenaFightBeginsReq());
    }

    public void ArenaChallengeOverReq(bool isWin)
    {
        if (!IsTest) RequestOutbox.I.Send(new ArenaChallengeOverReq { win = isWin });
    }

    public int GetShopItemBuyTimes(int id) => ShopBuyedDict.GetValueOrDefault(id);

    /// <summary>Whether the player can still buy that item in the arena's shop this season.</summary>
    public bool CanStillBuy(int itemId) =>
        CH<CArenaStoreItem>.RawList().Exists(row => row.Good.Id == itemId && GetShopItemBuyTimes(row.Id) < row.Limit);

    public bool IsGetScoreReward(int id) => ScoreRewardGetedList.Contains(id);

    public int GetArenaTicketsLimitBuyTimes()
    {
        var offer = ItemStoreMgr.I.GetItemStoreDataByItemID(MetaConfig.Arena_Ticket_Cost[0].Id);
        if (offer == null || CH<CItemStore>.I(offer.cfgID) is not { } row) return 0;

        return row.Limit + GetVipAddTicketsBuyTimes();
    }

    public int GetVipAddTicketsBuyTimes()
    {
        var perks = VipGameData.I.GetSelfVipInfo()?.vipInfoCfg?.Property.Select(CH<CVipProperty>.I);
        var tickets = perks?.FirstOrDefault(perk => perk?.BuffPropertyId == GameConfig.PROP_ARENA_TICKETS);
        return (int)(tickets?.Value ?? 0);
    }

    /// <param name="pos">The cells of a formation.</param>
    public static long GetArenaPlayerPower(List<long> pos, Dictionary<long, DefenseCampHeroInfo> heros, int cityLevel)
    {
        var soldierPowers = TableSet.Current.SoldierPoints(cityLevel);
        return pos.Sum(PowerOf);

        long PowerOf(long unit)
        {
            if (ArenaPlayerBattleInfo.IsHero(unit)) return heros.GetValueOrDefault(unit)?.power ?? 0;

            return ArenaPlayerBattleInfo.ArmyOf(unit) is { } army ? soldierPowers.ElementAtOrDefault(army.Quality - 1) : 0;
        }
    }

    /// <summary>Whether there are unread records of attacks by other players.</summary>
    public bool CheckHaveNewRecord() =>
        BattleRecordList.Exists(record =>
            record is { Clicked: false, tp: ArenaBattleTp.ABT_DefendSuccess or ArenaBattleTp.ABT_DefendFailed });

    public bool CheckHaveScoreRewardCanGet() =>
        CH<CArenaPointReward>.RawList().Exists(row => row.Point <= HistoryHighScore && !IsGetScoreReward(row.Id));

    /// <summary>
    /// Whether another unit of the type named by the method could join the player's defence. Always false until the defence has arrived,
    /// which is requested if necessary.
    /// </summary>
    public bool CheckHaveHeroCanPutOnTeam() => HeroGameData.I.CanAddHero(DefenseCells());

    /// <inheritdoc cref="CheckHaveHeroCanPutOnTeam"/>
    public bool CheckHaveSoldierCanPutOnTeam() =>
        DefenseCells() is { } cells && Formation.FormationBagDefenseCount > 0 && cells.Contains(0);

    List<long>? DefenseCells()
    {
        if (isDefenseKnown) return Formation.CurrDefensePos;

        Formation.RequestDefenseFormationInfo(openDefenseFormation: false);
        return null;
    }

    void OnSeason(ArenaDataNtf notice)
    {
        bool isNextSeason = SeasonEndTime != 0 && notice.endStamp != SeasonEndTime;
        if (isNextSeason) ChallengerList = [];

        // Attacks by others change the score, and with it the player's place.
        if (isNextSeason || notice.score != SeasonScore) RankNewMgr.I.ReqRankList(RankTypePlayerArena);

        ChallengeTimes = notice.arenaFreeTimes;
        SeasonEndTime = notice.endStamp;
        SeasonScore = notice.score;
        HistoryHighScore = notice.historyHighScore;
        ScoreRewardGetedList = notice.scoreRewards;
        BattleRecordList = notice.battleRecords;
        ShopBuyedDict = notice.itemRecords;
        RevengeMap = notice.revenge;
        EventMgr.FireEvent(TEventType.ArenaPlayerDataNtf);
        UpdateRedPoint();
    }

    void OnChallengers(ArenaRefreshChallengerAck answer)
    {
        ChallengerList = answer.list;
        EventMgr.FireEvent(TEventType.ArenaRefreshChallengerAck);
    }

    void OnFightOver(ArenaChallengeOverAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        SeasonScore = answer.score;
        HistoryHighScore = answer.highHistory;
        ChallengeOverAck = answer;
        RankNewMgr.I.ReqRankList(RankTypePlayerArena);
        UpdateRedPoint();
    }

    void OnRecords(ArenaBattleRecordNtf notice)
    {
        BattleRecordList = notice.records;
        UpdateRedPoint();
    }

    void OnRecordsRead(ArenaBattleRecordReadAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        foreach (var record in BattleRecordList) record.Clicked = true;
        UpdateRedPoint();
    }

    void OnScoreReward(ArenaGetScoreRewardAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.Index > 0) ScoreRewardGetedList.Add(answer.Index);
        UpdateRedPoint();
    }

    /// <summary>Windows show the free fights next to the player's assets, so the event for those is raised.</summary>
    void OnFreeFights(ArenaChallengeTimesNtf notice)
    {
        ChallengeTimes = notice.times;
        EventMgr.FireEvent(TEventType.RefreshAssetAck, new List<Asset>());
    }

    void OnBought(ArenaShopBuyAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        ShopBuyedDict[answer.id] = answer.itemNum;
        EventMgr.FireEvent(TEventType.ArenaShopBuyAck, answer.id);
    }

    static void OnOpponentDefense(ArenaDefenseFormationAck answer)
    {
        if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.ArenaDefenseFormationAck, answer);
    }

    /// <summary>The defence uses the same soldiers as the player's own camp.</summary>
    void OnCamp(CampInfoNtf notice)
    {
        if (notice.tp != BattleformationTp.BftDefault) return;

        ClearData();
        UpdateRedPoint();
    }

    void OnOwnDefense()
    {
        if (isDefenseKnown) return;

        isDefenseKnown = true;
        UpdateRedPoint();
    }

    static void UpdateRedPoint() => EventMgr.FireEvent(TEventType.ArenaUpdateRedPoint);
}
