using Game.Config;
using Skeln.Map;

namespace Testing;

/// <summary>Tests the tab of the world map: how to get there, around and back, and what a player does there first.</summary>
public sealed class WorldTabTests
{
    /// <summary>The other player's city that is closest to the middle, since a wide screen shows several.</summary>
    static EntityInfo? Neighbour =>
        LMapEntityManager.I.GetEntitiesInView().Values.Where(entity => entity.PlayerCity != null && entity.ID != LPlayer.I.MainCityID)
            .MinBy(city => Vector3.Distance(city.CurrentPosition, MapMgr.GetLookAtPosition()));

    /// <summary>Drags the land to the upper right, so that neighbours come into view.</summary>
    static void DragToNeighbours(PlayDriver game)
    {
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        var half = new Vector2(.1f, .05f) * Screen.Height;
        for (int i = 0; i < 4; i++) game.Drag(middle - half, middle + half);
    }

    static bool HasDome(RBuildingWall wall) => wall.Actor!.ActorNode!.AllBelow<SpriteRenderer>().Any();

    static bool HasSmoke(RBuildingWall wall) => wall.Actor!.ActorNode!.AllBelow<ParticleSystem>().Any();

    static Entity? OwnCity => RMapEntityManager.I.GetEntity(LPlayer.I.MainCityID);

