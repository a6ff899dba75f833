using Skeln.Map;

namespace Testing;

/// <summary>Content that windows show beside themselves if the screen is wide enough.</summary>
public sealed class WideWindowTests
{
    [Fact]
    public void A_player_from_a_ranking_opens_beside_it_with_the_map_visible_behind_both() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.GoToMap();
        PopupManager.I.ShowLayer<UIRanking>();
        game.Seconds(2);
        Tour.Add("wide-ranking");

        game.Click("Personal/Top/1/Head_q5");
        game.WaitFor<UIOtherPlayerData>();
        game.Seconds(1);
        Tour.Add("wide-ranking-place");

        Assert.True(PopupManager.I.FindPopup<UIRanking>()!.IsActive);
        Assert.True(MapMgr.MapCamera!.Enabled);
    }, window: true, life: Life.New);

    [Fact]
    public void The_chat_and_its_channels_are_centred_from_the_first_opening() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.ChooseName();
        game.Within(10, () => game.IsShown("Root/ChatButton/Button") && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.Click("Root/ChatButton/Button");
        game.Within(5, () => WndMgr.Get<UIChat>() is { IsShow: true });
        game.Seconds(1);

        var chat = WndMgr.Get<UIChat>()!;
        Assert.Equal(chat.LeftMargin / 2, chat.sceneObject.Get<CanvasScaler>().Shift);
    }, life: Life.New);

    [Fact]
    public void Events_are_listed_beside_their_page() => Play.AtStage(24, game =>
    {
        game.Resize(1080, 1920);
        game.CloseOffers();
        UIActivityMain.Open(null);
        game.WaitFor<UIActivityMain>();
        game.Seconds(1);
        Assert.True(game.IsShown("Content/Tab/Tab/View"));

        game.Resize(1920, 1080);
        game.Seconds(1);
        Assert.False(game.IsShown("Content/Tab/Tab/View"));
        game.Click(game.All("List/View/Content/Item(Clone)")[^1]);
        game.Seconds(1);
        Tour.Add("wide-events");
        Assert.True(game.IsShown("Pages/UIActivityCalendar"));

        game.Resize(1080, 1920);
        game.Seconds(1);
        Assert.False(game.IsShown("Root/List"));
        Assert.True(game.IsShown("Pages/UIActivityCalendar"));
    }, window: true, life: Life.New);

    [Fact]
    public void A_page_looks_the_same_in_a_wide_window_and_in_one_that_becomes_wide() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        game.Within(5, () => LMail.I.GetMailRedPointNum() > 0);
        Compare<UIRanking>(() => PopupManager.I.ShowLayer<UIRanking>());
        Compare<UIMailDetail>(() =>
        {
            PopupManager.I.ShowLayer<UIMail>();
            game.Click("Viewport/Content/item");
        });

        void Compare<T>(Action open) where T : BasePopup
        {
            game.Resize(1080, 1920);
            Open();
            game.Resize(1920, 1080);
            game.Seconds(1);
            var became = Drawn();
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(1);
            Open();
            Assert.Equal(Drawn(), became);

            void Open()
            {
                open();
                game.WaitFor<T>();
                game.Seconds(1);
            }

            string[] Drawn() => [.. PopupManager.I.FindPopup<T>()!.SceneObject.AllBelow<Graphic>()
                .Where(graphic => graphic.Enabled && graphic.SceneObject.IsActiveInScene)
                .Select(graphic => $"{graphic.SceneObject.Path} {graphic.RectTransform.Rect.Size:F0}")];
        }
    }, life: Life.New);

    [Fact]
    public void Pages_shown_side_by_side_become_tabs_in_a_narrow_window() => Play.AtStage(30, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        Assert.Equal((true, true), ShownBarracksPages());
        game.Back();
        game.Seconds(.5f);

        game.Resize(1080, 1920);

        Assert.Equal((true, false), ShownBarracksPages());

        (bool, bool) ShownBarracksPages()
        {
            PopupManager.I.ShowLayer<UIEvo>();
            game.WaitFor<UIEvo>();
            return (game.IsShown("Root/Recruit"), game.IsShown("Root/SoldierGrid"));
        }
    }, life: Life.New);

    [Fact]
    public void The_roster_opens_in_its_final_place_beside_the_best_hero() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.SkipGuides();

        // The first time, the hero's page must still be loaded.
        for (int time = 1; time <= 2; time++)
        {
            game.Click("Menu/Hero");
            var place = game.PositionOf("Hero1");
            bool hasSoldiers = game.IsShown("Content/MercenaryNode");
            game.WaitFor<UIHeroMainPop>();
            game.Seconds(1);
            Assert.Equal(game.PositionOf("Hero1"), place);
            Assert.False(hasSoldiers);

            game.Click("Menu/Train");
            game.Seconds(1);
        }
    }, life: Life.New);

    [Fact]
    public void A_hero_consumed_for_stars_disappears_from_the_roster_beside() => Play.AtStage(24, game =>
    {
        const int ferrywoman = 1005007;
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.SkipGuides();
        var row = game.Player.Tables.Get<Cfg.G.CR8Hero>(ferrywoman);
        game.Feature<HeroFeature>().AddHeroes(game.Player, [row, row], _ => 1);
        game.Click("Menu/Hero");
        game.WaitFor<UIHeroMainPop>();
        int heroes = game.Player.Heroes.All.Count();
        Assert.Contains($"({heroes}/", Caption());

        // The card of the hero whose page is open is highlighted.
        Assert.True(game.IsShown("Hero1/Chosen"));
        Assert.False(game.IsShown("Hero2/Chosen"));
        game.Click("Hero2");
        Assert.False(game.IsShown("Hero1/Chosen"));
        Assert.True(game.IsShown("Hero2/Chosen"));

        game.Click("Menu/Btn4");
        game.Click("OneKeyStarUpBtn");
        game.Click("Root/Btn");
        game.Within(3, () => game.Player.Heroes.All.Count() < heroes);
        game.Seconds(.5f);

        Assert.Contains($"({game.Player.Heroes.All.Count()}/", Caption());

        string Caption() => game.All("Content/Tab/tabs/tab1")[0].AllBelow<Text>().First().Value;
    }, life: Life.New);

    [Fact]
    public void A_letter_deleted_from_the_list_beside_it_closes() => Play.AtStage(6, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 1);
        PopupManager.I.ShowLayer<UIMail>();

        // The latest letter opens automatically.
        game.WaitFor<UIMailDetail>();
        game.Click("btn_receive");
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 0);

        game.Click("grid_btn1/btn1");
        game.Click("ButtonGroup/BtnRedM1");

        game.Within(5, () => !PopupManager.I.IsOnTop<UIMailDetail>());
        Assert.NotNull(PopupManager.I.FindPopup<UIMail>());
    }, life: Life.New);

    [Fact]
    public void Opening_a_letter_beside_the_one_being_written_loses_no_text() => Play.AtStage(6, game =>
    {
        const string title = "centre_other/sp_input_title_di/input_title";
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.Within(5, () => LMail.I.GetMailRedPointNum() == 1);
        PopupManager.I.ShowLayer<UIMail>();
        Write();
        game.Type(title, "Harvest");

        game.Click("tabs/tab1");
        game.Click("Viewport/Content/item");
        game.WaitFor<UIMailDetail>();
        Write();

        Assert.Equal("Harvest", game.Text(title));

        void Write()
        {
            game.Click("tabs/tab5");
            game.Click("sp_new_mail");
            game.WaitFor<UIWriteMail>();
            game.Seconds(.5f);
        }
    }, life: Life.New);

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(1280, 1024)]
    [InlineData(1366, 768)]
    [InlineData(2560, 1080)]
    public void The_curtains_stay_where_they_are_from_page_to_page(int width, int height) => Play.AtStage(36, game =>
    {
        Action[] pages =
        [
            () => ShopMgr.I.OpenGiftPanel(ShopTabEnum.Treasure), () => PopupManager.I.ShowLayer<UIVip>(),
            () => PopupManager.I.ShowLayer<UIEvo>(),
            () => PopupManager.I.ShowLayer<UIArenaMain>(), () => ActivityMgr.ShowActivityByCfgId(ActivityID.StageRanking),
        ];
        game.Resize(width, height);
        game.CloseOffers();
        game.SkipGuides();
        game.JoinAlliance();
        game.Seconds(1);
        pages[0]();
        game.Seconds(1);
        float place = Screen.ExtraWidth;
        Assert.True(place > 0);
        foreach (var open in pages)
        {
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(1);
            open();
            Look($"page {Array.IndexOf(pages, open)}");
        }

        // The window that the last page opens doesn't move the curtains either.
        if (game.IsShown("UIActivityPassLevelRank/Top/Item2/Head_q5"))
            Click("UIActivityPassLevelRank/Top/Item2/Head_q5");
        PopupManager.I.ClearAllDeepUI();
        game.Seconds(1);

        Click("Menu/Hero");
        Assert.NotNull(PopupManager.I.FindPopup<UIHeroMainPop>());
        game.Back();
        Look("the roster alone");
        Click("Content/Leaders");
        Click("Menu/Alliance");
        Assert.NotNull(PopupManager.I.FindPopup<UIAllianceMain>());
        Click("BtnList/TechBtn");
        game.Back();
        game.Seconds(1);
        game.Back();
        Look("the alliance alone");
        WndMgr.Get<UIChat>()!.SwitchTab(ChatTabs.World);
        Look("the world's talk");

        void Click(string button)
        {
            game.Click(button);
            Look(button);
        }

        void Look(string what)
        {
            game.Seconds(1);
            Assert.Equal((what, place), (what, Screen.ExtraWidth));
        }
    }, life: Life.New);

    [Fact]
    public void Opening_a_single_pack_covers_the_wide_page_that_shows_all() => Play.AtStage(36, game =>
    {
        const string groups = "Limited/All/1/Title", tabs = "Limited/Tabs/1";
        game.Resize(1920, 1080);
        game.CloseOffers();
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited);
        game.WaitFor<UIGiftPop>();
        game.Seconds(1);
        Assert.Equal((true, false), Shown());

        CommonGiftMgr.I.OpenCommonGiftDetail(CommonGiftMgr.I.GetCommonGiftDatas()[0], btnOpen: true);
        game.WaitFor<UICommonGiftPop>();
        game.Seconds(1);
        Assert.Equal((true, false), Shown());

        game.Resize(1080, 1920);
        game.Within(2, () => Shown() == (false, true));
        game.Resize(1280, 1024);
        game.Within(2, () => Shown() == (true, false));
        Assert.Equal(Screen.Width / 2, game.PositionOf("UIShopGiftBagPop(Clone)/Root").X, 1f);

        // A click outside closes this window, and nothing else.
        game.Tap(new(40, 40));
        game.Within(2, () => !PopupManager.I.IsOnTop<UICommonGiftPop>());
        Assert.NotNull(PopupManager.I.FindPopup<UIGiftPop>());

        (bool Groups, bool Tabs) Shown() => (game.IsShown(groups), game.IsShown(tabs));
    }, life: Life.New);

    [Fact]
    public void Bag_and_item_store_are_shown_one_above_the_other() => Play.AtStage(9, game =>
    {
        const string store = "Content/ItemStore/", bag = "Content/Bag/";
        const int hourOfGold = 1041;
        game.Resize(1920, 1080);
        game.CloseOffers();
        ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false);
        game.WaitFor<UIShopPop>();
        game.Seconds(1);
        Assert.True(game.IsShown(store + "Buttom/Button"));

        game.Grant(Amount.Item(hourOfGold, 3));
        game.Seconds(1);
        game.Click(game.All(bag + "ScrollView/Viewport/Content/Item/0")[0]);
        Assert.True(game.IsShown(bag + "Buttom/UsedBtn"));
        Assert.False(game.IsShown(store + "Buttom"));

        game.Resize(1080, 1920);
        game.Seconds(1);
        Assert.True(game.IsShown(bag + "Buttom/UsedBtn"));
        Assert.False(game.IsShown(store + "ScrollView"));
    }, life: Life.New);

    [Fact]
    public void Any_vip_level_can_be_chosen_among_all() => Play.AtStage(9, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        VipManager.I.OpenVip();
        game.WaitFor<UIVip>();
        game.Seconds(1);
        string today = game.Text("Levels/5/Amounts/1/Text");

        game.Click("Levels/5");
        game.Seconds(1);

        Assert.Equal("+5%", today);
        Assert.Equal(LocalizationMgr.Format("Vip_free_reward_desc", 5), game.Text("DailyGift/LockText"));
    }, life: Life.New);

    [Fact]
    public void A_pack_that_sells_out_closes_beside_its_list() => Play.AtStage(36, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        PopupManager.I.ShowLayer<UIVip>(new UIVipData { gotoVipLv = 5 });
        game.WaitFor<UIVip>();
        game.Seconds(1);
        game.Click("Buttom/SpecificGift/TipBtn");
        game.WaitFor<UICommonGiftPop>();
        game.Seconds(1);
        var page = PopupManager.I.FindPopup<UICommonGiftPop>()!;
        var pack = ((UICommonGiftPopData)page.InitData!).giftData!;
        Assert.False(pack.IsSoldOut);

        for (int bought = pack.GetBuyCount(); bought < pack.GetBuyLimit(); bought++)
        {
            Assert.NotNull(page.Context);
            game.Feature<GiftFeature>().Deliver(game.Player, pack.CfgId);
            game.Seconds(1);
        }

        Assert.Null(page.Context);
        Assert.True(PopupManager.I.AnyLayer);
    }, life: Life.New);

    [Fact]
    public void Leaving_the_alliance_closes_the_window_beside_its_home() => Play.AtStage(24, game =>
    {
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.JoinAlliance();
        game.Seconds(1);
        LAllianceMain.ShowHome();
        game.Seconds(1);
        game.Click("BtnList/Group1/TerritoryBtn");
        game.WaitFor<UIAllianceWarTerritoryList>();
        game.Seconds(1);

        game.Click("BtnList/ExitBtn");
        game.Click("ButtonGroup/BtnRedM1");

        game.Within(5, () => !LPlayer.I.IsPlayerInUnion());
        game.Within(3, () => !PopupManager.I.AnyPopup);
    }, life: Life.New);

    [Fact]
    public void The_alliance_menu_switches_between_technologies_and_shop() => Play.AtStage(24, game =>
    {
        const string banners = "Root/TopMask/Time/";
        game.Resize(1920, 1080);
        game.CloseOffers();
        game.JoinAlliance();
        game.Seconds(1);
        LAllianceMain.ShowHome();
        game.Seconds(1);
        Turn("TechBtn", "BannerAllianceSkill");
        Turn("ShopBtn", "BannerAllianceShop");
        Turn("TechBtn", "BannerAllianceSkill");

        // It also works while a technology covers the tree.
        game.Click(game.All("SkillItem")[0]);
        game.WaitFor<UIAllianceTechDonate>();
        Turn("ShopBtn", "BannerAllianceShop");
        Assert.Null(PopupManager.I.FindPopup<UIAllianceTechDonate>());

        void Turn(string button, string banner)
        {
            game.Click($"BtnList/{button}");
            game.Within(3, () => game.IsShown(banners + banner));
            game.Seconds(1);
            Assert.True(game.IsShown(banners + banner));
        }
    }, life: Life.New);
}
