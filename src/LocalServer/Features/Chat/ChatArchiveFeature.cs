using System.Globalization;
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>Saves what players say, and serves the chat history page by page.</summary>
sealed class ChatArchiveFeature(World world, TalkFeature neighbours, FileFeature files)
{
    const int MaxPageSize = 20;

    ChatLog History => world.Chats.Peek<ChatLog>();

    /// <summary>The history, for changing it.</summary>
    ChatLog WritableHistory => world.Chats.Get<ChatLog>();

    public ChatLine Add(string talk, long speaker, XElement stanza, string text)
    {
        string content = string.Concat(ChatLine.PartsOf(stanza).Select(element => element.ToString(SaveOptions.DisableFormatting)));
        var line = new ChatLine(world.NowMilliseconds, speaker, stanza.Id ?? Stanza.NewId(), content)
        {
            Answered = (string?)stanza.Attribute("tid") ?? "",
        };

        // Notices by the room itself have no speaker.
        ChatLine[] said = [.. History.In(talk).Where(earlier => earlier.Speaker > 0)];
        return WritableHistory.Add(talk, neighbours.PlanAnswers(talk, said, line, text));
    }

    /// <summary>
    /// Returns the message if its speaker has sent it before; otherwise null. Later messages may contain the same number, because an answer
    /// quotes what it refers to.
    /// </summary>
    public ChatLine? FindSent(string talk, long speaker, string number)
    {
        if (number == "") return null;

        var own = History.In(talk).Where(line => line.Speaker == speaker);
        return own.FirstOrDefault(line => line.Content.Contains(number, StringComparison.Ordinal));
    }

    /// <summary>Saves a notice by the room itself.</summary>
    public ChatLine AddNotice(string talk, string content) =>
        WritableHistory.Add(talk, new ChatLine(world.Moment, Speaker: 0, Stanza.NewId(), content));

    /// <summary>Makes a neighbour greet a player who is there for the first time.</summary>
    public void Welcome(string talk, long playerId) =>
        WritableHistory.Add(talk, new ChatLine(world.NowMilliseconds, playerId, "", "") { Answers = 1, Mood = Mood.Newcomer });

    /// <summary>Returns what the neighbours say in a conversation between two times.</summary>
    public IEnumerable<ChatLine> NeighbourLines(string talk, Player listener, long after, long until) =>
        neighbours.LinesBetween(talk, History.In(talk), listener, after, until);

    /// <inheritdoc cref="TalkFeature.LastSpokeAt"/>
    public long LastSpokeAt(long neighbourId, string talk) => neighbours.LastSpokeAt(neighbourId, talk, History.In(talk));

    public void Answer(ChatGuest guest, XElement question, XElement query)
    {
        string with = PartnerIn(question, query);
        bool isRoom = ChatAddress.IsRoom(with);
        string talk = isRoom ? with : ChatLog.TalkOf(guest.PlayerId, ChatAddress.PlayerOf(with));
        if (isRoom && !guest.Rooms.Contains(with))
        {
            guest.Send(question.ToError("forbidden"));
            return;
        }

        var page = PageOf(LinesOf(talk, guest.PlayerId), TimeIn(query, "start"), TimeIn(query, "end"));
        foreach (var line in page) guest.Send(ToResult(talk, line, guest, query));

        var ends = new XElement(Ns.Page + "set");
        if (page is not [])
        {
            ends.Add(new XElement(Ns.Page + "first", page[0].Time));
            ends.Add(new XElement(Ns.Page + "last", page[^1].Time));
        }

        guest.Send(question.ToResult(new XElement(Ns.Archive + "fin", ends)));
    }

    /// <summary>Returns the address of the room or account whose history is requested.</summary>
    static string PartnerIn(XElement question, XElement query)
    {
        if (question.To is { } room && ChatAddress.IsRoom(room)) return room;

        return Field(query, "with") ?? "";
    }

    /// <summary>Returns the last messages before the end; if a start is given, the first ones from there on.</summary>
    static ChatLine[] PageOf(IEnumerable<ChatLine> lines, long? start, long? end)
    {
        var matching = lines.Where(line => line.Time >= (start ?? 0) && line.Time < (end ?? long.MaxValue));
        return start == null ? [.. matching.TakeLast(MaxPageSize)] : [.. matching.Take(MaxPageSize)];
    }

    IEnumerable<ChatLine> LinesOf(string talk, long reader) => History.In(talk)
        .Where(line => !line.IsSilent)
        .Select(line => line with { Content = files.WithCurrentAddresses(line.Content) })
        .Concat(NeighbourLines(talk, world.FindPlayer(reader)!, after: 0, until: world.NowMilliseconds))
        .OrderBy(line => line.Time);

    static XElement ToResult(string talk, ChatLine line, ChatGuest guest, XElement query)
    {
        string? room = ChatAddress.IsRoom(talk) ? talk : null;
        string listener = room ?? ChatAddress.OfPlayer(ChatLog.PartnersOf(talk).First(partner => partner != line.Speaker));
        var forwarded = new XElement(Ns.Forward + "forwarded",
            new XElement(Ns.Delay + "delay", new XAttribute("stamp", line.Stamp)),
            line.ToStanza(talk, listener));
        return new XElement(Ns.Client + "message",
            new XAttribute("id", Stanza.NewId()),
            new XAttribute("from", room ?? ChatAddress.OfPlayer(guest.PlayerId)),
            new XAttribute("to", guest.Address),
            new XElement(Ns.Archive + "result", query.Attribute("queryid"), new XAttribute("id", line.Time), forwarded));
    }

    static long? TimeIn(XElement query, string field) =>
        DateTimeOffset.TryParse(Field(query, field), CultureInfo.InvariantCulture, out var time) ? time.ToUnixTimeMilliseconds() : null;

    static string? Field(XElement query, string name)
    {
        var fields = query.Descendants(Ns.Form + "field");
        return (string?)fields.FirstOrDefault(field => (string?)field.Attribute("var") == name)?.Element(Ns.Form + "value");
    }
}

/// <summary>What players have said, and the notices of rooms, by room or by pair of people.</summary>
sealed class ChatLog
{
    /// <summary>Maximum number of messages that are kept per conversation.</summary>
    const int MaxLines = 500;

    /// <summary>
    /// Maximum number of characters that are kept in all conversations together, since each new message rewrites the file.
    /// </summary>
    const int MaxTotalLength = 2_000_000;

    readonly Dictionary<string, List<ChatLine>> talks = [];

    /// <summary>Returns the name of a conversation between two people, regardless of their order.</summary>
    public static string TalkOf(long one, long other) => $"{Math.Min(one, other)} {Math.Max(one, other)}";

    /// <summary>The reverse of <see cref="TalkOf"/>.</summary>
    public static long[] PartnersOf(string talk) => [.. talk.Split(' ').Select(id => long.Parse(id, CultureInfo.InvariantCulture))];

    public IReadOnlyList<ChatLine> In(string talk) => talks.GetValueOrDefault(talk, []);

    public ChatLine Add(string talk, ChatLine line)
    {
        var lines = talks.GetOrAdd(talk);
        if (lines is [.., var last])
            line = line with { Time = Math.Max(line.Time, last.Time + 1), AnswersBefore = last.AnswersBefore + last.Answers };

        lines.Add(line);
        if (lines.Count > MaxLines) lines.RemoveAt(0);
        while (talks.Values.Sum(LengthOf) > MaxTotalLength) talks.Values.MaxBy(LengthOf)!.RemoveAt(0);
        return line;
    }

    static int LengthOf(List<ChatLine> lines) => lines.Sum(line => line.Content.Length);
}
