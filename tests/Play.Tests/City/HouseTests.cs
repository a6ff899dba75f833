namespace Testing;

/// <summary>The barracks and the dragon's cave, opened from the city.</summary>
public sealed class HouseTests
{
    const int Food = CfgConst.FoodId;

    [Fact]
    public void Soldiers_are_trained_while_the_game_is_closed() => Play.AtStage(15, game =>
    {
        game.Give(Food, 10_000);
        long before = game.Player.Lineups.Reserve;
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Click("RecruitCont/BtnRecruit");
        game.Within(3, () => game.IsShown("TakeUp/BtnCancel"));
        int ordered = int.Parse(game.Text("TakeUp/Num/labTotal"));

        game.Restart(secondsAway: 3600);
        game.UntilHud();
        Enter<UIEvo>(game, "BuildingTouch_2");

        long after = before + ordered;
        Assert.Equal(($"{after:N0}", after), (game.Text("Total/labTotal"), game.Player.Lineups.Reserve));
        Assert.True(game.IsShown("RecruitCont/BtnRecruit"));
    });

    [Fact]
    public void Pressing_again_before_bought_soldiers_arrive_doesnt_ask_for_more_diamonds() => Play.AtStage(15, game =>
    {
        const string rightNow = "RecruitCont/BtnFastRecruit", agree = "ButtonGroup/BtnGoldM1";
        game.Give(CfgConst.DiamondId, 1000);
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Script.Delay<SlgCampProduceAck>(1.5f);
        game.Click(rightNow);
        game.Click(agree);
        game.Seconds(.5f);

        game.Click(rightNow);
        game.Seconds(.5f);

        Assert.False(game.IsShown(agree));
    });

    [Fact]
    public void A_confirmed_price_buys_exactly_the_number_of_soldiers_shown() => Play.AtStage(15, game =>
    {
        const string rightNow = "RecruitCont/BtnFastRecruit", agree = "ButtonGroup/BtnGoldM1";
        game.Give(CfgConst.DiamondId, 1000);
        Enter<UIEvo>(game, "BuildingTouch_2");
        long price = long.Parse(game.Text($"{rightNow}/Num"));
        long before = game.Player.Assets.Diamonds;
        game.Click(rightNow);

        // While the question is open, the castle is upgraded, which raises the suggested batch size.
        game.SetLevel(TechType.Castle, 12);
        game.Seconds(1.5f);
        game.Click(agree);
        game.Seconds(1);

        Assert.Equal(price, before - game.Player.Assets.Diamonds);
    });

    [Fact]
    public void Pressing_again_with_just_enough_food_doesnt_ask_for_more() => Play.AtStage(15, game =>
    {
        const string train = "RecruitCont/BtnRecruit";
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Give(Food, LEvolution.CostOf(int.Parse(game.Text("RecruitCont/Number/BG/Num")))[0].Val);
        game.Script.Delay<SlgCampProduceAck>(1.5f);
        game.Click(train);
        game.Seconds(.5f);

        game.Click(train);
        game.Seconds(.5f);

        Assert.False(PopupManager.I.IsOnTop<UIMainResourceSupplyPop>());
    });

    [Fact]
    public void Holding_the_button_buys_as_many_points_as_the_player_can_afford() => Play.AtStage(26, game =>
    {
        const int points = 3, price = 50;
        game.SetLevel(TechType.Castle, 10);
        game.Give(Food, points * price - game.Player.Assets[AssetType.Vm, Food] + price / 2);
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Click("tabs/tab2");
        game.Seconds(.3f);
        Tour.Add("evolution");
        game.Click(game.All("UpgradeBtn")[0]);
        game.WaitFor<UIEvoDetail>();

        game.Hold("UIEvoDetail/Root/Button", 3);
        game.Seconds(1);

        Assert.Equal(price / 2, game.Player.Assets[AssetType.Vm, Food]);
        Assert.StartsWith($"{points}/", game.Text("Root/Top/Slider"));

        game.Give(Food, price);
        game.Script.Delay<UpdateEvoInfoNtf>(1.5);
        game.Click("UIEvoDetail/Root/Button");
        game.Back();
        game.Seconds(1);
        game.Click(game.All("UpgradeBtn")[1]);
        game.WaitFor<UIEvoDetail>();
        game.Within(2, () => LEvolution.I.GetEvolutionData(1).CurExp > points);
        Assert.False(game.IsShown("UIEvoDetail/Root/effect"), "Stars fly for a kind that hasn't evolved.");
    }, window: true);

