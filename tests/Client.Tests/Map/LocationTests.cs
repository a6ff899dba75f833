namespace Client.Tests;

public sealed class LocationTests
{
    [Fact]
    public void A_move_arrives_exactly_and_then_calls_back() => WindowStage.Run(_ =>
    {
        var moved = new SceneObject("Moved").Transform;
        int ends = 0;
        LocationMgr.Move(moved, new(10, 0, 0), 1, () => ends++);

        foreach (float expected in new[] { 4f, 8, 10 })
        {
            LocationMgr.Update(.4f);
            Assert.Equal(expected, moved.Position.X, .001f);
        }

        LocationMgr.Update(.4f);
        LocationMgr.Update(.4f);
        Assert.Equal((new Vector3(10, 0, 0), 1), (moved.Position, ends));
    });

    [Fact]
    public void A_second_move_replaces_the_first_and_a_callback_can_start_the_next() => WindowStage.Run(_ =>
    {
        var moved = new SceneObject("Moved").Transform;
        LocationMgr.Move(moved, new(-10, 0, 0), 0, () => Assert.Fail("It was replaced."));
        LocationMgr.Move(moved, default, 1, () => LocationMgr.Move(moved, new(6, 0, 0), 1));

        LocationMgr.Update(.5f);
        Assert.Equal(0, moved.Position.X);

        LocationMgr.Update(.5f);
        Assert.Equal(3, moved.Position.X, .001f);

        moved.SceneObject.DestroyNow();
        LocationMgr.Update(.5f);
    });

    [Fact]
    public void A_target_position_within_the_parent_moves_with_it() => WindowStage.Run(_ =>
    {
        var parent = new SceneObject("Parent");
        var moved = new SceneObject("Moved");
        moved.SetParent(parent);
        LocationMgr.MoveTargetPosition(moved.Transform, new(2, 0, 0), 1);

        LocationMgr.Update(.5f);
        parent.Transform.Position = new(100, 0, 0);
        for (int i = 0; i < 4; i++) LocationMgr.Update(.5f);
        Assert.Equal(102, moved.Transform.Position.X, .001f);
    });

    [Fact]
    public void Objects_can_be_turned_and_scaled_over_time() => WindowStage.Run(_ =>
    {
        var turned = new SceneObject("Turned").Transform;
        Assert.Null(LocationMgr.LookRotation(turned, default, 1));

        LocationMgr.LookAt(turned, new(5, 0, 0), 0);
        LocationMgr.ScaleTo(turned, new(3), 1);
        LocationMgr.Update(.5f);
        Assert.Equal(1, turned.Forward.X, .001f);
        Assert.Equal(2, turned.LocalScale.X, .001f);
    });
}
