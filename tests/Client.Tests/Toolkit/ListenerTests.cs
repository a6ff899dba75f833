namespace Client.Tests;

public class ListenerTests
{
    /// <summary>Returns the sample's button, and a list that records its events of the given types.</summary>
    static (EventTriggerListener Listener, List<EventTriggerType> Heard) Button(WindowStage stage, params EventTriggerType[] kinds)
    {
        var listener = stage.OpenTemplate("Samples/Note").Get<EventTriggerListener>("Root/OKBtn");
        List<EventTriggerType> heard = [];
        foreach (var kind in kinds) listener.AddListener(kind, (_, _) => heard.Add(kind));
        return (listener, heard);
    }

    sealed class Closer : Component
    {
        protected override void OnLateUpdate() => SceneObject.Active = !Input.PointerUp;
    }

    [Theory]
    [InlineData(false, "Down Up Click")]
    [InlineData(true, "Down Up")]
    public void A_click_is_delivered_at_the_end_of_its_frame_unless_its_window_is_hidden(bool hides, string expected) =>
        WindowStage.Run(stage =>
    {
        var (listener, heard) = Button(stage, EventTriggerType.Down, EventTriggerType.Up, EventTriggerType.Click);
        if (hides) listener.SceneObject.Parent!.Add<Closer>();

        stage.Click("OKBtn");

        Assert.Equal(expected, string.Join(' ', heard));
    });

    [Fact]
    public void A_portrait_passes_clicks_to_its_row_until_it_has_a_handler_of_its_own() => WindowStage.Run(stage =>
    {
        List<string> heard = [];
        var portrait = stage.OpenTemplate("Samples/SharedParts").Child("Root/Head");
        portrait.Parent!.OnClick(() => heard.Add("row"));

        stage.Click(portrait);
        portrait.OnClick(() => heard.Add("portrait"));
        stage.Click(portrait);

        Assert.Equal(["row", "portrait"], heard);
    });

    [Fact]
    public void The_second_of_two_clicks_in_one_frame_is_ignored_by_a_closing_window() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var (listener, _) = Button(stage);
        var window = listener.SceneObject.Parent!.GetOrAdd<CanvasGroup>();
        listener.SceneObject.OnClick(() =>
        {
            clicks++;
            window.Touchable = false;
        });
        var click = new PointerData();

        listener.OnPointerClick(click);
        listener.OnPointerClick(click);
        stage.Frames(2);

        Assert.Equal(1, clicks);
    });

    [Theory]
    [InlineData("tabs/2", true)]
    [InlineData("Check", true)]
    [InlineData("Button", false)]
    public void Tabs_and_toggles_react_at_once_even_if_their_window_closes(string control, bool acts) => WindowStage.Run(stage =>
    {
        bool acted = false;
        var root = WidgetSheet.Open(stage);
        root.Get<Toggle>("tabs/2").Changed += _ => acted = true;
        root.Get<Toggle>("Controls/Check").Changed += _ => acted = true;
        root.Child("Controls/Button").OnClick(() => acted = true);
        root.Add<Closer>();

        stage.Click(control);

        Assert.Equal(acts, acted);
    });

    [Fact]
    public void A_paused_game_still_responds_to_input() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var root = WidgetSheet.Open(stage);
        root.Child("Controls/Button").OnClick(() => clicks++);
        Clock.Scale = 0;

        stage.Click("Button");
        stage.Click("Button");
        stage.Click("Check");
        stage.Type("Input", "Marigold");
        stage.Drag("Slider", new Vector2(300, 0));
        Assert.Equal(2, clicks);
        Assert.False(root.Get<Toggle>("Controls/Check").On);
        Assert.Equal("Marigold", stage.Text("Input"));
        Assert.True(root.Get<Slider>("Controls/Slider").Value > .7f);

        stage.Click("tabs/3");
        Assert.True(stage.IsShown("Folding"));
    });

    [Theory]
    [InlineData(.1f, true, 1, "Click")]
    [InlineData(.6f, true, 1, "LongPressBegin LongPressInterupt")]
    [InlineData(1.3f, true, 1, "LongPressBegin LongPressEnd")]
    [InlineData(.6f, false, 1, "LongPressBegin LongPressEnd")]
    [InlineData(1.3f, true, 0, "Click")] // a long press is measured in game time
    public void Holding_is_a_long_press_and_not_a_click(float seconds, bool endsItself, float timeScale, string expected) =>
        WindowStage.Run(stage =>
    {
        var (listener, heard) = Button(
            stage, EventTriggerType.Click, EventTriggerType.LongPressBegin, EventTriggerType.LongPressInterupt,
            EventTriggerType.LongPressEnd);
        listener.IsAutoEndLongPress = endsItself;
        Clock.Scale = timeScale;

        stage.Hold("OKBtn", seconds);

        Assert.Equal(expected, string.Join(' ', heard));
    });

    [Fact]
    public void A_dropped_click_does_not_extend_the_cool_down() => WindowStage.Run(stage =>
    {
        var (listener, heard) = Button(stage, EventTriggerType.Click);
        listener.clickCD = true;
        var place = stage.PositionOf("OKBtn");

        for (int i = 0; i < 3; i++)
        {
            stage.Tap(place);
            stage.Seconds(.6f);
        }

        Assert.Equal(2, heard.Count);
    });

    [Fact]
    public void A_disabled_button_receives_nothing() => WindowStage.Run(stage =>
    {
        var (listener, heard) = Button(stage, EventTriggerType.Down, EventTriggerType.Click);
        listener.SceneObject.Get<ButtonScale>().interactable = false;

        stage.Tap(stage.PositionOf("OKBtn"));

        Assert.Empty(heard);
    });

    [Fact]
    public void A_drag_is_not_a_click() => WindowStage.Run(stage =>
    {
        var (_, heard) = Button(stage, EventTriggerType.Click, EventTriggerType.BeginDrag, EventTriggerType.EndDrag);

        stage.Drag("OKBtn", new Vector2(60, 0));

        Assert.Equal([EventTriggerType.BeginDrag, EventTriggerType.EndDrag], heard);
    });

    [Fact]
    public void A_pressed_button_shrinks_and_returns_to_its_own_scale() => WindowStage.Run(stage =>
    {
        var button = Button(stage).Listener.Transform;
        button.LocalScale = new(.8f);
        Clock.Scale = 0;

        stage.Press("OKBtn");
        stage.Seconds(.2f);
        Assert.Equal(.76f, button.LocalScale.X, tolerance: .001);
        stage.Release();
        stage.Tap(stage.PositionOf("OKBtn"));
        stage.Settle();

        Assert.Equal(.8f, button.LocalScale.X, tolerance: .001);
    });
}
