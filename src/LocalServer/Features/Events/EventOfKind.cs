namespace LocalServer;

/// <summary>Base class of the features that define what the events of a kind count and award.</summary>
abstract class EventOfKind(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
{
    /// <summary>
    /// In milliseconds. Hardly any player is faster than this, so a second purchase within this time is treated as a duplicate message.
    /// </summary>
    const long DuplicateWindow = 300;

    public abstract EventKind Kind { get; }

    /// <summary>Whether rewards belong to a specific day, after which unclaimed ones are sent by mail.</summary>
    public virtual bool IsDaily => false;

    protected TableSet Tables => tables;
    protected AssetFeature Assets => assets;

    /// <summary>Returns the notice with the details of a run, in addition to its entry in the list of events.</summary>
    public abstract IMessage Describe(Player player, EventRun run);

    /// <summary>Returns the key of the text below the event's title.</summary>
    public virtual string TextOf(EventRun run) => run.Row.LcDesc;

    /// <summary>Returns the rewards that the player can claim on this day of the run.</summary>
    public virtual IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day) => [];

    /// <summary>
    /// Whether to notify the client each time the player does this, not only when there is another reward to claim. Only called for deeds
    /// that can happen while the event's page is open.
    /// </summary>
    public virtual bool ShowsDeeds(EventRun run, int day, Deed deed) => false;

    /// <summary>Whether the player has nothing left to do in a run, so that its tab can disappear.</summary>
    public virtual bool IsFinished(Player player, EventRun run) => false;

    /// <summary>Called when the player logs in, and when the list of events may have changed while they are online.</summary>
    public virtual void Visit(Player player, EventRun run) { }

    /// <summary>Called when a run has closed, after unclaimed rewards were sent.</summary>
    public virtual void Close(Player player, EventRun run) { }

    protected static EventProgress ProgressOf(Player player, EventRun run) => player.Events.Runs[run.Id];

    protected EventRun? Find(Player player, long id) =>
        calendar.Find(player, id, Kind) is { } run && player.Events.HasJoined(run) ? run : null;

    /// <summary>Returns the runs in which the player can make progress now.</summary>
    protected IEnumerable<EventRun> Running(Player player) =>
        [.. calendar.Today(player).Where(run => run.Kind == Kind && !run.IsOver(player) && player.Events.HasJoined(run))];

    /// <summary>Sends the player's current state in an event.</summary>
    public void Notify(Player player, EventRun run)
    {
        ProgressOf(player, run).PrizesTold = Waiting(player, run, run.DayOf(player)).Count();
        player.Send(Describe(player, run));
    }

    protected List<Amount> GoodsOf(int rewardId) => [.. tables.Find<CReward>(rewardId)?.Rewards() ?? []];

    protected List<TypIDVal> ShownGoodsOf(int rewardId) => [.. GoodsOf(rewardId)];

    /// <summary>
    /// Hands over a reward, once. If there is none, the client still gets the current state, because it may have hidden the button.
    /// </summary>
    protected ErrCode Claim(Player player, long id, int key, out List<TypIDVal> granted) =>
        Claim(player, id, prize => prize.Key == key, out granted);

    protected ErrCode Claim(Player player, long id, Func<EventPrize, bool> isWanted, out List<TypIDVal> granted)
    {
        granted = [];
        if (Find(player, id) is not { } run) return ErrCodeActvAlreadyEnd;

        var prizes = Waiting(player, run, run.DayOf(player)).Where(isWanted).ToList();
        granted = GrantPrizes(player, run, prizes);
        Notify(player, run);
        if (prizes is []) return ErrCodeQuestCanNotAward;
        return ErrCodeSuccess;
    }

    /// <summary>Returns false if this is a duplicate of the last request. It gets no answer then, since the first one does.</summary>
    protected static bool TryBeginPurchase(Player player, EventRun run)
    {
        var progress = ProgressOf(player, run);
        bool isEcho = player.NowMilliseconds - progress.LastDeal < DuplicateWindow;
        progress.LastDeal = player.NowMilliseconds;
        return !isEcho;
    }

    List<TypIDVal> GrantPrizes(Player player, EventRun run, List<EventPrize> prizes)
    {
        if (prizes is []) return [];

        ProgressOf(player, run).Claimed.UnionWith(prizes.Select(prize => prize.Key));
        return [.. heroes.GrantGifts(player, [.. prizes.SelectMany(prize => prize.Goods)])];
    }
}

/// <param name="Key">Unique within the run.</param>
sealed record EventPrize(int Key, List<Amount> Goods);
