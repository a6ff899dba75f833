/*
 * Moves navigation agents over a flat field and checks their paths, their stopping places and how
 * they avoid each other. NewField lays a 60 by 40 area around Middle and NewAgent places agents of
 * radius .35 and speed 3 on it. Tests give coordinates relative to Middle: At turns them into
 * world positions and Place turns an agent's position back, with the world's z as Y. The field
 * must exist before Stage advances the agents.
 */
namespace Platform.Tests;

public sealed class NavigationTests
{
    /// <summary>As far from the origin as the real battlefield, where floats are less precise.</summary>
    static readonly Vector3 Middle = new(-4992, 0, -1398);

    [Fact]
    public void An_agent_takes_the_shorter_way_around_a_hole() => Stage.Run(() =>
    {
        var surface = NewField();
        // The hole spans z from -2 to 8, so from z 0 the way past -2 is the shorter one.
        surface.Holes.Add(Box(-1, -2, 1, 8));
        var agent = NewAgent(-5, 0);
        agent.GoTo(At(5, 0));

        for (int frame = 0; frame < 125; frame++)
        {
            Stage.Step();
            // Y has no upper bound here, so taking the long way past z 8 fails as well.
            Assert.False(Place(agent) is { X: > -1 and < 1, Y: > -2 });
        }

        Assert.Equal(0, Vector2.Distance(Place(agent), new(5, 0)), .02f);
        Assert.True(agent.Transform.Rotation.IsIdentity && agent.Velocity == default);
    });

    [Fact]
    public void An_agent_crosses_from_area_to_area_and_stops_at_the_edge() => Stage.Run(() =>
    {
        // The second area touches the field only along x 30, and its far edge is x 40. The goal at
        // x 45 lies outside, so the agent has to end at (40, 12).
        NewField().Areas.Add(Box(30, 10, 40, 14));
        var agent = NewAgent(25, 0);

        agent.GoTo(At(45, 12));
        Stage.Pass(9);

        Assert.Equal(0, Vector2.Distance(Place(agent), new(40, 12)), .05f);
        // The point is 1 beyond the edge, within the search distance of 2; the next one is 3
        // beyond.
        Assert.NotNull(NavSurface.Nearest(At(41, 12), 2, out _));
        Assert.Null(NavSurface.Nearest(At(43, 12), 2, out _));
    });

    [Fact]
    public void Stopped_paused_and_disabled_agents_dont_move_and_a_warp_is_immediate() => Stage.Run(() =>
    {
        NewField();
        var agent = NewAgent(0, 0);
        agent.StoppingDistance = 1;
        agent.GoTo(At(3, 0));

        agent.Stopped = true;
        Stage.Step(5);
        agent.Stopped = false;
        Clock.Scale = 0;
        Stage.Step(5);
        // Exact equality: neither the stopped nor the paused frames may shift the agent at all.
        Assert.Equal(default, Place(agent));

        Clock.Scale = 1;
        Stage.Pass(2);
        // The goal is 3 away and the stopping distance 1, which leaves the agent at 2.
        Assert.Equal(2, Place(agent).X, .02f);

        agent.Warp(At(7, 7));
        Assert.Equal(new(7, 7), Place(agent));

        agent.GoTo(At(0, 0));
        agent.Enabled = false;
        Stage.Step(5);
        Assert.Equal(new(7, 7), Place(agent));
        Assert.False(agent.IsOnSurface);
    });

    [Fact]
    public void Two_agents_that_meet_head_on_pass_each_other() => Stage.Run(() =>
    {
        NewField();
        NavAgent a = NewAgent(-3, 0), b = NewAgent(3, 0);
        a.GoTo(At(3, 0));
        b.GoTo(At(-3, 0));

        for (int frame = 0; frame < 90; frame++)
        {
            Stage.Step();
            // Two radii add up to .7, so a slight overlap in passing is tolerated.
            Assert.True(Vector2.Distance(Place(a), Place(b)) > .55f);
        }

        Assert.True(Place(a).X > 2.9f && Place(b).X < -2.9f);
    });

    [Fact]
    public void An_agent_gets_past_a_row_of_standing_ones() => Stage.Run(() =>
    {
        NewField();
        // The agents stand at z -1.05, -.35, .35 and 1.05, so neighbours just touch and leave no
        // gap on the direct way.
        for (int i = -1; i <= 2; i++) NewAgent(0, .7f * i - .35f).Priority = 10;
        var agent = NewAgent(-3, 0);

        agent.GoTo(At(3, 0));
        Stage.Pass(5);

        Assert.Equal(3, Place(agent).X, .05f);
    });

    [Fact]
    public void The_agent_with_the_larger_priority_value_gives_way() => Stage.Run(() =>
    {
        NewField();
        // They start .1 apart and need .7, so nearly all of the push must go to the one with
        // priority 30.
        NavAgent firm = NewAgent(0, 0), meek = NewAgent(.1f, 0);
        (firm.Priority, meek.Priority) = (10, 30);

        Stage.Pass(1);

        Assert.True(Place(firm).X > -.1f && Place(meek).X > .6f);
    });

    [Fact]
    public void Two_armies_clash_without_overlapping_and_with_the_same_result_each_time()
    {
        Vector2[] first = Battle(), second = Battle();

        // The floats are compared exactly, so any dependence on chance or on state left by the
        // first battle fails here.
        Assert.Equal(first, second);
        float[] gaps = [.. first.Select((place, i) => first.Where((_, j) => j != i).Min(other => Vector2.Distance(place, other)))];
        Assert.True(gaps.Min() > .3f && gaps.Average() > .65f, $"Least gap {gaps.Min()}, mean {gaps.Average()}");
        Assert.True(first.Average(place => place.Length()) < 11, "They must have closed in from 16.");

        static Vector2[] Battle()
        {
            Vector2[] places = [];
            Stage.Run(() =>
            {
                NewField().Holes.Add(Box(-3, 4, 1, 6));
                // Even indices go left and odd ones right. Each side is a block of 21 by 21 with x
                // from 5 to 25 and z from -10 to 10: i 0 gives (-5, -10) and i 881 gives (25, 10).
                var agents = Enumerable.Range(0, 2 * 441).Select(i => NewAgent((i % 2 * 2 - 1) * (5 + i / 2 % 21), i / 2 / 21 - 10))
                    .ToArray();
                foreach (var agent in agents) agent.GoTo(Middle);
                Stage.Pass(8);

                // Places are taken before the allocation check, because that check steps the scene
                // further.
                places = [.. agents.Select(Place)];
                Assert.Equal(0, Allocations.Least(() => Stage.Step(10)));
            });
            return places;
        }
    }

    static Vector3 At(float x, float z) => Middle + new Vector3(x, 0, z);
    static Vector2 Place(NavAgent agent) => (agent.Transform.Position - Middle).XZ;
    static Vector2[] Box(float left, float near, float right, float far) =>
        [new(left, near), new(right, near), new(right, far), new(left, far)];

    static NavSurface NewField()
    {
        var surface = new SceneObject("field").Add<NavSurface>();
        surface.Transform.Position = Middle;
        surface.Areas.Add(Box(-30, -20, 30, 20));
        return surface;
    }

    static NavAgent NewAgent(float x, float z)
    {
        var agent = new SceneObject("agent").Add<NavAgent>();
        agent.Transform.Position = At(x, z);
        agent.Radius = .35f;
        agent.Speed = 3;
        return agent;
    }
}
