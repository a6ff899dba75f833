namespace LocalServer;

/// <summary>
/// Line-ups on the map: their routes, orders and return. What they do at a target is up to the feature to which it belongs, which handles
/// <see cref="Aiming"/> and <see cref="MarchArrived"/>.
/// </summary>
sealed class MarchFeature(
    World world, TableSet tables, AssetFeature assets, PropertyFeature properties, LineupFeature lineups, LineupStrengthFeature strength,
    CityFeature cities, MapViewFeature map)
{
    /// <summary>Number of march ids per player. After the last one, the first is used again.</summary>
    const long IdsPerPlayer = 10_000;

    [OpensWith("UnlockWorldBtn")]
    public NewTroopAck SetOut(Player player, NewTroopReq request) =>
        new() { errCode = TrySetOut(player, request), action = request.action };

    /// <summary>Sends out a line-up from the city. The player may be offline.</summary>
    internal ErrCode TrySetOut(Player player, NewTroopReq request)
    {
        if (lineups.CheckMarch(player, request.lineupIndex).Fails(out var err)) return err;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;

        var aim = new Aiming(request.action, request.targetID, player.Lineups.All[request.lineupIndex]);
        if (TryAim(player, aim, request.endCoord).Fails(out var refusal)) return refusal;

        var marches = player.Marches;
        marches.Count++;
        long number = marches.Count % IdsPerPlayer;
        var order = aim.Order with { CampsAfterwards = request.isCampAfterHunt, Wait = request.time };
        var march = new March
        {
            Id = MapIds.Troops + player.Id * IdsPerPlayer + number,
            Lineup = request.lineupIndex,
            Order = order,
            Way = Way.Standing(home, player.NowMilliseconds),
        };
        marches.All.Add(march);
        StartMarch(player, march, order, player.NowMilliseconds, startRadius: cities.Radius);
        map.SendUpdates();
        return ErrCodeSuccess;
    }

    /// <summary>Gives another order to a line-up that is already out.</summary>
    public NewMarchAck Redirect(Player player, NewMarchReq request) =>
        new() { errCode = TryRedirect(player, request), action = request.action };

    ErrCode TryRedirect(Player player, NewMarchReq request)
    {
        if (FindFree(player, request.startID, out var err) is not { } march) return err;
        if (request.action == MarchActReturn) return TurnBack(player, march);

        long now = player.NowMilliseconds;
        var aim = new Aiming(request.action, request.targetID, player.TroopOf(march), march.Way.At(now));
        if (TryAim(player, aim, request.endCoord).Fails(out var refusal)) return refusal;

        AbandonOrder(player, march, now);
        StartMarch(player, march, aim.Order with { CampsAfterwards = request.isCampAfterHunt }, now);
        map.SendUpdates();
        return ErrCodeSuccess;
    }

    public RecallMarchAck Recall(Player player, RecallMarchReq request)
    {
        if (FindFree(player, request.entityID, out var err) is not { } march) return err;

        return march.Stage == MarchStage.Homeward ? ErrCodeSuccess : TurnBack(player, march);
    }

    public StopMarchAck Stop(Player player, StopMarchReq request)
    {
        if (FindFree(player, request.entityID, out var err) is not { } march) return err;

        AbandonOrder(player, march, player.NowMilliseconds);
        Camp(player, march, player.NowMilliseconds);
        map.SendUpdates();
        return ErrCodeSuccess;
    }

    public void OnDue(Player player, MarchDue due)
    {
        if (player.Marches.Find(due.Id) is not { } march) return;

        // The server may have been down since, so use the time at which this was due.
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
                if (march is { Stage: MarchStage.Fighting or MarchStage.Gathering, Due: 0 })
                    SendHome(player, march, time);
                break;
        }

        map.SendUpdates();
    }

    /// <summary>
    /// Keeps a line-up where it is until the given time, in milliseconds. Then <see cref="MarchStageOver"/> is raised, or
    /// <see cref="MarchArrived"/> again if the stage is <see cref="MarchStage.Going"/>.
    /// </summary>
    public void Stay(Player player, March march, MarchStage stage, long until)
    {
        march.Stage = stage;
        SetDue(player, march, until);
        if (stage == MarchStage.Gathering) SetState(player, march, LineupStateGathering);
    }

    /// <summary>Keeps a line-up with others, without a time limit.</summary>
    public void StayWith(Player player, March march, MarchStage stage, LineupState state)
    {
        march.Stage = stage;
        SetDue(player, march, 0);
        SetState(player, march, state);
    }

    /// <summary>Ends what the line-up is doing, but keeps its order.</summary>
    public void Interrupt(Player player, March march, long time) => player.Raise(new MarchCalledOff(march, time) { IsAttacked = true });

    /// <summary>Lets a line-up continue with its order after an interruption.</summary>
    public void Resume(Player player, March march, long time)
    {
        if (march.Order.Action == MarchActMove)
            Camp(player, march, time);
        else
            Arrive(player, march, time);
    }

    /// <summary>Lets a line-up camp where it is.</summary>
    public void Camp(Player player, March march, long time)
    {
        march.Way = Way.Standing(march.Way.At(time), time);
        march.Order = new(MarchActMove, 0, march.Way.To);
        march.Stage = MarchStage.Standing;
        SetDue(player, march, 0);
        SetState(player, march, LineupStateCamp);
    }

    /// <param name="time">Time of departure, in milliseconds.</param>
    public void SendHome(Player player, March march, long time)
    {
        var home = new MarchOrder(MarchActReturn, MapIds.CityOf(player.Id), player.City.Place!) { Radius = cities.Radius };
        StartMarch(player, march, home, time);
    }

    /// <summary>Sends a player's line-up home from a city or building that it was helping to defend, and notifies the player.</summary>
    /// <param name="host">The person or building that it was helping.</param>
    /// <param name="time">In milliseconds.</param>
    public void Dismiss(Player player, March march, LetterArg host, long time)
    {
        player.Send(new ErrCodeNtf { err = ErrCodeNotReinforceTroop });
        player.Raise(new MarchDismissed(host, march.Order.Place, time));
        SendHome(player, march, time);
    }

    /// <summary>Returns the player to whom the id of a march belongs, even if it is over; null for any other id.</summary>
    public Player? OwnerOf(long marchId)
    {
        long number = MapIds.NumberIn(MapIds.Troops, marchId);
        return world.Players.FirstOrDefault(player => player.Id == number / IdsPerPlayer);
    }

    /// <summary>Returns a line-up that can get another order; null, with the error, if it can't.</summary>
    static March? FindFree(Player player, long id, out ErrCode err)
    {
        var march = player.Marches.Find(id);
        err = march switch
        {
            null => ErrCodeMarchNotFound,
            { Stage: MarchStage.Fighting } => ErrCodeMarchConditionFailed,
            { Stage: MarchStage.Following } => ErrCodeCanNotRecallInRallyMarching,
            _ => ErrCodeSuccess,
        };
        return err == ErrCodeSuccess ? march : null;
    }

    ErrCode TurnBack(Player player, March march)
    {
        AbandonOrder(player, march, player.NowMilliseconds);
        SendHome(player, march, player.NowMilliseconds);
        map.SendUpdates();
        return ErrCodeSuccess;
    }

    /// <summary>Checks whether the player can give this order, and takes its price.</summary>
    /// <param name="ground">The destination of a line-up that is sent to a place rather than a target.</param>
    ErrCode TryAim(Player player, Aiming aim, Coord? ground)
    {
        if (aim.Action != MarchActMove || ground == null)
            player.Raise(aim);
        else if (tables.IsWalkable(new(ground.X, ground.Z)))
            aim.Allow(ground, 0);
        else
            aim.Refusal = ErrCodeNoMarchPath;
        return aim.Refusal != ErrCodeSuccess ? aim.Refusal : assets.TryPay(player, aim.Cost);
    }

    void Arrive(Player player, March march, long time)
    {
        march.Stage = MarchStage.Going;
        if (march.Order.Action == MarchActMove)
            Camp(player, march, time);
        else
            player.Raise(new MarchArrived(march, time));
        if (march is not { Stage: MarchStage.Going, Due: 0 }) return;

        // No feature had anything for the line-up to do.
        SendRefusal(player, march);
        AbandonOrder(player, march, time);
        SendHome(player, march, time);
    }

    /// <summary>
    /// Tells the player why their line-up is turning back, if its target has moved or its order would be refused now.
    /// </summary>
    static void SendRefusal(Player player, March march)
    {
        if (player.Session == null) return;

        var aim = new Aiming(march.Order.Action, march.Order.TargetId, player.TroopOf(march), march.Way.To);
        player.Raise(aim);
        var err = aim.Place?.DistanceTo(march.Order.Place) > 0 ? ErrCodeTargetCoordChange : aim.Refusal;
        if (err != ErrCodeSuccess) player.Send(new ErrCodeNtf { err = err });
    }

    /// <summary>Ends the current order. If the line-up hasn't begun what it was sent to do, the price is refunded.</summary>
    void AbandonOrder(Player player, March march, long time)
    {
        player.Raise(new MarchCalledOff(march, time));
        if (march.Stage == MarchStage.Going) RefundOrder(player, march);
    }

    /// <summary>Refunds the price of an order that wasn't carried out.</summary>
    public void RefundOrder(Player player, March march)
    {
        assets.Grant(player, march.Order.Paid);
        march.Order = march.Order with { Paid = [] };
    }

    void StartMarch(Player player, March march, MarchOrder order, long time, double startRadius = 0)
    {
        var route = tables.Route(march.Way.At(time), order.Place);

        // Line-ups start and arrive halfway between the centre of a place and its edge.
        double atStart = startRadius / 2;
        double atEnd = order.Radius / 2;
        double walked = Math.Max(0, route.Length - (atStart + atEnd));
        int seconds = tables.MarchSeconds(walked, SpeedBonusOf(player, march));

        march.Order = order;
        var path = cities.DetourAroundCities(route).Without(atStart, atEnd);
        march.Way = Way.Along(path, time, time + seconds * 1000L);
        march.Stage = order.Action == MarchActReturn ? MarchStage.Homeward : MarchStage.Going;
        SetDue(player, march, march.Way.End);
        SetState(player, march, march.Stage == MarchStage.Homeward ? LineupStateReturning : LineupStateOutCity);

        player.Raise(new MarchStarted(march));
    }

    /// <summary>Returns how long the player's troops need from one place to another.</summary>
    /// <param name="lineup">Null to ignore the bonuses of a line-up's own heroes.</param>
    public int SecondsFor(Player player, Coord from, Coord to, Troop? lineup = null)
    {
        var bonus = lineup == null ? properties.Of(player) : strength.PropertiesOf(player, lineup);
        return tables.MarchSeconds(tables.Route(from, to).Length, TableSet.MarchSpeedBonus(bonus));
    }

    /// <summary>Returns the speed bonus of a march; 0.1 stands for 10 %.</summary>
    public double SpeedBonusOf(Player player, March march) =>
        TableSet.MarchSpeedBonus(strength.PropertiesOf(player, player.TroopOf(march)));

    void ComeHome(Player player, March march)
    {
        player.Marches.All.Remove(march);
        map.SendUpdates();
        SetState(player, march, LineupStateDefender);
        assets.Grant(player, march.Load);
    }

    void SetState(Player player, March march, LineupState state)
    {
        player.TroopOf(march).State = state;
        lineups.Notify(player);
    }

    static void SetDue(Player player, March march, long due)
    {
        // The caller may only have read the march before changing it. Request it for writing, so that it is saved.
        _ = player.Marches;
        march.Due = due;
        if (due == 0)
            player.Cancel(new MarchDue(march.Id));
        else
            player.Schedule(new MarchDue(march.Id), due);
    }
}

