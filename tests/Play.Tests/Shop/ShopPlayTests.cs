using Dizi;

namespace Testing;

/// <summary>Tests what a player does in the shop's windows besides simply buying something.</summary>
public sealed class ShopPlayTests
{
    const int FrostCastle = 1013, FirstSkinPack = 118001;

    [Fact]
    public void A_purchased_skin_can_be_used_and_is_still_in_use_after_a_restart() => Play.AtStage(30, game =>
    {
        game.Feature<GiftFeature>().Deliver(game.Player, FirstSkinPack + 2);
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1);
        Tour.Add("skin-bought");
        game.Click(game.All("Root/Grid/Item(Clone)")[0].Children[0]);
        game.Seconds(.5f);
        Assert.Contains(WndMgr.Get<UIBubbleTip>()!.sceneObject!.AllBelow<Text>(), text => text.Value == "Frost castle");
        PopupManager.I.ClosePopup<UIGetRewardList>();
        Assert.Equal(1, ShopSkinMgr.I.GetRed(ShopSkinEnum.externalEventSkin));

        ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, FrostCastle);
        game.WaitFor<UIShopSkin>();
        Assert.Equal(0, ShopSkinMgr.I.GetSkinRedCount());
        game.Click("Root/Top/Button");
        game.Within(5, () => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEventSkin)?.id == FrostCastle);
        game.Seconds(1);
        Tour.Add("skins");

        game.Restart();
        game.Within(10, () => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEventSkin)?.id == FrostCastle);
    }, window: true);

    /// <summary>The shipped table has no red dots, but an update may add one.</summary>
    [Fact]
    public void A_red_dot_defined_in_the_table_shows_that_a_pack_has_been_bought() => Play.AtStage(9, game =>
    {
        const string window = nameof(UIMainPopup), place = "content/TopResource";
        Cfg.H.TableSet.Current.With(
            new Cfg.G.CR8RedPoint { Id = 1, Condition = $"gift{FirstSkinPack}==1", UI = window, Path = place, Offset = [0, 0] });
        game.ResumeWithoutConnection();
        Assert.False(IsDotted());

        game.Feature<GiftFeature>().Deliver(game.Player, FirstSkinPack);
        game.Within(3, IsDotted);

        static bool IsDotted() =>
            WndMgr.Get_UIAndProxy(window)!.sceneObject!.Child(place).Children.Any(child => child.Name.StartsWith("Red_node"));
    });

    /// <summary>Otherwise the red dot on the shop's own button would seem to lead nowhere.</summary>
    [Fact]
    public void The_tab_arrow_shows_a_red_dot_while_a_marked_tab_is_out_of_view() => Play.AtStage(30, game =>
    {
        const string left = "Tabs/BtnLeft/Red", right = "Tabs/BtnRight/Red";
        game.Resize(1080, 1920);
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Commerce);
        game.WaitFor<UIGiftPop>();
        Assert.True(game.IsShown(right));

        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Treasure);
        game.Within(3, () => game.IsShown(left));
        Tour.Add("marked-arrow");

        MonthCardMgr.I.ClaimSupplies(0);
        game.Within(5, () => !game.IsShown(left));
    }, window: true);

    [Fact]
    public void A_wide_window_shows_the_skins_of_both_tabs() => Play.AtStage(30, game =>
    {
        game.Resize(1920, 1080);
        ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEraSkin, 0);
        game.WaitFor<UIShopSkin>();
        game.Seconds(1);

        game.Click(game.All("ScrollView2/Viewport/Content")[0].AllBelow<Text>().First(text => text.Value == "Frost castle").SceneObject);

        Assert.Equal("Frost castle", game.Text("Top/Desc/Title/Text"));
    });

    [Fact]
    public void The_price_of_an_unaffordable_castle_is_red_even_if_no_suns_are_shown() => Play.AtStage(30, game =>
    {
        const string button = "Root/Top/Button";
        game.Resize(1080, 1920);
        ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, 0);
        game.WaitFor<UIShopSkin>();
        Assert.True(IsRed("Toadstool castle"));
        Assert.False(IsRed("Frost castle"));

        Choose("Harbour castle");
        game.Click(button);
        game.Click("Buttons/TakeBtn");
        game.WaitFor<UIGetRewardList>();
        game.Back();
        game.Seconds(1);
        Assert.True(IsRed("Frost castle"));

        void Choose(string castle)
        {
            game.Click(game.Node("ScrollView1/Viewport/Content").AllBelow<Text>().First(text => text.Value == castle).SceneObject);
            game.Seconds(.5f);
        }

        bool IsRed(string castle)
        {
            Choose(castle);
            return game.Node(button).AllBelow<Text>().First().Color == Theme.Color("bad");
        }
    });

    [Fact]
    public void A_missing_item_shows_its_sources_and_buying_it_returns_to_where_it_was_missing() => Play.AtStage(30, game =>
    {
        const int hourOfGold = 1041;
        ItemStoreMgr.I.OpenGetPropPop(Cfg.H.TableSet.Current.Get<Cfg.G.CItem>(hourOfGold), 1);
        game.WaitFor<UIComplementPop>();
        game.Seconds(1);
        Tour.Add("ways-to-an-item");

        game.Grant(Amount.Diamonds(100));
        game.Seconds(.5f);
        game.Click(PopupManager.I.FindPopup<UIComplementPop>()!.SceneObject.AllBelow<UIComplementPopItem>().First().btnQuickCost);
        game.WaitFor<UIMsgBox>();
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, hourOfGold] == 1);
        game.Seconds(1);
        Assert.False(PopupManager.I.AnyPopup);
    }, window: true);

    [Fact]
    public void A_player_who_reached_the_daily_limit_isnt_asked_how_many_more_to_buy() => Play.AtStage(30, game =>
    {
        const int item = 1033, entry = 3, most = 20;
        game.Player.BoughtToday.StoreEntries[entry] = most;
        ItemStoreMgr.I.RequestOffers();
        game.Within(5, () => ItemStoreMgr.I.GetRemainingPurchases(ItemStoreMgr.I.GetItemStoreData(entry)!) == 0);

        PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = Cfg.H.TableSet.Current.Get<Cfg.G.CItem>(item), NeedNum = 1 });

        game.Within(3, () => game.Toast == Skeln.Localization.LocalizationMgr.Get("ErrCodeShopBuyLimitErr"));
        game.Seconds(1);
        Assert.Null(PopupManager.I.FindPopup<UIBuyItemPop>());
    });

    [Fact]
    public void Pressing_a_free_chest_again_as_the_answer_arrives_spends_no_key() => Play.AtStage(30, game =>
    {
        const int key = 1073;
        const string free = "Grid/NormalCard2/Buttom";
        game.Grant(Amount.Item(key, 1));
        ShopMgr.I.OpenGiftPanel(ShopTabEnum.Treasure);
        game.Seconds(1);
        game.Script.Drop<ShopBuyAck>();
        game.Click(free);
        game.Seconds(.5f);

        game.Press(free);
        game.Player.Send(new ShopBuyAck { items = [Amount.Item(key, 1)] });
        game.Release();
        game.Seconds(1);

        Assert.Equal(1, game.Player.Assets[Cfg.AssetType.Item, key]);
    });

    [Fact]
    public void A_player_who_lacks_gold_is_offered_their_own_gold_items_first() => Play.AtStage(14, game =>
    {
        const int sackOf200 = 1001, hourOfGold = 1041;
        game.Grant(Amount.Item(sackOf200, 3), Amount.Item(hourOfGold, 1));
        game.Frames(5);
        long before = game.Player.Assets.Gold;

        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, 300);
        game.WaitFor<UIMainResourceView>();
        game.Seconds(.5f);
        Tour.Add("gold-missing");
        game.Click("Need/Mask_di/UseBtn");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, hourOfGold] == 0);
        game.Within(3, () => game.Player.Assets.Gold >= before + 300);
    }, window: true);

    [Fact]
    public void Gold_is_offered_up_to_the_daily_limit() => Play.AtStage(8, game =>
    {
        game.Grant(Amount.Diamonds(5000));
        game.Frames(5);
        long before = game.Player.Assets.Gold;
        long most = game.Player.Tables.MaxForSale(game.Player.Progress.Stage, Config.ConfigID.VM_Gold);

        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, 1_000_000);
        game.WaitFor<UIBuyGoldPop>();
        Assert.Equal("1", game.Text("Number/BG/Num/Text"));

        game.Type("Number/BG/Num", "99999\n");
        Tour.Add("buy-gold-most");
        game.Click("Root/BuyBtn");
        game.WaitFor<UIMsgBox>();
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(3, () => game.Player.Assets.Gold == before + most / 50 * 50);

        game.Seconds(1);
        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD);
        game.Within(3, () => game.Toast == Skeln.Localization.LocalizationMgr.Get("ErrCodeShopBuyLimitErr"));
    }, window: true);

    [Fact]
    public void The_horn_refill_shows_the_number_of_horns() => Play.AtStage(30, game =>
    {
        PopupManager.I.ShowPanel<UIPhysicalPowerPop>(
            new UIPowerItemData { item = Cfg.H.TableSet.Current.Get<Cfg.G.CItem>((int)Game.Config.MetaConfig.Item_Clarion) });
        game.WaitFor<UIPhysicalPowerPop>();
        game.Seconds(1);
        Tour.Add("horns");
        PlayerAssetsMgr.I.GetShowItem(Config.ConfigID.Player_Clarion, out long horns, out long most);
        Assert.True(most > 0);
        Assert.Equal(
            $"{horns}/{most}", PopupManager.I.FindPopup<UIPhysicalPowerPop>()!.SceneObject.Get<UIPhysicalPower>().TextProgress.Value);
    }, window: true);

    [Fact]
    public void A_player_with_a_feast_in_the_bag_pays_no_diamonds_for_stamina() => Play.AtStage(30, game =>
    {
        const int feast = 3140003;
        game.Grant(Amount.Item(feast), Amount.Diamonds(1000));
        Logic.PhysicalPowerMgr.OfferPurchase(Game.Config.MetaConfig.EnergyIteam);
        game.WaitFor<UIPhysicalPowerPop>();
        game.Seconds(.5f);

        game.Click("Content/Left/BG");

        game.Within(2, () => game.Player.Assets[Cfg.AssetType.Item, feast] == 0);
    });

    [Fact]
    public void A_refill_is_offered_only_once_its_price_is_known() => Play.AtStage(30, game =>
    {
        const string card = "Content/Left/BG";
        game.Give(Config.ConfigID.VM_Diamond, 1000);
        game.Script.Delay<GetPhyPowerBuyAck>(1.5f);
        game.Script.Delay<AddPhyPowerBuyAck>(1.5f);
        Logic.PhysicalPowerMgr.OfferPurchase(Game.Config.MetaConfig.EnergyIteam);
        game.WaitFor<UIPhysicalPowerPop>();
        game.Click(card);
        Assert.True(string.IsNullOrEmpty(game.Toast), game.Toast);
        game.Seconds(1.5f);
        game.Click(card);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.7f);

        game.Click(card);

        game.Seconds(.5f);
        Assert.Null(PopupManager.I.FindPopup<UIMsgBox>());
    });

    [Fact]
    public void The_next_fight_takes_place_in_the_selected_landscape() => Play.AtStage(30, game =>
    {
        const int desert = 1061;
        PopupManager.I.ShowPanel<UIChangeSkin>();
        game.Within(5, () => PopupManager.I.FindPopup<UIChangeSkin>()?.Context?.Exposure == true);
        game.Click($"Root/Tabs/{desert}");
        game.Seconds(1);
        Tour.Add("fields");
        game.Click("Root/Button");
        game.Within(8, () => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.internalSkin)?.id == desert);
        game.Seconds(2);
        Assert.Equal(5, LevelScreen.ShownLand);
    }, window: true);

    [Fact]
    public void A_locked_landscape_leads_to_the_stages() => Play.AtStage(30, game =>
    {
        PopupManager.I.ShowLayer<UnlockSkinByLevel>();
        game.WaitFor<UnlockSkinByLevel>();
        game.Seconds(1);
        Tour.Add("fields-all");
        Assert.Equal(
            [true, false, false, false], new[] { "Normal", "Desert", "Fire", "Ice" }.Select(card => game.IsShown($"{card}/Select")));
        Assert.Equal(
            ["level6", "level5"], new[] { "Normal", "Desert" }.Select(card => game.Node($"{card}/Picture").Get<Image>().Picture?.Name));

        game.Click("Root/Desert");
        game.Within(5, () => PopupManager.I.FindPopup<UnlockSkinDetail>()?.Context?.Exposure == true);
        Assert.False(game.IsShown("Top/Unlock"));
        Assert.Equal("Use", game.Text("Root/Button/Text"));
        game.Back();
        game.Seconds(1);

        game.Click("Root/Fire");
        game.WaitFor<UnlockSkinDetail>();
        game.Seconds(1);
        Tour.Add("fields-one");
        Assert.True(game.IsShown("Top/Unlock"));
        Assert.Equal("Opens after stage 35", game.Text("Root/Button/Text"));
        game.Click("Root/Button");
        game.Within(5, () => !PopupManager.I.AnyPopup);
    }, window: true);

    [Fact]
    public void Tour_of_the_glowing_land() => LevelScreen.Run(4, (level, _) =>
    {
        const int fire = 301;
        ShopSkinMgr.I.SetInternerSkin(fire);
        level.With([102001, 102001]).Open();
        Tour.Add("field-embers");
    }, window: true);

    [Fact]
    public void One_offer_opens_automatically_at_each_login_and_all_reappear_the_next_day() => Play.AtStage(36, game =>
    {
        game.Seconds(3);
        Assert.False(IsOpen());

        int opened = 0;
        for (double away = TimeSpan.SecondsPerDay; opened < 10; away = 0)
        {
            game.Restart(away);
            game.Seconds(10);
            if (!IsOpen()) break;
            opened++;
        }

        Assert.Equal(PopGiftMgr.FindOffers().Count(offer => offer.Package.DayTimes > 0), opened);

        game.Restart(secondsAway: TimeSpan.SecondsPerDay);
        game.Within(10, IsOpen);

        static bool IsOpen() => PopupManager.I.FindPopup<UIGiftPopupPop>()?.IsShow == true;
    });

    [Fact]
    public void An_offer_waits_until_the_player_has_left_the_board() => LevelScreen.Run(50, (level, game) =>
    {
        GamePlayerPrefs.Set("AutoOpenDay", "");
        level.Open();
        game.Seconds(2);
        Assert.Null(PopupManager.I.FindPopup<UIGiftPopupPop>());

        game.Click("Root/ReturnButton");
        game.Seconds(1);
        game.Click("Menu/Skill");
        game.Within(3, () => PopupManager.I.FindPopup<UIGiftPopupPop>()?.IsShow == true);
    });

    [Fact]
    public void After_closing_an_offer_the_next_tab_opens_without_another_one() => Play.AtStage(36, game =>
    {
        GamePlayerPrefs.Set("AutoOpenDay", "");
        game.Click("Menu/Skill");
        game.WaitFor<UIGiftPopupPop>();
        game.Back();
        game.Seconds(1);

        game.Click("Menu/Train");
        game.Seconds(3);

        Assert.False(PopupManager.I.AnyPopup);
    });

    /// <summary>Once every page has been viewed and everything free has been claimed, nothing is left for the player to do.</summary>
    [Fact]
    public void Every_red_dot_of_the_gift_centre_disappears_by_viewing_or_claiming() => Play.AtStage(36, game =>
    {
        foreach (int pack in (int[])[104001, 104002, 121001, 115001])
            game.Feature<GiftFeature>().Deliver(game.Player, pack);
        game.Seconds(1);
        Assert.True(GiftTabs.CountDots() > 0);

        MonthCardMgr.I.GetCardReward(1);
        MonthCardMgr.I.GetCardReward(2);
        MonthCardMgr.I.ClaimSupplies(0);
        MonthCardMgr.I.ClaimSupplies(1);
        foreach (var step in GrouthFundMgr.I.GetGrouthFunDataLists()) GrouthFundMgr.I.GetGrouthFund(step.Id);
        if (TreasureMgr.I.GetTreasureUsedByType(2, out int chest, out long id, out _) || true)
            TreasureMgr.I.ShopUsed(chest, id, 1);
        game.Seconds(3);
        foreach (var page in Enum.GetValues<ShopTabEnum>().Where(GiftTabs.Has))
        {
            ShopMgr.I.OpenGiftPanel(page);
            game.Seconds(.5f);
        }

        Assert.Equal(0, GiftTabs.CountDots());
    });

    [Fact]
    public void Until_all_its_steps_are_claimed_the_growth_fund_is_the_suggested_diamond_source() => Play.AtStage(56, game =>
    {
        game.Feature<GiftFeature>().Deliver(game.Player, 115001);
        game.Within(5, () => GrouthFundMgr.I.IsBuyGrouthGift());
        Assert.Equal(ShopTabEnum.GrowthFund, WaysToGet.DiamondTab);

        foreach (var step in GrouthFundMgr.I.GetGrouthFunDataLists())
            game.Feature<FundFeature>().Claim(game.Player, new RecvGrowthFundReq { fundId = step.Id });
        game.Within(5, () => WaysToGet.DiamondTab == ShopTabEnum.Diamond);
        Assert.True(GiftTabs.Has(ShopTabEnum.GrowthFund));
    });

    [Fact]
    public void New_packs_show_a_red_dot_on_their_page_until_it_is_opened() => Play.AtStage(30, game =>
    {
        game.Player.Progress.Stage = 31;
        game.Player.Raise(new StageWon(30));
        game.Within(5, () => GiftTabs.Has(ShopTabEnum.FlashSale));
        Assert.True(HasDot(ShopTabEnum.FlashSale));
        Assert.False(HasDot(ShopTabEnum.Limited));

        ShopMgr.I.OpenGiftPanel(ShopTabEnum.FlashSale);
        game.Seconds(1);
        Assert.False(HasDot(ShopTabEnum.FlashSale));

        static bool HasDot(ShopTabEnum tab) => GiftTabs.Kinds[tab].CountDots() > 0;
    });
}
