namespace LocalServer;

/// <summary>
/// The benefits of areas for an alliance. Their buildings store gold, which the members share by points once a week, or which goes to the
/// alliance that takes the area. The bonuses apply to the whole alliance. Players who help to beat the guards can get rewards, too.
/// </summary>
sealed class AreaGainFeature(
    World world, TableSet tables, AreaFeature areas, AreaHarvestFeature harvests, StrongholdFeature strongholds, AllianceBookFeature book,
    NeighbourFeature neighbours, MailFeature mail, PeopleFeature people)
{
    /// <summary>Rate at which a building stores gold by itself, as a share of what a line-up gathers.</summary>
    const double StoredShare = .1;

    const int PlunderModule = 17132014, WeekModule = 17132015;

    /// <summary>Number of top members listed in a letter.</summary>
    const int TopMemberCount = 5;

    /// <summary>The most points that a neighbour gets in a week, apart from donations.</summary>
    const int MaxNeighbourPoints = 1500;

    public void OnDescribing(Player player, DescribingArea describing) =>
        describing.Record.storedGold = (long)GoldIn(describing.Area, player.NowMilliseconds);

    public void OnChanged(Player player, AreaChanged changed)
    {
        var (area, former, taker, time) = changed;
        long stored = former == 0 ? 0 : (long)GoldOfOwner(area, time);
        long receiver = taker == 0 ? former : taker;
        if (stored > 0) ShareSpoils(area, receiver, former, stored);

        Open(area).Empty(time);
        strongholds.Open(AreaFeature.IdOf(area)).ResetDamage();
        harvests.RecalculateSpeeds(area, time);
        player.Raise(new LandChanged());
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0) return;

        foreach (var row in areas.HeldBy(own))
        {
            foreach (var bonus in tables.BonusesOf(areas.BuildingOf(row)))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    /// <summary>
    /// Pays all players who have damaged the guards, and the best of them more. The guards of an area pay once a week at most.
    /// </summary>
    public void OnGuardsBeaten(Player player, GuardsBeaten beaten)
    {
        if (Peek(beaten.Area).PaidAt > beaten.Time - AreaWeek.Length) return;

        Open(beaten.Area).PaidAt = beaten.Time;
        var building = areas.BuildingOf(areas.RowOf(beaten.Area));
        var places = tables.All<CUnionNPCWarReward>();
        var fighters = strongholds.Peek(AreaFeature.IdOf(beaten.Area)).Damage
            .OrderByDescending(entry => entry.Value).ThenBy(entry => entry.Key);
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
            var stronghold = strongholds.Peek(AreaFeature.IdOf((int)ranking.Owner));
            foreach (var (id, damage) in stronghold.Damage) ranking.Enter(id, damage);
        }

        if (ranking.Type == RankTypeUnionWarPoint)
        {
            foreach (var (id, points) in PointsIn(ranking.Owner, player.NowMilliseconds))
                ranking.Enter(id, points);
        }
    }

    public void OnLoggedIn(Player player, LoggedIn _) => ShareWeeklyGold(player);

    public void OnWeekOver(Player player, AreaWeekOver _) => ShareWeeklyGold(player);

    /// <summary>
    /// Sends a player who leaves the alliance their current share of the gold in its areas by mail. The rest stays there for the others.
    /// </summary>
    public void OnLeaving(Player player, LeavingAlliance _)
    {
        long now = world.Moment;
        long allianceId = book.AllianceIdOf(player.Id);
        var points = PointsIn(allianceId, now).ToDictionary();
        double share = points[player.Id] / (double)Math.Max(1, points.Values.Sum());
        long gold = 0;
        foreach (var row in areas.HeldBy(allianceId))
        {
            long own = (long)(share * GoldIn(row.Id, now));
            if (own == 0) continue;

            // Take the gold by moving the time from which the area stores it. All of this gold is from the current week.
            gold += own;
            Open(row.Id).StoredAt += (long)(own / (StoredShare * YieldOf(row.Id)));
            areas.Notify(row.Id);
        }

        mail.SendUnclaimed(player, LetterArg.Text("Alliance_Land_Areas"), [Amount.Gold(gold)]);
    }

    /// <summary>
    /// A new member hasn't done anything for these areas yet. What they had stored before this week belongs to the others.
    /// </summary>
    public void OnJoined(Player player, JoinedAlliance _)
    {
        player.AreaPoints.Points = 0;
        ShareWeeklyGold(player);
    }

    /// <summary>Shares the gold that the alliance's areas had stored at the end of last week, and schedules the end of this one.</summary>
    void ShareWeeklyGold(Player player)
    {
        long week = AreaWeek.Of(world.Moment);
        player.Schedule(new AreaWeekOver(), AreaWeek.StartOf(week + 1));

        long allianceId = book.AllianceIdOf(player.Id);
        long ended = AreaWeek.StartOf(week);
        long total = EmptyStores(allianceId, ended);
        if (total == 0) return;

        var union = book.CardOf(allianceId)!.ToBrief();
        Share(allianceId, total, ended - 1, ReportTemplate.WarWeek, CreateModule);

        MailModule CreateModule(List<UnionWarPlayerInfo> top, UnionWarPlayerInfo own) => new()
        {
            mailModuleCfgID = WeekModule,
            UnionWarCarveUp = new() { total = total, union = union, top5 = top, self = own },
        };
    }

    /// <returns>Total amount of gold that the alliance's areas had stored by the given time.</returns>
    long EmptyStores(long allianceId, long time)
    {
        long total = 0;
        foreach (var row in areas.HeldBy(allianceId))
        {
            long gold = (long)GoldIn(row.Id, time);
            if (gold == 0) continue;

            total += gold;
            Open(row.Id).Empty(time);
            areas.Notify(row.Id);
        }

        return total;
    }

    AreaGains Peek(int area) => world.Alliances.Peek<AreaStores>().Of(area);

    AreaGains Open(int area) => world.Alliances.Get<AreaStores>().Areas.GetOrAdd(area);

    IEnumerable<Amount> RewardOf(int reward) => [.. tables.Get<CReward>(reward).View];

    /// <summary>Returns how much gold an area has stored by the given time. An area without an owner stores nothing.</summary>
    double GoldIn(int area, long time) => areas.Peek(area).OwnerId == 0 ? 0 : GoldOfOwner(area, time);

    /// <summary>Returns how much gold an area has stored for its owner, or for the owner who has just lost it.</summary>
    double GoldOfOwner(int area, long time)
    {
        var gains = Peek(area);
        return gains.Stored + StoredShare * YieldOf(area) * Math.Max(0, time - gains.StoredAt);
    }

    /// <summary>Gold per millisecond.</summary>
    double YieldOf(int area) => areas.BuildingOf(areas.RowOf(area)).Yield[0].Val;

    /// <summary>
    /// Returns each member's points: their contribution to the alliance, and what they did for its areas in the week of the given time.
    /// </summary>
    IEnumerable<(long Id, long Points)> PointsIn(long allianceId, long time)
    {
        long week = AreaWeek.Of(time);
        double passed = (time - AreaWeek.StartOf(week)) / (double)AreaWeek.Length;
        foreach (var member in book.Find(allianceId)?.Members ?? [])
        {
            if (neighbours.Find(member.Id) is { } lord)
                yield return (lord.Id, member.Donated + (long)(MaxNeighbourPoints * passed * lord.Dice("area", week)));
            else if (world.TryFindPlayer(member.Id) is { } player)
                yield return (player.Id, member.Donated + player.Sections.Peek<AreaPoints>().PointsIn(week));
        }
    }

    void ShareSpoils(int area, long allianceId, long former, long total)
    {
        Share(allianceId, total, world.Moment, ReportTemplate.WarSpoils, CreateModule);

        MailModule CreateModule(List<UnionWarPlayerInfo> top, UnionWarPlayerInfo own) => new()
        {
            mailModuleCfgID = PlunderModule,
            UnionWarPlunder = new()
            {
                total = total,
                areaID = area,
                union = book.CardOf(former)?.ToBrief()!,
                top5 = top,
                self = own,
                coord = AreaFeature.PositionOf(areas.RowOf(area)),
            },
        };
    }

    /// <summary>Shares gold among the members in proportion to their points. Members without points get nothing.</summary>
    /// <param name="toModule">Creates the part of a member's letter that lists the best members and the member's own share.</param>
    void Share(
        long allianceId, long total, long time, int template, Func<List<UnionWarPlayerInfo>, UnionWarPlayerInfo, MailModule> toModule)
    {
        (long Id, long Points)[] members = [.. PointsIn(allianceId, time).OrderByDescending(member => member.Points)];
        long all = Math.Max(1, members.Sum(member => member.Points));
        foreach (var (id, points) in members.Where(member => member.Points > 0))
        {
            if (neighbours.Has(id) || world.TryFindPlayer(id) is not { } player) continue;

            var own = Describe(id, points);
            var top = members.Take(TopMemberCount).Select(member => Describe(member.Id, member.Points));
            var module = toModule([.. top], own);
            world.RunAt(time, () => mail.Send(player, template, [], [Amount.Gold(own.gold)], module));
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
