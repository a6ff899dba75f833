using Cfg.Cm;
using static Testing.Town;

namespace Testing;

public sealed class ResearchTests
{
    [Fact]
    public void The_castle_is_researched_until_it_requires_a_stage() => Play.AtStage(6, game =>
    {
        game.SetLevel(TechType.Castle, 2);
        game.Click("Menu/Skill");
        game.Within(3, () => game.IsShown("BuildingTitle_1/RedIcon"));
        game.Click("BuildingTouch_1");

        game.Click("Btn_Upgrade");

        game.Within(1, () => game.IsShown("Running/Bar"));
        Assert.False(game.IsShown("Btn_Upgrade"));
        Assert.False(UIEra_CastleWidget.CheckCastleUpdate());

        game.Within(7, () => game.Text("Page_Castle/Level/Text") == "Lv.3");
        Assert.Equal("Reach stage 7 first", game.Text("Unlock/Text"));
        Assert.False(game.IsShown("Btn_Upgrade"));
        game.Click("Root/BtnClose");
        Assert.Equal("3", game.Text("BuildingTitle_1/LimitTx"));
        Assert.False(game.IsShown("BuildingTitle_1/RedIcon"));
    });

    [Fact]
    public void Finished_research_shows_its_notice_even_while_its_window_is_open() => Play.AtStage(6, game =>
    {
        game.SetLevel(TechType.Castle, 2);
        game.OpenCastle();
        game.Click("Btn_Upgrade");
        game.Within(10, () => game.IsShown("BuffActiveSuccFlowText"));

        game.Within(2, () => game.IsShown("Bg/Plain/Text"));
        Assert.Equal("Finished: Castle", game.Text("Bg/Plain/Text"));
    });

    [Fact]
    public void A_bought_castle_level_is_shown_at_once_on_the_portrait_and_above_the_city() => Play.AtStage(14, game =>
    {
        game.SetLevel(TechType.Castle, 3);
        game.Give(ConfigID.VM_Diamond, 1000);
        game.GoToMap();
        Assert.Equal(("3", "Lv.3"), (CityLabelText(), game.Text("Left_Top/Head/Level/Text")));

        MessageMgr.Send(new ResearchCityTechReq { techTypeId = TechType.Castle, autoBuy = true });
        game.Within(2, () => game.Player.Techs.CastleLevel == 4);
        game.Frames(5);

        Assert.Equal(("4", "Lv.4"), (CityLabelText(), game.Text("Left_Top/Head/Level/Text")));

        game.ResumeWithoutConnection();
        game.Seconds(1);
        Assert.Equal(("4", "Lv.4"), (CityLabelText(), game.Text("Left_Top/Head/Level/Text")));

        string CityLabelText() => game.All("sp_icon/lab_level")
            .Single(label => label.Path.Contains($"/{RMapEntityManager.I.GetOwnerCity()!.Id}/")).Get<Text>().Value;
    });

    [Fact]
    public void With_all_queues_busy_the_castle_button_opens_the_queues() => Play.AtStage(12, game =>
    {
        game.SetLevel(TechType.Castle, 1);
        StartBothDrills(game);
        Assert.False(UIEra_CastleWidget.CheckCastleUpdate());
        game.OpenCastle();

        game.Click("Btn_Upgrade");

        game.WaitFor<UIBuildingTechQueue>();
        Assert.Equal(["Weapon drill", "Shield drill"], [game.Text("item1/Normal/icon/lab_2"), game.Text("item2/Normal/icon/lab_2")]);
        Assert.True(game.IsShown("item3/Lock"));
    });

    [Fact]
    public void If_only_the_castle_can_be_researched_nothing_else_is_offered_meanwhile() => Play.AtStage(12, game =>
    {
        game.SetLevel(TechType.Castle, 4);
        game.SetLevel(WeaponDrill, 3);
        game.SetLevel(ShieldDrill, 3);
        game.Within(3, () => game.IsShown("BuildBtn/Red"));

        // The button is also on the map.
        game.Click("Menu/World");
        game.Within(15, () => game.IsShown("PosButtom"));
        MessageMgr.Send(new ResearchCityTechReq { techTypeId = TechType.Castle });
        game.Seconds(2);

        Assert.Equal("1 / 2", game.Text("BuildBtn/Text"));
        Assert.False(game.IsShown("BuildBtn/Red"));
    });

