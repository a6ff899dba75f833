namespace LocalServer;

/// <summary>
/// Fights for the buildings of alliances: handles the attacks, sends reports, and lets the winners in. <see cref="StrongholdFought"/>
/// reports the result to the feature that owns the building.
/// </summary>
sealed class StrongholdFightFeature(
    StrongholdFeature strongholds, MarchFeature marches, MapBattleFeature battles, DefenceFeature defence, FighterFeature fighters,
    ShieldFeature shields, ReportFeature reports, AllianceBookFeature book, PeopleFeature people, MapViewFeature map)
{
    public void OnAiming(Player player, Aiming aim)
    {
        bool isKnown = aim.Action is MarchActAttack or MarchActOccupy or MarchActGather;
        if (!isKnown || StrongholdFeature.SiteOf(player, aim.TargetId, player.World.Moment) is not { } site)
            return;

        if (strongholds.CheckVisit(player, aim.TargetId, site).Fails(out var err))
            aim.Refusal = err;
        else
            aim.Allow(site.Place, site.Radius);
    }

    public void OnMarching(Player player, MarchStarted started)
    {
        var order = started.March.Order;
        if (order.Action != MarchActAttack) return;
        if (StrongholdFeature.SiteOf(player, order.TargetId, player.NowMilliseconds) is { EndsShield: true })
            shields.Break(player);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var (march, time) = arrived;
        long id = march.Order.TargetId;
        if (march.Order.Action is MarchActRally or MarchActJoinRally) return;
        if (StrongholdFeature.SiteOf(player, id, time) is not { } site) return;

        // The situation may have changed during the march.
        if (strongholds.CheckVisit(player, id, site) != ErrCodeSuccess) return;

        var party = SoloParty(player, march);
        long free = strongholds.Peek(id).FightEnds;
        if (free > time)
        {
            // Players' line-ups that arrive during a fight wait outside.
            marches.Stay(player, march, MarchStage.Going, free);
        }
        else if (strongholds.IsOpenTo(party.AllianceId, id, site))
        {
            strongholds.EnterParty(id, site, party, time);
        }
        else
        {
            var defenders = strongholds.DefendersOf(id, site, time);
            var battle = battles.Attack(player, march, id, site.Place, defenders, isDeadly: site.Guards == null, time);
            strongholds.Hurt(id, site, battle);
        }
    }

    public void OnFought(Player player, BattleOver over)
    {
        var (march, battle, time) = over;
        long id = battle.OpponentId;
        if (StrongholdFeature.SiteOf(player, id, time) is not { } site) return;

        reports.SendReport(player, ReportTemplate.OfAttack(battle.Outcome.AttackerWins), site.Name, battle.Record, []);
        Finish(id, site, SoloParty(player, march), battle, time);

        // Losers go home, and so do winners who no longer have an alliance.
        if (march.Stage != MarchStage.Garrisoned) marches.SendHome(player, march, time);
        map.SendUpdates();
    }

    /// <summary>
    /// Sends neighbours to a building. They enter it if their alliance holds it or nobody defends it; otherwise they fight for it.
    /// </summary>
    /// <param name="witness">Any player, for whom the events that follow are raised.</param>
    /// <returns>Null if there was no fight.</returns>
    public FightOutcome? Send(Player witness, long id, IReadOnlyList<GarrisonLord> lords, long time)
    {
        if (lords.Count == 0 || StrongholdFeature.SiteOf(witness, id, time) is not { } site) return null;

        var party = new WarParty(book.AllianceIdOf(lords[0].Id), [], lords, witness);
        if (strongholds.IsOpenTo(party.AllianceId, id, site))
        {
            // Leave one place for players.
            int room = site.Room - 1 - strongholds.Inside(id).Count;
            strongholds.EnterParty(id, site, party with { Lords = [.. lords.Take(room)] }, time);
            return null;
        }

        var attackers = Fighters.Joined([.. lords.Select(Describe)]);
        var battle = battles.Decide(attackers, id, strongholds.DefendersOf(id, site, time), time);
        strongholds.Hurt(id, site, battle);
        var left = lords.Select(lord => lord.WithLosses(battle.Outcome.AttackerLoss));
        Finish(id, site, party with { Lords = [.. left] }, battle, time);
        return battle.Outcome;

        Fighters Describe(GarrisonLord lord) =>
            fighters.Describe(lord.Id, defence.ArmyOf(lord.Id, lord.Strength, time), site.Place, time);
    }

    /// <summary>
    /// Must be called when a fight is over. If the attackers have won, the defenders go home, and the winners enter.
    /// </summary>
    /// <param name="party">The attackers. Players who have left the alliance since then don't enter.</param>
    public void Finish(long id, Site site, WarParty party, MapBattle battle, long time)
    {
        bool isTaken = battle.Outcome.AttackerWins;
        SendDefenderReports(id, site, battle.Record, isTaken);
        if (isTaken) strongholds.SendAllHome(id, time, areBeaten: true);
        if (isTaken && site.Guards != null)
            foreach (var (player, _) in party.Players) player.Raise(new MonsterBeaten());

        strongholds.Open(id).FightEnds = 0;
        party.Witness.Raise(new StrongholdFought(id, party.AllianceId, battle.Outcome, time));
        party.Witness.Raise(new GarrisonChanged(id, time));
        if (isTaken && party.AllianceId != 0) strongholds.EnterParty(id, site, party, time);
    }

    WarParty SoloParty(Player player, March march) => new(book.AllianceIdOf(player.Id), [(player, march)], [], player);

    /// <summary>
    /// Sends reports to all players who have defended a building, even if they have left it since. Their alliance gets one as well, unless
    /// they have won and <see cref="Site.IsOftenHeld"/> is set.
    /// </summary>
    void SendDefenderReports(long id, Site site, FightRecord? record, bool isTaken)
    {
        if (record == null) return;

        int template = isTaken ? ReportTemplate.StrongholdLost : ReportTemplate.StrongholdHeld;
        LetterArg attacker = people.FindPerson(record.Attackers[0].Info.owner.playerID)?.Name ?? "";
        var readers = record.Defenders.Select(troop => people.FindPerson(troop.Info.owner.playerID)?.Player).OfType<Player>();
        bool concernsAll = isTaken || !site.IsOftenHeld;
        if (concernsAll && book.Find(strongholds.Peek(id).AllianceId) is { } defenders)
            readers = readers.Concat(book.PlayersIn(defenders));

        foreach (var reader in readers.Distinct().ToArray())
            reports.SendReport(reader, template, attacker, record, [], site.Name);
    }
}
