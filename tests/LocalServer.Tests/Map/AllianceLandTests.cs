namespace LocalServer.Tests;

public class AllianceLandTests
{
    const int OakFort = 1001, Flag = 2001, Coins = Cfg.CfgConst.AllianceCoinId;

    /// <summary>Returns the leader of an alliance of neighbours, with plenty of alliance coins.</summary>
    static TestPlayer Leader()
    {
        var player = TestPlayer.InAlliance().Settle(50, also: Amount.Hero(1005002));
        var book = player.Feature<AllianceBookFeature>();
        var alliance = book.OpenAllianceOf(player.Id)!;
        alliance.Leader.Rank = 1;
        alliance.Find(player.Id)!.Rank = Member.LeaderRank;
        player.Grant(new Amount(Cfg.AssetType.Vm, Coins, 10_000));
        return player;
    }

    static LandBuilding FortOf(TestPlayer player) =>
        player.World.Alliances.Peek<LandBook>().Buildings.First(building =>
            building.Row == OakFort && building.AllianceId == AllianceOf(player));

    static long AllianceOf(TestPlayer player) => player.Feature<AllianceBookFeature>().AllianceIdOf(player.Id);

    /// <summary>Returns a free spot on the land of the player's fortress.</summary>
    static Coord BesideFort(TestPlayer player) => player.Feature<GroundFeature>().FindFreeNear(FortOf(player).Place.Moved(0, 40), 3,
        place => player.Feature<LandFeature>().OwnerOf(place) == AllianceOf(player)
            && player.Feature<MapViewFeature>().HasRoom(player.Player, place, 3))!;

    [Fact]
    public void Each_alliance_of_neighbours_has_land_that_all_players_are_told_of()
    {
        var player = TestPlayer.InAlliance();
        var buildings = player.World.Alliances.Peek<LandBook>().Buildings;
        Assert.Equal(
            player.Feature<NeighbourFeature>().Alliances.Count(), buildings.Select(building => building.AllianceId).Distinct().Count());

        player.Restart();
        Assert.Equal(buildings.Count,
            player.Received.OfType<UnionLandsNtf>().SelectMany(notice => notice.lands)
                .Count(land => land.type <= (int)UnionTerritoryType.Flag));
        Assert.Single(player.Got<UnionFortsNtf>().forts);
        Assert.All(buildings, building => Assert.NotEqual(0, player.Feature<LandFeature>().OwnerOf(building.Place)));
    }

    [Fact]
    public void Neighbours_help_to_build_a_flag_which_then_claims_the_land_around_it()
    {
        var player = Leader();
        var place = BesideFort(player);
        var answer = player.Ask(new UnionFortBuildReq { cfgID = Flag, pos = place });
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        Assert.Equal(10_000 - 150, player.Player.Assets[Cfg.AssetType.Vm, Coins]);
        Assert.Equal((FortStateNormal, 0), (player.Got<UnionFlagNtf>().flag.state, player.Got<UnionFlagNtf>().flag.buildTs));

        player.Pass(30);
        var growing = player.Received.OfType<UnionFlagNtf>().Last().flag;
        Assert.Equal((FortStateBuilding, 2), (growing.state, growing.troops.Count));
        Assert.InRange(growing.endTs - player.Player.NowMilliseconds, 440_000, 450_000);

        player.Pass(451);
        var notice = player.Received.OfType<UnionFlagNtf>().Last().flag;
        Assert.Equal((FortStateNormal, 90), (notice.state, notice.armor));
        Assert.Equal(place.WorldPosition, player.Got<UnionLandNtf>().land.coord.WorldPosition);
        Assert.Equal([$"{Flag}", $"{place.X / 1000}", $"{place.Z / 1000}"], player.Got<SelfProcessNtf>().args);
        Assert.Equal(AllianceOf(player), player.Feature<LandFeature>().OwnerOf(place));

        Assert.Equal(ErrCodeSuccess, player.Ask(new UnionFortUnbuildReq { id = answer.id }).errCode);
        Assert.Equal(answer.id, player.Got<UnionFlagNtf>().delID);
        Assert.Equal(place.WorldPosition, player.Got<UnionLandDelNtf>().coord.WorldPosition);
    }

