using static Client.Tests.Goods;

namespace Client.Tests;

public class RewardTests
{
    /// <summary>Flags with ids from 1. The player owns and uses the first one.</summary>
    internal static UIFlagPopData Flags(int count) => new()
    {
        title = "Choose a flag",
        btnDesc = "Confirm",
        flagData = [.. Enumerable.Range(1, count)
            .Select(id => (FlagPopData?)new FlagPopData
            {
                flagCfg = new CNationFlag { Id = id, DisplayKey = Gold + id % 8 },
                isSelect = id == 1,
                isOnw = id == 1,
            })
            .Chunk(5)],
    };

    static int ShownBelow(SceneObject node) => node.Children.Count(child => child.Active);

    [Fact]
    public void A_longer_reward_list_is_fully_visible_after_a_short_one() => WindowStage.Run(stage =>
    {
        int closed = 0;
        stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(12), callBack = () => closed++ });
        Assert.Equal(12, ShownBelow(stage.Node("Root/Grid")));
        stage.Click("Root/Button/Btn");
        stage.Settle();

        stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(13), isMergeReward = false });

        Assert.Equal((1, 13), (closed, ShownBelow(stage.Node("ScrollView/View/Grid"))));
    });

    [Fact]
    public void A_list_of_tiers_can_also_be_scrolled_by_dragging_its_rewards() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIRewardPop>(new UIRewardPopData
        {
            rewardsDatas =
            [
                .. Enumerable.Range(1, 30).Select(rank => new RewardItemPopData { minRank = rank, maxRank = rank, rewards = Items(3) }),
            ],
        });
        var list = stage.Node("Root/ScrollView").Get<ScrollArea>();

        stage.Drag(stage.All("Reward")[4], new Vector2(0, 400));
        float dragged = list.Content.AnchoredPosition.Y;
        stage.Wheel(stage.All("Reward")[4], -2);

        Assert.InRange(dragged, 300, 400);
        Assert.Equal(dragged + 360, list.Content.AnchoredPosition.Y, tolerance: 1);
    });

    [Theory]
    [InlineData("item", GoldPack)]
    [InlineData("formasoldier", Archer)] // flies to the hero tab, not into the bag
    public void The_bag_closes_the_popup_when_the_rewards_have_flown(string type, int id) => WindowStage.Run(stage =>
    {
        bool closed = false;
        WndMgr.AddProxy<UIObjectFly>();
        stage.OpenPanel<UIGetRewardList>(
            new UIGetRewardListData { rewards = [Of(type, id)], isShowBag = true, callBack = () => closed = true });

        stage.Click("Root/Button/Btn");
        stage.Seconds(.8f);

        Assert.False(closed);
        stage.Until(() => closed);
    });

    [Theory]
    [InlineData("Root/button/right", "confirm")]
    [InlineData("Root/button/left", "cancel")]
    [InlineData("Root/Title/CloseBtn", "cancel")]
    public void A_deal_is_answered_exactly_once(string button, string expected) => WindowStage.Run(stage =>
    {
        List<string> answers = [];
        stage.OpenWindow<UIResBox>(new UIResBoxData { OnConfirm = () => answers.Add("confirm"), OnCancel = () => answers.Add("cancel") });

        stage.Click(button);
        stage.Settle();

        Assert.Equal([expected], answers);
    });

    [Fact]
    public void A_bubble_survives_a_press_on_its_button_but_not_one_beside_it() => WindowStage.Run(stage =>
    {
        UIBubbleTipsMgr.I.ShowTip(new() { title = "Write", jumpType = "send_mail" });
        stage.Settle();
        stage.Press("BtnGoto/BtnGoto");
        stage.Frames(3);
        Assert.True(WndMgr.IsUIShow<UIBubbleTip>());
        stage.Release();
        Assert.False(WndMgr.IsUIShow<UIBubbleTip>());

        UIBubbleTipsMgr.I.ShowTip(new() { title = "Write" });
        stage.Settle();
        stage.Press(new Vector2(20, 20));
        stage.Frames(2);
        Assert.False(WndMgr.IsUIShow<UIBubbleTip>());
    });

    [Fact]
    public void A_single_line_bubble_is_as_wide_as_its_text() => WindowStage.Run(stage =>
    {
        float[] widths = [.. new[] { "Fallen", "Wounded, and soon back", string.Join(' ', Enumerable.Repeat("long", 50)) }.Select(words =>
        {
            UIBubbleTipsMgr.I.ShowTip(new() { desc = words, isOpenTFHorizontalFit = true });
            stage.Settle();
            return stage.Node("Touch/centre_other").RectTransform.Size.X;
        })];

        Assert.True(widths[0] < widths[1] && widths[1] < widths[2], string.Join(' ', widths));
        Assert.Equal(560, widths[2]);
    });

    [Fact]
    public void A_bubble_closes_with_its_window_and_stays_below_the_next_one() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UINote>(new UINoteData());
        UIBubbleTipsMgr.I.ShowTip(new() { title = "Write" });
        stage.Settle();
        Assert.True(WndMgr.IsUIShow<UIBubbleTip>());
        stage.Back();
        stage.Frames(2);
        Assert.False(WndMgr.IsUIShow<UIBubbleTip>());

        UIBubbleTipsMgr.I.ShowTip(new() { title = "Write" });
        UIMsgBox.PushNetDisconnectBox();
        stage.Frames(2);
        Assert.False(WndMgr.IsUIShow<UIBubbleTip>());
    });

    [Fact]
    public void Heroes_are_shown_alone_and_in_order_before_the_list_of_all_rewards() => WindowStage.Run(stage =>
    {
        const int ferrywoman = 1005007, fowler = 1005002;
        TypIDVal[] rewards = [new() { typ = "hero_reward", ID = ferrywoman, val = 1 }, new() { typ = "hero_reward", ID = fowler, val = 1 }];
        for (int time = 0; time < 2; time++)
        {
            UIGetRewardList.Show([.. rewards]);
            foreach (int hero in (int[])[ferrywoman, fowler])
            {
                stage.Settle();
                Assert.Equal(hero, (stage.WaitFor<UIChapterAwardPopHero>().Data as UIChapterAwardDataHero)?.heroId);
                Assert.False(PopupManager.I.FindPopupFromPool<UIGetRewardList>()?.IsShow == true);
                stage.Back();
            }

            stage.WaitFor<UIGetRewardList>();
            stage.Back();
        }

        Assert.False(PopupManager.I.AnyPopup);
    });

    [Theory]
    [InlineData(0, 0, "arrow_bottom")]
    [InlineData(4.6f, -8, "arrow_bottom")]
    [InlineData(-4.6f, 9, "arrow_top")]
    public void A_bubble_stays_on_the_screen_with_its_arrow_on_the_point(float x, float y, string arrow) => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        UIBubbleTipsMgr.I.ShowTip(new() { title = "Gold", desc = "Pays for soldiers and research.", pos = new(x, y, 0) });
        stage.Settle();

        var corners = new Vector3[4];
        stage.Node("Touch/centre_other").RectTransform.WorldCorners(corners);
        Assert.All(corners, corner => Assert.True(Math.Abs(corner.X) < 5.4f && Math.Abs(corner.Y) < 9.6f, $"{corner}"));
        Assert.InRange(Vector2.Distance(stage.Node("cont_arrows/" + arrow).Transform.Position.XY, new(x, y)), 0, .3f);
    });

    [Theory]
    [InlineData(GameCurrencyEnum.CURRENCY_GOLD, 0, 1, 10)]
    [InlineData(GameCurrencyEnum.CURRENCY_GOLD, 599, 1, 5)]
    [InlineData(GameCurrencyEnum.CURRENCY_GOLD, 999, 1, 9)]
    [InlineData(GameCurrencyEnum.CURRENCY_DIAMOND, 3, 1, 3)]
    [InlineData(GameCurrencyEnum.CURRENCY_DIAMOND, 1, 8, 5)] // at most five flights at a time
    public void Flying_money_reuses_pooled_copies(GameCurrencyEnum currency, int amount, int flights, int copies) =>
        WindowStage.Run(stage =>
    {
        var window = WndMgr.AddProxy<UIObjectFly>();
        var sheet = window.sceneObject.Child("Root");
        int models = sheet.Children.Count;
        for (int round = 0; round < 2; round++)
        {
            for (int i = 0; i < flights; i++) window.FlyVmEffect(currency, amount, Vector3.Zero);
            stage.Seconds(4);

            Assert.Equal((copies, 0), (sheet.Children.Count - models, ShownBelow(sheet)));
        }
    });

    [Fact]
    public void Money_flies_to_the_counter_of_the_open_window() => WindowStage.Run(stage =>
    {
        var counters = new TopResourceWidget(stage.OpenTemplate(Goods.Parts).Child("TopResource"));
        counters.rootObj.Transform.Position = new(0, -5, 0);
        counters.SetData();
        var window = WndMgr.AddProxy<UIObjectFly>();
        var sheet = window.sceneObject.Child("Root");

        window.FlyVmEffect(GameCurrencyEnum.CURRENCY_DIAMOND, 1, Vector3.Zero);
        stage.Frames(10);
        var diamond = sheet.Children.Single(child => child.Active).Transform;
        var last = diamond.Position;
        for (; diamond.SceneObject.Active; stage.Frames(1)) last = diamond.Position;

        Assert.InRange(Vector2.Distance(last.XY, counters.GetFlyEndPos(GameCurrencyEnum.CURRENCY_DIAMOND)!.Position.XY), 0, 1.5f);

        // Hidden counters must not be a target: above a transparent window, those of the main screen are used instead.
        counters.rootObj.Transform.LocalScale = Vector3.Zero;
        Assert.Null(TopResourceWidget.FindVisibleIcon(ConfigID.VM_Diamond));
    });

    [Fact]
    public void A_chest_gives_one_card_for_each_tap_and_then_the_list() => WindowStage.Run(stage =>
    {
        bool closed = false;
        UIHelper.ShowReward(Items(3), hideCallBack: () => closed = true);
        var popup = stage.WaitFor<UIDrawCard>();
        List<int> qualities = [];
        for (int i = 0; i < 3; i++)
        {
            stage.Seconds(1.5f);
            qualities.Add(popup.GetRewardQuality());
            stage.Click("Click");
        }

        stage.Seconds(1);

        Assert.Equal([3, 2, 1], qualities);
        Assert.Equal(3, ShownBelow(stage.Node("Reward/Grid")));
        Assert.False(stage.IsShown("Btn/AgainBtn"));
        stage.Click("Btn/Exitbtn1");
        Assert.True(closed);
    });

    [Fact]
    public void A_batch_of_rewards_waits_for_the_one_before_it() => WindowStage.Run(stage =>
    {
        UIRewardsShow.ShowRewards(Items(2));
        UIRewardsShow.ShowRewards(Items(4));

        stage.Seconds(1.2f);
        Assert.Equal(2, stage.All("sp_icon_item").Length);
        stage.Seconds(1.2f);
        Assert.Equal(4, stage.All("sp_icon_item").Length);
        stage.Tap(new Vector2(20, 20));
        stage.Frames(3);

        Assert.NotEmpty(stage.All("centre/sp_icon"));
        stage.Until(() => !stage.IsShown("centre/sp_icon"));
    });

    [Fact]
    public void A_replaceable_batch_of_rewards_gives_way_at_once() => WindowStage.Run(stage =>
    {
        UIRewardsShow.ShowRewards(Items(5), canBePreempt: true);
        stage.Settle();
        UIRewardsShow.ShowRewards(Items(3));
        stage.Settle();

        Assert.Equal(3, stage.All("sp_icon_item").Length);
    });

    [Theory]
    [InlineData(-4, 3, "arrow_left")]
    [InlineData(4, -9, "arrow_right")]
    [InlineData(0, -5, "arrow_bottom")]
    [InlineData(1, 0, "arrow_top")]
    public void The_consolation_tip_opens_on_the_side_with_room(float x, float y, string arrow) => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        UIBubbleTipsMgr.I.ShowFightFailedGetGoldTips(new(x, y, 0));
        stage.WaitFor<UIFightFailedGetGoldTip>();
        UIBubbleTipsMgr.I.ShowFightFailedGetGoldTips(Vector3.Zero);

        Assert.InRange(Vector2.Distance(stage.Node("Arrows/" + arrow).Transform.Position.XY, new(x, y)), .3f, .7f);
        stage.Tap(new Vector2(Screen.Width / 2f, Screen.Height - 10));
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void A_ranking_that_was_covered_by_an_empty_one_gets_its_rows_back() => WindowStage.Run(stage =>
    {
        RankItemPopData first = new() { rank = 1, type = RankPopTypeEnum.Alliance, allianceNickName = "LAMP", allianceName = "Lamps" };
        stage.OpenPanel<UIRankPop>(new UIRankPopData { rankDatas = [first] });
        stage.OpenPanel<UIRankPop>(new UIRankPopData { noneStr = "Nobody" });
        Assert.Equal("Nobody", stage.Text("NoneText"));
        Assert.False(stage.IsShown("ScrollView"));

        stage.Back();
        stage.Settle();

        Assert.Equal("[LAMP]Lamps", stage.Text("Name"));
        Assert.False(stage.IsShown("NoneText"));
    });

    [Fact]
    public void Picking_a_flag_removes_the_mark_from_the_previous_one() => WindowStage.Run(stage =>
    {
        var data = Flags(7);
        int chosen = 0;
        data.confirmCallBack = id => chosen = id;
        stage.OpenDialog<UIFlagPop>(data);

        stage.Click(stage.Node("Flag/ScrollView").Get<Skeln.UI.SkelnLoopListView>().GetShownItemByItemIndex(1)!.SceneObject.Children[1]);
        stage.Click("Buttom/OKBtn");

        Assert.Equal(7, chosen);
        Assert.Single(data.flagData.SelectMany(row => row), flag => flag!.isSelect);
    });

    [Fact]
    public void At_most_thirty_damage_numbers_are_shown_and_all_disappear_again() => WindowStage.Run(stage =>
    {
        var window = stage.OpenWindow<HurtFlyText>();
        var sheet = window.sceneObject.Child("Root/Active");

        for (int i = 1; i <= 31; i++) window.ShowHurtNum(Vector3.Zero, i, colorId: i % 8, isCrit: i % 5 == 0);

        Assert.Equal(Enumerable.Range(2, 30), sheet.AllBelow<Text>().Select(label => int.Parse(label.Value)).Order());
        stage.Seconds(2);
        Assert.Empty(sheet.AllBelow<Text>());
    });

    [Fact]
    public void A_flying_coin_adds_its_amount_exactly_once() => WindowStage.Run(stage =>
    {
        var purse = CurrencyGameData.I;
        long before = purse.TotalGold;
        var window = stage.OpenWindow<GoldFly>(
            new UIGoldFlyData { money = 70, endPos = new(3, 8, 0), animObj = new SceneObject("Counter").Transform });

        stage.Seconds(3);

        Assert.Equal((before + 70, 0), (purse.TotalGold, window.sceneObject.Child("Root/Active").AllBelow<Graphic>().Length));
    });
}
