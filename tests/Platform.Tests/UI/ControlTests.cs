/*
 * Checks how buttons, toggles, sliders, lists and input fields react to pointer and keys.
 * GameDriver plays the user by pressing, dragging, typing and letting frames pass, while handlers
 * append what they are told to the shared list heard. Comparing that list checks the number and
 * order of notifications along with their values. Many tests finish by reading the control's
 * state, for lists through ScrollOffsetOf. NewList and NewField at the end build the controls that
 * several tests share.
 */
using static Platform.Tests.Nodes;

namespace Platform.Tests;

public class ControlTests
{
    readonly GameDriver game = new();
    /// <summary>
    /// xUnit creates a new instance for each test case, so this starts empty; within a test it
    /// keeps growing until it is cleared.
    /// </summary>
    readonly List<string> heard = [];

    [Fact]
    public void A_disabled_button_swallows_the_click() => Stage.Run(() =>
    {
        var window = NewWindow();
        window.Node("Under").Add<Button>().Clicked = () => heard.Add("under");
        var button = window.Node("Over").Add<Button>();
        button.Clicked = () => heard.Add("over");
        game.Click("Over");

        // The disabled button still takes the hit, so neither it nor the button under it adds to
        // the single "over" from before.
        button.Interactable = false;
        game.Click("Over");

        Assert.Equal(["over"], heard);
    });

    [Fact]
    public void A_click_cannot_switch_off_the_last_toggle_of_a_group_but_code_can() => Stage.Run(() =>
    {
        var tabs = NewWindow().Node().With<LayoutGroup>().With<ToggleGroup>();
        foreach (string name in new[] { "a", "b" })
        {
            var toggle = tabs.Node(name, 100, 100).Add<Toggle>();
            toggle.ToggleGroup = tabs.Get<ToggleGroup>();
            toggle.On = name == "a";
            toggle.Mark = toggle.SceneObject.Node("Mark").Add<Image>();
            // Attached after On has been set, so the initial state is not heard.
            toggle.Changed = on => heard.Add($"{name} {on}");
        }

        // The first click switches a off before b reports being on. The second would leave the
        // group with nothing selected and is ignored.
        game.Click("b");
        game.Click("b");
        Assert.Equal(["a False", "b True"], heard);
        Assert.False(game.IsShown("a/Mark"));
        Assert.True(game.IsShown("b/Mark"));

        heard.Clear();
        // b is already on, so the first write changes nothing, and two of the three are heard.
        foreach (bool on in new[] { true, false, true }) tabs.Get<Toggle>("b").On = on;
        Assert.Equal(["b False", "b True"], heard);
    });

    [Fact]
    public void A_toggle_selected_while_its_group_is_hidden_is_on_when_it_reappears() => Stage.Run(() =>
    {
        var tabs = NewWindow().Node().With<LayoutGroup>().With<ToggleGroup>();
        foreach (string name in new[] { "a", "b" })
            tabs.Node(name, 100, 100).Add<Toggle>().ToggleGroup = tabs.Get<ToggleGroup>();
        game.Click("b");

        tabs.Active = false;
        // The group must settle on one toggle although the change happens while it is inactive;
        // otherwise both would be on afterwards.
        tabs.Get<Toggle>("a").On = true;
        tabs.Active = true;

        Assert.True(tabs.Get<Toggle>("a").On);
        Assert.False(tabs.Get<Toggle>("b").On);
    });

