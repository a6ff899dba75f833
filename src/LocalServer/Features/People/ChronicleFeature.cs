using static cspb.ServerHistory;

namespace LocalServer;

/// <summary>
/// The history of the server: consecutive chapters of five days, each with a goal that all players and neighbours reach together. The
/// neighbours' share grows with time, and leaves the last part to the players.
/// </summary>
sealed class ChronicleFeature(World world, TableSet tables, AllianceBookFeature book, AssetFeature assets)
{
    /// <summary>The neighbours have finished their share a day before the end.</summary>
    const long NeighbourDuration = 4 * TimeSpan.MillisecondsPerDay;

    long Opening => world.Shared.Peek<Opening>().Milliseconds ?? world.NowMilliseconds;

    long Elapsed => world.NowMilliseconds - Opening;

    IEnumerable<Chapter> Chapters => tables.All<CChronicle>().Select(ChapterAt);

    /// <summary>Null after the last chapter.</summary>
    Chapter? RunningChapter => Chapters.ElementAtOrDefault((int)((world.Moment - Opening) / Chapter.Length));

    static Chapter ChapterAt(CChronicle row, int place) => new(row, place * Chapter.Length);

    public void OnDeed(Player player, DeedDone done)
    {
        if (RunningChapter is not { } running || running.Row.TargetType != (int)done.Deed) return;

        world.Shared.Get<Chronicle>().Add(running.Id, player.Id, done.Times);
        if (MarkIfReached(running)) NotifyOnlinePlayers();
    }

    /// <summary>Once the players have done their part, the goal is reached as soon as the neighbours' share has grown enough.</summary>
    public void OnSecond(Player player, SecondPassed _)
    {
        if (RunningChapter is { } running && MarkIfReached(running)) NotifyOnlinePlayers();
    }

    /// <summary>Returns all chapters. The end of the current one tells the client when to ask again.</summary>
    public GetServerHistoryAck Describe(Player player, GetServerHistoryReq request)
    {
        AddEarlierResearch(player);
        foreach (var chapter in Chapters) MarkIfReached(chapter);

        var infos = Chapters.Select(chapter => Describe(player, chapter));
        return new() { infos = [.. infos.OrderBy(info => info.ServerHistoryStatus == Running)] };
    }

    /// <summary>
    /// Research from before the chapter that asks for it counts as well, because there may be nothing left to research by then.
    /// </summary>
    void AddEarlierResearch(Player player)
    {
        if (RunningChapter is not { Row.TargetType: (int)Deed.Research } running) return;

        long researched = player.Techs.Levels.Values.Sum(level => level - 1L);
        long counted = world.Shared.Peek<Chronicle>().Deeds.GetValueOrDefault(running.Id)?.GetValueOrDefault(player.Id) ?? 0;
        if (researched > counted) world.Shared.Get<Chronicle>().Add(running.Id, player.Id, researched - counted);
    }

    /// <summary>The client asks when a chapter ends, and may have done so while it was disconnected.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Send(Describe(player, new GetServerHistoryReq()));

    public GetServerHistoryRankAck Rank(Player player, GetServerHistoryRankReq request)
    {
        if (Find(request.ServerHistotyCfgId) is not { } chapter) return ErrCodeWrongParam;

        return new() { infos = Ranking(chapter) };
    }

    [OpensWith("City_Era")]
    public GetServerHistoryRewardAck Claim(Player player, GetServerHistoryRewardReq request)
    {
        if (Find(request.ServerHistotyCfgId) is not { } chapter) return ErrCodeWrongParam;

        MarkIfReached(chapter);
        if (Describe(player, chapter).RewardStatus != CanClaim) return ErrCodeConditionFailed;

        player.Section<ChronicleClaims>().Chapters.Add(chapter.Id);
        var own = Ranking(chapter).Find(entry => entry.UnionID == book.AllianceIdOf(player.Id));
        var band = BandOf(chapter.Row, own?.Rank ?? int.MaxValue);
        assets.Grant(player, tables.GoodsOfReward(band.RewardId));
        return new() { RewardCfgId = band.Id };
    }

    Chapter? Find(int id) => Chapters.FirstOrDefault(chapter => chapter.Id == id);

