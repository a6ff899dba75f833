using System.Text.Json;

namespace Game.Data;

/// <summary>Message boards of alliances. That of the player's own alliance is polled, so that new posts can be marked.</summary>
public sealed class AllianceMsgBoardGameData : SessionIns<AllianceMsgBoardGameData>
{
    /// <summary>Storage key for the timestamps of the posts that the player has seen.</summary>
    public const string SelfUnionMessageKey = "SelfUnionMessageKey";

    const float PollSeconds = 30;

    HashSet<long> selfUnionMsgViewed = [];
    int selfUnionMsgTimer;

    /// <summary>The posts on the board of the player's alliance, the oldest first.</summary>
    public List<UnionMessageBoard> SelfMsgDatas { get; private set; } = [];

    /// <summary>Whether there are posts by others that the player hasn't seen.</summary>
    public bool HaveSelfUnionNewMsg =>
        SelfMsgDatas.Exists(post => post.playerId != LPlayer.I.PlayerID && !selfUnionMsgViewed.Contains(post.timestamp));

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.AllianceJoining, JoinUnion, this);
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ExitUnion, this);
        selfUnionMsgViewed = LoadViewedTimestamps();
    }

    /// <summary>Posts a message on a board. If that succeeds, requests the board again.</summary>
    public void ReqUnionMessageBoard(string message, string expandData, long unionId) => MessageMgr.SendOnce(
        new UnionMessageBoardReq { message = message, expandData = expandData, unionId = unionId },
        answer =>
        {
            if (answer.err == ErrCodeSuccess) ReqGetUnionMessage(unionId);
        });

    /// <summary>Requests a board. It arrives with <see cref="TEventType.GetUnionMessageAck"/>, together with the alliance's id.</summary>
    public void ReqGetUnionMessage(long unionId)
    {
        if (unionId > 0)
            MessageMgr.Ask(new GetUnionMessageReq { unionId = unionId }, answer => OnBoardReceived(unionId, answer), silentRefusal: true);
    }

    public void StartTimerReq()
    {
        StopTimer();
        ReqGetUnionMessage(LPlayer.I.UnionID);
        selfUnionMsgTimer = NTimer.Tick(NTimer.INF, PollSeconds, () => ReqGetUnionMessage(LPlayer.I.UnionID));
    }

    /// <summary>Marks all posts on the board as read, if it belongs to the player's alliance.</summary>
    public void Viewed(long unionId)
    {
        if (unionId != LPlayer.I.UnionID) return;

        int before = selfUnionMsgViewed.Count;
        selfUnionMsgViewed.UnionWith(SelfMsgDatas.Select(post => post.timestamp));
        if (selfUnionMsgViewed.Count == before) return;

        GamePlayerPrefs.Set(SelfUnionMessageKey, JsonSerializer.Serialize(selfUnionMsgViewed));
        EventMgr.FireEvent(TEventType.UnionBoardRead);
    }

    public void JoinUnion()
    {
        ClearMessages();
        StartTimerReq();
    }

    public void ExitUnion()
    {
        ClearMessages();
        StopTimer();
    }

    void StopTimer()
    {
        NTimer.Destroy(selfUnionMsgTimer);
        selfUnionMsgTimer = NTimer.TIMER_ID_NULL;
    }

    protected override void OnSessionEnd() => StopTimer();

    void ClearMessages()
    {
        SelfMsgDatas = [];
        selfUnionMsgViewed.Clear();
        GamePlayerPrefs.Set(SelfUnionMessageKey, "");
    }

    void OnBoardReceived(long unionId, GetUnionMessageAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        List<UnionMessageBoard> posts = [.. answer.umb.OrderBy(post => post.timestamp)];
        if (unionId == LPlayer.I.UnionID) SelfMsgDatas = posts;
        EventMgr.FireEvent(TEventType.GetUnionMessageAck, unionId, posts);
    }

    static HashSet<long> LoadViewedTimestamps()
    {
        string stored = GamePlayerPrefs.GetString(SelfUnionMessageKey);
        if (string.IsNullOrEmpty(stored)) return [];

        try
        {
            return JsonSerializer.Deserialize<HashSet<long>>(stored) ?? [];
        }
        catch (JsonException)
        {
            Log.Warning("The record of read messages on the message board is damaged, so all messages count as new.");
            return [];
        }
    }
}
