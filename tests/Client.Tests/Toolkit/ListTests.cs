namespace Client.Tests;

public class ListTests
{
    const float RowStep = 160;

    public static string[] Names(int count) => [.. Enumerable.Range(0, count).Select(i => $"Rider {i}")];

    static SkelnLoopListView OpenRoster(WindowStage stage, int count, Action<string>? onChosen = null) => stage
        .OpenPanel<UIRoster>(new UIRosterData { names = Names(count), onChosen = onChosen })
        .GetComponent<SkelnLoopListView>("Root/List")!;

    static string[] Shown(WindowStage stage) => [.. stage.All("Name").Select(label => stage.Text(label))];

    /// <summary>Distance between the start of a row and that of the viewport.</summary>
    static float OffsetOf(SkelnLoopListView list, int index) =>
        list.ViewPortHeight / 2 - list.GetItemCornerPosInViewPort(list.GetShownItemByItemIndex(index)!, ItemCornerEnum.LeftTop).Y;

    [Fact]
    public void Dragging_from_a_button_scrolls_the_list_and_clicks_nothing() => WindowStage.Run(stage =>
    {
        List<string> chosen = [];
        var list = OpenRoster(stage, 100, chosen.Add);

        stage.Drag(stage.All("GoBtn")[6], new Vector2(0, 4.8f * RowStep));
        stage.Settle();
        Assert.Equal("Rider 4", Shown(stage)[0]);
        Assert.Empty(chosen);

        stage.Click(list.GetShownItemByItemIndex(6)!.SceneObject.Child("GoBtn"));
        Assert.Equal(["Rider 6"], chosen);
    });

    [Fact]
    public void A_few_cards_are_enlarged_in_a_wide_window_and_keep_their_places_while_visible() => WindowStage.Run(stage =>
    {
        var sheet = new SceneObject("Sheet").Add<Image>().SceneObject;
        sheet.RectTransform.Size = new(900, 640);
        var cards = new SceneObject("Cards", sheet).Add<LargeWhenFew>();
        cards.Row = 200;
        (int InRow, float Scale) Fit(int count) => (cards.Fit(4, count), cards.Transform.LocalScale.X);

        stage.Resize(1080, 1920);
        Assert.Equal((4, 1), Fit(4));

        stage.Resize(1920, 1080);
        Assert.Equal((2, 2), Fit(2));
        Assert.Equal((3, 4 / 3f), Fit(6));
        Assert.Equal((3, 4 / 3f), Fit(2));
        Assert.Equal((4, 1), Fit(12));

        // Another list takes up the rest of the space.
        cards.Take(40, cards.HeightOf(12));
        Assert.Equal(new(900, 600), cards.RectTransform.Size);

        stage.Resize(1080, 1920);
        Assert.Equal((4, 1), Fit(2));
        Assert.Equal(new(900, 640), cards.RectTransform.Size);
    });

    [Theory]
    [InlineData(10_000, 5000, 0, 5000, 0)]
    [InlineData(10_000, 5000, 300, 5000, 300)]
    [InlineData(100, 0, 300, 0, 0)] // no gap at the start
    [InlineData(100, 500, 0, 99, 1266 - 148)] // no gap at the end
    [InlineData(3, 2, 0, 0, 0)] // a list that fits doesn't scroll
    public void A_jump_stops_at_the_ends_of_the_list(int count, int index, float offset, int row, float expected) =>
        WindowStage.Run(stage =>
    {
        var list = OpenRoster(stage, count);

        list.MovePanelToItemIndex(index, offset);
        stage.Settle();

        Assert.Equal(expected, OffsetOf(list, row), tolerance: 1);
        Assert.InRange(list.ShownItemCount, 3, 14);
    });

    [Fact]
    public void Dragging_back_over_rows_that_were_never_measured_keeps_the_row_under_the_finger() => WindowStage.Run(stage =>
    {
        var list = OpenRoster(stage, 1000);
        list.MovePanelToItemIndex(500);
        stage.Settle();
        var row = list.GetShownItemByItemIndex(500)!.SceneObject;
        var grip = stage.PositionOf(row);

        stage.Press(grip);
        stage.MoveTo(grip - new Vector2(0, 30));
        var slack = stage.PositionOf(row) - (grip - new Vector2(0, 30));
        stage.MoveTo(grip - new Vector2(0, Screen.Height * .5f), frames: 30);

        Assert.Equal(grip.Y - Screen.Height * .5f + slack.Y, stage.PositionOf(row).Y, tolerance: 2);
    });

