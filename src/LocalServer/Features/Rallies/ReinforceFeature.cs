namespace LocalServer;

/// <summary>Lets members of an alliance help to defend each other's cities.</summary>
sealed class ReinforceFeature(
    World world, CityGarrisonFeature garrisons, CityFeature cities, DefenceFeature defence, MarchFeature marches, PeopleFeature people,
    AllianceBookFeature book, RallyViewFeature views, MapViewFeature map)
{
    /// <summary>Maximum number of line-ups that help to defend a city.</summary>
    const int MaxTroops = 3;

    /// <summary>In milliseconds: how long a neighbour stays who has come after a lost defence.</summary>
    const long StayDuration = 4 * TimeSpan.MillisecondsPerHour;

    public void OnAiming(Player player, Aiming aim)
    {
        if (aim.Action != MarchActReinforce) return;

        long ownerId = MapIds.NumberIn(MapIds.Cities, aim.TargetId);
        if (ownerId == 0 || cities.PositionOf(ownerId) is not { } place)
            aim.Refusal = ErrCodeCityNotFound;
        else if (ownerId == player.Id || !cities.AreAllied(player, ownerId))
            aim.Refusal = ErrCodeNotSameUnion;
        else if (!HasRoom(ownerId, world.Moment))
            aim.Refusal = ErrCodeOverMaxReinforceNum;
        else
            aim.Allow(place, cities.Radius);
    }

    public void OnArrived(Player player, MarchArrived arrived)
    {
        var march = arrived.March;
        long ownerId = MapIds.NumberIn(MapIds.Cities, march.Order.TargetId);
        if (march.Order.Action != MarchActReinforce || ownerId == 0) return;

        // The owner may have moved or left the alliance in the meantime.
        bool isThere = cities.PositionOf(ownerId)?.DistanceTo(march.Order.Place) is 0;
        if (!isThere || !cities.AreAllied(player, ownerId) || !HasRoom(ownerId, arrived.Time)) return;

        marches.StayWith(player, march, MarchStage.Reinforcing, LineupStateReinforce);
        if (world.FindPlayer(ownerId) is not { } owner) return;

        owner.Garrison.AddRecord(player.Head.avatarCfgID, player.Head.name, arrived.Time);
        owner.Send(new CityReinforceNtf { troop = [views.Detail(player, march, march.Way)] });
        owner.Remind(SelfProcessTp.SelfProc_Reforce, player.Head.name);
    }

    /// <summary>After a lost defence, a neighbour from the alliance helps the player for some hours.</summary>
    public void OnAttacked(Player player, CityAttacked attacked)
    {
        long now = world.Moment;
        if (!attacked.IsLost || garrisons.AllyOf(player.Id, now) != null || !HasRoom(player.Id, now)) return;

        var lords = book.NeighboursIn(book.AllianceOf(player.Id));
        if (lords.MinBy(lord => cities.HomeOf(lord).DistanceTo(player.City.Place!)) is not { } friend) return;

        player.Garrison.Ally = new(friend.Id, now, now + StayDuration);
        player.Schedule(new FriendLeaves(), player.Time.AddMilliseconds(StayDuration));
        player.Garrison.AddRecord(friend.Head.avatarCfgID, friend.Name, now);
        player.Send(new CityReinforceNtf { troop = [.. DetailsAt(player.Id)] });
        if (garrisons.AllyOf(player.Id, player.NowMilliseconds) != null) player.Remind(SelfProcessTp.SelfProc_Reforce, friend.Name);
        map.SendUpdates();
    }

    public void OnLeaving(Player player, FriendLeaves _) => SendFriendHome(player);

    /// <summary>Marks a line-up that is helping as inside the city.</summary>
    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        var march = describing.March;
        if (march.Stage != MarchStage.Reinforcing) return;

        describing.Info.defend = new() { typ = MapUnitPlayerCity, ID = march.Order.TargetId };
        describing.Info.defendCityId = march.Order.TargetId;
    }

    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        if (off.March.Stage == MarchStage.Reinforcing) NotifyHost(off.March);
    }

    /// <summary>
    /// Sends home the player's line-ups from the cities of former allies, and the allies' line-ups from the player's city.
    /// </summary>
    public void OnLeftAlliance(Player player, LeftAlliance _)
    {
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Reinforcing).ToArray())
            Leave(player, march);
        DismissAll(player);
        SendFriendHome(player);
    }

    public void OnMoved(Player player, CityMoved _) => DismissAll(player);

    /// <summary>
    /// When a neighbour has left the alliance, players and the neighbour no longer defend each other. <see cref="OnLeftAlliance"/> does the
    /// same for a player.
    /// </summary>
    public void OnMemberMoved(Player witness, MemberMoved moved)
    {
        if (moved.HasJoined || world.FindPlayer(moved.PersonId) != null) return;

        foreach (var (ally, march) in garrisons.TroopsAt(moved.PersonId).ToArray()) Leave(ally, march);

        foreach (var host in world.Players)
        {
            if (host.Sections.Peek<Garrison>().Ally?.NeighbourId == moved.PersonId) SendFriendHome(host);
        }
    }

    public void List(Player player, ReinforceInfoReq request)
    {
        player.Send(new CityReinforceNtf { troop = [.. DetailsAt(player.Id)] });
        player.Send(new ReinforceInfoAck());
    }

    public OtherReinforceInfoAck List(Player player, OtherReinforceInfoReq request)
    {
        if (!cities.AreAllied(player, request.otherPlayerID)) return ErrCodeNotSameUnion;

        var troops = DetailsAt(request.otherPlayerID).ToList();
        return new()
        {
            num = troops.Count,
            capacity = MaxTroops,
            troop = troops,
            selfTroopID = troops.Find(troop => troop.ownerID == player.Id)?.troopID ?? 0,
        };
    }

    public ReinforceRecordAck ListHistory(Player player, ReinforceRecordReq request) => new() { record = [.. player.Garrison.Records] };

    public ReinforceQuitAck Quit(Player player, ReinforceQuitReq request)
    {
        if (player.Marches.Find(request.troopID) is not { Stage: MarchStage.Reinforcing } march)
            return ErrCodeMarchNotFound;

        Leave(player, march);
        return new();
    }

    public KickOutReinforceTroopAck KickOut(Player player, KickOutReinforceTroopReq request)
    {
        if (player.Garrison.Ally != null && TroopIdOfFriend(player.Id) == request.troopID)
        {
            SendFriendHome(player);
            return new();
        }

        var (ally, march) = garrisons.TroopsAt(player.Id).FirstOrDefault(troop => troop.March.Id == request.troopID);
        if (march == null) return ErrCodeMarchNotFound;

        Dismiss(player, ally, march);
        return new();
    }

    /// <summary>A neighbour who is helping takes up a place as well.</summary>
    bool HasRoom(long ownerId, long time) => garrisons.HelpersOf(ownerId, time).Count() < MaxTroops;

    void SendFriendHome(Player player)
    {
        if (player.Garrison.Ally == null) return;

        player.Garrison.Ally = null;
        player.Cancel(new FriendLeaves());
        player.Send(new CityReinforceDelNtf { troopID = TroopIdOfFriend(player.Id) });
        map.SendUpdates();
    }

    /// <summary>Returns the id of the line-up with which a neighbour is helping this player.</summary>
    public static long TroopIdOfFriend(long ownerId)
    {
        // The lower ids of this range belong to neighbours in rallies.
        const long firstId = MapIds.RallyTroops + 50_000_000_000;
        return firstId + ownerId;
    }

    IEnumerable<RallyTroopDetail> DetailsAt(long ownerId)
    {
        foreach (var (ally, march) in garrisons.TroopsAt(ownerId))
            yield return views.Detail(ally, march, march.Way);

        long now = world.NowMilliseconds;
        if (garrisons.AllyOf(ownerId, now) is not { } lord) yield break;

        var owner = world.FindPlayer(ownerId)!;
        long since = owner.Garrison.Ally!.Since;
        var way = new Way(cities.HomeOf(lord), owner.City.Place!, since, since);
        yield return views.Detail(lord, TroopIdOfFriend(owner.Id), defence.Of(lord.Id, now).Strength, way);
    }

    void Leave(Player player, March march)
    {
        NotifyHost(march);
        marches.SendHome(player, march, world.Moment);
        map.SendUpdates();
    }

    void DismissAll(Player host)
    {
        foreach (var (ally, march) in garrisons.TroopsAt(host.Id).ToArray()) Dismiss(host, ally, march);
    }

    void Dismiss(Player host, Player ally, March march)
    {
        NotifyHost(march);
        marches.Dismiss(ally, march, host.Head.name, host.NowMilliseconds);
        map.SendUpdates();
    }

    void NotifyHost(March march)
    {
        long hostId = MapIds.NumberIn(MapIds.Cities, march.Order.TargetId);
        people.FindPerson(hostId)?.Player?.Send(new CityReinforceDelNtf { troopID = march.Id });
    }
}

/// <summary>A neighbour who is helping to defend a player's city. Times are in milliseconds.</summary>
sealed record GarrisonAlly(long NeighbourId, long Since, long Until);

sealed record FriendLeaves : PlayerEvent;

sealed class Garrison
{
    const int MaxRecords = 20;

    public GarrisonAlly? Ally { get; set; }

    /// <summary>The latest helpers, newest first.</summary>
    public List<ReinforceRecord> Records { get; } = [];

    /// <param name="time">In milliseconds.</param>
    public void AddRecord(int avatar, string name, long time)
    {
        Records.Insert(0, new() { avatarCfgID = avatar, name = name, troopNum = 1, TS = time });
        if (Records.Count > MaxRecords) Records.RemoveAt(MaxRecords);
    }
}

static class GarrisonSection
{
    extension(Player player)
    {
        public Garrison Garrison => player.Section<Garrison>();
    }
}