    [Fact]
    public void A_drill_is_paid_for_and_sped_up_to_its_end() => Play.AtStage(12, game =>
    {
        game.Give(ConfigID.VM_Gold, 1000);
        game.Give(TableSet.SpeedUpId, 10);
        long gold = game.Player.Assets.Gold;
        long minutes = PlayerAssetsMgr.I.GetVMCount(TableSet.SpeedUpId);
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        Assert.Equal(["+0.00%", "+3.00%"], [game.Text("lab1/attr/lab1"), game.Text("lab1/attr/lab2")]);

        game.Click("tc/Normal/button2");
        game.Click("TakeUp/button3");
        game.WaitFor<UISpeedUp>();
        game.Click("Root/btnSpeedUp");

        game.Within(2, () => game.Tile(WeaponDrill).Get<Text>("lab_1").Value == "2/11");
        Assert.Null(PopupManager.I.FindPopup<UISpeedUp>());
        Assert.Equal(gold - 330, game.Player.Assets.Gold);
        Assert.Equal(minutes - 1, PlayerAssetsMgr.I.GetVMCount(TableSet.SpeedUpId));
    });

    [Fact]
    public void Speed_up_items_in_the_bag_can_be_used_where_speed_ups_are_missing() => Play.AtStage(12, game =>
    {
        const int fiveMinutes = 1032;
        game.Feature<AssetFeature>().Set(game.Player, new(Cfg.AssetType.Vm, TableSet.SpeedUpId, 0));
        game.Grant(Amount.Item(fiveMinutes, 3));
        StartBothDrills(game);
        Dizi.Game.Data.BuildingTechData.I.Find(WeaponDrill)!.OpenSpeedUp();
        game.WaitFor<UISpeedUp>();

        game.Click("Root/btnSpeedUp");
        game.WaitFor<UIMsgBox>();
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));

