namespace LocalServer;

/// <summary>A building that alliances fight over. The winners stay in it.</summary>
/// <param name="witness">A player in the rally, or who wants to start it; null if no player is left in it.</param>
sealed class BuildingTarget(RallyBuilding building, Player? witness, World world) : RallyTarget
{
    readonly StrongholdFeature strongholds = world.Features.Get<StrongholdFeature>();
    readonly StrongholdFightFeature fights = world.Features.Get<StrongholdFightFeature>();
    readonly RallyMemberFeature members = world.Features.Get<RallyMemberFeature>();

    public override Coord Place => building.Place;

    public override UnifyPlayerHead Head => new() { name = building.Name };

    public override bool EndsShield => SiteAt(world.NowMilliseconds) is { EndsShield: true };

    public override void SaveTo(Rally rally) => rally.Building = building;

    public override ErrCode Check(Player player)
    {
        var site = SiteAt(world.Moment)!;
        if (strongholds.CheckVisit(player, building.Id, site).Fails(out var err)) return err;

        long own = world.Features.Get<AllianceBookFeature>().AllianceIdOf(player.Id);
        if (site.Guards == null && strongholds.HolderOf(building.Id) == own) return ErrCodeRallyTargetInSameUnion;
        return ErrCodeSuccess;
    }

    public override long StrengthAt(long time) => SiteAt(time)?.Guards?.power ?? strongholds.PowerOf(building.Id, time);

    public override bool IsPresent(Rally rally, long time) =>
        SiteAt(time) is { } site && strongholds.CheckVisit(witness!, building.Id, site) == ErrCodeSuccess;

    /// <summary>Rallies wait until the current fight is over.</summary>
    public override long BusyUntil => strongholds.Peek(building.Id).FightEnds;

    public override bool TryEnter(Rally rally, long time)
    {
        var site = SiteAt(time)!;
        if (!strongholds.IsOpenTo(rally.AllianceId, building.Id, site)) return false;

        strongholds.EnterParty(building.Id, site, PartyOf(rally, loss: 0), time);
        return true;
    }

    public override bool HasMonsters(long time) => SiteAt(time)?.Guards != null;

    public override Fighters Defend(Coord place, long time) =>
        strongholds.DefendersOf(building.Id, SiteAt(time)!, time);

    public override void ApplyLosses(Rally rally, MapBattle battle, long time) => strongholds.Hurt(building.Id, SiteAt(time)!, battle);

    public override List<Amount>[] GrantSpoils(RallyResult result) => result.NoSpoils;

    public override void ReleaseDefenders(RallyResult result, List<Amount> taken)
    {
        if (SiteAt(result.Time) is not { } site) return;

        var party = PartyOf(result.Rally, result.Battle.Outcome.AttackerLoss);
        fights.Finish(building.Id, site, party, result.Battle, result.Time);
    }

    WarParty PartyOf(Rally rally, double loss) =>
        new(rally.AllianceId, [.. members.PlayersIn(rally)], members.LordsIn(rally, loss), witness!);

    /// <summary>Returns the state of the building at the given time; null if it no longer exists, or without a witness.</summary>
    Site? SiteAt(long time) => witness == null ? null : StrongholdFeature.SiteOf(witness, building.Id, time);
}
