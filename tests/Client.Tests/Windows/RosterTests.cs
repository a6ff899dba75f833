namespace Client.Tests;

/// <summary>The line-up tabs and the heroes of other players.</summary>
public sealed class RosterTests
{
    const int Ferrywoman = 1005007;

    [Fact]
    public void The_line_up_tabs_are_numbered_and_report_which_one_was_clicked() => WindowStage.Run(stage =>
    {
        var grid = stage.OpenTemplate("Samples/LineUpTabs").Get<UIGrid>("Tabs");
        for (int place = 0; place < 3; place++) grid.AddItem().Get<TabItem>().InitData(place);
        stage.Frames(2);
        List<int> clicked = [];
        EventMgr.RegisterEvent(TEventType.ClickTab, (int tab) => clicked.Add(tab), clicked);
        var tabs = stage.All("Tab");

        tabs[0].Get<TabItem>().SelectedItem(1);
        tabs[1].Get<TabItem>().SelectedItem(1);
        stage.Frames(3);
        Assert.Equal("2", stage.Text("Tab/On/Text"));
        Assert.Empty(clicked);

        stage.Click(tabs[2]);
        stage.Frames(3);
        Assert.Equal("3", stage.Text("Tab/On/Text"));
        Assert.Equal(2, clicked.Single());
    });

    [Fact]
    public void Another_players_hero_is_shown_with_its_own_level_and_power() => WindowStage.Run(stage =>
    {
        stage.OpenLayer<HeroShowView>(new UIHeroInfoPopData
        {
            heroData = HeroGameData.I.GenVirtualHeroData(Ferrywoman, 1),
            viewHeroData = new(Ferrywoman, Level: 37, Power: 1_234_567, Star: 2),
        });

        Assert.Equal(("LV.37", "1,234,567"), (stage.Text("Lv/LevelText"), stage.Text("Middle/Power/Text")));
    });
}
