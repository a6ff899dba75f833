namespace LocalServer;

/// <summary>
/// The list of a player's events. Counts what the player does for all of them, and mails rewards that were earned but not claimed. The
/// rules and rewards of an event are defined by its <see cref="EventOfKind"/>.
/// </summary>
sealed class EventFeature(World world, EventCalendarFeature calendar, MailFeature mail)
{
    public const int UnclaimedLetter = 17111651;

    /// <summary>For how many days the results of a closed run are kept, because they affect the ranks of others.</summary>
    const int DaysKept = 7;

    const int DaysAhead = 7;

    readonly Lazy<Dictionary<EventKind, EventOfKind>> kinds = new(() => FeatureSet.All
        .Where(feature => feature.IsSubclassOf(typeof(EventOfKind)))
        .Select(feature => (EventOfKind)world.Features.Get(feature))
        .ToDictionary(kind => kind.Kind));

    public ActvListAck List(Player player, ActvListReq request)
    {
        SendAll(player);
        return new();
    }

    public ActvInfoAck Describe(Player player, ActvInfoReq request)
    {
        if (Today(player).FirstOrDefault(run => run.Id == request.actvID) is { } run)
            KindOf(run).Notify(player, run);
        return new() { actvID = request.actvID };
    }

    /// <summary>Returns the current events and those that begin within a week.</summary>
    public ActvCalendarAck ShowCalendar(Player player, ActvCalendarReq request)
    {
        var week = Enumerable.Range(0, DaysAhead).SelectMany(ahead => calendar.EventsOn(player, player.Day + ahead));
        List<Actv> events = [];
        foreach (var run in week.DistinctBy(run => run.Id).Where(run => !IsFinished(player, run)))
        {
            // Show a short event that starts again as soon as it ends as a single bar; otherwise it would fill the page.
            var record = Record(player, run);
            bool isShort = run.Days < DaysAhead;
            var before = events.Find(other => isShort && other.cfgID == record.cfgID && other.endTs == record.startTs);
            if (before == null)
                events.Add(record);
            else
                before.endTs = record.endTs;
        }

        // The bars in the calendar extend to this time, but the additional days for claiming rewards aren't part of the event.
        foreach (var record in events) record.closeTs = record.endTs;
        return new() { actvs = events };
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        Turn(player);
        foreach (var run in Today(player)) KindOf(run).Visit(player, run);
    }

    /// <summary>A new day may have begun in the meantime.</summary>
    public void OnReconnected(Player player, Reconnected _) => ShowChanges(player);

    /// <summary>This may open another event.</summary>
    public void OnStageWon(Player player, StageWon _)
    {
        if (Turn(player)) ShowChanges(player);
    }

    /// <summary>Some events open at a certain castle level.</summary>
    public void OnResearched(Player player, ResearchDone _)
    {
        if (Turn(player)) ShowChanges(player);
    }

    public void OnDayBegun(Player player, DayOfEventsBegun _)
    {
        long midnight = world.Moment;
        world.RunAt(midnight - 1, () => player.Raise(new DayOfEventsEnds(midnight)));
        Turn(player);

        // Skip the days during which the computer was asleep, because the player wasn't there.
        bool isToday = player.EndOfDay > player.Now;
        if (player.Session != null && isToday) ShowChanges(player);
    }

    /// <summary>
    /// Counts a deed. The client is notified if there is another reward to claim, or if it may be showing a page with this count. It
    /// requests everything else when it shows an event.
    /// </summary>
    public void OnDeed(Player player, DeedDone done)
    {
        // Line-ups and auto-fights continue while the player is looking at an event.
        bool mayBeWatched = done.Deed is Deed.Monsters or Deed.GatheringMinutes or Deed.StagesWon;
        foreach (var run in Today(player).Where(run => !run.IsOver(player)))
        {
            int day = run.DayOf(player);
            var progress = player.Events.Runs[run.Id];
            progress.Deeds.GetOrAdd(day).Increase(done.Deed, done.Times);

            var kind = KindOf(run);
            bool hasMore = kind.Waiting(player, run, day).Count() > progress.PrizesTold;
            if (hasMore || mayBeWatched && kind.ShowsDeeds(run, day, done.Deed)) kind.Notify(player, run);
        }
    }

