using System.Text.RegularExpressions;
using static Client.Tests.Goods;

namespace Client.Tests;

public class SmallPartTests
{
    [Fact]
    public void Spinning_parts_of_templates_turn_around_their_centre()
    {
        var wandering = from file in Directory.EnumerateFiles(Repo.Content, "*.xml", SearchOption.AllDirectories)
                        from Match node in Regex.Matches(File.ReadAllText(file), """<[a-z][^>]* clips="[^"]*\b(slow_)?spin\b[^>]*>""")
                        where node.Value.Contains(" at=\"") && !node.Value.Contains(" at=\"center") && !node.Value.Contains(" pivot=")
                        select $"{Path.GetFileName(file)}: {node.Value}";

        Assert.Empty(wandering);
    }

    [Theory]
    [InlineData(0, 12, 3, true, 270)]
    [InlineData(350, 12, 0, true, 0)]
    [InlineData(350, 7, 2, false, 102)]
    public void A_spinning_wheel_stops_at_its_field_and_reports_it_before_it_comes_to_rest(
        float from, int fields, int field, bool cw, float end) =>
        WindowStage.Run(stage =>
        {
            List<string> told = [];
            var wheel = new SceneObject("Wheel").Add<UISpinWheel>();
            wheel.Transform.Euler = new(0, 0, from);
            wheel.RotateUp(fields, field, cw, () => told.Add("ended"), () => told.Add("stopped"), isDelate: true);
            stage.Seconds(4.9f);
            Assert.Empty(told);

            stage.Seconds(.3f);
            Assert.Equal("stopped", string.Join(' ', told));
            Assert.Equal(0, MathF.IEEERemainder(wheel.Transform.Euler.Z - end, 360), tolerance: .1f);

            stage.Seconds(.8f);
            Assert.Equal("stopped ended", string.Join(' ', told));
        });

    [Fact]
    public void The_top_bar_reads_the_current_amounts_each_time_it_appears() => WindowStage.Run(stage =>
    {
        SampleBars.Open(stage);
        var bar = stage.Node("TopBar");
        Assert.Equal(("12.4K", "120"), (stage.Text("TopBar/Gold"), stage.Text("TopBar/Diamond")));

        bar.Active = false;
        Own(Of("vm", Gold, 7), Of("vm", Diamonds, 2_000_000));
        bar.Active = true;

        Assert.Equal(("7", "2M"), (stage.Text("TopBar/Gold"), stage.Text("TopBar/Diamond")));
    });

    [Fact]
    public void One_tab_of_the_menu_is_raised_at_a_time() => WindowStage.Run(stage =>
    {
        SampleBars.Open(stage);
        foreach (string tab in new[] { "Heroes", "World", "World", "City" })
        {
            stage.Click($"Tabs/{tab}");
            stage.Settle();

            Assert.Equal(tab, Assert.Single(stage.All("Selected")).Parent!.Name);
        }
    });

    [Fact]
    public void A_menu_button_shows_its_title_and_mark_only_while_selected() => WindowStage.Run(stage =>
    {
        var buttons = SampleBars.Open(stage).Child("Menu").Children;

        Assert.Equal(["On Icon Title Mark", "Off Icon"], buttons.Select(button =>
            string.Join(' ', button.Children.Where(part => part.Get<Graphic>().Enabled).Select(part => part.Name))));
    });

    [Fact]
    public void A_ranking_row_shows_the_icon_of_what_it_counts() => WindowStage.Run(stage =>
    {
        string[] parts = ["Head_q5", "IconAllianceSymbol_q5", "Power", "Level/BG/LevelText/Icon", "Level/BG/LevelText/PointIcon"];
        var rows = SampleBars.Open(stage).Child("Ranking").Children;

        Assert.Equal(["Head_q5 Power", "Head_q5 Icon", "IconAllianceSymbol_q5 PointIcon"], rows.Select(row =>
            string.Join(
                ' ', parts.Select(part => row.Child($"Item/{part}")).Where(part => stage.IsShown(part)).Select(part => part.Name))));
    });

    [Fact]
    public void A_slot_explains_its_item_only_once_it_has_one() => WindowStage.Run(stage =>
    {
        var slot = SampleBars.Open(stage).Get<UI.UIItem>("Slots/Hero");
        stage.Click("Slots/Hero");
        Assert.False(WndMgr.IsUIShow<UIBubbleTip>());

        slot.setData(GoldPack, 1);
        stage.Click("Slots/Hero");
        stage.Settle();

        Assert.Equal(new ItemData(GoldPack, 1).Name, stage.Text("centre_other/Title"));
    });

