namespace LocalServer;

/// <summary>
/// Whoever attacks a neighbour has one of his allies before the own walls within a day, about as strong as he is himself. The alarm rings ten
/// minutes before. Who keeps the peace is left in peace.
/// </summary>
sealed class RevengeFeature(
    World world, NeighbourFeature neighbours, AllianceBookFeature alliances, CityFeature cities, DefenceFeature defence, LineupFeature lineups,
    RaidFeature raids, WatchTowerFeature watch, NeighbourMarchFeature outings, MapViewFeature map, ReportFeature reports, ReinforceFeature garrisons)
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
        player.Schedule(new AvengerLeaves(AvengerOf(victim, player).Id), player.Now.AddHours(player.Random.Next(ShortestHours, LongestHours)));
    }

    /// <summary>It isn't worth the way to a city under a shield.</summary>
    public void OnLeaving(Player player, AvengerLeaves leaving)
    {
        long now = player.NowMilliseconds;
        if (neighbours.Find(leaving.NeighbourId) is not { } avenger || player.City.Place is not { } target || player.City.State.HasShield(now)) return;

        double share = Weakest + (Strongest - Weakest) * player.Random.NextDouble();
        long strength = (long)(share * player.Lineups.All.Max(troop => lineups.PowerOf(player, troop, now)));
        player.Revenge.Army = new(avenger.Id, strength, new Way(cities.HomeOf(avenger), target, now, now + Way));
        player.Schedule(new AvengerArrives(), player.Now.AddMilliseconds(Way));
        map.Tell();
        watch.Ring(player.Id);
    }

    public void OnArrived(Player player, AvengerArrives _)
    {
        if (player.Revenge.Army is not { } army || neighbours.Find(army.NeighbourId) is not { } avenger) return;

        long time = army.Way.End;
        player.Revenge.Army = null;
        bool isThere = player.City.Place is { } place && place.DistanceTo(army.Way.To) == 0 && !player.City.State.HasShield(time);
        if (isThere) Fight(player, avenger, army.Strength, time);
        map.Tell();
        watch.Ring(player.Id);
    }

    public void OnListing(Player player, ListingAttacks attacks)
    {
        if (player.Revenge.Army is not { } army || neighbours.Find(army.NeighbourId) is not { } avenger) return;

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

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var victim in world.Players)
        {
            if (victim.Revenge.Army is not { } army || neighbours.Find(army.NeighbourId) is not { } avenger) continue;

            // The one who is attacked sees it wherever he looks.
            var side = victim == player ? Side.Own : cities.AreAllied(player, avenger.Id) ? Side.Ally : Side.Stranger;
            if (looking.Sees(IdOf(victim), MapUnitType.MapUnitPlayerTroop, side, army.Way.From, army.Way.To)) looking.Add(Record(victim, avenger, army));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        var victim = world.Players.FirstOrDefault(other => IdOf(other) == search.Id);
        if (victim?.Revenge.Army is { } army && neighbours.Find(army.NeighbourId) is { } avenger) search.Found = Record(victim, avenger, army);
    }

    static long IdOf(Player victim) => MapIds.Avengers + victim.Id;

    EntityInfo Record(Player victim, Neighbour avenger, AvengingArmy army) =>
        outings.Record(avenger, IdOf(victim), army.Way, new(MarchAct.MarchActAttack, MapIds.CityOf(victim.Id), army.Way.To), army.Strength);

    /// <summary>The nearest of the victim's allies, or he himself.</summary>
    Neighbour AvengerOf(Neighbour victim, Player player)
    {
        long alliance = alliances.IdOf(victim.Id);
        var allies = neighbours.All.Where(other => alliance != 0 && alliances.IdOf(other.Id) == alliance);
        return allies.MinBy(ally => cities.HomeOf(ally).DistanceTo(player.City.Place!)) ?? victim;
    }

    void Fight(Player player, Neighbour avenger, long strength, long time)
    {
        var place = player.City.Place!;
        var (own, defenders) = garrisons.Defend(player.Id, place, time);
        var army = FightSide.OfMonster(int.CreateSaturating(strength), defence.KindOf(avenger));
        var outcome = MapFight.Decide(army, own, player.Random.NextDouble());

        var attackers = reports.Describe(avenger.Id, defence.Of(avenger.Id, time) with { Strength = strength, Side = army }, place, time);
        var record = ReportFeature.Record([attackers], defenders, army, own, outcome);

        garrisons.Suffer(player.Id, outcome.DefenderLoss, time);
        if (outcome.AttackerWins)
        {
            raids.Beat(player.Id, room: strength, time);
            garrisons.SendFriend(player, time);
        }

        int template = outcome.AttackerWins ? ReportTemplate.DefenceLost : ReportTemplate.DefenceWon;
        reports.Tell(player, template, avenger.Name, record, []);
        player.Send(new CityNtf { city = CityFeature.BriefOf(player) });
    }
}

sealed record AvengerLeaves(long NeighbourId) : PlayerEvent;

sealed record AvengerArrives : PlayerEvent;

sealed record AvengingArmy(long NeighbourId, long Strength, Way Way);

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
