using Skeln.Map;

namespace Client.Tests;

public class GestureTests
{
    static readonly Vector2 Start = new(200, 300);

    /// <summary>
    /// Feeds a gesture recogniser with the real touches of each frame, and records the frames in which it reports its gesture.
    /// </summary>
    static List<string> Watch(Gesture gesture, ITouchManagerImpl? source = null)
    {
        List<string> recognised = [];
        source ??= new HostInput();
        source.RegisterTouch();
        FrameUpdateMgr.RegisterRenderingUpdate(gesture, _ =>
        {
            if (gesture.Update([.. Enumerable.Range(0, source.touchCount).Select(IMapTouch (i) => source.GetTouch(i))]))
                recognised.Add($"{(gesture as DragGesture)?.CurDragState}");
        });
        Stage.Step();
        return recognised;
    }

    [Theory]
    [InlineData(8, false, 1)]
    [InlineData(11, false, 0)]
    [InlineData(0, true, 0)]
    public void A_tap_stays_within_ten_pixels_and_off_blocking_masks(float wander, bool masked, int taps) => WindowStage.Run(stage =>
    {
        var recognised = Watch(new OneFingerTapGesture());
        var mask = new SceneObject("Mask").Add<SkelnUIMaskLayer>();
        mask.BlockClick = masked;
        SkelnUIMaskLayer.m_GlobalBlockClick = mask;

        stage.Press(Start);
        stage.MoveTo(Start + new Vector2(wander, 0));
        stage.MoveTo(Start);
        stage.Frames(2);
        stage.Release();

        Assert.Equal(taps, recognised.Count);
        Assert.Null(SkelnUIMaskLayer.m_GlobalBlockClick);
    });

    [Theory]
    [InlineData(26, false, "")]
    [InlineData(27, false, "DragBegin Dragging DragEnd")]
    [InlineData(27, true, "DragBegin Dragging DragEnd")]
    public void A_drag_begins_beyond_its_threshold(float distance, bool simulated, string states) => WindowStage.Run(stage =>
    {
        var recognised = Watch(new DragGesture(), simulated ? new InputSimulator() : null);

        stage.Drag(Start, Start + new Vector2(distance, 0));

        Assert.Equal(states, string.Join(' ', recognised.Distinct()));
    });

    [Fact]
    public void A_long_tap_starts_after_half_a_second_and_ends_once_the_finger_drags() => WindowStage.Run(stage =>
    {
        var hold = new LongTapGesture();
        var recognised = Watch(hold);

        stage.Press(Start);
        stage.Seconds(.4f);
        Assert.Empty(recognised);
        stage.Seconds(.3f);
        Assert.NotEmpty(recognised);
        stage.MoveTo(Start + new Vector2(26, 0));
        Assert.False(hold.IsInterrupted);
        stage.MoveTo(Start + new Vector2(27, 0));
        recognised.Clear();
        stage.MoveTo(Start);
        Assert.Empty(recognised);
        Assert.True(hold.IsInterrupted);
    });

    [Theory]
    [InlineData(0, 30, 1)]
    [InlineData(.35f, 0, 0)]
    [InlineData(0, 60, 0)]
    public void A_double_click_is_quick_and_near(float pause, float distance, int clicks) => WindowStage.Run(stage =>
    {
        var recognised = Watch(new DoubleClickGesture());

        stage.Tap(Start);
        stage.Seconds(pause);
        stage.Tap(Start + new Vector2(distance, 0));

        Assert.Equal(clicks, recognised.Count);
    });

    [Theory]
    [InlineData(5, 5, true)]
    [InlineData(15, 5, false)]
    [InlineData(5, 0, true)]
    [InlineData(5, 10, false)]
    public void A_polygon_includes_its_lower_edge(float x, float y, bool inside) =>
        Assert.Equal(inside, PolygonResponseMgr.PosInPolygon(new(x, y), [new(0, 0), new(10, 0), new(10, 10), new(0, 10)]));

    [Fact]
    public void An_upright_outline_covers_the_ground_behind_it() => Stage.Run(() =>
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new(0, 10, -10);
        camera.Transform.LookAt(Vector3.Zero);
        var outline = new SceneObject("Tower").Add<PolygonResponseCollider>();
        outline.UVPoints = [new(-1, 0), new(1, 0), new(1, 2), new(-1, 2)];
        Stage.Step();

        Assert.Same(outline, PolygonResponseMgr.GetInstance().GetResponseCollider(new(0, 2)));
        Assert.Null(PolygonResponseMgr.GetInstance().GetResponseCollider(new(0, -.2f)));
    });
}
