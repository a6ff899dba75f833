using Game.Config;

namespace LocalServer;

/// <summary>
/// What happens to the fortresses and flags of alliances. Line-ups inside build them, faster the more there are. Once a building is
/// finished, it claims the land around it for the alliance. Enemies inside wear it down until it is destroyed; if they leave, it repairs
/// itself.
/// </summary>
sealed class AllianceLandCourseFeature(
    World world, TableSet tables, AllianceLandViewFeature views, AllianceBookFeature book, LandFeature land,
    NeighbourLandFeature neighboursLand, StrongholdFeature strongholds, MapViewFeature map)
{
    /// <summary>Durability per second that each line-up builds, and that a building repairs by itself.</summary>
    static readonly double buildSpeed = MetaConfig.Union_territory_base_build_spd;

    /// <summary>Durability per second that each enemy destroys.</summary>
    static readonly double damageSpeed = 2 * buildSpeed;

    /// <summary>For reading only: changes aren't saved.</summary>
    LandBook LandBook => world.Alliances.Peek<LandBook>();

    /// <summary>Returns the saved state of a fortress or flag for changing it; null if there is none with this id.</summary>
    LandBuilding? Open(long id) => LandBook.Find(id) == null ? null : world.Alliances.Get<LandBook>().Find(id);

    /// <summary>Adds a building on which nobody is working yet.</summary>
    public LandBuilding Add(Alliance alliance, CUnionTerritory row, Coord place, long builderId)
    {
        var landBook = world.Alliances.Get<LandBook>();
        var building = new LandBuilding
        {
            Id = MapIds.Land + ++landBook.LastBuilding,
            AllianceId = alliance.Id,
            Row = row.Id,
            Place = place,
            BuilderId = builderId,
            Since = world.NowMilliseconds,
            Missing = row.Durability,
        };
        landBook.Buildings.Add(building);
        views.Notify(building);
        map.SendUpdates();
        return building;
    }

    /// <summary>Finishes a building immediately.</summary>
    /// <param name="time">In milliseconds.</param>
    public void Finish(Player witness, LandBuilding building, long time)
    {
        Claim(witness, building, time);
        UpdateCourse(building, time);
    }

    /// <returns>False if the building no longer exists.</returns>
    public bool Remove(Player witness, long id)
    {
        if (Open(id) is not { } building) return false;

        Remove(witness, building);
        return true;
    }

    public void Remove(Player witness, LandBuilding building)
    {
        if (building.IsClaimed) witness.Raise(new LandLeaving(building.AllianceId, building.Place));
        world.Alliances.Get<LandBook>().Buildings.RemoveAll(other => other.Id == building.Id);
        views.AnnounceRemoval(building);
        if (building.IsClaimed)
        {
            land.Withdraw(building.AllianceId, building.Place);
            witness.Raise(new LandChanged());
        }

        strongholds.SendAllHome(building.Id, world.Moment);
        map.SendUpdates();
    }

    public void OnDue(Player player, LandBuildingDue due)
    {
        if (Open(due.Id) is not { Ends: > 0 } building || building.Ends > player.NowMilliseconds) return;

        long time = building.Ends;
        if (building.State == FortStateBeAttacking)
        {
            long victor = strongholds.HolderOf(building.Id);
            player.Raise(new LandBuildingFallen(building.Row, building.Place, building.AllianceId, victor, time));
            Remove(player, building);
            return;
        }

        if (!building.IsClaimed) Claim(player, building, time);
        UpdateCourse(building, time);
    }

    public void OnSeekingSite(Player player, SeekingSite search)
    {
        if (LandBook.Find(search.Id) is not { } building) return;

        var row = tables.RowOf(building);
        bool isPlanned = !building.IsClaimed && book.AllianceIdOf(player.Id) != building.AllianceId;
        search.Found = new(building.Place, row.Radius, LetterArg.Text(row.Name))
        {
            Room = row.DefenseMember,
            Refusal = isPlanned ? ErrCodeUnionWarNotOpen : ErrCodeSuccess,
        };
    }

    public void OnGarrisonChanged(Player player, GarrisonChanged changed) => UpdateCourse(Open(changed.Id), changed.Time);

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0) return;

        foreach (var building in LandBook.Of(own).Where(building => building.IsClaimed))
        {
            foreach (var bonus in tables.BonusesOf(tables.RowOf(building)))
                sum.Add(bonus.BuffPropertyId, bonus.Value);
        }
    }

    /// <summary>Gives the neighbours' alliances their first buildings.</summary>
    public void OnLoggedIn(Player player, LoggedIn _)
    {
        foreach (var building in neighboursLand.PlaceBuildings())
        {
            world.Alliances.Get<LandBook>().Buildings.Add(building);
            land.Claim(ClaimOf(building));
        }
    }

    /// <summary>Removes the buildings of an alliance that no longer exists.</summary>
    public void OnLeft(Player player, LeftAlliance left)
    {
        if (book.CardOf(left.AllianceId) != null) return;

        foreach (var building in LandBook.Of(left.AllianceId).ToArray()) Remove(player, building);
    }

    /// <summary>Updates what is happening to a building, and when that will end.</summary>
    void UpdateCourse(LandBuilding? building, long time)
    {
        if (building == null) return;

        int durability = tables.RowOf(building).Durability;
        building.Missing = building.MissingAt(time, durability);
        building.Since = time;
        (building.State, building.Speed) = CourseOf(building);
        building.Ends = building.EndFrom(time, durability);
        if (building.Ends > 0)
        {
            foreach (var player in world.Players)
                player.Schedule(new LandBuildingDue(building.Id), building.Ends);
        }

        views.Notify(building);
        map.SendUpdates();
    }

    /// <summary>Returns what is happening to a building, and how much durability it gains per second.</summary>
    (FortState State, double Speed) CourseOf(LandBuilding building)
    {
        int inside = strongholds.Inside(building.Id).Count;
        bool areEnemies = strongholds.Peek(building.Id).AllianceId != building.AllianceId;
        if (inside > 0 && areEnemies) return (FortStateBeAttacking, -damageSpeed * inside);
        if (inside > 0 && !building.IsClaimed) return (FortStateBuilding, buildSpeed * inside);
        if (building.IsClaimed && building.Missing > 0) return (FortStateRepairing, buildSpeed);
        return (FortStateNormal, 0);
    }

    void Claim(Player player, LandBuilding built, long time)
    {
        built.IsClaimed = true;
        built.Built = time;
        built.Missing = 0;
        built.Since = time;
        land.Claim(ClaimOf(built));
        views.AnnounceLand(built);
        player.Raise(new LandBuildingStands(built.Id, time));
        player.Raise(new LandChanged());
    }

    Territory ClaimOf(LandBuilding building)
    {
        var row = tables.RowOf(building);
        var center = LandFeature.CellOf(building.Place);
        int range = tables.RangeOf(row);
        var area = LandArea.Around(center, range, range);
        return new(building.AllianceId, center, area, building.Built, IsSrc: !row.IsFlag, IsTemp: false, row.TerritoryType);
    }
}
