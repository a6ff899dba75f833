namespace LocalServer;

/// <summary>The defenders of a city: its owner, everyone who helps them, and how they fight together.</summary>
sealed class CityGarrisonFeature(
    World world, NeighbourFeature neighbours, DefenceFeature defence, LineupHealthFeature health, FighterFeature fighters,
    CityFeature cities)
{
    /// <summary>Returns the players' line-ups that have come to help.</summary>
    public IEnumerable<(Player Player, March March)> TroopsAt(long ownerId) =>
        world.MarchesAt(MapIds.CityOf(ownerId), MarchStage.Reinforcing);

    /// <summary>Returns the neighbour who is helping a player; null if there is none.</summary>
    public Neighbour? AllyOf(long ownerId, long time)
    {
        if (neighbours.Has(ownerId)) return null;

        var ally = world.FindPlayer(ownerId)?.Sections.Peek<Garrison>().Ally;
        return ally?.Until > time ? neighbours.Find(ally.NeighbourId) : null;
    }

    /// <summary>Returns all defenders as one side of a fight.</summary>
    public Fighters Defend(long ownerId, Coord place, long time)
    {
        List<Fighters> all = [fighters.Describe(ownerId, defence.Of(ownerId, time), place, time)];
        foreach (var (ally, march) in TroopsAt(ownerId))
            all.Add(fighters.Describe(ally, ally.TroopOf(march), place, time));
        if (AllyOf(ownerId, time) is { } lord)
            all.Add(fighters.Describe(lord.Id, defence.Of(lord.Id, time), place, time));
        return Fighters.Joined(all);
    }

    /// <summary>Returns everyone who helps the owner to defend the city.</summary>
    public IEnumerable<Defender> HelpersOf(long ownerId, long time)
    {
        foreach (var (ally, march) in TroopsAt(ownerId))
            yield return defence.Of(ally, ally.TroopOf(march), time);
        if (AllyOf(ownerId, time) is { } lord) yield return defence.Of(lord.Id, time);
    }

    /// <summary>Returns the total strength of all defenders.</summary>
    public long StrengthOf(long ownerId, long time) =>
        defence.Of(ownerId, time).Strength + HelpersOf(ownerId, time).Sum(helper => helper.Strength);

    /// <summary>
    /// Applies the losses of the owner and of all players who help; a neighbour who helps isn't wounded. Neither is a neighbour who has
    /// lost the fight for their own city, because its new shield lasts longer than any wounds would.
    /// </summary>
    public void ApplyLosses(long ownerId, FightOutcome outcome, long time)
    {
        if (!neighbours.Has(ownerId))
            ApplyLosses(world.FindPlayer(ownerId)!, outcome, time);
        else if (!outcome.AttackerWins)
            cities.Change(ownerId, state => state.Wounded(time, outcome.DefenderLoss));

        foreach (var (ally, march) in TroopsAt(ownerId))
            health.ApplyLosses(ally, ally.TroopOf(march), outcome.DefenderLoss, time);
    }

    void ApplyLosses(Player owner, FightOutcome outcome, long time)
    {
        var own = defence.Of(owner.Id, time).Troop;
        if (own != null) health.ApplyLosses(owner, own, outcome.DefenderLoss, time);
        owner.Raise(new CityBesieged([.. own?.HeroIds ?? []], time + outcome.Seconds * 1000));
    }
}
