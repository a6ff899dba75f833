using Skeln.Map;

namespace Testing;

/// <summary>The land of alliances, as a leader sees and extends it.</summary>
public sealed class AllianceLandPlayTests
{
    const int Coins = CfgConst.AllianceCoinId;

    [Fact]
    public void Deciding_to_stay_in_the_field_keeps_the_list_open_that_would_have_led_to_the_map() => Play.AtStage(24, game =>
    {
        game.EnterField();
        game.JoinAlliance();
        Lead(game);
        game.Within(5, () => LAllianceTerritoryBuilding.I.HaveFort);
        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Click("Root/TopBar/Tab/tabs/tab2");
        game.Click("PageFlag/Add");
        game.Seconds(1);
        Tour.Add("lands-field-question");
        game.Click(game.Node("ButtonGroup").Children.First(button => button.Active));
        game.Seconds(1);

        Assert.True(Game.Level.FieldVisit.I.IsOn);
        Assert.NotNull(PopupManager.I.FindPopup<UIAllianceWarTerritoryList>());
    }, window: true);

    [Fact]
    public void Land_that_changes_hands_while_the_map_is_covered_belongs_to_its_last_owner() => Play.AtStage(24, game =>
    {
        var throne = game.Player.Tables.All<CKingWarBuilding>()[0];
        var place = new Coord { X = throne.CoordX * 1000, Z = throne.CoordY * 1000 };
        game.Click("Menu/World");
        Assert.Equal(0, Owner());

        game.Click("Menu/Train");
        foreach (long owner in (long[])[7, 8])
        {
            game.Player.Send(new UnionLandNtf
            {
                land = new() { coord = place, type = (int)UnionTerritoryType.Throne, unionId = owner, buildAt = 1 },
            });
        }

        game.Seconds(1);
        game.Click("Menu/World");

        Assert.Equal(8, Owner());

        long Owner()
        {
            game.Within(20, () => Q5.WorldSwitchMgr.I.IsMapShown && TerritoryUtils.TerritoryLayer != null);
            game.Seconds(1);
            var land = TerritoryUtils.TerritoryLayer!;
            while (!land.IsUpToDate)
            {
                land.WaitForCalculation();
                game.Frames();
            }

            return land.GetTerritoryId(place.WorldPosition);
        }
    });

    [Fact]
    public void A_leader_inspects_the_land_and_places_a_flag() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        Lead(game);
        game.GoToMap();

        game.Within(5, () => LAllianceTerritoryBuilding.I.HaveFort);
        var fort = LAllianceTerritoryBuilding.I.Forts[0];
        RMap.JumpIntoTargetPosition(fort.coord.X / 1000, fort.coord.Z / 1000 - 15, null, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(fort.id) != null);
        game.Seconds(2);
        Tour.Add("lands-1-fort");

