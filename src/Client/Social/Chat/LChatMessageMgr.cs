using System.Text.RegularExpressions;

namespace Logic;

/// <summary>
/// The lines of every channel: in a room all that is said there, between two players both sides. A channel goes by the address of the room
/// or of the other player. What the player writes stands in sight at once, and counts as said when it comes back.
/// </summary>
public sealed partial class LChatMessageMgr : SessionIns<LChatMessageMgr>
{
    readonly Dictionary<string, Channel> channels = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>In seconds, for all channels.</summary>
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

    /// <summary>What the player has written and nobody has heard yet, oldest first.</summary>
    public IReadOnlyList<UnAckedMessage> GetUnAckedMessages(string channelID) => ChannelOf(channelID).Unheard;

    public bool IsUnAckedMessage(string channelID, string uniqueID) =>
        ChannelOf(channelID).Unheard.Exists(line => line.message.uniqueID == uniqueID);

    public void UpdateCD(float seconds) => sendCD = seconds;

    /// <summary>Whole seconds until the player may write there again; 0 at once.</summary>
    public int GetSendMessageLeftCD(string channelID)
    {
        if (ChannelOf(channelID).LastSent is not { } last) return 0;

        float left = sendCD - (Clock.RealTime - last);
        return Math.Max(0, (int)MathF.Ceiling(left));
    }

    /// <summary>Whether the player may write there again. If not, a toast says how long to wait.</summary>
    public bool MayWriteOrSayWhen(string channelID)
    {
        int left = GetSendMessageLeftCD(channelID);
        if (left > 0) FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", left));
        return left == 0;
    }

    /// <summary>What is left of a line when it goes out.</summary>
    public static string WithoutTags(string words) => Tags().Replace(words, "");

    /// <summary>Sends a line with its translations. False, and a toast, when it can't go out now.</summary>
    public bool SendTextMessage(string to, MsgType messageType, string body)
    {
        string text = WithoutTags(body);
        if (!MayWriteOrSayWhen(to)) return false;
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

    /// <summary>Sends what players share: places, letters, calls to a rally.</summary>
    public bool SendUserDefinedMessage(string to, MsgType messageType, string data)
    {
        if (!MayWriteOrSayWhen(to)) return false;

        var value = PayloadHelper.CreateUserDefinedPayloadValue(data);
        Send(to, messageType, value, Preview(to, messageType, value, CreateMeta(to)));
        return true;
    }

    /// <summary>Sends a picture, a sound or a video, once it is uploaded.</summary>
    public bool SendFileTypeMessage(string to, MsgType messageType, PayloadType payloadType, byte[] data, string describe)
    {
        if (!MayWriteOrSayWhen(to)) return false;

        string placeholder = LFeed.I.NextFakeCDNUrl;
        LFeed.I.CacheCDNData(placeholder, data);
        var preview = Preview(to, messageType, ValueFor(placeholder), CreateMeta(to));
        DataTransferMgr.UploadData(data, OnUploaded, _ => Refuse(to, preview), folderPrefix: "chat");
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
        Hear(message.from, new WrapedMessage(message) { pinnedMessage = pinnedMessage });

    /// <summary>Called when the service has sent a line back. It won't be sent again.</summary>
    public void OnRefused(ChatMessage refused)
    {
        foreach (var (id, channel) in channels)
        {
            if (channel.Unheard.Find(line => line.sentId == refused.id) is not { } line) continue;

            Refuse(id, line);
            return;
        }
    }

    void Refuse(string channelId, UnAckedMessage line)
    {
        ChannelOf(channelId).Unheard.Remove(line);
        EventMgr.FireEvent(TEventType.ChatMessageRefused, channelId, line.message);
        FloatTips.FloatMsg(LSocialReportMgr.I.ImIReported
            ? LocalizationMgr.Format("Player_Message_Report_Notice", "", LSocialReportMgr.I.FormateMuteTime)
            : LocalizationMgr.Get("Chat_refused"));
    }

    Channel ChannelOf(string id) => channels.GetOrAdd(id);

    void Hear(string channelId, WrapedMessage message)
    {
        var channel = ChannelOf(channelId);
        channel.Unheard.RemoveAll(line => line.message.uniqueID == message.uniqueID);
        if (channel.Add(message)) EventMgr.FireEvent(TEventType.ChatReceiveNewMsg, channelId, message);
    }

    /// <summary>
    /// Called when a line has gone out. A room repeats it to everybody, its author too; one between two players is shown from here.
    /// </summary>
    void OnSent(ChatMessage message)
    {
        if (message.messageType == MsgType.PeerToPeer) Hear(message.to, new WrapedMessage(message));
    }

    /// <summary>What every reader learns of the sender. The names are read by other players' programs.</summary>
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

        // Players of another server can't be looked up.
        if (to == LChatRoomMgr.I.SelfCrossServerChatRoomID)
            meta["chatServerPlayer"] = LSocialHelper.WriteOwnCard();
        return meta;
    }

    UnAckedMessage Preview(string to, MsgType messageType, PayloadValueBase value, Dictionary<string, object?> meta)
    {
        var channel = ChannelOf(to);
        channel.LastSent = Clock.RealTime;
        var line = new UnAckedMessage(new WrapedMessage(LChat.I.CreateChatMessage(to, messageType, value, meta)), meta);
        channel.Unheard.Add(line);
        EventMgr.FireEvent(TEventType.ChatCreatePreviewMessage, line.message);
        return line;
    }

    static void Send(string to, MsgType messageType, PayloadValueBase value, UnAckedMessage line)
    {
        line.value = value;
        line.sentId = LChat.I.SendMessage(to, messageType, value, line.meta);
    }

    /// <summary>Sends again what the last connection may have lost. Whoever has heard it knows it by its id.</summary>
    void Resend()
    {
        foreach (var (id, channel) in channels.ToArray())
        {
            foreach (var line in channel.Unheard.ToArray())
                if (line.value is { } value) Send(id, line.message.rawMessage.messageType, value, line);
        }
    }

    [GeneratedRegex(@"<\w+[^>]*>|</\w*>")]
    private static partial Regex Tags();

    /// <summary>One conversation.</summary>
    sealed class Channel
    {
        readonly HashSet<string> known = [];

        public List<WrapedMessage> Lines { get; } = [];
        public List<UnAckedMessage> Unheard { get; } = [];

        /// <summary>In seconds of real time.</summary>
        public float? LastSent { get; set; }

        public Pull Pull { get; } = new();

        /// <summary>Puts the line in by its time, before or behind others of the same time. False for one that is there.</summary>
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

/// <summary>A line of the player's that nobody has heard yet.</summary>
public sealed class UnAckedMessage(WrapedMessage message, Dictionary<string, object?> meta)
{
    public WrapedMessage message { get; } = message;

    internal Dictionary<string, object?> meta { get; } = meta;

    /// <summary>What was sent, and under which id; null while it is being translated or uploaded.</summary>
    internal PayloadValueBase? value { get; set; }

    internal string? sentId { get; set; }
}
