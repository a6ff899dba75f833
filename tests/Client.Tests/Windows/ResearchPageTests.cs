namespace Client.Tests;

/// <summary>The window with all technologies on pages, whose rows are unlocked by the castle's level.</summary>
public sealed class ResearchPageTests : IDisposable
{
    const int Castle = 1, WeaponDrill = 2, ShieldDrill = 3, Ploughs = 4, Sawmills = 5, SecondsLeft = 90;

    static readonly TBaseConfigEx[] Rows =
    [
        Tech(Ploughs, "icon/food", "City_name_mine"),
        Tech(Sawmills, "icon/wood", "City_name_smithy"),
        new CBuildSeat { Id = ShieldDrill, Type = 0, Seat = 4, Sort = 1, MainTownLevel = 5 },
        new CBuildSeat { Id = Ploughs, Type = 1, Seat = 1, Sort = 2, MainTownLevel = 1 },
        new CBuildSeat { Id = Sawmills, Type = 1, Seat = 1, Sort = 1, MainTownLevel = 1 },
    ];

    [Fact]
    public void Each_page_shows_its_rows_and_what_a_higher_castle_unlocks() => WindowStage.Run(stage =>
    {
        SetUpTechs(castle: 4);
        stage.OpenLayer<UIBuildingTechMain>();
        Tour.Add("research-pages");

        Assert.Equal("Lv.4", stage.Text("Root/up/sp_castle_di"));
        Assert.Equal(["Castle", "Weapon drill", "Shield drill"], NamesOf(stage));
        Assert.Equal(["5"], Shown(stage, "lab_lv_Defualt"));

        stage.Click(stage.All("Menu/Btn1(Clone)/Touch")[1]);
        stage.Settle();
        Tour.Add("research-second-page");
        Assert.Equal(["Smithy", "Depots"], NamesOf(stage));

        stage.Click(stage.All("hlg/item(Clone)/Normal")[0]);
        stage.WaitFor<UIBuildingTechLevelUp>();
    }, window: true);

    [Theory]
    [InlineData(1, "Smithy")] // a page number
    [InlineData(ShieldDrill, "Castle")] // a technology opens its page
    [InlineData(99, "Castle")]
    public void The_research_window_opens_at_the_requested_page(int asked, string first) => WindowStage.Run(stage =>
    {
        SetUpTechs(castle: 4);
        stage.OpenLayer<UIBuildingTechMain>(new UIBuildingTechMain.CreateData { enterIndex = asked });

        Assert.Equal(first, NamesOf(stage)[0]);
    });

    [Fact]
    public void A_running_research_shows_its_time_instead_of_its_name() => WindowStage.Run(stage =>
    {
        SetUpTechs(castle: 4, new TechLevelUp { techTp = WeaponDrill, endStamp = (ulong)(GameTime.Time / 1000 + SecondsLeft) });
        stage.OpenLayer<UIBuildingTechMain>();

        Assert.Equal(["Castle", "Shield drill"], NamesOf(stage));
        Assert.StartsWith("00:01:", Shown(stage, "sp_jdt_di/lab_time").Single());

        // As when a console command grants levels and ends running research.
        Hear(castle: 4);
        stage.Settle();
        Assert.Equal(["Castle", "Weapon drill", "Shield drill"], NamesOf(stage));
    });

    /// <summary>Resets the managers, since other tests expect the shipped technologies.</summary>
    public void Dispose() => Stage.OnEngineThread(SessionManagers.LogOut);

    static CR8Tech Tech(int type, string icon, string name) =>
        new() { Id = type * 1000 + 1, Type = type, Level = 1, MaxLv = 5, Icon = icon, Name = name, TimeCost = 100, Tab = 1 };

    static void SetUpTechs(int castle, params TechLevelUp[] running)
    {
        SessionManagers.LogOut();
        TableSet.Current = TestTables.Shipped(Rows);
        Dizi.Game.Data.BuildingTechData.I.Init();
        BuildSeatData.I.Init();
        Hear(castle, running);
    }

    static void Hear(int castle, params TechLevelUp[] running) => MessageMgr.Notify(typeof(TechInfoNtf), new TechInfoNtf
    {
        cityTechs = [.. Enumerable.Range(Castle, Sawmills)
            .Select(type => new Technology { type = type, level = type == Castle ? castle : 1, clicked = true })],
        levelup = [.. running],
    });

    static string[] NamesOf(WindowStage stage) => Shown(stage, "lab_2");

    static string[] Shown(WindowStage stage, string path) =>
        [.. stage.All(path).Where(node => node.IsActiveInScene).Select(node => node.Get<Text>().Value)];
}
