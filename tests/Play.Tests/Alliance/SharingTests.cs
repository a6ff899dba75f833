using Skeln.Map;

namespace Testing;

/// <summary>The gifts, technologies, shop, tasks and message board that the members of an alliance share.</summary>
public sealed class SharingTests
{
    const int Stage = 18;

    [Theory]
    [InlineData((int)Deed.StagesWon)]
    [InlineData((int)Deed.Draws)]
    public void Going_to_the_battle_closes_all_alliance_windows(int task) => Play.AtStage(30, game =>
    {
        game.Resize(1920, 1080);
        game.JoinAlliance();
        game.ChooseName();
        PopupManager.I.ClearAllDeepUI();
        game.Seconds(1);
        game.Click("BtnList/TechBtn");
        game.WaitFor<UIAllianceShopTech>();

        TaskUtils.GoTo(task);

        game.Within(5, () => WndMgr.IsUIShow<Dizi.UI.UILevel>() && !PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Gifts_that_members_leave_are_claimed_with_one_button() => InAlliance(game =>
    {
        var alliance = game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        foreach (int kind in (int[])[2001, 2002, 2003, 2006])
        {
            alliance.Gifts.Add(
                new Gift { Id = kind, Kind = kind, From = alliance.Members[0].Id, Time = game.Player.NowMilliseconds - 1000 * kind });
        }

        // This gift is listed as well, but has expired.
        var rows = game.Player.Tables;
        long lifetime = rows.Get<CUnionGift>(2003).Overduetimes * 1000L;
        alliance.Gifts.Add(new Gift { Id = 1, Kind = 2003, From = alliance.Members[0].Id, Time = game.Player.NowMilliseconds - lifetime });

        LAllianceMain.ShowHome();
        game.Seconds(1);
        PopupManager.I.ShowLayer<UIAllianceGift>();
        game.Seconds(1.5f);
        Tour.Add("alliance-gifts");
        Assert.True(AllianceGiftGameData.I.TotalRedPoint >= 4);
        game.Click("Root/Content/Buttom/Button");

        game.WaitFor<UIGetRewardList>();
        game.Seconds(1.5f);
        Tour.Add("alliance-gifts-claimed");
        var claimed = game.Recorder.All<ReceiveGiftAck>().Single().giftIDs;
        Assert.DoesNotContain(1, claimed);
        Assert.Equal(
            claimed.Sum(id => rows.Get<CUnionGift>(alliance.Gifts.Find(gift => gift.Id == id)!.Kind).Getkey),
            ((UIGetRewardListData)PopupManager.I.FindPopup<UIGetRewardList>()!.Data!).keyItemCount);
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);
        game.Click("Root/Tab/tabs/tab2");
        game.Seconds(1);
        Tour.Add("alliance-gifts-rare");
        game.Click("Root/Top/Info");
        game.Seconds(1);
        Tour.Add("alliance-gift-rules");

        // After the shop, the player returns to the alliance.
        game.Back();
        game.Seconds(1);
        game.Click("BuyAllianceGift/Button");
        game.WaitFor<UIGiftPop>();
        game.Back();
        game.Seconds(1);
        Assert.True(WndMgr.IsUIShow<UIChat>());
        Tour.Add("alliance-after-shop");

        // A player who leaves before the answer arrives still sees the reward.
        PopupManager.I.ShowLayer<UIAllianceGift>();
        game.WaitFor<UIAllianceGift>();
        game.Click("Root/Tab/tabs/tab2");
        game.Script.Delay<ReceiveGiftAck>(1.5f);
        game.Click("ScrollViewLong/Content/Item(Clone)/Button");
        game.Back();
        game.WaitFor<UIGetRewardList>();
    });

    [Fact]
    public void Donations_and_research_raise_a_technology() => InAlliance(game =>
    {
        // Begins like a player who has just started the game.
        game.Restart();
        game.Within(10, () => AllianceTechGameData.I.GetTechActiveByGroupId(1));

        game.Grant(Amount.Diamonds(500), Amount.Gold(10_000));
        PopupManager.I.ShowLayer<UIAllianceShopTech>(new UIAllianceShopTechData { type = UnionShopTechType.Tech });
        game.Seconds(1.5f);
        Tour.Add("alliance-technologies");
        Choose(game, "3/10");
        game.Seconds(1);
        Tour.Add("alliance-technology");
        var tech = AllianceTechGameData.I.GetTechData(1)!;
        long before = tech.curExp;

        game.Click("Root/Content/StateDonate/ButtonRight");
        game.Within(10, () => tech.curExp > before);
        Tour.Add("alliance-technology-donated");

        // While held, the button keeps donating until the pointer leaves it.
        int left = PlayerBuffHelper.GetAllianceTechDonateNum();
        game.Press("Root/Content/StateDonate/ButtonRight");
        game.Seconds(1);
        Assert.True(PlayerBuffHelper.GetAllianceTechDonateNum() < left - 1);
        game.MoveTo(game.PositionOf("Root/Content/StateDonate/Slider"));
        game.Seconds(.5f);
        left = PlayerBuffHelper.GetAllianceTechDonateNum();
        game.Seconds(1);
        game.Release();
        Assert.Equal(left, PlayerBuffHelper.GetAllianceTechDonateNum());

        var alliance = game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        alliance.Techs[1].Experience = tech.techCfg.NeedExp - 1;
        AllianceTechMgr.I.ReqTech();
        game.Within(10, () => tech != AllianceTechGameData.I.GetTechData(1) && AllianceTechGameData.I.GetTechData(1)!.isActive);
        PopupManager.I.ClosePopup<UIAllianceTechDonate>();
        game.Seconds(.5f);
        Choose(game, "3/10");
        game.Seconds(1);
        game.Click("Root/Content/StateDonate/ButtonRight");
        game.Within(10, () => game.IsShown("StateResearch/Slider"));
        Assert.Contains(game.Node("Root/Content/DoubleHit").Children, number => number.IsActiveInScene);
        game.Seconds(1);
        Tour.Add("alliance-technology-full");
        PopupManager.I.ClosePopup<UIAllianceTechDonate>();
        game.Seconds(.5f);
        Choose(game, "0/10");
        game.Seconds(1);
        Tour.Add("alliance-technology-locked");
    });

    [Fact]
    public void A_player_without_donations_left_isnt_asked_to_get_gold() => InAlliance(game =>
    {
        const int donations = 11171005;
        game.Within(10, () => AllianceTechGameData.I.GetTechActiveByGroupId(1));
        game.Feature<AssetFeature>().Set(game.Player, Amount.Gold(0));
        game.Feature<AssetFeature>().Set(game.Player, new("recover", donations, 0));
        PopupManager.I.ShowLayer<UIAllianceShopTech>(new UIAllianceShopTechData { type = UnionShopTechType.Tech });
        game.Seconds(1.5f);
        Choose(game, "3/10");
        game.Seconds(1);

        game.Click("Root/Content/StateDonate/ButtonRight");

        game.Within(1, () => game.Toast == LocalizationMgr.Get("Union_Tech_Donate_Toast"));
    });

    [Fact]
    public void If_nothing_needs_donations_the_way_to_coins_leads_to_members_who_need_help() => InAlliance(game =>
    {
        var techs = game.Feature<AllianceBookFeature>().OpenAllianceOf(game.Player.Id)!.Techs;
        foreach (var last in CH<CUnionTech>.RawList()) techs[last.GroupId] = new() { Level = last.MaxLv };
        AllianceTechMgr.I.ReqTech();
        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();

        game.Click("Root/TopMask/Top/AllianceDiamond");
        game.Click("Viewport/Content/Item(Clone)/Go");

        game.WaitFor<UIUnionHelpPanel>();
    });

    [Fact]
    public void The_alliance_shop_sells_for_coins() => InAlliance(game =>
    {
        game.Grant(new Amount("vm", CfgConst.AllianceCoinId, 5000));
        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();
        game.Seconds(1.5f);
        Tour.Add("alliance-shop");
        game.Click(game.All("Quality")[0].Parent!);
        game.Seconds(1);
        Tour.Add("alliance-shop-purchase");
        PopupManager.I.ClosePopup<UIBuyItemPop>();
        game.Seconds(.5f);

        // The second shelf is still locked by a technology.
        game.Click(game.All("Quality")[4].Parent!);
        game.Within(3, () => game.Toast == game.Text("Items/UnopenText"));
        Assert.Null(PopupManager.I.FindPopup<UIBuyItemPop>());

        game.Drag("Root/TopMask/Time/BannerAllianceShop/BannerDaily", by: new(-200, 0));
        game.Seconds(1);
        Assert.True(game.Node("Root/TopMask/Time/BannerAllianceShop/TopTab/tabs/1").Get<Toggle>().On);
        Tour.Add("alliance-shop-weekly");

        // The coin counter opens the ways to earn coins.
        game.Click("Root/TopMask/Top/AllianceDiamond");
        game.WaitFor<UIComplementPop>();
        game.Seconds(1);
        Tour.Add("alliance-coins");
        PopupManager.I.ClosePopup<UIComplementPop>();
        UIAllianceShopTech.OpenDonations();
        game.Within(10, () => game.IsShown("Root/TopMask/Time/BannerAllianceSkill"));
        PopupManager.I.ClosePopup<UIAllianceShopTech>();

        PopupManager.I.ShowLayer<UIAllianceShop>();
        game.Seconds(1.5f);
        Tour.Add("alliance-shop-alone");
        game.Click("Root/TopMask/Tab/tabs/1");
        game.Seconds(.5f);
        game.Click("Root/TopMask/Top/BtnClose");
        game.Within(5, () => !PopupManager.I.IsOnTop<UIAllianceShop>());
        PopupManager.I.ShowLayer<UIAllianceTech>();
        game.Seconds(1.5f);
        Tour.Add("alliance-technologies-alone");

        // Opens the shop without the alliance's home beside it.
        PopupManager.I.ClearAllDeepUI();
        UIMainPopup.I!.TrySwitch("Skill");
        game.Seconds(1.5f);
        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();
        game.Seconds(1.5f);
        Tour.Add("alliance-shop-from-afar");
    });

    [Fact]
    public void Coins_received_while_the_shop_is_open_update_all_red_prices() => InAlliance(game =>
    {
        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();
        Assert.All(Colors(), color => Assert.Equal(Theme.Color("bad"), color));

        game.Grant(new Amount("vm", CfgConst.AllianceCoinId, 5000));
        game.Seconds(1);
        Assert.DoesNotContain(Theme.Color("bad"), Colors());

        Color[] Colors() => [.. game.All("Price/Layout/Text").Select(price => price.Get<Text>().Color)];
    });

    [Fact]
    public void After_a_disconnect_over_midnight_the_open_shop_shows_new_items() => InAlliance(game =>
    {
        static double SecondsLeft() => (AllianceShopGameData.I.allianceShopDaliyEndTime - GameTime.Time) / 1000d;

        AllianceShopMgr.I.OpenAllianceShop();
        game.WaitFor<UIAllianceShopTech>();
        Host.SetDate(Platform.Clock.UtcNow.AddSeconds(SecondsLeft() - 30));
        game.Seconds(3);

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            Host.SetDate(Platform.Clock.UtcNow.AddSeconds(60));
            game.Seconds(3);
        });

        game.Within(5, () => SecondsLeft() > 0);
    });

