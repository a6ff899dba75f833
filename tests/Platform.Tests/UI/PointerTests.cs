/*
 * Checks which element receives a press, click, drag or drop, and when a touch is ignored.
 * WithListener makes a node touchable and lets it write its events as "name.event" into the list
 * heard, which all listeners of a test share, so their order across elements is visible too. Input
 * comes from GameDriver, from Finger for single touch events with one frame each, or from Host and
 * Desktop where several events must fall into one frame. Heard then joins the events for the
 * comparison.
 */
using static Platform.Tests.Nodes;

namespace Platform.Tests;

public class PointerTests
{
    readonly GameDriver game = new();
    readonly List<string> heard = [];

    /// <summary>
    /// Drops repeated neighbours, because the number of drag events depends on how many steps the
    /// movement takes: "a.drag a.drag a.exit a.drag" becomes "a.drag a.exit a.drag". Two equal
    /// events in a row therefore can't be noticed here; count them in heard instead.
    /// </summary>
    string Heard => string.Join(' ', heard.Where((line, i) => i == 0 || line != heard[i - 1]));

    /// <summary>
    /// Replaces the listener's own list by the shared one, and returns the node so that calls can
    /// be nested.
    /// </summary>
    SceneObject WithListener(SceneObject node, bool takesDrag = false) =>
        node.With<HitArea>().With<Listener>(listener => (listener.Heard, listener.AcceptsDrag) = (heard, takesDrag));

    [Fact]
    public void A_click_goes_to_the_nearest_handler_above_the_hit_and_passes_through_decoration() => Stage.Run(() =>
    {
        var window = NewWindow(camera: NewCamera());
        // The icon is touchable but has no handler, so the event climbs to a and stops there; the
        // panel hears nothing. The decoration comes later and lies on top, but has no HitArea.
        WithListener(WithListener(window.Node("panel")).Box("a", 0, 0, 200, 200)).Node("Icon").With<HitArea>();
        window.Node("Decoration").WithColor("FFFFFF").Node().WithText("Text");

        game.Click("a/Icon");

        Assert.Equal("a.down a.up a.click", Heard);
    });

    [Theory]
    [InlineData(false, false, 150, "a.down a.up a.click")]
    [InlineData(false, false, 500, "a.down a.exit a.up")]
    [InlineData(false, true, 105, "a.down a.up a.click")]
    [InlineData(false, true, 150, "a.down a.up list.begin list.drag a.drop list.end")]
    [InlineData(true, true, 500, "a.down a.begin a.drag a.exit a.drag a.up b.drop a.end")]
    public void A_drag_goes_to_the_element_that_accepts_it_at_that_moment(bool buttonTakes, bool listTakes, float toX, string events) =>
        Stage.Run(() =>
    {
        // The pointer starts in a, which reaches to x 200. A way of 5 is still a click, even if
        // the list takes drags. A way of 50 turns into a drag only if someone accepts it: a is
        // asked first, then the list, and a is released before the list begins. The drop goes to
        // the element under the pointer, at 500 that is b. Without a drag, leaving a costs it the
        // click and b hears nothing.
        var list = WithListener(NewWindow().Node("list"), listTakes);
        WithListener(list.Box("a", 0, 0, 200, 200), buttonTakes);
        WithListener(list.Box("b", 200, 0, 400, 200));

        game.Drag(new Vector2(100, 100), new Vector2(toX, 100));

        Assert.Equal(events, Heard);
    });

    [Fact]
    public void A_locked_group_and_a_filter_let_touches_pass() => Stage.Run(() =>
    {
        var window = NewWindow();
        WithListener(window.Node("under"));
        var locked = window.Node().With<CanvasGroup>(group => group.Touchable = false);
        // A canvas of its own with its own sorting must not free the node from the locked group
        // above it.
        WithListener(locked.Node("inside")).Add<Canvas>().OverrideSorting = true;
        WithListener(window.Node("mask")).Add<RightHalf>();

        // The mask is on top, but its filter refuses the left half, and the locked node below
        // doesn't count either, so the first tap reaches the bottom. The second is in the right
        // half and stops at the mask.
        game.Tap(new(100, 100));
        game.Tap(new(1000, 100));

        Assert.Equal("under.down under.up under.click mask.down mask.up mask.click", Heard);
    });

