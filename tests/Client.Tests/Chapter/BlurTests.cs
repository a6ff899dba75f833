using DeepUI;
using Game.Config;
using Skeln;

namespace Testing.Chapter;

public sealed class BlurTests
{
    [Theory]
    [InlineData(BlurType.ScreenShotOriginal, 1)]
    [InlineData(BlurType.ScreenShot, 4)]
    public void The_last_asker_gets_one_picture_and_the_camera_is_left_alone(BlurType type, int shrink) => WindowStage.Run(stage =>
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
    public void A_switch_ends_by_itself() => WindowStage.Run(stage =>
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
}
