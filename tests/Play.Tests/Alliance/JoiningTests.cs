using Dizi.UI;
using Plorn.Chat;

namespace Testing;

/// <summary>Tests with a player who has just unlocked alliances.</summary>
public sealed class JoiningTests
{
    const int Stage = 18;
    const string JoinButton = "middle/JoinAllicenBtn";

    [Fact]
    public void A_player_joins_an_alliance_by_accepting_a_leaders_invitation_with_one_tap() => Play.AtStage(Stage, game =>
    {
        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
        game.Seconds(1);
        Tour.Add("alliance-invitation");
        int questions = game.Recorder.All<UnionTechReq>().Count();
        game.Click("Root/Msg/Bg/CheckBtn");

        game.Within(10, () => LPlayer.I.IsPlayerInUnion() && LAllianceMain.I.Own.Members.Count > 20);
        game.Seconds(2);
        Assert.Equal(questions + 1, game.Recorder.All<UnionTechReq>().Count());
        Tour.Add("alliance-home");

        PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        game.Seconds(1.5f);
        Tour.Add("alliance-members");
        Assert.Equal(LAllianceMain.I.Own.Members.Count, int.Parse(game.Text("Root/Title/Member").Split('/')[0]));

        game.Click("Right/Grid/Icon2");
        game.Within(5, () => PopupManager.I.IsOnTop<UIAllianceListPop_q5>());
    }, window: true);

    [Fact]
    public void A_player_without_an_alliance_is_shown_how_to_join_one() => Play.AtStage(Stage, game =>
    {
        OpenJoinPage(game);
        game.Seconds(1.5f);
        Tour.Add("alliance-none");
        game.Click("Panel/JoinQuicklyBtn");

        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        game.Seconds(1.5f);
        Assert.Null(PopupManager.I.FindPopup<UIAllianceWel_q5>());
        Assert.True(game.IsShown("middle_left/btnMembers"));

        // A task opens the window in which it can be done.
        TaskMgr.I.OpenAllianceTask();
        game.Seconds(1.5f);
        TaskUtils.GoTo((int)Deed.Helps);
        game.Seconds(1.5f);
        Assert.NotNull(PopupManager.I.FindPopup<UIUnionHelpPanel>());
    }, window: true);

