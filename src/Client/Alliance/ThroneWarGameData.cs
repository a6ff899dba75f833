namespace Game.Data;

/// <summary>Data about the throne from the server: its state, the king's court, and the king's gifts.</summary>
public sealed class ThroneWarGameData : SessionIns<ThroneWarGameData>
{
    const float RankRequestInterval = 1;

    readonly Dictionary<int, KingWarOfficer> positionDic = [];
    readonly Dictionary<int, int> throneWarGiftCountDic = [];

    float rankRequestTime;

    public ThroneCityInfo? ThroneWarCityInfo { get; private set; }

    /// <summary>By how many hours the next battle is postponed.</summary>
    public int ThroneWarOffsetHour { get; private set; }

    /// <summary>The latest gifts that kings have given, in the server's order.</summary>
    public IReadOnlyList<KingWarRecord> ThroneWarGiftRecordList { get; private set; } = [];

    /// <summary>All kings so far, the latest one last.</summary>
    public IReadOnlyList<KingWarDynasty> KingWarDynastyList { get; private set; } = [];

    public static IReadOnlyList<CKingWarPosition> ThroneWarPositionList => CH<CKingWarPosition>.RawList();

    /// <summary>
    /// Stores the latest record. Both the event and the map deliver records, so an older one may arrive later. It is then ignored.
    /// </summary>
    public void UpdateThroneWarCityInfo(ThroneCityInfo info)
    {
        if (ThroneWarCityInfo?.dataTs >= info.dataTs) return;

        ThroneWarCityInfo = info;
        EventMgr.FireEvent(TEventType.ThroneWarUpdateInfo);
    }

    public void UpdateThroneWarOffsetHour(int hour) => ThroneWarOffsetHour = hour;

    public void UpdateRankRequestTime(float time) => rankRequestTime = time;

    /// <summary>False within a second of the last request.</summary>
    public bool IsCanRankRequest(float time) => time - rankRequestTime > RankRequestInterval;

    public void UpdateThronwWarGiftCountInfo(Dictionary<int, int> counts)
    {
        throneWarGiftCountDic.Clear();
        foreach (var (gift, count) in counts) UpdateThronwWarGiftCountInfo(gift, count);
    }

    public void UpdateThronwWarGiftCountInfo(int cfgId, int count) => throneWarGiftCountDic[cfgId] = count;

    /// <summary>How many of these gifts the king can still give.</summary>
    public int GetThroneWarGiftCount(int cfgId) => throneWarGiftCountDic.GetValueOrDefault(cfgId);

    public void UpdateThroneWarGiftRecordInfo(List<KingWarRecord> records) => ThroneWarGiftRecordList = records;

    /// <summary>Stores the holders of all positions. Answers also list the free positions, so an empty one contains no data.</summary>
    public void UpdateThronwWarPositionInfo(List<KingWarOfficer> officers)
    {
        if (officers is []) return;

        positionDic.Clear();
        foreach (var officer in officers) UpdateThronwWarPositionInfo(officer);
    }

    /// <summary>Stores a position's holder. They lose any other position, since a player can only hold one.</summary>
    public void UpdateThronwWarPositionInfo(KingWarOfficer officer)
    {
        foreach (var (position, holder) in positionDic.ToArray())
            if (position == officer.position || holder.id == officer.id) positionDic.Remove(position);
        if (officer.id > 0) positionDic[officer.position] = officer;
    }

    /// <summary>The position's holder; null if it is free.</summary>
    public KingWarOfficer? GetThroneWarPositionInfo(int positionId) => positionDic.GetValueOrDefault(positionId);

    /// <summary>The row id of a player's position at the court; 0 for none.</summary>
    public int GetPositionOf(long playerId) => positionDic.FirstOrDefault(entry => entry.Value.id == playerId).Key;

    public void UpdateKingWarDynasty(List<KingWarDynasty> dynasties) => KingWarDynastyList = dynasties;
}