    [Fact]
    public void A_fortress_placed_in_the_evening_is_built_in_the_morning_and_announced()
    {
        const float room = 12;
        var player = TestPlayer.Founder().Restart(secondsDown: 86_400);
        player.Send(new NewMapCityReq());
        player.Grant(new Amount(Cfg.AssetType.Vm, Coins, 500));
        var place = player.Feature<GroundFeature>().FindFreeNear(player.Player.City.Place!.Moved(0, 30), room, place =>
            player.Feature<LandFeature>().OwnerOf(place) == 0 && player.Feature<MapViewFeature>().HasRoom(player.Player, place, room));
        Assert.Equal(ErrCodeSuccess, player.Ask(new UnionFortBuildReq { cfgID = OakFort, pos = place! }).errCode);

        player = player.Restart(secondsDown: 8 * 3600);

        Assert.Equal("Away_land_built", Assert.Single(player.Ask(new PastNewsReq()).news).text);
    }

    [Fact]
    public void A_removed_member_leaves_all_buildings_of_the_alliance()
    {
        var player = Leader();
        long id = player.Ask(new UnionFortBuildReq { cfgID = Flag, pos = BesideFort(player) }).id;
        player.Pass(30);
        var strongholds = player.Feature<StrongholdFeature>();
        long[] builders = [.. strongholds.Inside(id).Select(troop => troop.PersonId)];

        player.Send(new RemoveUnionMemberReq { targetPlayerID = builders[0] });

        Assert.Equal(builders.Skip(1), strongholds.Inside(id).Select(troop => troop.PersonId));
        var growing = player.Received.OfType<UnionFlagNtf>().Last().flag;
        Assert.Equal(builders.Length - 1, growing.troops.Count);
        Assert.InRange(growing.endTs - player.Player.NowMilliseconds, 880_000, 900_000);
    }

    [Fact]
    public void What_an_altar_gathered_for_members_is_kept_after_the_flag_beside_it_is_gone()
    {
        const int goldAltar = 2004;
        var player = Leader();
        var altar = LandAltarFeature.AltarsIn(player.Player.Tables).First(unit => unit.BuildingId == goldAltar);
        var row = player.Player.Tables.Get<CUnionTerritory>(Flag);
        var flag = player.Feature<AllianceLandFeature>()
            .Set(player.Player, player.Alliance, row, LandAltarFeature.PositionOf(altar), isFinished: true)!;
        player.Pass(5 * 3600);
        Assert.Equal(100, Assert.Single(player.Ask(new UnionAltarReq()).assets).val);

        player.Ask(new UnionFortUnbuildReq { id = flag.Id });

        Assert.Empty(player.Ask(new UnionAltarReq()).Altars);
        Assert.True(player.Letters(EventFeature.UnclaimedLetter).Single().haveAttachment);
    }

    [Fact]
    public void Neighbours_who_fight_for_the_throne_build_afterwards()
    {
        var player = Leader();
        var lords = player.Feature<StrongholdFeature>().Open(ThroneFeature.Id).Lords;
        lords.AddRange(player.Feature<NeighbourFeature>().Of(AllianceOf(player)).Select(lord => new GarrisonLord(lord.Id, 1)));
        player.Ask(new UnionFortBuildReq { cfgID = Flag, pos = BesideFort(player) });
        player.Pass(30);
        Assert.Empty(player.Received.OfType<UnionFlagNtf>());

        lords.Clear();
        player.Pass(600);
        Assert.Equal(FortStateBuilding, player.Received.OfType<UnionFlagNtf>().Last().flag.state);
    }

