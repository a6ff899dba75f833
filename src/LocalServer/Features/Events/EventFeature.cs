using Cfg;

namespace LocalServer;

/// <summary>
/// The list of a player's events. It counts what players do for all that are on, and pays by letter what was earned and not claimed.
/// What an event asks and gives is the business of its <see cref="EventOfKind"/>.
/// </summary>
sealed class EventFeature(World world, EventCalendarFeature calendar, MailFeature mail)
{
    public const int UnclaimedLetter = 17111651;

    /// <summary>How long others may still ask how a run has ended.</summary>
    const int DaysKept = 7;

    const int DaysAhead = 7;

    readonly Lazy<Dictionary<EventKind, EventOfKind>> kinds = new(() => FeatureSet.All
        .Where(feature => feature.IsSubclassOf(typeof(EventOfKind)))
        .Select(feature => (EventOfKind)world.Features.Get(feature))
        .ToDictionary(kind => kind.Kind));

    public ActvListAck List(Player player, ActvListReq request)
    {
        TellAll(player);
        return new();
    }

    public ActvInfoAck Describe(Player player, ActvInfoReq request)
    {
        if (Today(player).FirstOrDefault(run => run.Id == request.actvID) is { } run)
            KindOf(run).Tell(player, run);
        return new() { actvID = request.actvID };
    }

    /// <summary>What is on, and what comes within a week.</summary>
    public ActvCalendarAck ShowCalendar(Player player, ActvCalendarReq request)
    {
        var week = Enumerable.Range(0, DaysAhead).SelectMany(ahead => calendar.On(player, player.Day + ahead));
        List<Actv> events = [];
        foreach (var run in week.DistinctBy(run => run.Id).Where(run => !IsFinished(player, run)))
        {
            // A short one that begins anew as soon as it ends is one bar, or it would fill the page.
            var record = Record(player, run);
            bool isShort = run.Days < DaysAhead;
            var before = events.Find(known => isShort && known.cfgID == record.cfgID && known.endTs == record.startTs);
            if (before == null)
                events.Add(record);
            else
                before.endTs = record.endTs;
        }

        // The bars of the calendar reach to this time, but the days for a last claim are no part of the event.
        foreach (var record in events) record.closeTs = record.endTs;
        return new() { actvs = events };
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        Turn(player);
        foreach (var run in Today(player)) KindOf(run).Visit(player, run);
    }

    /// <summary>A day may have begun meanwhile.</summary>
    public void OnReconnected(Player player, Reconnected _) => ShowChanges(player);

    /// <summary>Another event may open.</summary>
    public void OnStageWon(Player player, StageWon _)
    {
        if (Turn(player)) ShowChanges(player);
    }

    /// <summary>Some events wait for a level of the castle.</summary>
    public void OnResearched(Player player, ResearchDone _)
    {
        if (Turn(player)) ShowChanges(player);
    }

    public void OnDayBegun(Player player, DayOfEventsBegun _)
    {
        long midnight = world.Moment;
        world.At(midnight - 1, () => player.Raise(new DayOfEventsEnds(midnight)));
        Turn(player);

        // Nobody was there on the days that a computer has slept through.
        bool isToday = player.EndOfDay > player.Now;
        if (player.Session != null && isToday) ShowChanges(player);
    }

    /// <summary>
    /// Counts a deed. The client hears when something can be claimed, or when a page that may be open shows what was done. It asks for the
    /// rest when it shows an event.
    /// </summary>
    public void OnDeed(Player player, DeedDone done)
    {
        // Line-ups and automatic fights go on while the player looks at an event.
        bool mayBeWatched = done.Deed is Deed.Monsters or Deed.GatheringMinutes or Deed.StagesWon;
        foreach (var run in Today(player).Where(run => !run.IsOver(player)))
        {
            int day = run.DayOf(player);
            var progress = player.Events.Runs[run.Id];
            progress.Deeds.GetOrAdd(day).Increase(done.Deed, done.Times);

            var kind = KindOf(run);
            bool hasMore = kind.Waiting(player, run, day).Count() > progress.PrizesTold;
            if (hasMore || mayBeWatched && kind.ShowsDeeds(run, day, done.Deed)) kind.Tell(player, run);
        }
    }

    EventOfKind KindOf(EventRun run) => kinds.Value[run.Kind];

    /// <summary>The events in which the player takes part.</summary>
    IEnumerable<EventRun> Today(Player player) => [.. calendar.Today(player).Where(player.Events.Has)];

    /// <summary>Called when the list may have changed while the player is there.</summary>
    void ShowChanges(Player player)
    {
        foreach (var run in Today(player)) KindOf(run).Visit(player, run);
        TellAll(player);
        player.Send(ShowCalendar(player, new()));
    }

    bool IsFinished(Player player, EventRun run) => player.Events.Has(run) && KindOf(run).IsFinished(player, run);

