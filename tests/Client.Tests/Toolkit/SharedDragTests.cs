namespace Client.Tests;

public class SharedDragTests
{
    [Fact]
    public void A_handle_moves_the_list_that_it_belongs_to() => WindowStage.Run(stage =>
    {
        var root = ScrollingSheet.Open(stage);

        stage.Drag("Crank", new Vector2(-150, 0));
        stage.Drag("Grip", new Vector2(0, 150));
        stage.Settle();

        Assert.Equal(2, root.Get<ScrollViewPro>("Ring").curIndex);
        Assert.InRange(PositionOf(root, "Outer").Y, 100, 200);
    });

    [Fact]
    public void Two_areas_that_share_a_drag_each_follow_their_own_axis() => WindowStage.Run(stage =>
    {
        var root = ScrollingSheet.Open(stage);

        stage.Drag("Inner", new Vector2(-200, 120));
        stage.Settle();
        var inner = PositionOf(root, "Outer/Content/Inner");
        Assert.InRange(inner.X, -200, -100);
        Assert.InRange(PositionOf(root, "Outer").Y, 60, 120);

        stage.Wheel("Inner", 2);
        Assert.Equal((inner, 0), (PositionOf(root, "Outer/Content/Inner"), (int)PositionOf(root, "Outer").Y));
    });

    [Fact]
    public void A_window_that_closes_under_the_finger_leaves_no_drag_behind() => WindowStage.Run(stage =>
    {
        var root = ScrollingSheet.Open(stage);
        var outer = root.Get<SkelnScrollRect>("Outer");
        var slider = root.Get<SkelnSlider>("Slider");

        foreach (string held in new[] { "Inner", "Slider" })
        {
            stage.Press(held);
            stage.MoveTo(stage.PositionOf(held) - new Vector2(0, 100));
            Assert.True(outer.isDrag || slider.isDrag);
            root.Active = false;
            stage.Release();
            root.Active = true;
            Assert.False(outer.isDrag || slider.isDrag);
        }

        stage.Settle();
        Assert.Equal(0, PositionOf(root, "Outer").Y, tolerance: 1);
    });

    [Fact]
    public void In_every_window_a_list_can_also_be_dragged_by_the_strips_in_its_rows() => WindowStage.Run(_ =>
    {
        string windows = Path.Combine(Repo.Content, "Assets/q5/Q5R7/Res/UI/Panel");
        var stubborn = from file in Directory.EnumerateFiles(windows, "*.xml", SearchOption.AllDirectories)
                       where !file.EndsWith(".sample.xml")
                       let window = Content.Load<SceneObject>(Path.ChangeExtension(Path.GetRelativePath(Repo.Content, file), "template"))
                       where window != null
                       from strip in window.AllBelow<ScrollArea>(inactive: true)
                       where !strip.Vertical && strip is not SkelnScrollRect { handleDrag: false }
                           && strip.SceneObject.Parent?.FindAbove<ScrollArea>() is { Vertical: true }
                       select strip.SceneObject.Path;

        Assert.Empty(stubborn);
    });

    static Vector2 PositionOf(SceneObject root, string area) => root.Get<ScrollArea>(area).Content.AnchoredPosition;
}
