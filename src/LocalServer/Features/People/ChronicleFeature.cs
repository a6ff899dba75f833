namespace LocalServer;

/// <summary>
/// The history of the server: chapters of five days, one after another, whose goals all players and neighbours reach together. The
/// neighbours' share comes by the clock and leaves the last stretch to the players.
/// </summary>
sealed class ChronicleFeature(World world, TableSet tables, AllianceBookFeature book, AssetFeature assets)
{
    const long ChapterTime = 5 * (long)TimeSpan.MillisecondsPerDay;

    /// <summary>The neighbours have done their share a day before the end.</summary>
    const long NeighboursTime = 4 * (long)TimeSpan.MillisecondsPerDay;

    /// <summary>How a chapter stands, as the client knows it.</summary>
    const int NotBegun = 0, Running = 1, Reached = 2, TooLate = 3;

    /// <summary>How the prizes of a chapter stand.</summary>
    const int NoReward = 0, CanClaim = 1, Claimed = 2, CastleTooLow = 4;

    long Opening => world.Shared.Peek<Opening>().Milliseconds ?? world.NowMilliseconds;

    long Elapsed => world.NowMilliseconds - Opening;

    public void OnDeed(Player player, DeedDone done)
    {
        var chapters = tables.All<CChronicle>();
        long place = Elapsed / ChapterTime;
        if (place >= chapters.Count) return;

        var running = chapters[(int)place];
        if (running.TargetType != (int)done.Deed) return;

        world.Shared.Get<Chronicle>().Add(running.Id, player.Id, done.Times);
        if (NoteIfReached(running, (int)place)) TellAll();
    }

    /// <summary>The running chapter comes last: by its end the client knows when to ask again.</summary>
    public GetServerHistoryAck Describe(Player player, GetServerHistoryReq request)
    {
        var chapters = tables.All<CChronicle>().Select((row, place) => Describe(player, row, place)).ToList();
        return new() { infos = [.. chapters.OrderBy(chapter => chapter.ServerHistoryStatus == Running)] };
    }

    /// <summary>The client asks when a chapter ends, and nobody may have heard it during the break.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Send(Describe(player, new GetServerHistoryReq()));

    public GetServerHistoryRankAck Rank(Player player, GetServerHistoryRankReq request)
    {
        int place = PlaceOf(request.ServerHistotyCfgId);
        if (place < 0) return ErrCodeWrongParam;

        return new() { infos = Ranking(tables.All<CChronicle>()[place], place) };
    }

    [OpensWith("City_Era")]
    public GetServerHistoryRewardAck Claim(Player player, GetServerHistoryRewardReq request)
    {
        int place = PlaceOf(request.ServerHistotyCfgId);
        if (place < 0) return ErrCodeWrongParam;

        var row = tables.All<CChronicle>()[place];
        if (Describe(player, row, place).RewardStatus != CanClaim) return ErrCodeConditionFailed;

        player.Section<ChronicleClaims>().Chapters.Add(row.Id);
        var own = Ranking(row, place).Find(entry => entry.UnionID == book.IdOf(player.Id));
        var band = BandOf(row, own?.Rank ?? int.MaxValue);
        assets.Grant(player, tables.GoodsOfReward(band.RewardId));
        return new() { RewardCfgId = band.Id };
    }

    int PlaceOf(int chapterId) => tables.All<CChronicle>().ToList().FindIndex(row => row.Id == chapterId);

    ServerHistory Describe(Player player, CChronicle row, int place)
    {
        NoteIfReached(row, place);
        long left = (place + 1) * ChapterTime - Elapsed;
        long finished = world.Shared.Peek<Chronicle>().Finished.GetValueOrDefault(row.Id);
        int status = StatusOf(left, finished);
        return new()
        {
            ServerHistotyCfgId = row.Id,
            Porcess = (int)ProgressOf(row, place),
            ServerHistoryStatus = status,
            RewardStatus = status == Reached ? RewardFor(player, row) : NoReward,
            LastTime = Math.Clamp(left, 0, ChapterTime),
            FinishTime = finished,
        };
    }

