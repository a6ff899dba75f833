namespace LocalServer;

/// <summary>While a fight for the player's city goes on, nobody who defends it can be used up. The first that he loses brings him a gift.</summary>
sealed class SiegeFeature(AssetFeature assets)
{
    const int FiveMinutes = 1032;

    static readonly Amount[] consolation = [Amount.Diamonds(30), Amount.Item(FiveMinutes, 2)];

    public void OnLoggedIn(Player player, LoggedIn _) => Tell(player);

    public void OnAttacked(Player player, CityAttacked attack)
    {
        player.Siege.Fights.Add(attack);
        player.Schedule(new SiegeOver(attack.End), DateTimeOffset.FromUnixTimeMilliseconds(attack.End));
        Tell(player);
    }

    public void OnOver(Player player, SiegeOver over)
    {
        var siege = player.Siege;
        siege.HasLost |= siege.Fights.Exists(fight => fight.IsLost && fight.End <= over.End);
        siege.Fights.RemoveAll(fight => fight.End <= over.End);
        Tell(player);
    }

    /// <summary>Whoever was away gets it when he is back.</summary>
    public void OnSecond(Player player, SecondPassed _)
    {
        if (player.Sections.Peek<Siege>() is not { HasLost: true, IsConsoled: false }) return;

        player.Siege.IsConsoled = true;
        player.Send(new PvpBeAttackPensionNtf { assets = [.. assets.Grant(player, consolation).Select(gift => (TypIDVal)gift)] });
    }

    static void Tell(Player player) => player.Send(new CityDefenceBattleNtf { IDs = [.. player.Sections.Peek<Siege>().HeroIds] });
}

sealed record SiegeOver(long End) : PlayerEvent;

sealed class Siege
{
    /// <summary>Those that still go on.</summary>
    public List<CityAttacked> Fights { get; } = [];

    public bool HasLost { get; set; }
    public bool IsConsoled { get; set; }

    public bool Holds(long heroId) => HeroIds.Contains(heroId);

    internal IEnumerable<long> HeroIds => Fights.SelectMany(fight => fight.HeroIds).Distinct();
}

static class SiegeSection
{
    extension(Player player)
    {
        public Siege Siege => player.Section<Siege>();
    }
}
