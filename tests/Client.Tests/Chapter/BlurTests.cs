namespace Client.Tests;

public sealed class BlurTests
{
    const string Red = "FF0000", Green = "00FF00";

    [Theory]
    [InlineData(BlurType.ScreenShotOriginal, 1)]
    [InlineData(BlurType.ScreenShot, 4)]
    public void Only_the_latest_blur_request_gets_a_picture_and_the_camera_stays_untouched(
        BlurType type, int shrink) => WindowStage.Run(stage =>
    {
        var camera = GameInstance.UICamera!;
        var effect = camera.SceneObject.Get<ScreenBlurEffect>();
        List<int> widths = [];

        effect.EnableBlurRender(type, null, _ => widths.Add(-1));
        effect.EnableBlurRender(type, null, picture => widths.Add(picture.Width));
        stage.Frames(5);

        Assert.Equal([Screen.Width / shrink], widths);
        Assert.Null(camera.Rendered);
    });

    [Fact]
    public void The_screen_stays_blurred_until_the_effect_is_disabled() => OnRedAndBlue((stage, edge) =>
    {
        var effect = GameInstance.UICamera!.SceneObject.Get<ScreenBlurEffect>();
        Assert.Equal(Red, Snapshot.OfScreen()[edge]);

        effect.EnableBlurRender(BlurType.Normal, null, null);
        stage.Frames(2);
        AssertMixed(Snapshot.OfScreen()[edge]);

        effect.DisabledBlurRender();
        Assert.Equal(Red, Snapshot.OfScreen()[edge]);
    });

    [Fact]
    public void A_backdrop_shows_the_blurred_screen_without_the_parts_in_front_of_it() => OnRedAndBlue((stage, edge) =>
    {
        stage.Node("Root").Child("Blurred").Active = true;
        stage.Frames(4);

        var front = stage.PositionOf("Blurred/Front");
        Assert.Equal(Green, Snapshot.OfScreen()[front]);
        AssertMixed(Snapshot.OfScreen()[edge]);
        stage.Node("Blurred/Front").Active = false;
        Assert.EndsWith("0000", Snapshot.OfScreen()[front]);
    });

    [Fact]
    public void Particles_are_clipped_by_the_mask_of_their_list_even_when_it_moves() => OnRedAndBlue((stage, _) =>
    {
        var list = stage.Node("Root").Child("List");
        list.Active = true;
        stage.Seconds(.3f);
        var middle = stage.PositionOf("Root/List");
        var above = middle + new Vector2(0, .07f * Screen.Height);
        Assert.False(IsBackground(middle));
        Assert.True(IsBackground(above));

        list.Transform.LocalPosition += new Vector3(0, 134, 0);
        stage.Frames(2);
        Assert.True(IsBackground(middle));
        Assert.False(IsBackground(above));

        static bool IsBackground(Vector2 point) => Snapshot.OfScreen()[point] == Red;
    });

    [Fact]
    public void The_switch_effect_disables_itself_when_it_is_over() => WindowStage.Run(stage =>
    {
        var camera = GameInstance.UICamera!;
        var effect = camera.SceneObject.Add<SwitchEffect>();

        effect.BlitTwoScreenshot();
        stage.Seconds(.2f);
        Assert.True(effect.Enabled);
        stage.Seconds(.2f);

        Assert.False(effect.Enabled);
        Assert.Null(camera.Rendered);
    });

    /// <summary>Passes the test a point just left of the border between the two colours.</summary>
    static void OnRedAndBlue(Action<WindowStage, Vector2> test) => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        stage.OpenTemplate("Samples/Effects");
        test(stage, new(Screen.Width / 2f - 4, Screen.Height * .9f));
    }, window: true);

    static void AssertMixed(string color) => Assert.True(Convert.FromHexString(color) is [> 40 and < 220, < 10, > 40 and < 220], color);
}
