namespace Client.Tests;

public class FrameTests
{
    readonly List<string> calls = [];

    [Theory]
    [InlineData(0, "2")]
    [InlineData(.5f, "4")]
    public void A_countdown_counts_from_the_frame_after_its_start(float seconds, string frames) =>
        Assert.Equal(frames, Firings(fire => NTimer.CountDown(seconds, fire)));

    [Theory]
    [InlineData(NTimer.INF, 1, 0, "6 10")]
    [InlineData(NTimer.INF, 1, .25f, "3 7 11")]
    [InlineData(1, .5f, 0, "4 6")] // fires once more as it ends
    [InlineData(.75f, .5f, 0, "4")]
    public void A_tick_fires_by_delay_and_interval_until_its_end(float seconds, float interval, float delay, string frames) =>
        Assert.Equal(frames, Firings(fire => NTimer.New().StartTick(seconds, interval, delay, fire)));

    [Fact]
    public void A_countdown_that_throws_fires_once_and_doesnt_block_the_others() => Modules.Run(() =>
    {
        NTimer.CountDown(0, () => throw new InvalidOperationException());
        NTimer.CountDown(0, () => calls.Add("next"));

        Stage.Step(5);

        Assert.Single(Stage.TakeErrors());
        Assert.Equal(["next"], calls);
    });

    [Fact]
    public void A_paused_timer_keeps_its_remaining_time_and_an_expired_id_affects_no_other() => Modules.Run(() =>
    {
        int dead = NTimer.CountDown(0, null);
        Stage.Step(3);
        var timer = NTimer.CountDownNoPool(1, () => calls.Add("fired"));
        NTimer.Destroy(dead);
        Stage.Pass(.7f);
        timer.Pause();
        Stage.Pass(2);
        Assert.Equal((-1, 0), (timer.RemainingTime(), calls.Count));

        timer.Start();
        Stage.Pass(.5f);

        Assert.Single(calls);
    });

    [Fact]
    public void Timers_run_again_after_a_logout_and_login_in_one_frame() => Modules.Run(() =>
    {
        NTimer.CountDown(0, () => calls.Add("before"));
        Stage.Step();
        NTimer.DeInit();
        NTimer.Init();
        NTimer.CountDown(0, () => calls.Add("after"));

        Stage.Step(3);

        Assert.Equal(["after"], calls);
    });

