namespace Logic;

/// <summary>
/// The server's rankings, page by page, and the player's place in each. Every window that shows a ranking reads it here and asks here for
/// more; <see cref="TEventType.RankListAck"/> tells that a page has come.
/// </summary>
public sealed partial class RankNewMgr : SessionIns<RankNewMgr>
{
    /// <summary>The seconds between two requests for all rankings.</summary>
    const float ReqSecTimeInterval = 300;

    const int PageSize = 100;

    readonly Dictionary<(RankType Type, long Owner), RankData> allRankData = [];
    readonly Dictionary<RankType, RankItem> selfRankData = [];

    float curSecTime;
    DateTime? lastDateMark;

    /// <summary>The stage after which the player's places were last asked for.</summary>
    int lastStage;

    public void InitData()
    {
        MessageMgr.RegisterMsg<RankListAck>(this, OnRankListAck, silentRefusal: true);
        MessageMgr.RegisterMsg<AdventureStageFinishAck>(this, _ => OnStageFinished());
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, OnReconnected, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ =>
        {
            AskFromTimeToTime();
            AskAfterMidnight();
        });
        ReqRankData();
    }

    /// <param name="index">0 for the first page. Windows leave the others to <see cref="ReqMore"/>.</param>
    /// <param name="id">Where there are several rankings of the type, whose it is: an alliance's, an area's, a nest's.</param>
    public void ReqRankList(RankType type, int index = 0, long id = 0) =>
        MessageMgr.Send(new RankListReq { key = new RankKey { typ = type, ID = id }, index = index });

    /// <summary>Asks anew for all that is held of a ranking, or for its first page.</summary>
    public void Refresh(RankType type, long id = 0)
    {
        int[] held = allRankData.TryGetValue((type, id), out var ranking) ? [.. ranking.Pages.Keys] : [];
        foreach (int index in held.Union([0])) ReqRankList(type, index, id);
    }

    /// <summary>Call it when a row comes into view: near the end it asks for the next page, once.</summary>
    /// <param name="position">The row's place from 1, counted over the whole ranking.</param>
    /// <returns>More is on its way.</returns>
    public bool ReqMore(RankType type, long id, int position)
    {
        const int nearEnd = 30;
        const int mostPlaces = 900;
        if (!allRankData.TryGetValue((type, id), out var ranking)) return false;

        int held = ranking.Places;
        int next = PageAfter(held);
        bool hasMore = held is > PageSize and < mostPlaces && !ranking.Pages.ContainsKey(next);
        if (!hasMore || position < held - nearEnd) return false;

        if (ranking.Asked.Add(next)) ReqRankList(type, next, id);
        return true;
    }

    /// <summary>What the main screen and most windows show.</summary>
    public void ReqRankData()
    {
        ReqRankList(RankTypeStage);
        ReqRankList(RankTypeUnionStage);
        ReqRankList(RankTypeUnionPower);
        ReqRankList(RankTypePower);
        ReqRankList(RankTypePlayerArena);
        ReqThroneWarRankData();
        ReqOfOwnAlliance(RankTypeUnionWarPoint);
        ReqMobilizeRankData();
    }

    public void ReqThroneWarRankData() => ReqRankList(RankTypeKingWarDamage);

    public void ReqMobilizeRankData()
    {
        ReqRankList(RankTypeUnionMobilize);
        ReqOfOwnAlliance(RankTypePlayerMobilize);
    }

    /// <summary>Called when the player's alliance has changed, or he has gone to another.</summary>
    public void ReqAllianceRankData()
    {
        ReqRankList(RankTypeUnionStage);
        ReqRankList(RankTypeUnionPower);
        ReqRankList(RankTypeUnionMobilize);
        ReqOfOwnAlliance(RankTypeUnionWarPoint);
        ReqOfOwnAlliance(RankTypePlayerMobilize);
    }

    /// <summary>Null without a place in that ranking.</summary>
    public RankItem? GetSelfRank(RankType type) => selfRankData.GetValueOrDefault(type);

    /// <param name="showTop">The best three; else all who follow them.</param>
    public List<RankItem> GetRankItems(RankType type, bool showTop, long id = 0)
    {
        const int onPodium = 3;
        var entries = Entries(type, id);
        return [.. showTop ? entries.Take(onPodium) : entries.Skip(onPodium)];
    }

    /// <param name="maxCount">0: all.</param>
    public List<RankItem> GetAllRankItems(RankType type, long id = 0, int maxCount = 0, bool isContainSelf = true)
    {
        var entries = Entries(type, id).Where(entry => isContainSelf || entry.ID != LPlayer.I.PlayerID);
        return [.. maxCount > 0 ? entries.Take(maxCount) : entries];
    }

    /// <summary>The player's share, from 0 to 1, of the points that his alliance has gathered in its war.</summary>
    public float GetSelfPointPercentage()
    {
        float own = GetSelfRank(RankTypeUnionWarPoint)?.score ?? 0;
        float all = Entries(RankTypeUnionWarPoint, LPlayer.I.UnionID).Sum(entry => entry.score);
        return own > 0 && all > 0 ? own / all : 0;
    }

    /// <summary>Each page but the first, which is twice as long, is called after the place at which it ends.</summary>
    static int PageAfter(int places) => (places / PageSize + 1) * PageSize;

    IReadOnlyList<RankItem> Entries(RankType type, long id) => allRankData.GetValueOrDefault((type, id))?.Entries ?? [];

    void AskFromTimeToTime()
    {
        if (++curSecTime < ReqSecTimeInterval) return;

        curSecTime = 0;
        ReqRankData();
    }

    /// <summary>The arena pays out by place at midnight, and its season may have ended.</summary>
    void AskAfterMidnight()
    {
        var today = DateTimeOffset.FromUnixTimeMilliseconds(GameTime.Time).UtcDateTime.Date;
        if (lastDateMark != null && lastDateMark != today) ReqRankList(RankTypePlayerArena);
        lastDateMark = today;
    }

    /// <summary>Pages that went down with the connection won't come any more, and may be asked for again.</summary>
    void OnReconnected()
    {
        foreach (var ranking in allRankData.Values) ranking.Asked.Clear();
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
        allRankData.GetOrAdd(key).Store(answer.index, answer.rankList);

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

    void ReqOfOwnAlliance(RankType type)
    {
        if (LPlayer.I.UnionID > 0) ReqRankList(type, id: LPlayer.I.UnionID);
    }
}
