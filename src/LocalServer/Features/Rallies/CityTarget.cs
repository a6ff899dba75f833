using Game.Config;

namespace LocalServer;

/// <summary>The city of a player or a neighbour. It may move, or get a shield.</summary>
sealed class CityTarget(long ownerId, World world) : RallyTarget
{
    readonly CityFeature cities = world.Features.Get<CityFeature>();
    readonly PeopleFeature people = world.Features.Get<PeopleFeature>();
    readonly CityGarrisonFeature garrisons = world.Features.Get<CityGarrisonFeature>();
    readonly RaidFeature raids = world.Features.Get<RaidFeature>();
    readonly LineupStrengthFeature lineups = world.Features.Get<LineupStrengthFeature>();
    readonly ReportFeature reports = world.Features.Get<ReportFeature>();
    readonly RallyViewFeature views = world.Features.Get<RallyViewFeature>();
    readonly AllianceBookFeature book = world.Features.Get<AllianceBookFeature>();
    readonly WatchTowerFeature watch = world.Features.Get<WatchTowerFeature>();

    public override Coord Place => cities.PositionOf(ownerId)!;

    public override long OwnerId => ownerId;

    public override UnifyPlayerHead Head => views.HeadOf(ownerId);

    public override List<Amount> Cost => [.. MetaConfig.RallyInitiateAPExtra];

    public override void SaveTo(Rally rally) => rally.Victim = ownerId;

    public override ErrCode Check(Player player)
    {
        if (cities.PositionOf(ownerId) == null) return ErrCodeCityNotFound;
        if (ownerId == player.Id || cities.AreAllied(player, ownerId)) return ErrCodeRallyTargetInSameUnion;
        if (cities.StateOf(ownerId).HasShield(world.Moment)) return ErrCodeCityInShieldCanNotRally;
        return ErrCodeSuccess;
    }

    public override long StrengthAt(long time) => garrisons.StrengthOf(ownerId, time);

    /// <summary>Until the rally sets out, the city may still move.</summary>
    public override bool IsPresent(Rally rally, long time)
    {
        if (cities.PositionOf(ownerId) is not { } place || cities.StateOf(ownerId).HasShield(time)) return false;

        bool isFound = rally.IsGathering || place.DistanceTo(rally.Way.To) == 0;
        return isFound && book.AllianceIdOf(ownerId) != rally.AllianceId;
    }

    public override void Warn(string leaderName) => watch.Warn(ownerId, leaderName);

    public override Fighters Defend(Coord place, long time) =>
        garrisons.Defend(ownerId, place, time);

    public override void ApplyLosses(Rally rally, MapBattle battle, long time) => garrisons.ApplyLosses(ownerId, battle.Outcome, time);

    /// <summary>The city is only beaten once, however many take part. Each player's line-up carries home its share of the loot.</summary>
    public override List<Amount>[] GrantSpoils(RallyResult result)
    {
        if (!result.IsWon) return result.NoSpoils;

        long[] rooms = [.. result.Players.Select(member => lineups.RemainingLoadOf(member.Player, member.March))];
        var loot = raids.ApplyDefeat(result.Players[0].Player, ownerId, rooms.Sum(), result.Time);
        double all = Math.Max(1, rooms.Sum());
        List<Amount>[] shares = [.. rooms.Select(room => loot.ConvertAll(good => good.Part(room / all)))];

        foreach (var (member, share) in result.Players.Zip(shares)) member.March.AddLoad(share);
        return shares;
    }

    public override void ReleaseDefenders(RallyResult result, List<Amount> taken)
    {
        reports.SendHelperReports(result.Battle.Record, result.Leader);
        world.FindPlayer(result.Rally.Members[0].PersonId)?.Raise(new CityStormed(ownerId));
        if (world.FindPlayer(ownerId) is not { } owner) return;

        reports.SendReport(owner, ReportTemplate.OfDefence(isLost: result.IsWon), result.Leader, result.Battle.Record, taken);
        owner.Raise(new CityAttacked(result.IsWon));
    }

    public override void Release(Rally rally, long time) => watch.SendAttacks(ownerId);

    public override RallyPlayerCityTarget? CityRecord(Rally rally)
    {
        if (people.FindPerson(ownerId)?.Info is not { } owner) return null;

        return new()
        {
            coord = cities.PositionOf(ownerId) ?? rally.Way.To,
            unionNickName = owner.unionNickName,
            name = owner.head.name,
            avatarCfgID = owner.head.avatarCfgID,
            cityLevel = owner.cityLevel,
            playerId = ownerId,
        };
    }
}

/// <summary>A rally that the player has started has fought for a city.</summary>
sealed record CityStormed(long OwnerId) : PlayerEvent;
