namespace LocalServer;

/// <summary>
/// Line-ups on the map: their ways, orders and return. What they do at their target belongs to the features that have such targets,
/// which hear <see cref="Aiming"/> and <see cref="MarchArrived"/>.
/// </summary>
sealed class MarchFeature(
    World world, TableSet tables, AssetFeature assets, PropertyFeature properties, LineupFeature lineups, LineupStrengthFeature strength,
    CityFeature cities, MapViewFeature map)
{
    /// <summary>How many ids each player has for his marches. After the last the first comes again.</summary>
    const long IdsOfPlayer = 10_000;

    [OpensWith("UnlockWorldBtn")]
    public NewTroopAck SetOut(Player player, NewTroopReq request) =>
        new() { errCode = TrySetOut(player, request), action = request.action };

    /// <summary>Sends out a line-up whose player is away, or has left it to the server.</summary>
    internal ErrCode TrySetOut(Player player, NewTroopReq request)
    {
        if (lineups.CheckMarch(player, request.lineupIndex).Fails(out var err)) return err;
        if (player.City.Place is not { } home) return ErrCodeCityNotFound;

        var aim = new Aiming(request.action, request.targetID, player.Lineups.All[request.lineupIndex]);
        if (TryAim(player, aim, request.endCoord).Fails(out var refusal)) return refusal;

        var marches = player.Marches;
        marches.Count++;
        long number = marches.Count % IdsOfPlayer;
        var order = aim.Order with { CampsAfterwards = request.isCampAfterHunt, Wait = request.time };
        var march = new March
        {
            Id = MapIds.Troops + player.Id * IdsOfPlayer + number,
            Lineup = request.lineupIndex,
            Order = order,
            Way = Way.Standing(home, player.NowMilliseconds),
        };
        marches.All.Add(march);
        Go(player, march, order, player.NowMilliseconds, startRadius: cities.Radius);
        map.Tell();
        return ErrCodeSuccess;
    }

    /// <summary>Another order for a line-up that is out.</summary>
    public NewMarchAck Redirect(Player player, NewMarchReq request) =>
        new() { errCode = TryRedirect(player, request), action = request.action };

    ErrCode TryRedirect(Player player, NewMarchReq request)
    {
        if (FindFree(player, request.startID, out var err) is not { } march) return err;
        if (request.action == MarchActReturn) return TurnBack(player, march);

        long now = player.NowMilliseconds;
        var aim = new Aiming(request.action, request.targetID, player.TroopOf(march), march.Way.At(now));
        if (TryAim(player, aim, request.endCoord).Fails(out var refusal)) return refusal;

        GiveUp(player, march, now);
        Go(player, march, aim.Order with { CampsAfterwards = request.isCampAfterHunt }, now);
        map.Tell();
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

        GiveUp(player, march, player.NowMilliseconds);
        Camp(player, march, player.NowMilliseconds);
        map.Tell();
        return ErrCodeSuccess;
    }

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
                if (march is { Stage: MarchStage.Fighting or MarchStage.Gathering, Due: 0 })
                    SendHome(player, march, time);
                break;
        }

        map.Tell();
    }

    /// <summary>Lets the march stay at its target until that time, in milliseconds; then <see cref="MarchStageOver"/> follows.</summary>
    public void Stay(Player player, March march, MarchStage stage, long until)
    {
        march.Stage = stage;
        SetDue(player, march, until);
        if (stage == MarchStage.Gathering) SetState(player, march, LineupStateGathering);
    }

    /// <summary>Lets a line-up stay with others until somebody sends it home.</summary>
    public void StayWith(Player player, March march, MarchStage stage, LineupState state)
    {
        march.Stage = stage;
        SetDue(player, march, 0);
        SetState(player, march, state);
    }

    /// <summary>What the line-up was doing ends now, though its order stands.</summary>
    public void Interrupt(Player player, March march, long time) => player.Raise(new MarchCalledOff(march, time) { IsAttacked = true });

    /// <summary>Lets a line-up go on where it was interrupted: it gathers again, or camps.</summary>
    public void Resume(Player player, March march, long time)
    {
        if (march.Order.Action == MarchActMove)
            Camp(player, march, time);
        else
            Arrive(player, march, time);
    }

    /// <summary>Lets a line-up wait where it is until it is called.</summary>
    public void Camp(Player player, March march, long time)
    {
        march.Way = Way.Standing(march.Way.At(time), time);
        march.Order = new(MarchActMove, 0, march.Way.To);
        march.Stage = MarchStage.Standing;
        SetDue(player, march, 0);
        SetState(player, march, LineupStateCamp);
    }

    /// <param name="time">When it starts, in milliseconds.</param>
    public void SendHome(Player player, March march, long time)
    {
        var home = new MarchOrder(MarchActReturn, MapIds.CityOf(player.Id), player.City.Place!) { Radius = cities.Radius };
        Go(player, march, home, time);
    }

    /// <summary>Sends a march home that those whom it helps don't need any more. Its owner hears that, or reads it later.</summary>
    /// <param name="host">The person or building with whom it stood.</param>
    /// <param name="time">In milliseconds.</param>
    public void Dismiss(Player player, March march, LetterArg host, long time)
    {
        player.Send(new ErrCodeNtf { err = ErrCodeNotReinforceTroop });
        player.Raise(new MarchDismissed(host, march.Order.Place, time));
        SendHome(player, march, time);
    }

    /// <summary>The player whose line-up has that id; null when it is no player's.</summary>
    public Player? OwnerOf(long marchId)
    {
        long number = MapIds.NumberIn(MapIds.Troops, marchId);
        return world.Players.FirstOrDefault(player => player.Id == number / IdsOfPlayer);
    }

    /// <summary>A line-up that can get another order; null with the code for one that can't.</summary>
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
        GiveUp(player, march, player.NowMilliseconds);
        SendHome(player, march, player.NowMilliseconds);
        map.Tell();
        return ErrCodeSuccess;
    }

    /// <summary>Finds out whether the player may do that there, and takes what it costs.</summary>
    /// <param name="ground">Where to, for a line-up that only wants to stand somewhere.</param>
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

        // Nobody had anything for it to do.
        TellWhyNot(player, march);
        GiveUp(player, march, time);
        SendHome(player, march, time);
    }

    /// <summary>Tells the player why his line-up turns back, if it would be refused by now. Much may have changed on the way.</summary>
    static void TellWhyNot(Player player, March march)
    {
        if (player.Session == null) return;

        var aim = new Aiming(march.Order.Action, march.Order.TargetId, player.TroopOf(march), march.Way.To);
        player.Raise(aim);
        var err = aim.Place?.DistanceTo(march.Order.Place) > 0 ? ErrCodeTargetCoordChange : aim.Refusal;
        if (err != ErrCodeSuccess) player.Send(new ErrCodeNtf { err = err });
    }

    /// <summary>What the line-up was sent for doesn't happen, so it costs nothing.</summary>
    void GiveUp(Player player, March march, long time)
    {
        player.Raise(new MarchCalledOff(march, time));
        if (march.Stage == MarchStage.Going) GiveBack(player, march);
    }

    /// <summary>Gives back what was paid for an order that comes to nothing.</summary>
    public void GiveBack(Player player, March march)
    {
        assets.Grant(player, march.Order.Paid);
        march.Order = march.Order with { Paid = [] };
    }

    void Go(Player player, March march, MarchOrder order, long time, double startRadius = 0)
    {
        var route = tables.Route(march.Way.At(time), order.Place);

        // Line-ups come out, and arrive, half-way between the middle of a place and its rim.
        double atStart = startRadius / 2;
        double atEnd = order.Radius / 2;
        double walked = Math.Max(0, route.Length - (atStart + atEnd));
        int seconds = tables.MarchSeconds(walked, SpeedBonusOf(player, march));

        march.Order = order;
        var way = cities.Around(route).Without(atStart, atEnd);
        march.Way = Way.Along(way, time, time + seconds * 1000L);
        march.Stage = order.Action == MarchActReturn ? MarchStage.Homeward : MarchStage.Going;
        SetDue(player, march, march.Way.End);
        SetState(player, march, march.Stage == MarchStage.Homeward ? LineupStateReturning : LineupStateOutCity);

        player.Raise(new MarchStarted(march));
    }

    /// <summary>How long the player's troops need from one place to another.</summary>
    /// <param name="lineup">Null for any, whoever leads it.</param>
    public int SecondsFor(Player player, Coord from, Coord to, Troop? lineup = null)
    {
        var bonus = lineup == null ? properties.Of(player) : strength.PropertiesOf(player, lineup);
        return tables.MarchSeconds(tables.Route(from, to).Length, TableSet.MarchSpeedBonus(bonus));
    }

    /// <summary>The speed that the march gains: .1 is a tenth.</summary>
    public double SpeedBonusOf(Player player, March march) =>
        TableSet.MarchSpeedBonus(strength.PropertiesOf(player, player.TroopOf(march)));

    void ComeHome(Player player, March march)
    {
        player.Marches.All.Remove(march);
        map.Tell();
        SetState(player, march, LineupStateDefender);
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
}

