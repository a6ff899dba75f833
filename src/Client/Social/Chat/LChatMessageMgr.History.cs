namespace Logic;

// Loads the history page by page. Sends at most one request every half second, so that a long list of conversations doesn't cause a burst.
public sealed partial class LChatMessageMgr
{
    const int PageSize = 20;

    /// <summary>In seconds of real time.</summary>
    const float PullInterval = .5f, PullTimeout = 5;

    /// <summary>
    /// Overlap between the known messages and the first request, because clocks differ and messages may have arrived out of order.
    /// </summary>
    static readonly long overlap = TimeSpan.TicksPerMinute;

    float lastPull = -PullInterval;
    bool isSignedIn, isListRead;

    /// <summary>
    /// Requests the page before the oldest message. Calls back after the channel's next answer, with whether that was successful.
    /// </summary>
    /// <returns>False if there is no connection or no older messages.</returns>
    public bool PullNextHistoryMessage(string channelID, Action<string, bool>? onFinish = null)
    {
        var pull = ChannelOf(channelID).Pull;
        bool canAsk = LChat.I.IsOnline && !pull.IsComplete;
        if (canAsk)
            pull.RequestOlder(onFinish);
        else if (onFinish != null)
            NTimer.CountDown(0, () => onFinish(channelID, false));

        return canAsk;
    }

    public bool HasPulledAllHistoryForChannel(string channelID) => ChannelOf(channelID).Pull.IsComplete;

    /// <summary>
    /// Requests all messages since the newest one, which may have been missed. If the channel has no messages, requests the latest page.
    /// </summary>
    public void CatchUp(string channelID)
    {
        var channel = ChannelOf(channelID);
        if (channel.Lines is [.., var newest])
        {
            channel.Pull.RequestMissed(since: newest.rawMessage.timeStamp - overlap);
            return;
        }

        // The archive may have been empty the last time, but there could be new messages since.
        channel.Pull.Reopen();
        PullNextHistoryMessage(channelID);
    }

    /// <summary>Called once per frame.</summary>
    public void UpdatePulls()
    {
        if (Clock.RealTime - lastPull < PullInterval) return;

        lastPull = Clock.RealTime;
        foreach (var (id, channel) in channels)
        {
            if (channel.Pull.IsOverdue)
            {
                channel.Pull.Finish(id, success: false);
                return;
            }

            if (channel.Pull.NeedsRequest && CanReadArchive(id))
            {
                Ask(id, channel);
                return;
            }
        }
    }

    public void OnHistoryMessage(string with, ChatMessage[] page, bool success)
    {
        var pull = ChannelOf(with).Pull;
        if (!success)
        {
            pull.Finish(with, success: false);
            return;
        }

        AddPage(with, page, isOlder: !pull.LatestRequest.IsForMissed);

        // If the channel is open, the player now sees the messages that were missed.
        if (CurrentChat.I.Channel == with)
            ClearUnRead(with);
        else
            SaveUnRead(with);

        pull.ContinueFrom(page);
        pull.Finish(with, success: true);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
        EventMgr.FireEvent(TEventType.ChatReceiveHistoryMsg, page.Length, with);
    }

    /// <summary>Adds a page. Messages with the same time as existing ones go before them if the page is older, otherwise after.</summary>
    void AddPage(string channelId, ChatMessage[] page, bool isOlder)
    {
        var channel = ChannelOf(channelId);
        long countedUntil = CountedUntil(channelId);
        foreach (var message in isOlder ? page.Reverse() : page)
        {
            var line = new WrapedMessage(message);
            bool isAdded = channel.Add(line, isOlder);
            if (isAdded && message.timeStamp > countedUntil) CountUnread(channelId, line);
        }
    }

    void OnSignedIn()
    {
        isSignedIn = true;
        PullAll();
    }

    void OnSessionListInited()
    {
        isListRead = true;
        LoadUnRead();
        PullAll();
    }

