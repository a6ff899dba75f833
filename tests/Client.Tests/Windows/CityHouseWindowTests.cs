namespace Client.Tests;

public sealed class CityHouseWindowTests
{
    [Theory]
    [InlineData("dragon", 0)]
    [InlineData("dragon-grown", 1)]
    public void Tour_of_the_dragon(string picture, int heart) => WindowStage.Picture(picture, stage =>
    {
        DragonData.I.RegMsg();
        MessageMgr.Notify(
            typeof(DragonInfoAck), new DragonInfoAck { name = "Emberly", techs = { [1] = 18, [2] = 3, [3] = heart, [4] = heart } });
        stage.OpenLayer<UIDragon>();
        stage.Click("dragonClick");
        stage.Seconds(.3f);
    });

    [Fact]
    public void Tour_of_the_dragons_help() => WindowStage.Picture("dragon-help", stage =>
    {
        stage.OpenLayer<UIDragon>();
        stage.Settle();
        stage.Click("Root/TipBtn");
        stage.Settle();
        Assert.NotNull(PopupManager.I.FindPopup<UIDragonTip>());
    });

    [Fact]
    public void Tour_of_the_dragons_technologies() =>
        WindowStage.Picture("dragon-tech", stage => stage.OpenPanel<UIDragonTechDetail>(new UITechDetailData { Type = 2 }));

    [Fact]
    public void Tour_of_the_dragons_gift() => WindowStage.Picture("dragon-gift", stage => stage.OpenPanel<UIDragonKingGift>(
        new UIDragonKingGiftData
        {
            rewards = [new() { typ = "vm", ID = CfgConst.FoodId, val = 300 }, new() { typ = "item", ID = 3000009, val = 1 }],
        }));

    /// <summary>In the shipped table, every level takes time.</summary>
    [Fact]
    public void Holding_the_button_buys_instant_castle_levels_together() => WindowStage.Run(stage =>
    {
        SessionManagers.LogOut();
        TableSet.Current = TestTables.Shipped(Enumerable.Range(1, 4).Select(level => new CR8Tech
        {
            Id = 1000 + level, Type = TechType.Castle, Level = level, MaxLv = 16, TrainLv = level, Name = "Tech_castle_name",
        }));
        LevelGameData.I.CurrGameLevel = 30;
        SkillGameData.I.SetSkillData([new() { type = TechType.Castle, level = 1, state = 2 }]);
        PlayerAssetsMgr.I.Init();
        Dizi.Game.Data.BuildingTechData.I.Init();
        Dizi.Game.Data.BuildingTechData.I.Find(TechType.Castle)!.CurLevel = 1;
        List<int> asked = [];
        MessageMgr.Trace = (_, message) =>
        {
            if (message is ResearchCityTechsReq request) asked.Add(request.times);
        };

        stage.OpenLayer<UIMainCityLevelUp>();
        stage.Hold("Root/Button", 2);
        Assert.Equal([4], asked);
        SessionManagers.LogOut();
    });

    [Fact]
    public void Tour_of_the_barracks() => WindowStage.Run(stage =>
    {
        LEvolution.I.Init();
        stage.OpenLayer<UIEvo>();
        Tour.Add("barracks");
        Assert.Equal("80", stage.Text("Number/BG/Num"));
        stage.Click("RecruitCont/BtnReduce");

        // 40 soldiers at two seconds each, a quarter of them ready.
        MessageMgr.Notify(typeof(SlgCampProduceInfoNtf), new SlgCampProduceInfoNtf
        {
            info = new() { FinishTime = GameTime.Time / 1000 + 60, Process = 40, CurCount = 1240 },
        });
        stage.Frames(2);
        Tour.Add("barracks-busy");
        Assert.Equal(("10", "40"), (stage.Text("TakeUp/Num/labFinish"), stage.Text("TakeUp/Num/labTotal")));
        stage.Until(() => stage.Text("Recruit/Total/labTotal") == "1,240"); // They join the reserve at the next full minute.

        MessageMgr.Notify(typeof(SlgCampProduceAccuAck), new SlgCampProduceAccuAck { info = new() { CurCount = 1280 } });
        stage.Frames(2);
        Assert.Equal("80", stage.Text("Number/BG/Num")); // The choice is reset from 79.
        stage.Click("Root/Top/Close");
    }, window: true);

    [Fact]
    public void The_barracks_offer_their_largest_batch_even_if_there_is_too_little_food() => WindowStage.Run(stage =>
    {
        PlayerAssetsMgr.I.Init();
        LEvolution.I.Init();
        MessageMgr.Notify(typeof(AssetNtf), new AssetNtf { assets = [new() { typ = AssetType.Vm, ID = ConfigID.VM_Corn, val = 60 }] });
        stage.OpenLayer<UIEvo>();
        Assert.Equal("80", stage.Text("Number/BG/Num"));
    });

    [Fact]
    public void Evolution_proceeds_from_points_to_a_step_to_a_new_look() => WindowStage.Run(stage =>
    {
        LEvolution.I.Init();
        LEvolution.I.InitData([new EvoInfo { soldierType = 1, evoLv = 3, exp = 52 }, new EvoInfo { soldierType = 2, evoLv = 3, exp = 60 }]);
        stage.OpenLayer<UIEvo>(new EvoOpenData { OpenTab = UIEvo.eEvoType.Evo });
        stage.OpenDialog<UIEvoDetail>(new UIEvoDetailData { EvolutionData = LEvolution.I.GetEvolutionData(1) });
        Tour.Add("evolution-points");
        Assert.Equal("12/20", stage.Text("Root/Top/Slider"));
        stage.Click("ButtonPreview");
        stage.WaitFor<UIEvoPreview>();
        Tour.Add("evolution-preview");
        stage.Click("Arrow/RightArrow");
        stage.Click("Arrow/RightArrow");
        Tour.Add("evolution-preview-skill");
        Assert.Equal("Last arrow", stage.Text("UIEvoPreview/Root/Content/Skill/Name"));
        stage.Click("UIEvoPreview/Root/Title/CloseBtn");
        stage.Seconds(.5f);

        MessageMgr.Notify(typeof(UpdateEvoInfoNtf), new UpdateEvoInfoNtf { soldierType = 1, soliderEvoLv = 3, soldierExp = 60 });
        stage.WaitFor<UIEvoLvUp>();
        Tour.Add("evolution-step");
        MessageMgr.Notify(typeof(UpdateEvoInfoNtf), new UpdateEvoInfoNtf { soldierType = 1, soliderEvoLv = 4, soldierExp = 60 });
        stage.WaitFor<UIEvoLvUpSucc>();
        Tour.Add("evolution-success");
        Assert.Equal(("17.0%", "18.0%"), (stage.Text("Power/LeftPower"), stage.Text("Power/RightPower")));
    }, window: true);
}
