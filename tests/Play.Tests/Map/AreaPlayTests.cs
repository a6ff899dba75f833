using Skeln.Map;

namespace Testing;

/// <summary>An alliance captures an area, from the fight with its guards to the gold it yields.</summary>
public sealed class AreaPlayTests
{
    static AllianceWarGameData War => AllianceGameData.I.AllianceWarData;

    /// <summary>Opens the window of a visible area.</summary>
    static void OpenWindow(PlayDriver game, long area)
    {
        game.ClickOnMap(area);
        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(1);
    }

    [Fact]
    public void A_player_whose_alliance_holds_no_area_is_led_to_the_nearest() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Click("Root/TopBar/Tab/tabs/tab3");
        game.Click("NoHaveBtn");

        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(1);
        Tour.Add("areas-0-nearest");
    }, window: true);

    [Fact]
    public void Attacking_an_area_after_the_map_was_dragged_away_returns_to_it_first() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        game.GoToMap();
        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.First(row => row.Level == 1 && areas.Peek(row.Id).IsGuarded);
        long id = AreaFeature.IdOf(row.Id);
        Open(game, row);

        var free = new Vector2(.45f, .8f) * new Vector2(Platform.Screen.Width, Platform.Screen.Height);
        while (LMapEntityManager.I.Contains(id))
        {
            game.Press(free);
            game.MoveTo(free - new Vector2(0, 700));
            game.Release();
            game.Seconds(1);
        }

        game.Click("BtnGroup/AttackBtn");
        game.Within(5, () => LMapEntityManager.I.Contains(id));
        Assert.False(UIMainPopup.I!.LineUp.IsSelecting);
        game.Seconds(1);
        game.Click("BtnGroup/AttackBtn");
        game.Within(2, () => UIMainPopup.I.LineUp.IsSelecting);
    });

    [Fact]
    public void A_member_conquers_an_area_for_the_alliance() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        game.GoToMap();

        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.First(row => row.Level == 1 && areas.Peek(row.Id).IsGuarded);
        long id = AreaFeature.IdOf(row.Id);
        game.Within(10, () => War.GetCentralCityInfo(row.Id) != null);
        Open(game, row);
        Tour.Add("areas-1-guards");

        int level = game.Player.Techs.CastleLevel;
        game.SetLevel(Cfg.TechType.Castle, 1);
        game.Click("BtnGroup/AttackBtn");
        game.Within(5, () => game.Toast == LocalizationMgr.Format("ERRCODE_unionwaroccupylimitlevel", areas.BuildingOf(row).LevelRequest));
        game.SetLevel(Cfg.TechType.Castle, level);
        OpenWindow(game, id);

        // Other players have already worn the guards down.
        areas.Open(row.Id).GuardsLost = 5_900;
        areas.Open(row.Id).HurtAt = game.Player.NowMilliseconds;
        areas.Notify(row.Id);
        game.Seconds(.5f);
        game.Click("BtnGroup/AttackBtn");
        game.Seconds(1);
        Tour.Add("areas-2-sending");
        game.Click("Button/btn_ye");
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        game.Within(150, () => War.GetCentralCityInfo(row.Id)!.IsSelfAllianceOccupying);
        game.Seconds(2);
        Tour.Add("areas-3-taking");
        OpenWindow(game, id);
        Tour.Add("areas-4-taking");
        game.Click("BtnGroup/RankBtn");
        game.WaitFor<UIAllianceWarNpcDamageRank>();
        game.Seconds(1);
        Tour.Add("areas-5-damage");
        PopupManager.I.ClosePopup<UIAllianceWarNpcDamageRank>();

        PopupManager.I.ShowPanel<UIAllianceWarRank>(War.GetCentralCityInfo(row.Id));
        game.WaitFor<UIAllianceWarRank>();
        game.Seconds(1);
        Tour.Add("areas-b-ranking");
        PopupManager.I.ClosePopup<UIAllianceWarRank>();

        // An hour later, the area belongs to the alliance.
        areas.SetOwner(game.Player, row.Id, LPlayer.I.UnionID, game.Player.NowMilliseconds);
        game.Within(5, () => War.IsOwnerCentralCityInfo(row.Id));
        game.Seconds(2);
        Tour.Add("areas-6-ours");

        // Its defenders are inside the building, so they can't be clicked.
        var garrison = RMapEntityManager.I.GetEntityModule(MapUnitPlayerTroop)!.Entities.Where(troop =>
            troop.EntityInfo?.PlayerTroop?.defend?.ID == id).ToArray();
        Assert.True(garrison.Length > 1);
        Assert.DoesNotContain(garrison, troop => troop.IsHitBy(troop.Position));
        OpenWindow(game, id);
        Tour.Add("areas-7-ours");
        game.Click("BtnGroup/GarrisonBtn");
        game.WaitFor<UIAllianceWarCollect>();
        game.Seconds(1);
        Tour.Add("areas-8-inside");
        game.Click("TipBtn");
        game.Within(2, () => WndMgr.IsUIShow<UIBubbleTip>());
        game.Seconds(.5f);
        Tour.Add("areas-8-speed");
        PopupManager.I.ClosePopup<UIAllianceWarCollect>();

        PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Seconds(1);
        Tour.Add("areas-9-forts");
        game.Click("Root/TopBar/Tab/tabs/tab3");
        game.Seconds(1);
        Tour.Add("areas-a-list");
        PopupManager.I.ClosePopup<UIAllianceWarTerritoryList>();

        PopupManager.I.ShowPanel<UIAllianceWarNpcReward>(
            new UIAllianceWarNpcRewardData { rewardCfgId = War.GetCentralCityInfo(row.Id)!.BuildingCfg!.NPCWarReward });
        game.WaitFor<UIAllianceWarNpcReward>();
        game.Seconds(1);
        Tour.Add("areas-c-prizes");
        PopupManager.I.ClosePopup<UIAllianceWarNpcReward>();

        // From another tab, the list opens the map of areas, even if the player had left the map there.
        for (int visit = 0; visit < 2; visit++)
        {
            game.Click("Menu/Train");
            game.Seconds(1);
            PopupManager.I.ShowPanel<UIAllianceWarTerritoryList>();
            game.WaitFor<UIAllianceWarTerritoryList>();
            game.Click("Root/TopBar/Tab/tabs/tab3");
            game.Seconds(.5f);
            game.Click("ShowMapBtn/Icon");
            game.Within(5, () => WndMgr.IsUIShow<UIAllianceWarArea>());
            game.Seconds(3);
            Assert.True(UIMainPopup.I!.Parchment.IsVisible);
            Assert.True(WndMgr.IsUIShow<UIAllianceWarArea>());
        }

        Tour.Add("areas-d-map");

        // The first click on "Attack" only moves the camera to the building, and the window stays open for the next.
        var next = areas.Rows.First(other => other.Level == 1 && areas.Peek(other.Id).IsGuarded);
        PopupManager.I.ShowPanel<UIAllianceWarBuilding>(War.GetCentralCityInfo(next.Id));
        game.WaitFor<UIAllianceWarBuilding>();
        game.Seconds(.5f);
        game.Click("BtnGroup/AttackBtn");
        game.Within(5, () => !WndMgr.IsUIShow<UIAllianceWarArea>());
        game.Seconds(1);
        Tour.Add("areas-e-there");
        Assert.NotNull(PopupManager.I.FindPopup<UIAllianceWarBuilding>());
        game.Click("BtnGroup/AttackBtn");
        game.Within(10, () => game.Toast == LocalizationMgr.Get("World_no_lineup")); // The only line-up is holding the other area.
        game.Seconds(.5f);
        Tour.Add("areas-e-attack");
        Assert.Null(PopupManager.I.FindPopup<UIAllianceWarBuilding>());
        Assert.False(game.IsShown("Cont/SelectedBg"));
    }, window: true);

    [Fact]
    public void A_player_looking_elsewhere_is_told_that_the_battle_is_won_and_the_area_is_held() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.First(row => row.Level == 1 && areas.Peek(row.Id).IsGuarded);
        MessageMgr.Send(new NewTroopReq { action = MarchActOccupy, targetID = AreaFeature.IdOf(row.Id) });
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        areas.Open(row.Id).GuardsLost = 5_900;
        areas.Open(row.Id).HurtAt = game.Player.NowMilliseconds;

        game.Within(300, () => game.IsShown("Bg/Plain") && game.Text("Bg/Plain/Text") == "Line-up 1's battle is over");
        Tour.Add("area-won-elsewhere");

        game.Click("Menu/Train");
        game.Seconds(2);
        game.Resize(3414, 1920);
        game.Within(10, () => game.All("state_des").Any(label => label.IsActiveInScene && game.Text(label) == "Stationed"));
        game.Seconds(1);
        Tour.Add("area-held-elsewhere");
    }, window: true);

    [Fact]
    public void A_member_rallies_for_an_area_is_warned_and_reads_what_it_yielded() => Play.AtStage(24, game =>
    {
        const long day = TimeSpan.MillisecondsPerDay, week = 7 * day, firstMonday = 4 * day;

        game.JoinAlliance();
        game.GoToMap();

        // Put an altar on the alliance's own land.
        long own = LPlayer.I.UnionID, now = game.Player.NowMilliseconds;
        var altar = CH<CRandomMapUnit>.RawList().First(unit => unit.Type == 2);
        var altarPlace = new Coord { X = altar.PositionTuple.X, Z = altar.PositionTuple.Z };
        var cell = LandFeature.CellOf(altarPlace);
        game.Feature<LandFeature>().Claim(new(
            own, cell, LandArea.Around(cell, 75_000, 75_000), 1, IsSrc: true, IsTemp: false, UnionTerritoryType.Fort));
        RMap.JumpIntoTargetPosition(altarPlace.X / 1000, altarPlace.Z / 1000 - 15, null, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(altar.Id) != null);
        game.Seconds(2);
        game.ClickOnMap(altar.Id);
        game.WaitFor<UIAltarBuilding>();
        game.Seconds(1);
        Tour.Add("areas-e-altar");
        Assert.Contains(LAllianceMgr.I.GetUnionName(), game.Text("Content/Alliance/Name"));
        PopupManager.I.ClosePopup<UIAltarBuilding>();

        // Start a rally against an area with guards.
        var areas = game.Feature<AreaFeature>();
        var guarded = areas.Rows.First(row => row.Level == 1 && areas.Peek(row.Id).IsGuarded);
        Open(game, guarded);
        game.Click("Top/InfoBtn");
        game.Seconds(1);
        Tour.Add("areas-f-rules");
        game.Back();
        game.Seconds(.5f);
        game.Click("BtnGroup/AssembleBtn");
        game.Seconds(1);
        Tour.Add("areas-g-rally");
        game.Click("Button/btn_ye");
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        PopupManager.I.ShowPanel<UIRallyList>();
        game.Within(5, () => game.IsShown("LeftInfo/Name"));
        game.Seconds(.5f);
        Tour.Add("areas-h-rallies");
        Assert.Contains(LocalizationMgr.Get(CH<CR8NpcTroopClass>.I(RallyGameData.I.GetAllRally().Find(rally =>
            rally.IsPlayerSelf)!.TargetDetail!.CentralCity!.BuildingCfg!.NPCTroop[0])!.LcName!.Txt), game.Text("LeftInfo/Name"));
        game.Back();

        // Send the letters about last week's gains, and about the gold that another alliance has left behind.
        var held = areas.Rows.First(row => row.Level == 1 && row != guarded);
        var lost = areas.Rows.First(row => row.Level == 1 && row != guarded && row != held);
        long thisWeek = (now - firstMonday) / week;
        long monday = firstMonday + thisWeek * week;
        areas.SetOwner(game.Player, held.Id, own, monday - 3 * day);
        game.Player.AreaPoints.Add(500, thisWeek - 1);
        game.Player.Raise(new AreaWeekOver());
        areas.SetOwner(game.Player, lost.Id, game.Feature<NeighbourFeature>().Alliances.First(card => card.Id != own).Id, now - 2 * day);
        game.Player.AreaPoints.Add(500, thisWeek);
        areas.SetOwner(game.Player, lost.Id, own, now);
        foreach (int template in new[] { ReportTemplate.WarWeek, ReportTemplate.WarSpoils })
        {
            LMail.I.MailBoxListReq();
            game.Within(5, () => LetterOf(template) != null);
            UIMail.OpenMail(LetterOf(template)!);
            game.Seconds(2);
            Tour.Add($"areas-i-letter-{template}");
            game.Back();
            game.Seconds(1);
        }

        PopupManager.I.ClearAllLayer();

        // The area has lost its protection, and an attack is on its way.
        areas.Open(held.Id).PeaceUntil = 0;
        game.Player.Raise(new AreaRaidComes(game.Player.Day));
        game.Within(5, () => game.IsShown("AlarmBtn"));
        game.Seconds(1);
        Tour.Add("areas-j-warned");
        game.Click("AlarmBtn");
        game.WaitFor<UIAttackAlert>();
        game.Seconds(1);
        Tour.Add("areas-k-warning");

        // The warning disappears when the alliance gives the area up.
        game.Back();
        game.Within(2, () => game.IsShown("AlarmBtn"));
        areas.SetOwner(game.Player, held.Id, allianceId: 0, game.Player.NowMilliseconds);
        game.Within(2, () => !game.IsShown("AlarmBtn"));
    }, window: true);

    [Fact]
    public void An_area_under_attack_can_be_retaken_even_with_too_low_a_castle_to_conquer_it() => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        game.GoToMap();
        var areas = game.Feature<AreaFeature>();
        var row = areas.Rows.MaxBy(row => areas.BuildingOf(row).LevelRequest)!;
        Assert.True(areas.BuildingOf(row).LevelRequest > game.Player.Techs.CastleLevel);
        areas.SetOwner(game.Player, row.Id, LPlayer.I.UnionID, time: 0);
        var area = areas.Open(row.Id);
        area.TakerId = game.Feature<NeighbourFeature>().Alliances.First(card => card.Id != LPlayer.I.UnionID).Id;
        area.TakenAt = game.Player.NowMilliseconds + 3_600_000;
        areas.Notify(row.Id);
        game.Feature<ShieldFeature>().Break(game.Player);
        Open(game, row);

        game.Click("BtnGroup/AttackBtn");
        game.Seconds(1);
        game.Click("Button/btn_ye");

        game.Within(5, () => game.Player.Marches.All.Count == 1);
    });

    static MailData? LetterOf(int template) =>
        LMail.I.GetMailBoxCacheController(MailBoxTypeUnion)?.Mails.FirstOrDefault(mail => mail.title.mailCfgID == template);

    static void Open(PlayDriver game, CUnionWarArea row)
    {
        RMap.JumpIntoTargetPosition(row.BuildingCoordX, row.BuildingCoordY - 15, null, forceMoving: true);
        game.Within(10, () => RMapEntityManager.I.GetEntity(AreaFeature.IdOf(row.Id)) != null);
        game.Seconds(2);
        OpenWindow(game, AreaFeature.IdOf(row.Id));
    }
}
