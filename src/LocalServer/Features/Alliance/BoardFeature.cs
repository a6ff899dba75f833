using System.Text.Encodings.Web;
using System.Text.Json;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The message boards. Posts by players and neighbours' greetings to new members are saved; neighbours' other posts are generated from the
/// time.
/// </summary>
sealed class BoardFeature(World world, PeopleFeature people, AllianceBookFeature book, MuteFeature mutes)
{
    const int MaxPosts = 50;

    /// <summary>In characters, including translations and the tags that replace emoji.</summary>
    const int MaxPostLength = 16_000;

    /// <summary>In milliseconds: at most one post by a neighbour is generated for each span.</summary>
    const long PostInterval = 6 * TimeSpan.MillisecondsPerHour;

    /// <summary>For how many spans before the current one generated posts are shown.</summary>
    const int VisibleIntervals = 12;

    /// <summary>In milliseconds: the maximum age of generated posts.</summary>
    public const long HistoryDuration = (VisibleIntervals + 1) * PostInterval;

    /// <summary>In seconds: how long it takes until a neighbour greets a new member.</summary>
    const int MinDelay = 8, MaxDelay = 40;

    static readonly JsonSerializerOptions unescapedJson = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Phrases phrases = new(world.Tables);

    /// <summary>Clients request this every half minute, so it only reads saved state.</summary>
    public GetUnionMessageAck Read(Player player, GetUnionMessageReq request) => book.Find(request.unionId) is { } alliance
        ? new() { umb = Board(alliance, player) }
        : new() { err = ErrCodeUnionNotExist };

    /// <summary>Players who aren't members can write too.</summary>
    [OpensWith("UnlockUnionBtn")]
    public UnionMessageBoardAck Write(Player player, UnionMessageBoardReq request)
    {
        if (CheckPost(player, request).Fails(out var err)) return err;

        player.AllianceLife.LastPost = player.NowMilliseconds;
        Add(request.unionId, new()
        {
            playerId = player.Id,
            name = player.Head.name,
            message = request.message,
            expandData = request.expandData,
        });
        return new();
    }

    public void OnJoined(Player player, JoinedAlliance joining) =>
        player.Schedule(new MemberGreets(joining.AllianceId), player.Now.AddSeconds(player.Random.Next(MinDelay, MaxDelay)));

    public void OnMemberGreets(Player player, MemberGreets greeting)
    {
        if (book.AllianceIdOf(player.Id) != greeting.AllianceId || phrases["newcomer"] is not [_, ..] candidates) return;

        // Only neighbours who joined before the player can greet them.
        var alliance = book.Find(greeting.AllianceId)!;
        long since = alliance.Find(player.Id)!.Since;
        Neighbour[] hosts = [.. book.NeighboursIn(alliance).Where(lord => alliance.Find(lord.Id)!.Since < since)];
        if (hosts is []) return;

        var host = hosts[player.Random.Next(hosts.Length)];
        var text = candidates[player.Random.Next(candidates.Length)].Fill(host.StageAt(player.Time), player.Head.name);
        Add(greeting.AllianceId, CreatePost(host, text, player.SpeaksChinese));
    }

    ErrCode CheckPost(Player player, UnionMessageBoardReq request)
    {
        if (book.Find(request.unionId) == null) return ErrCodeUnionNotExist;
        if (request.message.Trim() == "" || request.message.Length + request.expandData.Length > MaxPostLength) return ErrCodeWrongParam;
        if (mutes.IsMuted(player.Id)) return ErrCodeUnavailable;
        if (player.NowMilliseconds - player.AllianceLife.LastPost < MetaConfig.UnionBoardCDTimes * 1000) return ErrCodeMessageBoardCD;
        return ErrCodeSuccess;
    }

    /// <summary>Adds a post with a unique timestamp, by which clients remember what has been read.</summary>
    void Add(long allianceId, UnionMessageBoard post)
    {
        var board = book.Open(allianceId)!.Posts;
        post.timestamp = Math.Max(world.Moment, board is [.., var last] ? last.timestamp + 1 : 0);
        board.Add(post);
        if (board.Count > MaxPosts) board.RemoveAt(0);
    }

    /// <summary>Returns the posts on a board, without those by people whom the reader has blocked.</summary>
    List<UnionMessageBoard> Board(Alliance alliance, Player reader)
    {
        var written = alliance.Posts.Select(post =>
        {
            var shown = post.Copy();
            shown.head = people.FindPerson(post.playerId)?.Info.head;
            return shown;
        });
        return
        [
            .. written.Concat(NeighbourPosts(alliance, reader.SpeaksChinese))
                .Where(post => !reader.HasBlocked(post.playerId))
                .OrderBy(post => post.timestamp),
        ];
    }

    /// <summary>Generates the neighbours' recent posts. Each writer was a member at the time.</summary>
    IEnumerable<UnionMessageBoard> NeighbourPosts(Alliance alliance, bool inChinese)
    {
        if (phrases["board"] is []) yield break;

        long now = world.NowMilliseconds;
        for (long span = now / PostInterval - VisibleIntervals; span <= now / PostInterval; span++)
        {
            long time = span * PostInterval + (long)(PostInterval * FixedDice.Roll("post time", alliance.Id, span));
            if (time > now) yield break;

            var speakers = book.NeighboursAt(alliance, time);
            if (speakers.Count < 2) continue;

            // Some posts mention another member.
            int place = (int)(speakers.Count * FixedDice.Roll("post speaker", alliance.Id, span));
            var speaker = speakers[place];
            var other = speakers[(place + 1) % speakers.Count];

            // Let the alliances begin at different phrases.
            long shift = alliance.Id * 7;
            var phrase = phrases.Draw("board", span + shift);
            var stage = speaker.StageAt(DateTimeOffset.FromUnixTimeMilliseconds(time));
            var post = CreatePost(speaker, phrase.Fill(stage, other.Name), inChinese);
            post.timestamp = time;
            post.head = speaker.Head;
            yield return post;
        }
    }

    /// <summary>Creates a post in Chinese or English that includes the texts in both languages as translations.</summary>
    static UnionMessageBoard CreatePost(Neighbour speaker, Dictionary<string, string> text, bool inChinese) => new()
    {
        playerId = speaker.Id,
        name = speaker.Name,
        message = text[inChinese ? "zh_CN" : "en"],
        expandData = JsonSerializer.Serialize(text, unescapedJson),
    };
}

/// <summary>It is time for a member to greet the player on the message board.</summary>
sealed record MemberGreets(long AllianceId) : PlayerEvent;