    static void GoToParchment(PlayDriver game)
    {
        game.GoToMap();
        UIMainPopup.I!.Parchment.QueueRise();
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceWarArea>() && !MapCameraMgr.isMovingToTarget);
        game.Seconds(1);
    }

    [Fact]
    public void Tour_of_the_way_to_the_players_city_and_up_to_the_parchment() => Play.AtStage(9, game =>
    {
        game.Click("Menu/World");
        game.Seconds(.3f);
        Tour.Add("world-1-clouds");
        game.Within(10, () => OwnCity != null && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(1);
        Tour.Add("world-2-city");

        // The people of the city walk around in its yard.
        var people = OwnCity!.Root.ActorNode!.AllBelow<MonkeyNPCController>().ToArray();
        Assert.Equal(RBuildingDyMonkeyNPC.Count, people.Length);
        var before = people.Select(person => person.Transform.Position).ToArray();
        game.Seconds(8);
        Assert.NotEqual(before, people.Select(person => person.Transform.Position));

        // Moves along the villages, and then zooms out.
        DragToNeighbours(game);
        game.Seconds(1);
        Tour.Add("world-2-neighbours");

        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        foreach (int notches in (int[])[2, 3, 3, 4, 4])
        {
            for (int i = 0; i < notches; i++) game.Wheel(middle, -1);
            game.Seconds(1);
            Tour.Add($"world-3-{MapCameraMgr.currentCameraHeight:0000}");
        }
    }, window: true);

    [Fact]
    public void Area_labels_are_on_their_land_from_the_first_frame_on() => Play.AtStage(24, game =>
    {
        game.GoToMap();
        UIMainPopup.I!.Parchment.QueueRise();
        game.Within(10, () => WndMgr.IsUIShow<UIAllianceWarArea>());

        // Each area is 480 units wide.
        var land = MapMgr.MapCamera!.WorldToScreen(new(5.5f * 480, 0, 5.5f * 480)).XY;
        Assert.InRange(Vector2.Distance(land, game.PositionOf("Root/Map/5_5")), 0, 3);
    });

    [Fact]
    public void Closing_an_area_on_the_parchment_doesnt_reveal_an_earlier_one() => Play.AtStage(24, game =>
    {
        GoToParchment(game);

        game.Click("Root/Map/8_9");
        game.WaitFor<UIAllianceWarBuilding>();
        string first = game.Text("UIAllianceWar(Clone)/Root/BG/Top/Name");
        game.Click("Root/Map/6_9");
        game.Within(3, () => game.Text("UIAllianceWar(Clone)/Root/BG/Top/Name") != first);
        game.Back();
        game.Seconds(1);

        Assert.Null(PopupManager.I.FindPopup<UIAllianceWarBuilding>());
    });

    [Fact]
    public void The_wheel_zooms_in_from_the_parchment_even_over_an_area() => Play.AtStage(24, game =>
    {
        GoToParchment(game);

        game.Wheel("Root/Map/5_5", 1);
        game.Within(5, () => !WndMgr.IsUIShow<UIAllianceWarArea>());
    });

    [Fact]
    public void Escape_returns_from_the_parchment_to_where_the_player_was() => Play.AtStage(24, game =>
    {
        GoToParchment(game);

        game.Back();
        game.Within(5, () => !WndMgr.IsUIShow<UIAllianceWarArea>() && !MapCameraMgr.isMovingToTarget);

        Assert.InRange(Vector3.Distance(LPlayer.I.GetMainCityPosition(), MapMgr.GetLookAtPosition()), 0, 30);
    });

    [Fact]
    public void A_tab_clicked_while_the_map_changes_to_the_parchment_opens_afterwards() => Play.AtStage(24, game =>
    {
        game.GoToMap();
        game.Click("MapNarrow/composeButton");
        game.Within(3, () => !RMap.FadingTransitionFinished);

        game.Tap(game.PositionOf("Menu/Hero"));

        game.Within(3, () => MainTabs.Current == MainMenuConst.HERO);
    });

    [Fact]
    public void No_map_window_covers_the_page_of_another_tab() => Play.AtStage(24, game =>
    {
        // The chat takes a moment to load, but only the first time.
        foreach (string page in (string[])["Alliance", "Alliance", "Hero"])
        {
            game.CloseOffers();
            game.Click("Menu/World");
            game.Within(15, () => InSight() == (true, true) && !game.IsShown("CloudEffect(Clone)"));
            game.Seconds(1);

            game.Click($"Menu/{page}");
            game.Seconds(1);
            Assert.Equal((page, (false, false)), (page, InSight()));
        }

        (bool Names, bool Coordinates) InSight() => (game.IsShown("ui4109Widgets(Clone)"), game.IsShown("content/PosButtom"));
    }, life: Life.New);

    [Fact]
    public void The_map_search_closes_when_the_alliance_tab_asks_for_a_name() => Play.AtStage(18, game =>
    {
        // The chat takes a moment to load, but only the first time.
        for (int visit = 0; visit < 2; visit++)
        {
            game.GoToMap();
            game.Click("Menu/World");
            game.WaitFor<UISearchPopup>();

            game.Click("Menu/Alliance");
            game.WaitFor<UIPlayerReName>();
            game.Back();
            game.Seconds(1);

            Assert.False(PopupManager.I.AnyPopup);
        }
    });

    [Fact]
    public void No_figure_changes_its_size_however_often_the_player_zooms() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        var monster = game.Feature<WildFeature>().FindNear(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 })
            .First().Place.WorldPosition;
        ZoomToMonster();
        var before = FigureSizes();

        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        for (int round = 0; round < 4; round++)
        {
            // Figures are larger when seen from higher up. While these are out of view, others are removed.
            for (int notch = 0; notch < 4; notch++) game.Wheel(middle, -1);
            game.Seconds(1);
            RMap.JumpIntoTargetPosition(monster.X + (monster.X < 3600 ? 400 : -400), monster.Z, null, forceMoving: true);
            game.Seconds(2);
            ZoomToMonster();
        }

        Tour.Add("world-zoomed");

        Assert.Equal(before.Max(), FigureSizes().Max(), tolerance: .02f);

        void ZoomToMonster()
        {
            MapCameraMgr.MoveCameraToTarget(monster.X, monster.Z, "city_world", .2f, .2f, null, forceMoving: true, clampToBorder: false);
            game.Within(10, () => FigureSizes().Length > 0);
            game.Seconds(1);
        }

        static float[] FigureSizes() =>
            [.. RMapEntityManager.I.Entities.OfType<EntityNpcTroop>().SelectMany(band => band.Root.ActorNode!.AllBelow<G4.MapFigure>())
                .Select(figure => figure.Transform.WorldScale.Y)];
    }, window: true);

    /// <summary>The logout closes the window with the names before it removes the objects on the map.</summary>
    [Fact]
    public void After_another_login_objects_first_seen_from_high_up_still_get_their_names() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        for (; MapMgr.CurrentLod < 5; game.Seconds(.3f)) game.Wheel(middle, -1);
        UIMapWidgets.Instance.RemoveWidget(OwnCity!.Id);
        UIMapWidgets.Instance.AddWidget(OwnCity, isForce: false);

        game.FlyTo(OwnCity.Id, OwnCity.Position);
        Assert.True(game.IsShown($"{OwnCity.Id}/NameLevel/sp_bk"));
    }, life: Life.LoggedInAgain);

    [Fact]
    public void The_first_monster_is_beaten() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);

        var monster = game.Feature<WildFeature>().FindNear(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 })
            .First();
        RMap.FlyTo(monster.Place.WorldPosition);
        game.Within(10, () => RMapEntityManager.I.GetEntity(monster.Id) != null);
        game.Seconds(1.5f);
        Tour.Add("hunt-1-monster");
        game.Tap(game.PositionOf($"{monster.Id}/NpcTroop/sp_level"));
        game.Seconds(2);
        Tour.Add("hunt-2-popup");
        game.Click("ContentDetail/Image/BtnGather");
        game.Seconds(1);
        Tour.Add("hunt-3-strip");
        game.Click("Button/btn_ye");
        game.Within(5, () => LMapEntityManager.I.GetPlayerTroops().Length > 0);
        game.Seconds(.3f);
        game.Click("MarList/animation/ScrollView/Content/Item(Clone)");
        game.Seconds(.7f);
        Tour.Add("hunt-4-march");
        game.Within(30, () => LMapEntityManager.I.GetFightTroop().Count > 0);
        game.Seconds(1.5f);
        Tour.Add("hunt-5-fight");
        game.Seconds(2);
        Tour.Add("hunt-6-fight");
        TroopDebug.Switch();
        game.Within(3, () => EffectMgr.EffectRoot!.Children.Any(effect => effect.Name.Contains("selected_ring")));
        game.Seconds(.4f);
        Tour.Add("hunt-6-kinds");
        TroopDebug.Switch();

        // A click on one of the two must select that one.
        foreach (long id in LMapEntityManager.I.GetFightTroop().Keys)
            Assert.Equal(id, RMap.EntityAt(RMapEntityManager.I.GetEntity(id)!.VisualPosition)?.Id);
        game.Within(30, () => LMapEntityManager.I.GetFightTroop().Count == 0);
        game.Seconds(.6f);
        Tour.Add("hunt-7-victory");
        game.Seconds(1);
        Tour.Add("hunt-8-spoils");
        game.Within(60, () => LMapEntityManager.I.GetPlayerTroops().Length == 0);
        game.Seconds(.5f);
        Tour.Add("hunt-9-home");
    }, window: true);

    [Fact]
    public void A_line_up_gathers_gold_and_brings_it_home() => Play.AtStage(11, game =>
    {
        const int firstMine = 13340101, sideOfField = 800;
        game.GoToMap();

        var wild = game.Feature<WildFeature>();
        var mine = wild.FindNear(game.Player.City.Place!, sideOfField, thing => thing.Row == firstMine).First();
        wild.Keep(mine with { Deadline = game.Player.NowMilliseconds + 3_600_000 });
        RMap.FlyTo(mine.Place.WorldPosition);
        game.Within(10, () => RMapEntityManager.I.GetEntity(mine.Id) != null);
        game.Seconds(1.5f);
        Tour.Add("gather-1-mine");

        game.Tap(new(Screen.Width / 2, Screen.Height / 2));
        game.Seconds(2);
        Tour.Add("gather-2-popup");
        game.Tap(new(Screen.Width / 2, Screen.Height - 250));
        game.Within(2, () => !game.IsShown("UIGather(Clone)"));

        game.ClickOnMap(mine.Id);
        game.Seconds(2);
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(1);
        Tour.Add("gather-3-strip");
        game.Click("Button/btn_ye");
        game.Within(300, () => LMapEntityManager.I.GetPlayerTroops().Any(troop => troop.IsGathering));

        // Waits long enough to gather some gold.
        game.Seconds(90);
        game.ClickOnMap(mine.Id);
        game.Seconds(2);
        Tour.Add("gather-4-progress");
        long before = game.Player.Assets[Amount.Gold(0).Typ, Amount.Gold(0).Id];
        game.Click("Button/GatherBtn");
        game.Within(300, () => LMapEntityManager.I.GetPlayerTroops().Length == 0);
        double aMinute = 60_000 * game.Player.Tables.Get<CR8Gather>(mine.Row).Yield[0].Val;
        Assert.InRange(game.Player.Assets[Amount.Gold(0).Typ, Amount.Gold(0).Id] - before, aMinute, 2 * aMinute);
    }, window: true);

    /// <summary>Otherwise the report would open over the battle.</summary>
    [Fact]
    public void A_late_scout_report_doesnt_open_if_the_player_has_moved_on() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        DragToNeighbours(game);
        game.Within(5, () => Neighbour != null);
        long city = Neighbour!.ID;
        Open();
        game.Script.Delay<NewScoutAck>(3);
        game.Click("Cont1/BtnHelp");
        game.Seconds(.7f);
        game.Click("ButtonGroup/BtnRedM1");
        game.Seconds(.5f);
        game.Click("TitleBar/CloseBtn");
        game.Click("Menu/Train");

        game.Within(5, () => Game.Data.ReconGameData.I.GetTargetReconData(city) != null);
        game.Seconds(1);
        Assert.False(PopupManager.I.AnyPopup);

        game.GoToMap();
        DragToNeighbours(game);
        game.Within(5, () => RMapEntityManager.I.GetEntity(city) != null);
        Open();
        game.Click("Cont1/BtnHelp");
        game.WaitFor<UIInvestigationResults>();
        Assert.Single(game.Recorder.All<NewScoutReq>());

        // When the report expires while the window is open, the button shows the price of a new scout.
        const string price = "Cont1/BtnHelp/Physical";
        PopupManager.I.ClosePopup<UIInvestigationResults>();
        Open();
        Assert.False(game.IsShown(price));
        Game.Data.ReconGameData.I.GetTargetReconData(city)!.timestamp -= 1000 * (long)MetaConfig.SpyInfomationSaveTime;
        game.Within(2, () => game.IsShown(price));

        void Open()
        {
            game.ClickOnMap(city);
            game.Seconds(1.5f);
        }
    });

    /// <summary>The player has pressed "Search", and changes the choice before the server answers.</summary>
    [Fact]
    public void A_search_returns_the_type_selected_when_it_ends() => Play.AtStage(30, game =>
    {
        game.GoToMap();
        PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Resource, SearchIndex = 0 });
        game.WaitFor<UISearchPopup>();
        game.Script.Delay<SearchMapUnitAck>(1);
        game.Click("Button/BtnSearch");
        game.Click("SearchBar/Grid/Btn2");

        game.Within(10, () => !PopupManager.I.IsOnTop<UISearchPopup>());
        Assert.Equal((1, LSearch.I.CurrItem!.Data.Id), (LSearch.I.Choose, game.Recorder.All<SearchMapUnitReq>().Last().searchID));
    });

    /// <summary>The window has no search button for a locked resource, but the World tab below it also starts a search.</summary>
    [Fact]
    public void Searching_for_a_locked_target_type_says_when_it_unlocks() => Play.AtStage(12, game =>
    {
        const int crystal = 3;
        game.GoToMap();
        PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Resource, SearchIndex = crystal });
        game.WaitFor<UISearchPopup>();

        game.Click("Menu/World");

        game.Within(1, () => game.Toast == "Opens after stage 34");
        Assert.True(PopupManager.I.IsOnTop<UISearchPopup>());
        Assert.Empty(game.Recorder.All<SearchMapUnitReq>());
    });

    [Fact]
    public void Tour_of_the_actions_at_cities() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        Open(LPlayer.I.MainCityID, "city-1-own");

        game.Click("TitleBar/CloseBtn");
        DragToNeighbours(game);
        game.Within(5, () => Neighbour != null);
        Open(Neighbour!.ID, "city-2-neighbour");
        game.Click("Cont1/BtnHelp");

        // A new city has a shield, and scouting another city ends it.
        game.Seconds(.7f);
        game.Click("ButtonGroup/BtnRedM1");
        game.Within(5, () => game.IsShown("UIInvestigationResults_New(Clone)"));
        game.Seconds(1);
        Tour.Add("city-3-scouted");
        Assert.False(LPlayer.I.ShieldOpen);

        // The new report replaces the first one.
        long neighbour = Neighbour!.ID;
        long first = Game.Data.ReconGameData.I.GetTargetReconData(neighbour)!.timestamp;
        game.Click("ButtonGroup/btn_scout");
        game.Within(5, () => Game.Data.ReconGameData.I.GetTargetReconData(neighbour)!.timestamp > first);
        game.Seconds(1);
        Assert.Single(game.All("UIInvestigationResults_New(Clone)"));

        // A player without stamina is shown how to get some.
        var price = MetaConfig.SpyCostEnergy[0];
        game.Feature<AssetFeature>().TryPay(game.Player, new Amount(price.Typ, price.Id, game.Player.Assets[price.Typ, price.Id]));
        game.Seconds(1);
        game.Click("ButtonGroup/btn_scout");
        game.WaitFor<UIPhysicalPowerPop>();
        Assert.Equal(LocalizationMgr.Format("Map_Scout_Time2", 65),
            Game.Data.ReconUtils.GetReconTimeFormat(GameTime.Time - (long)TimeSpan.FromMinutes(65.5).TotalMilliseconds));

        void Open(long city, string picture)
        {
            game.ClickOnMap(city);
            game.Seconds(1.5f);
            Tour.Add(picture);
        }
    }, window: true);

    [Fact]
    public void An_attack_that_is_ordered_in_the_city_begins_on_the_map() => Play.AtStage(18, game =>
    {
        game.GoToMap();
        DragToNeighbours(game);
        game.Within(5, () => Neighbour != null);
        long neighbour = Neighbour!.ID;
        game.Feature<ShieldFeature>().Break(game.Player);

        // The report arrives after the player has left the map.
        game.Click("Menu/Skill");
        game.Seconds(1);
        LRecon.I.LaunchScout(neighbour, force: true);
        game.Click("ButtonGroup/btn_attack");

        game.Within(5, () => UIMainPopup.I is { CurrentTabKey: "World", LineUp.IsSelecting: true });
        game.Seconds(2);
        Tour.Add("attack-from-report");

        game.Back();
        game.Within(1, () => !UIMainPopup.I!.LineUp.IsSelecting);

        // The search replaces the choice of a line-up.
        UIMainPopup.I!.StartDispatchTroop(new MarchArgs { targetId = neighbour, act = MarchActAttack });
        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        Assert.False(UIMainPopup.I.LineUp.IsSelecting);
    }, window: true);

    [Fact]
    public void A_broken_shield_stays_away_when_the_map_is_shown_again() => Play.AtStage(18, game =>
    {
        game.GoToMap();
        LAllianceMgr.I.JoinUnionReq(game.Feature<NeighbourFeature>().All.First(neighbour => neighbour.Alliance != null).Alliance!.Id);
        game.Within(10, () => LAllianceAllyCity.I.IsAlly(LPlayer.I.MainCityID));

        game.Feature<ShieldFeature>().Break(game.Player);
        game.Within(5, () => !LPlayer.I.ShieldOpen);
        LAllianceAllyCity.I.RefreshAllyCity();

        Assert.False(LPlayer.I.ShieldOpen);
    });

    [Fact]
    public void A_shield_and_fires_are_seen_on_the_cities_that_have_them() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        var wall = ((EntityCity)OwnCity!).Wall!;
        game.Within(5, () => HasDome(wall));
        Assert.False(HasSmoke(wall));
        game.Seconds(1);
        Tour.Add("city-state-1-shielded");

        Make(new CityState().Damaged(game.Player.NowMilliseconds));
        game.Within(5, () => HasSmoke(wall) && !HasDome(wall));
        game.Seconds(2);
        Tour.Add("city-state-2-burning");

        // The fires are put out with water. After that, no smoke is left.
        Make(new CityState());
        game.Seconds(1.5f);
        Assert.True(HasSmoke(wall));
        Tour.Add("city-state-3-extinguished");
        game.Within(5, () => !HasSmoke(wall));
        Assert.False(HasDome(wall));
        Tour.Add("city-state-4-plain");

        // The player's own wall also burns during an attack, even if nothing has been lost yet.
        game.Player.Raise(new CityBesieged([], game.Player.NowMilliseconds + 4000));
        game.Within(2, () => HasSmoke(wall));
        game.Seconds(1.5f);
        Tour.Add("city-state-5-attacked");
        game.Within(5, () => !HasSmoke(wall));

        void Make(CityState state)
        {
            game.Feature<CityFeature>().Change(game.Player.Id, _ => state);
            game.Feature<MapViewFeature>().SendUpdates();
        }
    }, window: true);

    [Fact]
    public void Open_ground_offers_a_camp_and_a_marching_line_up_can_be_redirected_or_recalled() => Play.AtStage(11, game =>
    {
        game.GoToMap();
        game.Seconds(1);

        var ground = game.Player.City.Place!.Moved(18, -14).WorldPosition;
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = ground });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Seconds(1.5f);
        Tour.Add("ground-1-popup");
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Seconds(1);
        game.Click("Button/btn_ye");
        game.Within(60, () => LMapEntityManager.I.GetPlayerTroops() is [{ IsMoving: false }]);
        Tour.Add("ground-2-camp");

        var camp = LMapEntityManager.I.GetPlayerTroops().Single();
        game.ClickOnMap(camp.ID);
        game.Seconds(.7f);
        Tour.Add("ground-3-orders");
        game.Click("jishu/btn_bk3");
        game.Seconds(.7f);
        Tour.Add("ground-4-troop");
        game.Click("Buttom/InfoBtn");
        game.Seconds(.5f);
        Tour.Add("ground-4-troop-soldiers");
        float speed = float.Parse(game.Text("Tips/Speed/txt"));
        game.Back();
        game.Seconds(.5f);
        game.Tap(new(Screen.Width * .3f, Screen.Height * .3f));
        game.Within(2, () => !game.IsShown("ui4119PlayerTroopPopup(Clone)"));

        // The same line-up continues from its current place.
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = ground + new Vector3(-90, 0, 5) });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Seconds(1);
        Tour.Add("ground-5-sent-on");
        game.Click("Button/btn_ye");
        game.Within(5, () => LMapEntityManager.I.GetPlayerTroops() is [{ IsMoving: true }]);
        var march = LMapEntityManager.I.GetPlayerTroops().Single();
        Assert.Equal(camp.ID, march.ID);
        Assert.InRange(march.position.move.path[0].speed, .9f * speed, 1.15f * speed);

        game.Click("MarList/animation/ScrollView/Content/Item(Clone)");
        game.Within(5, () => game.IsShown("oushu/btn_bk2"));
        game.Seconds(.5f);
        Tour.Add("ground-6-orders-on-the-way");
        game.Click("oushu/btn_bk2");
        game.Within(60, () => LMapEntityManager.I.GetPlayerTroops().Length == 0);

        // The popup for a place closes when a button moves the camera elsewhere.
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = ground + new Vector3(-180, 0, 5) });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root") && game.IsShown("Map_Locator/UiLocator(Clone)/btn"));
        game.Click("Map_Locator/UiLocator(Clone)/btn");
        game.Within(5, () => !game.IsShown("ui4110MapPopup(Clone)/Root"));
    }, window: true);

    [Fact]
    public void The_button_back_to_the_city_appears_as_soon_as_the_city_is_out_of_view() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        var city = LPlayer.I.GetMainCityPosition();
        float toRim = city.X - MapMgr.ConvertScreenPositionToWorldPosition(new(0, Screen.Height / 2)).X;

        Assert.False(IsShownFrom(.9f * toRim));
        Assert.True(IsShownFrom(1.2f * toRim));
        Tour.Add("city-out-of-sight");

        bool IsShownFrom(float distance)
        {
            RMap.JumpIntoTargetPosition(city.X + distance, city.Z, null, forceMoving: true);
            game.Seconds(3);
            return game.IsShown("Map_Locator/UiLocator(Clone)/btn");
        }
    }, window: true);

    [Fact]
    public void The_button_back_to_the_city_never_covers_an_object_whose_window_is_open() => Play.AtStage(9, game =>
    {
        const string wayHome = "Map_Locator/UiLocator(Clone)/btn";
        game.GoToMap();
        var golem = game.Feature<WildFeature>()
            .Place(game.Player.City.Place!.Moved(0, -300), NpcTroopClass.RuinMonster, level: 1, TimeSpan.FromHours(1));

        game.ClickOnMap(golem.Id, golem.Place.WorldPosition);
        Assert.False(game.IsShown(wayHome));

        game.Back();
        game.Within(2, () => game.IsShown(wayHome));
    });

    [Fact]
    public void Tour_of_cities_in_their_skins() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        foreach (int skin in (int[])[1011, 1012, 1013, 1014, 1015, 1016])
        {
            game.Player.Skins.Bought.Add(skin);
            MessageMgr.Send(new ChangeSkinReq { cfgID = skin });
            game.Within(5, () => OwnCity!.EntityInfo!.PlayerCity!.r8SkinID == skin);
            game.Seconds(.5f);
            Tour.Add($"city-skin-{skin}");
        }
    }, window: true);

    /// <summary>The test creates the buildings, so that all of them are close to the player's city.</summary>
    [Fact]
    public void Tour_of_buildings_that_alliances_fight_over() => Play.AtStage(9, game =>
    {
        const int throneModel = 15110351, altarModel = 15110352, row = 2001;
        const long throneId = 5_000_000_001, fortId = 5_000_000_002, cityId = 5_000_000_003, altarId = 900_000_004, hour = 3_600_000;
        Cfg.H.TableSet.Current.With(
            new CKingWarBuilding
            {
                Id = 1,
                Name = "KingWar_Activity_Building_Name",
                Model = throneModel,
                NumberLimit = 10,
                RadiusOccupy = 6000,
            },
            new CUnionTerritory { Id = 1, Name = "Union_War_Building_Name", Level = 2, Durability = 1000, MapAsset = throneModel },
            new CUnionWarBuilding
            {
                Id = row,
                Name = "Altar_march_name",
                Level = 3,
                Model = altarModel,
                DisplayKey = 0,
                Desc = "KingWar_Activity_Tips",
            });

        game.GoToMap();
        game.Seconds(1);
        var home = OwnCity!.Position;
        long now = GameTime.Time;
        var alliance = new UnionSimpleInfo { unionID = 9, name = "Sunday Market", nickName = "SUN", flag = 1 };
        var owner = new OwnerInfo
        {
            ID = 9,
            type = OwnerTypeUnionOwner,
            name = alliance.name,
            unionNickName = alliance.nickName,
            unionFlag = 1,
            unionID = 9,
        };
        MessageMgr.Notify(typeof(EntitiesNtf), new EntitiesNtf
        {
            entities =
            [
                At(throneId, MapUnitThroneCity, 11, 12, new()
                {
                    throneCity = new()
                    {
                        cfgID = 1, entityID = throneId, currOccupy = alliance, power = 42_000, status = ThroneStatusContesting,
                        occupyEndTs = now + hour,
                        occupyTime = 2 * hour, actStatus = ThroneActStatusBattle, actEndTs = now + hour,
                        king = new() { ID = 5, unionNickname = "SUN", head = new() { name = "Goldfinch", avatarCfgID = 13010001 } },
                    },
                }),
                At(fortId, MapUnitFort, -11, 12,
                    new() { fort = new() { cfgID = 1, state = FortStateNormal, armor = 640, buildTs = now - hour } }),
                At(cityId, MapUnitCentralCity, -11, -12,
                    new() { centralCity = new() { buildingID = row, currOccupy = alliance, occupyEndTs = now + hour } }),
            ],
        });
        LRandomMapBuilding.I.InitInfo([new CRandomMapUnit
        {
            Id = (int)altarId,
            Type = 2,
            BuildingId = row,
            PositionTuple = new() { X = (int)(home.X + 11) * 1000, Z = (int)(home.Z - 12) * 1000 },
        }]);
        LRandomMapBuilding.I.GetEntityInfo(altarId)!.ClientAltar!.union = alliance;
        LMapEntityManager.I.OnWildMapViewClient([LRandomMapBuilding.I.GetEntityInfo(altarId)!], []);
        game.Within(5, () => RMapEntityManager.I.GetEntity(altarId) != null);
        game.Seconds(1);
        Tour.Add("landmarks");

        game.ClickOnMap(throneId);
        game.Seconds(1.5f);
        Tour.Add("landmark-throne");
        Assert.True(game.IsShown("Button/AttackBtn"));
        game.Click("Top/InfoBtn");
        game.Seconds(.7f);
        game.Back();
        game.Seconds(.5f);
        game.Back();
        game.Seconds(.5f);
        game.ClickOnMap(altarId);
        game.Seconds(1.5f);
        Tour.Add("landmark-altar");

        EntityInfo At(long id, MapUnitType type, float x, float z, PropertyUnion what) => new()
        {
            ID = id, type = type, owner = owner, property = what,
            position = new() { position = new() { X = (int)((home.X + x) * 1000), Z = (int)((home.Z + z) * 1000) } },
        };
    }, window: true);

    [Fact]
    public void The_map_coordinates_are_only_shown_on_the_map() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Seconds(1);
        Assert.True(game.IsShown("PosButtom"));

        // The window of the heroes fills the screen and hides everything around the menu.
        foreach (string tab in (string[])["Hero", "Train"])
        {
            UIMainPopup.I!.TrySwitch(tab);
            game.Seconds(2);
            Assert.False(game.IsShown("PosButtom"));
        }
    });

    [Fact]
    public void A_click_beside_the_chat_never_hits_the_map_behind_the_curtain() => Play.AtStage(24, game =>
    {
        game.Reshape(1920, 1080);
        game.ChooseName();
        game.GoToMap();
        game.Click("UIMainChatMsg(Clone)/Root/ChatButton/Button");
        game.Within(5, () => WndMgr.IsUIShow<UIChat>());
        game.Seconds(1);
        var view = MapMgr.GetLookAtPosition();

        var low = new Vector2(.1f * Screen.Width, .3f * Screen.Height);
        var high = new Vector2(.15f * Screen.Width, .6f * Screen.Height);
        game.Drag(low, high);
        game.Wheel(high, 2);
        game.Tap(low);
        game.Seconds(1);

        Assert.Equal(view, MapMgr.GetLookAtPosition());
        Assert.Equal(MapCameraMgr.GetCameraHeight("city_world"), MapCameraMgr.currentCameraHeight);

        // Back on the map, the land can be dragged again.
        game.Back();
        game.Within(5, () => MainTabs.Current == MainMenuConst.WORLD);
        game.Seconds(1);
        view = MapMgr.GetLookAtPosition();
        game.Drag(low, high);
        Assert.NotEqual(view, MapMgr.GetLookAtPosition());
    });

    [Fact]
    public void From_high_up_a_small_map_leads_across_the_world() => Play.AtStage(9, game =>
    {
        const float high = 700, middle = 3600;
        game.GoToMap();
        Assert.False(game.IsShown("WorldMiniMap"));

        var home = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.MoveCameraToTargetRevHeight(home.X, home.Z, high, .2f, .2f, null);
        game.Within(5, () => game.IsShown("WorldMiniMap") && !MapCameraMgr.isMovingToTarget);
        game.Tap(game.PositionOf("WorldMiniMap"));
        game.Seconds(.5f);
        var seen = MapMgr.GetLookAtPosition();
        Assert.InRange(seen.X, middle - 50, middle + 50);
        Assert.InRange(seen.Z, middle - 50, middle + 50);

        // The road doesn't show the minimap, even if the player comes from the heroes.
        game.Click("Menu/Hero");
        game.Seconds(1);
        game.Click("Menu/Train");
        game.Seconds(1);
        Assert.False(game.IsShown("WorldMiniMap"));

        game.Click("Menu/World");
        game.Within(5, () => game.IsShown("WorldMiniMap"));
        MapCameraMgr.MoveCameraToTargetRevHeight(home.X, home.Z, 60, .2f, .2f, null);
        game.Within(5, () => !game.IsShown("WorldMiniMap"));

        // At the maximum camera height, the world is shown as a drawing.
        MapCameraMgr.MoveCameraToTargetRevHeight(middle, middle, MapCameraMgr.GetCameraHeight("max"), .2f, .2f, null);
        game.Within(5, () => UIMainPopup.I!.paperMap && !MapCameraMgr.isMovingToTarget);
        game.Seconds(1);
        Assert.True(game.IsShown("WorldMiniMap"));
    });

    [Fact]
    public void A_search_leads_to_a_monster() => Play.AtStage(9, game =>
    {
        game.GoToMap();
        game.Click("Menu/World");
        game.Seconds(1);
        Tour.Add("search-1-window");
        game.Click("Unlock/Button/BtnSearch");
        game.Within(10, () => game.IsShown("ui4120SearchArrow(Clone)"));
        Tour.Add("search-2-found");
        var middle = MapMgr.GetLookAtPosition();
        int next = game.Player.Hunts.Best.Values.Max() + 1;
        Assert.Contains(LMapEntityManager.I.GetEntitiesInView().Values, entity =>
            entity.NpcTroop?.level == next && Vector3.Distance(entity.Position, middle) < 5);

        game.Within(10, () => !game.IsShown("ui4120SearchArrow(Clone)"));
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click("Menu/World");
        game.Within(3, () => game.IsShown("ui4120SearchArrow(Clone)"));
        game.Seconds(1);
        Tour.Add("search-3-back");
        game.Within(10, () => !game.IsShown("ui4120SearchArrow(Clone)"));
    }, window: true);
}