    /// <summary>
    /// The slider is 1000 wide with a maximum of 10. Pressing at 320 gives 3.2, rounded to 3, and
    /// 340 rounds to 3 again without a notification. A pointer far outside still drags and is held
    /// at 10, which makes the later 99 no change either. At 7 the fill part is 700 wide.
    /// </summary>
    [Fact]
    public void A_slider_follows_the_pointer_in_whole_steps_and_its_clone_keeps_the_value() => Stage.Run(() =>
    {
        var node = NewWindow().Box("Slider", 0, 0, 1000, 50);
        var slider = node.Add<Slider>();
        slider.Max = 10;
        slider.Whole = true;
        slider.FillPart = node.Node("Fill").RectTransform;
        slider.Changed = value => heard.Add($"{value}");

        game.Press(new Vector2(320, 25));
        game.MoveTo(new(340, 25));
        game.MoveTo(new(5000, 900), frames: 1);
        game.Release();
        slider.Value = 99;
        slider.Value = 7;
        Assert.Equal(["3", "10", "7"], heard);

        var clone = node.Clone(node.Parent);
        Assert.Equal((7, "0 0 700 50"), (clone.Get<Slider>().Value, clone.Child("Fill").Frame));
    });

    /// <summary>
    /// The lower bound leaves room for movement lost before the press turns into a drag; the upper
    /// one rules out gliding after a slow release. Sideways movement must not shift the content.
    /// </summary>
    [Fact]
    public void Dragging_from_a_button_scrolls_the_list_without_a_click() => Stage.Run(() =>
    {
        var area = NewList();
        area.Content.SceneObject.Node("Row", 500, 500, TextAlign.Top).Add<Button>().Clicked = () => heard.Add("click");

        game.Drag("Row", new Vector2(80, 400));
        game.Seconds(1);

        Assert.InRange(ScrollOffsetOf(area), 340, 400);
        Assert.Equal(0, area.Content.AnchoredPosition.X);
        Assert.Empty(heard);
    });

    /// <summary>
    /// The finger covers 300 and the rest is glide, which has to go on with Clock.Scale at 0. The
    /// content can scroll by 4000, so the end of the list is not what stops it.
    /// </summary>
    [Fact]
    public void A_flung_list_keeps_gliding_even_while_paused_until_a_finger_stops_it() => Stage.Run(() =>
    {
        var area = NewList();
        Clock.Scale = 0;
        game.Drag("List", new Vector2(0, 300), fling: true);
        game.Seconds(.3f);
        Assert.InRange(ScrollOffsetOf(area), 450, 900);

        game.Click("List");
        float caught = ScrollOffsetOf(area);
        game.Seconds(1);
        Assert.Equal(caught, ScrollOffsetOf(area));
    });

    /// <summary>
    /// The distance at 30 frames a second is the yardstick, and the other rates may differ from it
    /// by 2 percent. Four seconds give the glide time to run out.
    /// </summary>
    [Fact]
    public void A_flung_list_glides_equally_far_at_any_frame_rate() => Stage.Run(() =>
    {
        float way = Fling(30);

        Assert.Equal(way, Fling(60), tolerance: way * .02f);
        Assert.Equal(way, Fling(120), tolerance: way * .02f);

        float Fling(int framesASecond)
        {
            Stage.FrameTime = 1f / framesASecond;
            var area = NewList();
            game.Drag("List", new Vector2(0, 200), fling: true);
            game.Seconds(4);
            float scrolled = ScrollOffsetOf(area);
            // Removes this list so that the next round's driver finds a single node called "List".
            area.SceneObject.DestroyNow();
            return scrolled;
        }
    });

    /// <summary>
    /// The pull goes 400 past the start. An elastic list gives way by less than that, a rigid one
    /// stays at 0, and after release both must rest at 0 without velocity.
    /// </summary>
    [Theory]
    [InlineData(true, -250, -80)]
    [InlineData(false, 0, 0)]
    public void An_elastic_list_pulled_past_its_end_resists_and_springs_back(bool elastic, float least, float most) => Stage.Run(() =>
    {
        var area = NewList();
        area.Elastic = elastic;
        game.Press("List");
        game.MoveTo(game.PositionOf("List") - new Vector2(0, 400));
        Assert.InRange(ScrollOffsetOf(area), least, most);

        game.Release();
        game.Seconds(1);
        Assert.Equal((0, Vector2.Zero), (MathF.Round(ScrollOffsetOf(area), 2), area.Velocity));
    });

