namespace Game.Data;

/// <summary>What the server has told of the throne: how it stands, its court, and the king's gifts.</summary>
public sealed class ThroneWarGameData : SessionIns<ThroneWarGameData>
{
    const float RankPause = 1;

    readonly Dictionary<int, KingWarOfficer> positionDic = [];
    readonly Dictionary<int, int> throneWarGiftCountDic = [];

    float rankRequestTime;

    public ThroneCityInfo? ThroneWarCityInfo { get; private set; }

    /// <summary>How many hours the king has put the battle off.</summary>
    public int ThroneWarOffsetHour { get; private set; }

    /// <summary>The gifts that were given, in the server's order.</summary>
    public IReadOnlyList<KingWarRecord> ThroneWarGiftRecordList { get; private set; } = [];

    /// <summary>All kings so far, the last one last.</summary>
    public IReadOnlyList<KingWarDynasty> KingWarDynastyList { get; private set; } = [];

    public static IReadOnlyList<CKingWarPosition> ThroneWarPositionList => CH<CKingWarPosition>.RawList();

    /// <summary>Stores the newest record. It comes with the event and with the map, so an older one may come later.</summary>
    public void UpdateThroneWarCityInfo(ThroneCityInfo info)
    {
        if (ThroneWarCityInfo?.dataTs >= info.dataTs) return;

        ThroneWarCityInfo = info;
        EventMgr.FireEvent(TEventType.ThroneWarUpdateInfo);
    }

    public void UpdateThroneWarOffsetHour(int hour) => ThroneWarOffsetHour = hour;

    public void UpdateRankRequestTime(float time) => rankRequestTime = time;

    /// <summary>False within a second of the last request.</summary>
    public bool IsCanRankRequest(float time) => time - rankRequestTime > RankPause;

    public void UpdateThronwWarGiftCountInfo(Dictionary<int, int> counts)
    {
        throneWarGiftCountDic.Clear();
        foreach (var (gift, count) in counts) UpdateThronwWarGiftCountInfo(gift, count);
    }

    public void UpdateThronwWarGiftCountInfo(int cfgId, int count) => throneWarGiftCountDic[cfgId] = count;

    /// <summary>How many of these gifts the king can still give.</summary>
    public int GetThroneWarGiftCount(int cfgId) => throneWarGiftCountDic.GetValueOrDefault(cfgId);

    public void UpdateThroneWarGiftRecordInfo(List<KingWarRecord> records) => ThroneWarGiftRecordList = records;

    /// <summary>Stores who holds which position. An answer names every position, the free ones too; one without any says nothing.</summary>
    public void UpdateThronwWarPositionInfo(List<KingWarOfficer> officers)
    {
        if (officers is []) return;

        positionDic.Clear();
        foreach (var officer in officers) UpdateThronwWarPositionInfo(officer);
    }

    /// <summary>Stores who holds a position. He loses any other, since nobody holds two.</summary>
    public void UpdateThronwWarPositionInfo(KingWarOfficer officer)
    {
        foreach (var (position, held) in positionDic.ToArray())
            if (position == officer.position || held.id == officer.id) positionDic.Remove(position);
        if (officer.id > 0) positionDic[officer.position] = officer;
    }

    /// <summary>Who holds a position; null for nobody.</summary>
    public KingWarOfficer? GetThroneWarPositionInfo(int positionId) => positionDic.GetValueOrDefault(positionId);

    /// <summary>The row of somebody's position at the court; 0 for none.</summary>
    public int GetPositionOf(long playerId) => positionDic.FirstOrDefault(held => held.Value.id == playerId).Key;

    public void UpdateKingWarDynasty(List<KingWarDynasty> dynasties) => KingWarDynastyList = dynasties;
}
