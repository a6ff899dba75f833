using System.Text.RegularExpressions;

namespace LocalServer;

/// <summary>What an answer depends on. The texts of the neighbours are sorted by it too.</summary>
enum Mood { Rest, Greeting, Question, Thanks, Newcomer, Private, Raided }

/// <summary>What the neighbours say. Nothing of it is stored: it follows from the clock, and from what the players have said.</summary>
sealed partial class TalkFeature(World world, NeighbourFeature neighbours, AllianceBookFeature book)
{
    /// <summary>How many of the neighbours are to be met in World.</summary>
    const int RegularCount = 20;

    /// <summary>In milliseconds. Each span brings one line of small talk.</summary>
    const long Span = 330_000;

    /// <summary>In milliseconds: how far into its span a line may come. So two are 3 to 8 minutes apart.</summary>
    const long Drift = 150_000;

    /// <summary>In one span of this many, a line may be a greeting by the time of day, and somebody far away writes.</summary>
    const int RareSpans = 4;

    /// <summary>In milliseconds: how far back newcomers can read.</summary>
    public const long Memory = 7_200_000;

    /// <summary>In milliseconds: nobody answers at once.</summary>
    const long Thinking = 8_000;

    /// <summary>In milliseconds, from one answer to the next: two don't speak together.</summary>
    const long Typing = 6_000;

    /// <summary>In milliseconds, from one line that is answered to the next.</summary>
    const long AnswersApart = 30_000;

    /// <summary>In milliseconds: players who answer each other so soon are left alone.</summary>
    const long TalkOfPlayers = 120_000;

    readonly Phrases phrases = new(world.Tables);

    /// <summary>For each talk, when it was asked for last, and when each neighbour had last spoken by then.</summary>
    readonly Dictionary<string, (long Time, Dictionary<long, long> Words)> lastWords = [];

    /// <summary>The neighbours who can be met in World and in the feed. They are spread over weak and strong.</summary>
    public IReadOnlyList<Neighbour> Regulars =>
        field ??= [.. Enumerable.Range(0, RegularCount).Select(place => neighbours.All[place * (neighbours.All.Count / RegularCount)])];

    /// <summary>What the neighbours say in a talk after one time and until another, in the listener's language.</summary>
    /// <param name="said">What players have said in the same talk.</param>
    public IEnumerable<ChatLine> Between(string talk, IReadOnlyList<ChatLine> said, Player listener, long after, long until) =>
        Remarks(talk, said, after, until).OrderBy(remark => remark.Time).Select(remark => remark.ToLine(listener.SpeaksChinese));

    IEnumerable<Remark> Remarks(string talk, IReadOnlyList<ChatLine> said, long after, long until) =>
        SmallTalk(talk, after, until).Concat(Answers(talk, said, after, until));

    /// <summary>When a neighbour has last said something there, in milliseconds; 0 for not lately.</summary>
    /// <param name="said">What players have said in the same talk.</param>
    public long LastWordOf(long neighbourId, string talk, IReadOnlyList<ChatLine> said)
    {
        const long fresh = 2000;
        long now = world.NowMilliseconds;
        if (!lastWords.TryGetValue(talk, out var known) || Math.Abs(now - known.Time) > fresh)
        {
            var timesOfEach = Remarks(talk, said, now - Memory, now).GroupBy(remark => remark.Speaker.Id, remark => remark.Time);
            known = (now, timesOfEach.ToDictionary(times => times.Key, times => times.Max()));
            lastWords[talk] = known;
        }

        return known.Words.GetValueOrDefault(neighbourId);
    }

    /// <summary>Decides whether and how a player's line is answered.</summary>
    public ChatLine Consider(string talk, IReadOnlyList<ChatLine> said, ChatLine line, string text)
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

    /// <summary>A neighbour whose city the player has just attacked is in no mood for small talk.</summary>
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

        bool playersTalk = said.Any(other => other.Speaker != line.Speaker && line.Time - other.Time < TalkOfPlayers);
        if (playersTalk) return 0;
        if (IsPrivate(talk)) return 1;

        bool isFirst = said.All(earlier => earlier.Speaker != line.Speaker || earlier.Mood == Mood.Newcomer);
        if (isFirst) return 2;