    /// <summary>
    /// Requests the missed messages of each conversation, or its latest page. Does nothing until the player is signed in and the list of
    /// conversations has been loaded.
    /// </summary>
    void PullAll()
    {
        if (!isSignedIn || !isListRead) return;

        foreach (string id in LChat.I.GetSessionList().Keys) CatchUp(id);
    }

    /// <summary>
    /// Whether the archive can be read. Rooms refuse players who aren't in them, and repeated requests would block all conversations.
    /// </summary>
    static bool CanReadArchive(string id) => !LChat.HasMucRoomFormat(id) || LChatRoomMgr.I.IsRoomConnected(id);

    static void Ask(string id, Channel channel)
    {
        var oldest = channel.Lines.Find(line => !line.pinnedMessage);
        var (time, isForMissed) = channel.Pull.BeginRequest(oldest?.rawMessage.timeStamp ?? GameTime.UtcTicks + overlap);
        LChat.I.GetHistoryMessageByTimeStamp(id, isForMissed ? time : EndFor(time), isAfter: isForMissed, PageSize);
    }

    /// <summary>
    /// Some services return times in whole seconds but compare the exact ones. In that case, the rest of that second is requested again.
    /// </summary>
    static long EndFor(long oldest) => oldest % TimeSpan.TicksPerSecond == 0 ? oldest + TimeSpan.TicksPerSecond : oldest;

    /// <summary>A request to the archive for messages before the given time, or for missed ones after it.</summary>
    readonly record struct HistoryRequest(long Time, bool IsForMissed);

    /// <summary>State of a channel's history requests. Times are UTC ticks unless noted otherwise.</summary>
    sealed class Pull
    {
        /// <summary>When the current request was sent, in seconds of real time; null if there is none.</summary>
        float? requestedAt;

        bool wantsOlder;

        /// <summary>Messages after this time may have been missed; null if there are none to request.</summary>
        long? missedSince;

        Action<string, bool>? waiting;

        public HistoryRequest LatestRequest { get; private set; }

        /// <summary>Whether the archive has no older messages.</summary>
        public bool IsComplete { get; private set; }

        public bool IsOverdue => requestedAt is { } time && Clock.RealTime - time > PullTimeout;

        /// <summary>Whether something needs to be requested and no request is in progress.</summary>
        public bool NeedsRequest => requestedAt == null && (wantsOlder || missedSince != null);

        public void RequestOlder(Action<string, bool>? onFinish)
        {
            wantsOlder = true;
            waiting += onFinish;
        }

        public void RequestMissed(long since) => missedSince = since;

        public void Reopen() => IsComplete = false;

        /// <summary>Returns the next request. Missed messages take precedence.</summary>
        /// <param name="oldest">Time of the oldest known message, or just after the current time if there is none.</param>
        public HistoryRequest BeginRequest(long oldest)
        {
            requestedAt = Clock.RealTime;
            LatestRequest = missedSince is { } since ? new(since, IsForMissed: true) : new(oldest, IsForMissed: false);
            if (!LatestRequest.IsForMissed) wantsOlder = false;
            return LatestRequest;
        }

        /// <summary>Updates what remains to be requested after a page has arrived.</summary>
        public void ContinueFrom(ChatMessage[] page)
        {
            if (!LatestRequest.IsForMissed)
            {
                IsComplete = !page.Any(message => message.timeStamp < LatestRequest.Time);
                return;
            }

            // Missed messages have been requested again in the meantime, with a new time to start from.
            if (missedSince != LatestRequest.Time) return;

            // A page without any newer messages is the last one.
            long last = page.Length == 0 ? 0 : page.Max(message => message.timeStamp);
            missedSince = last > LatestRequest.Time ? last : null;
        }

        /// <summary>Calls all waiting callbacks. If one of them makes a new request, it waits for the next answer.</summary>
        public void Finish(string channelId, bool success)
        {
            var callback = waiting;
            waiting = null;
            requestedAt = null;
            callback?.Invoke(channelId, success);
        }
    }
}
