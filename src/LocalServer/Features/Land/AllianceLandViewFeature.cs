/*
 * Turns the saved state of alliance buildings into the messages that clients receive, without
 * changing that state. AllianceLandCourseFeature calls Notify and the two Announce methods as a
 * building changes, while the On methods answer events such as a login or a look at the map.
 * Progress goes only to the members of the owning alliance, whereas gained or lost land goes to
 * everyone online. Nearly all views of a building pass through Record, which fills a FortInfo and
 * converts it for flags.
 */
namespace LocalServer;

/// <summary>How players see the fortresses and flags of alliances: on the map, and in the windows of their own alliance.</summary>
sealed class AllianceLandViewFeature(
    World world, TableSet tables, AllianceBookFeature book, PeopleFeature people, StrongholdFeature strongholds)
{
    LandBook LandBook => world.Alliances.Peek<LandBook>();

    /// <summary>Must be called after each change. Sends the current state of the building to its alliance.</summary>
    public void Notify(LandBuilding building)
    {
        var record = Record(building);
        // Record fills either the flag or the fortress, so without FlagInfo there is a
        // FortressInfo.
        IMessage notice = record.FlagInfo is { } flag
            ? new UnionFlagNtf { flag = flag }
            : new UnionFortNtf { fort = record.FortressInfo! };
        foreach (var member in MembersOf(building)) member.Send(notice);
    }

    /// <summary>Must be called when a building is finished. Notifies everyone online of its land.</summary>
    public void AnnounceLand(LandBuilding built)
    {
        // IsClaimed and Built must be set by now, since the notice contains the time of
        // completion.
        var notice = new UnionLandNtf { land = LandOf(built) };
        foreach (var player in world.OnlinePlayers) player.Send(notice);
        // The reminder takes its texts as strings, with the coordinates divided by 1000: 52000 is
        // shown as 52.
        foreach (var member in MembersOf(built))
            member.Remind(SelfProcessTp.SelfProc_UnionLand, $"{built.Row}", $"{built.Place.X / 1000}", $"{built.Place.Z / 1000}");
    }

    /// <summary>Must be called when a building no longer exists.</summary>
    public void AnnounceRemoval(LandBuilding building)
    {
        // Everything is read from the building passed in, because the course feature has already
        // taken it out of the land book.
        IMessage end = tables.RowOf(building).IsFlag
            ? new UnionFlagNtf { delID = building.Id }
            : new UnionFortNtf { delID = building.Id };
        foreach (var member in MembersOf(building)) member.Send(end);
        // An unfinished building never had land announced, so there is none to withdraw for the
        // other players.
        if (!building.IsClaimed) return;

        var endOfLand = new UnionLandDelNtf { coord = building.Place, unionId = building.AllianceId };
        foreach (var player in world.OnlinePlayers) player.Send(endOfLand);
    }

    public void OnLoggedIn(Player player, LoggedIn _) => SendOwn(player);

    public void OnJoined(Player player, JoinedAlliance _) => SendOwn(player);

    /// <summary>
    /// Buildings still under construction are left out, as they own no land yet.
    /// </summary>
    public void OnListingLand(Player player, ListingLand listing) =>
        listing.Lands.AddRange(LandBook.Buildings.Where(building => building.IsClaimed).Select(LandOf));

    public void OnDescribingMarch(Player player, DescribingMarch describing)
    {
        var march = describing.March;
        // Only troops already stationed in an alliance building get this entry; other marches are
        // left as they are.
        if (march.Stage == MarchStage.Garrisoned && LandBook.Find(march.Order.TargetId) is { } building)
            describing.Info.defend = new() { typ = TypeOf(building), ID = building.Id };
    }

    public void OnLooking(Player player, Looking looking)
    {
        long own = book.AllianceIdOf(player.Id);
        foreach (var building in LandBook.Buildings)
        {
            var side = building.AllianceId == own ? Side.Ally : Side.Stranger;
            // Visibility is tested first, so a full record is built just for the buildings this
            // player gets to see.
            if (looking.CanSee(building.Id, TypeOf(building), side, building.Place))
                looking.Add(Record(building));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (LandBook.Find(search.Id) is { } building) search.Found = Record(building);
    }

    void SendOwn(Player player)
    {
        long own = book.AllianceIdOf(player.Id);
        if (own == 0) return;

        // The array keeps the records from being built twice, as both lists below go through them.
        // Each list drops the nulls of the other kind: one fortress and three flags give lists of
        // 1 and 3.
        var buildings = LandBook.Of(own).Select(Record).ToArray();
        player.Send(new UnionFortsNtf
        {
            forts = [.. buildings.Select(building => building.FortressInfo).OfType<FortInfo>()],
            flags = [.. buildings.Select(building => building.FlagInfo).OfType<FlagInfo>()],
        });
    }

    /// <summary>
    /// Empty if the alliance can't be found, as when its buildings are removed after it has
    /// dissolved. Land messages to everyone online don't depend on this.
    /// </summary>
    IEnumerable<Player> MembersOf(LandBuilding building) => book.Find(building.AllianceId) is { } alliance ? book.PlayersIn(alliance) : [];

    MapUnitType TypeOf(LandBuilding building) => tables.RowOf(building).IsFlag ? MapUnitFlag : MapUnitFort;

    LandInfo LandOf(LandBuilding building) =>
        new() { coord = building.Place, type = tables.RowOf(building).Type, unionId = building.AllianceId, buildAt = building.Built };

    EntityInfo Record(LandBuilding building)
    {
        var fort = FortOf(building);
        bool isFlag = tables.RowOf(building).IsFlag;
        return new()
        {
            ID = building.Id,
            type = TypeOf(building),
            owner = book.CardOf(building.AllianceId)?.ToOwner() ?? new(),
            position = new PositionInfo { position = building.Place },
            property = isFlag ? new PropertyUnion { flag = ToFlag(fort) } : new PropertyUnion { fort = fort },
        };
    }

    /// <summary>
    /// Missing durability and armor are as of Since, not as of now; the client gets speed and time
    /// along with them. With a durability of 1000 and 300 missing, progress is 300 and armor 700. A
    /// new building starts with everything missing, so its armor is 0. The troops inside can be
    /// enemies during an attack.
    /// </summary>
    FortInfo FortOf(LandBuilding building)
    {
        var row = tables.RowOf(building);
        int range = tables.RangeOf(row);
        return new()
        {
            cfgID = row.Id,
            land = new Rectangle { point = building.Place, width = range, height = range },
            id = building.Id,
            coord = building.Place,
            leaderID = building.BuilderId,
            head = people.FindPerson(building.BuilderId)?.Info.head!,
            state = building.State,
            speed = building.State == FortStateRepairing ? -building.Speed : Math.Abs(building.Speed),
            progress = building.Missing,
            endTs = building.Ends,
            lastTs = building.Since,
            buildTs = building.IsClaimed ? building.Built : 0,
            armor = (int)(row.Durability - building.Missing),
            troops = [.. strongholds.Inside(building.Id).Select(troop => troop.TroopId)],
        };
    }

    /// <summary>Flags have the same data as fortresses, but in a separate message type.</summary>
    static FlagInfo ToFlag(FortInfo fort) => new()
    {
        cfgID = fort.cfgID,
        land = fort.land,
        id = fort.id,
        coord = fort.coord,
        leaderID = fort.leaderID,
        head = fort.head,
        state = fort.state,
        speed = fort.speed,
        progress = fort.progress,
        endTs = fort.endTs,
        lastTs = fort.lastTs,
        buildTs = fort.buildTs,
        armor = fort.armor,
        troops = fort.troops,
    };
}