    [Fact]
    public void Points_from_daily_tasks_open_a_chest() => InAlliance(game =>
    {
        game.Player.Raise(new GiftsClaimed(3));
        game.Player.Raise(new DeedDone(Deed.HeroLevels, 3));
        game.Player.Raise(new DeedDone(Deed.Rallies, 2));
        TaskMgr.I.OpenAllianceTask();
        game.Seconds(1.5f);
        Tour.Add("alliance-tasks");
        game.Click(game.All("Items/ButtonYe")[0]);
        game.Seconds(1);
        game.Click(game.All("Items/ButtonYe")[0]);
        game.Within(10, () => TaskGameData.I.GetIntegralByType(1) == 40);
        game.Seconds(1);
        Tour.Add("alliance-tasks-claimed");

        game.Click("Root/AllianceTask/Top/DailyTask/ChestGrid/1");
        game.WaitFor<UIGetRewardList>();
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);
        game.Click("Root/AllianceTask/Top/DailyTask/ChestGrid/3");
        game.Seconds(1);
        Tour.Add("alliance-tasks-chest");
    });

    [Fact]
    public void Going_to_a_daily_alliance_task_closes_all_task_windows() => Play.AtStage(20, game =>
    {
        game.JoinAlliance();
        game.Seconds(1);
        TaskMgr.I.OpenAllianceTask();
        game.Seconds(1);
        game.Click("Root/TopBar/Tab/tabs/3");
        game.WaitFor<UITask>();

        game.Click(game.All("Item/GoButton").First(button => button.IsActiveInScene));
        game.Seconds(1);

        Assert.Null(PopupManager.I.FindPopup<UITask>());
        Assert.Null(PopupManager.I.FindPopup<UIDailyTask>());
    });

    [Fact]
    public void A_chapter_pays_for_each_task_and_for_all_of_them() => InAlliance(game =>
    {
        var rows = game.Player.Tables.All<Cfg.G.CChapterQuest>();
        TaskMgr.I.OpenAllianceTask();
        game.Seconds(1);
        game.Click("Root/TopBar/Tab/tabs/1");
        game.Seconds(1);
        Tour.Add("chapter-page");
        var dragon = game.Node("Top/SkeletalParent").Transform;
        float size = dragon.LocalScale.X;
        EventMgr.FireEvent(TEventType.DragonLevelUp, 2);
        game.Within(2, () => dragon.LocalScale.X > 1.2f * size);
        game.Within(2, () => dragon.LocalScale.X == size);

        // Tasks of the first era are paid automatically, those of the second must be claimed.
        foreach (var row in rows)
            game.Player.Eras.Task(row.Id).state = row.ChapterID == 0 ? QuestStateFinish : QuestStateReward;
        ChapterTaskGameData.I.GetChapterQuestInfo();
        game.Click("Reward/canreward", within: 10);
        game.WaitFor<UIEraUpgrade>();
        game.Click("Root/Btn_OK");
        game.Within(10, () => game.Player.Progress.Era == 1 && game.All("Claim").Length > 0);
        game.Seconds(1);
        Tour.Add("chapter-page-claim");

        // A refusal enables the button again.
        SetStates(QuestStateGoOn);
        game.Click(game.All("Claim")[0]);
        game.Within(10, () => game.Recorder.All<ChapterQuestRewardAck>() is [{ err: not ErrCodeSuccess }]);
        game.Seconds(1);
        SetStates(QuestStateReward);

        long diamonds = game.Player.Assets.Diamonds;
        game.Click(game.All("Claim")[0]);
        game.Within(10, () => game.Player.Assets.Diamonds > diamonds);

        game.Click("Reward/canreward");
        game.Within(10, () => game.Player.Progress.Era == 2);
        game.WaitFor<UIEraUpgrade>();
        game.Click("Root/Btn_OK");
        game.Seconds(1);
        game.Click("Reward/canreward");
        game.Within(10, () => game.IsShown("Reward/maxChapter"));
        Assert.False(game.IsShown("Reward/canreward"));
        game.Seconds(1);
        Tour.Add("chapter-page-last");

        void SetStates(QuestState state)
        {
            foreach (var row in rows.Where(row => row.ChapterID == 1))
                game.Player.Eras.Task(row.Id).state = state;
        }
    });

    [Fact]
    public void Text_and_pictures_can_be_posted_on_the_board() => InAlliance(game =>
    {
        const string row = "Root/Content/cont_input/inputRoot/row/lab_describe";
        PopupManager.I.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = LPlayer.I.UnionID });
        game.Seconds(1);
        game.Type(row, string.Concat(Enumerable.Repeat("till it lit ", 40)));
        game.Click("Root/Content/cont_input/btn_smiley");
        game.Seconds(1);
        game.Click(game.All("grid/emojiIconItem")[0]);
        Tour.Add("alliance-board-pictures");
        game.Back(); // Only closes the emoji drawer.
        game.Seconds(.5f);
        game.Click("Root/Content/cont_input/btn_send");

        game.Within(10, () => game.Feature<AllianceBookFeature>().AllianceOf(game.Player.Id)!.Posts.Exists(post =>
            post.playerId == game.Player.Id && post.message.Contains("[1#")));
        game.Seconds(1);
        Tour.Add("alliance-board-written");
        Assert.Equal("", game.Node(row).Get<InputField>().Value);

        // It is too early for another post, but the text must be kept.
        game.Type(row, "And good night\n");
        game.Within(3, () => game.Toast == LocalizationMgr.Get("ERRCODE_messageboardcd"));
        Assert.Equal("And good night", game.Node(row).Get<InputField>().Value);
    });

    [Fact]
    public void The_board_beside_the_alliance_always_opens_at_its_newest_post() => InAlliance(game =>
    {
        LAllianceMain.ShowHome();
        game.Seconds(2);
        AllianceNavigation.OpenBoard();
        game.WaitFor<UIAllianceMessageBoard>();

        game.Resize(1920, 1080);
        game.Seconds(1);
        Assert.Equal(AllianceMsgBoardGameData.I.SelfMsgDatas[^1].message, LastMessageText());

        game.Back();
        game.Seconds(1);
        game.Click("Group2/BoardBtn");
        game.WaitFor<UIAllianceMessageBoard>();
        Assert.Equal(AllianceMsgBoardGameData.I.SelfMsgDatas[^1].message, LastMessageText());

        string LastMessageText() =>
            game.All("Root/Content/ChatCanvas/scroll_rect/Viewport/Content/cont_left_head(Clone)/sp_qipao/lab")[^1]
                .Get<SkelnRichText>().Value;
    });

    [Fact]
    public void After_a_lost_connection_each_board_shows_its_own_posts() => InAlliance(game =>
    {
        // The client keeps requesting the player's own board, even while the connection is lost.
        game.ResumeWithoutConnection(meanwhile: () => AllianceMsgBoardGameData.I.ReqGetUnionMessage(LPlayer.I.UnionID));
        long other = game.Feature<AllianceBookFeature>().Ids.First(id => id != LPlayer.I.UnionID);

        PopupManager.I.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = other });

        game.Within(5, () => game.All("cont_left_head(Clone)/sp_qipao").Length > 0);
    });

    [Fact]
    public void A_post_received_while_the_board_is_open_leaves_no_red_dot() => InAlliance(game =>
    {
        const string way = "animation/SetBtn", board = "Btns/MessageBoardBtn", mark = "/redpoint";
        var alliance = game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!;
        LAllianceMain.ShowHome();
        game.Seconds(1);
        Post();
        game.Within(5, () => game.IsShown(way + mark));
        game.Click(way);
        game.Within(5, () => game.IsShown(board + mark));
        game.Click(board);
        game.WaitFor<UIAllianceMessageBoard>();
        game.Seconds(1);

        Post();
        game.Within(5, () => AllianceMsgBoardGameData.I.SelfMsgDatas.Exists(post => post.timestamp == alliance.Posts[^1].timestamp));
        game.Back();
        game.Seconds(1);

        Assert.False(game.IsShown(board + mark));
        game.Back();
        game.Seconds(1);
        Assert.True(game.IsShown(way));
        Assert.False(game.IsShown(way + mark));

        void Post()
        {
            var writer = alliance.Members[0];
            alliance.Posts.Add(new() { message = "Good night", playerId = writer.Id, timestamp = game.Player.NowMilliseconds });
            AllianceMsgBoardGameData.I.ReqGetUnionMessage(alliance.Id);
        }
    });

    [Fact]
    public void A_round_of_the_challenge_is_played_to_its_rewards() => InAlliance(game =>
    {
        var rounds = game.Feature<MobilizationFeature>();
        game.Feature<TechFeature>().SetLevels(game.Player, (_, _) => 10);
        game.Grant(Amount.Diamonds(500));
        AllianceMobilizeMgr.I.OpenAllianceAction(AllianceActionEnum.Task);
        game.Within(10, () => game.Recorder.All<MobilizeInitAck>().Count() == 1);
        game.Seconds(.5f);
        Assert.Null(PopupManager.I.FindPopup<UIAllianceMobilize>());

        rounds.Begin();
        BackdateMobilization(game);
        AllianceMobilizeMgr.I.OpenAllianceAction(AllianceActionEnum.Task);
        game.WaitFor<UIAllianceMobilize>();
        game.Seconds(1.5f);
        Tour.Add("alliance-challenge");

        game.Click("Root/Top/ButtonYe");
        game.Seconds(1);
        Tour.Add("alliance-challenge-swap");
        long diamonds = game.Player.Assets.Diamonds;
        game.Click("Root/Button");
        game.WaitFor<UIMsgBox>();
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));
        game.Within(10, () => game.Player.Assets.Diamonds < diamonds);

        rounds.FinishAll(game.Player);
        game.Seconds(1);
        Tour.Add("alliance-challenge-done");
        for (int claimed = 0; claimed < 6; claimed++)
        {
            game.Click(game.All("Btn/ButtonYe")[0]);
            game.Seconds(.5f);
        }

        Assert.True(AllianceMobilizeGameData.I.selfScore > 100);

        game.Click("Root/Tab/tabs/tab3");
        game.Seconds(1);
        Tour.Add("alliance-challenge-rewards");
        string place = game.Text("Root/Top/Title/Rank");
        game.Click(game.All("Left/Reward")[0].Parent!);
        game.Within(10, () => PopupManager.I.IsOnTop<UIGetRewardList>());
        PopupManager.I.ClosePopup<UIGetRewardList>();
        game.Seconds(1);

        game.Click("Root/Tab/tabs/tab2");
        game.Seconds(1);
        Tour.Add("alliance-challenge-members");
        Assert.Equal(game.Text("Root/Top/Title/Rank"), place);
        game.Click("Root/RankPanel/Tab/tabs/tab2");
        game.Seconds(1);
        Tour.Add("alliance-challenge-alliances");
        game.Click("Root/RankPanel/Tab/SwitchBtn");
        game.Seconds(1);
        Tour.Add("alliance-challenge-places");
    });

    /// <summary>Starts the round a day earlier, so that the neighbours have scored as well.</summary>
    static void BackdateMobilization(PlayDriver game)
    {
        game.Player.World.Alliances.Get<Mobilization>().Start -= TimeSpan.MillisecondsPerDay;
        game.Feature<AllianceBookFeature>().Open(LPlayer.I.UnionID)!.Find(game.Player.Id)!.Since = 0;
    }

    /// <summary>Clicks a technology, identified by its progress.</summary>
    static void Choose(PlayDriver game, string progress) =>
        game.Click(Array.Find(game.All("Slider"), bar => bar.Get<Text>("Text").Value == progress)!.Parent!.Child("SkillItem"));

    [Fact]
    public void A_new_member_is_asked_to_move_next_to_the_others() => InAlliance(game =>
    {
        UIMainPopup.I!.TrySwitch(MainMenuConst.WORLD);
        game.Within(10, () => WndMgr.IsUIShow<UIUnionMoveCityTips>());

        // The invitation must not cover the map while the city is being moved anyway.
        CityTeleportManager.I.StartTeleport(TeleportTypeFixed);
        game.Within(5, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        Assert.False(WndMgr.IsUIShow<UIUnionMoveCityTips>());
        WndMgr.Hide<UIBuildingHullTeleport>();
        CityTeleportManager.I.CancelTeleport();
        game.Within(5, () => WndMgr.IsUIShow<UIUnionMoveCityTips>());

        game.Seconds(1);
        game.Click("Msg/Bg/CheckBtn");
        game.Within(10, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Seconds(1);
        Tour.Add("alliance-move-city");
        Assert.Equal(TeleportTypeAlly, CityTeleportManager.I.CityTeleportType);

        // A player who cancels can move later from the alliance's home. One who has moved isn't asked again.
        game.Click("Button/BtnCancel");
        OpenAllianceTab();
        if (!game.IsShown("MoveCityBtn")) game.Click("ListBtn/Btn");
        game.Click("MoveCityBtn");
        game.Within(10, () => WndMgr.IsUIShow<UIBuildingHullTeleport>());
        game.Seconds(1);

        // The invitation leads to the alliance's land, where moving is cheaper; the price depends on the destination.
        // The player only pays diamonds once the free moving items from joining are used up.
        Assert.False(game.IsShown("Button/BuyBtn"));
        game.Feature<AssetFeature>().Set(game.Player, Amount.Item((int)Game.Config.MetaConfig.UnionTeleportItemID, 0));
        game.Grant(Amount.Diamonds(1000));
        game.Within(2, () => game.IsShown("Button/BuyBtn"));
        long diamonds = game.Player.Assets.Diamonds;
        var invited = CityTeleportManager.I.TeleportPos;
        Assert.Equal("100", game.Text("Button/BuyBtn/Text"));
        GoTo(LPlayer.I.GetMainCityPosition() + new Vector3(14, 0, 0));
        Assert.Equal("200", game.Text("Button/BuyBtn/Text"));
        GoTo(invited);
        game.Click("Button/BuyBtn");
        game.Within(10, () => Vector3.Distance(LPlayer.I.GetMainCityPosition(), invited) < 2);
        Assert.Equal(diamonds - 100, game.Player.Assets.Diamonds);

        OpenAllianceTab();
        Tour.Add("alliance-moved");
        Assert.False(game.IsShown("MoveCityBtn"));
        game.Restart(secondsAway: 86400);
        game.UntilHud();
        OpenAllianceTab();
        Assert.False(game.IsShown("MoveCityBtn"));

        void OpenAllianceTab()
        {
            UIMainPopup.I!.TrySwitch(MainMenuConst.ALLIANCE);
            game.Seconds(1.5f);
        }

        void GoTo(Vector3 place)
        {
            MapCameraMgr.MoveCameraToTargetLookAtInstantly(place.X, place.Z);
            game.Seconds(1);
            game.Tap(MapMgr.MapCamera!.WorldToScreen(place).XY);
            game.Seconds(.5f);
        }
    });

    [Fact]
    public void A_city_place_found_late_doesnt_open_over_the_heroes() => InAlliance(game =>
    {
        UIMainPopup.I!.TrySwitch(MainMenuConst.ALLIANCE);
        game.Seconds(1.5f);
        if (!game.IsShown("MoveCityBtn")) game.Click("ListBtn/Btn");
        game.Script.Delay<UnionRandomCoordAck>(1.5f);
        game.Click("MoveCityBtn");
        game.Click("Menu/Hero");
        game.Seconds(3);

        Assert.False(WndMgr.IsUIShow<UIBuildingHullTeleport>());
    });

    [Fact]
    public void A_rank_can_be_collapsed_and_expanded_without_affecting_the_others() => InAlliance(game =>
    {
        PopupManager.I.ShowPanel<UIAllianceMain>(new UIAllianceMainData());
        game.Within(5, () => Names().Length > 3);
        game.Seconds(1);
        string[] all = Names();

        game.Click(game.All("Template/Expand")[0]);
        game.Seconds(.5f);
        Assert.Equal(all[1..], Names()[..(all.Length - 1)]);

        game.Click(game.All("Template/Expand")[0]);
        game.Seconds(.5f);
        Assert.Equal(all, Names());

        string[] Names() => [.. game.All("Member/lab_name").Where(name => name.IsActiveInScene)
            .OrderByDescending(name => name.Transform.Position.Y).Select(name => name.Get<Text>().Value)];
    });

    static void InAlliance(Action<PlayDriver> test) => Play.AtStage(Stage, game =>
    {
        game.JoinAlliance();
        game.Seconds(1);
        test(game);
    }, window: true);
}
