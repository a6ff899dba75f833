namespace LocalServer;

/// <summary>Announces news to players who are online and have unlocked the banner in which the client shows it.</summary>
sealed class CrierFeature(
    World world, TableSet tables, AllianceBookFeature book, NeighbourFeature neighbours, ThroneFeature throne,
    ThroneClockFeature throneClock)
{
    /// <summary>How often a neighbour is lucky in the tavern.</summary>
    static readonly TimeSpan luckyInterval = TimeSpan.FromMinutes(20);

    /// <summary>How long lucky players have to turn over their cards. Another lucky draw in that time postpones the announcement.</summary>
    static readonly TimeSpan cardTurnDelay = TimeSpan.FromMinutes(1);

    /// <summary>Announces the battle for the throne, an hour before it and when it begins.</summary>
    public void OnThroneTurned(Player witness, ThroneTurned _)
    {
        if (world.IsCatchingUp) return;

        foreach (var player in world.OnlinePlayers) AnnounceBattle(player);
    }

    /// <summary>Tells players who log in while the battle is near or in progress.</summary>
    public void OnLoggedIn(Player player, LoggedIn login)
    {
        if (!login.IsReconnect) AnnounceBattle(player);
    }

    public void OnThrone(Player witness, ThroneWon won)
    {
        if (won.IsNew && book.Find(won.AllianceId) is { } alliance) Announce("Crier_throne", alliance.Name);
    }

    public void OnArea(Player witness, AreaChanged changed)
    {
        // A change that is caught up on later is no longer news.
        bool isNews = changed.Time > witness.NowMilliseconds - 60_000;
        if (isNews && book.Find(changed.AllianceId) is { } alliance)
            Announce("Crier_area", alliance.Name, $"{tables.Get<CUnionWarArea>(changed.Area).Level}");
    }

    public void OnDrawn(Player player, HeroesDrawn drawn)
    {
        if (drawn.MostStars >= tables.BestDrawnStars) player.Schedule(new LuckSpreads(), player.Now + cardTurnDelay);
    }

    public void OnLuck(Player player, LuckSpreads _) => Announce("Crier_hero", player.Head.name);

    public void OnSecond(Player player, SecondPassed _)
    {
        if (!CanSeeBanner(player) || player.NowSeconds % (long)luckyInterval.TotalSeconds != 0) return;

        int lucky = (int)(FixedDice.Roll("lucky", player.NowSeconds) * neighbours.All.Count);
        player.Send(new MarqueeNtf { id = "Crier_hero", args = [neighbours.All[lucky].Name] });
    }

    void AnnounceBattle(Player player)
    {
        string? text = throneClock.StageAt(player.NowMilliseconds).Status switch
        {
            ThroneActStatusBattleBefore => "Crier_throne_near",
            ThroneActStatusBattle => "Crier_throne_on",
            _ => null,
        };
        if (text != null && CanSeeBanner(player) && throne.IsOpenTo(player))
            player.Send(new MarqueeNtf { id = text });
    }

    static bool CanSeeBanner(Player player) => player.IsOpen("Unlock_Running_Light");

    void Announce(string text, params List<string> values)
    {
        foreach (var player in world.OnlinePlayers.Where(CanSeeBanner))
            player.Send(new MarqueeNtf { id = text, args = values });
    }
}

/// <summary>It is time to announce what the player has drawn.</summary>
sealed record LuckSpreads : PlayerEvent;
