namespace Logic;

/// <summary>
/// An older store for rankings, which only keeps the last page received, regardless of the ranking. It is never started: <see
/// cref="RankNewMgr"/> is used instead.
/// </summary>
public sealed class RankMgr : SessionIns<RankMgr>
{
    const int TopRankCount = 3;
    const int commonHeadID = 2000;
    const uint commonFlagID = 50332417;

    List<RankItem> nowRank = [];
    RankItem? myData;
    RankType nowType;

    public void Init() => MessageMgr.RegisterMsg<RankListAck>(this, OnRankListAck, silentRefusal: true);

    public void ReqRankList(RankType rType, long Id, int index) =>
        MessageMgr.Send(new RankListReq { key = new RankKey { typ = rType, ID = Id }, index = index });

    public List<RankItem> GetNowRank() => nowRank;

    public RankType GetNowType() => nowType;

    public List<RankItem> GetTopThreeData() => [.. nowRank.Take(TopRankCount)];

    public List<RankItem> GetFourEndData() => [.. nowRank.Skip(TopRankCount)];

    // An index is a place in the page, from 0.

    public string GetName(int index) => FormatName(MetaAt(index), meta => meta.PlayerName);

    public string GetAllianceName(int index) => FormatName(MetaAt(index), meta => meta.UnionName);

    public int GetPlayerHeadID(int index) => MetaAt(index) is { } meta ? meta.AvatarCfgID ?? -1 : commonHeadID;

    public void GetPlayerHeadIcon(int index, out int iconId, out string iconUrl) =>
        RankNewMgr.GetPlayerHeadIcon(nowRank.ElementAtOrDefault(index), out iconId, out iconUrl);

    public uint GetTopThreeFlagID(int index)
    {
        uint flag = MetaAt(index)?.UnionFlag ?? 0;
        return flag > 0 ? flag : commonFlagID;
    }

    /// <param name="index">Index in <see cref="GetFourEndData"/>.</param>
    public uint GetFourEndFlagID(int index) => MetaAt(index + TopRankCount)?.UnionFlag ?? 0;

    public string GetMyName() => FormatName(MyMeta, meta => meta.PlayerName);

    /// <summary>Null without an alliance.</summary>
    public string? GetMyAllianceName() => IsHaveAlliance() ? FormatName(MyMeta, meta => meta.UnionName) : null;

    public bool IsHaveAlliance() => MyMeta.UnionNickName != null;

    public int GetMyHeadID() => MyMeta.AvatarCfgID ?? -1;

    public uint GetMyFlagID() => MyMeta.UnionFlag;

    RankMeta MyMeta => MetaOf(myData) ?? new();

    static string FormatName(RankMeta? meta, Func<RankMeta, string?> name) =>
        meta == null ? LocalizationMgr.Get("Rank_text_1")
        : UIHelper.Tagged(meta.UnionNickName, name(meta));

    RankMeta? MetaAt(int index) => MetaOf(nowRank.ElementAtOrDefault(index));

    /// <summary>Returns empty data for an entry without any, and null if there is no entry or its data can't be parsed.</summary>
    static RankMeta? MetaOf(RankItem? entry) => entry?.meta == "" ? new() : entry?.Meta;

    void OnRankListAck(RankListAck answer)
    {
        if (answer.typ == 0) return;

        myData = answer.selfRank;
        nowType = answer.typ;
        nowRank = [.. answer.rankList.OrderBy(entry => entry.place)];
        if (PopupManager.I.IsOnTop<UIRanking>())
            EventMgr.FireEvent(TEventType.RankListAck, answer.typ, answer.ID);
        else
            PopupManager.I.ShowLayer<UIRanking>();
    }
}