    [Fact]
    public void Outside_its_column_a_window_is_only_touched_where_it_has_content() => Stage.Run(() =>
    {
        game.Resize(1920, 1080);
        // On this broad screen the lower window may use the full width, while the upper one keeps
        // its column. At x 100 the row of 1080 no longer reaches the finger, but the page does.
        // With the page hidden, the upper window has nothing there and the touch falls through.
        var wide = NewWindow();
        wide.Get<CanvasScaler>().Wide = true;
        WithListener(wide.Node("below"));
        var window = NewWindow();
        var page = WithListener(window.Node("page"));
        WithListener(page.Box("row", 0, 500, 1080, 400));

        game.Tap(new(960, 400));
        game.Tap(new(100, 400));
        page.Active = false;
        game.Seconds(.5f); // otherwise it would be a double click
        game.Tap(new(100, 400));

        Assert.Equal("row.down row.up row.click page.down page.up page.click below.down below.up below.click", Heard);
    });

    [Fact]
    public void The_second_half_of_a_double_click_is_not_for_the_window_beneath() => Stage.Run(() =>
    {
        WithListener(NewWindow().Node("lower"));
        var upper = NewWindow();
        WithListener(upper.Node("upper")).With<Button>(button => button.Clicked = () => upper.Active = false);

        // The first tap hides the upper window. The second follows at the same place and must
        // vanish completely: not even a press arrives below.
        game.Tap(new(100, 400));
        game.Tap(new(100, 400));
        Assert.Equal("upper.down upper.up upper.click", Heard);

        // Far enough from the last tap this is no double click, so it counts without any waiting.
        game.Tap(new(500, 400));
        Assert.EndsWith("lower.click", Heard);
    });

    [Fact]
    public void The_second_half_of_a_double_click_doesnt_reach_a_button_that_replaced_the_first() => Stage.Run(() =>
    {
        var window = NewWindow();
        WithListener(window.Node("speed up"));
        // This node comes later and covers the other one, which is uncovered by the click.
        WithListener(window.Node("begin")).With<Button>(button => button.Clicked = () => button.SceneObject.Active = false);

        game.Tap(new(100, 400));
        game.Tap(new(100, 400));
        Assert.Equal("begin.down begin.up begin.click", Heard);

        // At the same place only time helps: after .3 seconds a tap counts as a new one.
        game.Seconds(.3f);
        game.Tap(new(100, 400));
        Assert.EndsWith("speed up.click", Heard);
    });

    [Fact]
    public void Repeated_clicks_on_a_buy_button_buy_only_once() => Stage.Run(() =>
    {
        int bought = 0;
        WithListener(NewWindow().Node("buy")).With<Button>(button => button.Clicked = () =>
        {
            bought++;
            // The button stays where it is, so the click itself has to declare that quick further
            // ones are to be ignored. Of three taps one counts, and after a pause the next one
            // does again.
            Input.ConsumeClick();
        });

        for (int click = 0; click < 3; click++) game.Tap(new(100, 400));
        Assert.Equal(1, bought);

        game.Seconds(.3f);
        game.Tap(new(100, 400));
        Assert.Equal(2, bought);
    });

    /// <summary>
    /// The order in which the fingers are lifted must not matter: of the two releases only one may
    /// click.
    /// </summary>
    [Theory]
    [InlineData(7, 8)]
    [InlineData(8, 7)]
    public void Two_fingers_on_one_button_buy_once(ulong first, ulong last) => Stage.Run(() =>
    {
        int bought = 0;
        WithListener(NewWindow().Node("buy")).With<Button>(button => button.Clicked = () => bought++);

        Finger(7, 100, TouchPhase.Began);
        Finger(8, 100, TouchPhase.Began);
        Stage.Pass(1);
        Finger(first, 100, TouchPhase.Ended);
        Finger(last, 100, TouchPhase.Ended);
        Assert.Equal(1, bought);
    });

    [Fact]
    public void A_pressed_button_that_shrinks_can_still_be_clicked_at_its_edge() => Stage.Run(() =>
    {
        var page = WithListener(NewWindow().Node("page"));
        var button = WithListener(page.Box("a", 0, 0, 200, 200));
        // The finger rests 10 from the right edge. Shrinking to 180 leaves it outside, which is
        // reported as an exit, but the click stays valid because the finger itself hasn't moved.
        game.Press(new Vector2(190, 100));
        button.RectTransform.Size = new(180, 180);
        game.Release();

        Assert.Equal("a.down a.exit a.up a.click", Heard);
    });

