namespace Logic;

/// <summary>
/// Rankings from the server, page by page, and the player's own entries. Windows read them and request further pages here.
/// <see cref="TEventType.RankListAck"/> announces each new page.
/// </summary>
public sealed partial class RankNewMgr : SessionIns<RankNewMgr>
{
    /// <summary>The seconds between two periodic calls of <see cref="ReqRankData"/>.</summary>
    const float ReqSecTimeInterval = 300;

    const int PageSize = 100;

    readonly Dictionary<(RankType Type, long Owner), RankData> allRankData = [];
    readonly Dictionary<RankType, RankItem> selfRankData = [];

    float curSecTime;
    DateTime? lastCheckedDate;
    int lastStage;

    public void InitData()
    {
        MessageMgr.RegisterMsg<RankListAck>(this, OnRankListAck, silentRefusal: true);
        MessageMgr.RegisterMsg<AdventureStageFinishAck>(this, _ => OnStageFinished());
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, OnReconnected, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            RequestPeriodically();
            RequestAfterMidnight();
        });
        ReqRankData();
    }

    /// <param name="index">0 for the first page. <see cref="NextPage"/> calculates the others.</param>
    /// <param name="id">The alliance, area or nest guard that the ranking belongs to, if there are several of this type.</param>
    public void ReqRankList(RankType type, int index = 0, long id = 0) =>
        MessageMgr.Send(new RankListReq { key = new RankKey { typ = type, ID = id }, index = index });

    /// <summary>Requests all loaded pages of a ranking again, or its first page if none are loaded.</summary>
    public void Refresh(RankType type, long id = 0)
    {
        int[] loadedPages = allRankData.TryGetValue((type, id), out var ranking) ? [.. ranking.Pages.Keys] : [];
        foreach (int index in loadedPages.Union([0])) ReqRankList(type, index, id);
    }

    /// <summary>Requests the next page, once, if the given row is near the end. Call this when a row comes into view.</summary>
    /// <param name="position">The row's place in the whole ranking, starting at 1.</param>
    /// <returns>True if more rows are on their way.</returns>
    public bool ReqMore(RankType type, long id, int position)
    {
        const int nearEnd = 30;
        const int maxPlaces = 900;
        if (!allRankData.TryGetValue((type, id), out var ranking)) return false;

        int loadedCount = ranking.Places;
        int next = NextPage(loadedCount);
        bool hasMore = loadedCount is > PageSize and < maxPlaces && !ranking.Pages.ContainsKey(next);
        if (!hasMore || position < loadedCount - nearEnd) return false;

        if (ranking.RequestedPages.Add(next)) ReqRankList(type, next, id);
        return true;
    }

    /// <summary>Requests the first pages of the rankings that are kept up to date.</summary>
    public void ReqRankData()
    {
        ReqRankList(RankTypeStage);
        ReqRankList(RankTypeUnionStage);
        ReqRankList(RankTypeUnionPower);
        ReqRankList(RankTypePower);
        ReqRankList(RankTypePlayerArena);
        ReqThroneWarRankData();
        ReqOwnAllianceRankList(RankTypeUnionWarPoint);
        ReqMobilizeRankData();
    }

    public void ReqThroneWarRankData() => ReqRankList(RankTypeKingWarDamage);

    public void ReqMobilizeRankData()
    {
        ReqRankList(RankTypeUnionMobilize);
        ReqOwnAllianceRankList(RankTypePlayerMobilize);
    }

    public void ReqAllianceRankData()
    {
        ReqRankList(RankTypeUnionStage);
        ReqRankList(RankTypeUnionPower);
        ReqRankList(RankTypeUnionMobilize);
        ReqOwnAllianceRankList(RankTypeUnionWarPoint);
        ReqOwnAllianceRankList(RankTypePlayerMobilize);
    }

    /// <summary>
    /// The player's own entry, or that of their alliance in a ranking of alliances, from the last answer for this type. Null for none.
    /// </summary>
    public RankItem? GetSelfRank(RankType type) => selfRankData.GetValueOrDefault(type);

    /// <param name="showTop">True for the top three, false for all others.</param>
    public List<RankItem> GetRankItems(RankType type, bool showTop, long id = 0)
    {
        const int onPodium = 3;
        var entries = GetEntries(type, id);
        return [.. showTop ? entries.Take(onPodium) : entries.Skip(onPodium)];
    }

    /// <param name="maxCount">0 for all entries.</param>
    public List<RankItem> GetAllRankItems(RankType type, long id = 0, int maxCount = 0, bool isContainSelf = true)
    {
        var entries = GetEntries(type, id).Where(entry => isContainSelf || entry.ID != LPlayer.I.PlayerID);
        return [.. maxCount > 0 ? entries.Take(maxCount) : entries];
    }

    /// <summary>The player's share of the points that their alliance has earned in the alliance war, from 0 to 1.</summary>
    public float GetSelfPointPercentage()
    {
        float own = GetSelfRank(RankTypeUnionWarPoint)?.score ?? 0;
        float all = GetEntries(RankTypeUnionWarPoint, LPlayer.I.UnionID).Sum(entry => entry.score);
        return own > 0 && all > 0 ? own / all : 0;
    }

    /// <summary>
    /// Index of the page that follows the given number of places. The first page has the index 0 and is twice as long as the others, whose
    /// index is the place at which they end.
    /// </summary>
    static int NextPage(int places) => (places / PageSize + 1) * PageSize;

    IReadOnlyList<RankItem> GetEntries(RankType type, long id) => allRankData.GetValueOrDefault((type, id))?.Entries ?? [];

    void RequestPeriodically()
    {
        if (++curSecTime < ReqSecTimeInterval) return;

        curSecTime = 0;
        ReqRankData();
    }

    /// <summary>Requests the arena's ranking when a new day (UTC) has begun.</summary>
    void RequestAfterMidnight()
    {
        var today = DateTimeOffset.FromUnixTimeMilliseconds(GameTime.Time).UtcDateTime.Date;
        if (lastCheckedDate != null && lastCheckedDate != today) ReqRankList(RankTypePlayerArena);
        lastCheckedDate = today;
    }

    /// <summary>Pages that were requested before the connection was lost won't arrive, so they can be requested again.</summary>
    void OnReconnected()
    {
        foreach (var ranking in allRankData.Values) ranking.RequestedPages.Clear();
    }

    void OnStageFinished()
    {
        int stage = LevelGameData.I.CurrGameLevel;
        if (stage == lastStage) return;

        lastStage = stage;
        ReqRankList(RankTypePower);
        ReqRankList(RankTypeStage);
    }

    void OnRankListAck(RankListAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        var key = (answer.typ, answer.ID);
        allRankData.GetOrAdd(key).SetPage(answer.index, answer.rankList);

        if (answer.selfRank == null)
            selfRankData.Remove(answer.typ);
        else
            selfRankData[answer.typ] = answer.selfRank;

        EventMgr.FireEvent(TEventType.RankListAck, answer.typ, answer.ID);
        switch (answer.typ)
        {
            case RankTypePlayerArena: EventMgr.FireEvent(TEventType.ArenaRankUpdate); break;
            case RankTypeCcityGuard: EventMgr.FireEvent(TEventType.DragonNestGuardRankUpdate); break;
            case RankTypeUnionWarDamage: EventMgr.FireEvent(TEventType.AllianceWarDamageRankUpdate); break;
            case RankTypeKingWarDamage: EventMgr.FireEvent(TEventType.ThroneWarDamageRankUpdate); break;
        }
    }

    void ReqOwnAllianceRankList(RankType type)
    {
        if (LPlayer.I.UnionID > 0) ReqRankList(type, id: LPlayer.I.UnionID);
    }
}
