using Game.Config;

namespace LocalServer;

/// <summary>Scouts report immediately who defends a city or a line-up in the field, and the loot that an attack would yield.</summary>
sealed class ScoutFeature(
    CityFeature cities, PeopleFeature people, DefenceFeature defence, LootFeature loot, ShieldFeature shields,
    CityGarrisonFeature garrisons, AssetFeature assets, MapViewFeature map, MailFeature mail)
{
    const int MaxReports = 50;

    /// <summary>Modules of the letter with a report.</summary>
    const int PlayerModule = 17132019, SpoilsModule = 17132021, LineupModule = 17132022, CityModule = 17132024;

    public ScoutListAck List(Player player, ScoutListReq request) => new() { infos = [.. player.ScoutReports.Latest.Values] };

    /// <summary>A recent report is shown again for free, unless the player insists on a new one.</summary>
    [OpensWith("UnlockWorldBtn")]
    public NewScoutAck Scout(Player player, NewScoutReq request)
    {
        if (!request.force && FreshReport(player, request.targetID) is { } existing) return new() { info = existing };

        var target = new Scouting(request.targetID);
        player.Raise(target);
        if (player.City.Place == null) return ErrCodeScoutTargetIDErr;
        if (Check(player, target).Fails(out var err)) return err;
        if (assets.TryPay(player, [.. MetaConfig.SpyCostEnergy]).Fails(out err)) return err;

        shields.Break(player);
        map.SendUpdates();

        var owner = people.FindPerson(target.OwnerId)!;
        var report = Report(player, target, owner);
        player.ScoutReports.Add(report, [.. target.Defenders.Select(SoldiersOf)], MaxReports);
        player.Battles.Scouted++;
        if (owner.Player is { } scouted)
            mail.Send(scouted, ReportTemplate.WasScouted, [player.Head.name, target.Place!]);

        // Until then, the report is shown again for free. A new report on the same target postpones the letter.
        player.Schedule(new ScoutReportFiled(report.targetId), player.Now.AddSeconds(MetaConfig.SpyInfomationSaveTime));
        return new() { info = report };
    }

    static ScoutInfo? FreshReport(Player player, long targetId)
    {
        if (!player.ScoutReports.Latest.TryGetValue(targetId, out var report)) return null;

        bool isFresh = player.NowMilliseconds - report.timestamp <= MetaConfig.SpyInfomationSaveTime * 1000;
        return isFresh ? report : null;
    }

    public void OnFiled(Player player, ScoutReportFiled filed)
    {
        if (!player.ScoutReports.Latest.TryGetValue(filed.TargetId, out var report) || people.FindPerson(report.playerId) is not { } owner)
            return;

        var soldiers = player.ScoutReports.Soldiers.GetValueOrDefault(filed.TargetId) ?? [filed.Soldiers];
        int module = MapIds.IsIn(MapIds.Cities, filed.TargetId) ? CityModule : LineupModule;
        List<MailModule> seen =
        [
            new() { mailModuleCfgID = PlayerModule, scoutPlayer = DescribeOwner(report, owner) },
            new() { mailModuleCfgID = module, Lineup = new() { troops = DefendersIn(report, soldiers) } },
            new() { mailModuleCfgID = SpoilsModule, plunder = new() { DefenderRss = [.. report.assets] } },
        ];

        // The letter gets the date of the report, because the target may have changed since.
        player.World.RunAt(
            report.timestamp, () => mail.Send(player, ReportTemplate.Scouted, [report.name, PositionOf(report)], report: seen));
    }

    static Coord PositionOf(ScoutInfo report) => new() { X = report.x, Z = report.y };

    static MailContentScoutPlayer DescribeOwner(ScoutInfo report, Person owner) => new()
    {
        playerID = owner.Id,
        playerName = report.name,
        avatarCfgID = owner.Info.head.avatarCfgID,
        pos = PositionOf(report),
        power = report.power,
        intllLvl = owner.Info.cityLevel,
        head = owner.Info.head.Copy(),
        unionNickName = report.unionNickname,
    };

    /// <param name="soldiers">Number of soldiers in each line-up.</param>
    static List<Lineup> DefendersIn(ScoutInfo report, List<long> soldiers)
    {
        var defenders = report.heroList.Zip(soldiers, (group, count) => new Lineup
        {
            heroes = group.heroes.ConvertAll(hero => new LineupHero { cfgID = hero.cfgId, star = hero.star, level = hero.level }),
            power = group.combatPower,
            soldiers = new() { [0] = count },
        });
        return [.. defenders];
    }

    public void OnScouting(Player player, Scouting target)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, target.TargetId);
        if (ownerId == 0 || cities.PositionOf(ownerId) is not { } place) return;

        long now = player.NowMilliseconds;
        target.Found(ownerId, place, defence.Of(ownerId, now), loot.Of(player, ownerId));
        target.Defenders.AddRange(garrisons.HelpersOf(ownerId, now));
        target.HasShield = cities.StateOf(ownerId).HasShield(now);
    }

    static long SoldiersOf(Defender defender) =>
        defender.Troop?.SoldierCount ?? NeighbourMarchFeature.SoldiersAt(defender.Heroes.Select(hero => hero.level).Max());

    ErrCode Check(Player player, Scouting target)
    {
        if (target.Place == null) return ErrCodeScoutTargetDead;
        if (target.OwnerId == player.Id) return ErrCodeCannotScoutSelf;
        if (cities.AreAllied(player, target.OwnerId)) return ErrCodeCannotScoutUnion;
        if (target.HasShield) return ErrCodeCityInShieldCanNotScout;
        return ErrCodeSuccess;
    }

    ScoutInfo Report(Player player, Scouting target, Person owner)
    {
        long strength = target.Defenders.Sum(defender => defender.Strength);
        return new()
        {
            targetId = target.TargetId,
            playerId = owner.Id,
            name = owner.Name,
            unionNickname = owner.Info.unionNickName,
            x = target.Place!.X,
            y = target.Place.Z,
            power = int.CreateSaturating(strength),
            assets = [.. target.Loot],
            heroes = [.. target.Defenders.SelectMany(defender => defender.Heroes)],
            heroList = target.Defenders.ConvertAll(defender => new ScoutHeroList
            {
                heroes = defender.Heroes,
                combatPower = defender.Strength,
                power = int.CreateSaturating(defender.Strength),
            }),
            timestamp = player.NowMilliseconds,
            icon = cities.OwnerOf(owner).icon,
        };
    }
}