    [Theory]
    [InlineData(80, 20)]
    [InlineData(100, 0)]
    public void Spending_resources_either_proceeds_or_names_what_is_missing(int owned, int missing) => WindowStage.Run(stage =>
    {
        var (food, wood) = (1, 2);
        Own(Of("rss", food, owned), Of("rss", wood, 60));
        Public.PublicFunc.RssConsume[] costs = [new() { Typ = "rss", Id = food, Val = 100 }, new() { Typ = "rss", Id = wood, Val = 50 }];
        List<(int, long)> heard = [];

        RssConsumeHelper.UseRss(costs, () => heard.Add((food, 0)), lacks => heard.AddRange(lacks.Select(lack => (lack.Id, lack.Val))));
        RssConsumeHelper.UseRss(costs, () => { });

        Assert.Equal([(food, missing)], heard);
        Assert.Equal(missing > 0, stage.Toast != null);
    });

    [Theory]
    [InlineData("item_rss", true, true)]
    [InlineData("city_skin", true, true)]
    [InlineData("item_random_transmission", true, false)] // the bag closes to show the map
    [InlineData("item_hero", false, true)]
    public void An_items_class_decides_what_happens_when_it_is_used(string itemClass, bool sent, bool bagStays) => WindowStage.Run(stage =>
    {
        var bag = stage.OpenWindow<UINotice>(new UINoticeData());
        TableSet.Current = TestTables.Of(new CItem { Id = 7, Class = itemClass });

        GMTool.isOpenNetMsgInfo = true;
        UIItemHelper.UseItem(new ItemData(7, 3));
        GMTool.isOpenNetMsgInfo = false;

        Assert.Equal(sent, Stage.Logged.Any(line => Regex.IsMatch($"{line}", "send UseItemReq.*\"CfgID\":7,\"count\":3")));
        Assert.Equal(bagStays, bag.IsShow);
    });

    [Fact]
    public void The_screen_mask_blocks_every_touch_until_it_is_hidden() => WindowStage.Run(stage =>
    {
        var notice = stage.OpenWindow<UINotice>(new UINoticeData());
        var button = stage.PositionOf("Root/CloseBtn");
        stage.OpenWindow<UIGlobalScreenMask>();

        stage.Tap(button);
        Assert.True(notice.IsShow);
        WndMgr.Hide<UIGlobalScreenMask>();
        stage.Click("Root/CloseBtn");

        Assert.False(notice.IsShow);
    });

    [Fact]
    public void A_soldier_cell_shows_its_level_and_optionally_its_number() => WindowStage.Run(stage =>
    {
        const int archers = 10007, surgeons = 30012, shields = 40003;
        var row = stage.OpenTemplate("Samples/Curtain").Child("Root");
        List<int> clicked = [];
        UISoldierItem[] items = [.. new[] { archers, surgeons, shields }.Select((kind, index) => new UISoldierItem(new()
        {
            name = $"Soldiers{index}",
            attachNode = PlaceIn(row, 220 * index - 220),
            cfgId = kind,
            count = 180 * index,
            isShowCount = index > 0,
            clickCallback = item => clicked.Add(item.Count),
        }))];
        items[2].IsSelected = true;
        items[1].SetGrey(true);
        stage.Settle();
        Tour.Add("soldier-items");

        Assert.Equal(["7", "12", "3"], items.Select(item => item.sceneObject.Get<Text>("img/lv/txt").Value));
        Assert.Equal(["", "180", "360"], items.Select(item => item.sceneObject.Get<Text>("img/num").Value));
        Assert.Equal([false, false, true], items.Select(item => item.sceneObject.Child("selected").Active));
        stage.Click(items[1].sceneObject);
        Assert.Equal([180], clicked);

        static SceneObject PlaceIn(SceneObject parent, float x)
        {
            var place = new SceneObject("Place", parent);
            place.RectTransform.AnchorMin = place.RectTransform.AnchorMax = new(.5f);
            place.RectTransform.AnchoredPosition = new(x, 0);
            return place;
        }
    }, window: true);

    [Fact]
    public void The_selected_search_result_stands_out_until_another_one_is_selected() => WindowStage.Run(stage =>
    {
        var row = new SceneObject("Found", stage.OpenTemplate("Samples/Curtain").Child("Root"));
        var frame = new SceneObject("Selected", row);
        var entry = new SceneObject("Item", row);
        entry.Transform.LocalPosition = new(30, 40, 0);
        var found = new UISearchItem(new() { name = "Found", sceneObject = row, id = 7 });

        found.IsSelected = true;
        found.RefreshItem();
        Assert.True(frame.Active);
        Assert.Equal(new Vector3(30, 28, 0), entry.Transform.LocalPosition);
        found.IsSelected = false;
        found.RefreshItem();
        Assert.False(frame.Active);
        Assert.Equal(new Vector3(30, 40, 0), entry.Transform.LocalPosition);
    });
}
