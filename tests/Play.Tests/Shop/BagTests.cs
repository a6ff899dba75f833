namespace Testing;

/// <summary>Tests the bag and the item store, opened with the buttons that lead there.</summary>
public sealed class BagTests
{
    const string Store = "Content/ItemStore/", Bag = "Content/Bag/";

    [Fact]
    public void A_purchased_item_is_in_the_bag_and_can_be_used() => WithItems(game =>
    {
        ShopMgr.I.OpenShopPanel(ShopTabEnum.ItemStore, isScrollEnd: false);
        game.Within(3, () => game.IsShown(Store + "ScrollView"));
        game.Seconds(1);
        Tour.Add("item-store");

        game.Click(game.All(Store + "ScrollView/Viewport/Content/Item/2")[0]);
        game.Seconds(.3f);
        string chosen = game.Text(Store + "Buttom/Title");
        Tour.Add("item-store-chosen");
        game.Click(Store + "Buttom/Button");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, 1061] == 3);
        game.Seconds(1);

        // Only one can be bought per day, and the player isn't asked for diamonds for a second one.
        game.Click(Store + "Buttom/Button");
        game.Within(1, () => game.Toast == Skeln.Localization.LocalizationMgr.Get("ErrCodeShopBuyLimitErr"));
        Tour.Add("item-store-sold-out");

        if (!Platform.Screen.IsWide) game.Click("Tabs/SBarTab/Content/1");
        game.Seconds(.5f);
        game.Click(game.All(Bag + "ScrollView/Viewport/Content/Item/0")[0]);
        game.Seconds(.3f);
        Assert.Equal(chosen, game.Text(Bag + "Buttom/Title"));
        game.Click(Bag + "Buttom/UsedBtn");
        game.WaitFor<UIShopSelfSelectChest>();