    /// <summary>Otherwise the alliance's home, and the shop there, would open above the city.</summary>
    [Fact]
    public void Going_to_the_city_before_the_alliance_answers_keeps_the_player_there() => Play.AtStage(Stage, game =>
    {
        OpenJoinPage(game);
        game.Script.Delay<QuickJoinUnionAck>(2);
        game.Click("Panel/JoinQuicklyBtn");
        game.Back();
        game.Click("Menu/Skill");
        game.Seconds(4);
        Assert.True(LPlayer.I.IsPlayerInUnion());
        Assert.Equal("Skill", MainTabs.Current);

        game.Click("Menu/Alliance");
        game.Script.Delay<NewUnionShopNtf>(2);
        game.Click("Menu_flex/BG/item2/sp_di");
        game.Seconds(.5f);
        game.Click("Menu/Skill");
        game.Seconds(4);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Agreeing_to_move_before_a_place_is_found_still_leads_there() => Play.AtStage(Stage, game =>
    {
        game.JoinAlliance();
        game.GoToMap();
        game.Click("Menu/Train");
        game.Seconds(1);

        game.Script.Delay<UnionRandomCoordAck>(4);
        game.Click("Menu/World");
        game.Click("Msg/Bg/CheckBtn");

        game.Within(10, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        Assert.False(WndMgr.IsUIShow<UIUnionMoveCityTips>());
    });

    [Fact]
    public void The_alliance_tab_names_the_chat_that_a_second_click_opens() => Play.AtStage(Stage, game =>
    {
        OpenJoinPage(game);
        game.Click("Panel/JoinQuicklyBtn");
        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        game.Seconds(1.5f);

        foreach (var (tab, name) in new[] { (ChatTabs.World, "Chat"), (ChatTabs.Alliance, "Alliance") })
        {
            game.Click("Menu/Alliance");
            game.Within(3, () => WndMgr.Get<UIChat>()!.CurrentTab == tab);
            Assert.Equal(name, game.Text("Menu/Alliance/Selected/Name"));
            game.Seconds(1);
            Tour.Add($"alliance-tab-{name}");
        }
    }, window: true);

    [Fact]
    public void Help_requests_of_members_show_a_button_on_the_main_screen() => Play.AtStage(Stage, game =>
    {
        const string button = "MassAndAlliacne/AllianceHelpBtn";
        OpenJoinPage(game);
        game.Click("Panel/JoinQuicklyBtn");
        game.Within(10, () => LPlayer.I.IsPlayerInUnion() && LAllianceHelp.I.HelpListCount > 0);
        game.Seconds(1);
        game.Click("Menu/Train");

        game.Within(3, () => game.IsShown(button));
        game.Seconds(1);
        Tour.Add("alliance-help-wanted");

        // After a login, the server may announce the requests before the main screen exists.
        for (int login = 0; login < 3; login++)
        {
            game.Begin(Life.LoggedInAgain);
            game.Within(3, () => game.IsShown(button));
        }

        game.Click(button);
        game.Within(3, () => LAllianceHelp.I.HelpListCount == 0 && !game.IsShown(button));
    }, window: true);

    [Fact]
    public void An_applicant_can_keep_looking_at_alliances_until_admitted() => Play.AtStage(Stage, game =>
    {
        OpenJoinPage(game);
        game.Click("Panel/JoinBtn");
        game.Within(5, () => game.All("Main/AllianceName").Length > 3);
        string rule = LAllianceMgr.JoinRule(needApply: true);
        game.Click(game.All("Main/Jion").First(row => row.Get<Platform.Text>().Value == rule));
        game.WaitFor<UIAllianceInfoPop>();
        game.Click("Root/Message2/Btn1");
        game.Within(3, () => game.Toast == LocalizationMgr.Get("Alliance_Application_Submit_Tips"));
        game.Seconds(1);
        Tour.Add("alliance-asked");
        Assert.Contains(game.All("Main/Jion"), row => row.Get<Platform.Text>().Value == rule);

        game.Within(70, () => LPlayer.I.IsPlayerInUnion());
        game.Seconds(2);
        Tour.Add("alliance-let-in");
        Assert.True(game.IsShown("middle_left/btnMembers"));
    }, window: true);

    [Fact]
    public void Applying_to_an_alliance_from_elsewhere_leads_to_the_alliance_page() => Play.AtStage(Stage, game =>
    {
        game.ChooseName();
        var alliances = game.Feature<AllianceBookFeature>();
        UIAllianceInfoPop.Open(alliances.Ids.First(id => alliances.Find(id)!.IsOnRequest));
        game.WaitFor<UIAllianceInfoPop>();
        game.Click("Root/Btn/Btn2");

        game.Within(5, () => MainTabs.Current == MainMenuConst.ALLIANCE && game.IsShown(JoinButton));
    });

    [Fact]
    public void A_player_admitted_while_on_the_map_is_asked_there_to_move_to_the_others() => Play.AtStage(Stage, game =>
    {
        // The player is asked even if the alliance has no fortress.
        game.Server.Alliances.Peek<LandBook>().Buildings.Clear();
        game.GoToMap();
        var alliance = game.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId + 5)!;
        game.Feature<MembershipFeature>().Enter(alliance, game.Player);

        game.Within(5, () => WndMgr.IsUIShow<UIUnionMoveCityTips>());
    });

    [Fact]
    public void A_new_player_must_choose_a_name_before_meeting_others_or_is_sent_back() => Play.AtStage(Stage, game =>
    {
        game.Click("Menu/Alliance");
        game.WaitFor<UIPlayerReName>();
        game.Seconds(1);
        Tour.Add("alliance-nameless");
        game.Click("Root/Content/Title/CloseBtn");
        game.Within(3, () => !WndMgr.IsUIShow<UIChat>());
        Assert.Equal(MainMenuConst.TRAIN, MainTabs.Current);

        game.Seconds(1);
        game.Click("Menu/Alliance");
        game.WaitFor<UIPlayerReName>();
        game.Type("Root/Content/Input", "Marigold");
        game.Click("Root/Content/FreeBtn");
        game.Within(10, () => LPlayer.I.PlayerName == "Marigold" && !PopupManager.I.IsOnTop<UIPlayerReName>());
        game.Seconds(1);
        Tour.Add("alliance-none-yet");

        game.Click(JoinButton);
        game.Click("Panel/JoinQuicklyBtn");
        game.Within(10, () => game.IsShown("middle_left/btnMembers"));
        if (Screen.IsWide) game.WaitFor<UIAllianceMain>();
        game.Within(10, () => LChatRoomMgr.I.IsRoomConnected(WndMgr.Get<UIChat>()!.CurrentChannel));
    }, window: true);

    [Fact]
    public void An_invitation_waits_while_the_player_is_at_the_board() => Play.AtStage(Stage, game =>
    {
        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());

        game.Click("Menu/Train");
        game.Within(10, () => WndMgr.IsUIShow<UILevel>());
        Assert.False(WndMgr.IsUIShow<UIUnionInviteTips>());

        game.Seconds(1);
        if (UIGuid.HaveWakeGuid()) game.Back();
        game.Back();
        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
    });

    [Fact]
    public void An_invitation_received_on_another_page_is_shown_on_return() => Play.AtStage(Stage, game =>
    {
        OpenJoinPage(game);
        game.WaitFor<UIAllianceWel_q5>();

        var alliance = game.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId + 5)!;
        alliance.Invited[game.Player.Id] = game.Player.NowMilliseconds;
        game.Player.Send(new cspb.UnionInvitedNtf { ID = alliance.Id, isInvite = true, name = alliance.Name, nickName = alliance.Tag });
        game.Within(5, () => LAllianceBeInvitedRecord.I.Invitations.Count > 0);
        game.Back();
        UIMainPopup.I!.TrySwitch(MainMenuConst.TRAIN);

        game.Within(5, () => game.IsShown("Root/Msg/Bg/CheckBtn"));
        Assert.Contains(alliance.Name, game.Text("Root/Msg/Bg/Text"));
    });

