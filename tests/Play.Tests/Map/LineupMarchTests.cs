using Skeln.Map;

namespace Testing;

/// <summary>Several line-ups of one player, and what is said of each.</summary>
public sealed class LineupMarchTests
{
    const string March = "Button/btn_ye", Orders = "animation/cont";
    const int Gatherer = 1, Camper = 2;
    const int Golem = NpcTroopClass.RuinMonster, NestGuard = 13330006;

    static EntityInfo? TroopOf(int lineup) =>
        LMapEntityManager.I.GetPlayerTroops().FirstOrDefault(troop => troop.PlayerTroop!.lineupID == lineup + 1);

    /// <summary>Three line-ups with soldiers wait in the city, and the map is open.</summary>
    static void WithThree(Action<PlayDriver> test) => Play.AtStage(24, game =>
    {
        game.Grant(Amount.Hero(1005005), Amount.Hero(1005006));
        long[] free = [.. game.Player.Heroes.All.Select(hero => hero.heroId).Where(id => game.Player.Lineups.Of(id) == null)];
        game.GoToMap();

        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
        game.Seconds(1);
        game.Click("Root/Msg/Bg/CloseBtn");

        game.Player.Lineups.Reserve += 1500;
        MessageMgr.Send(
            new LineupEditReq { list = [new() { index = Gatherer, heroIDs = [free[0]] }, new() { index = Camper, heroIDs = [free[1]] }] });
        MessageMgr.Send(new LineupQuickEditSoldiersReq());
        game.Within(5, () => LineUpGameData.I.GetLineUpDataByIndex(Camper) is { power: > 0 });
        test(game);
    }, window: true);

    static void Look(PlayDriver game, WildThing thing)
    {
        game.Feature<WildFeature>().Keep(thing with { Deadline = game.Player.NowMilliseconds + 3_600_000 });
        RMap.FlyTo(thing.Place.WorldPosition);
        game.Within(10, () => RMapEntityManager.I.GetEntity(thing.Id) != null);
        game.Seconds(1);
        RMapEntityManager.I.GetEntity(thing.Id)!.OnClick();
        game.Seconds(1.5f);
    }

    static void LookAtCity(PlayDriver game, Neighbour lord)
    {
        var place = game.Feature<CityFeature>().HomeOf(lord).WorldPosition;
        RMap.JumpIntoTargetPosition(place.X, place.Z, null, forceMoving: false);
        game.Within(10, () => RMapEntityManager.I.GetEntity(MapIds.CityOf(lord.Id)) != null);
        game.Seconds(1);
        RMapEntityManager.I.GetEntity(MapIds.CityOf(lord.Id))!.OnClick();
        game.Seconds(1.5f);
    }

    /// <summary>In the strip, which is open.</summary>
    static void Send(PlayDriver game, int lineup)
    {
        game.Seconds(.7f);
        game.Click(game.All("content/LineUpItem(Clone)")[lineup]);
        game.Seconds(.3f);
        game.Click(March);
        game.Within(5, () => TroopOf(lineup) is { IsMoving: true });
    }