    void TellAll(Player player)
    {
        var today = Today(player).Where(run => !IsFinished(player, run)).ToList();
        player.Send(new ActvListNtf { actvs = [.. today.Select(run => Record(player, run))] });
        foreach (var run in today) KindOf(run).Tell(player, run);
    }

    /// <summary>Ends what has ended and begins what has begun. Nothing happens when it is done twice.</summary>
    /// <returns>Something is new.</returns>
    bool Turn(Player player)
    {
        var runs = player.Events.Runs;
        foreach (var (id, progress) in runs.ToArray())
        {
            var run = calendar.Recall(id, progress);
            if (run == null || progress.IsClosed && player.Day >= run.CloseDay + DaysKept)
                runs.Remove(id);
            else
                Settle(player, run, progress);
        }

        calendar.Open(player);
        bool isNew = false;
        foreach (var run in calendar.Today(player).ToArray())
        {
            if (player.Events.Has(run) || EventCalendarFeature.IsForgotten(player, run)) continue;

            var progress = runs[run.Id] = new EventProgress { StartDay = run.StartDay };
            if (EventCalendarFeature.HasJustOpened(player, run))
                progress.Deeds[run.DayOf(player)] = player.AllianceTasks.DoneToday(player);
            isNew = true;
        }

        if (runs.Count > 0) player.Schedule(new DayOfEventsBegun(), player.EndOfDay);
        return isNew;
    }

    /// <summary>Pays for the days that are over, or for all when the run has closed.</summary>
    void Settle(Player player, EventRun run, EventProgress progress)
    {
        if (progress.IsClosed) return;

        bool isClosing = player.Day >= run.CloseDay;
        var goods = ClaimAll(player, run, progress, isClosing);

        long time = isClosing ? run.Close.ToUnixTimeMilliseconds() : world.Moment;
        world.At(time, () => mail.SendUnclaimed(player, LetterArg.Text(run.Row.LcTitle), goods));

        if (!isClosing) return;

        progress.IsClosed = true;
        world.At(time, () => KindOf(run).Close(player, run));
    }

    /// <summary>Claims what waits on the days that are over.</summary>
    List<Amount> ClaimAll(Player player, EventRun run, EventProgress progress, bool isClosing)
    {
        List<Amount> goods = [];
        foreach (int day in DaysToPay(player, run, isClosing))
        {
            // A claim may make the next one possible.
            while (KindOf(run).Waiting(player, run, day).ToList() is [_, ..] prizes)
            {
                progress.Claimed.UnionWith(prizes.Select(prize => prize.Key));
                goods.AddRange(prizes.SelectMany(prize => prize.Goods));
            }
        }

        return goods;
    }

    /// <summary>The days that are over. An event whose prizes don't belong to a day pays them all when it closes.</summary>
    IEnumerable<int> DaysToPay(Player player, EventRun run, bool isClosing)
    {
        int today = run.DayOf(player);
        if (KindOf(run).IsDaily) return Enumerable.Range(1, isClosing ? today : today - 1);

        return isClosing ? [today] : [];
    }

    static ActvState StateOf(Player player, EventRun run)
    {
        if (player.Day < run.StartDay) return ActvStateFcast;
        return run.IsOver(player) ? ActvStateEnd : ActvStateStart;
    }

    Actv Record(Player player, EventRun run)
    {
        var row = run.Row;
        return new()
        {
            actvID = run.Id,
            cfgID = row.Id,
            actvTyp = row.Type,
            fcastTs = run.Start.ToUnixTimeMilliseconds(),
            startTs = run.Start.ToUnixTimeMilliseconds(),
            endTs = run.End.ToUnixTimeMilliseconds(),
            closeTs = run.Close.ToUnixTimeMilliseconds(),
            state = (int)StateOf(player, run),
            clientInfo = new ActvClientInfo
            {
                ID = row.Id,
                Available = true,
                Type = row.Type,
                ContentID = row.ContentId,
                order = row.Order,
                titleIcon = row.LcTitleIcon,
                bannerImg = row.LcSubTitleImg,
                DisplayReward = row.LcDisplayReward.ToRecords(),
                lcTitle = row.LcTitle,
                lcBannerTitle = row.LcSubTitle,
                lcBannerDesc = KindOf(run).TextOf(run),
                lcTips = row.LcTips,
                LevelShowup = row.LevelShowup,
                finalReward = [.. player.Tables.Find<CReward>(row.FinalReward)?.Rewards() ?? []],
                finalRewardIcon = [.. row.FinalRewardIcon],
                finalRewardPoint = row.FinalRewardPoint,
                calendarColor = row.CalendarColor,
            },
        };
    }
}

/// <summary>Midnight: events begin, end, and turn to their next day.</summary>
sealed record DayOfEventsBegun : PlayerEvent;

/// <summary>The last moment of a day: what is under way can still count for it.</summary>
/// <param name="Midnight">In milliseconds.</param>
sealed record DayOfEventsEnds(long Midnight) : PlayerEvent;