    EventOfKind KindOf(EventRun run) => kinds.Value[run.Kind];

    /// <summary>Returns today's events in which the player takes part.</summary>
    IEnumerable<EventRun> Today(Player player) => [.. calendar.Today(player).Where(player.Events.HasJoined)];

    /// <summary>Sends the list again, because it may have changed while the player is online.</summary>
    void ShowChanges(Player player)
    {
        foreach (var run in Today(player)) KindOf(run).Visit(player, run);
        SendAll(player);
        player.Send(ShowCalendar(player, new()));
    }

    bool IsFinished(Player player, EventRun run) => player.Events.HasJoined(run) && KindOf(run).IsFinished(player, run);

    void SendAll(Player player)
    {
        var today = Today(player).Where(run => !IsFinished(player, run)).ToList();
        player.Send(new ActvListNtf { actvs = [.. today.Select(run => Record(player, run))] });
        foreach (var run in today) KindOf(run).Notify(player, run);
    }

    /// <summary>Closes old runs, and starts new ones. Unclaimed rewards that are due are sent by mail.</summary>
    /// <returns>Whether there are new runs.</returns>
    bool Turn(Player player)
    {
        var runs = player.Events.Runs;
        foreach (var (id, progress) in runs.ToArray())
        {
            var run = calendar.FindPastRun(id, progress);
            if (run == null || progress.IsClosed && player.Day >= run.CloseDay + DaysKept)
                runs.Remove(id);
            else
                Settle(player, run, progress);
        }

        calendar.Open(player);
        bool isNew = false;
        foreach (var run in calendar.Today(player).ToArray())
        {
            if (player.Events.HasJoined(run) || EventCalendarFeature.IsForgotten(player, run)) continue;

            var progress = runs[run.Id] = new EventProgress { StartDay = run.StartDay };
            if (EventCalendarFeature.HasJustOpened(player, run))
                progress.Deeds[run.DayOf(player)] = player.AllianceTasks.DoneToday(player);
            isNew = true;
        }

        if (runs.Count > 0) player.Schedule(new DayOfEventsBegun(), player.EndOfDay);
        return isNew;
    }

    /// <summary>Pays for the days that are over, or for everything once the run has closed.</summary>
    void Settle(Player player, EventRun run, EventProgress progress)
    {
        if (progress.IsClosed) return;

        bool isClosing = player.Day >= run.CloseDay;
        var goods = ClaimAll(player, run, progress, isClosing);

        long time = isClosing ? run.Close.ToUnixTimeMilliseconds() : world.Moment;
        world.RunAt(time, () => mail.SendUnclaimed(player, LetterArg.Text(run.Row.LcTitle), goods));

        if (!isClosing) return;

        progress.IsClosed = true;
        world.RunAt(time, () => KindOf(run).Close(player, run));
    }

    /// <summary>Claims the rewards that are left from days that are over.</summary>
    List<Amount> ClaimAll(Player player, EventRun run, EventProgress progress, bool isClosing)
    {
        List<Amount> goods = [];
        foreach (int day in DaysToPay(player, run, isClosing))
        {
            // Claiming one reward may unlock the next.
            while (KindOf(run).Waiting(player, run, day).ToList() is [_, ..] prizes)
            {
                progress.Claimed.UnionWith(prizes.Select(prize => prize.Key));
                goods.AddRange(prizes.SelectMany(prize => prize.Goods));
            }
        }

        return goods;
    }

    /// <summary>Returns the days for which rewards are due. An event without daily rewards pays all of them when it closes.</summary>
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

/// <summary>It is midnight UTC, when events begin, end, and move on to their next day.</summary>
sealed record DayOfEventsBegun : PlayerEvent;

/// <summary>The last moment of a day. Anything in progress can still count for that day.</summary>
/// <param name="Midnight">In milliseconds.</param>
sealed record DayOfEventsEnds(long Midnight) : PlayerEvent;