    static void SendTo(PlayDriver game, Vector3 ground, int lineup)
    {
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = ground });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        Send(game, lineup);
    }

    [Fact]
    public void A_gap_that_the_reserve_could_fill_is_marked_while_a_march_is_planned_and_can_be_filled() => WithThree(game =>
    {
        const string mark = "Soldiers/Edit/redPoint";
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20) });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Click(game.All("content/LineUpItem(Clone)")[Camper]);
        game.Seconds(.3f);
        Assert.False(game.IsShown(mark));

        var (kind, count) = LineUpGameData.I.GetLineUpDataByIndex(Camper)!.soldiers.First();
        MessageMgr.Send(new LineupEditSoldiersReq { index = Camper, soldiers = { [kind] = count - 10 } });

        game.Within(5, () => game.IsShown(mark));

        game.Click("Operation/Animation/CereateLineUp");
        game.WaitFor<UIChangeSoldier>();
        game.Seconds(.5f);
        for (int clicks = 0; clicks < 2; clicks++) game.Click("SaveInfo/BtnMax"); // the first sends all home
        game.Click("SaveInfo/BtnSave");
        game.Within(5, () => !game.IsShown(mark));
        Assert.Equal(count, LineUpGameData.I.GetLineUpDataByIndex(Camper)!.soldiers[kind]);
    });

    [Fact]
    public void Who_came_home_while_the_connection_was_lost_is_no_longer_on_the_map() => WithThree(game =>
    {
        SendTo(game, LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20), Camper);
        var player = game.Player;
        var marches = game.Feature<MarchFeature>();

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            var march = player.Marches.All[0];
            marches.SendHome(player, march, player.NowMilliseconds);
            marches.OnDue(player, new MarchDue(march.Id));
        });

        game.Seconds(3);
        Assert.Empty(LMapEntityPlayerTroop.I!.GetPlayerSelfTroopIDs());
        Assert.False(game.IsShown("MarList/animation"));
    });

    [Fact]
    public void Who_has_turned_away_reads_what_his_line_up_has_won() => WithThree(game =>
    {
        var band = game.Feature<WildFeature>().Bands[2];
        var monster = game.PlaceMonster(band.Id, units: 30, level: 10);
        var drops = game.Player.Tables.MonsterRow(monster.Row, monster.Level)!.DropDisplay;
        MessageMgr.Send(new NewTroopReq { action = MarchActAttack, targetID = monster.Id });
        game.Click("Menu/Train");

        game.Within(40, () => game.IsShown("Bg/Plain/Gains"));

        Assert.Equal(LocalizationMgr.Format("Reminder_battle", 1), game.Text("Bg/Plain/Text"));
        Assert.Equal(drops.Select(drop => $"+{drop.Num}"), game.Node("Bg/Plain/Gains").AllBelow<Text>().Select(count => count.Value));
    });

    [Fact]
    public void The_back_key_closes_the_strip_and_not_what_only_shows_something_over_it() => WithThree(game =>
    {
        game.Player.Send(new cspb.WatchTowerNtf { watchTowers = { [1] = 1 } });
        game.Press(MapMgr.MapCamera!.WorldToScreen(game.FreeNearHome(8, -8, radius: 2)).XY);
        game.Seconds(1.5f);
        game.Release();
        game.Within(3, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Within(3, () => game.IsShown(March));

        game.Back();

        game.Within(1, () => !game.IsShown(March));
        Assert.True(WndMgr.IsUIShow<BossRedPanel>());
    });

    [Fact]
    public void A_line_up_that_gave_its_soldiers_away_is_offered_new_ones_before_it_marches() => WithThree(game =>
    {
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20) });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Seconds(.7f);
        Assert.True(game.IsShown(March));

        ChangeAllSoldiers("Operation/Animation/CereateLineUp");
        game.Within(3, () => game.IsShown("Button/btn_gr"));
        Assert.False(game.IsShown(March));
        Tour.Add("line-up-without-soldiers");

        ChangeAllSoldiers("Button/btn_gr");
        game.Within(3, () => game.IsShown(March));

        void ChangeAllSoldiers(string button)
        {
            game.Click(button);
            game.WaitFor<UIChangeSoldier>();
            game.Seconds(.5f);
            game.Click("SaveInfo/BtnMax");
            game.Click("SaveInfo/BtnSave");
            game.Seconds(1);
        }
    });

    [Fact]
    public void A_line_up_that_gets_its_soldiers_only_when_it_is_chosen_is_the_one_that_marches() => WithThree(game =>
    {
        // What a larger one has, the smaller one doesn't begin with.
        PopupManager.I.ShowLayer<UIChangeSoldier>(new UIChangeSoldier.CreateData());
        game.WaitFor<UIChangeSoldier>();
        game.Back();
        game.Seconds(.6f);

        MessageMgr.Send(new LineupEditSoldiersReq { index = Camper });
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 20) });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Seconds(.7f);

        game.Click(game.All("content/LineUpItem(Clone)")[Camper]);
        game.WaitFor<UIChangeSoldier>();
        game.Seconds(.5f);
        game.Click("SaveInfo/BtnMax");
        game.Click("SaveInfo/BtnSave");
        game.Seconds(1);
        game.Click(March);

        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
    });

    [Fact]
    public void Who_escorts_a_convoy_goes_along_and_who_digs_is_out_of_sight() => Play.AtStage(9, game =>
    {
        const long convoy = 900_001, escort = 900_002, digger = 900_003;
        game.GoToMap();
        var home = game.Player.City.Place!;
        var (start, end) = (home.Moved(-8, -12), home.Moved(8, -12));
        var way = new MoveInfo { startCoord = start, startTime = game.Player.NowMilliseconds, path = [new() { endCoord = end, speed = 1 }] };
        game.Player.Send(new WildMapViewAck
        {
            entities =
            [
                new() { ID = convoy, type = MapUnitUraniumConvoy, position = new() { position = end, move = way } },
                TroopAt(start, escort, new() { defend = new() { typ = MapUnitUraniumConvoy, ID = convoy } }),
                TroopAt(end, digger, new() { gather = new() { gatherID = 1 } }),
            ],
        });

        game.Within(5, () => RMapEntityManager.I.GetEntity(escort) != null && RMapEntityManager.I.GetEntity(digger) != null);
        game.Seconds(4);
        Tour.Add("convoy-escort");
        Assert.InRange(RMapEntityManager.I.GetEntity(escort)!.Position.X, start.WorldPosition.X + 3, end.WorldPosition.X);
        Assert.True(HasFigures(escort));
        Assert.False(HasFigures(digger));

        static EntityInfo TroopAt(Coord place, long id, TroopInfo troop)
        {
            troop.heros = [new() { cfgID = 1005005 }];
            troop.soldiers = [new() { cfgID = 10001, curNum = 2000 }];
            return new()
            {
                ID = id, type = MapUnitPlayerTroop, position = new() { position = place }, property = new() { troop = troop },
            };
        }

        static bool HasFigures(long troop) => RMapEntityManager.I.GetEntity(troop)!.Root.ActorNode!.Child("Figures").Active;
    }, window: true);

    [Fact]
    public void Three_line_ups_hunt_gather_and_camp_at_once_and_each_obeys() => WithThree(game =>
    {
        const int firstMine = 13340101;
        var home = game.Player.City.Place!;
        var wild = game.Feature<WildFeature>();
        long soldiers = game.Player.Lineups.All.Sum(troop => troop.SoldierCount) + game.Player.Lineups.Reserve;

        Look(game, wild.Near(home, 800, thing => thing.Row == firstMine).First());
        game.Click("Button/NoPeopleGatherBtn");
        Send(game, Gatherer);
        game.Within(120, () => TroopOf(Gatherer) is { IsGathering: true });

        var camp = home.Moved(20, -14).WorldPosition;
        SendTo(game, camp, Camper);
        game.Within(30, () => TroopOf(Camper) is { IsMoving: false });

        Look(game, wild.Near(home, 60, thing => thing is { IsPoint: false, Level: 1 }).First());
        game.Click("ContentDetail/Image/BtnGather");
        Send(game, lineup: 0);
        game.Seconds(.5f);
        Tour.Add("three-1-out");
        var cells = game.All("MarList/animation/ScrollView/Content/Item(Clone)");
        Assert.Equal(3, cells.Length);

        // Beside them a touch is the map's.
        var step = game.PlaceOf(cells[2]) - game.PlaceOf(cells[1]);
        Assert.DoesNotContain("MarList", GameDriver.HitAt(game.PlaceOf(cells[2]) + step) ?? "");
        game.Within(60, () => TroopOf(0) == null);

        // The one that camps is found by the list and sent on; the one that gathers stays where it is.
        long id = TroopOf(Camper)!.ID;
        game.Click(CellOf(game, id));
        game.Within(5, () => game.IsShown(Orders));
        game.Seconds(.5f);
        Tour.Add("three-2-found");
        Assert.True(Vector3.Distance(RMap.ViewCenter, camp) < 20);
        game.Back();
        game.Within(2, () => !game.IsShown("ui4119PlayerTroopPopup(Clone)"));
        SendTo(game, camp + new Vector3(-60, 0, 5), Camper);
        Assert.Equal(id, TroopOf(Camper)!.ID);
        Assert.True(TroopOf(Gatherer) is { IsGathering: true });

        // Each comes when it is called: one by its orders, the other by the window of its mine.
        game.Click(CellOf(game, id));
        game.Within(5, () => game.IsShown("oushu/btn_bk2"));
        game.Seconds(.5f);
        game.Click("oushu/btn_bk2");
        game.Click(CellOf(game, TroopOf(Gatherer)!.ID));
        game.Within(5, () => game.IsShown("Button/GatherBtn"));
        game.Seconds(1);
        Tour.Add("three-3-gatherer");
        game.Click("Button/GatherBtn");
        game.Within(300, () => LMapEntityManager.I.GetPlayerTroops().Length == 0);

        Assert.True(game.Player.Lineups.All.TrueForAll(troop => troop.IsAtHome));
        Assert.Equal(soldiers, game.Player.Lineups.All.Sum(troop => troop.SoldierCount) + game.Player.Lineups.Reserve);

        static SceneObject CellOf(PlayDriver game, long troop) =>
            game.All("MarList/animation/ScrollView/Content/Item(Clone)")[LMapEntityPlayerTroop.I!.GetPlayerSelfTroopIDs().ToList()
                .IndexOf(troop)];
    });

    [Fact]
    public void A_troop_that_is_drawn_across_the_map_goes_there() => WithThree(game =>
    {
        SendTo(game, game.Player.City.Place!.Moved(12, -14).WorldPosition, Camper);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        game.Seconds(1);
        var before = TroopOf(Camper)!.CurrentPosition;
        RMap.FlyTo(before);
        game.Seconds(1.5f);

        // By its figures: the land stays where it is.
        var view = MapMgr.GetLookAtPosition();
        game.Press(PointOf(before));
        for (int step = 1; step <= 6; step++)
        {
            game.MoveTo(PointOf(before + new Vector3(-.8f, 0, -1.2f) * step));
            game.Seconds(.05f);
        }

        game.Seconds(.3f);
        Assert.NotNull(Scenes.Find("MarchGoal"));
        Tour.Add("troop-drawn");
        game.Release();
        game.Seconds(.3f);
        Tour.Add("troop-sent");
        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
        Assert.InRange(Vector3.Distance(view, MapMgr.GetLookAtPosition()), 0, 3);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        Assert.InRange(Vector3.Distance(before + new Vector3(-4.8f, 0, -7.2f), TroopOf(Camper)!.CurrentPosition), 0, 3);
    });

    [Fact]
    public void Nobody_is_sent_or_drawn_into_the_water() => WithThree(game =>
    {
        string noWay = LocalizationMgr.Get("ERRCODE_nomarchpath");
        var home = LPlayer.I.GetMainCityPosition();
        var directions = Enumerable.Range(0, 32).Select(turn => turn * MathF.Tau / 32)
            .Select(angle => new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle))).ToArray();
        var water = Enumerable.Range(1, 1000).SelectMany(step => directions.Select(way => home + 4 * step * way))
            .First(place => !MarchUtils.IsWalkable(place));
        var shore = water + (home - water).Unit * 7;

        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = water });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Within(3, () => game.Toast == noWay);

        SendTo(game, shore, Camper);
        game.Within(600, () => TroopOf(Camper) is { IsMoving: false });
        RMap.FlyTo(shore);
        game.Seconds(3);
        game.Press(PointOf(shore));
        for (int step = 1; step <= 6; step++)
        {
            game.MoveTo(PointOf(Vector3.Lerp(shore, water, step / 6f)));
            game.Seconds(.05f);
        }

        Tour.Add("troop-drawn-into-water");
        game.Release();
        game.Within(3, () => game.Toast == noWay);
        game.Seconds(1);
        Assert.False(TroopOf(Camper)!.IsMoving);
    });

    /// <summary>A line-up waits beside weak monsters, in the middle of the picture.</summary>
    static (Vector3 Camp, WildThing Monsters) CampByMonsters(PlayDriver game)
    {
        var wild = game.Feature<WildFeature>();
        var monsters = wild.Near(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 }).First();
        wild.Keep(monsters with { Deadline = game.Player.NowMilliseconds + 3_600_000 });
        SendTo(game, monsters.Place.Moved(-8, -5).WorldPosition, Camper);
        game.Within(90, () => TroopOf(Camper) is { IsMoving: false });
        var camp = TroopOf(Camper)!.CurrentPosition;
        RMap.FlyTo(camp);
        game.Within(10, () => RMapEntityManager.I.GetEntity(monsters.Id) != null);
        game.Seconds(1.5f);
        return (camp, monsters);
    }

    [Fact]
    public void Who_draws_a_troop_to_monsters_without_stamina_is_offered_some() => WithThree(game =>
    {
        var (from, monsters) = CampByMonsters(game);
        var stamina = Game.Config.MetaConfig.PveCostEnergy[0];
        game.Feature<AssetFeature>()
            .TryPay(game.Player, new Amount(stamina.Typ, stamina.Id, game.Player.Assets[stamina.Typ, stamina.Id]));
        game.Seconds(.5f);
        game.Press(PointOf(from));
        for (int step = 1; step <= 6; step++)
        {
            game.MoveTo(PointOf(Vector3.Lerp(from, monsters.Place.WorldPosition, step / 6f)));
            game.Seconds(.05f);
        }

        Assert.Equal(PlacedObject.Refused, Scenes.Find("MarchTarget")!.FindBelow<SpriteRenderer>()!.Color);
        Tour.Add("troop-drawn-to-monsters");
        game.Release();

        game.WaitFor<UIPhysicalPowerPop>();
        Assert.Null(Scenes.Find("MarchTarget"));
    });

    [Fact]
    public void A_troop_that_begins_to_fight_while_its_portrait_is_drawn_lets_go_of_the_map() => WithThree(game =>
    {
        var (camp, monsters) = CampByMonsters(game);
        game.Press("PlayerSelfTroop/Root");
        game.MoveTo(PointOf(camp + new Vector3(-4, 0, -6)));
        Assert.NotNull(Scenes.Find("MarchGoal"));

        MessageMgr.Send(new NewMarchReq { startID = TroopOf(Camper)!.ID, action = MarchActAttack, targetID = monsters.Id });
        game.Within(30, () => TroopOf(Camper)!.IsInBattle());
        game.Seconds(.3f);
        game.Release();

        var view = MapMgr.GetLookAtPosition();
        game.Drag(PointOf(camp + new Vector3(-4, 0, -6)), PointOf(camp + new Vector3(-4, 0, -1)));
        Assert.InRange(Vector3.Distance(view, MapMgr.GetLookAtPosition()), 2, 10);
    });

    [Fact]
    public void Only_the_troop_that_was_looked_for_last_stands_in_the_ring() => WithThree(game =>
    {
        var home = game.Player.City.Place!;
        SendTo(game, home.Moved(12, -14).WorldPosition, Camper);
        SendTo(game, home.Moved(-12, -14).WorldPosition, Gatherer);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false } && TroopOf(Gatherer) is { IsMoving: false });

        foreach (var cell in game.All("MarList/animation/ScrollView/Content/Item(Clone)"))
        {
            game.Click(cell);
            game.Seconds(2);
            Assert.True(game.IsShown(Orders));
        }

        Assert.Single(LMapEntityManager.I.GetPlayerTroopIds(), id =>
            RMapEntityManager.I.GetEntity(id)!.Root.ActorNode!.AllBelow<Transform>()
                .Any(node => node.SceneObject.Name.StartsWith("Selected_ring")));
    });

    [Fact]
    public void A_troop_whose_orders_are_open_can_be_drawn_by_its_portrait() => WithThree(game =>
    {
        var (camp, _) = CampByMonsters(game);
        game.Click("PlayerSelfTroop/Root");
        game.Within(5, () => game.IsShown(Orders));
        game.Seconds(1);

        game.Press(game.PlaceOf("PlayerSelfTroop/Root"));
        game.MoveTo(PointOf(camp + new Vector3(-4, 0, -6)));
        game.Seconds(.2f);
        Tour.Add("troop-drawn-with-orders");
        game.Release();
        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
    });

    [Fact]
    public void The_orders_for_a_troop_at_the_upper_rim_come_out_from_under_the_bar() => WithThree(game =>
    {
        var camp = game.Player.City.Place!.Moved(20, 14).WorldPosition;
        SendTo(game, camp, Camper);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        var rim = MapMgr.ConvertScreenPositionToWorldPosition(new(Screen.Width / 2, .85f * Screen.Height));
        var middle = camp - (rim - RMap.ViewCenter);
        RMap.FlyTo(middle, forceMoving: true);
        game.Seconds(2);

        game.Tap(PointOf(camp));
        game.Seconds(.7f);
        game.Click($"{Orders}/jishu/btn_bk2");

        game.Within(5, () => TroopOf(Camper) is not { IsMoving: false });
    });

    static Vector2 PointOf(Vector3 place)
    {
        var point = MapMgr.MapCamera!.WorldToScreen(place + new Vector3(0, .5f, 0));
        return new(point.X, point.Y);
    }

    [Fact]
    public void A_line_up_that_is_out_is_found_from_its_card_and_from_the_overview() => WithThree(game =>
    {
        var camp = game.Player.City.Place!.Moved(60, -40).WorldPosition;
        MessageMgr.Send(new NewTroopReq { lineupIndex = Camper, action = MarchActMove, endCoord = Formula.WorldToServerPosition(camp) });
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });

        game.Click("Menu/Skill");
        game.Seconds(1.5f);
        PopupManager.I.ShowLayer<UIFormation>();
        game.WaitFor<UIFormation>();
        game.Click("Team3/objBtnState");
        game.Within(10, () => Vector3.Distance(RMap.ViewCenter, camp) < 20);
        game.Seconds(3);
        Tour.Add("lineup-followed");
        Assert.InRange(Vector3.Distance(RMap.ViewCenter, camp), 0, 20);
    });

    [Fact]
    public void Power_soldiers_and_load_are_the_same_numbers_everywhere() => WithThree(game =>
    {
        const int loadRow = 543;
        foreach (var tables in (TableSet[])[TableSet.Current, game.Player.Tables])
            tables.Get<CR8Config>(loadRow).Val = 1.15f;
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(0)!;
        var (power, soldiers) = (lineup.combatPower, lineup.soldiers.Values.Sum());
        long load = game.Feature<LineupStrengthFeature>().LoadOf(game.Player, game.Player.Lineups.All[0]);
        Assert.True(load > soldiers);
        string shortPower = UIStringUtils.ExchangeValue(power, 1);

        PopupManager.I.ShowLayer<UIFormation>();
        game.WaitFor<UIFormation>();
        Assert.Equal((shortPower, $"{soldiers:N0}/{lineup.powerMax:N0}", $"{load:N0}"), (
            game.Text("Team1/labFightPower"), game.Text("Team1/labSoldierNum"), game.Text("Team1/labLoad")));

        game.Click("Team1/objBtnInfo");
        game.WaitFor<UITeamInfo>();
        Assert.Equal(($"{power:N0}", $"{soldiers:N0}/{lineup.powerMax:N0}", $"{load:N0}"), (
            game.Text("Top/Fight"), game.Text("Top/Troop"), game.Text("Top/Load")));
        PopupManager.I.ClearAllDialog();
        PopupManager.I.ClearAllLayer();
        game.Seconds(1);

        // Only who gathers or robs is asked what he can carry.
        const int firstMine = 13340101;
        var wild = game.Feature<WildFeature>();
        Look(game, wild.Near(game.Player.City.Place!, 800, thing => thing.Row == firstMine).First());
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(1);
        Assert.Equal(($"{power:N0}", $"{load:N0}"), (game.Text("PowerBg/txt"), game.Text("GatherGrid/Load/txt")));
        Assert.Equal(soldiers, Enumerable.Range(1, 4).Sum(kind => int.Parse(game.Text($"CereateLineUp/Soldiers/Kind{kind}/Text"))));
        Tour.Add("strip-load");
        game.Click("Img/TipBtn");
        game.WaitFor<UIHeroPowerInfo>();
        Assert.Equal($"{power:N0}", game.Text("Power/PowerNum"));
        PopupManager.I.ClearAllDialog();
        game.Seconds(.5f);
        game.Click("animation/Mask");

        Look(game, wild.Near(game.Player.City.Place!, 60, thing => thing is { IsPoint: false, Level: 1 }).First());
        game.Click("ContentDetail/Image/BtnGather");
        Send(game, lineup: 0);
        var march = TroopOf(0)!.PlayerTroop!;
        Assert.Equal((power, soldiers), (march.combatPower, march.SoldiersCount.Values.Sum()));

        game.Within(60, () => game.Player.Stories.Kept.Count > 0);
        var fought = game.Player.Stories.Kept[^1].Attackers[0];
        Assert.Equal((power, soldiers), (fought.Info.combatPower, fought.Total));
    });

    [Fact]
    public void Who_recovers_grows_stronger_while_the_player_chooses() => WithThree(game =>
    {
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(0)!;
        (lineup.combatPower, lineup.recoverTime) = (lineup.combatPowerMax / 5, GameTime.Time + 60_000);
        WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = game.Player.City.Place!.Moved(20, -14).WorldPosition });
        game.Within(5, () => game.IsShown("ui4110MapPopup(Clone)/Root"));
        game.Click("ui4110MapPopup(Clone)/Root/SendTroop");
        game.Seconds(.7f);
        game.Click(game.All("content/LineUpItem(Clone)")[0]);

        var strength = game.All("content/LineUpItem(Clone)")[0].Get<Slider>("Cont/Slider");
        (float before, string told) = (strength.Value, game.Text("PowerBg/txt"));
        game.Within(30, () => strength.Value > before && game.Text("PowerBg/txt") != told);
        Tour.Add("strip-recovery");

        game.Click("PowerBg/CureBtn");
        game.WaitFor<UIHero_Cure>();
    });

    [Fact]
    public void The_time_told_counts_who_leads() => WithThree(game =>
    {
        const int lamplighter = 1005001;
        var hero = game.HeroAt(lamplighter);
        hero.level = 30;
        MessageMgr.Send(new GetHeroListReq());
        MessageMgr.Send(new LineupEditReq
        {
            list =
            [
                .. Enumerable.Range(0, 3).Select(index => new BuildHeroInfo { index = index, heroIDs = index == 0 ? [hero.heroId] : [] }),
            ],
        });
        MessageMgr.Send(new LineupQuickEditSoldiersReq());
        game.Within(5, () => LineUpGameData.I.GetLineUpDataByIndex(0) is { power: > 0, heroes: [{ cfgID: lamplighter }] });

        // His drums are refined.
        const int drums = 2;
        game.Player.Refinements.Refined.Add(drums);
        game.Feature<PropertyFeature>().Refresh(game.Player);
        game.Seconds(.5f);

        var ground = game.Feature<GroundFeature>().FreeNear(game.Player.City.Place!.Moved(1000, 0), radius: 1, _ => true)!;
        float distance = MarchUtils.GetMarchLineLength(LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID), ground.WorldPosition);
        int told = MarchUtils.GetMarchTime(isRally: false, distance, LineUpGameData.I.GetLineUpDataByIndex(0));
        MessageMgr.Send(new NewTroopReq { action = MarchActMove, endCoord = ground });
        game.Within(5, () => game.Player.Marches.All.Count == 1);

        var way = game.Player.Marches.All[0].Way;
        Assert.InRange(told - (way.End - way.Start) / 1000, -1, 1);
        Assert.True(told < .95 * MarchUtils.GetMarchTime(isRally: false, distance));
    });

    [Fact]
    public void Orders_that_follow_quickly_go_to_different_line_ups() => WithThree(game =>
    {
        game.Script.Delay<LineupsNtf>(3, times: 9);
        game.Script.Delay<OneLineupNtf>(3, times: 9);
        game.Script.Delay<NewTroopAck>(3, times: 2);
        for (int order = 1; order <= 2; order++)
        {
            MarchOrders.Give(new() { targetPosition = game.FreeNearHome(20 * order, 20, radius: 5), act = MarchActMove });
            game.Seconds(.5f);
            game.Click(March);
        }

        game.Seconds(1);
        Assert.Equal(2, game.Player.Marches.All.DistinctBy(march => march.Lineup).Count());
    });

    [Fact]
    public void An_attack_from_a_scouts_report_knows_the_way_to_a_city_out_of_sight() => WithThree(game =>
    {
        var cities = game.Feature<CityFeature>();
        var home = game.Player.City.Place!;
        var lord = game.Feature<NeighbourFeature>().All.Where(lord => !cities.AreAllied(game.Player, lord.Id))
            .OrderBy(lord => cities.HomeOf(lord).DistanceTo(home)).First(lord => cities.HomeOf(lord).DistanceTo(home) > 400);
        MessageMgr.Send(new NewScoutReq { targetID = MapIds.CityOf(lord.Id) });
        game.WaitFor<UIInvestigationResults>();
        Assert.Null(LMapEntityManager.I.GetEntityInfo(MapIds.CityOf(lord.Id)));

        game.Click("ButtonGroup/btn_attack");
        game.Within(5, () => UIMainPopup.I!.LineUp.IsChoosing);
        game.Seconds(.7f);
        float way = MarchUtils.GetMarchLineLength(LMapEntityManager.I.GetEntityInfo(LPlayer.I.MainCityID), cities.HomeOf(lord).WorldPosition);
        int seconds = MarchUtils.GetMarchTime(isRally: false, way, LineUpGameData.I.GetLineUpDataByIndex(0));
        Assert.Equal(UIStringUtils.SecondsToFormatTime(seconds), game.Text("Button/BG/TimeText"));
    });

    [Fact]
    public void A_scouts_report_says_that_it_is_about_a_line_up() => WithThree(game =>
    {
        game.Within(600, () => Standing() != null);
        var target = Standing()!;
        var place = target.CurrentPosition;
        RMap.FlyTo(place, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(target.ID) != null);
        game.Seconds(1);
        RMapEntityManager.I.GetEntity(target.ID)!.OnClick();
        game.Seconds(.5f);
        Tour.Add("scout-line-up-1-orders");
        game.Click(game.All("oushu")[0].Children.First(button => button.Active));
        game.Seconds(.7f);
        Tour.Add("scout-line-up-2");
        if (game.IsShown("ButtonGroup/BtnGreenM1")) game.Click("ButtonGroup/BtnGreenM1");
        game.WaitFor<UIInvestigationResults>();
        game.Seconds(1);
        Tour.Add("scout-line-up-3-report");
        Assert.Equal(LocalizationMgr.Get("Map_Scout_Lineup"), game.Text("Content/Title1/Text"));

        // The letter about it says so, too.
        game.Player.Raise(new ScoutReportFiled(target.ID));
        PopupManager.I.ClearAllDeepUI();
        LMail.I.MailBoxListReq();
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypeReport)!;
        game.Within(10, () => box.Mails.Any(mail => mail.title.mailCfgID == ReportTemplate.Scouted));
        UIMail.OpenMail(box.Mails.First(mail => mail.title.mailCfgID == ReportTemplate.Scouted));
        game.Seconds(1);
        Tour.Add("scout-line-up-4-letter");
        Assert.Equal(LocalizationMgr.Get("Map_Scout_Lineup"), game.Text("mail_scout_troops(Clone)/Title/Text"));

        static EntityInfo? Standing() => LMapEntityManager.I.FindEntityInView(entity =>
            entity is { PlayerTroop: not null, IsPlayerSelfOwned: false, IsMoving: false });
    });

    [Fact]
    public void Who_would_rather_keep_his_shield_stays_at_the_window_of_the_city() => WithThree(game =>
    {
        var home = game.Player.City.Place!;
        LookAtCity(game, game.Feature<NeighbourFeature>().All.MinBy(lord => game.Feature<CityFeature>().HomeOf(lord).DistanceTo(home))!);
        Assert.True(LPlayer.I.ShieldOpen);

        game.Click("Cont1/BtnReinforce");
        game.Click("ButtonGroup/BtnBlueM1");
        game.Click("Cont1/BtnReinforce");
        Assert.False(UIMainPopup.I!.LineUp.IsChoosing);

        game.Click("ButtonGroup/BtnRedM1");
        game.Within(2, () => UIMainPopup.I.LineUp.IsChoosing && !WndMgr.IsUIShow<UIPlayerOtherCityPopup>());
    });

    [Fact]
    public void No_order_goes_to_a_target_that_has_changed_meanwhile() => WithThree(game =>
    {
        const int firstMine = 13340101;
        var wild = game.Feature<WildFeature>();
        var cities = game.Feature<CityFeature>();
        var home = game.Player.City.Place!;
        var mine = wild.Near(home, 800, thing => thing.Row == firstMine).First();
        var monster = wild.Near(home, 60, thing => thing is { IsPoint: false, Level: 1 }).First();
        var lord = game.Feature<NeighbourFeature>().All.MinBy(lord => cities.HomeOf(lord).DistanceTo(home))!;
        long city = MapIds.CityOf(lord.Id);

        // While the window of the target is open.
        Look(game, monster);
        wild.Remove(monster);
        Expect("ERRCODE_entitynotfound", () => !WndMgr.IsUIShow<UINpcTroopPopup>());

        foreach (var (band, window) in ((int, Type)[])[(Golem, typeof(UIRallyBattleNpcPop)), (NestGuard, typeof(UIDragonNestGuardPopup))])
        {
            var target = wild.Place(home, 20, band, 1, TimeSpan.FromHours(1))!;
            Look(game, target);
            Assert.NotNull(PopupManager.I.FindPopup(window));
            wild.Remove(target);
            Expect("ERRCODE_entitynotfound", () => PopupManager.I.FindPopup(window) == null);
        }

        LookAtCity(game, lord);
        Shield(true);
        game.Within(5, () => LMapEntityManager.I.GetEntityInfo(city)!.PlayerCity!.ShieldOpen);
        game.Click("Cont1/BtnReinforce");
        Assert.Equal(LocalizationMgr.Get("TIP_cant_attack_shield"), game.Toast);
        game.Click("TitleBar/CloseBtn");

        // While the line-up is being chosen.
        Shield(false);
        game.Within(5, () => !LMapEntityManager.I.GetEntityInfo(city)!.PlayerCity!.ShieldOpen);
        Choose(city, MarchActAttack);
        Shield(true);
        Expect("TIP_cant_attack_shield", () => !UIMainPopup.I!.LineUp.IsChoosing);

        Look(game, mine);
        game.Click("Button/NoPeopleGatherBtn");
        game.Seconds(.5f);
        wild.Keep(wild.Find(mine.Id)! with { Visitor = new(game.Player.Id, 1) });
        Expect("ERRCODE_gatherhastroop", () => !UIMainPopup.I!.LineUp.IsChoosing);

        Assert.Empty(game.Recorder.All<NewTroopReq>());

        void Shield(bool isUp)
        {
            cities.Change(lord.Id, state => isUp ? state.Shielded(game.Player.NowMilliseconds, TimeSpan.FromHours(1)) : new());
            game.Feature<MapViewFeature>().Tell();
        }

        void Choose(long target, MarchAct act)
        {
            UIMainPopup.I!.StartDispatchTroop(new MarchArgs { targetId = target, act = act });
            Assert.True(UIMainPopup.I.LineUp.IsChoosing);
        }

        void Expect(string words, Func<bool> isClosed)
        {
            game.Feature<MapViewFeature>().Tell();
            game.Within(5, isClosed);
            Assert.Equal(LocalizationMgr.Get(words), game.Toast);
        }
    });
}
