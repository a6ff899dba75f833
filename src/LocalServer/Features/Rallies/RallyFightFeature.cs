namespace LocalServer;

/// <summary>The fights of rallies. Each is decided when it begins.</summary>
sealed class RallyFightFeature(
    World world, RallyMemberFeature members, NeighbourFeature neighbours, LineupHealthFeature health, DefenceFeature defence,
    MapBattleFeature battles, FighterFeature fighters, ReportFeature reports, RallyViewFeature views)
{
    /// <param name="time">In milliseconds.</param>
    public void Begin(Rally rally, RallyTarget target, long time)
    {
        var place = rally.Way.To;
        var attackers = Muster(rally, place, time);
        var defenders = target.Defend(place, time);
        var battle = battles.Decide(attackers, rally.TargetId, defenders, time);

        bool isDeadly = !target.HasMonsters(time);
        foreach (var (player, march) in members.PlayersIn(rally))
            health.ApplyLosses(player, player.TroopOf(march), battle.Outcome.AttackerLoss, time, isDeadly);

        rally.Battle = battle;
        target.ApplyLosses(rally, battle, time);
    }

    /// <summary>Announces the result, and hands out the spoils.</summary>
    /// <param name="time">In milliseconds.</param>
    /// <returns>Whether the rally has won.</returns>
    public bool Finish(Rally rally, RallyTarget target, long time)
    {
        var battle = rally.Battle!;
        battles.Announce(rally.Id, battle, owner: null);

        string leader = views.HeadOf(rally.Members[0].PersonId).name;
        var result = new RallyResult(rally, battle, [.. members.PlayersIn(rally)], leader, time);
        var spoils = target.GrantSpoils(result);
        foreach (var (place, (player, march)) in result.Players.Index())
        {
            // Rewards for monsters are sent by mail, so there is nothing to show.
            List<Amount> seen = target.HasOwner ? spoils[place] : [];
            player.Remind(SelfProcessTp.SelfProc_LineBattleOver, march, seen);
            MapBattleFeature.ShowSpoils(player, rally.Id, seen);
            reports.SendReport(player, TemplateOf(battle), target.Name, battle.Record, spoils[place]);
            player.Raise(new RallyFought());
            if (result.IsWon) player.Raise(new RallyWon(rally.Id));
        }

        target.ReleaseDefenders(result, Amount.Sum([.. spoils.SelectMany(share => share)]));

        world.Alliances.Get<Rallies>().AddRecord(rally.AllianceId, views.HistoryRecord(rally, target, battle, time));
        return result.IsWon;
    }

    /// <summary>Returns everyone in the rally as one side of a fight.</summary>
    Fighters Muster(Rally rally, Coord place, long time)
    {
        List<Fighters> all = [];
        foreach (var member in rally.Members)
        {
            if (members.PlayerIn(member) is var (player, march))
                all.Add(fighters.Describe(player, player.TroopOf(march), place, time));
            else if (neighbours.Has(member.PersonId))
                all.Add(fighters.Describe(member.PersonId, defence.ArmyOf(member.PersonId, member.Strength, time), place, time));
        }

        return Fighters.Joined(all);
    }

    /// <summary>
    /// Returns the template for the report. Reports on fights between people and on fights with monsters are in different lists.
    /// </summary>
    static int TemplateOf(MapBattle battle) => (battle.Record is { IsHunt: true }, battle.Outcome.AttackerWins) switch
    {
        (true, true) => ReportTemplate.RallyWon,
        (true, false) => ReportTemplate.RallyLost,
        (false, true) => ReportTemplate.AttackWon,
        (false, false) => ReportTemplate.AttackLost,
    };
}
