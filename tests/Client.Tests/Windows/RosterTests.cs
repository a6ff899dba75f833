using Game.Data;

namespace Client.Tests.Windows;

/// <summary>The heroes from whom a line-up is made, and the panel over the chosen one.</summary>
public sealed class RosterTests
{
    const int Ferrywoman = 1005007;

    const string Panel = "Button/UseBtn";

    [Fact]
    public void A_used_hero_flies_into_the_line_up_and_then_the_change_is_sent() => WindowStage.Run(stage =>
    {
        Open(stage);
        List<string> heard = [];
        EventMgr.RegisterEvent(TEventType.CancleSelectHeroItem, () => heard.Add("closed"), heard);
        EventMgr.RegisterEvent(TEventType.SendSelectHeroReq, () => heard.Add("send"), heard);
        EventMgr.RegisterEvent(TEventType.ClickSelectedHeroItem, (long hero) =>
        {
            heard.Add($"use {hero}");
            EventMgr.FireEvent(TEventType.ClickSelectItem);
        }, heard);
        EventMgr.FireEvent(TEventType.InitLineUpItem, true);

        stage.Click(stage.All("Item")[1]);
        Assert.Equal(11, stage.All("NormalItem").Length);
        stage.Click(Panel);
        stage.Seconds(.4f);
        Assert.Equal((true, "use 2"), (stage.IsShown("Locked"), string.Join(' ', heard)));

        stage.Seconds(.6f);
        Assert.Equal((false, false), (stage.IsShown("Locked"), stage.IsShown(Panel)));
        Assert.Equal(["use 2", "closed", "send"], heard);
    });

    [Fact]
    public void The_panel_closes_when_the_list_moves_and_silently_when_heroes_change() => WindowStage.Run(stage =>
    {
        Open(stage);
        int closed = 0;
        EventMgr.RegisterEvent(TEventType.CancleSelectHeroItem, () => closed++, stage);
        var first = stage.All("Item")[0];
        float place = first.Transform.Position.Y;

        stage.Click(first);
        Assert.True(stage.IsShown(Panel));
        EventMgr.FireEvent(TEventType.RefreshHeroData, true);
        Assert.Equal((false, 0), (stage.IsShown(Panel), closed));

        stage.Click(stage.All("Item")[1]);
        stage.Drag(stage.All("Item")[6], new Vector2(0, 200));
        Assert.False(stage.IsShown(Panel));
        Assert.True(closed > 0);
        Assert.NotEqual(place, first.Transform.Position.Y);
    });

    [Fact]
    public void The_tabs_of_the_line_ups_are_numbered_and_tell_which_was_clicked() => WindowStage.Run(stage =>
    {
        Open(stage);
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
        Assert.Equal(("3", 2), (stage.Text("Tab/On/Text"), clicked.Single()));
    });

    [Fact]
    public void Another_players_hero_is_shown_with_the_level_and_power_it_has_there() => WindowStage.Run(stage =>
    {
        stage.OpenLayer<HeroShowView>(new UIHeroInfoPopData
        {
            heroData = GameData.I.HeroData.GenVirtualHeroData(Ferrywoman, 1),
            viewHeroData = new(Ferrywoman, Level: 37, Power: 1_234_567, Star: 2),
        });

        Assert.Equal(("LV.37", "1,234,567"), (stage.Text("Lv/LevelText"), stage.Text("Middle/Power/Text")));
    });

    [Fact]
    public void Tour() => WindowStage.Picture("line-up-roster", stage =>
    {
        Open(stage);
        EventMgr.FireEvent(TEventType.InitLineUpItem, true);
        stage.Click(stage.All("Item")[1]);
        stage.Click(Panel);
        stage.Frames(20);
    });

    static void Open(WindowStage stage)
    {
        var window = stage.OpenTemplate("Samples/LineUpRoster");
        var tabs = window.Get<UIGrid>("Tabs");
        for (int place = 0; place < 3; place++) tabs.AddItem().Get<TabItem>().InitData(place);

        var grid = window.Get<UIGrid>("Buttom/Roster/Viewport/Content");
        for (int id = 1; id <= 12; id++)
            new UIHeroItem(new() { sceneObject = grid.AddItem() }).RefreshItem(new HeroData(new cspb.HeroData { heroId = id, cfgId = Ferrywoman, level = id }));
        new UISelectedHeroItem(new() { sceneObject = window.Child("Buttom/SelectedItem") }).sceneObject.Active = false;
        stage.Frames(2);
    }
}