    [Fact]
    public void A_line_up_staying_in_a_beaten_flag_wears_it_down_and_without_one_it_recovers()
    {
        var player = Leader();
        var flag = player.World.Alliances.Peek<LandBook>().Buildings.First(building =>
            building.Row == Flag && building.AllianceId != AllianceOf(player));
        player.Feature<CityFeature>().Change(player.Id, state => state with { ShieldEnd = long.MaxValue });
        March();
        Assert.False(player.Player.City.State.HasShield(player.Player.NowMilliseconds));
        player.PassUntil(() => flag.State == FortStateBeAttacking);
        Assert.True(player.Player.Marches.All is [{ Stage: MarchStage.Garrisoned }]);

        player.Pass(100);
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });
        Assert.Equal(FortStateRepairing, flag.State);
        Assert.InRange(flag.Missing, 19, 22);
        player.Pass(230);
        Assert.Equal((FortStateNormal, 0), (flag.State, flag.Missing));

        player.PassUntil(() => player.Player.Lineups.All[0].IsAtHome);
        player.Feature<StrongholdFeature>().SendAllHome(flag.Id, player.Player.NowMilliseconds);
        March();
        player.PassUntil(() => flag.State == FortStateBeAttacking);

        // The player's computer sleeps until long after the flag has fallen.
        player.Pass(451 + 900);
        Assert.True(player.Player.Lineups.All[0].IsAtHome);
        Assert.DoesNotContain(flag.Id, player.World.Alliances.Peek<LandBook>().Buildings.Select(building => building.Id));
        Assert.NotEqual(flag.AllianceId, player.Feature<LandFeature>().OwnerOf(flag.Place));
        Assert.Equal("Away_land_razed", Assert.Single(player.Ask(new PastNewsReq()).news).text);
        string room = ChatAddress.OfAlliance(AllianceOf(player));
        Assert.Contains(player.World.Chats.Peek<ChatLog>().In(room), line => line.Content.Contains($"X:{flag.Place.X / 1000} Y:"));

        void March()
        {
            Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = MarchActAttack, targetID = flag.Id }).errCode);

            // Remove the defenders, who would be too strong.
            var lords = player.Feature<StrongholdFeature>().Open(flag.Id).Lords;
            Assert.Equal(2, lords.Count);
            lords.RemoveAll(_ => true);
        }
    }

    [Fact]
    public void A_flag_can_be_built_on_own_land_that_is_cut_off()
    {
        var player = Leader();
        var place = player.Feature<GroundFeature>().FindFreeNear(player.Player.City.Place!.Moved(-1500, 0), 3,
            where => player.Feature<LandFeature>().OwnerOf(where) == 0
                && player.Feature<MapViewFeature>().HasRoom(player.Player, where, 3))!;
        var center = LandFeature.CellOf(place);
        player.Feature<LandFeature>().Claim(new(
            AllianceOf(player), center, LandArea.Around(center, 75_000, 75_000), CreateTime: 1, IsSrc: false, IsTemp: false,
            UnionTerritoryType.Flag));

        Assert.Equal(ErrCodeSuccess, player.Ask(new UnionFortBuildReq { cfgID = Flag, pos = place }).errCode);
    }

    [Fact]
    public void Building_requires_the_permission_and_a_valid_place()
    {
        var player = Leader();
        var place = BesideFort(player);
        AssertRefused(OakFort, place, ErrCodeUnionFortCannotBuildRepeated);
        AssertRefused(Flag, player.Player.City.Place!.Moved(-1500, 0), ErrCodeUnionFortCannotBuildLand);
        AssertRefused(Flag, FortOf(player).Place, ErrCodeUnionFortCannotBuildPlace);
        AssertRefused(3, place, ErrCodeWrongParam);

        var book = player.Feature<AllianceBookFeature>();
        book.Open(AllianceOf(player))!.Find(player.Id)!.Rank = 1;
        AssertRefused(Flag, place, ErrCodeUnionAuthorityDenied);
        Assert.Equal(10_000, player.Player.Assets[Cfg.AssetType.Vm, Coins]);

        void AssertRefused(int row, Coord where, ErrCode err) =>
            Assert.Equal(err, player.Ask(new UnionFortBuildReq { cfgID = row, pos = where }).errCode);
    }
}