    [Fact]
    public void A_list_keeps_its_position_while_its_window_is_hidden() => WindowStage.Run(stage =>
    {
        var list = OpenRoster(stage, 100);
        stage.Drag("List", new Vector2(0, 900));
        stage.Settle();
        string[] before = Shown(stage);

        list.SceneObject.Parent!.Active = false;
        stage.Frames(2);
        list.SceneObject.Parent.Active = true;
        stage.Settle();

        Assert.NotEqual("Rider 0", before[0]);
        Assert.Equal(before, Shown(stage));
    });

    [Fact]
    public void A_new_row_count_keeps_the_scroll_position_if_possible() => WindowStage.Run(stage =>
    {
        var list = OpenRoster(stage, 100);
        list.SetListItemCount(50);
        list.MovePanelToItemIndex(30);

        list.SetListItemCount(100, resetPos: false);
        stage.Settle();
        Assert.Equal("Rider 30", Shown(stage)[0]);
        list.SetListItemCount(20, resetPos: false);
        stage.Settle();
        Assert.Equal(("Rider 12", "Rider 19"), (Shown(stage)[0], Shown(stage)[^1]));
        list.SetListItemCount(0);
        Assert.Empty(Shown(stage));
    });

    /// <summary>The list creates rows shortly before they become visible, so the removed row already exists.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(40)]
    public void A_list_barely_longer_than_its_view_stays_put_when_a_row_is_removed(float scroll) => WindowStage.Run(stage =>
    {
        var list = OpenRoster(stage, 10);
        list.ContainerTrans.AnchoredPosition += new Vector2(0, scroll);
        stage.Settle();

        list.SetListItemCount(9, resetPos: false);
        stage.Settle();

        Assert.Equal(-scroll, OffsetOf(list, 0), tolerance: 1);
    });

    [Theory]
    [InlineData(ListItemArrangeType.TopToBottom)]
    [InlineData(ListItemArrangeType.BottomToTop)]
    public void Rows_of_different_heights_follow_each_other_without_gap_to_the_end(ListItemArrangeType arrangement) =>
        WindowStage.Run(stage =>
    {
        var list = stage.OpenTemplate("Samples/Roster").Get<SkelnLoopListView>("Root/List");
        list.ArrangeType = arrangement;
        list.SetRows(40, (row, index) => row.RectTransform.Size = row.RectTransform.Size with { Y = 100 + index % 3 * 70 });

        for (int i = 0; i < 8; i++)
            stage.Wheel("List", arrangement == ListItemArrangeType.TopToBottom ? -6 : 6);

        Assert.Equal(39, list.ItemList[^1].ItemIndex);
        Assert.Equal(40 * 112 + 39 * 70 - 12, list.GetContentPanelSize());
        foreach (var (before, after) in list.ItemList.Zip(list.ItemList.Skip(1)))
            Assert.Equal(12, Math.Max(before.BottomY - after.TopY, after.BottomY - before.TopY), tolerance: .01);
    });

    [Fact]
    public void Rows_are_as_high_as_their_text_and_their_links_move_with_them() => WindowStage.Run(stage =>
    {
        List<string> links = [];
        var list = LetterBox.Open(stage, links.Add);

        stage.Drag("List", new Vector2(0, 900));
        stage.Settle();

        var row = list.GetShownItemByItemIndex(10)!;
        var text = row.SceneObject.Get<SkelnRichText>("Words");
        var link = text.BoxesOf(text.HrefInfo(1)!).Single().Center;
        stage.Tap(Game.Config.GameInstance.UICamera!.WorldToScreen(text.Transform.ToWorld(new(link, 0))).XY);
        Assert.Equal(["letter 9"], links);
        Assert.True(list.ItemList.Select(item => item.ItemSize).Distinct().Count() > 2);
        Assert.All(
            list.ItemList.Zip(list.ItemList.Skip(1)), pair => Assert.Equal(12, pair.First.BottomY - pair.Second.TopY, tolerance: .01));
    });

