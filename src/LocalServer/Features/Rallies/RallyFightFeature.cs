namespace LocalServer;

/// <summary>The fights of rallies. They are decided when they begin.</summary>
sealed class RallyFightFeature(
    World world, RallyMemberFeature members, NeighbourFeature neighbours, LineupStrengthFeature lineups, DefenceFeature defence,
    MapBattleFeature battles, ReportFeature reports, RallyViewFeature views)
{
    /// <param name="time">In milliseconds.</param>
    public void Begin(Rally rally, RallyTarget target, long time)
    {
        var place = rally.Way.To;
        var (own, attackers) = Muster(rally, place, time);
        var (other, defenders) = target.Defend(place, time);
        var outcome = MapFight.Decide(own, other, world.Random.NextDouble());
        var record = ReportFeature.Record(attackers, defenders, own, other, outcome);

        bool isMild = target.HasMonsters(time);
        foreach (var (player, march) in members.PlayersIn(rally))
        {
            var troop = player.TroopOf(march);
            if (isMild)
                lineups.Wound(player, troop, outcome.AttackerLoss, time);
            else
                lineups.Suffer(player, troop, outcome.AttackerLoss, time);
        }

        rally.Battle = new(rally.TargetId, time, outcome, record, (long)own.Health, (long)other.Health);
        target.Suffer(rally, rally.Battle, time);
    }

    /// <summary>All hear how it has ended, and the winners get what there is to win.</summary>
    /// <param name="time">In milliseconds.</param>
    /// <returns>Whether the rally has won.</returns>
    public bool Finish(Rally rally, RallyTarget target, long time)
    {
        var battle = rally.Battle!;
        battles.Announce(rally.Id, battle, owner: null);

        string leader = views.HeadOf(rally.Members[0].PersonId).name;
        var result = new RallyResult(rally, battle, [.. members.PlayersIn(rally)], leader, time);
        var spoils = target.Yield(result);
        foreach (var (place, (player, _)) in result.Players.Index())
        {
            if (target.IsOfPeople) MapBattleFeature.ShowSpoils(player, rally.Id, spoils[place]);
            reports.Tell(player, NewsOf(target, result.IsWon), target.Name, battle.Record, spoils[place]);
            player.Raise(new RallyFought());
            if (result.IsWon) player.Raise(new RallyWon(rally.Id));
        }
        target.Part(result, Amount.Sum([.. spoils.SelectMany(share => share)]));

        world.Alliances.Get<Rallies>().Remember(rally.AllianceId, views.Remember(rally, target, battle, time));
        return result.IsWon;
    }

    /// <summary>All who have come, as one side.</summary>
    (FightSide Side, List<FightTroop> Troops) Muster(Rally rally, Coord place, long time)
    {
        List<FightSide> sides = [];
        List<FightTroop> troops = [];
        foreach (var member in rally.Members)
        {
            if (members.PlayerIn(member) is var (player, march))
            {
                var troop = player.TroopOf(march);
                sides.Add(lineups.SideOf(player, troop, time));
                troops.Add(reports.Describe(player, troop, place, time));
            }
            else if (neighbours.Find(member.PersonId) is { } lord)
            {
                var side = FightSide.OfMonster(int.CreateSaturating(member.Strength), defence.KindOf(lord));
                sides.Add(side);
                var own = defence.Of(lord.Id, time) with { Strength = member.Strength, Side = side };
                troops.Add(reports.Describe(lord.Id, own, place, time));
            }
        }
        return (FightSide.Joined(sides), troops);
    }

    /// <summary>Fights between people don't lie among those with monsters.</summary>
    static int NewsOf(RallyTarget target, bool hasWon) => (target.IsOfPeople, hasWon) switch
    {
        (true, true) => ReportTemplate.AttackWon,
        (true, false) => ReportTemplate.AttackLost,
        (false, true) => ReportTemplate.RallyWon,
        (false, false) => ReportTemplate.RallyLost,
    };
}