    [Fact]
    public void The_step_to_the_next_soldier_level_is_paid_or_leads_to_the_missing_resource() => Play.AtStage(26, game =>
    {
        const int points = 20, price = 50, step = 250;
        game.SetLevel(TechType.Castle, 10);
        game.Give(Food, points * price - game.Player.Assets[AssetType.Vm, Food]);
        LEvolution.I.ReqUpSoldierExpQuick(1, points);
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Click("tabs/tab2");
        Evolve();
        game.WaitFor<UIMainResourceSupplyPop>();
        Assert.Null(PopupManager.I.FindPopup<UIEvoLvUp>());
        game.Back();
        game.Seconds(.5f);

        game.Give(Food, step);
        Evolve();
        game.WaitFor<UIEvoLvUpSucc>();
        Assert.Equal((0, 2), (game.Player.Assets[AssetType.Vm, Food], LEvolution.I.GetEvolutionData(1).EvoLevel));

        void Evolve()
        {
            game.Click(game.All("EvoBtn")[0]);
            game.WaitFor<UIEvoLvUp>();
            game.Seconds(.5f);
            Tour.Add("evolution-price");
            game.Click("UIEvoLvUp/Root/Content/Button");
        }
    }, window: true);

    [Fact]
    public void A_point_bought_as_the_connection_broke_is_shown_after_the_reconnect() => Play.AtStage(26, game =>
    {
        game.SetLevel(TechType.Castle, 10);
        game.Give(Food, 10_000);
        int points = LEvolution.I.GetEvolutionData(1).TotalExp;
        game.Script.Drop<UpdateEvoInfoNtf>();
        LEvolution.I.ReqUpSoldierExp(1);
        game.Frames(3);

        game.ResumeWithoutConnection();

        game.Within(3, () => LEvolution.I.GetEvolutionData(1).TotalExp == points + 1);
    });

    [Fact]
    public void The_open_barracks_keep_their_red_dots_after_a_reconnect() => Play.AtStage(26, game =>
    {
        game.SetLevel(TechType.Castle, 10);
        game.Give(Food, 10_000);
        Enter<UIEvo>(game, "BuildingTouch_2");
        game.Click("tabs/tab2");
        game.Within(2, () => game.IsShown("SoldierGrid/1/Red"));

        game.ResumeWithoutConnection();

        game.Within(5, () => game.IsShown("SoldierGrid/1/Red"));
    });

    [Fact]
    public void The_dragon_can_be_named_and_a_locked_technology_leads_to_its_prerequisite() => Play.AtStage(28, game =>
    {
        // With food, a guide would open first, so the player only gets it afterwards.
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        Name("Em");
        game.Within(3, () => game.Toast == LocalizationMgr.Get("ERRCODE_playernamelenshort"));
        Name("Emberly");
        game.Within(3, () => game.Text("Root/Name/Level").Contains("Emberly"));
        game.Seconds(1);

        game.Click("btn_upgrade");
        game.Within(3, () => DragonData.I.TechLevel(1) > 0);

        var (title, button) = LookAt(game, 2);
        string blocked = game.Text(title);
        game.Click(button);
        game.Within(3, () => game.IsShown(title) && game.Text(title) != blocked);

        void Name(string name)
        {
            game.Click("Name/BtnRename");
            game.WaitFor<UIReName>();
            game.Type("Content/Input", name);
            game.Click("Content/FreeBtn");
        }
    });

    [Fact]
    public void Pressing_again_before_the_dragon_has_learnt_buys_no_second_level() => Play.AtStage(28, game =>
    {
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        int before = DragonData.I.TechLevel(1);
        game.Script.Delay<DragonUpgradeAck>(1.5f);
        game.Click("btn_upgrade");
        game.Seconds(.5f);

        game.Click("btn_upgrade");
        game.Seconds(2);

        Assert.Equal(before + 1, DragonData.I.TechLevel(1));
    });