    [Fact]
    public void A_section_expands_and_collapses_in_place() => WindowStage.Run(stage =>
    {
        var list = LetterBox.Open(stage);

        stage.Click("Section(Clone)");
        stage.Settle();
        Assert.Equal(["1", "2"], stage.All("Section(Clone)").Select(section => stage.Text(section)));
        stage.Click(stage.All("Section(Clone)")[0]);

        Assert.Equal("1", stage.Text(Assert.Single(stage.All("Section(Clone)"))));
    });

    [Fact]
    public void The_scroll_bar_reaches_both_ends_of_a_list_with_mostly_unmeasured_rows() => WindowStage.Run(stage =>
    {
        var list = LetterBox.Open(stage);
        var top = stage.PositionOf("Bar/Handle");

        stage.Drag(top, new Vector2(top.X, 100));
        Assert.Equal(list.ItemTotalCount - 1, list.ItemList[^1].ItemIndex);
        stage.Drag(stage.PositionOf("Bar/Handle"), top + new Vector2(0, 100));

        Assert.Equal(0, OffsetOf(list, 0), tolerance: 1);
    });

    [Fact]
    public void A_picture_that_arrives_late_never_appears_in_a_recycled_row() => WindowStage.Run(stage =>
    {
        string[] icons = [.. Content.Files("Art/icon/").Take(40)];
        var list = stage.OpenTemplate("Samples/Roster").Get<SkelnLoopListView>("Root/List");

        // The first rows load their pictures asynchronously, the later ones that reuse their objects at once.
        list.SetRows(icons.Length, (row, index) => ResourceMgr.LoadImage(row.Get<Image>("Icon"), icons[index], asyncMode: index < 20));
        stage.Wheel("List", -1);
        list.MovePanelToItemIndex(0);
        list.MovePanelToItemIndex(39);
        stage.Settle();

        Assert.All(
            list.ItemList, row => Assert.Same(Content.Load<Picture>(icons[row.ItemIndex]), row.SceneObject.Get<Image>("Icon").Picture));
    });

