namespace Client.Tests;

public class HelperTests
{
    [Fact]
    public void A_state_machine_exits_before_it_enters_and_can_revert()
    {
        var machine = new StateMachine<List<string>>([]) { GlobalState = new Named("global") };
        Named near = new("near"), far = new("far");

        foreach (var state in new[] { near, far, far }) machine.ChangeState(state);
        machine.RevertToPreviousState();
        machine.Update();

        Assert.Equal(["+near", "-near", "+far", "-far", "+near", "global", "near"], machine.Owner);
    }

    [Fact]
    public void A_fuzzy_path_may_skip_levels_and_a_direct_child_wins() => Stage.Run(() =>
    {
        var root = new SceneObject("root");
        var deep = new SceneObject("icon", new SceneObject("row", new SceneObject("list", root) { Active = false }));
        var direct = new SceneObject("icon", root);

        Assert.Same(direct, Skeln.Common.FindObjInChild(root, "icon"));
        Assert.Same(deep, Skeln.Common.FindChildByPath(root, "list/icon", fuzzy: true));
        Assert.Null(Skeln.Common.FindChildByPath(root, "list/icon"));
        Assert.Equal("list/row/icon", Skeln.Common.GetHierarchyPath(deep, root));
    });

    [Fact]
    public void Methods_are_called_by_their_name_without_the_prefix()
    {
        var door = new Door();
        var calls = new InvokeHelper<Door>("On");

        Assert.True(calls.Invoke(door, "Open", 3));
        Assert.False(calls.Invoke(door, "Save"));
        Assert.Equal(3, door.Width);
    }

    [Fact]
    public void A_cubic_curve_bends_towards_its_middle_points() =>
        Assert.Equal(new(.5f, .75f, 0), Bezier.BezierCurve(Vector3.Zero, Vector3.UnitY, new(1, 1, 0), Vector3.UnitX, .5f));

    [Fact]
    public void The_cache_of_shared_waits_evicts_the_least_recently_used() => Stage.Run(() =>
    {
        var used = WaitForSecondsCache.Wait(1000.123f);
        var unused = WaitForSecondsCache.Wait(1001);

        for (int i = 0; i < 63; i++)
        {
            Assert.Same(used, WaitForSecondsCache.Wait(1000.128f));
            WaitForSecondsCache.Wait(2000 + i);
        }

        Assert.NotSame(unused, WaitForSecondsCache.Wait(1001));
    });

    sealed class Door
    {
        public int Width { get; private set; }

        internal void OnOpen(int width) => Width = width;
    }

    sealed class Named(string name) : IState<List<string>>
    {
        public void Enter(List<string> owner) => owner.Add($"+{name}");
        public void Execute(List<string> owner) => owner.Add(name);
        public void Exit(List<string> owner) => owner.Add($"-{name}");
        public void Init() { }
        public void DeInit() { }
    }
}