    /// <param name="left">The time until the chapter ends, in milliseconds.</param>
    /// <param name="finished">When its goal was reached; 0 for not yet.</param>
    static int StatusOf(long left, long finished)
    {
        if (left > ChapterTime) return NotBegun;
        if (finished > 0) return Reached;
        return left > 0 ? Running : TooLate;
    }

    static int RewardFor(Player player, CChronicle row)
    {
        if (player.Section<ChronicleClaims>().Chapters.Contains(row.Id)) return Claimed;
        return player.Techs.CastleLevel < row.CollectionLimit ? CastleTooLow : CanClaim;
    }

    long ProgressOf(CChronicle row, int place) =>
        Math.Min(row.Count, NeighboursShare(row, place) + world.Shared.Peek<Chronicle>().Total(row.Id));

    /// <summary>What they leave to the players stands in the chapter's row.</summary>
    long NeighboursShare(CChronicle row, int place)
    {
        double share = (Elapsed - place * ChapterTime) / (double)NeighboursTime;
        return (long)((row.Count - row.Params) * Math.Clamp(share, 0, 1));
    }

    /// <returns>Whether the goal is reached and nobody knew it yet.</returns>
    bool NoteIfReached(CChronicle row, int place)
    {
        bool isReached = Elapsed < (place + 1) * ChapterTime && ProgressOf(row, place) >= row.Count;
        if (!isReached || world.Shared.Peek<Chronicle>().Finished.ContainsKey(row.Id)) return false;

        world.Shared.Get<Chronicle>().Finished[row.Id] = world.NowMilliseconds;
        return true;
    }

    /// <summary>Tells everybody who plays that the prizes of a chapter can be claimed now.</summary>
    void TellAll()
    {
        foreach (var player in world.Present) player.Send(Describe(player, new GetServerHistoryReq()));
    }

    /// <summary>All alliances by what they have done. The neighbours' share is spread over theirs, never quite evenly.</summary>
    List<ServerHistoryRank> Ranking(CChronicle row, int place)
    {
        var byPlayers = world.Shared.Peek<Chronicle>().Deeds.GetValueOrDefault(row.Id) ?? [];
        long[] ids = [.. book.Ids];
        double[] weights = [.. ids.Select(id => .5 + FixedDice.Roll("chronicle", id, row.Id))];
        double share = NeighboursShare(row, place) / weights.Sum();

        List<ServerHistoryRank> ranking = [];
        foreach (var (id, weight) in ids.Zip(weights))
        {
            if (book.CardOf(id) is not { } card) continue;

            long ofPlayers = byPlayers.Where(deed => book.IdOf(deed.Key) == id).Sum(deed => deed.Value);
            ranking.Add(new()
            {
                UnionID = id,
                nickName = $"[{card.Tag}]",
                name = card.Name,
                flag = card.Flag,
                Score = (long)(share * weight) + ofPlayers,
            });
        }

        ranking = [.. ranking.OrderByDescending(entry => entry.Score).ThenBy(entry => entry.UnionID)];
        foreach (var (i, entry) in ranking.Index()) entry.Rank = i + 1;
        return ranking;
    }

    CChronicleReward BandOf(CChronicle row, int rank)
    {
        var bands = tables.All<CChronicleReward>().Where(band => band.GroupId == row.RewardId).ToList();
        return bands.Find(HasRank) ?? bands[^1];

        bool HasRank(CChronicleReward band) => rank >= int.Parse(band.RankOrder[0]) && rank <= int.Parse(band.RankOrder[1]);
    }
}

/// <summary>What the players have done for the chapters, by their rows.</summary>
sealed class Chronicle
{
    /// <summary>What each player has done in each chapter: chapter → player → amount.</summary>
    public Dictionary<int, Dictionary<long, long>> Deeds { get; } = [];

    /// <summary>When a goal was reached, in milliseconds.</summary>
    public Dictionary<int, long> Finished { get; } = [];

    public long Total(int chapter) => Deeds.GetValueOrDefault(chapter)?.Values.Sum() ?? 0;

    public void Add(int chapter, long playerId, long times) => Deeds.GetOrAdd(chapter).Increase(playerId, times);
}

sealed class ChronicleClaims
{
    public HashSet<int> Chapters { get; } = [];
}
