namespace LocalServer;

/// <summary>
/// Line-ups on the map: their ways, orders and return. What they do at their target belongs to the features that have such targets, which
/// hear
/// <see cref="Aiming"/> and <see cref="MarchArrived"/>.
/// </summary>
sealed class MarchFeature(
    World world, TableSet tables, AssetFeature assets, PropertyFeature properties, LineupFeature lineups, LineupStrengthFeature strength,
    CityFeature cities, MapViewFeature map)
{
    /// <summary>Rows of <see cref="CMarchType"/>.</summary>
    const int Attacking = 13211001, ComingHome = 13211002, GoingToGather = 13211003, Moving = 13211004;

    /// <summary>In whole numbers, and in ten-thousandths.</summary>
    const int MarchSpeed = 11006, AllianceMarchSpeed = 30001, MarchSpeedShare = 51015;

    const long IdsOfPlayer = 10_000;

    public void SetOut(Player player, NewTroopReq request) =>
        player.Send(new NewTroopAck { errCode = TrySetOut(player, request), action = request.action });

    /// <summary>The same for who isn't asked, because he is away or has left it to the server.</summary>
    internal ErrCode TrySetOut(Player player, NewTroopReq request)
    {
        MarchOrder? order = null;
        var err = lineups.CheckMarch(player, request.lineupIndex);
        if (err == ErrCodeSuccess && player.City.Place == null) err = ErrCodeCityNotFound;
        if (err == ErrCodeSuccess)
        {
            err = TryAim(
                player, request.lineupIndex, request.action, request.targetID, request.endCoord, request.isCampAfterHunt, out order);
        }
        if (err == ErrCodeSuccess)
        {
            var marches = player.Marches;
            var march = new March
            {
                Id = MapIds.Troops + player.Id * IdsOfPlayer + ++marches.Count % IdsOfPlayer,
                Lineup = request.lineupIndex,
                Order = order!,
                Way = Way.Standing(player.City.Place!, player.NowMilliseconds),
            };
            marches.All.Add(march);
            Go(player, march, order! with { Wait = request.time }, player.NowMilliseconds, startRadius: cities.Radius);
            map.Tell();
        }
        return err;
    }

    /// <summary>Another order for a line-up that is out.</summary>
    public void Redirect(Player player, NewMarchReq request)
    {
        var march = player.Marches.Find(request.startID);
        var err = CheckOrder(march);
        MarchOrder? order = null;
        if (err == ErrCodeSuccess && request.action != MarchAct.MarchActReturn)
        {
            var from = march!.Way.At(player.NowMilliseconds);
            err = TryAim(
                player, march.Lineup, request.action, request.targetID, request.endCoord, request.isCampAfterHunt, out order, from);
        }
        if (err == ErrCodeSuccess)
        {
            GiveUp(player, march!, player.NowMilliseconds);
            if (order == null)
                SendHome(player, march!, player.NowMilliseconds);
            else
                Go(player, march!, order, player.NowMilliseconds);
            map.Tell();
        }
        player.Send(new NewMarchAck { errCode = err, action = request.action });
    }

    public void Recall(Player player, RecallMarchReq request)
    {
        var march = player.Marches.Find(request.entityID);
        var err = CheckOrder(march);
        if (err == ErrCodeSuccess && march!.Stage != MarchStage.Homeward)
        {
            GiveUp(player, march, player.NowMilliseconds);
            SendHome(player, march, player.NowMilliseconds);
            map.Tell();
        }
        player.Send(new RecallMarchAck { errCode = err });
    }

    public void Stop(Player player, StopMarchReq request)
    {
        var march = player.Marches.Find(request.entityID);
        var err = CheckOrder(march);
        if (err == ErrCodeSuccess)
        {
            GiveUp(player, march!, player.NowMilliseconds);
            Camp(player, march!, player.NowMilliseconds);
            map.Tell();
        }
        player.Send(new StopMarchAck { errCode = err });
    }

    /// <summary>Asked before a march; the id is that of the line-up.</summary>
    public MarchPreparedAck Prepare(Player player, MarchPreparedReq request) =>
        player.Lineups.All.ElementAtOrDefault((int)request.troopId - 1) is { } troop
            ? new() { troopId = request.troopId, maxLoad = strength.LoadOf(player, troop) }
            : new() { troopId = request.troopId, errCode = ErrCodeLineupIndexErr };

    public GetTroopHerosPropsAck ListBonuses(Player player, GetTroopHerosPropsReq request) =>
        player.Lineups.All.ElementAtOrDefault(request.lineupIndex) is { } troop
            ? new() { lineupIndex = request.lineupIndex, herosProps = strength.BonusesOf(player, troop) }
            : new() { lineupIndex = request.lineupIndex, errCode = ErrCodeLineupIndexErr };

    public PlayerTroopsAck List(Player player, PlayerTroopsReq request) =>
        new() { entities = [.. player.Marches.All.Select(march => Record(player, march))] };

    public void OnDue(Player player, MarchDue due)
    {
        if (player.Marches.Find(due.Id) is not { } march) return;

        // The program may have been closed since. Then all happens at the times at which it would have happened.
        long time = march.Due;
        march.Due = 0;
        switch (march.Stage)
        {
            case MarchStage.Going:
                march.Way = Way.Standing(march.Way.To, time);
                Arrive(player, march, time);
                break;

            case MarchStage.Homeward:
                ComeHome(player, march);
                break;

            default:
                player.Raise(new MarchStageOver(march, time));
                if (march is { Stage: MarchStage.Fighting or MarchStage.Gathering, Due: 0 }) SendHome(player, march, time);
                break;
        }
        map.Tell();
    }

    /// <summary>Lets it stay at its target until that time, in milliseconds; then <see cref="MarchStageOver"/> follows.</summary>
    public void Stay(Player player, March march, MarchStage stage, long until)
    {
        march.Stage = stage;
        SetDue(player, march, until);
        if (stage == MarchStage.Gathering) SetState(player, march, LineupState.LineupStateGathering);
    }

    /// <summary>It stays with others until somebody sends it home.</summary>
    public void StayWith(Player player, March march, MarchStage stage, LineupState state)
    {
        march.Stage = stage;
        SetDue(player, march, 0);
        SetState(player, march, state);
    }

    /// <summary>What it was doing ends now, though its order stands.</summary>
    public void Interrupt(Player player, March march, long time) => player.Raise(new MarchCalledOff(march, time) { IsAttacked = true });

    /// <summary>It goes on where it was interrupted: gathers again, or camps.</summary>
    public void Resume(Player player, March march, long time)
    {
        if (march.Order.Action == MarchAct.MarchActMove)
            Camp(player, march, time);
        else
            Arrive(player, march, time);
    }

    /// <summary>It waits where it is until it is called.</summary>
    public void Camp(Player player, March march, long time)
    {
        march.Way = Way.Standing(march.Way.At(time), time);
        march.Order = new(MarchAct.MarchActMove, 0, march.Way.To);
        march.Stage = MarchStage.Standing;
        SetDue(player, march, 0);
        SetState(player, march, LineupState.LineupStateCamp);
    }

    /// <param name="time">When it starts, in milliseconds.</param>
    public void SendHome(Player player, March march, long time)
    {
        var home = new MarchOrder(MarchAct.MarchActReturn, MapIds.CityOf(player.Id), player.City.Place!) { Radius = cities.Radius };
        Go(player, march, home, time);
    }

    /// <summary>Those whom it helps don't need it any more. Whose it is hears that, or reads it later.</summary>
    /// <param name="host">With whom or in what it stood.</param>
    /// <param name="time">In milliseconds.</param>
    public void Dismiss(Player player, March march, LetterArg host, long time)
    {
        player.Send(new ErrCodeNtf { err = ErrCodeNotReinforceTroop });
        player.Raise(new MarchDismissed(host, march.Order.Place, time));
        SendHome(player, march, time);
    }

    /// <summary>As all see it on the map.</summary>
    public EntityInfo Record(Player player, March march)
    {
        var troop = player.TroopOf(march);
        bool isMoving = march.Stage is MarchStage.Going or MarchStage.Homeward;

        // Wounds heal all the time, which nobody needs to be told every second.
        long power = strength.PowerOf(player, troop, march.Way.Start);
        var info = new TroopInfo
        {
            lineupID = march.Lineup + 1,
            power = int.CreateSaturating(power),
            combatPower = power,
            loads = [.. march.Load],
            SoldiersCount = new(troop.Soldiers),
            soldiers = [.. troop.Soldiers.Where(kind => kind.Value > 0).Select(kind => Group(kind.Key, kind.Value))],
            heros = [.. strength.HeroesOf(player, troop)
                .Select(hero => new TroopHero { cfgID = hero.cfgId, star = tables.StarsOf(hero), level = hero.level })],
            battleInfo = new BattleInfo { inBattle = march.Battle != null, target = march.Battle?.OpponentId ?? 0 },
            defend = march.Stage == MarchStage.Standing ? new DefendInfo() : null!,
        };
        player.Raise(new DescribingMarch(march, info));

        return new()
        {
            ID = march.Id,
            type = MapUnitType.MapUnitPlayerTroop,
            owner = cities.OwnerOf(player),
            position = new PositionInfo { position = march.Way.To, move = isMoving ? MoveOf(march.Way, march.Order) : null! },
            property = new PropertyUnion { troop = info },
        };

        TroopSoldier Group(int kind, long count) => new()
        {
            cfgID = TableSet.SoldierRow(kind, player.Techs.CastleLevel),
            curNum = int.CreateSaturating(count),
            maxNum = int.CreateSaturating(count),
        };
    }

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var owner in world.Players)
        {
            var marches = owner.Marches.All;
            if (marches.Count == 0) continue;

            var side = cities.SideOf(player, owner);
            foreach (var march in marches)
            {
                // The alliance's windows tell how strong those are who defend what is its own, wherever the map looks.
                var seenAs = side == Side.Ally && march.Stage == MarchStage.Garrisoned ? Side.Own : side;
                if (march.IsInRally) continue;
                if (looking.Sees(march.Id, MapUnitType.MapUnitPlayerTroop, seenAs, march.Way)) looking.Add(Record(owner, march));
            }
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (OwnerOf(search.Id) is not { } owner) return;
        if (owner.Marches.Find(search.Id) is { } march) search.Found = Record(owner, march);
    }

    /// <summary>Null for what is no player's line-up.</summary>
    public Player? OwnerOf(long marchId)
    {
        long number = MapIds.NumberIn(MapIds.Troops, marchId);
        return world.Players.FirstOrDefault(player => player.Id == number / IdsOfPlayer);
    }

    static ErrCode CheckOrder(March? march) => march switch
    {
        null => ErrCodeMarchNotFound,
        { Stage: MarchStage.Fighting } => ErrCodeMarchConditionFailed,
        { Stage: MarchStage.Following } => ErrCodeCanNotRecallInRallyMarching,
        _ => ErrCodeSuccess,
    };

    /// <summary>Finds out whether the player may do that there, and takes what it costs.</summary>
    /// <param name="from"><inheritdoc cref="Aiming" path="/param[@name='From']"/></param>
    ErrCode TryAim(
        Player player, int lineup, MarchAct action, long targetId, Coord? ground, bool campsAfterwards, out MarchOrder? order,
        Coord? from = null)
    {
        var aim = new Aiming(action, targetId, player.Lineups.All[lineup], from);
        if (action != MarchAct.MarchActMove || ground == null)
            player.Raise(aim);
        else if (tables.IsWalkable(new(ground.X, ground.Z)))
            aim.Allow(ground, 0);
        else
            aim.Refusal = ErrCodeNoMarchPath;

        order = aim.Place == null
            ? null
            : new(action, targetId, aim.Place) { Radius = aim.Radius, Paid = aim.Cost, CampsAfterwards = campsAfterwards };
        return aim.Refusal != ErrCodeSuccess ? aim.Refusal : assets.TryPay(player, aim.Cost);
    }

    void Arrive(Player player, March march, long time)
    {
        march.Stage = MarchStage.Going;
        if (march.Order.Action == MarchAct.MarchActMove)
            Camp(player, march, time);
        else
            player.Raise(new MarchArrived(march, time));
        if (march is not { Stage: MarchStage.Going, Due: 0 }) return;

        // Nobody had anything for it to do.
        TellWhyNot(player, march);
        GiveUp(player, march, time);
        SendHome(player, march, time);
    }

    /// <summary>Much may have changed on the way. Who would be refused by now reads why his line-up turns back.</summary>
    static void TellWhyNot(Player player, March march)
    {
        if (player.Session == null) return;

        var aim = new Aiming(march.Order.Action, march.Order.TargetId, player.TroopOf(march), march.Way.To);
        player.Raise(aim);
        var err = aim.Place?.DistanceTo(march.Order.Place) > 0 ? ErrCodeTargetCoordChange : aim.Refusal;
        if (err != ErrCodeSuccess) player.Send(new ErrCodeNtf { err = err });
    }

    /// <summary>What it was sent for doesn't happen, so it costs nothing.</summary>
    void GiveUp(Player player, March march, long time)
    {
        player.Raise(new MarchCalledOff(march, time));
        if (march.Stage == MarchStage.Going) GiveBack(player, march);
    }

    /// <summary>Nothing comes of what was paid for its order.</summary>
    public void GiveBack(Player player, March march)
    {
        assets.Grant(player, march.Order.Paid);
        march.Order = march.Order with { Paid = [] };
    }

    void Go(Player player, March march, MarchOrder order, long time, double startRadius = 0)
    {
        var route = tables.Route(march.Way.At(time), order.Place);
        double walked = Math.Max(0, route.Length - (startRadius + order.Radius) / 2);
        int seconds = tables.MarchSeconds(walked, SpeedBonusOf(player, march));

        march.Order = order;
        var way = cities.Around(route).Without(startRadius / 2, order.Radius / 2);
        march.Way = Way.Along(way, time, time + seconds * 1000L);
        march.Stage = order.Action == MarchAct.MarchActReturn ? MarchStage.Homeward : MarchStage.Going;
        SetDue(player, march, march.Way.End);
        SetState(player, march, march.Stage == MarchStage.Homeward ? LineupState.LineupStateReturning : LineupState.LineupStateOutCity);

        player.Raise(new MarchStarted(march));
    }

    /// <summary>How long the player's troops need from one place to another.</summary>
    /// <param name="lineup">Null for any, whoever leads it.</param>
    public int SecondsFor(Player player, Coord from, Coord to, Troop? lineup = null)
    {
        var bonus = lineup == null ? properties.Of(player) : strength.PropertiesOf(player, lineup);
        return tables.MarchSeconds(tables.Route(from, to).Length, SpeedBonus(bonus));
    }

    /// <summary>By how much it is faster: .1 is a tenth.</summary>
    public double SpeedBonusOf(Player player, March march) => SpeedBonus(strength.PropertiesOf(player, player.TroopOf(march)));

    static double SpeedBonus(Func<int, double> bonus) => bonus(MarchSpeed) + (bonus(AllianceMarchSpeed) + bonus(MarchSpeedShare)) / 10_000;

    void ComeHome(Player player, March march)
    {
        player.Marches.All.Remove(march);
        map.Tell();
        SetState(player, march, LineupState.LineupStateDefender);
        assets.Grant(player, march.Load);
    }

    void SetState(Player player, March march, LineupState state)
    {
        player.TroopOf(march).State = state;
        lineups.Tell(player);
    }

    static void SetDue(Player player, March march, long due)
    {
        // Whoever has changed the march may only have looked for it, and it has to be saved.
        _ = player.Marches;
        march.Due = due;
        if (due == 0)
            player.Cancel(new MarchDue(march.Id));
        else
            player.Schedule(new MarchDue(march.Id), due);
    }

    public static MoveInfo MoveOf(Way way, MarchOrder order) => new()
    {
        startCoord = way.From,
        startTime = way.Start,
        endTime = way.End,
        duration = (int)(way.End - way.Start),
        path = [.. way.Turns.Select(turn => new cspb.Path { endCoord = turn, speed = way.Speed })],
        action = order.Action,
        marchTypeId = order.Action switch
        {
            MarchAct.MarchActReturn => ComingHome,
            MarchAct.MarchActGather => GoingToGather,
            MarchAct.MarchActMove => Moving,
            _ => Attacking,
        },
    };
}

