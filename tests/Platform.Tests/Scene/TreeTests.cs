/*
 * Checks the tree of scene objects: lookup by path and type, cloning, reparenting, and the
 * rotation and colour values used with it. Tests build small trees by passing a parent to the
 * SceneObject constructor. The cloning test relies on Holder and Entry, which keep references in
 * fields, properties, lists, arrays and tuples to show that each kind is redirected. Rotations and
 * reparented transforms are compared through AssertNear, since they carry rounding errors.
 */
namespace Platform.Tests;

public sealed class TreeTests
{
    [Fact]
    public void Paths_skip_unnamed_nodes_find_hidden_ones_and_try_every_node_of_a_name() => Stage.Run(() =>
    {
        var window = new SceneObject("Window");
        // This first Root has no Close, so a search that stopped at the first match would fail.
        _ = new SceneObject("Root", window);
        // The nameless node between Root and Close must not count in the path.
        var button = new SceneObject("Close", new("", new("Root", window))) { Active = false };

        Assert.Same(button, window.Child("Root/Close"));
        Assert.Null(window.FindChild("root/Close"));
        Assert.Contains(
            "Window/Root/Close has no Probe", Assert.Throws<KeyNotFoundException>(() => window.Get<Probe>("Root/Close")).Message);
    });

    [Fact]
    public void Searching_descendants_skips_hidden_branches_unless_requested() => Stage.Run(() =>
    {
        var root = new SceneObject("root");
        // The leaf itself is active and only its parent is hidden, which is enough to skip it.
        var hidden = new SceneObject("leaf", new("branch", root) { Active = false }).Add<Probe>();
        var shown = new SceneObject("leaf", root).Add<Probe>();

        Assert.Equal([shown], root.AllBelow<Probe>());
        Assert.Equal([hidden, shown], root.AllBelow<Probe>(inactive: true));
        Assert.Same(shown, root.FindBelow<Probe>());
    });

