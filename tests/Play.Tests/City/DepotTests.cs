namespace Testing;

/// <summary>The depots and the resource window, opened from their building.</summary>
public sealed class DepotTests
{
    const int Gold = CfgConst.GoldId, Food = CfgConst.FoodId, SackOfGold = 1001, SackOfFood = 1102, ArenaFood = 3150002;

    [Fact]
    public void The_mine_is_emptied_at_its_bubble_and_leads_to_the_resources() => Play.AtStage(14, game =>
    {
        game.Player.Depots.EmptiedAt[1] -= 7200_000;
        game.Grant(Amount.Item(SackOfFood, 2), Amount.Diamonds(300));
        game.Click("Menu/Skill");
        game.Feature<DepotFeature>().OnFull(game.Player, new DepotFull(1));
        game.Within(3, () => game.IsShown("BuildingTouch_8/Gif_tips/tips_di"));
        game.Seconds(.5f);
        Tour.Add("mine-is-full");
        long before = game.Player.Assets.Gold;
        game.Script.Delay<DepotGetResAck>(1);
        game.Click("BuildingTouch_8/Gif_tips/tips_di");

        // A player who has already left the city still sees the rewards.
        game.Click("Menu/Hero");
        game.WaitFor<UIGetRewardList>();
        Assert.True(game.Player.Assets.Gold > before);
        game.Back();
        game.Seconds(.6f);

        game.Click("Menu/Skill");
        game.Click("BuildingTouch_8");
        game.WaitFor<UIMainResource>();
        game.Seconds(2);
        Tour.Add("depots");
        game.Click("Cards/2/Picture");
        game.WaitFor<UIMainResourceView>();
        Tour.Add("resources");
        Assert.True(game.IsShown("Menu/Food/Selected"));

        game.Click(game.All("Item/BG/Buttongreen")[0]);
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, Food] >= 2000);
    }, window: true);

    [Fact]
    public void Depots_fill_while_the_computer_sleeps() => Play.AtStage(14, game =>
    {
        const int depotOfFood = 2;
        MessageMgr.Send(new DepotGetResReq());
        game.Within(5, () => LPlayer.I.AmountInDepot(depotOfFood) < 1);

        Platform.Host.SetDate(Platform.Clock.UtcNow.AddHours(1));
        game.Seconds(2);

        float room = LPlayer.I.DepotResList.Single(depot => depot.ID == depotOfFood).MaxValue;
        Assert.Equal(.5f, LPlayer.I.AmountInDepot(depotOfFood) / room, .02f);
    });

    [Fact]
    public void Sacks_of_gold_can_be_used_as_soon_as_the_mine_is_open() => Play.AtStage(10, game =>
    {
        game.Grant(Amount.Item(SackOfGold, 2));
        game.Click("Menu/Skill");
        game.Click("BuildingTouch_8");
        game.WaitFor<UIMainResource>();
        game.Seconds(2);
        game.Click("Cards/1/Picture");
        game.WaitFor<UIMainResourceView>();
        long before = game.Player.Assets.Gold;

        game.Click(game.All("Item/BG/Buttongreen")[0]);
        game.Within(3, () => game.Player.Assets.Gold > before);
    });

    [Fact]
    public void A_depot_of_the_next_era_leads_to_the_era_window() => Play.AtStage(14, game =>
    {
        game.Player.Progress.Era = 0;
        game.Click("Menu/Skill");
        game.Click("BuildingTouch_8");
        game.WaitFor<UIMainResource>();
        game.Seconds(1);

        game.Click("Cards/3/Picture");
        game.Seconds(.6f);

        Assert.Equal(typeof(UIEra), PopupManager.I.Top?.ClassType);
    });

    [Fact]
    public void Missing_resources_for_a_price_are_covered_by_items_or_diamonds() => Play.AtStage(14, game =>
    {
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, Food, 100));
        game.Grant(Amount.Item(SackOfFood, 3), Amount.Item(ArenaFood), Amount.Diamonds(300));
        game.Frames(5);

        Cfg.Cm.CValTypId_isi price = new() { Typ = "vm", Id = Food, Val = 2400 };
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { needList = [price] });
        game.WaitFor<UIMainResourceView>();
        game.Click("Mask_di/Toggle");
        game.Seconds(.3f);
        Tour.Add("resources-missing");
        Assert.Equal("/2400", game.Text("Need/Needed"));

        game.Click("Mask_di/UseBtn");
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, Food] == 2600);
        game.Seconds(.5f);
        Tour.Add("resources-covered");
        Assert.False(game.IsShown("Need/Buttonyellow"));
    }, window: true);

    [Fact]
    public void A_rally_chest_covers_missing_wood() => Play.AtStage(30, game =>
    {
        const int goldenChest = 21113104;
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, CfgConst.WoodId, 0));
        game.Grant(Amount.Item(goldenChest, 2));
        game.Frames(5);
        Cfg.Cm.CValTypId_isi price = new() { Typ = "vm", Id = CfgConst.WoodId, Val = 400 };
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { needList = [price] });
        game.WaitFor<UIMainResourceView>();

        game.Click("Mask_di/UseBtn");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, CfgConst.WoodId] == 500);
    });

    [Fact]
    public void Pressing_again_before_bought_food_arrives_doesnt_ask_for_more_diamonds() => Play.AtStage(14, game =>
    {
        const string buy = "Need/Buttonyellow", agree = "ButtonGroup/BtnGoldM1";
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, Food, 100));
        game.Grant(Amount.Diamonds(1000));
        game.Frames(5);
        Cfg.Cm.CValTypId_isi price = new() { Typ = "vm", Id = Food, Val = 2400 };
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { needList = [price] });
        game.WaitFor<UIMainResourceView>();
        game.Script.Delay<AssetNtf>(1.5f);
        game.Script.Delay<ItemBuyResourceAck>(1.5f);
        game.Click(buy);
        game.Click(agree);
        game.Seconds(.5f);

        game.Click(buy);
        game.Seconds(.5f);

        Assert.False(game.IsShown(agree));
    });

    [Fact]
    public void A_confirmed_purchase_delivers_the_chosen_item_even_if_the_list_has_changed() => Play.AtStage(14, game =>
    {
        const int fewDrumsticks = 1101;
        game.Grant(Amount.Diamonds(1000));
        game.Frames(5);
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 2 });
        game.WaitFor<UIMainResourceView>();
        game.Seconds(.5f);
        long price = long.Parse(game.All("Item/BG/Buttonyellow")[0].Get<Text>("sp_di/sp_icon/Text").Value);
        long before = game.Player.Assets.Diamonds;
        game.Click(game.All("Item/BG/Buttonyellow")[0]);

        // While the question is open, the player gets an item, and owned items move to the top of the list.
        game.Grant(Amount.Item(fewDrumsticks));
        game.Seconds(1);
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(1);

        Assert.Equal(price, before - game.Player.Assets.Diamonds);
    });

    [Fact]
    public void A_player_who_cant_pay_for_food_is_led_to_the_depots() => Play.AtStage(14, game =>
    {
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, Food, 0));
        game.Frames(5);
        Cfg.Cm.CValTypId_isi price = new() { Typ = "vm", Id = Food, Val = 100 };
        PlayerAssetsMgr.I.HaveAssetsToGO([price]);
        game.Click("1202UI_resource_supplement(Clone)/Root/GoBtn");
        game.WaitFor<UIMainResourceView>();
        game.Seconds(.5f);
        Tour.Add("resources-poor");

        game.Click("Item/BG/GoBtn");
        game.WaitFor<UIMainResource>();
        game.Click("down_content/receiveBtn");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, Food] >= 100);
    }, window: true);

    [Fact]
    public void Using_all_of_more_items_than_allowed_at_once_uses_the_maximum() => Play.AtStage(14, game =>
    {
        game.Grant(Amount.Item(SackOfFood, 1200));
        long before = game.Player.Assets[Cfg.AssetType.Vm, Food];
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 2 });
        game.WaitFor<UIMainResourceView>();
        game.Click(game.All("Item/BG/Buttongreen")[0]);
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, SackOfFood] == 1199);

        game.Click("Buttongreen/tips/Button_max");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Item, SackOfFood] == 200);
        Assert.Equal(before + 1000 * 2000, game.Player.Assets[Cfg.AssetType.Vm, Food]);
    });

    [Fact]
    public void A_second_press_on_x50_doesnt_use_up_the_rest() => Play.AtStage(14, game =>
    {
        game.Grant(Amount.Item(SackOfFood, 60));
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 2 });
        game.WaitFor<UIMainResourceView>();
        game.Click(game.All("Item/BG/Buttongreen")[0]);
        game.Seconds(1);
        var fifty = game.PositionOf("Buttongreen/tips/Button_num");
        game.Script.Delay<UseItemAck>(1.5f);

        game.Tap(fifty);
        game.Seconds(.6f);
        game.Tap(fifty);

        game.Seconds(3);
        Assert.Equal(9, game.Player.Assets[Cfg.AssetType.Item, SackOfFood]);
    });

    [Fact]
    public void An_extra_click_on_the_last_sack_doesnt_open_the_depots() => Play.AtStage(14, game =>
    {
        game.Grant(Amount.Item(SackOfFood, 2));
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 2 });
        game.WaitFor<UIMainResourceView>();
        game.Seconds(1);
        var use = game.PositionOf(game.All("Item/BG/Buttongreen")[0]);

        for (int click = 0; click < 3; click++)
        {
            game.Tap(use);
            game.Seconds(.4f);
        }

        Assert.Equal(0, game.Player.Assets[Cfg.AssetType.Item, SackOfFood]);
        Assert.True(PopupManager.I.IsOnTop<UIMainResourceView>());
        Assert.True(game.IsShown("Item/BG/GoBtn"));
    });

    [Fact]
    public void More_gold_than_the_store_sells_in_a_day_isnt_offered() => Play.AtStage(14, game =>
    {
        game.Grant(Amount.Diamonds(5000));
        game.Frames(5);
        long before = game.Player.Assets.Gold;
        Cfg.Cm.CValTypId_isi price = new() { Typ = "vm", Id = Gold, Val = (int)before + 90_000 };
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { needList = [price] });
        game.WaitFor<UIMainResourceView>();
        game.Seconds(.5f);

        game.Click("Need/Buttonyellow");
        game.Within(1, () => FloatTips.UIInstance.CurrentText == LocalizationMgr.Get("ERRCODE_assetmaxget"));
        Tour.Add("resources-too-much");

        Assert.Single(game.All("Item/BG/Buttonyellow"), button => button.IsActiveInScene);
        for (int bought = 200; game.IsShown("Item/BG/Buttonyellow"); bought += 200)
        {
            game.Click("Item/BG/Buttonyellow");
            game.Click("ButtonGroup/BtnGoldM1");
            game.Within(3, () => game.Player.Assets.Gold == before + bought);
            game.Seconds(.5f);
        }

        // The amount already bought today also counts against the limit for a lower price.
        game.Back();
        price.Val = (int)game.Player.Assets.Gold + 200;
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { needList = [price] });
        game.WaitFor<UIMainResourceView>();
        game.Click("Need/Buttonyellow");
        game.Frames(5);
        Assert.True(PopupManager.I.IsOnTop<UIMainResourceView>());
    }, window: true);

    [Fact]
    public void A_player_who_turned_off_the_confirmation_can_buy_ten_at_once() => Play.AtStage(14, game =>
    {
        const string buy = "Item/BG/Buttonyellow";
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.MainResource] = true;
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, Food, 0));
        game.Grant(Amount.Diamonds(100));
        PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = 2 });
        game.WaitFor<UIMainResourceView>();
        game.Click(buy);
        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, Food] == 500);
        game.Seconds(1);

        game.Click(buy + "/tips/Button_num");

        game.Within(3, () => game.Player.Assets[Cfg.AssetType.Vm, Food] == 5500);
    });
}