    [Theory]
    [InlineData(100)]
    [InlineData(10_000)]
    public void A_steady_scroll_fills_each_row_once_and_allocates_nothing(int count) => WindowStage.Run(stage =>
    {
        int fills = 0;
        var list = stage.OpenTemplate("Samples/Roster").Get<SkelnLoopListView>("Root/List");
        list.SetRows(count, (_, _) => fills++);
        Scroll(frames: 100);
        fills = 0;

        Scroll(frames: 200);

        Assert.Equal(50, fills);
        Assert.Equal(0, Allocations.Least(() => Scroll(frames: 100)));

        void Scroll(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                list.ContainerTrans.AnchoredPosition += new Vector2(0, RowStep / 4);
                Stage.Step();
            }
        }
    });

    [Fact]
    public void A_snapping_list_comes_to_rest_on_a_row_and_glides_to_a_distant_one() => WindowStage.Run(stage =>
    {
        List<int> reached = [];
        var strip = WidgetSheet.OpenLists(stage).Get<SkelnLoopListView>("Strip");
        stage.Seconds(2);
        strip.mOnSnapItemFinished = (_, row) => reached.Add(row.ItemIndex);

        stage.Drag("Strip", new Vector2(-300, 0));
        stage.Seconds(3);
        strip.SetSnapTargetItemIndex(20);
        stage.Seconds(5);

        Assert.Equal([3, 20], reached);
        Assert.Equal(stage.PositionOf("Strip").X, stage.PositionOf(strip.GetShownItemByItemIndex(20)!.SceneObject).X, tolerance: 1);
    });

    [Fact]
    public void A_carousel_follows_a_drag_on_a_button_snaps_and_springs_back() => WindowStage.Run(stage =>
    {
        List<int> stops = [];
        var carousel = WidgetSheet.OpenLists(stage).Get<ScrollViewPro>("Carousel");
        carousel.onStopMove = stops.Add;

        stage.Drag(stage.All("GoBtn")[0], new Vector2(0, -300));
        stage.Seconds(1.5f);
        Assert.Equal("1", FirstItemOf(stage, carousel));
        stage.Drag(stage.All("GoBtn")[2], new Vector2(0, 250));
        stage.Seconds(1.5f);

        Assert.Equal("3", FirstItemOf(stage, carousel));
        Assert.Equal(3, carousel.curIndex);
        Assert.Equal(3, stops[^1]);
    });

    [Fact]
    public void A_carousel_stops_at_its_last_entry_and_doesnt_move_when_all_fit() => WindowStage.Run(stage =>
    {
        var carousel = WidgetSheet.OpenLists(stage).Get<ScrollViewPro>("Carousel");

        carousel.index = WidgetSheet.Entries - 4;
        stage.Drag("Carousel", new Vector2(0, 240), fling: true);
        stage.Seconds(3);
        var last = stage.All("GoBtn")[^1].Parent!;
        Assert.Equal($"{WidgetSheet.Entries}", stage.Text(last));
        Assert.Equal(-(500 - 148) / 2f, last.Transform.LocalPosition.Y, tolerance: 1);

        carousel.maxNum = 2;
        stage.Drag("Carousel", new Vector2(0, 200));
        Assert.Equal("1", FirstItemOf(stage, carousel));
        Assert.Equal(2, stage.All("GoBtn").Length);
    });

    [Fact]
    public void A_carousel_dragged_out_when_its_window_closes_is_back_in_place_when_it_reopens() => WindowStage.Run(stage =>
    {
        var lists = WidgetSheet.OpenLists(stage);
        var first = lists.Get<ScrollViewPro>("Carousel").GetSVItemSceneObject(0)!;
        var place = stage.PositionOf(first);

        stage.Press(place);
        stage.MoveTo(place - new Vector2(0, 200));
        Assert.NotEqual(place, stage.PositionOf(first));
        lists.Active = false;
        stage.Release();
        lists.Active = true;
        stage.Seconds(1);

        Assert.Equal(place.Y, stage.PositionOf(first).Y, tolerance: 1);
    });

    /// <summary>Otherwise the card in front wouldn't match the price shown below.</summary>
    [Fact]
    public void A_touchpad_swipe_never_leaves_a_carousel_between_two_cards() => WindowStage.Run(stage =>
    {
        WidgetSheet.OpenLists(stage);
        float front = PositionOf("4");

        for (int i = 0; i < 5; i++) stage.Wheel("Deep", -.25f);
        Assert.Equal(front, PositionOf("5"), tolerance: 1);
        stage.Wheel("Deep", 1);
        Assert.Equal(front, PositionOf("4"), tolerance: 1);

        float PositionOf(string card) => stage.PositionOf(stage.All("Deep/Content/Item(Clone)").First(node => stage.Text(node) == card)).X;
    });

    [Fact]
    public void A_dynamic_carousel_keeps_its_position_and_shows_one_extra_entry() => WindowStage.Run(stage =>
    {
        var carousel = WidgetSheet.OpenLists(stage).Get<ScrollViewPro>("Carousel");
        carousel.index = 20;

        carousel.SetDynamic(true);
        stage.Seconds(1);
        Assert.Equal("20", FirstItemOf(stage, carousel));
        stage.Wheel("Carousel", -20);

        Assert.Equal($"{WidgetSheet.Entries + 1}", stage.Text(stage.All("Carousel/Content/Item(Clone)")[^1]));
    });

    [Fact]
    public void A_carousel_fills_each_row_once_and_can_keep_its_position() => WindowStage.Run(stage =>
    {
        List<int> filled = [];
        var carousel = WidgetSheet.OpenLists(stage).Get<ScrollViewPro>("Carousel");
        carousel.index = 20;

        carousel.SetRows(WidgetSheet.Entries, (_, index) => filled.Add(index), resetPos: false);
        Assert.InRange(filled.Min(), 15, 19);
        Assert.Equal(filled.Distinct(), filled);

        filled.Clear();
        carousel.SetRows(2, (_, index) => filled.Add(index));
        Assert.Equal([0, 1], filled);
    });

    [Fact]
    public void A_circular_carousel_takes_the_shorter_way_round() => WindowStage.Run(stage =>
    {
        List<int> filled = [];
        var carousel = WidgetSheet.OpenLists(stage).Get<ScrollViewPro>("Carousel");
        carousel.connectBeginEnd = true;
        carousel.refresh_list();
        carousel.onInitializeItem += (_, index) => filled.Add(index);

        carousel.tweenToIndex(WidgetSheet.Entries - 1);
        stage.Settle();

        Assert.Equal($"{WidgetSheet.Entries - 1}", FirstItemOf(stage, carousel));
        Assert.InRange(filled.Count, 1, 3);
    });

    [Theory]
    [InlineData(-300, 0)]
    [InlineData(-600, 1)]
    public void A_page_view_ends_on_the_nearest_page(float drag, int page) => WindowStage.Run(stage =>
    {
        var lists = WidgetSheet.OpenLists(stage);

        stage.Drag("Pages", new Vector2(drag, 0));
        stage.Settle();

        Assert.Equal(page / 2f, lists.Get<ScrollArea>("Pages").Normalized.X, tolerance: .001);
        Assert.Equal([page == 0, page == 1, false], lists.Child("Dots").AllBelow<Toggle>().Select(dot => dot.On));
    });

    [Fact]
    public void A_page_view_can_change_pages_before_its_first_frame() => WindowStage.Run(stage =>
    {
        var lists = WidgetSheet.Open(stage).Child("Lists");

        lists.Active = true;
        lists.Get<SkelnPageView>("Pages").pageTo(2);
        stage.Settle();

        Assert.Equal(1, lists.Get<ScrollArea>("Pages").Normalized.X, tolerance: .001);
        Assert.Equal([false, false, true], lists.Child("Dots").AllBelow<Toggle>().Select(dot => dot.On));
    });

    [Theory]
    [InlineData(0, 300, true)]
    [InlineData(300, 40, false)]
    public void A_filter_passes_drags_along_the_list_to_the_list_and_others_to_the_row(
        float x, float y, bool scrolls) => WindowStage.Run(stage =>
    {
        bool dragged = false;
        var list = OpenRoster(stage, 100);
        var filter = list.SceneObject.Add<ScrollRectFilter>();
        filter.m_bVertical = true;
        filter.m_kScrollRect = list.SceneObject.Get<SkelnScrollRect>();
        filter.mLoopListView = list;
        var icon = stage.All("Icon")[4];
        icon.Get<Image>().Touchable = true;
        icon.AddListener(EventTriggerType.Drag, (_, _) => dragged = true)!.SRFilter = filter;

        stage.Drag(icon, new Vector2(x, y));

        Assert.Equal((scrolls, !scrolls), (list.ContainerTrans.AnchoredPosition.Y > 100, dragged));
    });

    [Fact]
    public void Positions_agree_with_a_plain_sum_of_the_sizes()
    {
        var random = new Random(1);
        var store = new ItemPosMgr(20);
        float[] sizes = Enumerable.Repeat(20f, 250).ToArray();
        store.SetItemMaxCount(sizes.Length);
        for (int i = 0; i < 300; i++)
        {
            int changed = random.Next(sizes.Length), asked = random.Next(sizes.Length);
            store.SetItemSize(changed, sizes[changed] = random.Next(2, 200));

            float start = sizes[..asked].Sum();
            Assert.True(store.GetItemIndexAndPosAtGivenPos(start + 1, out int found, out float foundStart));
            Assert.Equal(start, store.GetItemPos(asked));
            Assert.Equal(asked, found);
            Assert.Equal(start, foundStart);
            Assert.Equal(sizes.Sum(), store.mTotalSize);
        }
    }

    [Fact]
    public void Sections_include_their_children_only_while_expanded()
    {
        var tree = new TreeViewItemCountMgr();
        foreach (var (children, expanded) in new[] { (3, true), (2, false), (4, true) })
            tree.AddTreeItem(children, expanded);

        Assert.Equal("0:-1 0:0 0:1 0:2 1:-1 2:-1 2:0 2:1 2:2 2:3", Rows());
        Assert.Equal(5, tree.ToggleItemExpand(2));
        tree.SetItemExpand(0, false);
        Assert.Equal("0:-1 1:-1 2:-1", Rows());
        Assert.Null(tree.QueryTreeItemByTotalIndex(3));

        string Rows() => string.Join(' ', Enumerable.Range(0, tree.GetTotalItemAndChildCount())
            .Select(row =>
                tree.QueryTreeItemByTotalIndex(row) is { } section ? $"{section.mTreeItemIndex}:{section.GetChildIndex(row)}" : "?"));
    }

    static string FirstItemOf(WindowStage stage, ScrollViewPro carousel) =>
        stage.Text(stage.All($"{carousel.SceneObject.Name}/Content/Item(Clone)")[0]);
}
