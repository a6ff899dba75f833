namespace LocalServer;

/// <summary>During a fight for the player's city, its wall burns, and the heroes who defend it can't be used up.</summary>
sealed class SiegeFeature
{
    public void OnLoggedIn(Player player, LoggedIn _) => Notify(player);

    public void OnBesieged(Player player, CityBesieged siege)
    {
        player.Siege.Fights.Add(siege);
        player.Schedule(new SiegeOver(siege.End), siege.End);
        Notify(player);
    }

    public void OnOver(Player player, SiegeOver over)
    {
        player.Siege.Fights.RemoveAll(fight => fight.End <= over.End);
        Notify(player);
    }

    static void Notify(Player player)
    {
        var siege = player.Sections.Peek<Siege>();
        player.Send(new CityDefenceBattleNtf { IDs = [.. siege.HeroIds] });
        player.Send(new CombustionStateNtf { isCombustion = siege.Fights.Count > 0 });
    }
}

/// <summary>A fight for the player's city has begun. It has already been decided, but is shown until its end, in milliseconds.</summary>
/// <param name="HeroIds">The player's own heroes who defend the city.</param>
sealed record CityBesieged(IReadOnlyList<long> HeroIds, long End) : PlayerEvent;

sealed record SiegeOver(long End) : PlayerEvent;

sealed class Siege
{
    /// <summary>Fights for the city that are still going on.</summary>
    public List<CityBesieged> Fights { get; } = [];

    /// <summary>The heroes who are defending the city now.</summary>
    public IEnumerable<long> HeroIds => Fights.SelectMany(fight => fight.HeroIds).Distinct();
}

static class SiegeSection
{
    extension(Player player)
    {
        public Siege Siege => player.Section<Siege>();
    }
}
