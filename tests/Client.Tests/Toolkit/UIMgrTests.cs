namespace Client.Tests;

public class UIMgrTests
{
    [Fact]
    public void A_handler_can_only_be_added_to_a_listener_of_the_template() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var root = WidgetSheet.Open(stage);
        var button = UIMgr.GetChild(root, "Button", sourceName: "Controls");

        UIMgr.AddListener(button, "onClick", (_, _) => clicks++);
        stage.Click("Button");
        UIMgr.CloseListener(button, "onClick");
        stage.Click("Button");
        UIMgr.AddListener(root.Child("Controls/Radar"), "onClick", (_, _) => clicks++);

        Assert.Equal(1, clicks);
        Assert.Equal(
            ["Failed to add listener, 'Widgets(Clone)/Root/Controls/Radar' has not component 'EventTriggerListener'"], Stage.TakeErrors());
        Assert.Equal("Widgets(Clone)/Root/Controls/Radar", UIMgr.GetHierarchyPath(root.Child("Controls/Radar")));
    });

    [Fact]
    public void The_rectangle_of_an_element_is_known_in_an_overlay_canvas() => WindowStage.Run(stage =>
    {
        var window = new SceneObject("Window").Add<Canvas>().SceneObject;
        window.Get<Canvas>().Mode = CanvasMode.Overlay;
        stage.Frames();
        var element = new SceneObject("Element", window).Add<Image>().RectTransform;
        (element.AnchoredPosition, element.SizeDelta) = (new(100, -50), new(40, 20));
        stage.Frames();

        Assert.Equal(new Rect(80, -60, 40, 20), UIMgr.GetUIRectInCanvas(window, element));
    });

    [Theory]
    [InlineData(2340, 1080, 2340, 1080)]
    [InlineData(1920, 1080, 1920, 1080)]
    [InlineData(1440, 1080, 1920, 1440)]
    [InlineData(1080, 1920, 1920, 3413)]
    public void The_backdrop_of_a_window_covers_a_screen_of_any_shape(float width, float height, float sheetWidth, float sheetHeight) =>
        Assert.Equal(new Vector2(sheetWidth, sheetHeight), SkelnUIMaskLayer.CoverSize(width / height));
}
