namespace LocalServer;

/// <summary>
/// Whoever attacks a neighbour has one of his allies before the own walls within a day, about as strong as he is himself. The alarm rings
/// ten minutes before. Who keeps the peace is left in peace.
/// </summary>
sealed class RevengeFeature(
    World world, NeighbourFeature neighbours, AllianceBookFeature alliances, CityFeature cities, DefenceFeature defence,
    LineupStrengthFeature lineups, RaidFeature raids, WatchTowerFeature watch, NeighbourMarchFeature outings, MapViewFeature map,
    MapBattleFeature battles, ReportFeature reports, ReinforceFeature garrisons)
{
    const long Way = 10 * 60_000;
    const double Weakest = .7, Strongest = 1.1;
    const int ShortestHours = 1, LongestHours = 12;

    public void OnFought(Player player, BattleOver over)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, over.Battle.OpponentId);
        var revenge = player.Revenge;
        if (neighbours.Find(ownerId) is not { } victim || revenge.LastDay == player.Day) return;

        revenge.LastDay = player.Day;
        player.Schedule(
            new AvengerLeaves(AvengerOf(victim, player).Id), player.Time.AddHours(player.Random.Next(ShortestHours, LongestHours)));
    }

    /// <summary>It isn't worth the way to a city under a shield.</summary>
    public void OnLeaving(Player player, AvengerLeaves leaving)
    {
        long now = world.Moment;
        if (neighbours.Find(leaving.NeighbourId) is not { } avenger || player.City.Place is not { } target) return;
        if (player.City.State.HasShield(now)) return;

        double share = Weakest + (Strongest - Weakest) * player.Random.NextDouble();
        long strength = (long)(share * player.Lineups.All.Max(troop => lineups.PowerOf(player, troop, now)));
        player.Revenge.Army = new(
            avenger.Id, strength, LocalServer.Way.Along(cities.Around(world.Tables.Route(cities.HomeOf(avenger), target)), now, now + Way));
        player.Schedule(new AvengerArrives(), player.Time.AddMilliseconds(Way));
        map.Tell();
        watch.Warn(player.Id, avenger.Head.name);
    }

    /// <summary>It is decided at once; what follows only shows it.</summary>
    public void OnArrived(Player player, AvengerArrives _)
    {
        if (player.Revenge.Army is not { Battle: null, IsHomeward: false } army || neighbours.Find(army.NeighbourId) is not { } avenger)
            return;

        long time = army.Way.End;
        bool isThere = player.City.Place is { } place && place.DistanceTo(army.Way.To) == 0 && !player.City.State.HasShield(time);
        if (isThere)
        {
            var battle = Fight(player, avenger, army.Strength, time);
            if (battle.Outcome.AttackerWins) cities.Change(player.Id, state => state with { FallsAt = battle.End });
            player.Revenge.Army = army with { Battle = battle };
            player.Schedule(new AvengerHasFought(), battle.End);
        }
        else
        {
            GoHome(player, army, time);
        }
        map.Tell();
    }

    public void OnFought(Player player, AvengerHasFought _)
    {
        if (player.Revenge.Army is not { Battle: { } battle } army || neighbours.Find(army.NeighbourId) is not { } avenger) return;

        battles.Announce(IdOf(player), battle, owner: null);
        int template = battle.Outcome.AttackerWins ? ReportTemplate.DefenceLost : ReportTemplate.DefenceWon;
        reports.Tell(player, template, avenger.Name, battle.Record!, battle.Spoils);
        reports.TellHelpers(battle.Record, avenger.Name);
        player.Raise(new CityAttacked(battle.Outcome.AttackerWins));
        GoHome(player, army, battle.End);
        map.Tell();
    }

    public void OnHome(Player player, AvengerIsHome _)
    {
        player.Revenge.Army = null;
        map.Tell();
    }

    public void OnListing(Player player, ListingAttacks attacks)
    {
        if (player.Revenge.Army is not { IsHomeward: false } army || neighbours.Find(army.NeighbourId) is not { } avenger) return;

        attacks.Infos.Add(new WatchTowerInfo
        {
            ph = avenger.Head,
            power = army.Strength,
            endTime = army.Way.End,
            coord = army.Way.At(player.NowMilliseconds),
            attackID = IdOf(player),
            targetID = MapIds.CityOf(player.Id),
        });
    }

    public void OnListing(Player player, ListingBattles listing)
    {
        foreach (var victim in world.Players)
            if (victim.Revenge.Army?.Battle is { } battle) listing.Battles.Add((IdOf(victim), battle));
    }

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var victim in world.Players)
        {
            if (victim.Revenge.Army is not { } army || neighbours.Find(army.NeighbourId) is not { } avenger) continue;

            // The one who is attacked sees it wherever he looks.
            var side = victim == player ? Side.Own : cities.AreAllied(player, avenger.Id) ? Side.Ally : Side.Stranger;
            if (looking.Sees(IdOf(victim), MapUnitType.MapUnitPlayerTroop, side, army.Way)) looking.Add(Record(victim, avenger, army));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        var victim = world.Players.FirstOrDefault(other => IdOf(other) == search.Id);
        if (victim?.Revenge.Army is { } army && neighbours.Find(army.NeighbourId) is { } avenger)
            search.Found = Record(victim, avenger, army);
    }

    public static long IdOf(Player victim) => MapIds.Avengers + victim.Id;

    EntityInfo Record(Player victim, Neighbour avenger, AvengingArmy army)
    {
        long city = MapIds.CityOf(victim.Id);
        var order = army switch
        {
            { Battle: not null } => null,
            { IsHomeward: true } => new MarchOrder(MarchAct.MarchActReturn, 0, army.Way.To),
            _ => new MarchOrder(MarchAct.MarchActAttack, city, army.Way.To),
        };
        var record = outings.Record(avenger, IdOf(victim), army.Way, order, army.Strength);
        if (army.Battle != null) record.PlayerTroop!.battleInfo = new BattleInfo { inBattle = true, target = city };
        return record;
    }

    void GoHome(Player player, AvengingArmy army, long time)
    {
        player.Revenge.Army = army with { Battle = null, IsHomeward = true, Way = army.Way.Back(time, time + Way) };
        player.Schedule(new AvengerIsHome(), time + Way);
        watch.Ring(player.Id);
    }

    /// <summary>The nearest of the victim's allies, or he himself.</summary>
    Neighbour AvengerOf(Neighbour victim, Player player)
    {
        long alliance = alliances.IdOf(victim.Id);
        var allies = neighbours.All.Where(other => alliance != 0 && alliances.IdOf(other.Id) == alliance);
        return allies.MinBy(ally => cities.HomeOf(ally).DistanceTo(player.City.Place!)) ?? victim;
    }

    MapBattle Fight(Player player, Neighbour avenger, long strength, long time)
    {
        var place = player.City.Place!;
        var attackers = reports.Describe(avenger.Id, defence.ArmyOf(avenger.Id, strength, time), place, time);
        var battle = battles.Decide(attackers, MapIds.CityOf(player.Id), garrisons.Defend(player.Id, place, time), time);
        garrisons.Suffer(player.Id, battle.Outcome, time);
        if (battle.Outcome.AttackerWins) battle.Spoils = raids.Beat(player.Id, room: strength, time);
        return battle;
    }
}

sealed record AvengerLeaves(long NeighbourId) : PlayerEvent;

sealed record AvengerArrives : PlayerEvent;

sealed record AvengerHasFought : PlayerEvent;

sealed record AvengerIsHome : PlayerEvent;

sealed record AvengingArmy(long NeighbourId, long Strength, Way Way)
{
    /// <summary>Null unless it fights at the walls.</summary>
    public MapBattle? Battle { get; init; }

    public bool IsHomeward { get; init; }
}

sealed class Revenge
{
    /// <summary>On which a neighbour was attacked last.</summary>
    public long LastDay { get; set; }

    /// <summary>Null while nobody is on his way.</summary>
    public AvengingArmy? Army { get; set; }
}

static class RevengeSection
{
    extension(Player player)
    {
        public Revenge Revenge => player.Section<Revenge>();
    }
}
