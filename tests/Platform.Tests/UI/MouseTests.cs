/*
 * Checks what mouse, wheel and keys do to the cursor, the highlight, scrolling and clicks.
 * GameDriver points, presses and types, and the tests then read GameDriver.Hand, Lit, scroll
 * positions or the Input state. UIInput.Beneath stands for the world behind the interface: its
 * handler gets the point and what the interface has there, and answers with a hand or a Reach.
 * Small components at the end record calls made during frames. Tests that use Desktop run with
 * window: true.
 */
using SDL;
using static Platform.Tests.Nodes;

namespace Platform.Tests;

/// <summary>Input from mouse and keyboard that a finger can't give.</summary>
public class MouseTests
{
    /// <summary>
    /// xUnit creates the class anew for every test case, so no driver is shared between cases.
    /// </summary>
    readonly GameDriver game = new();

    /// <summary>
    /// Names of the lit hit areas under all canvases, in tree order. Distinct is needed because an
    /// area below a nested canvas is found once per canvas above it; it also merges different
    /// objects of the same name, so names in a test should differ.
    /// </summary>
    static string Lit => string.Join(' ', World.Roots.SelectMany(root => root.AllBelow<Canvas>())
        .SelectMany(canvas => canvas.SceneObject.AllBelow<HitArea>()).Where(area => area.RectTransform.IsLit)
        .Select(area => area.SceneObject.Name).Distinct());

    static SceneObject Clickable(SceneObject node) => node.With<HitArea>().With<Button>();