    [Fact]
    public void An_invitation_makes_room_for_a_march_and_doesnt_return_once_declined() => Play.AtStage(Stage, game =>
    {
        game.Within(10, () => WndMgr.IsUIShow<UIUnionInviteTips>());
        game.GoToMap();
        UIMainPopup.I!.StartDispatchTroop(
            new MarchArgs { act = MarchActMove, targetPosition = LPlayer.I.GetMainCityPosition() + new Vector3(20, 0, 0) });
        Assert.False(WndMgr.IsUIShow<UIUnionInviteTips>());
        game.Seconds(.5f);
        game.Click("LineUp/animation/Mask");
        Assert.True(WndMgr.IsUIShow<UIUnionInviteTips>());
        Assert.IsNotType<UIUnionInviteTips>(WndMgr.GetTopStackUI()); // otherwise the back key would seem to do nothing

        game.Seconds(1);
        game.Click("Root/Msg/Bg/CloseBtn");
        game.Restart(secondsAway: 60);
        game.Seconds(8);
        Assert.False(WndMgr.IsUIShow<UIUnionInviteTips>());
    });

    [Fact]
    public void Tour_of_the_ways_to_join_an_alliance() => Play.AtStage(Stage, game =>
    {
        Show<UIAllianceWel_q5>(game, "alliance-welcome");
        PopupManager.I.ShowPanel<UIAllianceList_q5>();
        game.Seconds(1.5f);
        Tour.Add("alliance-list");
        game.Tap(game.PositionOf("Canvas/ScrollView/Content/Item"));
        game.Seconds(1.5f);
        Tour.Add("alliance-info");
        PopupManager.I.ClosePopup<UIAllianceInfoPop>();
        Show<UIAllianceSettings>(game, "alliance-founding", new UIAllianceSettingArgs());
        Show<UIAllianceCreateFlag>(
            game, "alliance-flag", new AllianceCreateFlagData { unionFlag = LAllianceMgr.I.RandomUnionFlagDisplayInfo() });
        Show<UIAllianceCreateFlag>(game, "alliance-flag-price", new AllianceCreateFlagData { isUpdate = true });
    }, window: true);

    [Fact]
    public void The_entries_for_a_new_alliance_are_kept_when_the_window_closes() => Play.AtStage(Stage, game =>
    {
        PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs());
        game.Seconds(1);
        game.Click("InputLevel/Add");
        game.WaitFor<UIPopInput>();
        PopupManager.I.FindPopup<UIPopInput>()!.SceneObject.Get<SkelninputField>("CentreOther/Animation/Input/Num").Value = "2";
        game.Click("Animation/BtnConfirm");
        game.Seconds(.5f);
        Assert.Equal("2", game.Text("InputLevel/Click/Text"));

        PopupManager.I.ClearAllPanel();
        game.Seconds(1);
        PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs());
        game.Seconds(1);

