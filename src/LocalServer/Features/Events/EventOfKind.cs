using Cfg;

namespace LocalServer;

/// <summary>
/// All events of one kind: what they count and what they give. A new kind needs a feature derived from this, a new event only rows.
/// </summary>
abstract class EventOfKind(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
{
    /// <summary>In milliseconds. No player is quicker, so a second deal within it is the same message that came twice.</summary>
    const long EchoTime = 300;

    public abstract EventKind Kind { get; }

    /// <summary>Whether prizes belong to their day: what waits when it ends comes by letter.</summary>
    public virtual bool IsDaily => false;

    protected TableSet Tables => tables;
    protected AssetFeature Assets => assets;

    /// <summary>All that the client shows of a run.</summary>
    public abstract IMessage Describe(Player player, EventRun run);

    /// <summary>The key of the words below its title.</summary>
    public virtual string TextOf(EventRun run) => run.Row.LcDesc;

    /// <summary>What the player can claim on that day of the run.</summary>
    public virtual IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day) => [];

    /// <summary>Whether its page tells how often that was done, or what that has brought so far.</summary>
    public virtual bool ShowsDeeds(EventRun run, int day, Deed deed) => false;

    /// <summary>Whether nothing is left in a run for the player, so that it needs no tab any more.</summary>
    public virtual bool IsFinished(Player player, EventRun run) => false;

    /// <summary>Called when the player comes, for the first time on this day or again.</summary>
    public virtual void Visit(Player player, EventRun run) { }

    /// <summary>Called when a run is over and what was waiting has been paid.</summary>
    public virtual void Close(Player player, EventRun run) { }

    protected static EventProgress ProgressOf(Player player, EventRun run) => player.Events.Runs[run.Id];

    protected EventRun? Find(Player player, long id) =>
        calendar.Find(player, id, Kind) is { } run && player.Events.Has(run) ? run : null;

    /// <summary>The runs in which something counts now.</summary>
    protected IEnumerable<EventRun> Running(Player player) =>
        [.. calendar.Today(player).Where(run => run.Kind == Kind && !run.IsOver(player) && player.Events.Has(run))];

    /// <summary>Sends how the event stands for the player.</summary>
    public void Tell(Player player, EventRun run)
    {
        ProgressOf(player, run).PrizesTold = Waiting(player, run, run.DayOf(player)).Count();
        player.Send(Describe(player, run));
    }

    protected List<Amount> GoodsOf(int rewardId) => [.. tables.Find<CReward>(rewardId)?.Rewards() ?? []];

    protected List<TypIDVal> ShownGoodsOf(int rewardId) => [.. GoodsOf(rewardId)];

    /// <summary>Hands over a prize, once. The client is told how things are also after a refusal, since it has hidden the button.</summary>
    protected ErrCode Claim(Player player, long id, int key, out List<TypIDVal> given) =>
        Claim(player, id, prize => prize.Key == key, out given);

    protected ErrCode Claim(Player player, long id, Func<EventPrize, bool> isWanted, out List<TypIDVal> given)
    {
        given = [];
        if (Find(player, id) is not { } run) return ErrCodeActvAlreadyEnd;

        var prizes = Waiting(player, run, run.DayOf(player)).Where(isWanted).ToList();
        given = Hand(player, run, prizes);
        Tell(player, run);
        if (prizes is []) return ErrCodeQuestCanNotAward;
        return ErrCodeSuccess;
    }

    /// <summary>False for the last request, received twice. It gets no answer then, since the first has one.</summary>
    protected static bool TryBeginDeal(Player player, EventRun run)
    {
        var progress = ProgressOf(player, run);
        bool isEcho = player.NowMilliseconds - progress.LastDeal < EchoTime;
        progress.LastDeal = player.NowMilliseconds;
        return !isEcho;
    }

    List<TypIDVal> Hand(Player player, EventRun run, List<EventPrize> prizes)
    {
        if (prizes is []) return [];

        ProgressOf(player, run).Claimed.UnionWith(prizes.Select(prize => prize.Key));
        return [.. heroes.GrantGifts(player, [.. prizes.SelectMany(prize => prize.Goods)])];
    }
}

/// <param name="Key">Tells it from all others of its run.</param>
sealed record EventPrize(int Key, List<Amount> Goods);
