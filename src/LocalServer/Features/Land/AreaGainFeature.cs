using Game.Config;

namespace LocalServer;

/// <summary>
/// What areas bring. Line-ups inside gather, the first ones fastest; the building stores gold by itself, which the members share by their
/// points once a week, or whoever takes it. Their bonus is for the whole alliance, and those who have beaten the guards are paid at once.
/// </summary>
sealed class AreaGainFeature(
    World world, TableSet tables, AreaFeature areas, StrongholdFeature strongholds, AllianceBookFeature book, NeighbourFeature neighbours,
    LineupStrengthFeature lineups, MailFeature mail, PeopleFeature people)
{
    /// <summary>The share of what a line-up gathers that the building stores by itself.</summary>
    const double StoredShare = .1;

    const int HarvestModule = 17132013, PlunderModule = 17132014, WeekModule = 17132015;

    /// <summary>How many of the best members a letter lists.</summary>
    const int Leaders = 5;

    const long Week = 7 * (long)TimeSpan.MillisecondsPerDay;

    /// <summary>Time is counted from a Thursday.</summary>
    const long FirstMonday = 4 * (long)TimeSpan.MillisecondsPerDay;

    /// <summary>A neighbour's points in a week, at most.</summary>
    const int NeighboursPoints = 1500;

    public void OnDescribing(Player player, DescribingArea describing)
    {
        var gains = Look(describing.Area);
        var record = describing.Record;
        record.storedGold = (long)StoredAt(describing.Area, player.NowMilliseconds);
        record.troops.AddRange(describing.Inside.Select(troop => Describe(troop, gains.Diggers.GetValueOrDefault(troop.TroopId))));
    }

    /// <param name="digger">Null for a line-up that doesn't gather.</param>
    static CCityTroop Describe(GarrisonTroop troop, Digger? digger)
    {
        if (digger == null) return new() { troopID = troop.TroopId, gatherTime = troop.Since, endTime = troop.Since };

        return new()
        {
            troopID = troop.TroopId,
            gatherTime = digger.Start,
            asset = (long)digger.Had,
            endTime = digger.End,
            load = (long)digger.At(digger.End),
            speed = digger.Speed,
        };
    }

    public void OnEntered(Player player, StrongholdEntered entered)
    {
        if (areas.Find(entered.Id) is { } row) Recount(row.Id, entered.Time);
    }

    /// <summary>Once a member is sent away, those who came later gather faster.</summary>
    public void OnSentAway(Player player, MemberSentAway sent) => Recount(sent.Area, sent.Time);

    /// <summary>Who has lost soldiers can carry less.</summary>
    public void OnFought(Player player, StrongholdFought fought)
    {
        if (areas.Find(fought.Id) is { } row) Recount(row.Id, fought.Time);
    }

    public void OnReturning(Player player, GarrisonReturns returns)
    {
        if (areas.Find(returns.Id) is not { } row) return;

        var (_, march, time) = returns;
        if (Look(row.Id).Diggers.GetValueOrDefault(march.Id) is { } digger)
        {
            long gold = (long)digger.At(time);
            var harvest = Load(player, march, areas.BuildingOf(row), digger, gold, time);
            player.AreaPoints.Add(gold, WeekOf(time));
            if (harvest is not []) Tell(player, row, harvest, TemplateFor(returns, digger));
        }

        Recount(row.Id, time);
    }

    static int TemplateFor(GarrisonReturns returns, Digger digger)
    {
        if (returns.IsBeaten) return ReportTemplate.GatheringDrivenOff;

        bool wasCalled = returns.Time < digger.End;
        return wasCalled ? ReportTemplate.GatheringCalledBack : ReportTemplate.Gathered;
    }

    /// <summary>Puts what it has dug up on the line-up's carts, as far as there is room.</summary>
    List<Amount> Load(Player player, March march, CUnionWarBuilding building, Digger digger, long gold, long time)
    {
        long carried = Math.Clamp(gold, 0, lineups.RoomOn(player, march));
        long chests = (Math.Min(time, digger.Since + building.MaxGatherTimes) - digger.Since) / building.DropTimes;
        var harvest = Amount.Sum([Amount.Gold(carried), Amount.Item(building.Drop, chests)]);
        march.AddLoad(harvest);
        return harvest;
    }

    public void OnChanged(Player player, AreaChanged changed)
    {
        var (area, former, taker, time) = changed;
        long stored = former == 0 ? 0 : (long)GatheredAt(area, time);
        long receiver = taker == 0 ? former : taker;
        if (stored > 0) ShareSpoils(area, receiver, former, stored);

        var gains = Open(area);
        gains.Stored = 0;
        gains.StoredAt = time;
        strongholds.Open(AreaFeature.IdOf(area)).ForgetDamage();
        Recount(area, time);
        player.Raise(new LandChanged());
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        long own = book.IdOf(player.Id);
        if (own == 0) return;

        foreach (var row in areas.HeldBy(own))
        {
            foreach (var bonus in tables.BonusesOf(areas.BuildingOf(row)))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    /// <summary>Everybody who has hurt them is paid, and the best once more. Guards who come back pay again after a week.</summary>
    public void OnGuardsBeaten(Player player, GuardsBeaten beaten)
    {
        if (Look(beaten.Area).PaidAt > beaten.Time - Week) return;

        Open(beaten.Area).PaidAt = beaten.Time;
        var building = areas.BuildingOf(areas.RowOf(beaten.Area));
        var places = tables.All<CUnionNPCWarReward>();
        var fighters = strongholds.Look(AreaFeature.IdOf(beaten.Area)).Damage.OrderByDescending(entry => entry.Value);
        foreach (var (place, (id, _)) in fighters.Index())
        {
            if (neighbours.Has(id) || world.TryFindPlayer(id) is not { } fighter) continue;

            var prizes = RewardOf(building.NPCWarReward);
            if (place < places.Count) prizes = prizes.Concat(RewardOf(places[place].Reward));
            mail.Send(fighter, ReportTemplate.AreaChests, [LetterArg.Text(building.Name)], prizes);
        }
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type == RankTypeUnionWarDamage)
        {
            var stronghold = strongholds.Look(AreaFeature.IdOf((int)ranking.Owner));
            foreach (var (id, damage) in stronghold.Damage) ranking.Enter(id, damage);
        }

        if (ranking.Type == RankTypeUnionWarPoint)
        {
            foreach (var (id, points) in PointsIn(ranking.Owner, player.NowMilliseconds))
                ranking.Enter(id, points);
        }
    }

    /// <summary>When a week is over the members share what their areas have stored.</summary>
    public void OnLiving(Player player, AllianceLives lives)
    {
        long week = WeekOf(lives.Until);
        if (WeekOf(lives.From) == week) return;

        long ended = StartOf(week);
        long total = EmptyStores(lives.Alliance.Id, ended);
        if (total == 0) return;

        var union = book.CardOf(lives.Alliance.Id)!.ToBrief();
        Share(lives.Alliance.Id, total, ended - 1, ReportTemplate.WarWeek, Story);

        MailModule Story(List<UnionWarPlayerInfo> top, UnionWarPlayerInfo own) => new()
        {
            mailModuleCfgID = WeekModule,
            UnionWarCarveUp = new() { total = total, union = union, top5 = top, self = own },
        };
    }

    /// <returns>How much gold was in all areas of the alliance.</returns>
    long EmptyStores(long allianceId, long time)
    {
        long total = 0;
        foreach (var row in areas.HeldBy(allianceId))
        {
            var gains = Open(row.Id);
            total += (long)StoredAt(row.Id, time);
            gains.Stored = 0;
            gains.StoredAt = time;
        }

        return total;
    }

    /// <summary>The player reads the same letter as from a resource point.</summary>
    void Tell(Player player, CUnionWarArea area, List<Amount> harvest, int template)
    {
        LetterArg[] where = [LetterArg.Text(areas.BuildingOf(area).Name), AreaFeature.PlaceOf(area)];
        var gather = new MailContentGather { got = [.. harvest] };
        mail.Send(player, template, where, report: new MailModule { mailModuleCfgID = HarvestModule, gather = gather });
    }

    static long WeekOf(long time) => (time - FirstMonday) / Week;

    static long StartOf(long week) => FirstMonday + week * Week;

    AreaGains Look(int area) => world.Alliances.Peek<AreaStores>().Areas.GetValueOrDefault(area) ?? new();

    AreaGains Open(int area) => world.Alliances.Get<AreaStores>().Areas.GetOrAdd(area);

    IEnumerable<Amount> RewardOf(int reward) => [.. tables.Get<CReward>(reward).View];

    double StoredAt(int area, long time) => areas.Look(area).OwnerId == 0 ? 0 : GatheredAt(area, time);

    /// <summary>What an area has stored that somebody has, or has had until then.</summary>
    double GatheredAt(int area, long time)
    {
        var gains = Look(area);
        return gains.Stored + StoredShare * YieldOf(area) * Math.Max(0, time - gains.StoredAt);
    }

    /// <summary>Gold a millisecond.</summary>
    double YieldOf(int area) => areas.BuildingOf(areas.RowOf(area)).Yield[0].Val;

    /// <summary>Works out again how fast each line-up gathers, since whoever came first is the fastest.</summary>
    void Recount(int number, long time)
    {
        var area = areas.Look(number);
        long id = AreaFeature.IdOf(number);
        bool isOwn = area.OwnerId != 0 && strongholds.Look(id).AllianceId == area.OwnerId;
        var inside = isOwn ? strongholds.Inside(id) : [];

        var known = Look(number).Diggers;
        Dictionary<long, Digger> diggers = [];
        foreach (var (place, troop) in inside.Index())
        {
            var before = known.GetValueOrDefault(troop.TroopId);
            diggers[troop.TroopId] = Dig(number, troop, SpeedOf(number, troop, place), before, time);
        }

        if (diggers.Count > 0 || known.Count > 0) Open(number).Diggers = diggers;
    }

    /// <summary>A line-up gathers on from that time, until its time is over or it can carry no more.</summary>
    /// <param name="before">How it gathered until then; null for one that begins.</param>
    Digger Dig(int area, GarrisonTroop troop, double speed, Digger? before, long time)
    {
        long since = before?.Since ?? time;
        long end = since + areas.BuildingOf(areas.RowOf(area)).MaxGatherTimes;
        double had = before?.At(time) ?? 0;
        if (troop is { Player: { } player, March: { } march })
        {
            long room = lineups.RoomOn(player, march);
            had = Math.Min(had, room);
            end = Math.Min(end, time + (long)Math.Ceiling((room - had) / speed));
        }

        return new(since, time, had, speed, end);
    }

    double SpeedOf(int area, GarrisonTroop troop, int place)
    {
        double bonus = troop is { Player: { } player, March: { } march }
            ? lineups.GatheringBonusOf(player, player.TroopOf(march))
            : 0;
        return TableSet.GatheringSpeed(areas.BuildingOf(areas.RowOf(area)), place, bonus);
    }

    /// <summary>What each member has given for the alliance, and done for its areas in the week of that time.</summary>
    IEnumerable<(long Id, long Points)> PointsIn(long allianceId, long time)
    {
        long week = WeekOf(time);
        double passed = (time - StartOf(week)) / (double)Week;
        foreach (var member in book.Find(allianceId)?.Members ?? [])
        {
            if (neighbours.Find(member.Id) is { } lord)
                yield return (lord.Id, member.Donated + (long)(NeighboursPoints * passed * lord.Dice("area", week)));
            else if (world.TryFindPlayer(member.Id) is { } player)
                yield return (player.Id, member.Donated + player.Sections.Peek<AreaPoints>().In(week));
        }
    }

    void ShareSpoils(int area, long allianceId, long former, long total)
    {
        Share(allianceId, total, world.Moment, ReportTemplate.WarSpoils, Story);

        MailModule Story(List<UnionWarPlayerInfo> top, UnionWarPlayerInfo own) => new()
        {
            mailModuleCfgID = PlunderModule,
            UnionWarPlunder = new()
            {
                total = total,
                areaID = area,
                union = book.CardOf(former)?.ToBrief()!,
                top5 = top,
                self = own,
                coord = AreaFeature.PlaceOf(areas.RowOf(area)),
            },
        };
    }

    /// <summary>Shares gold among the members by their points. Who has none gets nothing.</summary>
    /// <param name="toModule">Makes what a member's letter tells of the best members and of himself.</param>
    void Share(
        long allianceId, long total, long time, int template, Func<List<UnionWarPlayerInfo>, UnionWarPlayerInfo, MailModule> toModule)
    {
        (long Id, long Points)[] members = [.. PointsIn(allianceId, time).OrderByDescending(member => member.Points)];
        long all = Math.Max(1, members.Sum(member => member.Points));
        foreach (var (id, points) in members.Where(member => member.Points > 0))
        {
            if (neighbours.Has(id) || world.TryFindPlayer(id) is not { } player) continue;

            var own = Describe(id, points);
            var top = members.Take(Leaders).Select(member => Describe(member.Id, member.Points));
            var module = toModule([.. top], own);
            world.At(time, () => mail.Send(player, template, [], [Amount.Gold(own.gold)], module));
        }

        UnionWarPlayerInfo Describe(long id, long points) => new()
        {
            id = id,
            head = people.FindPerson(id)?.Info.head.Copy()!,
            point = points,
            rate = points / (double)all,
            gold = total * points / all,
        };
    }
}