    [Fact]
    public void A_button_destroyed_under_the_finger_isnt_clicked() => Stage.Run(() =>
    {
        var button = WithListener(NewWindow().Node("a"));
        game.Press("a");
        // Destroyed between press and release, the node hears neither up nor click.
        button.DestroyNow();
        game.Release();

        Assert.Equal("a.down", Heard);
    });

    [Fact]
    public void A_handler_that_throws_doesnt_affect_the_others() => Stage.Run(() =>
    {
        // The Button is added before the Listener, which must still hear the click after the
        // exception. The error isn't lost either: it is reported exactly once.
        WithListener(NewWindow().Node("a").With<Button>(button => button.Clicked = () => throw new InvalidOperationException("Broken")));

        game.Click("a");

        Assert.Equal("a.down a.up a.click", Heard);
        Assert.Contains("Broken", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void A_touch_shorter_than_a_frame_still_has_its_beginning_and_its_end() => Stage.Run(() =>
    {
        // Beginning and end arrive before any frame has run. They are spread over two frames: the
        // first shows the touch as down and held, the second as up. The back key is visible in the
        // first frame only.
        Host.Touch(0, new(5, 6), TouchPhase.Began);
        Host.Touch(0, new(5, 6), TouchPhase.Ended);
        Host.Back();

        Stage.Step();
        Assert.True(Input.PointerDown);
        Assert.True(Input.PointerHeld);
        Assert.False(Input.PointerUp);
        Assert.True(Input.BackDown);
        Stage.Step();
        Assert.False(Input.PointerDown);
        Assert.False(Input.PointerHeld);
        Assert.True(Input.PointerUp);
        Assert.False(Input.BackDown);
        Stage.Step();
        // The touch is gone, but the pointer keeps its last position.
        Assert.Equal((0, new Vector2(5, 6)), (Input.Touches.Length, Input.Pointer));
    });

    /// <summary>
    /// With the short frames all five clicks fall into 10 / 120 of a second at the same place, and
    /// none may be dismissed as the second half of a double click, as each button is new.
    /// </summary>
    [Theory]
    [InlineData(1 / 120f)]
    [InlineData(1 / 5f)]
    public void A_click_without_time_between_down_and_up_reaches_a_button_that_just_appeared(float frame) => Stage.Run(() =>
    {
        var window = NewWindow();
        for (int i = 0; i < 5; i++)
        {
            var button = WithListener(window.Node($"button{i}"));
            Desktop.Click();
            // One frame for the press and one for the release, since the click delivers both at
            // once.
            Host.Step(frame);
            Host.Step(frame);
            button.DestroyNow();
        }

        // Counts in heard itself and not in the shortened Heard.
        Assert.Equal(5, heard.Count(line => line.EndsWith("click")));
    }, window: true);

    [Fact]
    public void A_second_tap_without_effect_leaves_nothing_highlighted() => Stage.Run(() =>
    {
        // Clicked consumes the click, which makes the second tap ineffective. Its press must not
        // leave a highlight behind, even though no click follows. The variable holds the node,
        // since With returns that.
        var button = WithListener(NewWindow().Box("buy", 0, 0, 200, 200)).With<Button>(button => button.Clicked = Input.ConsumeClick);

        for (int tap = 0; tap < 2; tap++)
        {
            Finger(7, 100, TouchPhase.Began);
            Finger(7, 103, TouchPhase.Moved);
            Finger(7, 103, TouchPhase.Ended);
        }

        game.Seconds(.3f);
        Assert.False(button.RectTransform.IsLit);
    });

    [Theory]
    [InlineData(25, "a.down a.up a.click")]
    [InlineData(40, "a.down a.up list.begin list.drag a.drop list.end")]
    public void A_finger_that_rolls_while_it_taps_still_clicks(float way, string events) => Stage.Run(() =>
    {
        // A finger gets more leeway than the few units of a steady hand: 25 is still a tap, 40 is
        // a drag for the list. Both ways end inside a, which is why a receives the drop.
        WithListener(WithListener(NewWindow().Node("list"), takesDrag: true).Box("a", 0, 0, 200, 200));

        Finger(7, 100, TouchPhase.Began);
        Finger(7, 100 + way, TouchPhase.Moved);
        Finger(7, 100 + way, TouchPhase.Ended);

        Assert.Equal(events, Heard);
    });

    [Theory]
    [InlineData(215, "small.down small.up small.click")]
    [InlineData(250, "")]
    [InlineData(385, "large.down large.up large.click")] // a small one is close, but this one is hit
    public void A_finger_may_miss_a_small_button_by_a_little(float x, string events) => Stage.Run(() =>
    {
        // The small button ends at x 200 and the large one begins at 300. At 215 the finger misses
        // by 15 and still gets the small one; at 250 it is 50 away from both and gets nothing. At
        // 385 it is only 5 from the other small one, but a direct hit wins.
        var panel = NewWindow().Node("panel").With<HitArea>();
        WithListener(panel.Box("small", 160, 80, 40, 40));
        WithListener(panel.Box("other", 390, 80, 40, 40));
        WithListener(panel.Box("large", 300, 0, 90, 200));

        Finger(7, x, TouchPhase.Began);
        Finger(7, x, TouchPhase.Ended);

        Assert.Equal(events, Heard);
    });

    [Theory]
    [InlineData(315, "")] // the window's background, beside its close area
    [InlineData(590, "")] // a list, beside a button that doesn't scroll with it
    [InlineData(602, "beside.down beside.up beside.click")]
    public void A_finger_that_misses_closes_no_window_and_still_drags_a_list(float x, string events) => Stage.Run(() =>
    {
        var window = NewWindow();
        // Fills the window behind the panel, as an area that closes it would. At 315 the finger is
        // just 15 inside the panel, and still this must not be touched by mistake.
        WithListener(window.Node("behind"));
        var panel = window.Box("panel", 300, 0, 600, 200).With<HitArea>();
        // On the screen the list covers 400 to 600 and the button beside it starts at 605. At 590
        // the list keeps the touch, so that it can be dragged. At 602 there is only the panel's
        // background, and the button is 3 away.
        panel.Box("list", 100, 0, 200, 200).With<HitArea>().Add<ScrollArea>();
        WithListener(panel.Box("beside", 305, 80, 40, 40));

        Finger(7, x, TouchPhase.Began);
        Finger(7, x, TouchPhase.Ended);

        Assert.Equal(events, Heard);
    });

    [Fact]
    public void Of_several_fingers_the_first_is_the_pointer() => Stage.Run(() =>
    {
        // The large numbers of the system are mapped to small ones, starting at 0.
        Finger(907, 100, TouchPhase.Began);
        Finger(908, 300, TouchPhase.Began);
        Finger(908, 350, TouchPhase.Moved);
        Assert.Equal([(0, 100), (1, 350)], Down());

        // The remaining finger keeps its number 1 and moves to the front, where the pointer is
        // taken from. The new finger gets the free number 0, but stands behind it: the order is by
        // arrival and not by number.
        Finger(907, 100, TouchPhase.Ended);
        Finger(909, 500, TouchPhase.Began);
        Assert.Equal([(1, 350), (0, 500)], Down());

        // A cancelled touch frees its number just as an ended one does, so the next finger starts
        // at 0 again.
        Finger(908, 350, TouchPhase.Canceled);
        Finger(909, 500, TouchPhase.Ended);
        Stage.Step();
        Finger(910, 700, TouchPhase.Began);
        Assert.Equal([(0, 700)], Down());

        static (int, int)[] Down() => [.. Input.Touches.ToArray().Select(touch => (touch.Finger, (int)touch.Position.X))];
    });

    [Fact]
    public void Gestures_distinguish_a_tap_from_a_drag() => Stage.Run(() =>
    {
        Gestures.TouchStart += _ => heard.Add("start");
        Gestures.DragStart += _ => heard.Add("dragStart");
        Gestures.Drag += _ => heard.Add("drag");
        Gestures.DragEnd += _ => heard.Add("dragEnd");
        Gestures.TouchUp += gesture => heard.Add($"up{gesture.Position.X}");

        // A way of 5 stays a tap, so there is no drag event between start and up. In the long
        // drag, dragEnd comes before up.
        game.Drag(new Vector2(100, 100), new Vector2(105, 100));
        game.Drag(new Vector2(100, 100), new Vector2(400, 100));

        Assert.Equal("start up105 start dragStart drag dragEnd up400", Heard);
    });

    [Theory]
    [InlineData("Root/Clsoe", "There is no node Root/Clsoe. Window/Root has: Off, Covered, Dead, Far, Veil.")]
    [InlineData("Root/Off", "Window/Root/Off is hidden: Window/Root/Off is switched off.")]
    [InlineData("Root/Far", "Window/Root/Far is hidden: it is outside the screen.")]
    [InlineData("Root/Covered", "Window/Root/Covered is covered by Window/Root/Veil.")]
    [InlineData("Root/Dead", "Window/Root/Dead takes no touches: nothing in it is touchable.")]
    public void The_driver_says_why_it_cannot_click(string path, string message) => Stage.Run(() =>
    {
        // One node per reason for a failed click. Covered has an unnamed parent, which neither the
        // path nor the list of children mentions. Veil comes last and spans 150 to 350, so it lies
        // over Covered, but leaves Dead free at 400.
        var root = NewWindow().Node("Root").With<HitArea>();
        WithListener(root.Box("Off", 0, 0, 100, 100)).Active = false;
        WithListener(root.Node().Box("Covered", 200, 0, 100, 100));
        root.Box("Dead", 400, 0, 100, 100).WithColor("FFFFFF");
        WithListener(root.Box("Far", -500, 0, 100, 100));
        root.Box("Veil", 150, 0, 200, 200).With<HitArea>();

        // The prefix that Assert.Fail puts before its message is removed, which leaves the
        // driver's own words.
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => game.Click(path)).Message.Replace("Assert.Fail(): ", ""));
    });

    [Fact]
    public void The_test_driver_reads_the_topmost_window() => Stage.Run(() =>
    {
        var upper = NewWindow("Upper");
        // The upper window is created first, so without this order the lower one would lie on top.
        // A path without a window name finds the topmost match, and markup is stripped from the
        // text.
        upper.Get<Canvas>().SortingOrder = 1;
        upper.Node("Title").WithText("<b>Mail</b>");
        NewWindow("Lower").Node("Title").WithText("City");
        Assert.Equal(("Mail", "City"), (game.Text("Title"), game.Text("Lower/Title")));

        // A window that is fully transparent counts as not shown, so the same path now leads to
        // the lower one.
        upper.Add<CanvasGroup>().Alpha = 0;
        Assert.Equal("City", game.Text("Title"));
        Assert.False(game.IsShown("Upper/Title"));
    });

    /// <summary>Sends a touch event and steps a frame.</summary>
    static void Finger(ulong number, float x, TouchPhase phase)
    {
        // The height is fixed at 100, so buttons for these tests have to reach across that line.
        // The step lets the event take effect before the next one.
        Fingers.Take(number, new(x, 100), phase);
        Stage.Step();
    }

    sealed class RightHalf : Component, IHitFilter
    {
        public bool IsHit(Vector2 screenPoint, Camera? camera) => screenPoint.X > Screen.Width / 2;
    }

    sealed class Listener : Component, IPressHandler, IClickHandler, IExitHandler, IDragHandler, IDropHandler
    {
        public List<string> Heard { get; set; } = [];
        /// <summary>
        /// Tells whether this element wants a drag. If not, the search goes on with the elements
        /// above it.
        /// </summary>
        public bool AcceptsDrag { get; set; }

        public void OnPointerDown(PointerData data) => Hear("down");
        public void OnPointerUp(PointerData data) => Hear("up");
        public void OnPointerClick(PointerData data) => Hear("click");
        public void OnPointerExit(PointerData data) => Hear("exit");
        public void OnBeginDrag(PointerData data) => Hear("begin");
        public void OnDrag(PointerData data) => Hear("drag");
        public void OnEndDrag(PointerData data) => Hear("end");
        public void OnDrop(PointerData data) => Hear("drop");

        /// <summary>
        /// Uses the name the node has at this moment; nodes in a test need different names to be
        /// told apart.
        /// </summary>
        void Hear(string what) => Heard.Add($"{SceneObject.Name}.{what}");
    }
}