/// <summary>A report is no longer recent, and is sent to the player as a letter.</summary>
/// <param name="Soldiers">Only used in saves of earlier versions, which stored them here.</param>
sealed record ScoutReportFiled(long TargetId, long Soldiers = 0) : PlayerEvent;

/// <summary>A player sends a scout. The feature to which the target belongs fills in what there is to see.</summary>
sealed record Scouting(long TargetId) : PlayerEvent
{
    public long OwnerId { get; private set; }

    /// <summary>Null if no feature has found the target.</summary>
    public Coord? Place { get; private set; }

    /// <summary>Everyone who would fight, with their heroes.</summary>
    public List<Defender> Defenders { get; } = [];

    public List<Amount> Loot { get; private set; } = [];
    public bool HasShield { get; set; }

    public void Found(long ownerId, Coord place, Defender defender, List<Amount> loot)
    {
        OwnerId = ownerId;
        Place = place;
        if (defender.Heroes is not []) Defenders.Add(defender);
        Loot = loot;
    }
}

sealed class ScoutReports
{
    /// <summary>The latest report on each target, by its id on the map, in chronological order.</summary>
    public OrderedDictionary<long, ScoutInfo> Latest { get; } = [];

    /// <summary>Number of soldiers in each line-up of a report, which the report itself doesn't contain.</summary>
    public Dictionary<long, List<long>> Soldiers { get; } = [];

    public void Add(ScoutInfo report, List<long> soldiers, int maxReports)
    {
        Latest.Remove(report.targetId);
        Latest.Add(report.targetId, report);
        Soldiers[report.targetId] = soldiers;
        if (Latest.Count <= maxReports) return;

        Soldiers.Remove(Latest.GetAt(0).Key);
        Latest.RemoveAt(0);
    }
}

static class ScoutSection
{
    extension(Player player)
    {
        public ScoutReports ScoutReports => player.Section<ScoutReports>();
    }
}