        game.Within(2, () => PlayerAssetsMgr.I.GetVMCount(TableSet.SpeedUpId) == 15);
    });

    [Fact]
    public void Missing_gold_is_reported_and_no_research_starts() => Play.AtStage(12, game =>
    {
        game.Feature<AssetFeature>().Pay(game.Player, Amount.Gold(game.Player.Assets.Gold - 30));
        game.OpenTechTree();
        game.OpenTech(ShieldDrill);

        game.Click("tc/Normal/button2");

        game.WaitFor<UIMainResourceSupplyPop>();
        Assert.Equal("300", game.Text("Num_di/num"));
        Assert.Empty(game.Player.Techs.Running);
    });

    [Fact]
    public void Pressing_again_before_a_bought_level_arrives_doesnt_offer_the_next_one() => Play.AtStage(12, game =>
    {
        const string rightNow = "tc/Normal/button", agree = "ButtonGroup/BtnGoldM1";
        game.Give(ConfigID.VM_Diamond, 1000);
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        game.Script.Delay<ResearchCityTechAck>(1.5f);
        game.Click(rightNow);
        game.Click(agree);
        game.Seconds(.5f);

        game.Click(rightNow);
        game.Seconds(.5f);

        Assert.False(game.IsShown(agree));
    });

    [Fact]
    public void Pressing_again_with_just_enough_gold_doesnt_ask_for_more() => Play.AtStage(12, game =>
    {
        const string research = "tc/Normal/button2";
        game.Feature<AssetFeature>().Set(game.Player, Amount.Gold(330));
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        game.Script.Delay<ResearchCityTechAck>(1.5f);
        game.Click(research);
        game.Seconds(.5f);

        game.Click(research);
        game.Seconds(.5f);

        Assert.False(PopupManager.I.IsOnTop<UIMainResourceSupplyPop>());
    });

    [Fact]
    public void Diamonds_finish_a_research_after_a_confirmation() => Play.AtStage(12, game =>
    {
        StartBothDrills(game);
        game.Give(ConfigID.VM_Diamond, 50);
        long diamonds = PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond);
        game.Click("BuildBtn");
        game.WaitFor<UIBuildingTechQueue>();
        int price = int.Parse(game.Text("item1/Normal/Group/Buy_button/BG/Num"));

        game.Click("item1/Normal/Group/Buy_button");
        game.WaitFor<UIMsgBox>();
        game.Click(game.Node("ButtonGroup").Children.Last(button => button.Active));

        game.Within(2, () => game.IsShown("item2/Rest"));
        Assert.Equal("Shield drill", game.Text("item1/Normal/icon/lab_2"));
        Assert.Equal(2, game.Player.Techs.LevelOf(WeaponDrill));
        Assert.Equal(diamonds - price, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
    });

    /// <summary>The confirmation is turned off, and the button that pays for the next level appears under the pointer.</summary>
    [Fact]
    public void A_double_click_buys_one_level() => Play.AtStage(24, game =>
    {
        game.CloseOffers();
        MaskGameData.I.SecondConfirm[(int)OpenSecondEnum.Gold] = true;
        game.SetLevel(WeaponDrill, 1);
        game.Give(ConfigID.VM_Diamond, 1000);
        StartBothDrills(game);
        Dizi.Game.Data.BuildingTechData.I.Find(WeaponDrill)!.OpenLevelUp();
        game.WaitFor<UIBuildingTechLevelUp>();
        game.Seconds(.5f);
        var place = game.PositionOf("TakeUp/button4");

        game.Tap(place);
        game.Within(.2f, () => game.Player.Techs.LevelOf(WeaponDrill) == 2);
        game.Tap(place);
        game.Seconds(.5f);
        Assert.Equal(2, game.Player.Techs.LevelOf(WeaponDrill));

        game.Tap(place);
        game.Within(1, () => game.Player.Techs.LevelOf(WeaponDrill) == 3);
    });

    [Fact]
    public void Research_runs_on_while_the_game_is_closed() => Play.AtStage(12, game =>
    {
        StartBothDrills(game);

        game.Restart(secondsAway: 600);
        game.UntilHud();

        game.OpenTechTree();
        Assert.Equal("2/11", game.Tile(ShieldDrill).Get<Text>("lab_1").Value);
    });

    [Fact]
    public void Setting_a_level_by_console_ends_its_research() => Play.AtStage(12, game =>
    {
        StartBothDrills(game);

        game.SetLevel(WeaponDrill, 4);

        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        Assert.True(game.IsShown("Normal/btnJumpToLevel"));
    });

    [Fact]
    public void A_speed_up_just_after_the_end_sends_nothing() => Play.AtStage(6, game =>
    {
        game.Give(TableSet.SpeedUpId, 10);
        long end = GameTime.Time + 60_000;
        List<int> asked = [];
        PopupManager.I.ShowPanel<UISpeedUp>(new SpeedUpData { GetEndTime = () => end, TotalTime = 60_000, MsgCallback = Request });
        game.WaitFor<UISpeedUp>();

        game.Press("Root/btnSpeedUp");
        end = 0;
        game.Release();

        game.Within(2, () => !PopupManager.I.IsOnTop<UISpeedUp>());
        Assert.Empty(asked);

        ResearchCityTechAccuReq Request(int seconds)
        {
            asked.Add(seconds);
            return new();
        }
    });

    [Fact]
    public void The_speed_up_window_follows_its_research_across_a_reconnect() => Play.AtStage(12, game =>
    {
        game.Give(TableSet.SpeedUpId, 10);
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        game.Click("tc/Normal/button2");
        game.Click("TakeUp/button3");
        game.WaitFor<UISpeedUp>();
        game.ResumeWithoutConnection();

        game.Click("Root/btnSpeedUp");

        game.Within(4, () => !PopupManager.I.IsOnTop<UISpeedUp>());
    }, life: Life.New);

    [Fact]
    public void A_drill_that_requires_a_stage_leads_to_the_road_without_starting_a_fight() => Play.AtStage(12, game =>
    {
        game.SetLevel(WeaponDrill, 3);
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);

        game.Click("Normal/btnJumpToLevel");
        game.Seconds(2);

        Assert.True(WndMgr.IsUIShow<UIGameChapter>());
        Assert.False(WndMgr.IsUIShow<Dizi.UI.UILevel>());
    });

    [Fact]
    public void Tour_of_research() => Play.AtStage(12, game =>
    {
        game.SetLevel(TechType.Castle, 4);
        game.Give(ConfigID.VM_Gold, 1000);
        game.Give(TableSet.SpeedUpId, 12);
        game.Click("Menu/Skill");
        game.Seconds(1);
        Tour.Add("city");
        game.Click("BuildingTouch_1");
        game.WaitFor<UIEra>();
        Tour.Add("city-castle");
        game.Click("Root/BtnClose");
        game.OpenTechTree();
        game.OpenTech(WeaponDrill);
        Tour.Add("research-step");
        game.Click("Button_information");
        game.WaitFor<UIBuildingTechLevelInfo>();
        Tour.Add("research-levels");
        game.Click("sp_bg/button_close");
        game.Click("tc/Normal/button2");
        game.Seconds(3);
        Tour.Add("research-running");
        game.Click("TakeUp/button3");
        game.WaitFor<UISpeedUp>();
        Tour.Add("research-speed-up");
        game.Click("Top/Close");
        game.Seconds(.5f);
        Tour.Add("research-tree");
        game.Click("Root/BtnClose");
        game.Click("BuildBtn");
        game.WaitFor<UIBuildingTechQueue>();
        Tour.Add("research-queues");
        game.Click("top/ReturnBtn");
        PlayerAssetsMgr.I.CheckNeedResoucrPop(new CValTypId_isi { Typ = AssetType.Vm, Id = ConfigID.VM_Gold, Val = 50_000 });
        game.WaitFor<UIMainResourceSupplyPop>();
        Tour.Add("research-supply");
    }, window: true);

    static void StartBothDrills(PlayDriver game)
    {
        game.Give(ConfigID.VM_Gold, 1000);
        foreach (int type in (int[])[WeaponDrill, ShieldDrill])
            MessageMgr.Send(new ResearchCityTechReq { techTypeId = type });
        game.Frames(5);
    }
}
