namespace LocalServer;

/// <summary>How the throne stands: on the map, in the activity centre, and for whoever wants to march there.</summary>
sealed class ThroneFeature(
    World world, TableSet tables, ThroneClockFeature clock, EventCalendarFeature calendar, StrongholdFeature strongholds,
    AllianceBookFeature alliances, PeopleFeature people, PowerFeature powers, MapViewFeature map, ThroneLandFeature land)
{
    /// <summary>The throne's own row. The others are its towers.</summary>
    const int TheRow = 1;

    /// <summary>On the map.</summary>
    public const long Id = MapIds.Throne + 1;

    /// <summary>Whether the last change is still to be told.</summary>
    bool isUntold;

    ThroneBook Book => world.Alliances.Peek<ThroneBook>();

    /// <summary>A world without its row has no throne.</summary>
    public bool IsThere => tables.Find<CKingWarBuilding>(TheRow) != null;

    /// <summary>Whether his castle is large enough to fight for it.</summary>
    public bool IsOpenTo(Player player) => IsThere && player.Techs.CastleLevel >= Row.LevelRequest;

    CKingWarBuilding Row => tables.Get<CKingWarBuilding>(TheRow);

    Coord Place => ThroneLandFeature.PlaceOf(Row);

    /// <summary>How long an alliance must hold it to own it, in milliseconds.</summary>
    public long TimeToOwn => Row.OccupyTime * 1000L;

    /// <summary>Call it after each change of the throne: everybody in the game is told.</summary>
    public void TellOfChange()
    {
        var throne = world.Alliances.Get<ThroneBook>();
        throne.Revision = Math.Max(throne.Revision + 1, world.NowMilliseconds);
        land.Settle();
        isUntold = true;
        if (!world.IsCatchingUp) Tell();
    }

    public void OnSecond(Player player, SecondPassed _)
    {
        if (isUntold) Tell();
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (IsThere) player.Send(Describe(player));
    }

    /// <summary>All see the king's head and name over the throne.</summary>
    public void OnLooksChanged(Player player, LooksChanged _)
    {
        if (Book.KingId == player.Id) TellOfChange();
    }

    /// <summary>The king's name stands there with the tag of his alliance.</summary>
    public void OnAllianceChanged(Player player, AllianceChanged changed)
    {
        if (Book.Owner == changed.AllianceId) TellOfChange();
    }

    /// <summary>Takes the throne from an alliance that has come to an end.</summary>
    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        if (Book.Owner != left.AllianceId || alliances.CardOf(left.AllianceId) != null) return;

        player.Raise(new ThroneForsaken());
        world.Alliances.Get<ThroneBook>().Owner = 0;
        TellOfChange();
    }

    /// <summary>The event of the throne. Before the player has one, it tells only the state of the throne.</summary>
    public ActvTmplKingWarNtf Describe(Player player) => new()
    {
        actvID = calendar.Today(player).FirstOrDefault(run => run.Kind == EventKind.ThroneWar)?.Id ?? 0,
        throneInfo = Describe(),
        offset = clock.HoursAt(player.NowMilliseconds),
    };

    public void OnSeekingSite(Player player, SeekingSite search)
    {
        if (search.Id != Id) return;

        search.Found = new(Place, Row.RadiusOccupy / 1000.0, LetterArg.Text(Row.Name))
        {
            Refusal = CheckMarch(player, search.Time),
            Room = Row.NumberLimit,
            LeavesShields = true,
            CountsDefenders = true,
            IsOftenHeld = true,
        };
    }

    /// <summary>Inside it a line-up has no plate of its own.</summary>
    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        if (describing.March is { Stage: MarchStage.Garrisoned, Order.TargetId: Id })
            describing.Info.defend = new() { typ = MapUnitThroneCity, ID = Id };
    }

    public void OnLooking(Player player, Looking looking)
    {
        if (!IsThere) return;

        // As with areas, line-ups inside tell how long they still take it, wherever the player looks.
        long own = alliances.IdOf(player.Id);
        var side = own != 0 && (Book.Owner == own || strongholds.HolderOf(Id) == own) ? Side.Own : Side.Stranger;
        if (looking.Sees(Id, MapUnitThroneCity, side, Place)) looking.Add(Record());
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (search.Id == Id) search.Found = Record();
    }

    void Tell()
    {
        isUntold = false;
        foreach (var player in world.Present) player.Send(Describe(player));
        map.Tell();
    }

    ErrCode CheckMarch(Player player, long time)
    {
        if (clock.At(time).Status != ThroneActStatusBattle) return ErrCodeKingWarStatusErr;
        if (!IsOpenTo(player)) return ErrCodeKingWarOccupyLimitLevel;
        if (powers.Total(player) < Row.PowerRequest) return ErrCodeKingWarOccupyLimitPower;
        return ErrCodeSuccess;
    }

    EntityInfo Record() => new()
    {
        ID = Id,
        type = MapUnitThroneCity,
        owner = OwnerOf(Book.Owner),
        position = new PositionInfo { position = Place },
        property = new PropertyUnion { throneCity = Describe() },
    };

    ThroneCityInfo Describe()
    {
        var throne = Book;
        var stage = clock.At(world.NowMilliseconds);
        long holder = strongholds.HolderOf(Id);
        bool isContested = holder != 0 && holder != throne.Owner;

        // Until the battle is over the king of those who have lost it reigns, but he is no sign of who has it now.
        bool isLost = stage.Status == ThroneActStatusBattle && throne.Owner != throne.Defender;
        return new()
        {
            cfgID = TheRow,
            entityID = Id,
            owner = OwnerOf(throne.Owner),
            status = isContested ? ThroneStatusContesting
                : throne.Owner != 0 ? ThroneStatusOccupied
                : ThroneStatusNone,
            currOccupy = SummaryOf(isContested ? holder : throne.Owner),
            king = DescribeKing(isLost ? 0 : throne.KingId),
            power = strongholds.PowerOf(Id, LineupHealthFeature.LastToldAt(world.NowMilliseconds, change: throne.Revision)),
            occupyTime = TimeToOwn,
            occupyEndTs = isContested ? throne.HeldSince + TimeToOwn : 0,
            troops = [.. strongholds.Inside(Id).Select(troop => troop.TroopId)],
            actStatus = stage.Status,
            actEndTs = stage.End,
            nextTs = stage.NextBattle,
            dataTs = throne.Revision,
        };
    }

    ThroneKingInfo DescribeKing(long kingId) => people.FindPerson(kingId) is { } king
        ? new()
        {
            ID = king.Id,
            power = king.Power,
            head = king.Info.head,
            nationalFlag = king.Info.nationalFlag,
            unionNickname = king.Info.unionNickName,
        }
        : new();

    OwnerInfo OwnerOf(long allianceId) => alliances.CardOf(allianceId)?.ToOwner() ?? new();

    UnionSimpleInfo SummaryOf(long allianceId) => alliances.CardOf(allianceId)?.ToBrief() ?? new();
}

/// <summary>The alliance that owns the throne has come to an end.</summary>
sealed record ThroneForsaken : PlayerEvent;