        Assert.Equal("2", game.Text("InputLevel/Click/Text"));
    });

    [Fact]
    public void A_player_founds_an_alliance_and_enters_its_hall() => Play.AtStage(Stage, game =>
    {
        game.Grant(Amount.Diamonds(1000));
        OpenJoinPage(game);
        game.Click("Panel/CreatBtn");
        game.WaitFor<UIAllianceSettings>();
        game.Seconds(1);
        game.Click("Input4/Input");
        game.Back(); // Only closes the dropdown list.
        game.Seconds(.5f);
        Write("FOX", "Willows");
        Assert.Equal(LocalizationMgr.Get("ERRCODE_unionnicknamealreadyexist"), game.Text("Input1/Tip"));
        Tour.Add("alliance-founding-taken");
        Write("WILL", "Willows");
        Assert.Equal("", game.Text("Input1/Tip"));
        Tour.Add("alliance-founding-by-hand");
        game.Click("Btn1/BtnGoldM2");
        game.Seconds(1);
        Tour.Add("alliance-founding-price");
        game.Click("ButtonGroup/BtnGoldM1");

        game.Within(10, () => LAllianceMgr.I.GetUnionName() == "Willows");
        game.Seconds(2);
        Tour.Add("alliance-founded");
        Assert.Null(PopupManager.I.FindPopup<UIAllianceSettings>());
        Assert.True(game.IsShown("middle_left/btnMembers"));

        void Write(string tag, string name)
        {
            game.Click("Input1/Click");
            game.WaitFor<UIPopInput>();
            game.Type($"\b\b\b{tag}\t{name}\n"); // The field for the tag has the focus from the start.
            game.Seconds(1);
        }
    }, window: true);

    [Fact]
    public void Buying_missing_diamonds_returns_to_the_founding_window() => Play.AtStage(Stage, game =>
    {
        int price = LAllianceMgr.I.CreateUnionCoinNum()!.Val;
        game.Feature<AssetFeature>().Set(game.Player, Amount.Diamonds(price - 10));
        OpenJoinPage(game);
        game.Click("Panel/CreatBtn");
        game.WaitFor<UIAllianceSettings>();
        game.Click("Input1/Click");
        game.WaitFor<UIPopInput>();
        game.Type("\b\b\bWILL\tWillows\n");
        game.Seconds(1);
        game.Click("Btn1/BtnGoldM2");
        game.WaitFor<UIComplementPop>();
        Tour.Add("diamonds-lacking");

        game.Click("Item/Money");
        game.WaitFor<StoreSheet>();
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        Tour.Add("diamonds-bought");
        game.Click("Root/Button/Btn");
        game.Seconds(1);
        Tour.Add("diamonds-enough");
        Assert.Equal(typeof(UIAllianceSettings), PopupManager.I.Top?.ClassType);
    }, window: true);

    [Fact]
    public void An_alliance_is_found_by_its_whole_name() => Play.AtStage(Stage, game =>
    {
        PopupManager.I.ShowPanel<UIAllianceList_q5>();
        game.Seconds(1.5f);

        game.Type("Old Oaks\n");

        game.Within(5, () => game.All("Main/AllianceName").Count(name => name.IsActiveInScene) == 1);
        Assert.Equal("[OAK]Old Oaks", game.Text("Main/AllianceName"));
    });

    [Fact]
    public void The_description_of_an_alliance_is_translated_on_request() => Play.AtStage(Stage, game =>
    {
        UIAllianceInfoPop.Open(NeighbourFeature.FirstAllianceId + 2);
        game.WaitFor<UIAllianceInfoPop>();
        Assert.StartsWith("Gemütlich", game.Text("Content/ShowTxt"));

        game.Click("TitlPanel/translate");

        game.Within(5, () => game.Text("Content/ShowTxt").StartsWith("Easy-going", StringComparison.Ordinal));
        Tour.Add("alliance-translated");
    }, window: true);

    [Fact]
    public void Tour_of_an_alliance_for_its_leader() => Play.AtStage(Stage, game =>
    {
        game.Grant(Amount.Diamonds(1000));
        LAllianceCreate.I.CreateUnionReq("WILL", "Willows", "We grow slowly, but we grow.", LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
            needApply: true, lang: 1, limitLv: 1);
        game.Within(10, () => LPlayer.I.IsPlayerInUnion());
        var book = game.Feature<AllianceBookFeature>();
        var alliance = book.Open(LPlayer.I.UnionID)!;
        foreach (var neighbour in game.Feature<NeighbourFeature>().All.Where(neighbour => neighbour.Alliance == null).Take(12))
            book.Seat(alliance, neighbour.Id, 1 + (int)(neighbour.Id % 4));
        foreach (var neighbour in game.Feature<NeighbourFeature>().All.Where(neighbour => neighbour.Alliance == null).Skip(12).Take(3))
            alliance.Requests[neighbour.Id] = 1;
        game.Feature<AllianceFeature>().Notify(alliance);
        game.Seconds(1);

        Show<UIAllianceReview>(game, "alliance-requests");
        Show<UIAllianceInvite>(game, "alliance-invite");
        Show<UIAlliancePermission>(game, "alliance-rights");
        Show<UIAlliancePromotion>(game, "alliance-rules", new UIAlliancePromotionData { allianceClass = 2 });
        Show<UIOfficiaListPop>(game, "alliance-positions", new UIOfficiaListData());
        Show<UIOfficiaSelectPop>(game, "alliance-position-choice");
        Show<UIAllianceSettings>(game, "alliance-settings", new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify });
        Show<UIAllianceListPop_q5>(game, "alliance-others", new UIAllianceListPopArgs_q5 { status = UIAllianceListPopStatus_q5.View });
        Show<UIAllianceListPop_q5>(
            game, "alliance-others-invite", new UIAllianceListPopArgs_q5 { status = UIAllianceListPopStatus_q5.Invite });
        Show<UIAllianceAnnouncement>(game, "alliance-announcement", new UIAllianceAnnouncementData { announcement = "Rally at eight." });
        Show<UIAllianceMessageBoard>(game, "alliance-board", new UIAllianceMessageBoardData { unionId = 1001 });
        Show<UIUnionHelpPanel>(game, "alliance-help");
        Show<UIUnionHelpSpeedUpPanel>(game, "alliance-energy");

        PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        game.Seconds(1.5f);
        game.Click(game.All("Member/Head_q5")[2]);
        game.Seconds(1.5f);
        Tour.Add("alliance-member-menu");
    }, window: true);

    [Fact]
    public void A_new_alliance_appears_in_the_rankings_until_it_is_left() => Play.AtStage(Stage, game =>
    {
        game.Grant(Amount.Diamonds(1000));
        LAllianceCreate.I.CreateUnionReq("WILL", "Willows", "", LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
            needApply: false, lang: 1, limitLv: 1);
        game.Within(5, () => IsRanked("Willows"));

        LAllianceMgr.I.DisbandUnionReq();
        game.Within(5, () => !IsRanked("Willows"));

        static bool IsRanked(string name) =>
            RankNewMgr.I.GetAllRankItems(RankTypeUnionPower).Exists(entry => RankNewMgr.GetAllianceName(entry) == name);
    });

    [Fact]
    public void The_first_answer_closes_the_settings_even_if_the_new_name_is_taken() => Play.AtStage(Stage, game =>
    {
        game.Grant(Amount.Diamonds(4000));
        game.FoundAlliance();
        string taken = game.Feature<NeighbourFeature>().Alliances[0].Name;

        Rename(taken);
        Assert.Equal("Willows", LAllianceMgr.I.GetUnionName());

        Rename("Reeds");
        game.Within(5, () => LAllianceMgr.I.GetUnionName() == "Reeds");

        void Rename(string name)
        {
            PopupManager.I.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify });
            game.WaitFor<UIAllianceSettings>();
            game.Seconds(1);
            game.Click("Input1/Click");
            game.WaitFor<UIPopInput>();
            PopupManager.I.FindPopup<UIPopInput>()!.SceneObject.Get<SkelninputField>("CentreOther/Animation/Input2/Num").Value = name;
            game.Click("Animation/BtnConfirm");
            game.Seconds(.5f);
            game.Click("Btn1/BtnConfirm");
            game.Within(5, () => !PopupManager.I.IsOnTop<UIAllianceSettings>());
        }
    });

    [Fact]
    public void Joining_or_leaving_while_disconnected_is_reported_afterwards() => Play.AtStage(Stage, game =>
    {
        var members = game.Feature<MembershipFeature>();
        var player = game.Player;
        var alliance = game.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId)!;

        game.ResumeWithoutConnection(meanwhile: () => members.Enter(alliance, player));
        game.Within(3, () => LAllianceMgr.I.GetUnionName() == alliance.Name);
        Assert.NotEmpty(game.Recorder.All<cspb.RallyListReq>());
        game.Within(5, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfUnionChatRoomID));

        var another = game.Feature<AllianceBookFeature>().Open(alliance.Id + 1)!;
        game.ResumeWithoutConnection(meanwhile: () =>
        {
            members.RemoveMember(alliance, player.Id);
            members.Enter(another, player);
        });
        game.Within(3, () => LAllianceMgr.I.GetUnionName() == another.Name);
        Assert.True(LAllianceTerritoryBuilding.I.HaveFort);

        game.ResumeWithoutConnection(meanwhile: () => members.RemoveMember(another, player.Id));
        game.Within(3, () => game.Toast == LocalizationMgr.Get("Union_Quit_Success_Tips"));
        Assert.Equal(0, LAllianceMain.I.Own.Id);
        Assert.Null(LChatRoomMgr.I.SelfUnionChatRoomID);
    });

    [Fact]
    public void Members_are_promoted_only_at_the_power_set_by_their_leader() => Play.AtStage(Stage, game =>
    {
        var alliance = game.FoundAlliance();
        foreach (var neighbour in game.Feature<NeighbourFeature>().All.Where(neighbour => neighbour.Alliance == null).Take(3))
            game.Feature<MembershipFeature>().Enter(alliance, neighbour.Id);
        game.Seconds(1);

        PopupManager.I.ShowPanel<UIAlliancePromotion>(new UIAlliancePromotionData { allianceClass = 2 });
        game.WaitFor<UIAlliancePromotion>();
        game.Click("Root/BG/Promote/Switch");
        game.Type("Root/BG/Promote/Input", "900000100000\n");

        // The field shows a shortened number, and clicking into it must not change the value.
        game.Click("Root/BG/Promote/Input");
        game.Click("Root/BG/Btn/Button");
        game.Within(5, () => !PopupManager.I.IsOnTop<UIAlliancePromotion>());
        game.Seconds(1);

        Assert.True(alliance.Promotions[2] is { IsOn: true, Power: 900000100000 });
        Assert.All(alliance.Members.Where(member => member != alliance.Leader), member => Assert.Equal(1, member.Rank));
    });

    [Fact]
    public void A_leader_can_recruit_members_in_the_world_chat() => Play.AtStage(Stage, game =>
    {
        game.FoundAlliance();
        UIMainPopup.I!.TrySwitch("Alliance");
        game.Within(10, () => game.IsShown("AllianceBtnPanel") && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.Seconds(1);
        if (!game.IsShown("Group2/RecruitBtn")) game.Click("bg/Top/ListBtn/Btn");
        game.Seconds(1);
        Assert.Equal("Delete alliance", game.Text("BtnList/ExitBtn/UniformText/txt1"));

        // The call isn't sold while the chat's cooldown would delay it.
        Assert.True(LChatMessageMgr.I.SendTextMessage(LChatRoomMgr.I.SelfWorldChatRoomID!, MsgType.PeerToGroup, "Hello"));
        game.Click("Group2/RecruitBtn");
        game.Seconds(1);
        Assert.Null(PopupManager.I.FindPopup<UIMsgBox>());
        game.Within(60, () => LChatMessageMgr.I.GetSendMessageLeftCD(LChatRoomMgr.I.SelfWorldChatRoomID!) == 0);

        game.Click("Group2/RecruitBtn");
        game.WaitFor<UIMsgBox>();
        game.Click("ButtonGroup/BtnGoldM1");

        game.Within(10, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!)
            .Any(line => line.isSelfSend && line.rawMessage.payload?.userDefinedPayloadValue != null));
        WndMgr.Get<UIChat>()!.SwitchTab(ChatTabs.World);
        game.Seconds(1.5f);
        Tour.Add("alliance-call");
    }, window: true);

    static void Show<T>(PlayDriver game, string picture, PopupData? data = null) where T : BasePopup
    {
        PopupManager.I.ShowPanel<T>(data);
        game.Seconds(1.5f);
        Tour.Add(picture);
        PopupManager.I.ClosePopup<T>();
        game.Seconds(.5f);
    }

    /// <summary>Opens the page with the ways to join an alliance.</summary>
    static void OpenJoinPage(PlayDriver game)
    {
        game.ChooseName();
        game.Click("Menu/Alliance");
        game.Click(JoinButton);
        game.WaitFor<UIAllianceWel_q5>();
    }
}