    ServerHistory Describe(Player player, Chapter chapter)
    {
        long left = chapter.End - Elapsed;
        long finished = world.Shared.Peek<Chronicle>().Finished.GetValueOrDefault(chapter.Id);
        int status = StatusOf(left, finished);
        return new()
        {
            ServerHistotyCfgId = chapter.Id,
            Porcess = (int)ProgressOf(chapter),
            ServerHistoryStatus = status,
            RewardStatus = status == Reached ? RewardFor(player, chapter.Row) : NoReward,
            LastTime = Math.Clamp(left, 0, Chapter.Length),
            FinishTime = finished,
        };
    }

    /// <param name="left">Time until the chapter ends, in milliseconds.</param>
    /// <param name="finished">When its goal was reached; 0 if it hasn't been.</param>
    static int StatusOf(long left, long finished)
    {
        if (left > Chapter.Length) return NotStarted;
        if (finished > 0) return Reached;
        return left > 0 ? Running : TooLate;
    }

    static int RewardFor(Player player, CChronicle row)
    {
        if (player.Section<ChronicleClaims>().Chapters.Contains(row.Id)) return Claimed;
        return player.Techs.CastleLevel < row.CollectionLimit ? CastleTooLow : CanClaim;
    }

    long ProgressOf(Chapter chapter) =>
        Math.Min(chapter.Row.Count, NeighboursShare(chapter) + world.Shared.Peek<Chronicle>().Total(chapter.Id));

    /// <summary>Returns what the neighbours have done so far. The chapter's row specifies how much they leave to the players.</summary>
    long NeighboursShare(Chapter chapter)
    {
        double share = (Elapsed - chapter.Start) / (double)NeighbourDuration;
        return (long)((chapter.Row.Count - chapter.Row.Params) * Math.Clamp(share, 0, 1));
    }

    /// <returns>Whether the goal has been reached and this wasn't known yet.</returns>
    bool MarkIfReached(Chapter chapter)
    {
        bool isReached = ProgressOf(chapter) >= chapter.Row.Count;
        if (!isReached || world.Shared.Peek<Chronicle>().Finished.ContainsKey(chapter.Id)) return false;

        // Nobody may have checked before the end of the chapter.
        world.Shared.Get<Chronicle>().Finished[chapter.Id] = Math.Min(world.Moment, Opening + chapter.End);
        return true;
    }

    /// <summary>Sends the current state of all chapters to everyone who is online.</summary>
    void NotifyOnlinePlayers()
    {
        foreach (var player in world.OnlinePlayers) player.Send(Describe(player, new GetServerHistoryReq()));
    }

    /// <summary>
    /// Ranks all alliances by what they have done. The neighbours' share is spread unevenly over the alliances.
    /// </summary>
    List<ServerHistoryRank> Ranking(Chapter chapter)
    {
        var byPlayers = world.Shared.Peek<Chronicle>().Deeds.GetValueOrDefault(chapter.Id) ?? [];
        long[] ids = [.. book.Ids];
        double[] weights = [.. ids.Select(id => .5 + FixedDice.Roll("chronicle", id, chapter.Id))];
        double share = NeighboursShare(chapter) / weights.Sum();

        List<ServerHistoryRank> ranking = [];
        foreach (var (id, weight) in ids.Zip(weights))
        {
            if (book.CardOf(id) is not { } card) continue;

            long ofPlayers = byPlayers.Where(deed => book.AllianceIdOf(deed.Key) == id).Sum(deed => deed.Value);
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

    /// <param name="Start">In milliseconds since the server's opening, like the end.</param>
    sealed record Chapter(CChronicle Row, long Start)
    {
        public const long Length = 5 * TimeSpan.MillisecondsPerDay;

        public int Id => Row.Id;
        public long End => Start + Length;
    }
}

/// <summary>What the players have done for the chapters, by row.</summary>
sealed class Chronicle
{
    /// <summary>What each player has done in each chapter: chapter → player → amount.</summary>
    public Dictionary<int, Dictionary<long, long>> Deeds { get; } = [];

    /// <summary>When each goal was reached, in milliseconds.</summary>
    public Dictionary<int, long> Finished { get; } = [];

    public long Total(int chapter) => Deeds.GetValueOrDefault(chapter)?.Values.Sum() ?? 0;

    public void Add(int chapter, long playerId, long times) => Deeds.GetOrAdd(chapter).Increase(playerId, times);
}

sealed class ChronicleClaims
{
    public HashSet<int> Chapters { get; } = [];
}
