using static Testing.ThreeLineups;

namespace Testing;

/// <summary>Several line-ups that are on the map at the same time, and the information about each.</summary>
public sealed class LineupMarchTests
{
    [Fact]
    public void Three_line_ups_hunt_gather_and_camp_at_once_and_each_follows_its_orders() => WithThree(game =>
    {
        var home = game.Player.City.Place!;
        long soldiers = game.Player.Lineups.All.Sum(troop => troop.SoldierCount) + game.Player.Lineups.Reserve;

        Look(game, game.GoldMine());
        game.Click("Button/NoPeopleGatherBtn");
        Send(game, Gatherer);
        game.Within(120, () => TroopOf(Gatherer) is { IsGathering: true });

        var camp = home.Moved(20, -14).WorldPosition;
        SendTo(game, camp, Camper);
        game.Within(30, () => TroopOf(Camper) is { IsMoving: false });

        Look(game, game.WeakMonster());
        game.Click("ContentDetail/Image/BtnGather");
        Send(game, lineup: 0);
        game.Seconds(.5f);
        Tour.Add("three-1-out");
        var cells = game.All("MarList/animation/ScrollView/Content/Item(Clone)");
        Assert.Equal(3, cells.Length);

        // A touch beside the list reaches the map.
        var step = game.PositionOf(cells[2]) - game.PositionOf(cells[1]);
        Assert.DoesNotContain("MarList", GameDriver.HitAt(game.PositionOf(cells[2]) + step) ?? "");
        game.Within(60, () => TroopOf(0) == null);

        // The list finds the camping line-up, which is sent on, while the other one keeps gathering.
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

        // Each can be recalled: one through its commands, the other through the window of the mine.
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
    public void Orders_given_in_quick_succession_go_to_different_line_ups() => WithThree(game =>
    {
        game.Script.Delay<LineupsNtf>(3, times: 9);
        game.Script.Delay<OneLineupNtf>(3, times: 9);
        game.Script.Delay<NewTroopAck>(3, times: 2);
        for (int order = 1; order <= 2; order++)
        {
            MarchOrders.Give(new() { targetPosition = game.FindFreeSpotNearHome(20 * order, 20, radius: 5), act = MarchActMove });
            game.Seconds(.5f);
            game.Click(MarchButton);
        }

        game.Seconds(1);
        Assert.Equal(2, game.Player.Marches.All.DistinctBy(march => march.Lineup).Count());
    });

    [Fact]
    public void The_card_of_a_line_up_leads_to_it_on_the_map() => WithThree(game =>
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
    public void A_player_looking_elsewhere_is_told_what_their_line_up_won() => WithThree(game =>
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
    public void A_line_up_that_returned_while_disconnected_is_no_longer_on_the_map() => WithThree(game =>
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
    public void An_escort_moves_with_its_convoy_and_a_digging_troop_is_hidden() => Play.AtStage(9, game =>
    {
        const long convoy = 900_001, escort = 900_002, digger = 900_003;
        game.GoToMap();
        var home = game.Player.City.Place!;
        var (start, end) = (home.Moved(-8, -12), home.Moved(8, -12));
        var way = new MoveInfo
        {
            startCoord = start, startTime = game.Player.NowMilliseconds, path = [new() { endCoord = end, speed = 1 }],
        };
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
}