    /// <summary>
    /// The hand and the highlight belong to whatever would react: pointing at the icon lights the
    /// card that holds the button. A locked button, and a toggle that is already on in its group,
    /// give neither. The backdrop is a button too, but it fills the window and is expected to show
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData("Card", Hand.Click, "Card")]
    [InlineData("Card/Icon", Hand.Click, "Card")]
    [InlineData("Locked", Hand.None, "")]
    [InlineData("Chosen", Hand.None, "")]
    [InlineData("Field", Hand.Type, "Field")]
    [InlineData("Slider", Hand.Click, "Slider")]
    [InlineData("Backdrop", Hand.None, "")]
    public void The_cursor_shows_what_a_click_would_do(string path, Hand hand, string lit) => Stage.Run(() =>
    {
        var window = NewWindow();
        Clickable(window.Node("Backdrop"));
        Clickable(window.Box("Card", 0, 0, 200, 200)).Box("Icon", 0, 0, 50, 50).With<HitArea>();
        Clickable(window.Box("Locked", 300, 0, 200, 200)).Get<Button>().Interactable = false;
        var group = window.Add<ToggleGroup>();
        window.Box("Chosen", 600, 0, 200, 200).With<HitArea>()
            .With<Toggle>(toggle => (toggle.On, toggle.ToggleGroup) = (true, group));
        window.Box("Field", 0, 300, 200, 200).With<HitArea>().With<InputField>();
        window.Box("Slider", 300, 300, 200, 50).With<HitArea>().With<Slider>();

        game.Point(path);

        Assert.Equal((hand, lit), (GameDriver.Hand, Lit));
    });

    [Fact]
    public void A_resting_mouse_highlights_what_moves_under_it_and_searches_nothing_while_idle() => Stage.Run(() =>
    {
        var list = NewWindow(camera: NewCamera()).Node("List", 800, 1000);
        // The filter on the list counts how often the interface is searched at the mouse position.
        var looks = list.With<HitArea>().Add<Looks>();
        Clickable(list.Node("a", 800, 400, TextAlign.Top));
        Clickable(list.Node("b", 800, 400, TextAlign.Bottom));
        game.Point("a");

        int before = looks.Count;
        game.Seconds(1);
        Assert.Equal(("a", before), (Lit, looks.Count));

        // The mouse stays where it is. With a hidden, b moves up by 600, from 600 below the list's
        // top to the very place a had, and must light up without any mouse movement.
        game.Node("a").Active = false;
        game.Node("b").RectTransform.AnchoredPosition += new Vector2(0, 600);
        game.Seconds(.3f);
        Assert.Equal("b", Lit);

        before = looks.Count;
        game.Seconds(1);
        Assert.Equal(before, looks.Count);
    });

    [Fact]
    public void A_world_object_stays_highlighted_until_the_mouse_leaves_it_even_for_a_button() => Stage.Run(() =>
    {
        var tower = new SceneObject("Tower");
        var roof = new SceneObject("Roof", tower).Add<SpriteRenderer>();
        Clickable(NewWindow(camera: NewCamera()).Box("Button", 0, 0, 200, 200));
        // The world answers only where the interface has nothing, so over the button the tower
        // loses its light. The Reach names the tower, yet its child, the roof, is what lights up.
        UIInput.Beneath += (_, over) => over == null ? new Reach(Hand.Click, tower) : Hand.None;

        game.Point(new Vector2(900, 300));
        // Read now, because the next call moves the mouse and changes it.
        bool wasLit = roof.IsLit;
        game.Point("Button");

        Assert.True(wasLit);
        Assert.False(roof.IsLit);
        Assert.Equal("Button", Lit);
    });

    [Fact]
    public void The_picture_of_a_destroyed_object_is_no_longer_highlighted() => Stage.Run(() =>
    {
        var tower = new SceneObject("Tower");
        var roof = new SceneObject("Roof", tower).Add<SpriteRenderer>();
        // Alive is asked anew on each call, so after the destruction the answer turns to Hand.None
        // instead of naming a dead object.
        UIInput.Beneath += (_, _) => tower.Alive is { } thing ? new Reach(Hand.Click, thing) : Hand.None;
        game.Point(new Vector2(900, 300));
        bool wasLit = roof.IsLit;

        // Moved out of the tower first, the roof survives its destruction. The highlight must then
        // be taken from a renderer that can no longer be found below the tower.
        roof.SceneObject.SetParent(null, keepPlace: true);
        tower.Destroy();
        game.Seconds(.1f);
        game.Point(new Vector2(900, 400));

        Assert.True(wasLit);
        Assert.False(roof.IsLit);
    });

    [Fact]
    public void Nothing_stays_lit_after_the_mouse_has_left_the_window() => Stage.Run(() =>
    {
        Clickable(NewWindow().Box("Corner", 0, 0, 200, 200));
        game.Point("Corner");
        string before = Lit;

        Desktop.Leave();
        game.Seconds(.3f);

        Assert.Equal(("Corner", ""), (before, Lit));
    }, window: true);

    [Fact]
    public void The_cursor_closes_while_dragging_in_the_interface_and_in_the_world() => Stage.Run(() =>
    {
        List<Hand> shown = [];
        NewList(NewWindow(camera: NewCamera()).Box("List", 0, 0, 400, 800), 5000);
        // The list covers x up to 400. Beyond it the world offers Hand.Drag up to 800 and
        // Hand.Open further right.
        UIInput.Beneath += (point, over) => over != null ? Hand.None : point.X > 800 ? Hand.Open : Hand.Drag;
        foreach (float x in (float[])[200, 600, 900])
        {
            game.Point(new Vector2(x, 300));
            shown.Add(GameDriver.Hand);
            game.Press(new Vector2(x, 300));
            shown.Add(GameDriver.Hand);
            game.MoveTo(new(x, 400));
            shown.Add(GameDriver.Hand);
            game.Release();
        }

        // Three values per place: pointing, pressing, dragging. Hand.Drag shows no cursor until
        // the drag begins, while an open hand closes on the press already.
        Assert.Equal(
            [Hand.None, Hand.None, Hand.Closed, Hand.None, Hand.None, Hand.Closed, Hand.Open, Hand.Closed, Hand.Closed], shown);
    });

    [Theory]
    [InlineData("Down", 90, 0)]
    [InlineData("PageDown", 900, 0)]
    [InlineData("PageDown PageDown Up", 1710, 0)]
    [InlineData("End", 4000, 0)]
    [InlineData("End Home", 0, 0)]
    [InlineData("Right Right", 0, -180)]
    public void Keys_scroll_the_list_under_the_mouse_in_their_direction(string keys, float down, float across) => Stage.Run(() =>
    {
        // An arrow scrolls by 90 and a page by 900, nine tenths of the list's height: 900 + 900 -
        // 90 = 1710. End stops at 5000 - 1000 = 4000. Left and right go to the strip inside the
        // list, whose content moves to the left and so gets a negative position.
        var list = NewList(NewWindow(camera: NewCamera()).Node("List", 800, 1000), 5000);
        var strip = NewStrip(list.Content.SceneObject.Node("Strip", 800, 5000, TextAlign.Top));
        game.Point("List");

        game.Keys(keys);

        Assert.Equal((down, across), (MathF.Round(list.Content.AnchoredPosition.Y), MathF.Round(strip.Content.AnchoredPosition.X)));
        // Keys used for scrolling are taken out of Input, so the game doesn't react to them as
        // well.
        Assert.Equal((default, 0), (Input.Arrows, Input.Pages));
    });

    [Fact]
    public void Keys_stay_in_a_text_field_and_go_to_the_world_where_there_is_no_list() => Stage.Run(() =>
    {
        var window = NewWindow(camera: NewCamera());
        var list = NewList(window.Box("List", 0, 0, 800, 1000), 5000);
        var field = window.Box("Field", 0, 1200, 600, 80).With<HitArea>().Add<InputField>();
        field.TextPart = field.SceneObject.Node("Value").Add<Text>();
        (bool Enter, Vector2 Arrows) heard = default;
        // Adds up over all frames, since a key press may be visible in one frame only. The sum
        // also reveals an arrow that is reported twice: one Left must give exactly -1.
        window.Add<Every>().Frame = () => heard = (heard.Enter | Input.EnterDown, heard.Arrows + Input.Arrows);

        game.Type("Field", "Marigold");
        // The mouse is over the list, but the keys still belong to the field: the list doesn't
        // scroll and the world hears nothing.
        game.Point("List");
        game.Keys("Down PageDown Left Enter");
        Assert.Equal(0, list.Content.AnchoredPosition.Y);
        Assert.Equal("Marigold", field.Value);
        Assert.Equal((false, Vector2.Zero), heard);

        game.Point(new Vector2(900, 100));
        game.Keys("Left Enter");
        Assert.Equal((true, -Vector2.UnitX), heard);
    });

    [Fact]
    public void An_arrow_key_pressed_and_released_between_two_frames_isnt_held() => Stage.Run(() =>
    {
        // Both events arrive before the first frame. The release must not get lost, or the arrow
        // would stay held.
        Input.AddKey(new(Key.Left));
        Input.ReleaseKey(Key.Left);
        game.Frames(2);

        Assert.Equal(default, Input.Arrows);
    });

    [Theory]
    [InlineData("List/Content/Short", 0, -2, 360, 0)] // its whole content is visible
    [InlineData("Strip", 0, -2, 0, -360)]
    [InlineData("Strip", 2, 0, 0, -360)]
    public void The_wheel_scrolls_the_list_under_the_mouse_that_has_more_to_show(
        string pointed, float right, float up, float down, float across) => Stage.Run(() =>
    {
        // Two notches scroll by 360. The inner list has 700 of content in 800 of space, so the
        // wheel goes on to the outer one. The strip moves only sideways and therefore takes the
        // vertical wheel as well as the horizontal one.
        var window = NewWindow(camera: NewCamera());
        var list = NewList(window.Box("List", 0, 0, 800, 800), 5000);
        NewList(list.Content.SceneObject.Node("Short", 800, 800, TextAlign.Top), 700);
        var strip = NewStrip(window.Box("Strip", 0, 1000, 800, 400));
        game.Point(pointed);

        Input.AddWheel(new(right, up));
        game.Seconds(.6f);

        Assert.Equal((down, across), (MathF.Round(list.Content.AnchoredPosition.Y), MathF.Round(strip.Content.AnchoredPosition.X)));
    });

    [Fact]
    public void Wheel_and_keys_turn_to_the_next_card_where_one_is_shown_at_a_time() => Stage.Run(() =>
    {
        var strip = NewStrip(NewWindow(camera: NewCamera()).Node("Strip", 800, 400));
        var cards = strip.SceneObject.Add<Cards>();
        game.Point("Strip");

        // An ITurnHandler on the area is told to turn, and the content itself stays at 0. Wheel
        // down counts forwards.
        game.Wheel("Strip", -2);
        Assert.Equal(2, cards.Shown);
        // Fractions add up until they make a whole notch: .8 turns nothing, 1.2 turns back by one.
        // Afterwards Right and PageDown add one each and Left takes one away: 1 + 1 + 1 - 1 = 2.
        game.Wheel("Strip", .4f); // fractions of a notch, as from a touchpad
        game.Wheel("Strip", .4f);
        Assert.Equal(2, cards.Shown);
        game.Wheel("Strip", .4f);
        Assert.Equal(1, cards.Shown);
        game.Keys("Right PageDown Left");
        Assert.Equal((2, 0), (cards.Shown, strip.Content.AnchoredPosition.X));
    });

    [Theory]
    [InlineData(SDLButton.SDL_BUTTON_LEFT, 1, false)]
    [InlineData(SDLButton.SDL_BUTTON_RIGHT, 0, false)]
    [InlineData(SDLButton.SDL_BUTTON_X1, 0, true)]
    public void Only_the_left_button_clicks_and_a_side_button_goes_back(SDLButton button, int clicks, bool back) => Stage.Run(() =>
    {
        int heard = 0, touches = 0;
        bool wentBack = false;
        // Within this lambda, button is the component and not the mouse button of the test case.
        var node = NewWindow().Node("a").With<HitArea>().With<Button>(button => button.Clicked = () => heard++);
        // BackDown is gone again after a frame, so it is collected over all of them.
        node.Add<Every>().Frame = () => wentBack |= Input.BackDown;
        Gestures.TouchStart += _ => touches++;

        Desktop.Click(button);
        game.Frames(3);

        Assert.Equal(clicks, heard);
        Assert.Equal(clicks, touches);
        Assert.Equal(back, wentBack);
    }, window: true);

    /// <summary>
    /// The content fills the width and hangs from the top, so it can scroll by length minus the
    /// node's height.
    /// </summary>
    static ScrollArea NewList(SceneObject node, float length)
    {
        var area = node.With<BoxMask>().Add<ScrollArea>();
        area.Content = node.Node("Content", Extent.Fill(), length, TextAlign.Top).RectTransform;
        return area;
    }

    /// <summary>
    /// The counterpart for sideways scrolling: content 3000 wide, fixed to the left edge. Both
    /// directions are set, so that vertical input finds nothing to scroll here.
    /// </summary>
    static ScrollArea NewStrip(SceneObject node)
    {
        var area = node.Add<ScrollArea>();
        area.Content = node.Node("Items", 3000, Extent.Fill(), TextAlign.Left).RectTransform;
        area.Horizontal = true;
        area.Vertical = false;
        return area;
    }

    sealed class Cards : Component, ITurnHandler
    {
        public int Shown { get; private set; }

        /// <summary>
        /// Keeps no limits, so Shown is simply the sum of all turns.
        /// </summary>
        public void Turn(int by) => Shown += by;
    }

    /// <summary>Counts the hit tests.</summary>
    sealed class Looks : Component, IHitFilter
    {
        public int Count { get; private set; }

        /// <summary>
        /// Lets every hit through; the comparison is only there to count and return true in one
        /// expression.
        /// </summary>
        public bool IsHit(Vector2 screenPoint, Camera? camera) => ++Count > 0;
    }

    sealed class Every : Component
    {
        /// <summary>
        /// Does nothing by default, because a test can set it only after the component has been
        /// added.
        /// </summary>
        public Action Frame { get; set; } = () => { };

        protected override void OnUpdate() => Frame();
    }
}
