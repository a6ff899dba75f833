namespace LocalServer;

/// <summary>Who stands behind a city's walls, the owner and those who help him, and how they fight there.</summary>
sealed class CityGarrisonFeature(
    World world, NeighbourFeature neighbours, DefenceFeature defence, LineupHealthFeature health, FighterFeature fighters,
    CityFeature cities)
{
    /// <summary>The players' line-ups that have come to help.</summary>
    public IEnumerable<(Player Player, March March)> TroopsAt(long ownerId) =>
        world.MarchesAt(MapIds.CityOf(ownerId), MarchStage.Reinforcing);

    /// <summary>The neighbour who stands with a player; null for nobody.</summary>
    public Neighbour? AllyOf(long ownerId, long time)
    {
        if (neighbours.Has(ownerId)) return null;

        var ally = world.FindPlayer(ownerId)?.Sections.Peek<Garrison>().Ally;
        return ally?.Until > time ? neighbours.Find(ally.NeighbourId) : null;
    }

    /// <summary>Whoever stands behind the walls, as one side.</summary>
    public Fighters Defend(long ownerId, Coord place, long time)
    {
        List<Fighters> all = [fighters.Describe(ownerId, defence.Of(ownerId, time), place, time)];
        foreach (var (ally, march) in TroopsAt(ownerId))
            all.Add(fighters.Describe(ally, ally.TroopOf(march), place, time));
        if (AllyOf(ownerId, time) is { } lord)
            all.Add(fighters.Describe(lord.Id, defence.Of(lord.Id, time), place, time));
        return Fighters.Joined(all);
    }

    /// <summary>Who stands with the owner behind his walls.</summary>
    public IEnumerable<Defender> HelpersOf(long ownerId, long time)
    {
        foreach (var (ally, march) in TroopsAt(ownerId))
            yield return defence.Of(ally, ally.TroopOf(march), time);
        if (AllyOf(ownerId, time) is { } lord) yield return defence.Of(lord.Id, time);
    }

    /// <summary>The strength of all who would defend it.</summary>
    public long StrengthOf(long ownerId, long time) =>
        defence.Of(ownerId, time).Strength + HelpersOf(ownerId, time).Sum(helper => helper.Strength);

    /// <summary>What all who have defended it lose. A neighbour who was beaten has peace until his people are well again.</summary>
    public void Suffer(long ownerId, FightOutcome outcome, long time)
    {
        if (!neighbours.Has(ownerId))
            Suffer(world.FindPlayer(ownerId)!, outcome, time);
        else if (!outcome.AttackerWins)
            cities.Change(ownerId, state => state.Wounded(time, outcome.DefenderLoss));

        foreach (var (ally, march) in TroopsAt(ownerId))
            health.Suffer(ally, ally.TroopOf(march), outcome.DefenderLoss, time);
    }

    void Suffer(Player owner, FightOutcome outcome, long time)
    {
        var own = defence.Of(owner.Id, time).Troop;
        if (own != null) health.Suffer(owner, own, outcome.DefenderLoss, time);
        owner.Raise(new CityBesieged([.. own?.HeroIds ?? []], time + outcome.Seconds * 1000));
    }
}