    [Fact]
    public void Changes_to_frame_callbacks_apply_from_the_next_pass_even_if_one_throws() => Modules.Run(() =>
    {
        FrameUpdateMgr.RegisterRenderingUpdate("first", _ =>
        {
            FrameUpdateMgr.UnregisterRenderingUpdate("first");
            FrameUpdateMgr.UnregisterRenderingUpdate("second");
            FrameUpdateMgr.RegisterRenderingUpdate("third", _ => calls.Add("third"));
            FrameUpdateMgr.CompletePendingCommands();
            throw new InvalidOperationException();
        });
        FrameUpdateMgr.RegisterRenderingUpdate("second", _ => calls.Add("second"));
        FrameUpdateMgr.RegisterRenderingUpdate("second", _ => calls.Add("usurper"));

        Stage.Step(2);

        Assert.Equal(["second", "third"], calls);
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void A_countdown_that_is_hidden_and_shown_in_one_frame_still_ends() => Modules.Run(() =>
    {
        var slip = new SceneObject("Slip").Add<TimeUpdateObj>();
        slip.InitEndTime(GameTime.Time + 2000);
        Stage.Step(2);

        slip.SceneObject.Active = false;
        slip.SceneObject.Active = true;
        Stage.Pass(5);

        Assert.False(slip.SceneObject.Active);
    });

    [Fact]
    public void Seconds_missed_during_a_long_frame_are_made_up_one_per_frame() => Modules.Run(() =>
    {
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => calls.Add($"{FrameUpdateMgr.gGetFrameCount()}"));

        foreach (float seconds in new[] { 3.001f, 0, 0, 0, 0, 0 }) FrameUpdateMgr.RenderingUpdate(seconds);

        Assert.Equal(["2", "3", "4"], calls.Take(3));
        Assert.InRange(calls.Count, 3, 4); // depends on the time left over from earlier frames
    });

    [Fact]
    public void A_steady_frame_allocates_nothing() => Modules.Run(() =>
    {
        int fired = 0;
        for (int i = 0; i < 2000; i++) NTimer.Tick(NTimer.INF, i % 7 * .1f, () => fired++);
        for (int i = 0; i < 500; i++) FrameUpdateMgr.RegisterRenderingUpdate(new object(), _ => fired++);
        Frames(60, Stage.FrameTime);

        Assert.Equal(0, Allocations.Least(() => Frames(60, Stage.FrameTime)));
        Assert.True(fired > 60 * 500);
    });

    [Fact]
    public void A_loop_controller_reuses_removed_slots_and_closes_gaps() => Stage.Run(() =>
    {
        var loop = new DeltaTimeUpdateController();
        int Add(string listener, string call) => loop.AddAction(listener, _ => calls.Add(call));
        Assert.Equal([0, 1, 2, -1], [Add("a", "a"), Add("b", "b"), Add("c", "c"), Add("c", "twice")]);
        loop.RemoveAction("a");
        loop.RemoveAction("b");
        Assert.Equal(1, Add("b", "b again"));

        loop.Perform();
        loop.RemoveAction("c");
        loop.Perform();

        Assert.Equal(["b again", "c", "b again"], calls);
        Assert.Equal(300, Enumerable.Range(0, 300).Select(i => Add($"{i}", "")).Max());
    });

    [Fact]
    public void Per_second_callbacks_are_spread_over_the_second() => Stage.Run(() =>
    {
        EntranceMgr.CreateEntrance();
        List<(int Frame, float Elapsed)> seen = [];
        object[] listeners = [.. Enumerable.Range(0, 10).Select(_ => new object())];
        foreach (var listener in listeners)
            FrameUpdateRegistry.RegisterPerSecondUpdate(listener, elapsed => seen.Add((Clock.Frame, elapsed)));

        Stage.Pass(3.05f);
        foreach (var listener in listeners) FrameUpdateRegistry.UnregisterPerSecondUpdate(listener);
        Stage.Pass(2);

        Assert.Equal(30, seen.DistinctBy(call => call.Frame).Count());
        Assert.All(seen.Skip(10), call => Assert.Equal(1, call.Elapsed, .05));
    });

    [Fact]
    public void A_replaced_routine_passes_its_name_to_the_new_one() => Stage.Run(() =>
    {
        RoutineMgr.StartRoutine(Forever("old"), "walk");
        RoutineMgr.StartRoutine(Forever("new"), "walk");
        Stage.Step(2);
        Assert.Single(calls, "old");

        RoutineMgr.SuspendRoutine("walk");
        calls.Clear();
        Stage.Step(2);
        RoutineMgr.ResumeRoutine("walk");
        Stage.Step();
        RoutineMgr.StopRoutine("walk");
        Stage.Step(2);

        Assert.Equal(["new"], calls);
    });

    [Fact]
    public void A_routine_ends_with_its_owner_or_its_first_exception() => Stage.Run(() =>
    {
        var owner = new SceneObject("owner");
        RoutineMgr.StartRoutine(Forever("owned"), "owned", owner);
        RoutineMgr.StartRoutine(Failing(), "failing", errcb: () => calls.Add("failed"));
        owner.DestroyNow();

        Stage.Step(3);

        Assert.Equal(["owned", "failed"], calls);
        Assert.False(RoutineMgr.HasRoutine("owned") || RoutineMgr.HasRoutine("failing"));
        Assert.Single(Stage.TakeErrors());

        static IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException();
        }
    });

    [Theory]
    [InlineData(0, 6)]
    [InlineData(1e6f, 31)]
    public void Delayed_calls_are_limited_by_the_time_left_in_the_frame(float budgetRatio, int callsInOneFrame) => Stage.Run(() =>
    {
        var manager = new SceneObject("routines");
        manager.Add<RoutineMgr>();
        manager.Get<PerformanceMgr>().frameTimeBudgetRatio = budgetRatio;
        for (int i = 0; i < 50; i++) RoutineMgr.DelayCall(calls.Add, $"{i}");

        Stage.Step(2);

        Assert.Equal(Enumerable.Range(0, callsInOneFrame).Select(i => $"{i}"), calls);
    });

    [Fact]
    public void Delays_count_from_the_next_frame() => Stage.Run(() =>
    {
        int start = Clock.Frame + 1;
        RoutineMgr.DelayFrameCall(0, () => throw new InvalidOperationException());
        RoutineMgr.DelayFrameCall(2, () => calls.Add($"frames {Clock.Frame - start}"));
        RoutineMgr.DelayTimeCall(.5f, () => calls.Add($"time {Clock.Frame - start}"));

        for (int i = 0; i < 6; i++) Host.Step(.2f);

        Assert.Equal(["frames 2", "time 3"], calls);
        Assert.Single(Stage.TakeErrors());
    });

    IEnumerator Forever(string call)
    {
        while (true)
        {
            calls.Add(call);
            yield return null;
        }
    }

    /// <summary>Returns the frames in which the callback fires, out of twelve that last a quarter of a second each.</summary>
    string Firings(Action<Action> start)
    {
        Modules.Run(() =>
        {
            FrameUpdateMgr.CompletePendingCommands();
            start(() => calls.Add($"{FrameUpdateMgr.gGetFixedFrameCount()}"));
            Frames(12, .25f);
        });
        return string.Join(' ', calls);
    }

    static void Frames(int count, float seconds)
    {
        for (int i = 0; i < count; i++)
        {
            FrameUpdateMgr.RenderingUpdate(seconds);
            FrameUpdateMgr.FixedUpdate(seconds);
            FrameUpdateMgr.LateUpdate(seconds);
        }
    }
}
