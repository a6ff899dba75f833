using Game.Config;

namespace LocalServer;

/// <summary>Scouts answer at once: who defends a city or stands in the field, and what an attack would bring.</summary>
sealed class ScoutFeature(
    CityFeature cities, PeopleFeature people, DefenceFeature defence, LootFeature loot, ShieldFeature shields,
    CityGarrisonFeature garrisons, AssetFeature assets, MapViewFeature map, MailFeature mail)
{
    const int MostReports = 50;

    /// <summary>The modules of a letter.</summary>
    const int PlayerModule = 17132019, SpoilsModule = 17132021, LineupModule = 17132022, CityModule = 17132024;

    public ScoutListAck List(Player player, ScoutListReq request) => new() { infos = [.. player.ScoutReports.Latest.Values] };

    /// <summary>A player who doesn't insist on a new look sees a fresh report again, for free.</summary>
    [OpensWith("UnlockWorldBtn")]
    public NewScoutAck Scout(Player player, NewScoutReq request)
    {
        if (!request.force && FreshReport(player, request.targetID) is { } known) return new() { info = known };

        var target = new Scouting(request.targetID);
        player.Raise(target);
        if (player.City.Place == null) return ErrCodeScoutTargetIDErr;
        if (Check(player, target).Fails(out var err)) return err;
        if (assets.TryPay(player, [.. MetaConfig.SpyCostEnergy]).Fails(out err)) return err;

        shields.Break(player);
        map.Tell();

        var owner = people.FindPerson(target.OwnerId)!;
        var report = Report(player, target, owner);
        player.ScoutReports.Add(report, [.. target.Defenders.Select(SoldiersOf)], MostReports);
        player.Battles.Scouted++;
        if (owner.Player is { } scouted)
            mail.Send(scouted, ReportTemplate.WasScouted, [player.Head.name, target.Place!]);

        // Until then the client shows it again for free. Another look at the same target puts the letter off.
        player.Schedule(new ScoutReportFiled(report.targetId), player.Now.AddSeconds(MetaConfig.SpyInfomationSaveTime));
        return new() { info = report };
    }

    static ScoutInfo? FreshReport(Player player, long targetId)
    {
        if (!player.ScoutReports.Latest.TryGetValue(targetId, out var known)) return null;

        bool isFresh = player.NowMilliseconds - known.timestamp <= MetaConfig.SpyInfomationSaveTime * 1000;
        return isFresh ? known : null;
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

        // The city may have been beaten since the scout was there.
        player.World.At(
            report.timestamp, () => mail.Send(player, ReportTemplate.Scouted, [report.name, PlaceOf(report)], report: seen));
    }

    static Coord PlaceOf(ScoutInfo report) => new() { X = report.x, Z = report.y };

    static MailContentScoutPlayer DescribeOwner(ScoutInfo report, Person owner) => new()
    {
        playerID = owner.Id,
        playerName = report.name,
        avatarCfgID = owner.Info.head.avatarCfgID,
        pos = PlaceOf(report),
        power = report.power,
        intllLvl = owner.Info.cityLevel,
        head = owner.Info.head.Copy(),
        unionNickName = report.unionNickname,
    };

    /// <param name="soldiers">How many each line-up has.</param>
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
        if (ownerId == 0 || cities.PlaceOf(ownerId) is not { } place) return;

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

/// <summary>A look at that report would cost again from now on, so it lies among the letters.</summary>
/// <param name="Soldiers">Stands in earlier games, which kept them here.</param>
sealed record ScoutReportFiled(long TargetId, long Soldiers = 0) : PlayerEvent;

/// <summary>A player sends a scout. The feature that has the target tells what there is to see.</summary>
sealed record Scouting(long TargetId) : PlayerEvent
{
    public long OwnerId { get; private set; }

    /// <summary>Null while nobody has found the target.</summary>
    public Coord? Place { get; private set; }

    /// <summary>Who would fight, each with heroes. The owner comes first.</summary>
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
    /// <summary>The latest report on each target, by its id on the map and in the order of their times.</summary>
    public OrderedDictionary<long, ScoutInfo> Latest { get; } = [];

    /// <summary>The soldiers of each line-up in a report, which doesn't tell them.</summary>
    public Dictionary<long, List<long>> Soldiers { get; } = [];

    public void Add(ScoutInfo report, List<long> soldiers, int most)
    {
        Latest.Remove(report.targetId);
        Latest.Add(report.targetId, report);
        Soldiers[report.targetId] = soldiers;
        if (Latest.Count <= most) return;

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