    /// <summary>
    /// Two notches scroll 360, and nine back would overshoot the start, so the list stops at 0. The
    /// view shows 1000 of 5000, which makes the handle 200 high. It can travel 800 for a scroll
    /// range of 4000, so dragging it by 400 scrolls 2000.
    /// </summary>
    [Fact]
    public void The_wheel_and_the_bar_move_a_list_within_its_ends() => Stage.Run(() =>
    {
        var area = NewList();
        var bar = area.SceneObject.Node("Bar", 40, Extent.Fill(), TextAlign.Right).Add<ScrollBar>();
        bar.Handle = bar.SceneObject.Node("Handle").RectTransform;
        area.VerticalBar = bar;

        game.Wheel("List", -2);
        Assert.Equal(360, ScrollOffsetOf(area), precision: 1);
        game.Wheel("List", 9);
        Assert.Equal(0, MathF.Round(ScrollOffsetOf(area)));
        Assert.Equal("0 0 40 200", bar.Handle.SceneObject.Frame);

        game.Drag("Bar/Handle", new Vector2(0, -400));
        Assert.Equal(2000, ScrollOffsetOf(area), precision: 0);
    });

    /// <summary>
    /// Normalized zero is the far end. The row of 1500 is added just before, and the offset of 1500
    /// - 1000 = 500 comes out right if the content is measured again first.
    /// </summary>
    [Fact]
    public void Scrolling_to_the_end_counts_the_row_that_was_just_added() => Stage.Run(() =>
    {
        var area = NewList();
        area.Content.HeightRule = Extent.Fit;
        area.Content.SceneObject.With<LayoutGroup>().Node("", 100, 1500);
        area.Changed = place => heard.Add($"{place.Y:0}");

        area.Normalized = Vector2.Zero;
        game.Frames(3);

        Assert.Equal(500, ScrollOffsetOf(area));
        Assert.Equal(["0"], heard);
    });

    /// <summary>
    /// After Refresh the drag goes on from the new place, so the next 10 units lead to 3010. The
    /// jump made by code must not count as finger speed, which the upper bound on the velocity
    /// checks.
    /// </summary>
    [Fact]
    public void Code_may_move_the_content_in_the_middle_of_a_drag() => Stage.Run(() =>
    {
        var area = NewList();
        var start = game.PositionOf("List");
        game.Press(start);
        game.MoveTo(start + new Vector2(0, 200));

        area.Content.AnchoredPosition = new(0, 3000);
        area.Refresh();
        game.MoveTo(start + new Vector2(0, 210), frames: 1);

        Assert.Equal(3010, ScrollOffsetOf(area), precision: 1);
        Assert.InRange(area.Velocity.Y, 0, 800);
    });

    /// <summary>
    /// The emoji takes two chars: after "Marig" it would exceed the limit of 6 and is dropped
    /// whole, and one backspace removes both halves. The line break ends the input, so "ri" is
    /// lost. The invisible U+2060 is removed by the field, as the check lets it pass.
    /// </summary>
    [Theory]
    [InlineData("Mari\b\bx", "Max")]
    [InlineData("Marigold", "Marigo")]
    [InlineData("a1 b", "a_b")]
    [InlineData("Marig😀", "Marig")]
    [InlineData("M😀\b", "M")]
    [InlineData("Ma\nri", "Ma")]
    [InlineData("M\u2060ari", "Mari")]
    public void Typed_text_is_filtered_by_the_validator_and_limited_in_length(string typed, string value) => Stage.Run(() =>
    {
        var field = NewField();
        field.Limit = 6;
        // Returning '\0' drops the character, and another result replaces it.
        field.Check = (_, _, c) => char.IsDigit(c) ? '\0' : c == ' ' ? '_' : c;

        game.Type("Field", typed);

        Assert.Equal(value, field.Value);
        Assert.Equal(value, field.TextPart.Value);
        Assert.False(game.IsShown("Hint"));
    });