    [Fact]
    public void Sliding_off_the_dragons_button_buys_nothing() => Play.AtStage(28, game =>
    {
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        game.Seconds(1);
        int before = DragonData.I.TechLevel(1);

        game.Drag("btn_upgrade", new Vector2(0, 400));
        game.Seconds(2);

        Assert.Equal(before, DragonData.I.TechLevel(1));
    });

    [Fact]
    public void Levels_shown_while_holding_the_button_are_reverted_if_the_server_refuses_them() => Play.AtStage(28, game =>
    {
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        game.Seconds(1);
        string power = game.Text("ButtomPower/LeftPower");
        game.Script.Replace<DragonUpgradeReq>(_ => new DragonUpgradeAck { err = ErrCodeConditionFailed, quality = 1 });

        game.Hold("btn_upgrade", 2);
        game.Seconds(1);

        Assert.Equal(power, game.Text("ButtomPower/LeftPower"));
    });

    [Fact]
    public void Power_gained_while_the_last_gain_is_still_counting_is_shown_separately() => Play.AtStage(28, game =>
    {
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        game.Click("btn_upgrade");
        game.Seconds(2.2f);

        game.Click("btn_upgrade");
        game.Seconds(1);

        Assert.Equal("+200", game.Text("PowerTurn/Gain/Text"));
    });

    [Fact]
    public void A_dragon_level_bought_as_the_connection_broke_is_shown_after_the_reconnect() => Play.AtStage(28, game =>
    {
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000);
        int before = DragonData.I.TechLevel(1);

        game.Script.Drop<DragonUpgradeAck>();
        game.Click("btn_upgrade");
        game.ResumeWithoutConnection();

        game.Within(5, () => DragonData.I.TechLevel(1) > before);
    });

    [Fact]
    public void A_dragon_that_needs_a_higher_castle_leads_there_and_back() => Play.AtStage(28, game =>
    {
        const int castle = 8, levels = 63;
        game.SetLevel(TechType.Castle, castle);
        game.Player.Dragon.Levels[1] = levels - 1;
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Give(Food, 100_000_000);
        game.Give(TableSet.SpeedUpId, 60);
        DragonData.I.UpgradDragonTech(1, 1);
        game.Within(3, () => DragonData.I.TechLevel(1) == levels);

        game.Click(LookAt(game, 1).Button);
        game.WaitFor<UIMainCityLevelUp>();
        game.Click("UIMainCityLevelUp/Root/Button");
        game.Within(3, () => game.Player.Techs.Running.Count > 0);
        game.Seconds(1);
        game.Click("UIMainCityLevelUp/Root/Button");
        game.WaitFor<UISpeedUp>();
        game.Click("btnSpeedUp");

        game.Within(15, () => game.Player.Techs.CastleLevel > castle);
        game.WaitFor<UIDragon>();
        Assert.True(DragonData.I.mDragonInfo.TechOf(1).HasRequiredCityLevel);
    });

    [Fact]
    public void A_dragon_that_has_learnt_everything_is_shown_as_complete() => Play.AtStage(60, game =>
    {
        foreach (var (quality, highest) in ((int[])[120, 24, 6, 2]).Index())
            game.Player.Dragon.Levels[quality + 1] = highest;
        game.Restart();
        game.UntilHud();
        Enter<UIDragon>(game, "BuildingTouch_3");
        game.Seconds(1);
        Tour.Add("dragon-all-learnt");
        Assert.True(game.IsShown("AllLearnt"));
        Assert.False(game.IsShown("StageBG/Arrow"));
        Assert.False(game.IsShown("btn_upgrade"));
    }, window: true, life: Life.New);

    /// <summary>Selects a technology. A wide page describes it beside the dragon, a narrow one in a separate window.</summary>
    static (string Title, string Button) LookAt(PlayDriver game, int technology)
    {
        game.Click($"techItem{technology}");
        if (Columns.IsBroad(PopupManager.I.FindPopup<UIDragon>()!.sceneObject))
            return ("UIDragon/Root/Lesson/Name", "UIDragon/Root/btn_upgrade");

        game.WaitFor<UIDragonTechDetail>();
        return ("UIDragonTechDetail/Root/Title", "UIDragonTechDetail/Root/UpButton");
    }

    static void Enter<T>(PlayDriver game, string door) where T : BasePopup
    {
        game.Click("Menu/Skill");
        game.Seconds(1);
        game.Click(door);
        game.WaitFor<T>();
    }
}