        // A click names the owner of the land, and holding the finger there shows more.
        game.Tap(new(Screen.Width * .6f, Screen.Height * .35f));
        game.Within(2, () => FloatTips.UIInstance.CurrentText?.Contains(LAllianceMgr.I.GetUnionName()) == true);
        game.Seconds(.5f);
        Tour.Add("lands-1-tapped");
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = new(fort.coord.X / 1000 + 12, 0, fort.coord.Z / 1000 - 12) });
        game.Within(5, () => game.IsShown("Root/Land"));
        game.Seconds(.5f);
        Tour.Add("lands-1-whose");
        Assert.Contains(LAllianceMgr.I.GetUnionName(), game.Text("Root/Land/Text"));
        WndMgr.Hide<UIMapPopup>();
        MapCameraMgr.MoveCameraToTargetInstantly(
            Map.currentMap!.CalculateCameraPositionFromLookAtPosition(fort.coord.X / 1000, fort.coord.Z / 1000, 700, 0));
        game.Seconds(2);
        Tour.Add("lands-0-far");
        RMap.JumpIntoTargetPosition(fort.coord.X / 1000, fort.coord.Z / 1000 - 15, null, forceMoving: true);
        game.Seconds(2);
        game.ClickOnMap(fort.id);
        game.WaitFor<UIAllianceWarFortress>();
        game.Seconds(.5f);
        Tour.Add("lands-2-tapped");
        game.Tap(new(Screen.Width * .1f, Screen.Height * .4f));
        game.Within(2, () => !PopupManager.I.IsOnTop<UIAllianceWarFortress>());

        // If the player is already looking at the alliance's land, the flag is placed there.
        var seen = fort.coord.WorldPosition + new Vector3(30, 0, 30);
        RMap.FlyTo(seen, forceMoving: true);
        game.Seconds(2);
        TerritoryUtils.GoToBuild(CUnionTerritory.FlagCfg!, () => { });
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceBuilding>());
        Assert.InRange(Vector3.Distance(Scenes.Find("PlacedThing")!.Transform.Position, seen), 0, 2);
        game.Click("Button/BtnCancel");
        game.Seconds(.5f);

        // Start from the player's city, which is outside the land.
        CityTeleportManager.I.GobackToHome();
        game.Seconds(1);
        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Seconds(.5f);
        Tour.Add("lands-3-forts");
        game.Click("Root/TopBar/Tab/tabs/tab2");
        game.Seconds(.5f);
        Tour.Add("lands-4-flags");

        int flags = LAllianceTerritoryBuilding.I.Flags.Count;
        game.Click("PageFlag/Add");
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceBuilding>());
        game.Seconds(.5f);
        Tour.Add("lands-5-placing");

        // A click moves the planned flag. If it can't be placed there, the button gives the reason, and the player can keep looking.
        var first = Scenes.Find("PlacedThing")!.Transform.Position;
        RMap.JumpIntoTargetPosition(first.X - 1000, first.Z, null, forceMoving: true);
        game.Seconds(1.5f);
        game.Tap(new(Screen.Width / 2, Screen.Height / 2 + 100));
        game.Seconds(.5f);
        Assert.InRange(first.X - Scenes.Find("PlacedThing")!.Transform.Position.X, 950, 1050);
        Tour.Add("lands-5-refused");
        game.Click("Button/UseBtn");
        game.Within(2, () => FloatTips.UIInstance.CurrentText == LocalizationMgr.Get("ErrCodeUnionFortCannotBuildLand"));
        RMap.FlyTo(first, forceMoving: true);
        game.Seconds(1.5f);
        game.Tap(MapMgr.MapCamera!.WorldToScreen(first).XY);
        game.Seconds(.5f);

        game.Click("Button/UseBtn");
        game.Seconds(1);
        Tour.Add("lands-6-sure");
        game.Click("ButtonGroup/BtnRedM1");
        game.Within(5, () => LAllianceTerritoryBuilding.I.Flags.Count == flags + 1);
        game.Seconds(2);
        Tour.Add("lands-7-growing");

        var growing = LAllianceTerritoryBuilding.I.Flags.MaxBy(flag => flag.id)!;
        game.Within(10, () => RMapEntityManager.I.GetEntity(growing.id) != null);
        game.ClickOnMap(growing.id);
        game.WaitFor<UIAllianceWarFortress>();
        game.Seconds(.5f);
        Tour.Add("lands-8-flag");
        Assert.Equal("Help build", game.Text("Button/DefenseBtn/UniformText/txt1"));
        var window = PopupManager.I.FindPopup<UIAllianceWarFortress>()!;
        Assert.Equal(LPlayer.I.PlayerName, window.SceneObject.Get<Text>("Root/BG/Content/Player/Name").Value);

        // Wait until the first neighbours arrive to build.
        game.Within(60, () => LAllianceTerritoryBuilding.I.TryGetFlagInfoById(growing.id)!.state == FortStateBuilding);
        game.Seconds(8);

        // Between two records from the server, the client advances the progress bar at the same speed.
        var told = LAllianceTerritoryBuilding.I.TryGetFlagInfoById(growing.id)!;
        var counted = game.Server.Alliances.Peek<LandBook>().Buildings.Single(building => building.Id == growing.id);
        double stands = told.Cfg!.Durability - counted.MissingAt(game.Player.NowMilliseconds, told.Cfg!.Durability);
        Assert.InRange(told.CalcProgress().Value, stands - 1.5, stands + .5);
        game.Click("Button/DefenseBtn");
        game.WaitFor<UIAllianceWarFortressAssist>();
        game.Seconds(1);
        Tour.Add("lands-9-builders");
        PopupManager.I.ClosePopup<UIAllianceWarFortressAssist>();
        game.Seconds(.5f);

        game.Click("Icon/ShovelBtn");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnRedM1");
        game.Within(
            5, () => LAllianceTerritoryBuilding.I.Flags.Count == flags && !PopupManager.I.IsOnTop<UIAllianceWarFortress>());
    }, window: true);

    static void Lead(PlayDriver game)
    {
        game.LeadAlliance();
        game.Grant(new Amount(Cfg.AssetType.Vm, Coins, 10_000));
    }
}
