namespace Client.Tests;

public sealed class StageMachineTests
{
    readonly List<string> steps = [];

    [Fact]
    public void A_stage_holds_the_queue_until_it_is_prepared_or_aborted() => Stage.Run(() =>
    {
        var first = new Probe("a", steps);
        GSSwitchMgr.AddStage(first, new Probe("b", steps), new Probe("c", steps));
        Stage.Step(10);
        Assert.Equal(["a prepares"], steps);

        first.Prepared = true;
        Stage.Step(10);
        GSSwitchMgr.AbortCurrentStage();
        Stage.Step(10);

        Assert.Equal(["a prepares", "a enters", "a exits", "b prepares", "b enters", "b exits", "c prepares"], steps);
    });

    [Fact]
    public void A_stage_listens_from_its_creation_to_its_exit_and_again_when_reentered() => Stage.Run(() =>
    {
        var stage = new Probe("a", steps) { Prepared = true };
        Assert.Equal(1, CountingHandler.Count());

        GSSwitchMgr.AddStage(stage);
        Stage.Step(5);
        GSSwitchMgr.ReenterCurrentStage();
        Stage.Step(5);
        Assert.Equal(["a prepares", "a enters", "a exits", "a prepares"], steps);
        Assert.Equal(1, CountingHandler.Count());

        GSSwitchMgr.AddStage(new Probe("dropped", steps));
        GSSwitchMgr.DropQueuedStages();
        Assert.Equal(1, CountingHandler.Count());
    });

    [Fact]
    public void A_loading_stage_holds_its_bar_back_and_fills_it_in_three_frames() => Stage.Run(() =>
    {
        var stage = new Probe("a", steps, needloading: true);
        for (int frame = 0; frame < 300; frame++) stage.LateUpdate();

        stage.Prepared = true;
        stage.LateUpdate();
        stage.LateUpdate();
        Assert.False(stage.IsDone());

        stage.LateUpdate();
        Assert.True(stage.IsDone());
    });

    [Fact]
    public void No_stage_runs_after_a_resource_failure() => Stage.Run(() =>
    {
        Logo.IsShowLoadResFail = true;

        GSSwitchMgr.AddStage(new Probe("a", steps));
        Stage.Step(5);

        Assert.Empty(steps);
    });

    [Fact]
    public void A_time_limit_pauses_while_the_app_is_in_the_background() => Stage.Run(() =>
    {
        var limit = new TimeLimit(5);
        limit.Start();
        Game.Config.GameConfig.IsAppRunBackground = true;
        bool inBackground = RunsOut(limit, checks: 100);
        Game.Config.GameConfig.IsAppRunBackground = false;

        bool early = RunsOut(limit, checks: 40);

        Assert.Equal([false, false, true, false], [inBackground, early, RunsOut(limit, checks: 20), limit.CheckExpired()]);
    });

    [Fact]
    public void A_frame_that_was_held_up_does_not_use_up_a_time_limit() => Stage.Run(() =>
    {
        var limit = new TimeLimit(5);
        limit.Start();
        Stage.Pass(30);

        Assert.Equal([false, true], [limit.CheckExpired(), RunsOut(limit, checks: 60)]);
    });

    /// <summary>Checks the limit every tenth of a second, and returns whether it runs out.</summary>
    static bool RunsOut(TimeLimit limit, int checks)
    {
        for (int check = 0; check < checks; check++)
        {
            Stage.Pass(.1f);
            if (limit.CheckExpired()) return true;
        }

        return false;
    }

    [Fact]
    public void Modules_start_one_per_frame_until_all_are_needed() => Stage.Run(() =>
    {
        FrameUpdateMgr.Init();
        var runner = new Runner { Steps = steps };
        runner.Init();
        FrameUpdateMgr.CompletePendingCommands();
        FrameUpdateMgr.LateUpdate(0);
        FrameUpdateMgr.LateUpdate(0);
        Assert.Equal(["0", "1"], steps);

        runner.UpdateMapModule(() => steps.Add("done"));
        FrameUpdateMgr.LateUpdate(0);
        runner.Init();
        FrameUpdateMgr.LateUpdate(0);

        Assert.Equal(["0", "1", "2", "3", "4", "done"], steps);
    });

    [Fact]
    public void A_manager_that_throws_does_not_stop_the_logout() => Stage.Run(() =>
    {
        Sessions.TearDown(() => throw new InvalidOperationException("Broken."), () => steps.Add("next"));

        Assert.Equal(["next"], steps);
        Assert.Contains("Broken.", Assert.Single(Stage.TakeErrors()));
    });

    sealed class Probe(string name, List<string> steps, bool needloading = false) : GSBase<CountingHandler>(needloading)
    {
        public override IYieldObject Prepare() => LogStep("prepares", base.Prepare());
        public override IYieldObject Enter() => LogStep("enters", base.Enter());
        public override IYieldObject Exit() => LogStep("exits", base.Exit());

        IYieldObject LogStep(string step, IYieldObject wait)
        {
            steps.Add($"{name} {step}");
            return wait;
        }
    }

    sealed class CountingHandler() : GSHandler(TEventType.LoginSucceed)
    {
        static int heard;

        /// <summary>Returns the number of instances that are listening.</summary>
        public static int Count()
        {
            heard = 0;
            EventMgr.FireEvent(TEventType.LoginSucceed);
            return heard;
        }

        public override void Handler(TEventType type) => heard++;
    }

    sealed class Runner : ModuleRunner<Runner>
    {
        public List<string> Steps { get; init; } = [];

        protected override IReadOnlyList<Action> Modules =>
            field ??= [.. Enumerable.Range(0, 5).Select(i => (Action)(() => Steps.Add($"{i}")))];

        public void Init() => Start();
    }
}