    [Fact]
    public void A_clones_inner_references_point_to_the_clone_and_its_handlers_are_empty() => Stage.Run(() =>
    {
        var outside = new SceneObject("outside");
        var original = new SceneObject("row") { Layer = 5, Tag = "Hero" };
        var label = new SceneObject("label", original) { Active = false };
        label.Transform.LocalPosition = new(1, 2, 3);
        var holder = original.Add<Holder>();
        holder.Inner = label;
        holder.Outer = outside;
        holder.Clicked = () => { };
        holder.Records = [new() { Places = [label.Transform], Pair = (label, 7) }];

        // The copy goes below outside, an object that the original refers to but doesn't contain.
        var copy = original.Clone(outside);

        var twin = copy.Get<Holder>();
        var twinLabel = copy.Child("label");
        Assert.Equal(("row(Clone)", 5, "Hero"), (copy.Name, copy.Layer, copy.Tag));
        Assert.False(twinLabel.Active);
        Assert.Equal(new Vector3(1, 2, 3), twinLabel.Transform.Position);
        // Inner is redirected to the copied label while Outer, which lies beyond the cloned tree,
        // stays the same. InnerAtCreation shows that the redirection is done before OnCreate runs.
        Assert.Equal([twinLabel, twinLabel, outside], [twin.Inner, twin.InnerAtCreation, twin.Outer]);
        Assert.Equal((twinLabel.Transform, (twinLabel, 7)), (twin.Records[0].Places[0], twin.Records[0].Pair));
        // The original's records must be untouched, so the list and its entries have to be copied,
        // not shared.
        Assert.Equal((label.Transform, (label, 7)), (holder.Records[0].Places[0], holder.Records[0].Pair));
        Assert.Null(twin.Clicked);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Reparenting_keeps_either_the_world_position_or_the_local_values(bool keepPlace) => Stage.Run(() =>
    {
        SceneObject parent = new("parent"), child = new("child");
        (parent.Transform.Position, parent.Transform.Euler, parent.Transform.LocalScale) = (new(10, 0, 0), new(0, 90, 0), new(2));
        // With the local values kept, (0, 0, 1) is doubled to (0, 0, 2), turned by the yaw of 90
        // to (2, 0, 0) and moved by 10 to (12, 0, 0).
        child.Transform.Position = new(0, 0, 1);

        child.SetParent(parent, keepPlace);

        AssertNear(keepPlace ? new(0, 0, 1) : new(12, 0, 0), child.Transform.Position);
        AssertNear(keepPlace ? Vector3.UnitZ : Vector3.UnitX, child.Transform.Forward);
        AssertNear(new(keepPlace ? 1 : 2), child.Transform.WorldScale);
        // Placing a parent below its own child would close a loop, so it must throw.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
    });

    [Fact]
    public void A_parent_scaled_to_zero_leaves_its_children_finite() => Stage.Run(() =>
    {
        SceneObject parent = new("parent"), child = new("child");
        parent.Transform.LocalScale = new(1, 1, 0);
        child.Transform.Position = new(1, 2, 3);

        child.SetParent(parent);
        // Only with the scale back at 1 does the child's local position show. Its z has become 0,
        // because a division by the zero scale would have no finite result.
        parent.Transform.LocalScale = Vector3.One;

        Assert.Equal((new Vector3(1, 2, 0), Vector3.One), (child.Transform.Position, child.Transform.LocalScale));
    });

    [Theory]
    [InlineData(30, 0, 0, 0, -.5f, .866f)] // pitch looks down
    [InlineData(0, 90, 0, 1, 0, 0)] // yaw looks right
    [InlineData(30, 270, 45, -.866f, -.5f, 0)] // roll is applied first and doesn't change the direction
    [InlineData(90, 20, 0, 0, -1, 0)]
    public void Euler_angles_are_left_handed_and_convert_back(float pitch, float yaw, float roll, float x, float y, float z)
    {
        // A pitch of 30 turns forward to (0, -sin 30, cos 30), which is (0, -.5, .866).
        var turn = Quaternion.FromEuler(new(pitch, yaw, roll));

        AssertNear(new(x, y, z), Vector3.Transform(Vector3.UnitZ, turn));
        AssertNear(new(x, y, z), Vector3.Transform(Vector3.UnitZ, Quaternion.Facing(new(x, y, z))));
        // A yaw of 270 has to come back as 270, not -90. At a pitch of 90, where yaw and roll turn
        // about the same axis, the roll has to come back as 0.
        AssertNear(new(pitch, yaw, roll), turn.Euler);
    }

    /// <summary>
    /// An alpha of -1 marks text that must be refused, such as seven hex digits. Hex 33 is 51 of
    /// 255, or .2, and in the short form the single digit 3 stands for 33.
    /// </summary>
    [Theory]
    [InlineData("#FF000033", .2f)]
    [InlineData("ff0000", 1)]
    [InlineData("#F003", .2f)]
    [InlineData("Red", 1)]
    [InlineData("#FF00000", -1)]
    [InlineData("reddish", -1)]
    public void Colours_are_parsed_from_hex_and_names(string text, float alpha) =>
        Assert.Equal(alpha < 0 ? null : new(1, 0, 0, alpha), Color.TryParse(text, out var color) ? color : (Color?)null);

    /// <summary>
    /// The tolerance leaves room for expected values rounded to three digits, such as .866.
    /// </summary>
    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < .002f, $"{actual} is not {expected}");

    sealed class Holder : Component
    {
        public SceneObject? Inner;
        public List<Entry> Records = [];

        public SceneObject? Outer { get; set; }
        public Action? Clicked { get; set; }
        public SceneObject? InnerAtCreation { get; private set; }

        /// <summary>
        /// Keeps what Inner held when the callback ran, so that a later correction can't hide a
        /// wrong order.
        /// </summary>
        protected override void OnCreate() => InnerAtCreation = Inner;
    }

    sealed class Entry
    {
        public Transform[] Places = [];
        public (SceneObject?, int) Pair;
    }
}