/// <summary>A player wants to send a line-up to something. The feature that has the target allows it or says why not.</summary>
/// <param name="From">The place of a line-up that is out already.</param>
sealed record Aiming(MarchAct Action, long TargetId, Troop Lineup, Coord? From = null) : PlayerEvent
{
    public ErrCode Refusal { get; set; } = ErrCodeEntityNotFound;
    public Coord? Place { get; private set; }

    /// <summary>The radius of the ground that the target occupies, in units.</summary>
    public double Radius { get; private set; }

    public List<Amount> Cost { get; private set; } = [];

    /// <summary>What the line-up is told to do, once that is allowed.</summary>
    public MarchOrder Order => new(Action, TargetId, Place!) { Radius = Radius, Paid = Cost };

    public void Allow(Coord place, double radius, params IEnumerable<Amount> cost)
    {
        Refusal = ErrCodeSuccess;
        Place = place;
        Radius = radius;
        Cost = [.. cost];
    }
}

/// <summary>A line-up sets out to its target or home.</summary>
sealed record MarchStarted(March March) : PlayerEvent;

/// <summary>A line-up stands at its target. If nobody gives it something to do, it goes home, and what it cost is given back.</summary>
/// <param name="Time">In milliseconds; earlier than now if the server was down.</param>
sealed record MarchArrived(March March, long Time) : PlayerEvent;

/// <summary>
/// The time is over for which a line-up was told to <see cref="MarchFeature.Stay"/>. If nobody has more for it to do, it goes home.
/// </summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchStageOver(March March, long Time) : PlayerEvent;

/// <summary>A line-up gets another order before it has done what it was sent for.</summary>
/// <inheritdoc cref="MarchArrived"/>
sealed record MarchCalledOff(March March, long Time) : PlayerEvent
{
    /// <summary>Whether the line-up was attacked and has to fight. It may go on afterwards.</summary>
    public bool IsAttacked { get; init; }
}

/// <summary>Others have sent home a line-up of the player's that has helped them.</summary>
/// <inheritdoc cref="MarchFeature.Dismiss"/>
sealed record MarchDismissed(LetterArg Host, Coord Place, long Time) : PlayerEvent;

/// <summary>The record of a line-up for the map is being made; features add what they know.</summary>
sealed record DescribingMarch(March March, TroopInfo Info) : PlayerEvent;

sealed record MarchDue(long Id) : PlayerEvent;
