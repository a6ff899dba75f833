namespace LocalServer;

/// <summary>The state of the throne, for the map, for the activity centre, and for players who want to march there.</summary>
sealed class ThroneFeature(
    World world, TableSet tables, ThroneClockFeature clock, EventCalendarFeature calendar, StrongholdFeature strongholds,
    AllianceBookFeature alliances, PeopleFeature people, PowerFeature powers, MapViewFeature map, ThroneLandFeature land)
{
    /// <summary>Row of the throne itself. The others are its towers.</summary>
    const int ThroneRow = 1;

    /// <summary>The throne's id on the map.</summary>
    public const long Id = MapIds.Throne + 1;

    /// <summary>Whether players still have to be notified of the last change.</summary>
    bool hasUnsentChange;

    ThroneBook Book => world.Alliances.Peek<ThroneBook>();

    /// <summary>Whether the tables have a row for the throne. There is no throne without one.</summary>
    public bool Exists => tables.Find<CKingWarBuilding>(ThroneRow) != null;

    /// <summary>Whether the level of the player's castle is high enough to fight for the throne.</summary>
    public bool IsOpenTo(Player player) => Exists && player.Techs.CastleLevel >= Row.LevelRequest;

    CKingWarBuilding Row => tables.Get<CKingWarBuilding>(ThroneRow);

    Coord Place => ThroneLandFeature.PositionOf(Row);

    /// <summary>In milliseconds: how long an alliance has to hold the throne to own it.</summary>
    public long CaptureDuration => Row.OccupyTime * 1000L;

    /// <summary>Must be called after each change to the throne. Notifies everyone who is online.</summary>
    public void NotifyChange()
    {
        var throne = world.Alliances.Get<ThroneBook>();
        throne.Revision = Math.Max(throne.Revision + 1, world.NowMilliseconds);
        land.UpdateOwner();
        hasUnsentChange = true;
        if (!world.IsCatchingUp) SendChange();
    }

    public void OnSecond(Player player, SecondPassed _)
    {
        if (hasUnsentChange) SendChange();
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (Exists) player.Send(Describe(player));
    }

    /// <summary>The throne shows the king's portrait and name.</summary>
    public void OnLooksChanged(Player player, LooksChanged _)
    {
        if (Book.KingId == player.Id) NotifyChange();
    }

    /// <summary>The throne shows its owner's name, tag and flag.</summary>
    public void OnAllianceChanged(Player player, AllianceChanged changed)
    {
        if (Book.Owner == changed.AllianceId) NotifyChange();
    }

    /// <summary>Takes the throne from an alliance that no longer exists.</summary>
    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        if (Book.Owner != left.AllianceId || alliances.CardOf(left.AllianceId) != null) return;

        player.Raise(new ThroneForsaken());
        world.Alliances.Get<ThroneBook>().Owner = 0;
        NotifyChange();
    }

    /// <summary>
    /// Returns the notice about the throne's event, with the state of the throne. If the player doesn't have the event today, its id is 0.
    /// </summary>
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

    /// <summary>Clients hide line-ups that are inside the throne.</summary>
    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        if (describing.March is { Stage: MarchStage.Garrisoned, Order.TargetId: Id })
            describing.Info.defend = new() { typ = MapUnitThroneCity, ID = Id };
    }

    public void OnLooking(Player player, Looking looking)
    {
        if (!Exists) return;

        // Alliances that own or hold the throne can see it wherever they are looking.
        long own = alliances.AllianceIdOf(player.Id);
        var side = own != 0 && (Book.Owner == own || strongholds.HolderOf(Id) == own) ? Side.Own : Side.Stranger;
        if (looking.CanSee(Id, MapUnitThroneCity, side, Place)) looking.Add(Record());
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (search.Id == Id) search.Found = Record();
    }

    void SendChange()
    {
        hasUnsentChange = false;
        foreach (var player in world.OnlinePlayers) player.Send(Describe(player));
        map.SendUpdates();
    }

    ErrCode CheckMarch(Player player, long time)
    {
        if (clock.StageAt(time).Status != ThroneActStatusBattle) return ErrCodeKingWarStatusErr;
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
        var stage = clock.StageAt(world.NowMilliseconds);
        long holder = strongholds.HolderOf(Id);
        bool isContested = holder != 0 && holder != throne.Owner;

        // If the throne has changed hands, the old king reigns until the end of the battle, but isn't shown any more.
        bool isLost = stage.Status == ThroneActStatusBattle && throne.Owner != throne.Defender;
        return new()
        {
            cfgID = ThroneRow,
            entityID = Id,
            owner = OwnerOf(throne.Owner),
            status = isContested ? ThroneStatusContesting
                : throne.Owner != 0 ? ThroneStatusOccupied
                : ThroneStatusNone,
            currOccupy = SummaryOf(isContested ? holder : throne.Owner),
            king = DescribeKing(isLost ? 0 : throne.KingId),
            power = strongholds.PowerOf(Id, LineupHealthFeature.LastNoticeTime(world.NowMilliseconds, change: throne.Revision)),
            occupyTime = CaptureDuration,
            occupyEndTs = isContested ? throne.HeldSince + CaptureDuration : 0,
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

/// <summary>The alliance that owned the throne no longer exists.</summary>
sealed record ThroneForsaken : PlayerEvent;
