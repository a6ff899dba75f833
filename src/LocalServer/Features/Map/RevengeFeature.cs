namespace LocalServer;

/// <summary>
/// After a player's first attack on a neighbour's city each day, the neighbour or one of their allies attacks the player's city, usually
/// within twelve hours. This avenger is about as strong as the player, if the alliance has such a member, and the player is warned ten
/// minutes in advance. Nobody comes if the player has a shield or has joined that alliance by then, or hasn't unlocked alliances yet.
/// </summary>
sealed class RevengeFeature(
    World world, NeighbourFeature neighbours, AllianceBookFeature alliances, CityFeature cities, LineupStrengthFeature lineups,
    DefenceFeature defence, RevengeFightFeature fights, WatchTowerFeature watch, MapViewFeature map)
{
    /// <summary>In milliseconds: how long an avenger marches.</summary>
    const long MarchDuration = 10 * 60_000;

    /// <summary>In milliseconds: how long to wait before trying again if no avenger can be sent yet.</summary>
    const long Pause = TimeSpan.MillisecondsPerHour;

    /// <summary>Minimum and maximum strength of an avenger, as a share of the player's, if the alliance has such a member.</summary>
    const double MinStrength = .7, MaxStrength = 1.1;

    /// <summary>How long after the attack the avenger sets out. The maximum is exclusive.</summary>
    const int MinHours = 1, MaxHours = 12;

    /// <summary>Returns the id of an avenger's troops on the map.</summary>
    public static long IdOf(Player victim) => MapIds.Avengers + victim.Id;

    public void OnFought(Player player, BattleOver over) => Provoke(player, MapIds.NumberIn(MapIds.Cities, over.Battle.OpponentId));

    /// <summary>Only the leader of a rally is blamed, not those who have joined it.</summary>
    public void OnFought(Player player, CityStormed stormed) => Provoke(player, stormed.OwnerId);

    void Provoke(Player player, long ownerId)
    {
        var revenge = player.Revenge;
        if (!player.HasUnlockedAlliances || neighbours.Find(ownerId) is not { } victim || revenge.LastDay == player.Day)
            return;

        revenge.LastDay = player.Day;
        var leaves = player.Time.AddHours(player.Random.Next(MinHours, MaxHours));
        player.Schedule(new AvengerLeaves(victim.Id), leaves);
    }

    /// <summary>Sends out an avenger, unless the player has a shield or has become the neighbour's ally.</summary>
    public void OnLeaving(Player player, AvengerLeaves leaving)
    {
        long now = world.Moment;
        if (neighbours.Find(leaving.NeighbourId) is not { } victim || player.City.Place is not { } target) return;
        if (player.City.State.HasShield(now) || cities.AreAllied(player, victim.Id)) return;

        // While one avenger is out, the next one has to wait.
        if (player.Revenge.Army != null || AvengerOf(victim, player, now) is not { } avenger)
        {
            player.Schedule(leaving, now + Pause);
            return;
        }

        SendOut(player, avenger, target, now);
    }

    void SendOut(Player player, Neighbour avenger, Coord target, long now)
    {
        double share = MinStrength + (MaxStrength - MinStrength) * player.Random.NextDouble();
        long targetStrength = (long)(share * StrengthOf(player, now));
        long strength = Math.Min(targetStrength, defence.Of(avenger.Id, now).Strength);
        var route = cities.DetourAroundCities(world.Tables.Route(cities.HomeOf(avenger), target));
        player.Revenge.Army = new(avenger.Id, strength, Way.Along(route, now, now + MarchDuration));
        player.Schedule(new AvengerArrives(), player.Time.AddMilliseconds(MarchDuration));
        map.SendUpdates();
        watch.Warn(player.Id, avenger.Head.name);
    }

    /// <summary>Decides the fight immediately. It is then shown until <see cref="AvengerHasFought"/>.</summary>
    public void OnArrived(Player player, AvengerArrives _)
    {
        if (player.Revenge.Army is not { Battle: null, IsHomeward: false } army || !neighbours.Has(army.NeighbourId))
            return;

        long time = army.Way.End;
        bool isThere = player.City.Place?.DistanceTo(army.Way.To) is 0;
        bool hasPeace = player.City.State.HasShield(time) || cities.AreAllied(player, army.NeighbourId);
        if (isThere && !hasPeace)
        {
            var battle = fights.Begin(player, army, time);
            if (battle.Outcome.AttackerWins)
                cities.Change(player.Id, state => state with { FallsAt = battle.End });
            player.Revenge.Army = army with { Battle = battle };
            player.Schedule(new AvengerHasFought(), battle.End);
        }
        else
        {
            GoHome(player, army, time);
        }

        map.SendUpdates();
    }

    public void OnFought(Player player, AvengerHasFought _)
    {
        if (player.Revenge.Army is not { Battle: { } battle } army || neighbours.Find(army.NeighbourId) is not { } avenger)
            return;

        fights.Finish(player, avenger.Name, battle);
        GoHome(player, army, battle.End);
        map.SendUpdates();
    }

    public void OnHome(Player player, AvengerIsHome _)
    {
        player.Revenge.Army = null;
        map.SendUpdates();
    }

    /// <summary>Returns the avenger who would come if the player attacked this neighbour now; null if there would be none.</summary>
    public Neighbour? AvengerFor(Player player, long ownerId)
    {
        if (!player.HasUnlockedAlliances || player.City.Place == null) return null;
        if (player.Sections.Peek<Revenge>().LastDay == player.Day) return null;

        return neighbours.Find(ownerId) is { } victim ? AvengerOf(victim, player, world.Moment) : null;
    }

    /// <summary>Cancels what new allies have planned against the player: avengers turn back, or don't set out.</summary>
    public void OnJoined(Player player, JoinedAlliance joined)
    {
        // Leaving the alliance again is no way to escape: the player's next attack then counts as the first of the day.
        foreach (var ally in alliances.NeighboursIn(alliances.Find(joined.AllianceId)))
        {
            if (player.Cancel(new AvengerLeaves(ally.Id))) player.Revenge.LastDay = 0;
        }

        TurnBack(player);
    }

    /// <summary>Makes an avenger turn back who has joined the player's alliance.</summary>
    public void OnMoved(Player witness, MemberMoved moved)
    {
        if (!moved.HasJoined || alliances.Find(moved.AllianceId) is not { } alliance) return;

        foreach (var player in alliances.PlayersIn(alliance).ToArray()) TurnBack(player);
    }

    void TurnBack(Player player)
    {
        if (player.Sections.Peek<Revenge>().Army is not { Battle: null, IsHomeward: false } army) return;
        if (!cities.AreAllied(player, army.NeighbourId)) return;

        player.Revenge.LastDay = 0;
        player.Cancel(new AvengerArrives());
        GoHome(player, army, player.NowMilliseconds);
        map.SendUpdates();
    }

    void GoHome(Player player, AvengingArmy army, long time)
    {
        var way = army.Way.Home(time);
        player.Revenge.Army = army with { Battle = null, IsHomeward = true, Way = way };
        player.Schedule(new AvengerIsHome(), way.End);
        watch.SendAttacks(player.Id);
    }

    /// <summary>
    /// Returns the victim's ally who lives nearest to the player and is a match for them, or else the strongest ally; the victim, if no
    /// ally can come. Neighbours whose own city is damaged can't send troops. Null if none can.
    /// </summary>
    Neighbour? AvengerOf(Neighbour victim, Player player, long time)
    {
        var allies = alliances.NeighboursIn(alliances.AllianceOf(victim.Id)).Where(ally => ally != victim && CanCome(ally)).ToList();
        double match = MinStrength * StrengthOf(player, time);
        var nearest = allies.Where(ally => defence.Of(ally.Id, time).Strength >= match)
            .MinBy(ally => cities.HomeOf(ally).DistanceTo(player.City.Place!));
        if (nearest != null) return nearest;
        if (allies is not []) return allies.MaxBy(ally => defence.Of(ally.Id, time).Strength);
        return CanCome(victim) ? victim : null;

        bool CanCome(Neighbour avenger) => cities.StateOf(avenger.Id).WholeAt <= time;
    }

    /// <summary>Returns the strength of the player's best line-up.</summary>
    long StrengthOf(Player player, long time) => player.Lineups.All.Max(troop => lineups.PowerOf(player, troop, time));
}

/// <param name="NeighbourId">The neighbour whom the player has attacked.</param>
sealed record AvengerLeaves(long NeighbourId) : PlayerEvent;

sealed record AvengerArrives : PlayerEvent;

sealed record AvengerHasFought : PlayerEvent;

sealed record AvengerIsHome : PlayerEvent;

sealed record AvengingArmy(long NeighbourId, long Strength, Way Way)
{
    /// <summary>The fight at the walls; null if there is none.</summary>
    public MapBattle? Battle { get; init; }

    public bool IsHomeward { get; init; }
}

sealed class Revenge
{
    /// <summary>
    /// The server day on which the player last provoked an avenger; 0 for never, or if new allies have called off the revenge.
    /// </summary>
    public long LastDay { get; set; }

    /// <summary>The avenger who is out, also while fighting and on the way home; null if there is none.</summary>
    public AvengingArmy? Army { get; set; }
}

static class RevengeSection
{
    extension(Player player)
    {
        public Revenge Revenge => player.Section<Revenge>();
    }
}
