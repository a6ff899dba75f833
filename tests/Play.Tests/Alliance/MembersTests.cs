using LocalServer.Tests;

namespace Testing;

/// <summary>The window with an alliance's members, and decisions that concern them.</summary>
public sealed class MembersTests
{
    const int Stage = 18;

    [Fact]
    public void A_member_sees_the_leaders_actions_at_once() => Play.AtStage(Stage, game =>
    {
        using var leader = new BareClient(Skeln.AppInfo.EntranceUrl!, () => game.Server.Step());
        long id = leader.LogIn("second").playerID, own = game.Player.Id;
        game.Feature<AssetFeature>().Grant(game.Server.FindPlayer(id)!, Amount.Diamonds(5000));
        leader.Ask(new CreateUnionReq { nickName = "WILL", name = "Willows", lang = 1 });
        game.ChooseName();

        // The main screen already proposes another alliance, but an actual invitation replaces that.
        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
        leader.Ask(new UnionInviteReq { targetPlayerID = own });
        game.Within(5, () => game.Text("Root/Msg/Bg/Text").Contains("Willows"));
        game.Click("Root/Msg/Bg/CheckBtn");
        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        game.Seconds(1);

        leader.Ask(new UnionMemberClassAdjustReq { targetPlayerID = own, targetClassID = CUnionClass.IdOf(4) });
        leader.Ask(new UnionSetOfficialReq { targetID = own, official = 1 });
        leader.Ask(new UpdateUnionNameReq { name = "Poplars" });
        game.Within(5, () => game.Text("middle_left/bg/Name").Contains("Poplars"));
        game.Click("middle_left/btnMembers");
        game.Within(5, () => game.IsShown("Posts/Content/0/Plate/Name"));

        leader.Ask(new RemoveUnionMemberReq { targetPlayerID = own });
        game.Within(5, () => !PopupManager.I.IsOnTop<UIAllianceMain>() && !LPlayer.I.IsPlayerInUnion());
    });

    [Fact]
    public void A_leader_answers_promotion_requests() => Play.AtStage(Stage, game =>
    {
        var alliance = game.FoundAlliance();
        var book = game.Feature<AllianceBookFeature>();
        long[] asking = [.. game.Feature<NeighbourFeature>().All.Where(lord => lord.Alliance == null).Take(2).Select(lord => lord.Id)];
        foreach (long id in asking)
        {
            book.Seat(alliance, id);
            alliance.Find(id)!.WantedRank = 2;
        }

        game.Feature<AllianceFeature>().Notify(alliance);
        game.Seconds(1);

        game.Click("middle_left/btnMembers");
        game.WaitFor<UIAllianceMain>();
        game.Seconds(1);
        Tour.Add("alliance-members-asking");
        game.Click("ApplicationBtn");
        game.WaitFor<UIAllianceReview>();
        game.Seconds(1);
        Tour.Add("alliance-requests-rank");
        game.Click(game.All("CH")[0]);
        game.Within(5, () => game.All("CH").Length == 1);

        // The second click of a double click.
        game.Click("CH");
        game.Seconds(1);
        game.Click("Wrong");

        game.Within(5, () => !game.IsShown("CH"));
        Assert.Equal([2, 1], asking.Select(id => LAllianceMain.I.Own.Find(id)!.Cls));
        Assert.Equal(0, LAllianceMgr.I.RequestCount);
    }, window: true);

    [Fact]
    public void Leaving_the_alliance_above_the_road_doesnt_open_the_board() => Play.AtStage(Stage, game =>
    {
        game.FoundAlliance();
        game.Seconds(1);
        if (MainTabs.Current != MainMenuConst.TRAIN) game.Click("MenuRoot/Menu/Train");
        game.Seconds(1);

        // Opens the page as the ranking of alliances does.
        PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        game.WaitFor<UIAllianceMain>();
        LAllianceMgr.I.DisbandUnionReq();
        game.Within(5, () => !LPlayer.I.IsPlayerInUnion());
        game.Seconds(1);

        Assert.Equal(MainMenuConst.TRAIN, MainTabs.Current);
        Assert.False(WndMgr.IsUIShow<Dizi.UI.UILevel>());
    });

    [Fact]
    public void A_member_is_told_at_once_that_the_alliance_will_be_closed() => Play.AtStage(Stage, game =>
    {
        var alliance = game.FoundAlliance();
        game.Click("Menu/Train");
        alliance.ClosesAt = game.Player.NowMilliseconds + TimeSpan.MillisecondsPerDay;
        game.Feature<AllianceFeature>().Notify(alliance);
        game.Seconds(1);

        game.Click("Menu/Alliance");

        game.Within(5, () => game.IsShown("bg/NoticePanel"));
        game.Seconds(.5f);
        Assert.Contains("deleted in 23:59", game.Text("bg/NoticePanel/AnnouncementBG/View/Content/Text"));
        Tour.Add("alliance-closing");
    }, window: true);