    [Fact]
    public void The_pointer_and_the_keys_place_the_caret() => Stage.Run(() =>
    {
        var field = NewField();
        field.Value = "<b>gold";
        // Markup is shown as plain characters here, so index 3 is the "g". A point 2 units inside
        // its left edge puts the caret in front of it.
        var between = field.TextPart.Transform.ToWorld(new(field.TextPart.Layout.Characters[3].Box.Min + new Vector2(2, 10), 0));
        game.Tap(between.XY);
        game.Type("X");
        Assert.Equal("<b>Xgold", field.Value);

        // Starting after the X, the keys cut "gold", jump to the start, delete "<", step over "b"
        // and paste, which turns "<b>Xgold" into "bgold>X".
        Keystroke[] keys = [new(Key.End, Shift: true), new(Key.Cut), new(Key.Home), new(Key.Delete), new(Key.Right), new(Key.Paste)];
        foreach (var key in keys) Input.AddKey(key);
        game.Frames();
        Assert.Equal("bgold>X", field.Value);
    });

    /// <summary>
    /// Null sends nothing more, so the tap elsewhere commits the pending syllable. An empty
    /// composition cancels it, and a text key replaces it with the final text.
    /// </summary>
    [Theory]
    [InlineData(null, "Ma나ri")]
    [InlineData("", "Mari")]
    [InlineData("나무", "Ma나무ri")]
    public void Composed_text_is_shown_at_the_caret_until_it_is_committed_or_input_ends(string? writes, string value) => Stage.Run(() =>
    {
        var field = NewField();
        game.Type("Field", "Mari");
        field.Caret = 2;

        Input.AddKey(new(Key.Compose, "ㄴ"));
        Input.AddKey(new(Key.Compose, "나"));
        game.Frames();
        // A composition shows up in the text part but not yet in Value, and the second one
        // replaces the first.
        Assert.Equal(("Mari", "Ma나ri"), (field.Value, field.TextPart.Value));

        if (writes != null) Input.AddKey(new(writes == "" ? Key.Compose : Key.Text, writes));
        game.Frames();
        game.Tap(new(900, 900));
        Assert.Equal((value, value), (field.Value, field.TextPart.Value));
    });

    /// <summary>
    /// The second round reports "b" and not "ab", so entering the field again replaces the old
    /// text. "lost" is typed while no field has the focus and goes nowhere.
    /// </summary>
    [Fact]
    public void Input_ends_once_by_enter_a_click_elsewhere_or_closing_the_window() => Stage.Run(() =>
    {
        var field = NewField();
        field.Ended = heard.Add;

        game.Type("Field", "a\n");
        game.Type("Field", "b");
        game.Tap(new(900, 900));
        game.Type("lost");
        game.Type("Field", "c");
        field.SceneObject.Parent!.Active = false;

        Assert.Equal(["a", "b", "c"], heard);
        Assert.False(field.IsFocused);
    });

    /// <summary>
    /// The content hangs from the top, so this is 0 at the start, grows towards the end and turns
    /// negative when the list is pulled past its start.
    /// </summary>
    static float ScrollOffsetOf(ScrollArea area) => area.Content.AnchoredPosition.Y;

    /// <summary>
    /// Content of 5000 in a view of 1000 leaves offsets from 0 to 4000. Its width fills the view,
    /// so there is nothing to scroll sideways.
    /// </summary>
    static ScrollArea NewList()
    {
        var area = NewWindow(camera: NewCamera()).Node("List", 800, 1000).With<BoxMask>().Add<ScrollArea>();
        area.Content = area.SceneObject.Node("Content", Extent.Fill(), 5000, TextAlign.Top).RectTransform;
        return area;
    }

    static InputField NewField()
    {
        var node = NewWindow().Box("Field", 0, 0, 600, 80);
        var field = node.Add<InputField>();
        field.TextPart = node.Node("Value").Add<Text>();
        field.Placeholder = node.Node("Hint").WithText("Name").Get<Text>();
        return field;
    }
}
