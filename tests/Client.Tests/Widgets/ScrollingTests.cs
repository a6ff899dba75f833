namespace Client.Tests;

public sealed class ScrollingTests
{
    static ScrollArea NewArea(Vector2 size, bool sideways, int cells, Vector2 cellSize)
    {
        var canvas = new SceneObject("Canvas").Add<Canvas>();
        var area = Box("Area", canvas.SceneObject, size).SceneObject.Add<ScrollArea>();
        area.Horizontal = sideways;
        area.Vertical = !sideways;
        area.Content = Box("Content", area.SceneObject, size);
        for (int i = 0; i < cells; i++)
            Box("Cell", area.Content.SceneObject, cellSize).AnchoredPosition = new(i * cellSize.X, 0);
        return area;
    }

    static ExpandCircularScrollView AddGroups(ScrollArea area, bool areOpen)
    {
        var list = area.SceneObject.Add<ExpandCircularScrollView>();
        list.m_Direction = e_Direction.Vertical;
        list.m_CellOffset = 0;
        list.m_IsExpand = areOpen;
        list.m_CellSceneObject = area.Content.SceneObject.Children[0];
        list.m_ExpandButton = area.Content.SceneObject.Children[1];
        list.Init((_, _, _, _) => { });
        return list;
    }

    static RectTransform Box(string name, SceneObject parent, Vector2 size)
    {
        var box = new SceneObject(name).Add<RectTransform>();
        box.SceneObject.SetParent(parent, keepPlace: false);
        box.Size = size;
        return box;
    }

    static string[] Shown(ScrollArea area) =>
        [.. area.Content.SceneObject.Children.Where(child => child.Active).Select(child => child.Name).Order()];

    [Fact]
    public void A_long_list_reuses_a_few_cells_as_it_scrolls() => Stage.Run(() =>
    {
        var area = NewArea(new(300, 250), sideways: false, cells: 1, new(300, 100));
        var list = area.SceneObject.Add<UICircularScrollView>();
        list.m_Direction = e_Direction.Vertical;
        list.m_CellOffset = 0;
        Dictionary<SceneObject, int> filled = [];
        list.Init((cell, number) => filled[cell] = number);

        list.ShowList(1000);
        Assert.Equal(["0", "1", "2"], Shown(area));

        area.Content.AnchoredPosition = new(0, 50_010);
        Stage.Step(2);
        Assert.Equal(["500", "501", "502"], Shown(area));
        Assert.Equal([501, 502, 503], filled.Values.Order());

        list.ShowList(2);
        Assert.Equal(["0", "1"], Shown(area));
    });

    [Fact]
    public void An_expanded_group_pushes_the_next_one_down() => Stage.Run(() =>
    {
        var area = NewArea(new(300, 1000), sideways: false, cells: 2, new(300, 100));
        var list = AddGroups(area, areOpen: false);

        list.ShowList("2|3");
        Assert.Equal(["0", "1"], Shown(area));

        list.OnClickExpand(1);
        Assert.Equal(["0", "0-0", "0-1", "1"], Shown(area));
        Assert.Equal(-300, area.Content.SceneObject.FindChild("1")!.RectTransform.AnchoredPosition.Y);
    });

    [Fact]
    public void A_list_that_has_become_short_shows_its_cells_at_once() => Stage.Run(() =>
    {
        var area = NewArea(new(300, 250), sideways: false, cells: 2, new(300, 100));
        var list = AddGroups(area, areOpen: true);
        list.ShowList("1000");
        area.Content.AnchoredPosition = new(0, 50_010);
        Stage.Step(2);

        list.ShowList("2");
        Assert.Equal(["0", "0-0", "0-1"], Shown(area));
    });

    /// <summary>As in a window that is reopened, whose lists are reset to their start while it is hidden.</summary>
    [Fact]
    public void A_refilled_list_shows_the_same_row_again() => Stage.Run(() =>
    {
        var area = NewArea(new(300, 250), sideways: false, cells: 2, new(300, 100));
        var list = AddGroups(area, areOpen: true);

        for (int opening = 0; opening < 2; opening++)
        {
            area.Content.AnchoredPosition = Vector2.Zero;
            list.ShowRows(20, (_, _) => { });
            list.ShowRow(10);
            Stage.Step(2);
            Assert.Contains("0-10", Shown(area));
        }
    });

    [Theory]
    [InlineData(2, 2)]
    [InlineData(-4, 0)]
    [InlineData(3, -1)]
    public void A_jump_glides_a_child_onto_the_marker(int index, int expected) => Stage.Run(() =>
    {
        var area = NewArea(new(300, 300), sideways: true, cells: 3, new(300, 300));
        var snap = area.SceneObject.Add<UIScrollRectSnap>();
        int settled = -1;
        snap.AddOnDragStateChange((done, at) => settled = done ? at : settled);

        snap.JumpToChild(index);
        Stage.Pass(2);

        Assert.Equal(expected, settled);
        Assert.Equal(-300 * Math.Max(0, expected), area.Content.LocalPosition.X, .2);
    });
}
