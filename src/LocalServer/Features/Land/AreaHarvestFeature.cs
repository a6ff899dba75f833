namespace LocalServer;

/// <summary>Lets members' line-ups gather gold in the buildings of areas. The first to arrive get a speed bonus.</summary>
sealed class AreaHarvestFeature(
    World world, AreaFeature areas, StrongholdFeature strongholds, LineupStrengthFeature lineups, MailFeature mail)
{
    const int HarvestModule = 17132013;

    public void OnDescribing(Player player, DescribingArea describing)
    {
        var diggers = DiggersIn(describing.Area);
        describing.Record.troops.AddRange(describing.Inside.Select(troop => Describe(troop, diggers.GetValueOrDefault(troop.TroopId))));
    }

    /// <param name="digger">Null for a line-up that isn't gathering.</param>
    static CCityTroop Describe(GarrisonTroop troop, Digger? digger)
    {
        if (digger == null) return new() { troopID = troop.TroopId, gatherTime = troop.Since, endTime = troop.Since };

        // Send the time at which the line-up would have started at its current speed. The client calculates the gold from there; otherwise
        // the gold gathered before the last change of speed would be missing.
        double load = digger.At(digger.End);
        return new()
        {
            troopID = troop.TroopId,
            gatherTime = digger.End - (long)Math.Ceiling(load / digger.Speed),
            endTime = digger.End,
            load = (long)load,
            speed = digger.Speed,
        };
    }

    /// <summary>When a line-up has left, others may gather faster. A line-up that has lost soldiers can carry less.</summary>
    public void OnGarrisonChanged(Player player, GarrisonChanged changed)
    {
        if (areas.Find(changed.Id) is { } row) RecalculateSpeeds(row.Id, changed.Time);
    }

    public void OnReturning(Player player, GarrisonReturns returns)
    {
        var (id, march, time) = returns;
        if (areas.Find(id) is not { } row) return;
        if (DiggersIn(row.Id).GetValueOrDefault(march.Id) is not { } digger) return;

        long gold = (long)digger.At(time);
        var harvest = Load(player, march, areas.BuildingOf(row), digger, gold, time);
        AddPoints(player, digger, gold, time);
        Count(player, digger, time);
        if (harvest is not []) SendLetter(player, row, harvest, TemplateFor(returns, digger));
    }

    /// <summary>
    /// After it has finished gathering, a line-up may hold the area for days. Tasks and the player's points don't wait for its return.
    /// </summary>
    public void OnDone(Player player, AreaGathered done)
    {
        if (DiggersIn(done.Area).GetValueOrDefault(done.TroopId) is not { } digger || digger.End > world.Moment) return;

        long gold = (long)digger.At(digger.End);
        AddPoints(player, digger, gold, digger.End);
        Count(player, digger, digger.End);
        Keep(done.Area, done.TroopId, digger with { Counted = digger.CountedBy(digger.End), Scored = Math.Max(digger.Scored, gold) });
    }

    /// <summary>Events count minutes for the day on which they were gathered.</summary>
    public void OnDayEnds(Player player, DayOfEventsEnds day)
    {
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Garrisoned))
        {
            if (areas.Find(march.Order.TargetId) is not { } row) continue;
            if (DiggersIn(row.Id).GetValueOrDefault(march.Id) is not { } digger) continue;

            Count(player, digger, day.Midnight);
            Keep(row.Id, march.Id, digger with { Counted = digger.CountedBy(day.Midnight) });
        }
    }

    void Keep(int area, long troopId, Digger digger) => world.Alliances.Get<AreaStores>().Areas[area].Diggers[troopId] = digger;

    static void AddPoints(Player player, Digger digger, long gold, long time)
    {
        if (gold > digger.Scored) player.AreaPoints.Add(gold - digger.Scored, AreaWeek.Of(time));
    }

    static void Count(Player player, Digger digger, long time) => player.Raise(new Gathered(digger.CountedBy(time) - digger.Counted));

    static int TemplateFor(GarrisonReturns returns, Digger digger)
    {
        if (returns.IsBeaten) return ReportTemplate.GatheringDrivenOff;

        bool wasCalled = returns.Time < digger.End;
        return wasCalled ? ReportTemplate.GatheringCalledBack : ReportTemplate.Gathered;
    }

    /// <summary>
    /// Gives the line-up what it has gathered, as far as it can carry it. A chest that has only been found in part is continued by the
    /// player's next line-up.
    /// </summary>
    List<Amount> Load(Player player, March march, CUnionWarBuilding building, Digger digger, long gold, long time)
    {
        long carried = Math.Clamp(gold, 0, lineups.RemainingLoadOf(player, march));
        long searched = Math.Min(time - digger.Since, building.MaxGatherTimes);
        double chests = player.AreaPoints.BegunChest + searched / (double)building.DropTimes;
        player.AreaPoints.BegunChest = chests % 1;
        var harvest = Amount.Sum([Amount.Gold(carried), Amount.Item(building.Drop, (long)chests)]);
        march.AddLoad(harvest);
        return harvest;
    }

    /// <summary>The templates are the same as for resource points.</summary>
    void SendLetter(Player player, CUnionWarArea area, List<Amount> harvest, int template)
    {
        LetterArg[] where = [LetterArg.Text(areas.BuildingOf(area).Name), AreaFeature.PositionOf(area)];
        var gather = new MailContentGather { got = [.. harvest] };
        mail.Send(player, template, where, report: new MailModule { mailModuleCfgID = HarvestModule, gather = gather });
    }

    /// <summary>Returns the line-ups that gather in an area, by id. For reading only: changes aren't saved.</summary>
    Dictionary<long, Digger> DiggersIn(int number) => world.Alliances.Peek<AreaStores>().Of(number).Diggers;

    /// <summary>Recalculates how fast each line-up gathers, which depends on the order of their arrival.</summary>
    public void RecalculateSpeeds(int number, long time)
    {
        var area = areas.Peek(number);
        long id = AreaFeature.IdOf(number);
        bool isOwn = area.OwnerId != 0 && strongholds.Peek(id).AllianceId == area.OwnerId;
        var inside = isOwn ? strongholds.Inside(id) : [];

        var previous = DiggersIn(number);
        Dictionary<long, Digger> diggers = [];
        foreach (var (place, troop) in inside.Index())
        {
            var before = previous.GetValueOrDefault(troop.TroopId);
            var digger = diggers[troop.TroopId] = Dig(number, troop, SpeedOf(number, troop, place), before, time);

            // Don't schedule a line-up that finished earlier. If it counted for an earlier day now, the player's current day would be
            // reset.
            if (digger.End >= time) troop.Player?.Schedule(new AreaGathered(number, troop.TroopId), digger.End);
        }

        if (diggers.Count > 0 || previous.Count > 0) world.Alliances.Get<AreaStores>().Areas.GetOrAdd(number).Diggers = diggers;
    }

    /// <summary>Returns how a line-up continues to gather from the given time, until its time is up or it can't carry any more.</summary>
    /// <param name="before">How it gathered until then; null if it is only starting.</param>
    Digger Dig(int number, GarrisonTroop troop, double speed, Digger? before, long time)
    {
        long since = before?.Since ?? time;
        long end = since + areas.BuildingOf(areas.RowOf(number)).MaxGatherTimes;
        double had = before?.At(time) ?? 0;
        if (troop is { Player: { } player, March: { } march })
        {
            long room = lineups.RemainingLoadOf(player, march);
            had = Math.Min(had, room);
            end = Math.Min(end, time + (long)Math.Ceiling((room - had) / speed));
        }

        // A line-up that has finished stays that way.
        if (before?.End < time) end = before.End;
        return new(since, time, had, speed, end) { Counted = before?.Counted ?? 0, Scored = before?.Scored ?? 0 };
    }

    double SpeedOf(int number, GarrisonTroop troop, int place)
    {
        double bonus = troop is { Player: { } player, March: { } march }
            ? lineups.GatheringBonusOf(player, player.TroopOf(march))
            : 0;
        return TableSet.GatheringSpeed(areas.BuildingOf(areas.RowOf(number)), place, bonus);
    }
}

/// <summary>A line-up has finished gathering in an area, because its time is up or it can't carry any more.</summary>
sealed record AreaGathered(int Area, long TroopId) : PlayerEvent;
