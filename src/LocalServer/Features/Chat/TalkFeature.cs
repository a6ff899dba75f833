using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>The kind of answer that a message gets. The neighbours' phrases are grouped by it as well.</summary>
enum Mood { Rest, Greeting, Question, Thanks, Newcomer, Private, Raided }

/// <summary>Generates what the neighbours say. None of it is saved: it follows from the time, and from what players have said.</summary>
sealed partial class TalkFeature(World world, NeighbourFeature neighbours, AllianceBookFeature book)
{
    /// <summary>Number of neighbours who talk in the public rooms.</summary>
    const int RegularCount = 20;

    /// <summary>In milliseconds: neighbours make small talk once in each span.</summary>
    const long SmallTalkInterval = 330_000;

    /// <summary>
    /// In milliseconds: the latest start of a message within its span, so that there are 3 to 8 minutes between two of them.
    /// </summary>
    const long MaxStartDelay = 150_000;

    /// <summary>Once in this many spans, a message can be a greeting for the time of day, and a person on another server writes.</summary>
    const int IntervalsPerRareLine = 4;

    /// <summary>In milliseconds: how far back the neighbours' small talk can be read.</summary>
    public const long HistoryDuration = 7_200_000;

    /// <summary>In milliseconds: minimum time until the first answer.</summary>
    const long ThinkingDelay = 8_000;

    /// <summary>In milliseconds: average time between two answers.</summary>
    const long TypingDelay = 6_000;

    /// <summary>
    /// In milliseconds: minimum time between two messages that get answers. It doesn't apply to private messages, or to a player's first.
    /// </summary>
    const long AnswerInterval = 30_000;

    /// <summary>In milliseconds: after a message by one player, neighbours don't answer any others for this long.</summary>
    const long PlayerReplyWindow = 120_000;

    readonly Phrases phrases = new(world.Tables);

    /// <summary>For each conversation, when this was last determined, and when each neighbour had last spoken by then.</summary>
    readonly Dictionary<string, (long Time, Dictionary<long, long> SpokenAt)> lastSpoken = [];

    /// <summary>The neighbours who appear in the public rooms and in the feed: a selection from weak to strong.</summary>
    public IReadOnlyList<Neighbour> Regulars =>
        field ??= [.. Enumerable.Range(0, RegularCount).Select(place => neighbours.All[place * (neighbours.All.Count / RegularCount)])];

    /// <summary>Returns what the neighbours say in a conversation between two times, in the listener's language.</summary>
    /// <param name="said">What players have said in the same conversation.</param>
    public IEnumerable<ChatLine> LinesBetween(string talk, IReadOnlyList<ChatLine> said, Player listener, long after, long until) =>
        Remarks(talk, said, after, until).OrderBy(remark => remark.Time).Select(remark => remark.ToLine(listener.SpeaksChinese));

    IEnumerable<Remark> Remarks(string talk, IReadOnlyList<ChatLine> said, long after, long until) =>
        SmallTalk(talk, after, until).Concat(Answers(talk, said, after, until));

    /// <summary>Returns when a neighbour last said something in a conversation, in milliseconds; 0 if not recently.</summary>
    /// <param name="said">What players have said in the same conversation.</param>
    public long LastSpokeAt(long neighbourId, string talk, IReadOnlyList<ChatLine> said)
    {
        const long fresh = 2000;
        long now = world.NowMilliseconds;
        if (!lastSpoken.TryGetValue(talk, out var cached) || Math.Abs(now - cached.Time) > fresh)
        {
            var timesOfEach = Remarks(talk, said, now - HistoryDuration, now).GroupBy(remark => remark.Speaker.Id, remark => remark.Time);
            cached = (now, timesOfEach.ToDictionary(times => times.Key, times => times.Max()));
            lastSpoken[talk] = cached;
        }

        return cached.SpokenAt.GetValueOrDefault(neighbourId);
    }

