namespace LocalServer;

/// <summary>Lets line-ups gather gold, food, wood and crystal at resource points.</summary>
sealed class GatherFeature(TableSet tables, WildFeature wild, MarchFeature marches, MailFeature mail, LineupStrengthFeature lineups)
{
    public void OnAiming(Player player, Aiming aim)
    {
        if (!MapIds.IsIn(MapIds.Points, aim.TargetId) || aim.Action != MarchActGather) return;

        if (wild.Find(aim.TargetId) is not { } point)
            aim.Refusal = ErrCodeNpcGatherNotExist;
        else if (!WildFeature.CanUse(player, RowOf(point)))
            aim.Refusal = ErrCodeConditionFailed;
        else if (point.Visitor != null)
            aim.Refusal = ErrCodeGatherHasTroop;
        else if (HasFullLoad(player, aim.Lineup))
            aim.Refusal = ErrCodeMarchTroopNoFreeLoad;
        else
            aim.Allow(point.Place, RowOf(point).RadiusOccupy / 1000);
    }

    /// <summary>Whether the line-up is out with a full load.</summary>
    bool HasFullLoad(Player player, Troop lineup) =>
        player.Marches.All.Exists(march => player.TroopOf(march) == lineup && lineups.RemainingLoadOf(player, march) == 0);

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var march = arrived.March;
        if (march.Order.Action != MarchActGather) return;
        if (wild.Find(march.Order.TargetId, arrived.Time) is not { IsPoint: true, Visitor: null } point) return;

        Amount content = FullContentOf(point);
        long max = Math.Min(lineups.RemainingLoadOf(player, march), content.Val - point.Taken);
        if (max <= 0) return;

