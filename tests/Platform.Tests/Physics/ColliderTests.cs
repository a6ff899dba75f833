/*
 * Checks ray casts, trigger events and overlap queries against small scenes of simple colliders.
 * Each test runs inside Stage.Run, builds its shapes with NewCollider and compares the reports of
 * Physics with distances that follow from the geometry. For trigger events, NewRange puts a Range
 * listener on a trigger collider, and Stage.Pass must let time go by before the listener's Heard
 * list is read.
 */
namespace Platform.Tests;

public sealed class ColliderTests
{
    [Theory]
    [InlineData("box", 0, 0, 9)]
    [InlineData("box", .9f, .9f, 9)]
    [InlineData("box", 1.1f, 0, -1)]
    [InlineData("sphere", .6f, 0, 9.2f)]
    [InlineData("sphere", .9f, .9f, -1)]
    [InlineData("capsule", .6f, .5f, 9.2f)]
    [InlineData("capsule", 0, 1.6f, 9.2f)]
    [InlineData("capsule", .9f, 1.9f, -1)]
    [InlineData("mesh", 0, 0, 10)]
    [InlineData("mesh", .9f, .9f, -1)]
    public void A_ray_hits_the_scaled_shape(string kind, float x, float y, float distance) => Stage.Run(() =>
    {
        // Scale 2 turns the box's half size of .5 into 1, so its front face is at z 9. At x .6 the
        // sphere's surface lies .8 before its centre, which gives 9.2. The ray's direction has
        // length 5, yet distances are in world units.
        NewCollider(kind, new(0, 0, 10)).Transform.LocalScale = new(2);

        Assert.Equal(distance, Physics.Cast(new(new(x, y, 0), new(0, 0, 5)), out var hit) ? hit.Distance : -1, .001f);
    });

    [Fact]
    public void Raycasts_use_the_current_positions_layers_and_flags() => Stage.Run(() =>
    {
        var far = NewCollider("box", new(0, 0, 9));
        var near = NewCollider("sphere", new(0, 0, 3));
        far.SceneObject.Layer = 19;
        near.SceneObject.Layer = 19;
        // Being a trigger must not hide a collider from rays, so the sphere stays the first hit.
        near.Trigger = true;
        Collider? First(float reach = 100) => Physics.Cast(new(default, Vector3.UnitZ), out var hit, reach, 1 << 19) ? hit.Collider : null;

        List<Hit> all = [];
        Physics.CastAll(new(default, Vector3.UnitZ), all);
        // The nearer hit is expected first although far was created first.
        Assert.Equal([near, far], all.Select(hit => hit.Collider));
        Assert.Same(near, First());

        near.SceneObject.Layer = 0;
        Assert.Same(far, First());
        Assert.Null(First(reach: 8));

        // No frame passes between the move and the next cast, so the cast has to see the new place
        // at once. The box's front goes from 8.5, beyond the reach of 8, to 6.5.
        far.Transform.Position = new(0, 0, 7);
        Assert.Same(far, First(reach: 8));

        far.SceneObject.Active = false;
        Assert.Null(First());
    });

    [Theory]
    [InlineData("sphere", "sphere", .7f, .7f, 0, true)]
    [InlineData("sphere", "sphere", .8f, .8f, 0, false)]
    [InlineData("box", "sphere", .8f, .8f, 0, true)]
    [InlineData("box", "sphere", .9f, .9f, 0, false)]
    [InlineData("capsule", "box", .9f, 1.1f, 0, true)]
    [InlineData("capsule", "box", .9f, 1.4f, 0, false)]
    [InlineData("capsule", "capsule", 1.4f, .4f, 90, true)]
    [InlineData("box", "box", 1.15f, 0, 45, true)]
    [InlineData("box", "box", 1, 1, 45, false)]
    public void Contacts_follow_the_exact_shapes(string own, string other, float x, float y, float turn, bool touches) => Stage.Run(() =>
    {
        // The cases lie just inside or outside contact. Spheres offset by .7 and .7 are .99 apart,
        // less than their radii's sum of 1; at .8 and .8 it is 1.13. The last box would overlap if
        // its turn were ignored.
        var range = NewRange(own);
        NewCollider(other, new(x, y, 0)).Transform.Euler = new(0, 0, turn);

        Stage.Pass(.3f);

        Assert.Equal(touches ? ["enter"] : [], range.Heard);
    });

    [Fact]
    public void Moving_away_fires_an_exit_event_but_disappearing_doesnt() => Stage.Run(() =>
    {
        var range = NewRange("sphere");
        var enemy = NewCollider("box", default).SceneObject;
        Action[] moves =
        [
            () => Clock.Scale = 0,
            () => Clock.Scale = 1,
            () => enemy.Active = false,
            () => enemy.Active = true,
            () => enemy.Transform.Position = new(5, 0, 0),
        ];

        // The query is lazy: the moves run, in order, only when ToArray enumerates it. Enumerating
        // it a second time would repeat them.
        var heard = moves.Select(move =>
        {
            range.Heard.Clear();
            move();
            Stage.Pass(.1f);
            return string.Concat(range.Heard);
        });

        // The overlap goes unreported while the clock is stopped. Deactivating the enemy gives no
        // exit, yet its return counts as a new enter.
        Assert.Equal(["", "enter", "", "enter", "exit"], heard.ToArray());
    });

    static Range NewRange(string kind)
    {
        var collider = NewCollider(kind, default);
        collider.Trigger = true;
        return collider.SceneObject.Add<Range>();
    }

    static Collider NewCollider(string kind, Vector3 place)
    {
        var node = new SceneObject(kind);
        node.Transform.Position = place;
        if (kind == "box") return node.Add<BoxCollider>();
        if (kind == "sphere") return node.Add<SphereCollider>();
        if (kind == "capsule") return node.Add<CapsuleCollider>();

        var collider = node.Add<MeshCollider>();
        // The triangle is flat in the node's own plane, so a ray along z hits it exactly at the
        // node's z.
        collider.Mesh = new() { Vertices = [new(-.5f, -.5f, 0), new(0, .5f, 0), new(.5f, -.5f, 0)], Triangles = [0, 1, 2] };
        return collider;
    }

    sealed class Range : Component
    {
        public List<string> Heard { get; } = [];

        protected override void OnTriggerEnter(Collider other) => Heard.Add("enter");
        protected override void OnTriggerExit(Collider other) => Heard.Add("exit");
    }

    [Theory]
    [InlineData(0, 3, .9f, false)]
    [InlineData(0, 3, 1.1f, true)]
    [InlineData(3, 3, 1.1f, false)] // beside the corner
    public void A_sphere_check_finds_everything_within_its_radius(float x, float y, float radius, bool touches) => Stage.Run(() =>
    {
        // The box reaches 2 from its centre, so the point (0, 3) is 1 away. The corner is 1.41
        // from (3, 3), which a radius of 1.1 doesn't cover.
        new SceneObject("Box").Add<BoxCollider>().Size = new(4);
        Assert.Equal(touches, Physics.Touches(new(x, y, 0), radius));
    });

    [Fact]
    public void A_hit_reports_the_normal_of_the_surface() => Stage.Run(() =>
    {
        var box = new SceneObject("Box").Add<BoxCollider>();
        // Turned by 45 degrees, the box stands on an edge, and x .2 puts the ray on its upper
        // right face.
        box.Transform.Euler = new(0, 0, 45);

        Assert.True(Physics.Cast(new(new(.2f, 5, 0), -Vector3.UnitY), out var hit));
        Assert.InRange(Vector3.Distance(hit.Normal, new Vector3(1, 1, 0).Unit), 0, .001f);
    });
}
