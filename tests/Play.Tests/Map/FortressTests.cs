using Skeln.Map;

namespace Testing;

/// <summary>A fortress, from the start of its construction to its fall.</summary>
public sealed class FortressTests
{
    const int Coins = CfgConst.AllianceCoinId, OakFort = 1001, Flag = 2001;

    static LAllianceTerritoryBuilding Land => LAllianceTerritoryBuilding.I;

    static long OwnAlliance(PlayDriver game) => game.Feature<AllianceBookFeature>().AllianceIdOf(game.Player.Id);

    static LandBuilding BuildingOf(PlayDriver game, int row, bool isOwn) => game.Server.Alliances.Peek<LandBook>().Buildings
        .First(building => building.Row == row && building.AllianceId == OwnAlliance(game) == isOwn);

    /// <summary>Opens the map, with the player as the leader of an alliance of neighbours.</summary>
    static void OpenMapAsLeader(PlayDriver game)
    {
        game.JoinAlliance();
        game.LeadAlliance();
        game.Grant(new Amount(AssetType.Vm, Coins, 10_000));
        game.GoToMap();
        game.Within(5, () => Land.HaveFort);
    }

    static void LookAt(PlayDriver game, LandBuilding building)
    {
        RMap.JumpIntoTargetPosition(building.Place.X / 1000, building.Place.Z / 1000 - 10, null, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(building.Id) != null);
        game.Seconds(2);
    }

    [Fact]
    public void A_fortress_is_placed_manually_and_falls_when_its_guards_are_driven_out() => Play.AtStage(24, game =>
    {
        OpenMapAsLeader(game);
        game.Feature<AllianceLandCourseFeature>().Remove(game.Player, BuildingOf(game, OakFort, isOwn: true).Id);
        game.Within(5, () => !Land.HaveFort);

        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Seconds(.5f);
        Tour.Add("fortress-1-list");
        game.Click(game.All("Item/BuildBtn").First(button => button.IsActiveInScene));
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceBuilding>());
        game.Seconds(1);
        Tour.Add("fortress-2-placing");
        game.Click("Button/UseBtn");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnRedM1");
        game.Within(5, () => Land.HaveFort);
        game.Seconds(2);
        Tour.Add("fortress-3-placed");

        var fort = BuildingOf(game, OakFort, isOwn: true);
        game.ClickOnMap(fort.Id);
        game.WaitFor<UIAllianceWarFortress>();
        game.Click("Button/DefenseBtn");
        game.WaitFor<UIAllianceWarFortressAssist>();
        game.Click("Root/Add/BG");
        game.Seconds(1);
        Tour.Add("fortress-4-sending");
        game.Click("Button/btn_ye");
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        game.Within(300, () => fort.State == FortStateBuilding && game.Player.Marches.All is [{ Stage: MarchStage.Garrisoned }]);
        LookAt(game, fort);
        Tour.Add("fortress-5-building");

        // The sign above the fortress alternates between its progress and the remaining time.
        foreach (string sign in (string[])["/300", ":"])
            game.Within(20, () => game.Text("AllianceFortress/Root/Slider/Text").Contains(sign));
        game.Within(1500, () => fort.IsClaimed);
        game.Seconds(1);
        Tour.Add("fortress-6-stands");

        // Strong neighbours attack and stay.
        var people = game.Feature<NeighbourFeature>();
        long rivals = people.Alliances.First(card => card.Id != fort.AllianceId).Id;
        game.Feature<StrongholdFightFeature>().Send(
            game.Player, fort.Id, [.. people.Of(rivals).Take(2).Select(lord => new GarrisonLord(lord.Id, 1_000_000_000))],
            game.Player.NowMilliseconds);
        game.Within(5, () => Land.Forts is [{ state: FortStateBeAttacking }]);
        game.Seconds(3);
        Tour.Add("fortress-7-attacked");
        game.Within(1500, () => !Land.HaveFort);
        game.Seconds(1);
        Tour.Add("fortress-8-lost");
        Assert.Null(RMapEntityManager.I.GetEntity(fort.Id));
        MainTabs.Switch(MainMenuConst.ALLIANCE);
        game.Seconds(2);
        Tour.Add("fortress-9-told");
    }, window: true);

    /// <summary>Otherwise the call for builders would close the mail.</summary>
    [Fact]
    public void A_letter_opened_before_a_fortress_is_confirmed_stays_open() => Play.AtStage(24, game =>
    {
        OpenMapAsLeader(game);
        game.Feature<AllianceLandCourseFeature>().Remove(game.Player, BuildingOf(game, OakFort, isOwn: true).Id);
        game.Within(5, () => !Land.HaveFort);
        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Click(game.All("Item/BuildBtn").First(button => button.IsActiveInScene));
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceBuilding>());
        game.Seconds(1);

        game.Script.Delay<UnionFortBuildAck>(2);
        game.Click("Button/UseBtn");
        game.Click("ButtonGroup/BtnRedM1");
        game.Click("Right_Buttom/MailBtn");
        game.Seconds(3);

        Assert.True(Land.HaveFort);
        Assert.True(PopupManager.I.IsOnTop<UIMail>());
    });

    [Fact]
    public void A_city_being_moved_stays_visible_beside_a_fortress() => Play.AtStage(24, game =>
    {
        OpenMapAsLeader(game);
        var fort = BuildingOf(game, OakFort, isOwn: true);
        LookAt(game, fort);
        Assert.True(game.IsShown("AllianceFortress/Root"));

        CityTeleportManager.I.StartTeleport(fort.Place.WorldPosition - new Vector3(0, 0, 8), TeleportTypeAlly);
        game.Within(5, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Seconds(1);
        Tour.Add("fortress-beside");
        Assert.False(game.IsShown("AllianceFortress/Root"));

        CityTeleportManager.I.CancelTeleport();
        game.Within(3, () => game.IsShown("AllianceFortress/Root"));
    }, window: true);

    [Fact]
    public void A_line_up_that_wears_down_an_enemy_flag_is_shown_as_attacking() => Play.AtStage(24, game =>
    {
        OpenMapAsLeader(game);
        var flag = BuildingOf(game, Flag, isOwn: false);
        MessageMgr.Send(new NewTroopReq { action = MarchActAttack, targetID = flag.Id });
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        game.Feature<StrongholdFeature>().Open(flag.Id).Lords.Clear();
        game.Within(900, () => flag.State == FortStateBeAttacking);

        game.Click("Menu/Train");
        game.Seconds(2);
        game.Resize(3414, 1920);
        game.Within(5, () => game.All("state_des").Any(label => label.IsActiveInScene && game.Text(label) == "Attacking"));
        Tour.Add("fortress-overview");
    }, window: true);
}