/// <summary>
/// A player wants to send a line-up to a target. The feature to which the target belongs allows this, or gives the reason for refusing it.
/// </summary>
/// <param name="From">Current place of a line-up that is already out.</param>
sealed record Aiming(MarchAct Action, long TargetId, Troop Lineup, Coord? From = null) : PlayerEvent
{
    public ErrCode Refusal { get; set; } = ErrCodeEntityNotFound;
    public Coord? Place { get; private set; }

    /// <summary>Radius of the ground that the target occupies, in units.</summary>
    public double Radius { get; private set; }

    public List<Amount> Cost { get; private set; } = [];

    /// <summary>The order for the line-up, once it has been allowed.</summary>
    public MarchOrder Order => new(Action, TargetId, Place!) { Radius = Radius, Paid = Cost };

    public void Allow(Coord place, double radius, params IEnumerable<Amount> cost)
    {
        Refusal = ErrCodeSuccess;
        Place = place;
        Radius = radius;
        Cost = [.. cost];
    }
}

/// <summary>A line-up sets out for its target, or for home.</summary>
sealed record MarchStarted(March March) : PlayerEvent;

/// <summary>A line-up has arrived at its target. If no feature gives it anything to do, it goes home, and its price is refunded.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record MarchArrived(March March, long Time) : PlayerEvent;

/// <summary>
/// The time for which a line-up had to <see cref="MarchFeature.Stay"/> is up. If no feature gives it anything else to do, it goes home.
/// </summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchStageOver(March March, long Time) : PlayerEvent;

/// <summary>A line-up is about to get another order, or is interrupted.</summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchCalledOff(March March, long Time) : PlayerEvent
{
    /// <summary>Whether this is an interruption, usually because the line-up is attacked. It may continue after that.</summary>
    public bool IsAttacked { get; init; }
}

/// <summary>Others have sent home one of the player's line-ups that was helping them.</summary>
/// <inheritdoc cref="MarchFeature.Dismiss"/>
sealed record MarchDismissed(LetterArg Host, Coord Place, long Time) : PlayerEvent;

/// <summary>The map's record of a line-up is being built. Features add their own data.</summary>
sealed record DescribingMarch(March March, TroopInfo Info) : PlayerEvent;

sealed record MarchDue(long Id) : PlayerEvent;
