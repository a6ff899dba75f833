using Skeln.Map;

namespace Testing;

/// <summary>The player's city on the map, its shield, saved places, and the way to the parchment and back.</summary>
public sealed class HomeTests
{
    static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    static EntityInfo[] Marks => [.. LMapEntityManager.I.GetEntitiesInView().Values.Where(entity => entity.CoordsFav != null)];

    static void GoToMap(PlayDriver game)
    {
        game.GoToMap();
        game.Seconds(1);
    }

    [Fact]
    public void A_saved_place_is_marked_on_the_map_until_it_is_deleted() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var home = LPlayer.I.GetMainCityPosition();
        LFavorites.I.ReqCoordsFavoritesMark((int)home.X + 8, (int)home.Z + 4, "Good hunting", CoordsTypeSpecial);
        game.Within(5, () => Marks is [var mark] && RMapEntityManager.I.GetEntity(mark.ID) != null);
        game.Seconds(.5f);
        Tour.Add("place-saved");

        // A click on the mark's text counts for the ground below it.
        long id = Marks[0].ID;
        var view = MapMgr.GetLookAtPosition();
        game.Tap(game.PositionOf(UIMapWidgets.Instance.sceneObject.Child($"{id}/CoordsFav/sp_level")));
        game.Seconds(1);
        Assert.Equal(view, MapMgr.GetLookAtPosition());

