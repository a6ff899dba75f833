namespace Logic;

/// <summary>Creates events for testing, with everything that the tables contain for their type.</summary>
static class SampleEvents
{
    /// <summary>Rewards for 14 lines of a ranking, enough to fill a page. Lines 4 to 7 stand for several places each.</summary>
    public static List<ActvRankReward> Places => [.. Enumerable.Range(1, 14).Select(CreateRankReward)];

    /// <summary>Creates an exchange based on another event. It starts now and lasts a day.</summary>
    public static (Actv Event, IMessage Content) CreateExchange(Actv other)
    {
        long now = GameTime.Time;
        var exchange = Copy(other, now, ActivityType.Exchange);
        exchange.fcastTs = now;
        exchange.startTs = now;
        exchange.endTs = now + TimeSpan.MillisecondsPerDay;
        exchange.closeTs = now + 2 * TimeSpan.MillisecondsPerDay;

        var rows = CH<CActvExchange>.RawList();
        return (exchange, new ActvTmplExchangeNtf
        {
            actvID = exchange.actvID,
            limits = [.. rows.Select(row => new ActvExchangeLimits { cfgID = row.Id })],
            cfgs = [.. rows.Select(ToRecord)],
        });
    }

    /// <summary>Creates a king's road on its third day, running at the same time as the given commander event.</summary>
    public static (Actv Event, IMessage Content) CreateKingRoad(Actv commander)
    {
        var road = Copy(commander, commander.actvID + 1, ActivityType.KingRoad);
        var tasks = CH<CActvKingRoadQuest>.RawList();
        return (road, new ActvTmplCalendarNtf
        {
            actvID = road.actvID,
            day = 3,
            cq = [.. tasks.Select(task => new CalendarQuest { cfgID = task.Id })],
            stageCfg = [.. CH<CActvKingRoadStage>.RawList().Select(ToRecord)],
            questCfg = [.. tasks.Select(ToRecord)],
        });
    }

    static ActvRankReward CreateRankReward(int line)
    {
        var (from, to) = line switch
        {
            4 => (4, 6),
            5 => (7, 10),
            6 => (11, 50),
            7 => (51, 100),
            _ => (line, line),
        };
        List<TypIDVal> rewards =
        [
            new() { typ = AssetType.Vm, ID = CfgConst.GoldId, val = 10_000 },
            new() { typ = AssetType.Vm, ID = CfgConst.DiamondId, val = 10_000 },
            new() { typ = AssetType.Item, ID = CfgConst.NormalTicketId, val = 3 },
            new() { typ = AssetType.Item, ID = CfgConst.AdvancedTicketId, val = 2 },
        ];

        // Most lines get an extra reward, to test the page with rows of different lengths.
        if (line < Random.Shared.Next(1, 100)) rewards.Add(rewards[^1]);
        return new ActvRankReward { fromRank = from, toRank = to, display = rewards };
    }

    static Actv Copy(Actv other, long id, ActivityType type)
    {
        var copy = other.Copy();
        copy.actvID = id;
        copy.cfgID = other.cfgID + 1;
        copy.actvTyp = (int)type;
        copy.clientInfo?.Type = (int)type;
        return copy;
    }

    static ActvExchangeCfg ToRecord(CActvExchange offer) => new()
    {
        cfgID = offer.Id,
        needItems = ToRewards(offer.Needitem),
        exchangeItems = ToRewards(offer.Changeitem),
        limit = offer.Limit,
    };

    static CalendarStageCfg ToRecord(CActvKingRoadStage stage) => new()
    {
        cfgID = stage.Id,
        contentID = stage.ContentId,
        stageID = stage.StageID,
        stageID2 = stage.StageID2,
        unlock = stage.Unlock,
        ActvCommanderStageName1 = stage.ActvCommanderStageName1,
        ActvCommanderStageName2 = stage.ActvCommanderStageName2,
    };

    static CalendarQuestCfg ToRecord(CActvKingRoadQuest task) => new()
    {
        cfgID = task.Id,
        contentID = task.ContentId,
        stageID2 = task.StageID2,
        classID = task.ClassID,
        displayID = task.DisplayID,
        count = task.Count,
        rewards = [.. CH<CReward>.I(task.RewardId)?.Rewards() ?? []],
        QuestDes = task.QuestDes,
    };

    static List<TypIDVal> ToRewards(IEnumerable<CValTypId_isi> items) =>
        [.. items.Select(item => new TypIDVal { typ = item.Typ, ID = item.Id, val = item.Val })];
}