    /// <summary>Decides whether and how neighbours answer a player's message.</summary>
    public ChatLine PlanAnswers(string talk, IReadOnlyList<ChatLine> said, ChatLine line, string text)
    {
        var speakers = SpeakersIn(talk, line.Time);
        int answers = speakers is [] ? 0 : CountAnswers(talk, said, line);
        var turns = Enumerable.Range(0, answers).Select(answer => FixedDice.TakeTurns(speakers.Count, line.Time + answer));
        long[] answering = [.. turns.Select(turn => speakers[turn].Id)];
        return line with
        {
            Answers = answers,
            AnsweredBy = answering,
            Mood = IsPrivate(talk) ? PrivateMood(text, line.Speaker, answering) : MoodOf(text),
        };
    }

    /// <summary>
    /// Returns the mood for a private answer. Neighbours whom the player has recently attacked aren't in the mood for small talk.
    /// </summary>
    Mood PrivateMood(string text, long speaker, long[] answering)
    {
        var wars = world.Alliances.Peek<WarRecords>();
        if (Array.Exists(answering, id => wars.HasGrudge(id, speaker, world.NowMilliseconds)))
            return Mood.Raided;

        var mood = MoodOf(text);
        return mood == Mood.Rest ? Mood.Private : mood;
    }

    int CountAnswers(string talk, IReadOnlyList<ChatLine> said, ChatLine line)
    {
        if (talk == ChatAddress.CrossServer) return 0;

        bool playersTalk = said.Any(other => other.Speaker != line.Speaker && line.Time - other.Time < PlayerReplyWindow);
        if (playersTalk) return 0;
        if (IsPrivate(talk)) return 1;

        bool isFirst = said.All(earlier => earlier.Speaker != line.Speaker || earlier.Mood == Mood.Newcomer);
        if (isFirst) return 2;

        bool wasAnswered = said.Any(earlier => earlier.Answers > 0 && line.Time - earlier.Time < AnswerInterval);
        return !wasAnswered && world.Random.Next(3) == 0 ? 1 : 0;
    }

    IEnumerable<Remark> SmallTalk(string talk, long after, long until)
    {
        if (OccasionOf(talk) is not { } occasion) yield break;

        after = Math.Max(after, world.NowMilliseconds - HistoryDuration);
        for (long span = after / SmallTalkInterval; span <= until / SmallTalkInterval; span++)
        {
            long time = span * SmallTalkInterval + (long)(FixedDice.Roll("small talk", span) * MaxStartDelay);
            if (time <= after || time > until) continue;

            // Nobody talks to themselves.
            var speakers = SpeakersIn(talk, time);
            if (speakers.Count < 2) continue;

            // People on other servers don't write often.
            if (talk == ChatAddress.CrossServer && span % IntervalsPerRareLine != 0) continue;

            // Some phrases mention another neighbour.
            int speaker = FixedDice.TakeTurns(speakers.Count, span);
            int other = (speaker + 1) % speakers.Count;
            yield return new Remark(time, speakers[speaker], PhraseFor(talk, occasion, span, time), speakers[other].Name);
        }
    }

    Phrase PhraseFor(string talk, string occasion, long span, long time)
    {
        // People on other servers may be in another time zone, so they don't greet by the time of day.
        if (talk == ChatAddress.CrossServer) return phrases.Draw(occasion, span / IntervalsPerRareLine);

        // Shift the phrases, so that the alliances don't all say the same thing at the same time.
        long shift = ChatAddress.AllianceOf(talk) * 13;
        string? greeting = span % IntervalsPerRareLine == 0 ? GreetingAt(time) : null;
        return greeting == null ? phrases.Draw(occasion, span + shift) : phrases.Draw(greeting, span / IntervalsPerRareLine + shift);
    }

    /// <summary>Returns the occasion for small talk in a room; null for a private conversation, where neighbours only answer.</summary>
    static string? OccasionOf(string talk) =>
        talk == ChatAddress.World ? "world"
        : talk == ChatAddress.CrossServer ? "cross"
        : ChatAddress.AllianceOf(talk) > 0 ? "alliance"
        : null;

    static bool IsPrivate(string talk) => OccasionOf(talk) == null;