        game.Script.Delay<FreeChoiceBoxChooseAck>(4);
        Take();
        game.WaitFor<UIMsgBox>();
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.5f);

        // While the answer is on its way, a second click must not ask again.
        Take();
        game.Seconds(.5f);
        Assert.Null(PopupManager.I.FindPopup<UIMsgBox>());
        Assert.Equal(2, game.Player.Assets[Cfg.AssetType.Item, 1061]);

        void Take() => game.Click(game.All("ScrollView/Viewport/Content/Item_item_row(Clone)/Item(Clone)/Take")[0]);
    });

    [Fact]
    public void Closing_a_choice_chest_before_the_answer_still_shows_the_reward() => WithItems(game =>
    {
        OpenBag(game, 1061);
        game.Click(Bag + "Buttom/UsedBtn");
        game.WaitFor<UIShopSelfSelectChest>();
        game.Script.Delay<FreeChoiceBoxChooseAck>(1.5f);
        game.Click(game.All("ScrollView/Viewport/Content/Item_item_row(Clone)/Item(Clone)/Take")[0]);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.5f);

        game.Back();

        game.WaitFor<UIGetRewardList>();
    });

    [Fact]
    public void Arrows_beside_the_tabs_lead_to_the_bag_and_back_to_the_store() => WithItems(game =>
    {
        const string left = "Tabs/BtnLeft", right = "Tabs/BtnRight";
        game.Resize(1080, 1920);
        ShopMgr.I.OpenShopPanel(ShopTabEnum.ItemStore, isScrollEnd: false);
        game.Within(3, () => game.IsShown(Store + "ScrollView"));
        game.Seconds(1);
        Assert.False(game.IsShown(left));
        Assert.True(game.IsShown(right));

        game.Click(right);
        game.Within(1, () => game.IsShown(Bag + "ScrollView") && !game.IsShown(Store + "ScrollView"));
        Assert.True(game.IsShown(left));
        Assert.False(game.IsShown(right));
        Tour.Add("bag-arrows");

        game.Click(left);
        game.Within(1, () => game.IsShown(Store + "ScrollView"));
    });

    [Fact]
    public void Items_merged_where_they_were_needed_are_shown_as_in_the_bag() => Play.AtStage(30, game =>
    {
        const int scrap = 5005010;
        game.Grant(Amount.Item(scrap, 20));
        Game.Utils.HeroUtils.OpenTavern();
        game.WaitFor<UIHero_Upgrade_RecruitHero>();

        game.Click("TopBar/CommonOwn");
        game.WaitFor<UIComposeItemPop>();
        game.Click("Root/BuyBtn");

        game.WaitFor<UIDrawCard>();
    });

    [Fact]
    public void Items_in_the_bag_can_borrow_a_castle_skin_summon_a_monster_and_activate_a_shield() => Play.AtStage(34, game =>
    {
        const int bait = 5000003, lantern = 5000011, toadstool = 5000013, shield = 21113004, lanternCastle = 1014, toadstoolCastle = 1016;
        game.JoinAlliance();
        game.Grant(Amount.Item(bait, 1), Amount.Item(lantern, 1), Amount.Item(toadstool, 1), Amount.Item(shield, 1));
        game.Within(3, () => ShopSkinMgr.I.GetSkinRedCount() == 2);
        OpenBag(game, lantern);
        Tour.Add("bag-special");
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(3, () => Worn() == lanternCastle && ShopSkinMgr.I.GetSkinRedCount() == 1);

        ShopSkinMgr.I.OpenShopSkinPanel(ShopSkinEnum.externalEventSkin, toadstoolCastle);
        game.WaitFor<UIShopSkin>();
        game.Click("Root/Top/Button");
        game.Within(3, () => Worn() == toadstoolCastle);
        game.Seconds(1);
        Tour.Add("skins-on-loan");
        game.Back();
        game.Seconds(1);

        // The player has to confirm first, since their line-ups are far too weak.
        List<HeroData> beginners = [.. game.Player.Heroes.All];
        foreach (var hero in beginners) hero.level = 1;
        game.Feature<HeroFeature>().Recalculate(game.Player, beginners);
        OpenBag(game, bait);
        game.Click(Bag + "Buttom/UsedBtn");

        game.Within(3, () => PopupManager.I.FindPopup<UIMsgBox>()?.Context?.Exposure == true);
        Assert.Equal(1, game.Player.Assets[Cfg.AssetType.Item, bait]);
        game.Click("ButtonGroup/BtnRedM1");
        game.Seconds(5);
        Tour.Add("monster-called");
        Assert.Equal(0, game.Player.Assets[Cfg.AssetType.Item, bait]);

        OpenBag(game, shield);
        game.Click(Bag + "Buttom/UsedBtn");
        game.Seconds(1);
        Tour.Add("shield-from-bag");
        Assert.Equal(0, game.Player.Assets[Cfg.AssetType.Item, shield]);

        static int? Worn() => ShopSkinMgr.I.GetSelectSkinData(ShopSkinEnum.externalEventSkin)?.id;
    }, window: true);

    [Fact]
    public void A_player_who_has_moved_on_isnt_led_to_a_monster_summoned_late() => Play.AtStage(34, game =>
    {
        const int bait = 5000003;
        game.JoinAlliance();
        game.Grant(Amount.Item(bait, 2));
        OpenBag(game, bait);
        game.Script.Delay<NpcLocationNtf>(3);
        game.Click(Bag + "Buttom/UsedBtn");
        game.Back();
        game.Click("Menu/Hero");

        game.Within(5, () => game.Recorder.All<NpcLocationNtf>().Any());
        game.Seconds(2);
        Assert.Equal(MainMenuConst.HERO, MainTabs.Current);

        // Later, the same item leads to the monster without being used up.
        OpenBag(game, bait);
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(5, () => MainTabs.Current == MainMenuConst.WORLD);
        Assert.Equal(1, game.Player.Assets[Cfg.AssetType.Item, bait]);
    });

    [Fact]
    public void A_chest_whose_answer_was_lost_doesnt_block_the_next_one() => Play.AtStage(34, game =>
    {
        const int key = 1071;
        game.Grant(Amount.Item(key, 2));
        long owned = game.Player.Assets[Cfg.AssetType.Item, key];
        OpenBag(game, key);

        game.Script.Drop<cspb.ShopBuyAck>();
        game.Click(Bag + "Buttom/UsedBtn");
        game.ResumeWithoutConnection();
        Assert.Equal(owned - 1, game.Player.Assets[Cfg.AssetType.Item, key]);

        OpenBag(game, key);
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, key] == owned - 2);
    });

    [Fact]
    public void Hours_of_income_pay_the_amount_shown_in_the_bag() => Play.AtStage(34, game =>
    {
        const int hourOfGold = 1041, speedUp = 1031, packWithBonus = 118001, incomeBonus = 51004;
        game.Grant(Amount.Item(hourOfGold, 2));
        game.Feature<GiftFeature>().Deliver(game.Player, packWithBonus);
        game.Within(5, () => PopupManager.I.FindPopup<UIGetRewardList>()?.Context?.Exposure == true);
        game.Back();
        game.Seconds(1);
        OpenBag(game, hourOfGold);
        game.Click(Bag + "Buttom/Slider/BtnAdd");
        Assert.NotEqual(0, PlayerPropGameData.Bonus(incomeBonus));

        // Another item arrives before the player has used the two.
        game.Grant(Amount.Item(speedUp, 1));
        game.Seconds(1);

        long before = game.Player.Assets.Gold;
        long promised = new ShopBagData(Cfg.H.TableSet.Current.Get<CItem>(hourOfGold), 2).GetIncome(2)!.Value.Amount;
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(3, () => game.Player.Assets.Gold == before + promised);
    });

    [Fact]
    public void A_number_being_typed_isnt_reset_when_other_items_arrive() => Play.AtStage(34, game =>
    {
        const int diamonds = 1011, speedUp = 1031;
        game.Grant(Amount.Item(diamonds, 30));
        long owned = game.Player.Assets[Cfg.AssetType.Item, diamonds];
        OpenBag(game, diamonds);
        game.Type(Bag + "Buttom/Slider/Input/Num", "1");
        game.Grant(Amount.Item(speedUp, 1));
        game.Seconds(1);
        game.Type("2");
        game.Click(Bag + "Buttom/UsedBtn");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, diamonds] == owned - 12);
    });

    [Fact]
    public void A_late_purchase_keeps_the_amount_chosen_for_the_next_item() => WithItems(game =>
    {
        ShopMgr.I.OpenShopPanel(ShopTabEnum.ItemStore, isScrollEnd: false);
        game.Seconds(1);
        game.Click(game.All(Store + "ScrollView/Viewport/Content/Item/0")[0]);
        game.Script.Delay<ItemStoreBuyAck>(1.5f);
        game.Click(Store + "Buttom/Button");
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(.3f);

        game.Click(game.All(Store + "ScrollView/Viewport/Content/Item/1")[0]);
        game.Click(Store + "Buttom/Slider/BtnAdd");
        game.Within(3, () => !game.Script.HasDelayedMessages);
        game.Seconds(.5f);

        Assert.Equal("2", game.Text(Store + "Buttom/Slider/Input/Num"));
    });

    [Theory]
    [InlineData(CfgConst.NormalTicketId, "NormalItem")]
    [InlineData(CfgConst.AdvancedTicketId, "AdvanceItem")]
    public void A_ticket_leads_to_its_hero_pool_and_disappears_from_the_bag_once_spent(int ticket, string pool) => Play.AtStage(34, game =>
    {
        var assets = game.Feature<AssetFeature>();
        assets.Set(game.Player, Amount.Item(ticket, 1));
        OpenBag(game, ticket);
        string name = game.Text(Bag + "Buttom/Title");
        game.Click(Bag + "Buttom/UsedBtn");
        game.WaitFor<UIHero_Upgrade_RecruitHero>();
        Assert.True(game.IsShown($"{pool}/BtnRoot"));

        assets.Pay(game.Player, Amount.Item(ticket, 1));
        game.Seconds(1);
        game.Back();
        game.WaitFor<UIShopPop>();
        game.Seconds(1);

        Assert.False(game.IsShown(Bag + "Buttom/Title") && game.Text(Bag + "Buttom/Title") == name);
    });

    [Fact]
    public void A_drum_speeds_up_marches_until_it_expires() => Play.AtStage(34, game =>
    {
        const int drum = 21113011, marchSpeed = 51015, hours = 8;
        const string button = "Left_Top/Grid/Bonuses";
        game.Grant(Amount.Item(drum, 1));
        double before = PlayerPropGameData.Bonus(marchSpeed);
        OpenBag(game, drum);
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(3, () => PlayerPropGameData.Bonus(marchSpeed) == before + 2000);

        game.Back();
        game.Seconds(1);
        UIMainPopup.I!.TrySwitch(MainMenuConst.WORLD);
        game.Click(button, within: 10);
        game.Seconds(1);
        Tour.Add("bonuses");

        game.Restart(secondsAway: hours * 3600);
        game.UntilHud();
        UIMainPopup.I!.TrySwitch(MainMenuConst.WORLD);
        game.Seconds(3);
        Assert.False(game.IsShown(button));
        Assert.Equal(before, PlayerPropGameData.Bonus(marchSpeed));
    }, window: true);

    [Fact]
    public void A_ration_shows_what_it_gave_and_leaves_the_bag_open() => Play.AtStage(34, game =>
    {
        const int ration = 11111222;
        game.Grant(Amount.Item(ration, 2));
        OpenBag(game, ration);
        game.Click(Bag + "Buttom/UsedBtn");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, ration] == 1);
        game.Seconds(1);
        Tour.Add("ration");
        Assert.Null(PopupManager.I.FindPopup<UIDrawCard>());
        Assert.Equal("Stamina added: 50", FloatTips.UIInstance.CurrentText);
    }, window: true);

    [Fact]
    public void A_bonus_that_ends_while_disconnected_no_longer_counts() => Play.AtStage(34, game =>
    {
        const int fasterMarches = 1;
        game.Feature<BuffFeature>().Add(game.Player, fasterMarches, value: 500, TimeSpan.FromSeconds(3));
        game.Within(2, () => BuffMgr.I.TimedBuffs.Any());

        game.ResumeWithoutConnection(meanwhile: () => game.Within(5, () => game.Player.Buffs.Active is []));

        Assert.NotNull(game.Player.Session);
        Assert.Empty(BuffMgr.I.TimedBuffs);
    }, life: Life.New);

    [Fact]
    public void A_guard_treasure_can_be_opened_from_the_bag_and_is_counted() => Play.AtStage(34, game =>
    {
        const int treasure = 21113103;
        game.Grant(Amount.Item(treasure, 20));
        OpenBag(game, treasure);
        Tour.Add("treasures");
        game.Click(Bag + "Buttom/UsedBtn");
        game.Within(3, () => PlayerAssetsMgr.I.GetNestGuardDailyTreauseTimes() == 1);
        Assert.Equal(19, game.Player.Assets[Cfg.AssetType.Item, treasure]);

        // The player uses the rest of the daily maximum of 15. The last five have to wait until tomorrow, so the red dot disappears.
        int most = (int)Game.Config.MetaConfig.Maximum_Use_Of_Guard_Treasure;
        Assert.True(ShopBagMgr.I.CheckRedNotify(out int count));
        Assert.Equal(most - 1, count);
        PopupManager.I.ClosePopup<UIDrawCard>();
        PlayerAssetsMgr.I.UseItem(new ItemData(treasure, most - 1));
        game.Within(3, () => PlayerAssetsMgr.I.GetNestGuardDailyTreauseTimes() == most);
        game.Click("Jump");
        game.Seconds(1);
        Tour.Add("treasures-of-a-day");
        Assert.False(ShopBagMgr.I.CheckRedNotify(out _));
        Assert.True(game.IsShown("Exitbtn1"));
        Assert.False(game.IsShown("AgainBtn"));
    }, window: true);

    [Fact]
    public void Tour_of_the_bag() => WithItems(game =>
    {
        OpenBag(game, 1041);
        Tour.Add("bag");

        PopupManager.I.ShowPanel<UIShopSelfSelectChest>(new UIShopSelfSelectChest.ParamData { ItemId = 1061, Num = 2 });
        game.Seconds(1);
        Tour.Add("choice-box");
        game.Back();
        game.Seconds(1);

        PopupManager.I.ShowDialog<UIBuyItemPop>(new UIBuyItemPopData { Item = Cfg.H.TableSet.Current.Get<Cfg.G.CItem>(1033), NeedNum = 3 });
        game.Seconds(1);
        Tour.Add("buy-item");
        game.Back();
        game.Seconds(1);

        ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, 400);
        game.Seconds(1);
        Tour.Add("buy-gold");
    });

    /// <summary>Opens the bag with the given item selected.</summary>
    static void OpenBag(PlayDriver game, int item)
    {
        ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false, new ItemData(item, 1));
        game.Within(3, () => game.IsShown(Bag + "ScrollView"));
        game.Seconds(1);
    }

    static void WithItems(Action<PlayDriver> test) => Play.AtStage(8, game =>
    {
        game.Grant(Amount.Diamonds(500), Amount.Item(1041, 3), Amount.Item(1051, 1), Amount.Item(1061, 2), Amount.Item(1031, 12),
            Amount.Item(1001, 9),
            Amount.Item(20010001, 4));
        game.Seconds(1);
        test(game);
    }, window: true);
}
