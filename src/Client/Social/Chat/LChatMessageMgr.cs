using System.Text.RegularExpressions;

namespace Logic;

/// <summary>
/// Messages of all channels. A channel is either a room or a conversation with another player, and is identified by the address of that
/// room or player. The player's own messages are displayed immediately. In rooms, they only count as sent once the room has echoed them.
/// </summary>
public sealed partial class LChatMessageMgr : SessionIns<LChatMessageMgr>
{
    readonly Dictionary<string, Channel> channels = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Cooldown in seconds between two messages in a channel.</summary>
    float sendCD = 5;

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.ChatOnLogin, OnSignedIn, this);
        EventMgr.RegisterEvent(TEventType.ChatOnReLogin, Resend, this);
        EventMgr.RegisterEvent(TEventType.OnSessionListInited, OnSessionListInited, this);
        EventMgr.RegisterEvent(TEventType.ChatMessageSendSuccess, OnSent, this);
    }

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<WrapedMessage> GetChannelRecord(string channelID) => ChannelOf(channelID).Lines;

    /// <summary>Returns the player's messages that haven't been confirmed yet, oldest first.</summary>
    public IReadOnlyList<UnAckedMessage> GetUnAckedMessages(string channelID) => ChannelOf(channelID).Unacknowledged;

    public bool IsUnAckedMessage(string channelID, string uniqueID) =>
        ChannelOf(channelID).Unacknowledged.Exists(line => line.message.uniqueID == uniqueID);

    public void UpdateCD(float seconds) => sendCD = seconds;

    /// <summary>Returns the remaining cooldown in whole seconds; 0 if the player can write now.</summary>
    public int GetSendMessageLeftCD(string channelID)
    {
        if (ChannelOf(channelID).LastSent is not { } last) return 0;

        float left = sendCD - (Clock.RealTime - last);
        return Math.Max(0, (int)MathF.Ceiling(left));
    }

    /// <summary>Whether the player can write in this channel now. If not, a toast shows the remaining time.</summary>
    public bool CheckCanWrite(string channelID)
    {
        int left = GetSendMessageLeftCD(channelID);
        if (left > 0) FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", left));
        return left == 0;
    }

    /// <summary>Returns the text without rich-text tags, as it is sent.</summary>
    public static string WithoutTags(string text) => Tags().Replace(text, "");

    /// <summary>Sends a message with its translations. If that isn't possible now, shows a toast and returns false.</summary>
    public bool SendTextMessage(string to, MsgType messageType, string body)
    {
        string text = WithoutTags(body);
        if (!CheckCanWrite(to)) return false;
        if (text == "")
        {
            FloatTips.FloatKey("MAIL_neet_content");
            return false;
        }

        var meta = CreateMeta(to);
        var preview = Preview(to, messageType, PayloadHelper.CreateTextPayloadValue(text), meta);
        LSocialHelper.Translate(
            text, translated => Send(to, messageType, PayloadHelper.CreateTextPayloadValue(text, translated), preview));
        return true;
    }

    /// <summary>Sends shared game content, such as locations, letters and calls to a rally.</summary>
    public bool SendUserDefinedMessage(string to, MsgType messageType, string data)
    {
        if (!CheckCanWrite(to)) return false;

        var value = PayloadHelper.CreateUserDefinedPayloadValue(data);
        Send(to, messageType, value, Preview(to, messageType, value, CreateMeta(to)));
        return true;
    }

    /// <summary>Uploads a picture, sound or video, then sends it.</summary>
    public bool SendFileTypeMessage(string to, MsgType messageType, PayloadType payloadType, byte[] data, string describe)
    {
        if (!CheckCanWrite(to)) return false;

        string placeholder = LFeed.I.NextFakeCDNUrl;
        LFeed.I.CacheCDNData(placeholder, data);
        var preview = Preview(to, messageType, ValueFor(placeholder), CreateMeta(to));
        DataTransferMgr.UploadData(data, OnUploaded, _ => MarkRefused(to, preview), folderPrefix: "chat");
        return true;

        void OnUploaded(string url)
        {
            LFeed.I.ReplaceFakeCDNUrlWithReal(placeholder, url);
            Send(to, messageType, ValueFor(url), preview);
        }

        PayloadValueBase ValueFor(string url) => payloadType switch
        {
            PayloadType.ImageType => PayloadHelper.CreateImagePayloadValue(url, describe),
            PayloadType.AudioType => PayloadHelper.CreateAudioPayloadValue(url),
            PayloadType.VideoType => PayloadHelper.CreateVideoPayloadValue(url),
            _ => throw new ArgumentException($"{payloadType} has no file."),
        };
    }

    public void OnReceiveMessage(ChatMessage message, bool pinnedMessage = false) =>
        ReceiveMessage(message.from, new WrapedMessage(message) { pinnedMessage = pinnedMessage });

    /// <summary>Called when the service has refused a message. It isn't sent again.</summary>
    public void OnRefused(ChatMessage refused)
    {
        foreach (var (id, channel) in channels)
        {
            if (channel.Unacknowledged.Find(line => line.sentId == refused.id) is not { } line) continue;

            MarkRefused(id, line);
            return;
        }
    }

    void MarkRefused(string channelId, UnAckedMessage line)
    {
        ChannelOf(channelId).Unacknowledged.Remove(line);
        EventMgr.FireEvent(TEventType.ChatMessageRefused, channelId, line.message);
        FloatTips.FloatMsg(LSocialReportMgr.I.ImIReported
            ? LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime)
            : LocalizationMgr.Get("Chat_refused"));
    }

    Channel ChannelOf(string id) => channels.GetOrAdd(id);

    void ReceiveMessage(string channelId, WrapedMessage message)
    {
        var channel = ChannelOf(channelId);
        channel.Unacknowledged.RemoveAll(line => line.message.uniqueID == message.uniqueID);
        if (channel.Add(message)) EventMgr.FireEvent(TEventType.ChatReceiveNewMsg, channelId, message);
    }

    /// <summary>
    /// Called when a message has been sent. Rooms echo it to the sender. A message to a single player isn't echoed, so it is added here.
    /// </summary>
    void OnSent(ChatMessage message)
    {
        if (message.messageType == MsgType.PeerToPeer) ReceiveMessage(message.to, new WrapedMessage(message));
    }

    /// <summary>Returns information about the sender for all readers. Other players' clients depend on the names of the values.</summary>
    static Dictionary<string, object?> CreateMeta(string to)
    {
        var player = LPlayer.I;
        var meta = new Dictionary<string, object?>
        {
            ["playerID"] = player.PlayerID,
            ["playerName"] = player.PlayerName,
            ["uniqueMessageID"] = $"{player.PlayerID}_{Guid.NewGuid():N}",
            ["reportDic"] = new Dictionary<string, object?>(),
            ["kingWarOfficial"] = player.ThroneWarPositionId,
        };

        // Players can't be looked up from another server, so include the necessary data.
        if (to == LChatRoomMgr.I.SelfCrossServerChatRoomID)
            meta["chatServerPlayer"] = LSocialHelper.WriteOwnPlayerData();
        return meta;
    }

    UnAckedMessage Preview(string to, MsgType messageType, PayloadValueBase value, Dictionary<string, object?> meta)
    {
        var channel = ChannelOf(to);
        channel.LastSent = Clock.RealTime;
        var line = new UnAckedMessage(new WrapedMessage(LChat.I.CreateChatMessage(to, messageType, value, meta)), meta);
        channel.Unacknowledged.Add(line);
        EventMgr.FireEvent(TEventType.ChatCreatePreviewMessage, line.message);
        return line;
    }

    static void Send(string to, MsgType messageType, PayloadValueBase value, UnAckedMessage line)
    {
        line.value = value;
        line.sentId = LChat.I.SendMessage(to, messageType, value, line.meta);
    }

    /// <summary>Resends messages that may have been lost with the previous connection. Their ids prevent duplicates.</summary>
    void Resend()
    {
        foreach (var (id, channel) in channels.ToArray())
        {
            foreach (var line in channel.Unacknowledged.ToArray())
                if (line.value is { } value) Send(id, line.message.rawMessage.messageType, value, line);
        }
    }

    [GeneratedRegex(@"<\w+[^>]*>|</\w*>")]
    private static partial Regex Tags();

    /// <summary>A conversation.</summary>
    sealed class Channel
    {
        readonly HashSet<string> known = [];

        public List<WrapedMessage> Lines { get; } = [];
        public List<UnAckedMessage> Unacknowledged { get; } = [];

        /// <summary>When the player last wrote something, in seconds of real time; null if they haven't in this session.</summary>
        public float? LastSent { get; set; }

        public Pull Pull { get; } = new();

        /// <summary>Inserts a message by time, before or after others with the same time. Returns false if its id is known.</summary>
        public bool Add(WrapedMessage message, bool goesBefore = false)
        {
            if (message.uniqueID != "" && !known.Add(message.uniqueID)) return false;

            long time = message.rawMessage.timeStamp - (goesBefore ? 1 : 0);
            int before = Lines.FindLastIndex(line => line.rawMessage.timeStamp <= time);
            Lines.Insert(before + 1, message);
            return true;
        }
    }
}

/// <summary>A message from the player that hasn't been confirmed yet.</summary>
public sealed class UnAckedMessage(WrapedMessage message, Dictionary<string, object?> meta)
{
    public WrapedMessage message { get; } = message;

    internal Dictionary<string, object?> meta { get; } = meta;

    /// <summary>The payload that was sent; null while it is being translated or uploaded.</summary>
    internal PayloadValueBase? value { get; set; }

    internal string? sentId { get; set; }
}
