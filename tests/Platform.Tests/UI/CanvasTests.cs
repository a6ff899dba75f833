/*
 * Checks how canvases sort, scale, mask, batch and rebuild what they draw. Windows are built in
 * code with the helpers of Nodes and run inside Stage.Run, or inside Look where the test needs a
 * real window to draw to. Results are read back as pixel colours from Snapshot, as hits from
 * UIInput, or as sizes and counts from the nodes. Ruler and Counter are probes that record what a
 * component sees during a frame or a rebuild.
 */
using static Platform.Tests.Nodes;

namespace Platform.Tests;

public class CanvasTests
{
    /// <summary>
    /// Reads the width during its own update, so a layout that settles later in the frame leaves a
    /// stale value here.
    /// </summary>
    sealed class Ruler : Component
    {
        public float Width;

        protected override void OnUpdate() => Width = SceneObject.RectTransform.Size.X;
    }

    /// <summary>
    /// The defaults are the baseline that the sorting test compares against. The image is made
    /// touchable so that the sheet shows up in hit tests as well as in pictures.
    /// </summary>
    static SceneObject Sheet(string color, Camera camera, int layer = 0, int order = 0, float distance = 100)
    {
        var window = NewWindow(color, camera: camera).WithColor(color);
        window.Get<Image>().Touchable = true;
        var canvas = window.Get<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder, canvas.PlaneDistance) = (layer, order, distance);
        return window;
    }

    static void Look(Action test) => Stage.Run(test, window: true);

    /// <summary>
    /// The cases rank the criteria. Layer 1 wins despite a lower order and a greater distance,
    /// order 1 wins despite the greater distance, and with both equal the nearer plane wins, 80
    /// against 100. The expected winner is created first, so being created later cannot explain the
    /// result.
    /// </summary>
    [Theory]
    [InlineData(1, -1, 200)]
    [InlineData(0, 1, 200)]
    [InlineData(0, 0, 80)]
    public void The_topmost_element_drawn_is_also_hit_first(int layer, int order, float distance) => Look(() =>
    {
        var camera = NewCamera();
        var upper = Sheet("FF0000", camera, layer, order, distance);
        var lower = Sheet("0000FF", camera);
        List<SceneObject> hits = [];
        UIInput.FindHits(new(500, 500), hits);

        Assert.Equal([upper, lower], hits);
        Assert.Equal("FF0000", Snapshot.OfScreen()[500, 500]);
    });

    [Fact]
    public void A_nested_canvas_follows_its_parent_until_it_overrides_the_sorting() => Look(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var nested = window.Node().WithColor("FF0000").Add<Canvas>();
        window.Node().WithColor("0000FF");
        // Without OverrideSorting this order has no effect, and the blue sibling that comes later
        // covers the nested canvas.
        nested.SortingOrder = 5;
        Assert.Equal("0000FF", Snapshot.OfScreen()[500, 500]);

        nested.OverrideSorting = true;
        Assert.Equal("FF0000", Snapshot.OfScreen()[500, 500]);
    });

    [Fact]
    public void A_canvas_scaled_to_zero_is_neither_drawn_nor_hit_until_it_is_restored() => Look(() =>
    {
        var root = new SceneObject("Root");
        var window = Sheet("FF0000", NewCamera());
        window.SetParent(root, keepPlace: false);
        // A zero in z alone is enough to hide the window, though its width and height keep their
        // scale.
        root.Transform.LocalScale = new(1, 1, 0);
        Stage.Step();
        Assert.Equal("000000", Snapshot.OfScreen()[500, 500]);
        Assert.Null(UIInput.TopHit(new(500, 500)));

        root.Transform.LocalScale = Vector3.One;
        Stage.Step();
        Assert.Equal("FF0000", Snapshot.OfScreen()[500, 500]);
        Assert.Same(window, UIInput.TopHit(new(500, 500)));
    });

    /// <summary>
    /// At 540 by 960 pixels a design unit is half a pixel. The box's corner at (100, 200) lies at
    /// (100 - 540, 200 - 960) = (-440, -760) from the middle of the window, which is (-4.4, -7.6)
    /// in world units, and z is the plane distance of 100. Going back, pixel (50, 100) becomes
    /// (100, 200).
    /// </summary>
    [Fact]
    public void A_window_uses_design_units_on_any_screen_and_a_hundred_of_them_are_one_world_unit() => Stage.Run(() =>
    {
        Screen.Resize(540, 960);
        var camera = NewCamera();
        var box = NewWindow(camera: camera).Box("Box", 0, 0, 100, 200).RectTransform;
        var corners = new Vector3[4];
        box.WorldCorners(corners);

        Assert.Equal(new Vector2(1080, 1920), box.SceneObject.Parent!.RectTransform.Size);
        Assert.True(Vector3.Distance(new(-4.4f, -7.6f, 100), corners[2]) < .001f, $"{corners[2]}");
        Assert.True(box.ScreenToLocal(new(50, 100), camera, out var local));
        Assert.True(Vector2.Distance(new(100, 200), local) < .01f, $"{local}");
    });

    [Fact]
    public void A_clone_made_after_a_resize_fills_the_current_screen() => Stage.Run(() =>
    {
        var window = NewWindow();
        window.Get<CanvasScaler>().Wide = true;
        window.Node("page");
        // Lays out the original at the old size first, so that a clone which merely kept the
        // copied sizes would be caught.
        Stage.Step();
        Screen.Resize(1920, 1080);

        var copy = window.Clone();
        Stage.Step();

        // With Wide set the height stays 1920 units, and the width is 1920 * 1920 / 1080, about
        // 3413.
        Assert.Equal("0 0 3413 1920", copy.Child("page").Frame);
    });

    /// <summary>
    /// The single Step after the resize has to settle the layout before components update, or Ruler
    /// would record the old width.
    /// </summary>
    [Fact]
    public void New_widths_are_available_in_the_same_frame_as_a_resize() => Stage.Run(() =>
    {
        var window = NewWindow();
        window.Get<CanvasScaler>().Wide = true;
        var ruler = window.Add<Ruler>();
        Screen.Resize(1920, 1080);

        Stage.Step();

        Assert.Equal(3413, ruler.Width, tolerance: 1);
    });

    /// <summary>
    /// The pooled copy exists for a while without a parent, where its canvas is a root. Its frame
    /// must come through that unchanged and match a copy cloned straight into the window.
    /// </summary>
    [Fact]
    public void A_row_with_its_own_canvas_keeps_its_position_when_cloned_or_pooled() => Stage.Run(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var row = window.Box("Row", 10, 20, 300, 100).With<Canvas>();

        var pooled = row.Clone();
        pooled.SetParent(window, keepPlace: false);

        Assert.Equal([row.Frame, row.Frame], [row.Clone(window).Frame, pooled.Frame]);
    });

    [Fact]
    public void Images_added_by_code_below_a_plain_node_of_a_window_are_drawn() => Look(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var holder = new SceneObject("Holder");
        holder.SetParent(window, keepPlace: false);
        new SceneObject("Icon").WithColor("FF0000").SetParent(holder, keepPlace: false);

        Assert.Equal("FF0000", Snapshot.OfScreen()[540, 960]);
    });

    /// <summary>
    /// The steps build on each other, so their order matters. The tint multiplies white to green,
    /// and the blue box shows whenever the upper one is disabled, transparent or moved behind it. A
    /// box of 20 by 20 no longer reaches the pixel at (50, 50), until moving it by 40 makes it span
    /// 40 to 60.
    /// </summary>
    [Fact]
    public void Every_kind_of_change_shows_in_the_next_picture() => Look(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var under = window.Box("", 0, 0, 100, 100).WithColor("0000FF");
        var box = window.Box("", 0, 0, 100, 100).WithColor("FF0000");
        var image = box.Get<Image>();
        (Action Change, string Shown)[] steps =
        [
            (() => { }, "FF0000"),
            (() => image.Color = Color.White, "FFFFFF"),
            (() => image.Tint = new(0, 1, 0), "00FF00"),
            (() => image.Enabled = false, "0000FF"),
            (() => image.Enabled = true, "00FF00"),
            (() => box.Add<CanvasGroup>().Alpha = 0, "0000FF"),
            (() => box.Get<CanvasGroup>().DestroyNow(), "00FF00"),
            (() => box.SiblingIndex = 0, "0000FF"),
            (() => under.Active = false, "00FF00"),
            (() => box.RectTransform.Size = new(20, 20), "000000"),
            (() => box.RectTransform.AnchoredPosition = new(40, 40), "00FF00"),
            (box.DestroyNow, "000000"),
        ];

        // ToArray carries out the changes once and in order, before the comparison starts.
        Assert.Equal(steps.Select(step => step.Shown), steps.Select(step =>
        {
            step.Change();
            return Snapshot.OfScreen()[50, 50];
        }).ToArray());
    });

    /// <summary>
    /// The red child is 300 wide, but its mask ends at 100, so 90 is red and 110 is black and
    /// cannot be hit either. The second mask takes the shape of its half filled image, which spans
    /// 500 to 550: green at 540, black at 560. The blue box beside the masks stays whole.
    /// </summary>
    [Fact]
    public void Masks_cut_drawing_and_touches_of_their_children_only() => Look(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var inner = window.Box("", 0, 0, 100, 100).With<BoxMask>().Box("", 0, 0, 300, 300).WithColor("FF0000").With<Button>();
        var half = window.Box("", 500, 0, 100, 100).With<Image>(image => (image.FillFrom, image.Fill) = (FillFrom.Left, .5f))
            .With<ShapeMask>();
        half.Node().WithColor("00FF00");
        window.Box("", 200, 0, 50, 50).WithColor("0000FF");

        var shot = Snapshot.OfScreen();
        Assert.Equal(
            ["FF0000", "000000", "0000FF", "00FF00", "000000"], [shot[90, 90], shot[110, 90], shot[220, 20], shot[540, 50], shot[560, 50]]);
        Assert.Same(inner, UIInput.TopHit(new(90, 90)));
        Assert.Null(UIInput.TopHit(new(110, 90)));
    });

    /// <summary>
    /// The letters run from the bottom left over bottom right and top right to top left. Radial
    /// filling starts at the top and goes clockwise, so a quarter fills the top right and three
    /// quarters leave out the top left.
    /// </summary>
    [Theory]
    [InlineData(FillFrom.Left, .5f, "X..X")]
    [InlineData(FillFrom.Top, .5f, "..XX")]
    [InlineData(FillFrom.Radial, .25f, "..X.")]
    [InlineData(FillFrom.Radial, .75f, "XXX.")]
    [InlineData(FillFrom.Radial, 0, "....")]
    public void An_image_shows_the_filled_part(FillFrom from, float fill, string quarters) => Look(() =>
    {
        NewWindow(camera: NewCamera()).Box("", 0, 0, 100, 100).With<Image>(image => (image.FillFrom, image.Fill) = (from, fill));

        var shot = Snapshot.OfScreen();
        string[] counterClockwise = [shot[20, 25], shot[80, 25], shot[80, 75], shot[20, 75]];
        Assert.Equal(quarters, string.Concat(counterClockwise.Select(color => color == "FFFFFF" ? 'X' : '.')));
    });

    [Fact]
    public void Only_changed_elements_are_rebuilt() => Stage.Run(() =>
    {
        var window = NewWindow();
        Counter moved = window.Box("", 0, 0, 10, 10).Add<Counter>(), recolored = window.Box("", 0, 0, 10, 10).Add<Counter>();
        // Builds both elements once, so the counts start at 1.
        window.Get<Canvas>().Rebuild();

        (moved.RectTransform.AnchoredPosition, moved.Tint, moved.Color) = (new(5, 5), Color.Black, moved.Color);
        recolored.Color = Color.Black;
        window.Get<Canvas>().Rebuild();

        // Moving, tinting and assigning an equal colour cost no rebuild; a real change of colour
        // costs one.
        Assert.Equal((1, 2), (moved.BuildCount, recolored.BuildCount));
        Assert.Equal(Color.White, moved.Color);
    });

    /// <summary>
    /// Thirty cards and thirty texts must share two draw calls although they alternate in the tree.
    /// The first three steps let layout and buffers settle, so that the measured frames are steady
    /// ones.
    /// </summary>
    [Fact]
    public void A_list_of_cards_and_texts_is_two_draw_calls_and_a_steady_frame_allocates_nothing() => Look(() =>
    {
        var window = NewWindow(camera: NewCamera()).With<LayoutGroup>();
        for (int i = 0; i < 30; i++) window.Node("", 900, 60).WithColor("FFFFFF").Node().WithText($"Row {i}");
        window.With<ScrollArea>(area => area.Content = window.Node("", at: TextAlign.Top).RectTransform);
        Host.IsDrawingEnabled = true;
        Stage.Step(3);

        // DrawCalls keeps counting up, so one frame is the difference between two readings.
        int calls = Painter.DrawCalls;
        Stage.Step();

        Assert.Equal(2, Painter.DrawCalls - calls);
        Assert.Equal(0, Allocations.Least(() => Stage.Step()));
    });

    sealed class Counter : Graphic
    {
        public int BuildCount { get; private set; }

        protected override void Build(QuadMesh mesh) => BuildCount++;
    }
}