/// <summary>A player wants to send a line-up to something. The feature that has the target allows it or says why not.</summary>
/// <param name="From">Where a line-up is that is out already.</param>
sealed record Aiming(MarchAct Action, long TargetId, Troop Lineup, Coord? From = null) : PlayerEvent
{
    public ErrCode Refusal { get; set; } = ErrCodeEntityNotFound;
    public Coord? Place { get; private set; }

    /// <summary>Of the ground that the target occupies, in units.</summary>
    public double Radius { get; private set; }

    public List<Amount> Cost { get; private set; } = [];

    public void Allow(Coord place, double radius, params IEnumerable<Amount> cost)
    {
        Refusal = ErrCodeSuccess;
        Place = place;
        Radius = radius;
        Cost = [.. cost];
    }
}

/// <summary>It goes to its target or home.</summary>
sealed record MarchStarted(March March) : PlayerEvent;

/// <summary>It stands at its target. If nobody gives it something to do, it goes home and has what it cost back.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record MarchArrived(March March, long Time) : PlayerEvent;

/// <summary>
/// The time is over for which it was told to <see cref="MarchFeature.Stay"/>. If nobody has more for it to do, it goes home.
/// </summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchStageOver(March March, long Time) : PlayerEvent;

/// <summary>It gets another order before it has done what it was sent for.</summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchCalledOff(March March, long Time) : PlayerEvent
{
    /// <summary>It has to fight, and may go on afterwards.</summary>
    public bool IsAttacked { get; init; }
}

/// <summary>Others have sent home a line-up of the player's that has helped them.</summary>
/// <inheritdoc cref="MarchFeature.Dismiss"/>
sealed record MarchDismissed(LetterArg Host, Coord Place, long Time) : PlayerEvent;

/// <summary>Its record for the map is being made; features add what they know.</summary>
sealed record DescribingMarch(March March, TroopInfo Info) : PlayerEvent;

sealed record MarchDue(long Id) : PlayerEvent;