        bool wasAnswered = said.Any(earlier => earlier.Answers > 0 && line.Time - earlier.Time < AnswersApart);
        return !wasAnswered && world.Random.Next(3) == 0 ? 1 : 0;
    }

    IEnumerable<Remark> SmallTalk(string talk, long after, long until)
    {
        if (OccasionOf(talk) is not { } occasion) yield break;

        after = Math.Max(after, world.NowMilliseconds - Memory);
        for (long span = after / Span; span <= until / Span; span++)
        {
            long time = span * Span + (long)(FixedDice.Roll("small talk", span) * Drift);
            if (time <= after || time > until) continue;

            // Nobody talks to himself.
            var speakers = SpeakersIn(talk, time);
            if (speakers.Count < 2) continue;

            // People far away write seldom.
            if (talk == ChatAddress.CrossServer && span % RareSpans != 0) continue;

            // Some remarks are about somebody else.
            int speaker = FixedDice.TakeTurns(speakers.Count, span);
            int other = (speaker + 1) % speakers.Count;
            yield return new Remark(time, speakers[speaker], PhraseFor(talk, occasion, span, time), speakers[other].Name);
        }
    }

    Phrase PhraseFor(string talk, string occasion, long span, long time)
    {
        // People far away have another time of day, so they don't greet by it.
        if (talk == ChatAddress.CrossServer) return phrases.Draw(occasion, span / RareSpans);

        // What one alliance talks about, another does at another time.
        long shift = ChatAddress.AllianceOf(talk) * 13;
        string? greeting = span % RareSpans == 0 ? GreetingAt(time) : null;
        return greeting == null ? phrases.Draw(occasion, span + shift) : phrases.Draw(greeting, span / RareSpans + shift);
    }

    /// <summary>Where neighbours speak without being asked; null for a private talk.</summary>
    static string? OccasionOf(string talk) =>
        talk == ChatAddress.World ? "world"
        : talk == ChatAddress.CrossServer ? "cross"
        : ChatAddress.AllianceOf(talk) > 0 ? "alliance"
        : null;

    static bool IsPrivate(string talk) => OccasionOf(talk) == null;

    /// <summary>Some greet in the morning and leave in the evening, by this machine's clock.</summary>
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
                long time = line.Time + Thinking + i * Typing + (long)(FixedDice.Roll("answer", line.Time, i) * Typing);
                if (time <= after || time > until) continue;
                if (SpeakerOf(talk, line, i) is not { } speaker) continue;

                // Nobody likes to be called by the name that the game has made up for him.
                var answered = world.TryFindPlayer(line.Speaker);
                bool isNamed = answered is { Biography.FreeRenames: 0 };
                string occasion = $"{line.Mood}".ToLowerInvariant();
                Predicate<Phrase>? fits = isNamed ? null : static phrase => !phrase.NamesPlayer;
                var phrase = phrases.Draw(occasion, line.AnswersBefore + i, fits);
                yield return new Remark(time, speaker, phrase, answered?.Head.name ?? "");
            }
        }
    }

    /// <summary>Lines of earlier games don't know who answers them.</summary>
    Neighbour? SpeakerOf(string talk, ChatLine line, int answer)
    {
        if (line.AnsweredBy is not []) return neighbours.Find(line.AnsweredBy[answer]);

        var speakers = SpeakersIn(talk, line.Time);
        return speakers is [] ? null : speakers[FixedDice.TakeTurns(speakers.Count, line.Time + answer)];
    }

    /// <summary>The neighbours who could be met there at that time.</summary>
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

    /// <summary>Who says what and when, before it is written down for somebody.</summary>
    sealed record Remark(long Time, Neighbour Speaker, Phrase Phrase, string Answered)
    {
        /// <summary>The line as a player's program would have sent it.</summary>
        public ChatLine ToLine(bool inChinese)
        {
            string id = $"{Speaker.Id}_{Time}";
            var text = Phrase.Fill(Speaker.StageAt(DateTimeOffset.FromUnixTimeMilliseconds(Time)), Answered);
            var meta = new { playerID = Speaker.Id, playerName = Speaker.Name, uniqueMessageID = id, reportDic = new { } };
            return new ChatLine(Time, Speaker.Id, id, ChatLine.Write(text[inChinese ? "zh_CN" : "en"], text, meta));
        }
    }
}
