namespace Testing;

/// <summary>How a member of an alliance finds, joins and starts rallies.</summary>
public sealed class RallyPlayTests
{
    const int Golem = NpcTroopClass.RuinMonster;

    static bool IsSettled => RMapEntityManager.I.GetEntity(LPlayer.I.MainCityID) != null;

    static void InAlliance(Action<PlayDriver> test) => Play.AtStage(24, game =>
    {
        game.JoinAlliance();
        game.Click("Menu/World");
        game.Within(20, () => IsSettled && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(1);
        test(game);
    }, window: true);

    [Fact]
    public void A_rally_can_be_joined_from_the_list_and_opened_from_the_chat() => InAlliance(game =>
    {
        game.Within(15, () => RallyGameData.I.GetAllRally().Count > 0);
        game.Seconds(1);
        Tour.Add("rally-0-button");
        game.Click("MassBtn");
        game.WaitFor<UIRallyList>();
        game.Seconds(.5f);
        Tour.Add("rally-1-list");

        game.Click("Item/Button");
        game.WaitFor<UIRallyTroop>();
        Tour.Add("rally-2-members");
        game.Click("Root/tabs/tab2");
        game.Seconds(.4f);
        Tour.Add("rally-3-target");
        game.Click("Root/tabs/tab1");
        game.Seconds(.4f);

        // The rally may have left since it was listed or shared in the chat.
        var shown = PopupManager.I.FindPopup<UIRallyTroop>()!.GetRallyData()!;
        var state = shown.rallyState;
        shown.rallyState = RallyStateMarching;
        game.Click(game.All("Grid/Item5/Add")[0]);
        Assert.Equal("Nobody can join this rally any more", game.Toast);
        shown.rallyState = state;

        game.Click(game.All("Grid/Item5/Add")[0]);
        game.Seconds(1.5f);
        Tour.Add("rally-4-strip");

        // Only the first line-up without a leader is animated.
        var free = game.All("content/LineUpItem(Clone)/Add").Select(plus => plus.Transform).ToArray();
        game.Within(2, () => free[0].LocalScale.X > 1.05f);
        Assert.All(free.Skip(1), other => Assert.Equal(1, other.LocalScale.X));

        // After choosing another line-up, the player learns that the rally is about to leave.
        foreach (var rally in RallyGameData.I.GetAllRally())
            rally.rallyStateEndTS = GameTime.Time - TableSet.RallyGracePeriod;
        game.Click("content/LineUpItem(Clone)");
        Assert.Equal("You won't arrive before the rally leaves", FloatTips.UIInstance.CurrentText);
        game.Click("Button/btn_ye");
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelfJoined));
        game.Seconds(2);
        Tour.Add("rally-5-joined");

        // A rally that is shared in the alliance's chat opens the same window.
        PopupManager.I.ClearAllDeepUI();
        UIChatHelper.ShareRallyToJoin(RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelfJoined)!);
        LAllianceMain.ShowHome();
        game.Within(10, () => game.All("coordShareContent").Any(card => card.IsActiveInScene));
        game.Seconds(.5f);
        Tour.Add("rally-called");
        Assert.Contains(game.All("union_system_msg(Clone)/sp_qipao/lab"), notice =>
            notice.Get<Text>().Value.StartsWith("Alliance: ", StringComparison.Ordinal));
        game.Click(game.All("coordShareContent").First(card => card.IsActiveInScene));
        game.WaitFor<UIRallyTroop>();
        game.Seconds(.5f);
        Tour.Add("rally-called-open");
    });

    [Fact]
    public void A_player_marching_with_a_friends_rally_sees_its_fight() => InAlliance(game =>
    {
        game.Within(15, () => RallyGameData.I.GetAllRally().Exists(rally => !rally.IsClosed));
        var rally = RallyGameData.I.GetAllRally().First(rally => !rally.IsClosed);
        RallyGameData.I.RequestJoinRally(LineUpGameData.I.LineUpDataList[0], rally.rallyTroopID, 0, lineupIndex: 0);
        game.Within(900, () => RallyGameData.I.GetRallyInfo(rally.rallyTroopID) is { rallyState: RallyStateBattling });

        var place = rally.TargetDetail.Position;
        RMap.FlyTo(place, forceMoving: true);

        // Both sides are visible, even though the client has only just received the monster.
        game.Within(10, () => RMapEntityManager.I.GetEntity(rally.rallyTroopID) is { } troop
            && RMapEntityManager.I.GetEntity(troop.EntityInfo!.TargetId()) is { } monster
            && Vector3.Distance(troop.VisualPosition, monster.VisualPosition) > 4);
        game.Seconds(1);
        Tour.Add("rally-6-fight");
        game.Within(60, () => game.IsShown("result(Clone)/Outcome"));
        game.Seconds(.5f);
        Tour.Add("rally-6-over");
    });

    [Fact]
    public void Even_a_lot_of_loot_is_shown_beside_the_buttons_in_a_tall_window() => InAlliance(game =>
    {
        game.Resize(1080, 1920);
        game.Seconds(1);
        TypIDVal gold = new() { typ = "vm", ID = Cfg.CfgConst.GoldId, val = 123456 };

        UIFightHead.I.ShowResult(LPlayer.I.GetMainCityPosition(), isVictory: true, [gold, gold, gold, gold]);
        game.Seconds(1);

        const string spoils = "result(Clone)/Outcome/Spoils", horn = "MassBtn";
        Assert.InRange(game.PositionOf(horn).X - game.PositionOf(spoils).X, HalfWidth(spoils) + HalfWidth(horn), float.MaxValue);
        Tour.Add("victory-spoils");

        float HalfWidth(string path)
        {
            var rect = game.All(path)[0].RectTransform;
            return rect.Rect.Width * rect.LocalScale.X / 2;
        }
    });

    [Fact]
    public void A_rally_that_was_left_no_longer_appears_among_the_players_troops() => InAlliance(game =>
    {
        game.Within(15, () => RallyGameData.I.GetAllRally().Exists(rally => !rally.IsClosed));
        var rally = RallyGameData.I.GetAllRally().Last(rally => !rally.IsClosed);
        RallyGameData.I.RequestJoinRally(LineUpGameData.I.LineUpDataList[0], rally.rallyTroopID, 0, lineupIndex: 0);
        game.Within(900, () => LMapEntityManager.I.GetEntityInfo(rally.rallyTroopID)?.RallyTroop?.PlayerSelfTroop != null);
        game.Seconds(1);
        Assert.Single(Troops());

        // Only the line-up on its way home remains.
        MessageMgr.Send(new RallyQuitReq { rallyTroopID = rally.rallyTroopID });
        game.Seconds(1);
        Assert.Single(Troops());

        SceneObject[] Troops() => game.All("MarList/animation/ScrollView/Content/Item(Clone)");
    });

    [Fact]
    public void A_rally_that_ended_while_disconnected_leaves_the_list_at_once() => InAlliance(game =>
    {
        const long over = 1;
        game.Player.Send(new RallyNtf { rally = new() { rallyTroopID = over } });
        game.Within(2, () => RallyGameData.I.GetRallyInfo(over) != null);
        RallyGameData.I.StopTimer();

        game.ResumeWithoutConnection();

        Assert.Null(RallyGameData.I.GetRallyInfo(over));
    });

    [Fact]
    public void Once_the_days_chests_are_used_up_spending_a_horn_asks_for_confirmation() => InAlliance(game =>
    {
        game.Player.RallyGains.Day = game.Player.Day;
        game.Player.RallyGains.Paid = (int)Game.Config.MetaConfig.RallyJoinMaxTimes;
        RallyGameData.I.RequestRallyList();
        game.Within(5, () => RallyGameData.I.RallyJoinCount == game.Player.RallyGains.Paid);
        var golem = game.PlaceMonster(Golem);
        game.Feature<MapViewFeature>().SendUpdates();
        game.Within(5, () => RMapEntityManager.I.GetEntity(golem.Id) != null);

        UI.RallyOrders.Start(golem.Id, power: 0);

        game.WaitFor<UIMsgBox>();
        Assert.Equal(LocalizationMgr.Get("Rally_without_chests"), game.Text("Content/TxtInfo"));
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(2, () => game.IsShown("Button/btn_ye"));
    });

    [Fact]
    public void A_player_starts_their_own_rally_at_a_monster() => InAlliance(game =>
    {
        var golem = game.PlaceMonster(Golem);
        game.Feature<MapViewFeature>().SendUpdates();
        game.Within(5, () => RMapEntityManager.I.GetEntity(golem.Id) != null);
        var figure = RMapEntityManager.I.GetEntity(golem.Id)!;
        Assert.True(figure.IsHitBy(figure.Position + new Vector3(3, 0, 8)), "A tap on a golem's chest must hit the golem.");
        figure.OnClick();
        game.WaitFor<UIRallyBattleNpcPop>();
        game.Seconds(.5f);
        Tour.Add("rally-6-monster");
        game.Click("Root/AutomaticBtn");
        game.WaitFor<UIAutoRallymatic>();
        Tour.Add("rally-7-automatic");
        game.Click("Root/Title/CloseBtn");
        game.Seconds(.5f);
        game.Click("Root/MassBtn");
        game.Seconds(1);
        if (UIMsgBox.CheckMsgBoxState()) game.Click("ButtonGroup/BtnRedM1");
        game.Seconds(1);
        Tour.Add("rally-8-strip");
        game.Click("Button/btn_ye");
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        game.Seconds(1);

        PopupManager.I.ShowPanel<UIRallyTroop>(
            new UIRallyTroopData { rally = RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf)! });
        game.Within(90, () => RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf)!.troops.Count > 2);
        game.Seconds(.5f);
        Tour.Add("rally-9-own");

        // The list finds the rally's line-up wherever the camera is.
        PopupManager.I.ClearAllDeepUI();
        var far = RMap.ViewCenter + new Vector3(300, 0, 0);
        RMap.FlyTo(far, forceMoving: true);
        game.Seconds(3);
        PopupManager.I.ShowLayer<UIFormation>();
        game.WaitFor<UIFormation>();
        game.Click("Team1/objBtnState");
        var own = RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf)!;
        game.Within(10, () =>
            Vector3.Distance(RMap.ViewCenter, LMapEntityManager.I.GetEntityInfo(own.rallyTroopID)!.CurrentPosition) < 20);
    });

    [Fact]
    public void The_search_finds_a_target_for_a_rally() => InAlliance(game =>
    {
        PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Gather });
        game.WaitFor<UISearchPopup>();
        game.Seconds(.5f);
        Tour.Add("search-rally");

        // Higher levels unlock later, and the search says when.
        game.Click("LVSlider/BtnAdd");
        Assert.Equal("Level 2 opens at stage 28", game.Toast);
        Assert.Equal(1, LSearch.I.SearchLevel);
        game.Click("Button/BtnSearch");
        game.Within(10, () => WndMgr.IsUIShow<UISearchArrow>());

        var golem = RMapEntityManager.I.Entities.Select(entity => entity.EntityInfo).First(info => info?.NpcTroop?.npcTroopID == Golem)!;
        Assert.Equal(LSearch.I.SearchLevel, golem.NpcTroop!.Level);
        Assert.True(Vector3.Distance(golem.Position, RMap.ViewCenter) < 5);

        PopupManager.I.ShowPanel<UIInitiateRally>(new UIInitiateRallyData { entityId = golem.ID });
        game.WaitFor<UIInitiateRally>();
        for (int press = 0; press < 2; press++) game.Click("Slider/AddBtn");
        game.Seconds(.5f);
        Tour.Add("rally-time");
        game.Click("Content/RightBtn");
        game.Seconds(1);
        game.Click("Button/btn_ye");
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));

        var rally = RallyGameData.I.GetAllRally().Find(rally => rally.IsPlayerSelf)!;
        Assert.Equal(3600_000, rally.EndTime - rally.BeginTime);
        game.Seconds(1);
        game.Click("MarList/animation/ScrollView/Content/Item(Clone)");
        game.WaitFor<UIRallyTroop>();
        Assert.True(IsMarked());
        game.Click("Root/Title/CloseBtn");
        game.Seconds(1);
        Tour.Add("rally-waits");
        Assert.False(IsMarked());

        bool IsMarked() => RMapEntityManager.I.GetEntity(rally.rallyTroopID)!.Root.ActorNode!.AllBelow<Transform>()
            .Any(node => node.SceneObject.Name.StartsWith("Selected_ring"));
    });

    [Fact]
    public void The_search_reopens_with_its_last_choice_and_a_second_click_on_the_tab_repeats_it() => InAlliance(game =>
    {
        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        game.Click("Content/tab2");
        game.Seconds(.3f);
        game.Click("Scroll2/SearchBar/Grid/Btn2");
        game.Seconds(.3f);
        game.Click("Popup1/Unlock/Button/BtnSearch");
        game.Within(10, () => WndMgr.IsUIShow<UISearchArrow>());
        game.Seconds(1.5f);

        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        game.Seconds(.5f);
        Assert.Equal((SearchTargetType.ST_Resource, 1), (LSearch.I.Type, LSearch.I.Choose));
        Tour.Add("search-again");

        game.Click("Menu/World");
        game.Within(10, () => !PopupManager.I.IsOnTop<UISearchPopup>());
        Assert.Equal(2, game.Recorder.All<SearchMapUnitReq>().Count());
    });

    [Fact]
    public void A_choice_changed_before_the_search_has_ended_is_used_for_the_next_search() => InAlliance(game =>
    {
        game.Script.Delay<SearchMapUnitAck>(1);
        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        game.Click("Content/tab2");
        game.Seconds(.5f);
        game.Click("Popup1/Unlock/Button/BtnSearch");
        game.Click("Scroll2/SearchBar/Grid/Btn2");
        game.Within(10, () => !PopupManager.I.IsOnTop<UISearchPopup>());
        game.Seconds(1.5f);

        game.Click("Menu/World");
        game.WaitFor<UISearchPopup>();
        game.Seconds(.5f);
        game.Click("Popup1/Unlock/Button/BtnSearch");
        game.Within(10, () => !PopupManager.I.IsOnTop<UISearchPopup>());

        Assert.Equal(LSearch.I.CurrItem!.Data.Id, game.Recorder.All<SearchMapUnitReq>().Last().searchID);
    });

    [Fact]
    public void The_search_says_when_a_kind_opens_and_leads_towards_it() => InAlliance(game =>
    {
        PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = SearchTargetType.ST_Resource, SearchIndex = 3 });
        game.WaitFor<UISearchPopup>();
        game.Seconds(.5f);
        Tour.Add("search-locked");
        Assert.Contains("Stage 35", game.Text("Lock/Text"));

        game.Click("Lock/BtnGo");
        game.Within(5, () => !PopupManager.I.IsOnTop<UISearchPopup>() && game.IsShown("Left_Top/Head"));
        game.Seconds(1);
        Tour.Add("search-locked-go");
    });

    [Fact]
    public void Tour_of_the_other_targets() => InAlliance(game =>
    {
        const int guardRow = 13330006, summonedRow = 13330010;
        var wild = game.Feature<WildFeature>();
        var guard = wild.Place(game.Player.City.Place!, 20, guardRow, 1, TimeSpan.FromHours(1))!;
        var summoned = wild.Place(guard.Place, 6, summonedRow, 2, TimeSpan.FromHours(1))!;
        game.Feature<GuardFeature>().Hurt(guard, new FightOutcome(false, .5, 5), [(game.Player, .2)], game.Player.NowMilliseconds);
        var place = guard.Place.WorldPosition;
        RMap.FlyTo(place);
        game.Within(5, () => RMapEntityManager.I.GetEntity(guard.Id) != null && RMapEntityManager.I.GetEntity(summoned.Id) != null);
        game.Seconds(1); // until the map has stopped moving

        game.ClickOnMap(guard.Id);
        game.WaitFor<UIDragonNestGuardPopup>();
        game.Seconds(1);
        Tour.Add("rally-guard-1");
        game.Click("reward/button");
        game.WaitFor<UIDragonNestGuardRewardPopUp>();
        Tour.Add("rally-guard-2-rewards");
        PopupManager.I.ClosePopup<UIDragonNestGuardRewardPopUp>();
        game.Seconds(.5f);
        game.Click("hurt_rank/button");
        game.WaitFor<UIDragonNestGuardDamageRankPopUp>();
        Tour.Add("rally-guard-3-damage");
        PopupManager.I.ClosePopup<UIDragonNestGuardDamageRankPopUp>();
        game.Seconds(.5f);

        game.ClickOnMap(summoned.Id);
        game.WaitFor<UIBattleSummonMonsterPop>();
        game.Seconds(.5f);
        Tour.Add("rally-summoned");
        PopupManager.I.ClosePopup<UIBattleSummonMonsterPop>();

        // The letters about the guard and the scout can be opened.
        var lord = game.Feature<NeighbourFeature>().All.First(lord => !game.Feature<CityFeature>().AreAllied(game.Player, lord.Id));
        MessageMgr.Send(new NewScoutReq { targetID = MapIds.CityOf(lord.Id) });
        game.Within(5, () => game.Player.ScoutReports.Latest.Count > 0);
        game.Seconds(1);
        Tour.Add("scout-report");
        game.Player.Raise(new ScoutReportFiled(MapIds.CityOf(lord.Id), Soldiers: 200));
        PopupManager.I.ClearAllDeepUI();
        LMail.I.MailBoxListReq();
        foreach (var (box, template) in ((MailBoxType, int)[])[(
            MailBoxTypeUnion, ReportTemplate.GuardHurt), (MailBoxTypeReport, ReportTemplate.Scouted)])
        {
            game.Within(10, () => LMail.I.GetMailBoxCacheController(box)!.Mails.Any(mail => mail.title.mailCfgID == template));
            UIMail.OpenMail(LMail.I.GetMailBoxCacheController(box)!.Mails.First(mail => mail.title.mailCfgID == template));
            game.Seconds(1);
            Tour.Add($"letter-{template}");
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.5f);
        }

        // A click on the coordinates of a battle moves the camera there.
        AllianceWarRecordGameData.I.PvpRecordList.Add(new()
        {
            status = PvpStatusFinish, isWin = true, timestamp = GameTime.Time, selfHead = game.Player.Head, selfPower = 4400,
            selfTroopCount = 1200, selfCoord = game.Player.City.Place,
            hostileHead = new() { name = "Tamsin", avatarCfgID = 13010001 }, hostileUnionNickName = "SUN", hostilePower = 3900,
            hostileTroopCount = 950, hostileCoord = guard.Place,
        });
        PopupManager.I.ShowPanel<UIRallyListBattleRecordPanel>();
        game.Seconds(1);
        Tour.Add("rally-records");
        game.Click("item/postext_defender");
        game.Within(5, () => Vector3.Distance(RMap.ViewCenter, guard.Place.WorldPosition) < 2);
        Assert.False(PopupManager.I.AnyPopup);
        WndMgr.Show<UIRallyConfirm>(new UIRallyConfirmArgs { EntityId = summoned.Id });
        game.Seconds(1);
        Tour.Add("rally-confirm");

        // Only one time can be selected, and the player can return to the first.
        foreach (int chosen in new[] { 2, 1 })
        {
            game.Click($"Grid/Toggle{chosen}");
            Assert.Equal([chosen], Enumerable.Range(1, 4).Where(place => game.IsShown($"Grid/Toggle{place}/On")));
        }

        game.Click("ContentDetail/BtnGreenM1");
        game.Seconds(1);
        Assert.True(game.IsShown("Button/btn_ye"));

        // The list shows the guard as the map does.
        MessageMgr.Send(new NewTroopReq { action = MarchActRally, targetID = guard.Id, time = 300_000 });
        game.Within(5, () => RallyGameData.I.GetAllRally().Exists(rally => rally.IsPlayerSelf));
        PopupManager.I.ShowLayer<UIRallyList>();
        game.Within(5, () => game.IsShown("LeftInfo/Guard_head/Icon"));
        game.Seconds(1);
        Tour.Add("rally-guard-4-list");
    });
}
