using Skeln.Map;

namespace Client.Tests;

/// <summary>Queues of work that the map spreads over several frames.</summary>
public class FrameActionTests
{
    [Fact]
    public void Without_a_time_budget_one_step_runs_per_frame()
    {
        List<string> done = [];
        var queues = new FrameActionManager { maxExecuteTimePerFrame = 0 };
        int queue = queues.AddQueue("a");
        Assert.Equal(queue, queues.AddQueue("a"));
        queues.AddAction(queue, new Work("whole", done, new Work("part", done)), addFirst: false);
        queues.AddAction(queues.AddQueue("b"), new Work("later", done), addFirst: false);

        Assert.Equal(["whole", "part", "later"], Enumerable.Range(0, 3).Select(_ =>
        {
            queues.Update();
            return done[^1];
        }));
        Assert.Equal(3, done.Count);
    }

    [Fact]
    public void The_frame_action_debugger_lists_the_pending_steps() => WindowStage.Run(stage =>
    {
        var queues = new FrameActionManager { maxExecuteTimePerFrame = 0 };
        Work waiting = new("later", []);
        queues.AddActions(queues.AddQueue("trees"), [new Work("first", []), waiting], addFirst: false);
        new SceneObject("Queues").Add<FrameActionDebugger>().manager = queues;

        queues.Update();
        stage.Frames(2);
        Assert.Equal(["steps: 1", $"trees: 1\n   Work {waiting.key}"], Rows());
        stage.Click("Queues/Overlay/Row1");
        Assert.Equal("trees: 1", Rows()[1]);

        string[] Rows() => [stage.Text("Overlay/Row0"), stage.Text("Overlay/Row1")];
    });

    [Fact]
    public void A_part_returns_to_its_pool_as_soon_as_it_is_done()
    {
        Work first = new("first", []), second = new("second", []);
        var queues = new FrameActionManager { maxExecuteTimePerFrame = 0 };
        queues.AddAction(queues.AddQueue("a"), new Work("whole", [], first, second), addFirst: false);

        queues.Update();
        Assert.Equal((0, 0), (first.DestroyCount, second.DestroyCount));
        queues.Update();
        Assert.Equal((1, 0), (first.DestroyCount, second.DestroyCount));
        queues.Update();
        Assert.Equal((1, 1), (first.DestroyCount, second.DestroyCount));
    }

    [Fact]
    public void Work_that_throws_is_dropped_and_the_rest_of_its_queue_runs() => WindowStage.Run(_ =>
    {
        List<string> done = [];
        var queues = new FrameActionManager { maxExecuteTimePerFrame = 1000 };
        int queue = queues.AddQueue("a");
        queues.AddAction(queue, new Work("broken", null!), addFirst: false);
        queues.AddAction(queue, new Work("sound", done), addFirst: false);

        queues.Update();
        queues.Update();

        Assert.Single(Stage.TakeErrors());
        Assert.Equal(["sound"], done);
        Assert.False(queues.HasAction(queue, "broken".GetHashCode()));
    });

    sealed class Work : FrameAction
    {
        readonly string text;
        readonly List<string> done;

        public Work(string text, List<string> done, params Work[] parts)
        {
            this.text = text;
            this.done = done;
            foreach (var part in parts) AddChildAction(part);
        }

        public int DestroyCount { get; private set; }
        public override long key => text.GetHashCode();
        public override FrameActionType type => FrameActionType.SetObjectActive;
        protected override void DoImpl() => done.Add(text);
        protected override void OnDestroyImpl() => DestroyCount++;
    }
}
