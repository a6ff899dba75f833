/*
 * Checks the order in which components get their lifecycle callbacks as objects are shown, hidden
 * and destroyed. Probe components record the callbacks, Stage.Step runs frames, and each Take
 * returns only what came since the previous one.
 */
namespace Platform.Tests;

public sealed class LifeTests
{
    [Fact]
    public void A_component_below_a_hidden_object_is_created_at_its_first_activation() => Stage.Run(() =>
    {
        var root = new SceneObject("root") { Active = false };
        var probe = new SceneObject("child", root).Add<Probe>();
        Stage.Step();
        Assert.Equal("", probe.Take());

        root.Active = true;
        // Setting the same value again must not enable the probe twice.
        root.Active = true;
        Assert.Equal("create enable", probe.Take());

        Stage.Step(2);
        Assert.Equal("start update late update late", probe.Take());

        root.Active = false;
        root.Active = true;
        Stage.Step();
        // Hiding and showing again repeats enable, but neither create nor start.
        Assert.Equal("disable enable update late", probe.Take());
    });

    [Fact]
    public void A_destroyed_object_lasts_to_the_end_of_the_frame_and_then_equals_null() => Stage.Run(() =>
    {
        var root = new SceneObject("root");
        var child = new SceneObject("child", root);
        var probe = new SceneObject("leaf", child).Add<Probe>();
        bool parentWasAlive = false;
        // Runs inside the leaf's destroy callback, when its parent must not yet equal null.
        probe.Destroyed = () => parentWasAlive = child != null;

        child.Destroy();
        Assert.True(root.FindChild("child") != null);
        Stage.Step();

        // Destroyed before its first frame, the probe still gets that whole frame.
        Assert.Equal("create enable start update late disable destroy", probe.Take());
        Assert.True(parentWasAlive && child == null && probe == null);
        Assert.Null(probe.Alive);
        Assert.Empty(root.Children);
    });

    [Fact]
    public void A_callback_that_throws_doesnt_affect_the_others() => Stage.Run(() =>
    {
        new SceneObject("first").Add<Probe>().Updated = () => throw new InvalidOperationException("boom");
        var second = new SceneObject("second").Add<Probe>();

        Stage.Step();

        Assert.Equal("create enable start update late", second.Take());
        // The exception must be logged exactly once.
        Assert.Contains("boom", Assert.Single(Stage.TakeErrors()));
    });
}