        double bonus = lineups.GatheringBonusOf(player, player.TroopOf(march));
        double speed = RowOf(point).Yield[0].Val * (1 + bonus);
        march.Gathering = new Gathering(point.Id, content with { Val = max }, arrived.Time, speed);
        marches.Stay(player, march, MarchStage.Gathering, march.Gathering.End);
        wild.Keep(point.Visited(player, march, until: march.Gathering.End));
    }

    public void OnStageOver(Player player, MarchStageOver over)
    {
        if (over.March.Stage == MarchStage.Gathering) Finish(player, over.March, over.Time);
    }

    /// <summary>Ends the gathering of a line-up that gets another order or is attacked. It keeps what it has gathered.</summary>
    public void OnCalledOff(Player player, MarchCalledOff off) => Finish(player, off.March, off.Time, off.IsAttacked);

    /// <summary>Events count minutes for the day on which they were gathered, not for the day of the return.</summary>
    public void OnDayEnds(Player player, DayOfEventsEnds day)
    {
        foreach (var march in player.Marches.All)
        {
            if (march.Gathering is not { } gathering) continue;

            Count(player, gathering, day.Midnight);
            march.Gathering = gathering with { Counted = day.Midnight - gathering.Start };
        }
    }

    /// <summary>Sends the owner a report if the line-up was gathering. It has lost its load, unless the fight was a draw.</summary>
    public void OnDrivenOff(Player player, DrivenOff driven)
    {
        var march = driven.March;
        if (march.Order.Action == MarchActGather && wild.Find(march.Order.TargetId) is { IsPoint: true } point)
        {
            Amount gathered = FullContentOf(point) with { Val = march.GatheredBefore };
            Report(player, ReportTemplate.GatheringDrivenOff, point, march.Load is [] ? [] : [gathered]);
        }

        march.GatheredBefore = 0;
    }

    /// <summary>
    /// The client requests this whenever the record of the line-up changes, and then counts up from these amounts by itself.
    /// </summary>
    public GatherInfoAck Describe(Player player, GatherInfoReq request)
    {
        if (player.Marches.Find(request.troopID) is not { Gathering: { } gathering } march) return ErrCodeNotFoundTroop;
        if (wild.Find(gathering.PointId) is not { } point) return ErrCodeNotFoundTroop;

        long now = player.NowMilliseconds;
        var got = gathering.At(now);
        Amount content = FullContentOf(point);
        return new()
        {
            detail = new GatherDetail
            {
                gatherID = point.Id,
                troopID = march.Id,
                remains = [content with { Val = content.Val - point.Taken - got.Val }],
                got = [.. march.Load],
                cur = [got],
                speed = [new GatherSpeed { typ = got.Typ, ID = got.Id, val = gathering.Speed }],
                startTs = gathering.Start,
                endTs = gathering.End,
                fullTs = gathering.End,
                lastTs = now,
            },
        };
    }

    public void OnDescribing(Player player, DescribingMarch describing)
    {
        if (describing.March.Gathering is not { } gathering) return;

        long load = lineups.LoadOf(player, player.TroopOf(describing.March));
        describing.Info.gather = new GatherInfo { gatherID = gathering.PointId, maxLoad = load, endTs = gathering.End };
    }

    /// <summary>
    /// Adds the points where the player is gathering. The client needs them for the progress of these line-ups, wherever it is looking.
    /// </summary>
    public void OnLooking(Player player, Looking looking)
    {
        foreach (var march in player.Marches.All)
        {
            if (march.Gathering != null && wild.Find(march.Gathering.PointId) is { } point)
                looking.Add(wild.Record(point));
        }
    }

    CR8Gather RowOf(WildThing point) => tables.Get<CR8Gather>(point.Row);

    /// <summary>Returns the initial contents of a resource point.</summary>
    Amount FullContentOf(WildThing point) => RowOf(point).Resource[0];

    void Finish(Player player, March march, long time, bool isAttacked = false)
    {
        if (march.Gathering is { } gathering)
        {
            Finish(player, march, gathering, time, isAttacked);
            return;
        }

        // The line-up has withstood an attack, but can't continue to gather.
        if (march.GatheredBefore > 0 && wild.Find(march.Order.TargetId, time) is { IsPoint: true } former)
            ReportEnd(player, march, former, last: 0, wasCalled: false);
    }

    void Finish(Player player, March march, Gathering gathering, long time, bool isAttacked)
    {
        march.Gathering = null;
        var got = gathering.At(time);
        march.AddLoad([got]);
        Count(player, gathering, time);

        bool wasCalled = time < gathering.End;
        if (!wasCalled && !isAttacked)
            player.Remind(SelfProcessTp.SelfProc_LineGatherOver, march, got with { Val = march.GatheredBefore + got.Val });

        if (wild.Find(gathering.PointId, time) is not { } point) return;

        RemoveVisitor(point, got.Val);

        // If the line-up wins, it continues to gather, and a single letter covers everything.
        if (isAttacked)
            march.GatheredBefore += got.Val;
        else
            ReportEnd(player, march, point, got.Val, wasCalled);
    }

    static void Count(Player player, Gathering gathering, long time) =>
        player.Raise(new Gathered(Math.Min(time, gathering.End) - gathering.Start - gathering.Counted));

    /// <summary>Records that a point's visitor has left with this amount. The point disappears if it is now empty.</summary>
    void RemoveVisitor(WildThing point, long amount)
    {
        var left = point with { Taken = point.Taken + amount, Visitor = null };
        wild.Keep(left);
        if (left.Taken >= FullContentOf(point).Val) wild.Remove(left);
    }

    /// <param name="last">What the line-up has gathered since it arrived or, if it was attacked there, since then.</param>
    void ReportEnd(Player player, March march, WildThing point, long last, bool wasCalled)
    {
        int template = wasCalled ? ReportTemplate.GatheringCalledBack : ReportTemplate.Gathered;
        Amount content = FullContentOf(point);
        Report(player, template, point, [content with { Val = march.GatheredBefore + last }]);
        march.GatheredBefore = 0;
    }

    void Report(Player player, int template, WildThing point, IEnumerable<Amount> got)
    {
        const int module = 17131021;
        List<TypIDVal> brought = [.. got.Where(good => good.Val > 0)];
        var harvest = new MailModule { mailModuleCfgID = module, gather = new() { got = brought } };
        mail.Send(player, template, [LetterArg.Text(RowOf(point).Name), point.Place], report: harvest);
    }
}

/// <summary>A line-up has gathered for this long at a resource point or in an area.</summary>
sealed record Gathered(long Milliseconds) : PlayerEvent;

/// <param name="Most">The amount that it will have gathered at the end.</param>
/// <param name="Start">In milliseconds.</param>
/// <param name="Speed">Amount per millisecond.</param>
sealed record Gathering(long PointId, Amount Most, long Start, double Speed)
{
    /// <summary>In milliseconds: how much of its time has already been counted for tasks.</summary>
    public long Counted { get; init; }

    public long End => Start + (long)Math.Ceiling(Most.Val / Speed);

    public Amount At(long time)
    {
        long gathered = (long)((time - Start) * Speed);
        return time >= End ? Most : Most with { Val = Math.Clamp(gathered, 0, Most.Val) };
    }
}
