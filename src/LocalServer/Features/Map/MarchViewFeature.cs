namespace LocalServer;

/// <summary>How players see the line-ups of players on the map.</summary>
sealed class MarchViewFeature(World world, TableSet tables, MarchFeature marches, LineupStrengthFeature strength, CityFeature cities)
{
    /// <summary>Rows of <see cref="CMarchType"/>.</summary>
    const int Attacking = 13211001, ComingHome = 13211002, GoingToGather = 13211003, Moving = 13211004;

    public PlayerTroopsAck List(Player player, PlayerTroopsReq request) =>
        new() { entities = [.. player.Marches.All.Select(march => Record(player, march))] };

    /// <summary>Returns the line-up as everyone sees it on the map.</summary>
    public EntityInfo Record(Player player, March march)
    {
        var info = DescribeTroop(player, march);
        player.Raise(new DescribingMarch(march, info));

        bool isMoving = march.Stage is MarchStage.Going or MarchStage.Homeward;
        return new()
        {
            ID = march.Id,
            type = MapUnitPlayerTroop,
            owner = cities.OwnerOf(player),
            position = new PositionInfo { position = march.Way.To, move = isMoving ? MoveOf(march.Way, march.Order) : null! },
            property = new PropertyUnion { troop = info },
        };
    }

    TroopInfo DescribeTroop(Player player, March march)
    {
        var troop = player.TroopOf(march);

        // Only show how wounds heal while the line-up camps or holds a building.
        long start = march.Way.Start;
        bool stays = march.Stage is MarchStage.Standing or MarchStage.Garrisoned;
        long moment = stays ? LineupHealthFeature.LastNoticeTime(player.NowMilliseconds, change: start) : start;
        long power = strength.PowerOf(player, troop, moment);
        var heroes = strength.HeroesOf(player, troop);
        return new()
        {
            lineupID = march.Lineup + 1,
            power = int.CreateSaturating(power),
            combatPower = power,
            loads = [.. march.Load],
            SoldiersCount = new(troop.Soldiers),
            soldiers = [.. troop.Soldiers.Where(kind => kind.Value > 0).Select(kind => Group(kind.Key, kind.Value))],
            heros = [.. heroes.Select(hero => new TroopHero { cfgID = hero.cfgId, star = tables.StarsOf(hero), level = hero.level })],
            battleInfo = new BattleInfo { inBattle = march.Battle != null, target = march.Battle?.OpponentId ?? 0 },
            defend = march.Stage == MarchStage.Standing ? new DefendInfo() : null!,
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
            if (owner.Marches.All is not [_, ..] all) continue;

            var side = cities.SideOf(player, owner);
            foreach (var march in all)
            {
                if (march.IsInRally) continue;

                // The alliance's windows show the strength of the defenders of its own places, wherever the player is looking on the map.
                var seenAs = side == Side.Ally && march.Stage == MarchStage.Garrisoned ? Side.Own : side;
                if (looking.CanSee(march.Id, MapUnitPlayerTroop, seenAs, march.Way))
                    looking.Add(Record(owner, march));
            }
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (marches.OwnerOf(search.Id) is not { } owner) return;
        if (owner.Marches.Find(search.Id) is { } march) search.Found = Record(owner, march);
    }

    public static MoveInfo MoveOf(Way way, MarchOrder order) => new()
    {
        startCoord = way.From,
        startTime = way.Start,
        endTime = way.End,
        duration = (int)(way.End - way.Start),
        path = [.. way.Waypoints.Select(turn => new cspb.Path { endCoord = turn, speed = way.Speed })],
        action = order.Action,
        marchTypeId = order.Action switch
        {
            MarchActReturn => ComingHome,
            MarchActGather => GoingToGather,
            MarchActMove => Moving,
            _ => Attacking,
        },
    };
}
