namespace Client.Tests;

/// <summary>The technology tree and the detail window of a technology.</summary>
public sealed class TechTreeTests
{
    const int WeaponDrill = 2, ShieldDrill = 3, Gold = CfgConst.GoldId;

    [Fact]
    public void A_technology_in_the_tree_leads_to_its_detail_and_its_upgrade() => WindowStage.Run(stage =>
    {
        Research(WeaponDrill, level: 3, gold: 1_000_000);
        stage.OpenLayer<UITech>();
        Tour.Add("tech-tree");
        Assert.Equal(("Lv.3", "Lv.1"), (stage.Text("tech_2/Level"), stage.Text("tech_3/Level")));
        Assert.True(stage.IsShown(UITech.PathOf(ShieldDrill)));

        stage.Click("tech_2");
        stage.WaitFor<UITechDetail>();
        Tour.Add("tech-detail");
        Assert.Equal(("Weapon drill", "Lv.3/11"), (stage.Text("RaisLevel/Title"), stage.Text("SkillItem/LevelBG")));

        Assert.True(Asks(stage));
    }, window: true);

    [Theory]
    [InlineData(3, 0, "Get gold")]
    [InlineData(11, 1_000_000, "")]
    public void No_request_is_sent_without_the_price_or_beyond_the_last_level(int level, long gold, string button) =>
        WindowStage.Run(stage =>
    {
        Research(WeaponDrill, level, gold);
        stage.OpenPanel<UITechDetail>(new UITechDetailData { Type = WeaponDrill });

        Assert.Equal(button != "", stage.IsShown("UpButton"));
        if (button == "") return;

        Assert.Equal(button, stage.Text("UpButton"));
        Assert.False(Asks(stage));
    });

    [Fact]
    public void Lines_lead_to_dependent_technologies_and_light_up_with_the_level() => WindowStage.Run(stage =>
    {
        const int far = 4, near = 5;
        SessionManagers.LogOut();
        TableSet.Current = TestTables.Shipped(
            Tech(far, row: 2, slot: 2, needed: WeaponDrill * 1000 + 3), Tech(near, row: 1, slot: 0, needed: WeaponDrill * 1000 + 4));
        Research(WeaponDrill, level: 3, gold: 0);
        Dizi.Game.Data.BuildingTechData.I.Init();
        Dizi.Game.Data.BuildingTechData.I.Find(WeaponDrill)!.CurLevel = 3;
        stage.OpenLayer<UITech>();
        Tour.Add("tech-tree-lines");

        Assert.Equal(["0/Up/Dark", "0/Next/Lit", "0/Down/Dark"], Shown(stage, "techs_0").Where(piece => piece[0] == '0'));
        Assert.Equal(["2/Up/Lit", "2/Down/Lit"], Shown(stage, "techs_1"));
        Assert.Empty(Shown(stage, "techs_2"));
        SessionManagers.LogOut();
    }, window: true);

    static CR8Tech Tech(int type, int row, int slot, int needed) => new()
    {
        Id = type * 1000 + 1, Type = type, Level = 1, MaxLv = 5, Icon = "icon/food", Name = "City_name_mine", Position = [row, slot],
        TechCondition = [needed],
    };

    /// <summary>Returns the visible connector pieces of a row, by slot and side.</summary>
    static string[] Shown(WindowStage stage, string row) =>
    [
        .. from slot in stage.Node(row).Children
           from side in slot.Child("Lines").Children
           from piece in side.Children
           where piece.Active
           select $"{slot.Name}/{side.Name}/{piece.Name}",
    ];

    [Fact]
    public void Tour_of_the_soldiers() => WindowStage.Picture("soldier-tip", stage => stage.OpenPanel<UITechSoldierTip>());

    static bool Asks(WindowStage stage)
    {
        GMTool.isOpenNetMsgInfo = true;
        stage.Click("UpButton");
        GMTool.isOpenNetMsgInfo = false;
        return Stage.Logged.Any(line => $"{line}".Contains("send ResearchCityTechReq"));
    }

    static void Research(int type, int level, long gold)
    {
        SkillGameData.I.SetSkillData([new() { type = type, level = level, state = 2 }, new() { type = ShieldDrill, level = 1, state = 2 }]);
        PlayerAssetsMgr.I.Init();
        MessageMgr.Notify(typeof(AssetNtf), new AssetNtf { assets = [new() { typ = "vm", ID = Gold, val = gold }] });
    }
}