    [Fact]
    public void The_member_list_closes_when_the_rallies_open() => Play.AtStage(30, game =>
    {
        game.UntilHud();
        game.JoinAlliance();
        game.Click("middle_left/btnMembers");
        game.WaitFor<UIAllianceMain>();
        game.Seconds(1);

        game.Click("Right/Grid/Icon4");

        game.WaitFor<UIRallyList>();
        Assert.Null(PopupManager.I.FindPopup<UIAllianceMain>());
    });

    [Fact]
    public void Selecting_ones_own_alliance_in_the_list_returns_to_its_members() => Play.AtStage(Stage, game =>
    {
        game.JoinAlliance();
        game.Click("middle_left/btnMembers");
        game.WaitFor<UIAllianceMain>();
        game.Click("Right/Grid/Icon2");
        game.WaitFor<UIAllianceListPop_q5>();

        game.Click(Array.Find(game.All("Main/AllianceName"), name => name.Get<Text>().Value.Contains(LAllianceMgr.I.GetUnionName()))!);
        game.WaitFor<UIAllianceMain>();
        game.Back();

        Assert.Null(PopupManager.I.FindPopup<UIAllianceMain>());
    });

    [Fact]
    public void A_leader_promotes_removes_and_hands_over_from_a_members_menu() => Play.AtStage(Stage, game =>
    {
        game.FoundAlliance();
        using var friend = new BareClient(Skeln.AppInfo.EntranceUrl!, () => game.Server.Step());
        long id = friend.LogIn("second").playerID;
        Join();
        game.Seconds(1);
        game.Click("middle_left/btnMembers");
        game.WaitFor<UIAllianceMain>();

        Choose("Union_Member_Class_Up");
        game.Within(5, () => LAllianceMain.I.Own.Find(id)!.Cls == 2);
        friend.Until(() =>
            friend.Next<UnionNtf>().members.Exists(member => member.playerID == id && member.ClassCfgID == CUnionClass.IdOf(2)));

        Choose("UNION_member_remove_title");
        Confirm();
        Assert.Equal("Willows", friend.Next<QuitUnionNtf>().name);
        game.Within(5, () => LAllianceMain.I.Own.Members.Count == 1);

        Join();
        for (int rank = 2; rank <= 4; rank++)
        {
            Choose("Union_Member_Class_Up");
            game.Within(5, () => LAllianceMain.I.Own.Find(id)!.Cls == rank);
        }

        game.Click(game.All("Ring").First(ring => ring.Parent!.Parent!.Name == "Content"));
        game.WaitFor<UIOfficiaListPop>();
        game.Seconds(.5f);
        game.Click("Root/BtnOk");
        game.WaitFor<UIOfficiaSelectPop>();
        game.Seconds(.5f);
        game.Click(game.All("List/Viewport/Content/Member")[0]);
        game.Seconds(.5f);
        Tour.Add("alliance-appointing");
        game.Click("Root/BtnOk");
        game.Within(5, () => LAllianceMgr.I.getUnionOfficialInfoById(id) != null);
        Assert.Equal(id, friend.Next<UnionOfficialNtf>().officials[^1].playerID);
        game.Seconds(1);

        Choose("UNION_member_transfer_leader");
        Confirm();
        game.Within(5, () => LAllianceMgr.I.GetUnionLeaderId() == id && !LAllianceMgr.I.IsUnionLeader());
        game.Seconds(1);
        Tour.Add("alliance-new-leader");
        Assert.Equal(LocalizationMgr.Get("UNION_manage_quit"), game.Text("Right/Grid/Icon5")); // to leave it, not to close it

        void Join()
        {
            friend.Ask(new JoinUnionReq { unionID = LPlayer.I.UnionID });
            game.Within(5, () => LAllianceMain.I.Own.Members.Count == 2);
            game.Seconds(1);
        }

        void Choose(string entry)
        {
            string name = LAllianceMain.I.Own.Find(id)!.PlayerHead.name;
            game.Click(Array.Find(game.All("Member/lab_name"), label => label.Get<Text>().Value == name)!.Parent!);
            game.WaitFor<UIAllianceOperationPop>();
            game.Seconds(.5f);
            Tour.Add($"alliance-menu-{entry}");
            Press("Head_q5/Grid", entry);
        }

        void Confirm()
        {
            game.WaitFor<UIMsgBox>();
            game.Seconds(.5f);
            Press("ButtonGroup", "MENU_confirm_cap");
        }

        void Press(string menu, string key) => game.Click(
            game.Node(menu).AllBelow<Text>()
                .First(label => label.Value == LocalizationMgr.Get(key) && game.IsShown(label.SceneObject)).SceneObject);
    }, window: true);
}
