namespace Logic;

// What was said before, a page at a time. At most one question leaves in half a second, so a long list of conversations is no burden.
public sealed partial class LChatMessageMgr
{
    const int PageSize = 20;

    /// <summary>In seconds of real time.</summary>
    const float PullInterval = .5f, PullTimeout = 5;

    /// <summary>
    /// How far before the newest line the search for missed ones begins, and how far ahead the first page ends: clocks differ, and lines
    /// may have come out of order.
    /// </summary>
    static readonly long overlap = TimeSpan.TicksPerMinute;

    float lastPull = -PullInterval;
    bool isSignedIn, isListRead;

    /// <summary>Asks for the page before the oldest line. The callback gets whether an answer came.</summary>
    /// <returns>False when there is nobody to ask, or nothing more to get.</returns>
    public bool PullNextHistoryMessage(string channelID, Action<string, bool>? onFinish = null)
    {
        var pull = ChannelOf(channelID).Pull;
        bool canAsk = LChat.I.IsOnline && !pull.IsComplete;
        if (canAsk)
        {
            pull.WantsOlder = true;
            pull.Waiting += onFinish;
        }
        else if (onFinish != null)
        {
            NTimer.CountDown(0, () => onFinish(channelID, false));
        }

        return canAsk;
    }

    public bool HasPulledAllHistoryForChannel(string channelID) => ChannelOf(channelID).Pull.IsComplete;

    /// <summary>
    /// Asks for what was said since the newest line, while nobody listened here. Of a channel without lines, for the latest page.
    /// </summary>
    public void CatchUp(string channelID)
    {
        var channel = ChannelOf(channelID);
        if (channel.Lines is [.., var newest])
        {
            channel.Pull.MissedSince = newest.rawMessage.timeStamp - overlap;
            return;
        }

        // The archive may have been empty when it was asked last, but somebody can have written since.
        channel.Pull.IsComplete = false;
        PullNextHistoryMessage(channelID);
    }

    /// <summary>Runs once a frame.</summary>
    public void UpdatePulls()
    {
        if (Clock.RealTime - lastPull < PullInterval) return;

        lastPull = Clock.RealTime;
        foreach (var (id, channel) in channels)
        {
            var pull = channel.Pull;
            if (pull.AskedAt is { } askedAt && lastPull - askedAt > PullTimeout)
            {
                Finish(id, pull, success: false);
                return;
            }

            bool isWaiting = pull.AskedAt == null && (pull.WantsOlder || pull.MissedSince != null);
            if (isWaiting && CanAnswer(id))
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
            Finish(with, pull, success: false);
            return;
        }

        AddPage(with, page, isOlder: pull.MissedSince == null);

        // What was missed while the connection was away stands before the player's eyes now.
        if (ShownChat.I.Channel == with)
            ClearUnRead(with);
        else
            SaveUnRead(with);

        pull.GoOnFrom(page);
        Finish(with, pull, success: true);
        EventMgr.FireEvent(TEventType.ContactListUpdate);
        EventMgr.FireEvent(TEventType.ChatReceiveHistoryMsg, page.Length, with);
    }

    /// <summary>Lines of one time keep the archive's order: older ones come to stand before what is there, the rest behind it.</summary>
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

    /// <summary>At each sign-in: the latest page of every conversation, or what was said there since its newest line.</summary>
    void PullAll()
    {
        if (!isSignedIn || !isListRead) return;

        foreach (string id in LChat.I.GetSessionList().Keys) CatchUp(id);
    }

    /// <summary>
    /// A room refuses whoever isn't in it. One that the player has lost would be asked again and again, and hold up all others.
    /// </summary>
    static bool CanAnswer(string id) => !LChat.HasMucRoomFormat(id) || LChatRoomMgr.I.IsRoomConnected(id);

    static void Ask(string id, Channel channel)
    {
        var pull = channel.Pull;
        pull.AskedAt = Clock.RealTime;
        if (pull.MissedSince is { } since)
        {
            LChat.I.GetHistoryMessageByTimeStamp(id, since, isAfter: true, PageSize);
            return;
        }

        pull.WantsOlder = false;
        pull.Before = channel.Lines.Find(line => !line.pinnedMessage)?.rawMessage.timeStamp ?? GameTime.UtcTicks + overlap;
        LChat.I.GetHistoryMessageByTimeStamp(id, EndFor(pull.Before), isAfter: false, PageSize);
    }

    /// <summary>
    /// Some services cut their times to whole seconds but compare the exact ones, so the rest of that second is asked for again.
    /// </summary>
    static long EndFor(long oldest) => oldest % TimeSpan.TicksPerSecond == 0 ? oldest + TimeSpan.TicksPerSecond : oldest;

    /// <summary>Tells whoever waits. One who asks again at that waits for the next answer.</summary>
    static void Finish(string channelId, Pull pull, bool success)
    {
        var waiting = pull.Waiting;
        pull.Waiting = null;
        pull.AskedAt = null;
        waiting?.Invoke(channelId, success);
    }

    /// <summary>How far a channel's history has been asked for. Times are ticks, UTC, unless said.</summary>
    sealed class Pull
    {
        /// <summary>In seconds of real time; null while no question is under way.</summary>
        public float? AskedAt { get; set; }

        public bool WantsOlder { get; set; }
        public long Before { get; set; }

        /// <summary>The time after which lines may have been missed, since the client was cut off.</summary>
        public long? MissedSince { get; set; }

        /// <summary>Whether the archive holds nothing older.</summary>
        public bool IsComplete { get; set; }

        public Action<string, bool>? Waiting { get; set; }

        /// <summary>Notes what is left to ask for after a page has come.</summary>
        public void GoOnFrom(ChatMessage[] page)
        {
            if (MissedSince is not { } since)
            {
                IsComplete = !page.Any(message => message.timeStamp < Before);
                return;
            }

            // A page that brings nothing later than what was asked for is the last.
            long last = page.Length == 0 ? 0 : page.Max(message => message.timeStamp);
            MissedSince = last > since ? last : null;
        }
    }
}