        LFavorites.I.ReqCoordsFavoritesDel(id);
        game.Within(5, () => Marks is [] && RMapEntityManager.I.GetEntity(id) == null);
    }, window: true);

    [Fact]
    public void Nothing_covers_a_saved_place_chosen_from_the_search() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var home = LPlayer.I.GetMainCityPosition();
        LFavorites.I.ReqCoordsFavoritesMark((int)home.X + 8, (int)home.Z + 4, "Good hunting", CoordsTypeSpecial);
        game.Within(5, () => Marks is [_]);
        game.Click("content/PosButtom");
        game.WaitFor<UICoordSearch>();
        game.Click("Content/StarBtn");
        game.WaitFor<UIFavoritesPanel>();

        game.Click("Item(Clone)/Go");

        game.Within(2, () => !PopupManager.I.AnyPopup);
    });

    [Fact]
    public void A_long_press_on_free_ground_opens_its_actions_even_on_a_slow_machine() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Press(MapMgr.MapCamera!.WorldToScreen(game.FindFreeSpotNearHome(20, -14, radius: 3)).XY);
        game.Seconds(1.2f);
        game.Release();
        const float slowFrame = .15f;
        for (int frame = 0; frame < 3; frame++) Host.Step(slowFrame);

        game.Within(2, () => game.IsShown("ui4110MapPopup(Clone)/Root"));

        // The search replaces the menu.
        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        Assert.False(WndMgr.IsUIShow<UIMapPopup>());
    });

    [Fact]
    public void Extending_a_shield_without_owning_one_shows_its_price_first() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Grant(Amount.Diamonds(5000));
        game.Seconds(1);
        Assert.True(LEnergyGauge.I.ShieldRemainTime > 0);
        long diamonds = PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond);
        long end = LEnergyGauge.I.ShieldRemainEndTime;

        PopupManager.I.ShowPanel<UIAttackAlert>();
        game.WaitFor<UIAttackAlert>();
        game.Seconds(1);
        game.Click(game.All("Buttom/ProtectBuffItem(Clone)")[0]);
        game.WaitFor<UICityBuffTip>();
        game.Seconds(.5f);
        game.Click("Root/Btns/GreenBtn");
        game.WaitFor<UIMsgBox>();
        game.Seconds(.5f);
        Tour.Add("shield-price");
        Assert.Equal(diamonds, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));

        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(5, () => LEnergyGauge.I.ShieldRemainEndTime > end);
        Assert.True(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond) < diamonds);
    }, window: true);

    [Fact]
    public void The_shield_on_the_map_leads_to_one_paid_with_energy_that_extends_it() => Play.AtStage(9, game =>
    {
        const string price = "EnergyItem(Clone)/YellowBtn", energy = "EnergyItem(Clone)/Have/HaveText";
        GoToMap(game);
        game.Click("Grid/Protect");
        game.WaitFor<UIPlayerCityBuff>();
        game.Seconds(.5f);
        Tour.Add("shield-for-energy");
        Assert.Equal(("50", "Energy 100/100"), (game.Text($"{price}/Text"), game.Text(energy)));

        // The player is warned that the new shield would end before the active one.
        long end = LEnergyGauge.I.ShieldRemainEndTime;
        game.Click(price);
        game.WaitFor<UICityBuffTip>();
        game.Back();

        game.Feature<CityFeature>().Change(game.Player.Id, state => state with { ShieldEnd = game.Player.NowMilliseconds + 60_000 });
        game.Within(5, () => LEnergyGauge.I.ShieldRemainTime < 60_000);
        game.Click(price);
        game.WaitFor<UICityBuffTip>();
        game.Seconds(.5f);
        game.Click("Root/Btns/GreenBtn");
        game.Within(5, () => LEnergyGauge.I.ShieldRemainTime > 4 * 3_600_000);
        game.Within(2, () => game.Text(energy) == "Energy 50/100");

        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Recover, Cfg.RecoverType.Energy, 20));
        game.Within(2, () => game.Text(energy) == "Energy 20/100");
        game.Seconds(.5f);
        Tour.Add("shield-too-little-energy");

        // A double click without an active shield must only buy one.
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Recover, Cfg.RecoverType.Energy, 100));
        game.Feature<CityFeature>().Change(game.Player.Id, state => state with { ShieldEnd = 0 });
        game.Within(5, () => LEnergyGauge.I.ShieldRemainTime <= 0);
        game.Click(price);
        game.Click(price);
        game.Seconds(1);
        Assert.Equal("Energy 50/100", game.Text(energy));

        game.Feature<CityFeature>().Change(game.Player.Id, state => state with { ShieldEnd = 0 });
        game.Player.City.Place = ThroneLandFeature.PositionOf(TableSet.Current.All<CKingWarBuilding>()[0]);
        game.Within(5, () => LEnergyGauge.I.ShieldRemainTime <= 0);
        game.Click(price);
        game.Within(3, () => game.Toast == "Shields don't work near the throne");
        Assert.Equal("Energy 50/100", game.Text(energy));
    }, window: true);

    [Fact]
    public void The_wind_over_the_city_keeps_blowing_while_a_shield_is_activated() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Click("Grid/Protect");
        game.WaitFor<UIPlayerCityBuff>();
        game.Feature<CityFeature>().Change(game.Player.Id, state => state with { ShieldEnd = 0 });
        game.Within(5, () => !LPlayer.I.ShieldOpen);
        game.Seconds(.5f);

        int wind = WindSoundId();
        game.Click("EnergyItem(Clone)/YellowBtn");
        game.Within(5, () => LPlayer.I.ShieldOpen);
        game.Seconds(.5f);
        Assert.Equal(wind, WindSoundId());

        static int WindSoundId() =>
            AudioManager.Instance!.Channel(AudioChannelType.CITY).Playing.Single(sound => sound.Request.Path.EndsWith("/wind.ogg")).ID;
    });

    [Fact]
    public void The_city_is_dragged_to_a_free_place_and_moves_there() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Grant(Amount.Diamonds(1000));
        var placing = CityTeleportManager.I;
        var home = LPlayer.I.GetMainCityPosition();
        placing.StartTeleport(TeleportTypeFixed);
        game.Within(5, () => placing.TeleportPos != default);
        game.Seconds(.3f);
        Tour.Add("move-1-beside-home");

        // A monster blocks the spot.
        var taken = home + new Vector3(12, 0, 15);
        var wild = game.Feature<WildFeature>();
        var den = wild.FindNear(game.Player.City.Place!, 60, thing => !thing.IsPoint).First();
        wild.Keep(den with { Place = Server(taken), Deadline = game.Player.NowMilliseconds + 3_600_000 });
        game.Within(5, () => RMapEntityManager.I.GetEntity(den.Id) is { } seen && Vector3.Distance(seen.Position, taken) < 1);
        game.Drag(ScreenPositionOf(placing.TeleportPos), ScreenPositionOf(taken));
        game.Seconds(.3f);
        Assert.False(placing.IsFree);
        Assert.True(Sign());
        Tour.Add("move-2-taken");

        // Look beyond the neighbours' land, and drag the city until its circle turns green.
        game.Drag(Middle + new Vector2(300, 0), Middle + new Vector2(300, 300));
        var places = Enumerable.Range(0, 24).Select(i => Middle + Vector2.Transform(new(0, 120 + 8 * i), Matrix3x2.CreateRotation(i)));
        foreach (var place in places)
        {
            game.Drag(ScreenPositionOf(placing.TeleportPos), place);
            game.Seconds(.3f);
            if (placing.IsFree) break;
        }

        Tour.Add("move-3-free");
        Assert.True(placing.IsFree);
        Assert.False(Sign());
        var chosen = placing.TeleportPos;

        game.Click("Button/BuyBtn");
        game.Seconds(.4f);
        Tour.Add("move-4-flight");
        game.Seconds(.9f);
        Tour.Add("move-5-landing");
        game.Within(10, () => RMapEntityManager.I.GetOwnerCity() is { } city && Vector3.Distance(city.Position, chosen) < 2);
        game.Seconds(.3f);
        Tour.Add("move-6-landed");

        static bool Sign() => Scenes.Find("PlacedCircle")!.FindBelow<BuildingLongPressProgresser>()!.InvalidMark.SceneObject.Active;
    }, window: true);

    [Fact]
    public void A_skin_colours_the_cities_of_friends_and_strangers_differently() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        TableSet.Current.With(new CCitySkin { Id = 13121001, CtiyColor = ["1,.5,.5", ".5,.5,1"] });

        var castle = ((EntityCity)RMapEntityManager.I.GetOwnerCity()!).MainBuilding!;
        castle.Refresh();
        var stranger = new EntityInfo
        {
            type = MapUnitPlayerCity, owner = new() { ID = 7 }, property = new() { mapCity = new() { citySkinID = 13121001 } },
        };
        var own = castle.AnchorEffect!.FindBelow<OwnerPicture>()!.SceneObject.Get<SpriteRenderer>();
        Assert.Equal((new(1, .5f, .5f), new(.5f, .5f, 1)), (own.Color, MapOwner.TintOf(stranger)));
    });

    [Fact]
    public void A_scaffold_surrounds_the_castle_while_it_is_being_upgraded() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var techs = game.Player.Techs;
        techs.Running[Cfg.TechType.Castle] = game.Player.NowSeconds + 3600;
        game.Player.Raise(new ResearchBegun(Cfg.TechType.Castle));
        game.Within(5, () => Scaffold() != null);
        game.Seconds(1.5f);
        Tour.Add("castle-grows");

        techs.Running.Remove(Cfg.TechType.Castle);
        game.Player.Raise(new ResearchDone(Cfg.TechType.Castle, techs.CastleLevel));
        game.Within(5, () => Scaffold() == null);

        static BuildingConstructionCtrl? Scaffold() =>
            ((EntityCity)RMapEntityManager.I.GetOwnerCity()!).MainBuilding!.AnchorEffect!.FindBelow<BuildingConstructionCtrl>().Alive;
    }, window: true);

    [Fact]
    public void A_ring_fills_around_a_long_pressed_city_which_is_marked_until_its_window_closes() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var city = (EntityCity)RMapEntityManager.I.GetOwnerCity()!;
        game.Press(ScreenPositionOf(city.Position));
        game.Within(5, () => Scenes.Find("HeldCityRing") != null);
        game.Seconds(.3f);
        Tour.Add("city-held");
        game.Release();
        game.Within(5, () => Scenes.Find("HeldCityRing") == null && Marker() != null);
        game.Seconds(1);
        Tour.Add("city-marked");

        game.Click("TitleBar/CloseBtn");
        game.Within(5, () => Marker() == null);

        BuildingSelectionMarker? Marker() => city.Wall!.AnchorEffect!.FindBelow<BuildingSelectionMarker>().Alive;
    }, window: true);

    [Fact]
    public void Dragging_the_map_after_resting_on_a_city_opens_nothing() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var view = MapMgr.GetLookAtPosition();
        game.Press(ScreenPositionOf(LPlayer.I.GetMainCityPosition()));
        game.Within(5, () => Scenes.Find("HeldCityRing") != null);
        game.MoveTo(Middle + new Vector2(60, 60));
        game.Seconds(.3f);
        game.Release();
        game.Seconds(1.5f);
        Assert.Null(Scenes.Find("HeldCityRing"));
        Assert.False(WndMgr.IsUIShow<UIPlayerSelfCity>());
        Assert.True(Vector3.Distance(view, MapMgr.GetLookAtPosition()) > 1);
    });

    [Fact]
    public void A_long_press_on_a_monster_selects_only_it_and_closes_the_search() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var home = LPlayer.I.GetMainCityPosition();
        var monster = RMapEntityManager.I.Entities.OfType<EntityNpcTroop>().MinBy(band => Vector3.Distance(band.Position, home))!;

        // Place the monster above the search window, and beside the arrow that points home.
        MapCameraMgr.MoveCameraToTargetLookAtInstantly(monster.Position.X + 12, monster.Position.Z - 20);
        PopupManager.I.ShowPanel<UISearchPopup>();
        game.WaitFor<UISearchPopup>();
        game.Seconds(.5f);

        game.Press(ScreenPositionOf(monster.Position));
        game.Seconds(1.2f);
        game.Release();
        game.Within(3, () => WndMgr.IsUIShow<UINpcTroopPopup>());
        Assert.False(WndMgr.IsUIShow<UIMapPopup>());
        Assert.Null(PopupManager.I.FindPopup<UISearchPopup>());
    });

    [Fact]
    public void While_the_city_is_being_moved_a_long_press_selects_nothing_else() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        CityTeleportManager.I.StartTeleport(TeleportTypeFixed);
        game.Within(5, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Press(ScreenPositionOf(LPlayer.I.GetMainCityPosition() - new Vector3(12, 0, 0)));
        game.Seconds(1.5f);
        game.Release();
        game.Seconds(.5f);
        Assert.False(WndMgr.IsUIShow<UIMapPopup>());
        Assert.True(CityTeleportManager.I.IsProcessing);
    });

    [Theory]
    [InlineData("Menu/Train")]
    [InlineData("Menu/Hero")]
    public void Leaving_the_map_before_the_city_can_be_placed_cancels_the_move(string tab) => Play.AtStage(9, game =>
    {
        GoToMap(game);
        CityTeleportManager.I.StartTeleport(TeleportTypeFixed);
        game.Click(tab);
        game.Seconds(1);
        Assert.False(WndMgr.IsUIShow<UIBuildingHullTeleport>());

        game.Click("Menu/World");
        game.Seconds(2);
        game.Tap(ScreenPositionOf(LPlayer.I.GetMainCityPosition()));
        game.Within(3, () => WndMgr.IsUIShow<UIPlayerSelfCity>());
    });

    [Fact]
    public void Zooming_out_to_the_parchment_cancels_moving_the_city() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        CityTeleportManager.I.StartTeleport(TeleportTypeFixed);
        game.Within(5, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Seconds(1);

        UIMainPopup.I!.OndrawHighMapClick();
        game.Within(10, () => MapMgr.CurrentLod == MapDef.ParchmentLod && RMap.FadingTransitionFinished);

        Assert.False(WndMgr.IsUIShow<UIBuildingHullTeleport>());
        Assert.False(CityTeleportManager.I.IsProcessing);
    });

    /// <summary>The city can only be placed once the server has sent the owner of the land, which takes a while here.</summary>
    [Fact]
    public void Doing_something_else_before_the_city_can_be_placed_cancels_the_move() => Play.AtStage(9, game =>
    {
        const float late = 4;
        game.Resize(1080, 1920);
        GoToMap(game);
        var place = ScreenPositionOf(game.FindFreeSpotNearHome(20, -14, radius: 3));

        TeleportWithLateAnswer();
        game.Click("Right_Buttom/MailBtn");
        game.Seconds(late);
        game.Back();
        game.Seconds(1);
        Assert.False(CityTeleportManager.I.IsProcessing);

        TeleportWithLateAnswer();
        game.Click("Menu/Hero");
        game.Seconds(late);
        Assert.False(CityTeleportManager.I.IsProcessing);
        game.Click("Menu/World");
        game.Seconds(1);

        TeleportWithLateAnswer();
        Choose(game, place, "SendTroop");
        game.Seconds(late);
        Assert.True(game.IsShown("Button/btn_ye"));
        Assert.False(CityTeleportManager.I.IsProcessing);

        void TeleportWithLateAnswer()
        {
            game.Script.Delay<CoordIsUnionAreaAck>(late);
            Choose(game, place, "Teleport");
        }
    });

    [Fact]
    public void Saving_a_second_place_isnt_interrupted_by_the_late_answer_to_the_first() => Play.AtStage(9, game =>
    {
        const float late = 5;
        GoToMap(game);
        var place = ScreenPositionOf(game.FindFreeSpotNearHome(20, -14, radius: 3));
        Choose(game, place, "Mark");
        game.Script.Delay<CoordsFavoritesMarkAck>(late);
        game.Click("Root/Button");
        game.Back();
        game.Seconds(.5f);

        Choose(game, place, "Mark");
        game.Type("Root/Input", "Good hunting");
        game.Within(late, () => game.Toast == "Place saved");
        game.Seconds(.5f);
        Assert.True(PopupManager.I.IsOnTop<UIFavoritesTipsPanel>());

        game.Click("Root/Button");
        game.Within(3, () => !PopupManager.I.AnyPopup);
        Assert.Contains(LFavorites.I.All, saved => saved.desc == "Good hunting");
    });

    [Fact]
    public void On_the_parchment_lands_are_patches_of_paper() => Play.AtStage(24, game =>
    {
        GoToMap(game);
        game.Within(10, () => TerritoryUtils.TerritoryLayer is { IsUpToDate: true, Lines.Count: > 0 });
        UIMainPopup.I!.OndrawHighMapClick();
        game.Seconds(3);
        Assert.Equal(MapDef.ParchmentLod, MapMgr.CurrentLod);
        Tour.Add("land-5-parchment");
        var lines = MapMgr.MapRoot!.Child("MapLayer/LayerTerritory").Children;
        Assert.NotEmpty(lines);
        Assert.All(lines, line => Assert.False(line.Child("Cloth").Active));
    }, window: true);

    [Fact]
    public void Zooming_out_to_the_parchment_and_back_keeps_the_position() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var home = LPlayer.I.GetMainCityPosition();
        UIMainPopup.I!.OndrawHighMapClick();
        game.Within(10, () => MapMgr.CurrentLod == MapDef.ParchmentLod && RMap.FadingTransitionFinished);
        UIMainPopup.I.OndrawHighMapClick();
        game.Within(
            10, () => MapCameraMgr.currentCameraHeight <= MapCameraMgr.GetCameraHeight("city_world") + 1 && !MapCameraMgr.isMovingToTarget);
        Assert.InRange(Vector3.Distance(home, MapMgr.GetLookAtPosition()), 0, 2);
    });

    [Fact]
    public void A_jump_to_a_place_works_even_if_the_map_was_left_at_the_parchment() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var hud = UIMainPopup.I!;
        hud.OndrawHighMapClick();
        game.Within(10, () => MapMgr.CurrentLod == MapDef.ParchmentLod && RMap.FadingTransitionFinished);
        hud.TrySwitch("Train");
        game.Seconds(1);

        var place = LPlayer.I.GetMainCityPosition() + new Vector3(100, 0, 50);
        bool isThere = false;
        hud.TrySwitch("World");
        RMap.FlyTo(place, () => isThere = true, forceMoving: true);
        game.Within(10, () => isThere);
        game.Seconds(1);
        Assert.InRange(Vector3.Distance(place, MapMgr.GetLookAtPosition()), 0, 2);
        Assert.Equal(MapCameraMgr.GetCameraHeight("city_world"), MapCameraMgr.currentCameraHeight, 1f);
    });

    /// <summary>Simulates a defeat that moves the player's city at that moment.</summary>
    [Fact]
    public void A_jump_back_while_the_parchment_is_fading_in_shows_the_land() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        UIMainPopup.I!.OndrawHighMapClick();
        game.Within(10, () => !RMap.FadingTransitionFinished);
        game.Frames(3);
        var home = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.MoveCameraToTarget(home.X, home.Z, "city_world", .4f, .4f, null, forceMoving: true, clampToBorder: false);
        Assert.False(RMap.FadingTransitionFinished);

        game.Seconds(4);
        Tour.Add("map-called-back");
        Assert.True(RMap.FadingTransitionFinished);
        Assert.True(Map.currentMap!.activeBlendTerrainLayer!.active);
        Assert.Equal(MapCameraMgr.GetCameraHeight("city_world"), MapCameraMgr.currentCameraHeight, 1f);
        Assert.InRange(Vector3.Distance(home, MapMgr.GetLookAtPosition()), 0, 2);
    }, window: true);

    [Fact]
    public void A_tap_on_the_parchment_counts_while_it_is_still_fading_in() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        UIMainPopup.I!.OndrawHighMapClick();
        game.Within(10, () => MapMgr.CurrentLod == MapDef.ParchmentLod && !RMap.FadingTransitionFinished);
        game.Frames(2);
        var around = from x in Enumerable.Range(-8, 17) from y in Enumerable.Range(-8, 17) select Middle + 40 * new Vector2(x, y);

        // Find a point on the land that isn't covered by an area.
        var point = around.First(
            point => GameDriver.HitAt(point) == null && Vector3.Distance(MapPositionAt(point), new(3600, 0, 3600)) < 1450);
        var place = MapPositionAt(point);

        game.Tap(point);
        Assert.False(RMap.FadingTransitionFinished);

        game.Within(
            10, () => MapCameraMgr.currentCameraHeight <= MapCameraMgr.GetCameraHeight("city_world") + 1 && !MapCameraMgr.isMovingToTarget);
        Assert.InRange(Vector3.Distance(place, MapMgr.GetLookAtPosition()), 0, 2);

        static Vector3 MapPositionAt(Vector2 point) => MapMgr.ConvertScreenPositionToWorldPosition(point);
    });

    /// <summary>The visible part of the map can change through a flight to a greater height or a new window size.</summary>
    [Fact]
    public void While_a_city_is_being_placed_everything_in_view_is_loaded() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Grant(Amount.Diamonds(1000));
        var placing = CityTeleportManager.I;
        var home = LPlayer.I.GetMainCityPosition();
        placing.StartTeleport(home + new Vector3(home.X < 3600 ? 300 : -300, 0, 0), TeleportTypeFixed);
        game.Within(5, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Seconds(1.5f);
        AssertKnown();

        game.Resize(1920, 1080);
        game.Seconds(1.5f);
        AssertKnown();

        // At this height, obstacles aren't visible, so the first click only brings the camera down.
        MapCameraMgr.MoveCameraToTargetInstantly(
            Map.currentMap!.CalculateCameraPositionFromLookAtPosition(placing.TeleportPos.X, placing.TeleportPos.Z, 400, 0));
        game.Seconds(1);
        Assert.False(MapMgr.CurrentLod <= placing.MaxShowLod);
        game.Click("Button/BuyBtn");
        game.Seconds(2);
        Assert.True(MapMgr.CurrentLod <= placing.MaxShowLod);
        Assert.True(placing.IsProcessing);
        AssertKnown();

        void AssertKnown()
        {
            const int farthest = 500;
            var seen = Map.currentMap!.originalViewport;
            var things = game.Feature<WildFeature>().FindNear(Server(MapMgr.GetLookAtPosition()), farthest, thing =>
                !thing.IsPoint && seen.Contains(thing.Place.WorldPosition.XZ)).ToArray();
            Assert.NotEmpty(things);
            Assert.All(things, thing => Assert.NotNull(LMapEntityManager.I.GetEntityInfo(thing.Id)));
        }
    });

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1920, 1080)]
    public void An_idle_map_sends_no_requests(int width, int height) => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Resize(width, height);
        foreach (int notches in (int[])[6, -2, -4, -4, -4, -4, -8])
        {
            for (int i = 0; i < Math.Abs(notches); i++) game.Wheel(Middle, MathF.Sign(notches));
            game.Seconds(2);
            game.Recorder.Clear();
            game.Seconds(2);
            Assert.Empty(game.Recorder.All<WildMapViewReq>());
        }

        Assert.Equal(MapDef.ParchmentLod, MapMgr.CurrentLod);
    });

    [Fact]
    public void Trees_make_room_for_a_city_that_moves_there() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Grant(Amount.Diamonds(5000));
        var home = LPlayer.I.GetMainCityPosition();
        int radius = LMapEntityManager.I.GetOccupyRadius(LPlayer.I.MainCityID);
        var trees = Trees();
        var wood = trees.Select(tree => new Vector3((int)tree.Center.X, 0, (int)tree.Center.Y))
            .First(place => Vector3.Distance(place, home) > 3 * radius
            && !MapMgr.IsIntersectWithObstacle(place.X, place.Z, 2 * radius)
            && game.Feature<LandFeature>().OwnerOf(Server(place)) == 0
            && game.Feature<MapViewFeature>().HasRoom(game.Player, Server(place), 2 * radius, LPlayer.I.MainCityID));

        MessageMgr.Send(new TeleportCityReq { pos = new PositionInfo { position = Server(wood) }, type = TeleportTypeFixed });
        game.Within(10, () => Vector3.Distance(LPlayer.I.GetMainCityPosition(), wood) < 1);
        game.Seconds(2);
        Tour.Add("move-5-in-a-wood");
        var ground = Rect.Between(wood.XZ - new Vector2(radius), wood.XZ + new Vector2(radius));
        Assert.Contains(trees, tree => tree.Overlaps(ground));
        Assert.DoesNotContain(Trees(), tree => tree.Overlaps(ground));

        static List<Rect> Trees()
        {
            List<Rect> seen = [];
            var tiles = Map.currentMap!.frontLayer!.layerData!;
            for (int tile = 0; tile < tiles.horizontalTileCount * tiles.verticalTileCount; tile++)
            {
                for (int i = 0; i < (tiles.GetBigTileData(tile)?.CountOf(tiles.currentLOD) ?? 0); i++)
                {
                    if (tiles.GetTileObject(tiles.GetObjectID(tiles.currentLOD, tile, i)) is { isDecoration: true } tree
                        && tree.IsObjActive()) seen.Add(tree.GetBounds());
                }
            }

            return seen;
        }
    }, window: true);

    [Fact]
    public void The_nearest_area_is_known_right_after_the_city_was_founded() => Play.AtStage(6, game =>
    {
        Assert.Equal(0, LPlayer.I.MainCityID);
        game.Player.Progress.Stage = 8;
        MessageMgr.Send(new NewMapCityReq());
        game.Within(10, () => LPlayer.I.GetMainCityPosition() != default);
        var home = LPlayer.I.GetMainCityPosition();
        Assert.Equal(CH<CRandomMapUnit>.RawList().Where(unit => unit.Type == 1).MinBy(unit => Vector3.Distance(unit.Pos, home)),
            LRandomMapBuilding.I.cityNearWarBuilding);
    });

    [Fact]
    public void A_hundred_placings_leave_nothing_behind() => Play.AtStage(9, game =>
    {
        const int fort = 1, few = 2;
        GoToMap(game);
        var placing = CityTeleportManager.I;
        var random = new Random(1);
        CH<CUnionTerritory>.RawDict()[fort] = new CUnionTerritory { Id = fort, Type = fort, Size = 6000 };
        Place(0);
        placing.CancelTeleport();
        game.Seconds(1);
        var before = (Handlers: FrameUpdateMgr.HandlerCount, Timers: NTimer.Count);

        for (int i = 0; i < 100; i++) Place(i);
        game.Seconds(1);
        Assert.NotNull(Scenes.Find("PlacedCircle"));
        placing.CancelTeleport();
        game.Seconds(1);
        Assert.All(["PlacedCircle", "PlacedThing", "PlacedGrip", "TeleportCityBkg"], name => Assert.Null(Scenes.Find(name)));
        Assert.InRange(FrameUpdateMgr.HandlerCount - before.Handlers, int.MinValue, few);
        Assert.InRange(NTimer.Count - before.Timers, int.MinValue, few);

        var seen = MapMgr.GetLookAtPosition();
        game.Drag(Middle, Middle + new Vector2(0, 300));
        Assert.True(Vector3.Distance(seen, MapMgr.GetLookAtPosition()) > 1);

        void Place(int i)
        {
            // Every third time, place a fortress first.
            var model = i % 3 == 0 ? ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Place/wood.template") : null;
            var fortress = model == null
                ? null
                : AllianceBuildingCommonPlacer.Start(LPlayer.I.GetMainCityPosition() + new Vector3(30, 0, -20), fort, model);
            if (fortress != null) game.Frames(random.Next(40));
            fortress?.End();
            WndMgr.Hide<UIAllianceBuilding>();

            // Cancel the move while the camera flies, while the city is dragged, or at rest; otherwise the next one starts on top of it.
            placing.StartTeleport(TeleportTypeFixed);
            game.Frames(random.Next(40));
            bool isDragged = i % 4 == 0 && placing.TeleportPos != default;
            if (isDragged) game.Press(ScreenPositionOf(placing.TeleportPos));
            if (isDragged) game.MoveTo(Middle + new Vector2(100, 200));
            if (i % 2 == 0) placing.CancelTeleport();
            if (isDragged) game.Release();
        }
    });

    [Fact]
    public void A_fortress_is_placed_outside_foreign_land_and_starting_a_second_one_cancels_the_first() => Play.AtStage(9, game =>
    {
        const int fort = 1, strangers = 7;
        GoToMap(game);
        CH<CUnionTerritory>.RawDict()[fort] = new CUnionTerritory { Id = fort, Type = fort, Size = 6000 };
        var place = game.FindFreeSpotNearHome(30, -20, radius: 6);
        var first = Begin();
        var second = Begin();
        game.Within(5, () => Scenes.Find("PlacedThing") != null);
        game.Seconds(.5f);
        Assert.True(MapPlacerManager.I.IsProcessing);
        first.End();
        Assert.True(second.Valid);
        Tour.Add("placing-1-fortress");

        var land = TerritoryUtils.TerritoryLayer!;
        land.SubmitRect(strangers, (int)place.X + 45, (int)place.Z, 75000, 75000, createTime: 1, isSrc: true, isTemp: false);
        game.Seconds(.2f);
        land.WaitForCalculation();
        game.Seconds(.2f);
        game.Drag(ScreenPositionOf(place), ScreenPositionOf(place + new Vector3(20, 0, 0)));
        Assert.False(second.Valid);
        Tour.Add("placing-2-others-land");

        second.End();
        game.Seconds(.1f);
        Assert.False(MapPlacerManager.I.IsProcessing);
        Assert.Null(Scenes.Find("PlacedThing"));

        AllianceBuildingCommonPlacer Begin() =>
            AllianceBuildingCommonPlacer.Start(place, fort, ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Place/wood.template")!)!;
    }, window: true);

    [Fact]
    public void A_logout_cancels_placing_an_alliance_building() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var place = LPlayer.I.GetMainCityPosition() + new Vector3(30, 0, -20);
        AllianceBuildingCommonPlacer.Start(
            place, CH<CUnionTerritory>.RawList()[0].Id, ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Place/wood.template")!);
        game.Within(5, () => Scenes.Find("PlacedThing") != null);

        global::Script.Logo.Main.ReStart();
        game.UntilHud();
        Assert.Null(Scenes.Find("PlacedThing"));
        GoToMap(game);
    }, life: Life.New);

    [Fact]
    public void Tour_of_the_alliance_buildings() => Play.AtStage(9, game =>
    {
        const int fortModel = 15110321, flagModel = 15110322, nestModel = 15110332, throneModel = 15110351;
        const long strangers = 7, mine = 1;
        GoToMap(game);
        CH<CUnionTerritory>.RawDict()[1] = new CUnionTerritory { Id = 1, Type = 1, Level = 1, Size = 4000, MapAsset = fortModel };
        CH<CUnionTerritory>.RawDict()[2] = new CUnionTerritory { Id = 2, Type = 2, Level = 1, Size = 2000, MapAsset = flagModel };
        CH<CUnionWarBuilding>.RawDict()[3] = new CUnionWarBuilding { Id = 3, Level = 2, RadiusOccupy = 6000, Model = nestModel };
        CH<CKingWarBuilding>.RawDict()[4] = new CKingWarBuilding { Id = 4, RadiusOccupy = 6000, Model = throneModel };
        var home = LPlayer.I.GetMainCityPosition();
        EntityInfo[] buildings =
        [
            Building(1, -8, 12, strangers, MapUnitFort,
                new() { fort = new FortInfo { cfgID = 1, state = FortStateBeAttacking } }),
            Building(2, 4, 14, strangers, MapUnitFlag, new() { flag = new FlagInfo { cfgID = 2 } }),
            Building(
                3, 9, 6, mine, MapUnitFlag, new() { flag = new FlagInfo { cfgID = 2, state = FortStateBuilding } }),
            Building(4, -9, -8, mine, MapUnitCentralCity,
                new() { centralCity = new CentralCityInfo { buildingID = 3, protectEndTs = long.MaxValue } }),
            Building(5, 8, -9, mine, MapUnitThroneCity,
                new() { throneCity = new ThroneCityInfo { cfgID = 4, actStatus = ThroneActStatusBattle } }),
        ];
        MessageMgr.Notify(typeof(EntitiesNtf), new EntitiesNtf { entities = [.. buildings] });
        game.Within(5, () => buildings.All(building => RMapEntityManager.I.GetEntity(building.ID) != null));
        game.Seconds(1);
        Tour.Add("buildings-1-near");
        for (int i = 0; i < 6; i++) game.Wheel(Middle, -1);
        game.Seconds(1);
        Tour.Add("buildings-2-far");

        MessageMgr.Notify(typeof(DelEntitiesNtf), new DelEntitiesNtf { ids = [.. buildings.Select(building => building.ID)] });
        game.Seconds(.1f);
        Assert.All(buildings, building => Assert.Null(RMapEntityManager.I.GetEntity(building.ID)));

        EntityInfo Building(int number, float x, float z, long alliance, MapUnitType type, PropertyUnion property) => new()
        {
            ID = 900_000_000_000 + number,
            type = type,
            owner = new OwnerInfo { ID = alliance },
            position = new PositionInfo { position = Server(home + new Vector3(x, 0, z)) },
            property = property,
        };
    }, window: true);

    static Coord Server(Vector3 place) => new() { X = (int)(place.X * 1000), Z = (int)(place.Z * 1000) };

    /// <summary>Holds a finger on free ground, and clicks a button of the menu that opens.</summary>
    static void Choose(PlayDriver game, Vector2 point, string button)
    {
        game.Press(point);
        game.Seconds(1.2f);
        game.Release();
        game.Click($"ui4110MapPopup(Clone)/Root/{button}");
    }

    static Vector2 ScreenPositionOf(Vector3 place) => MapMgr.MapCamera!.WorldToScreen(place).XY;
}
