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
            pull.WantOlder(onFinish);
        else if (onFinish != null)
            NTimer.CountDown(0, () => onFinish(channelID, false));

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
            channel.Pull.WantMissed(since: newest.rawMessage.timeStamp - overlap);
            return;
        }

        // The archive may have been empty when it was asked last, but somebody can have written since.
        channel.Pull.Reopen();
        PullNextHistoryMessage(channelID);
    }

    /// <summary>Runs once a frame.</summary>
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

            if (channel.Pull.HasQuestion && CanAnswer(id))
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

        AddPage(with, page, isOlder: !pull.Question.IsForMissed);

        // What was missed while the connection was away stands before the player's eyes now.
        if (ShownChat.I.Channel == with)
            ClearUnRead(with);
        else
            SaveUnRead(with);

        pull.GoOnFrom(page);
        pull.Finish(with, success: true);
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
        var oldest = channel.Lines.Find(line => !line.pinnedMessage);
        var (time, isForMissed) = channel.Pull.Begin(oldest?.rawMessage.timeStamp ?? GameTime.UtcTicks + overlap);
        LChat.I.GetHistoryMessageByTimeStamp(id, isForMissed ? time : EndFor(time), isAfter: isForMissed, PageSize);
    }

    /// <summary>
    /// Some services cut their times to whole seconds but compare the exact ones, so the rest of that second is asked for again.
    /// </summary>
    static long EndFor(long oldest) => oldest % TimeSpan.TicksPerSecond == 0 ? oldest + TimeSpan.TicksPerSecond : oldest;

    /// <summary>What a channel's archive is asked for: lines before a time, or those after it that were missed.</summary>
    readonly record struct PullQuestion(long Time, bool IsForMissed);

    /// <summary>How far a channel's history has been asked for. Times are ticks, UTC, unless said.</summary>
    sealed class Pull
    {
        /// <summary>In seconds of real time; null while no question is under way.</summary>
        float? askedAt;

        bool wantsOlder;

        /// <summary>The time after which lines may have been missed, since the client was cut off.</summary>
        long? missedSince;

        Action<string, bool>? waiting;

        /// <summary>The latest one.</summary>
        public PullQuestion Question { get; private set; }

        /// <summary>Whether the archive holds nothing older.</summary>
        public bool IsComplete { get; private set; }

        public bool IsOverdue => askedAt is { } time && Clock.RealTime - time > PullTimeout;

        /// <summary>Whether there is something to ask, and no question under way.</summary>
        public bool HasQuestion => askedAt == null && (wantsOlder || missedSince != null);

        public void WantOlder(Action<string, bool>? onFinish)
        {
            wantsOlder = true;
            waiting += onFinish;
        }

        public void WantMissed(long since) => missedSince = since;

        public void Reopen() => IsComplete = false;

        /// <summary>Gives the next question. What was missed comes first.</summary>
        /// <param name="oldest">The time of the oldest line that is there.</param>
        public PullQuestion Begin(long oldest)
        {
            askedAt = Clock.RealTime;
            Question = missedSince is { } since ? new(since, IsForMissed: true) : new(oldest, IsForMissed: false);
            if (!Question.IsForMissed) wantsOlder = false;
            return Question;
        }

        /// <summary>Notes what is left to ask for after a page has come.</summary>
        public void GoOnFrom(ChatMessage[] page)
        {
            if (!Question.IsForMissed)
            {
                IsComplete = !page.Any(message => message.timeStamp < Question.Time);
                return;
            }

            // The client was cut off once more, and that is still to be asked.
            if (missedSince != Question.Time) return;

            // A page that brings nothing later than what was asked for is the last.
            long last = page.Length == 0 ? 0 : page.Max(message => message.timeStamp);
            missedSince = last > Question.Time ? last : null;
        }

        /// <summary>Tells whoever waits. One who asks again at that waits for the next answer.</summary>
        public void Finish(string channelId, bool success)
        {
            var told = waiting;
            waiting = null;
            askedAt = null;
            told?.Invoke(channelId, success);
        }
    }
}