    /// <summary>Returns the occasion for a greeting in the morning or a goodbye in the evening, in local time; otherwise null.</summary>
    static string? GreetingAt(long time) => DateTimeOffset.FromUnixTimeMilliseconds(time).LocalDateTime.Hour switch
    {
        >= 6 and < 10 => "morning",
        >= 21 => "evening",
        _ => null,
    };

    IEnumerable<Remark> Answers(string talk, IReadOnlyList<ChatLine> said, long after, long until)
    {
        foreach (var line in said)
        {
            for (int i = 0; i < line.Answers; i++)
            {
                long time = line.Time + ThinkingDelay + i * TypingDelay + (long)(FixedDice.Roll("answer", line.Time, i) * TypingDelay);
                if (time <= after || time > until) continue;
                if (SpeakerOf(talk, line, i) is not { } speaker) continue;

                // Players don't like to be addressed by a name that the game has made up for them.
                var answered = world.TryFindPlayer(line.Speaker);
                bool isNamed = answered is { Biography.FreeRenames: 0 };
                string occasion = $"{line.Mood}".ToLowerInvariant();
                Predicate<Phrase>? fits = isNamed ? null : static phrase => !phrase.MentionsPlayer;
                var phrase = phrases.Draw(occasion, line.AnswersBefore + i, fits);
                yield return new Remark(time, speaker, phrase, answered?.Head.name ?? "");
            }
        }
    }

    /// <summary>Returns the neighbour who gives an answer. Welcomes, and messages saved by earlier versions, don't name them.</summary>
    Neighbour? SpeakerOf(string talk, ChatLine line, int answer)
    {
        if (line.AnsweredBy is not []) return neighbours.Find(line.AnsweredBy[answer]);

        var speakers = SpeakersIn(talk, line.Time);
        return speakers is [] ? null : speakers[FixedDice.TakeTurns(speakers.Count, line.Time + answer)];
    }

    /// <summary>Returns the neighbours who can take part in a conversation at the given time.</summary>
    IReadOnlyList<Neighbour> SpeakersIn(string talk, long time)
    {
        if (IsPrivate(talk)) return [.. PartnersIn(talk).Select(neighbours.Find).OfType<Neighbour>()];

        long allianceId = ChatAddress.AllianceOf(talk);
        if (allianceId == 0) return Regulars;

        return book.Find(allianceId) is { } alliance ? book.NeighboursAt(alliance, time) : [];
    }

    IEnumerable<long> PartnersIn(string talk) =>
        ChatAddress.IsRoom(talk) ? world.Chats.Peek<PrivateRooms>().Find(talk)?.Members ?? [] : ChatLog.PartnersOf(talk);

    static Mood MoodOf(string text) =>
        Greeting().IsMatch(text) ? Mood.Greeting
        : Thanks().IsMatch(text) ? Mood.Thanks
        : text.TrimEnd().EndsWith('?') || text.TrimEnd().EndsWith('？') ? Mood.Question
        : Mood.Rest;

    [GeneratedRegex(@"^\W*(hi|hello|hey|good (morning|day|evening)|morning|evening)\b|^\W*(你好|大家好|嗨|早)", RegexOptions.IgnoreCase)]
    private static partial Regex Greeting();

    [GeneratedRegex(@"\b(thanks|thank you|thx)\b|谢谢|多谢", RegexOptions.IgnoreCase)]
    private static partial Regex Thanks();

    /// <summary>What a neighbour says and when, before it is written in the language of a listener.</summary>
    sealed record Remark(long Time, Neighbour Speaker, Phrase Phrase, string MentionedName)
    {
        /// <summary>Returns the message as a player's client would have sent it.</summary>
        public ChatLine ToLine(bool inChinese)
        {
            string id = $"{Speaker.Id}_{Time}";
            var text = Phrase.Fill(Speaker.StageAt(DateTimeOffset.FromUnixTimeMilliseconds(Time)), MentionedName);
            var meta = new { playerID = Speaker.Id, playerName = Speaker.Name, uniqueMessageID = id, reportDic = new { } };
            return new ChatLine(Time, Speaker.Id, id, ChatLine.Write(text[inChinese ? "zh_CN" : "en"], text, meta));
        }
    }
}
