namespace LocalServer;

/// <summary>The strength of players' line-ups and neighbours' people, at home and outside.</summary>
sealed class DefenceFeature(
    World world, TableSet tables, NeighbourFeature neighbours, LineupStrengthFeature lineups, CityFeature cities)
{
    /// <summary>Strength of a neighbour's line-up, as a share of the power of all their heroes.</summary>
    public const double LineupShare = .4;

    /// <summary>Returns the strongest line-up at home.</summary>
    /// <param name="time">In milliseconds.</param>
    public Defender Of(long personId, long time)
    {
        if (neighbours.Find(personId) is { } neighbour) return Of(neighbour, time);

        var player = world.FindPlayer(personId)!;
        var troop = player.Lineups.All.Where(troop => troop.IsAtHome && troop.SoldierCount > 0)
            .MaxBy(troop => lineups.PowerOf(player, troop, time));
        return troop == null ? new(0, new FightSide(0, 0), []) : Of(player, troop, time);
    }

    Defender Of(Neighbour neighbour, long time)
    {
        var moment = DateTimeOffset.FromUnixTimeMilliseconds(time);
        double fit = 1 - cities.StateOf(neighbour.Id).WoundsAt(time);
        long strength = (long)(fit * LineupShare * neighbour.PowerAt(moment).Heroes);
        int power = int.CreateSaturating(strength);
        var leader = new ScoutHeroInfo
        {
            cfgId = neighbour.Head.heroID,
            star = tables.StarsOf(neighbour),
            level = neighbour.StageAt(moment),
            combatPower = strength,
            power = power,
        };
        return new(strength, FightSide.OfMonster(power, KindOf(neighbour)), [leader]);
    }

    /// <summary>Returns a line-up, wherever it is.</summary>
    /// <inheritdoc cref="Of(long, long)"/>
    public Defender Of(Player player, Troop troop, long time)
    {
        var heroes = lineups.HeroesOf(player, troop).Select(Describe);
        return new(lineups.PowerOf(player, troop, time), lineups.SideOf(player, troop, time), [.. heroes]) { Troop = troop };
    }

    /// <summary>Returns a neighbour's troops that are outside their city, with the strength that they have there.</summary>
    /// <inheritdoc cref="Of(long, long)"/>
    public Defender ArmyOf(long neighbourId, long strength, long time)
    {
        var atHome = Of(neighbourId, time);
        return atHome with { Strength = strength, Side = FightSide.OfMonster(int.CreateSaturating(strength), atHome.Side.Kind) };
    }

    /// <summary>Returns the kind of a neighbour's soldiers, which is that of the hero who leads them.</summary>
    public int KindOf(Neighbour neighbour) => Math.Max(1, tables.Find<CR8Hero>(neighbour.Head.heroID)?.SoldiersType ?? 1);

    ScoutHeroInfo Describe(HeroData hero) => new()
    {
        cfgId = hero.cfgId,
        star = tables.StarsOf(hero),
        level = hero.level,
        combatPower = hero.power,
        power = int.CreateSaturating(hero.power),
    };
}

/// <param name="Strength">The strength that the client shows.</param>
sealed record Defender(long Strength, FightSide Side, List<ScoutHeroInfo> Heroes)
{
    /// <summary>The defending line-up; null for a neighbour, and for a player with no line-up at home.</summary>
    public Troop? Troop { get; init; }
}
