/*
 * Checks when routines start, wait, resume and end, and how async code and the clock behave over
 * frames. Most tests start Say routines on a Probe owner, advance the scene with Stage and then
 * compare the shared heard list, whose order shows who ran when.
 */
namespace Platform.Tests;

public sealed class RoutineTests
{
    /// <summary>
    /// The test framework creates a new instance for each case, so the list starts empty.
    /// </summary>
    readonly List<string> heard = [];

    [Fact]
    public void Routines_run_at_once_to_their_first_wait_and_continue_in_starting_order() => Stage.Run(() =>
    {
        Probe first = NewOwner(), second = NewOwner();

        // Null, NextFrame and an unrelated object such as 17 must each wait one frame. The owners
        // alternate to show that the order is that of starting, not of owners.
        second.StartRoutine(Say("a", null, "A"));
        first.StartRoutine(Say("b", Wait.NextFrame, "B"));
        second.StartRoutine(Say("c", 17, "C"));
        Assert.Equal(["a", "b", "c"], heard);

        Stage.Step();
        Assert.Equal(["a", "b", "c", "A", "B", "C"], heard);
    });

    [Fact]
    public void A_routine_started_in_an_update_continues_next_frame_but_can_await_the_end_of_this_one() => Stage.Run(() =>
    {
        var owner = NewOwner();
        owner.Updated = () =>
        {
            owner.StartRoutine(Say("", null, "next"));
            owner.StartRoutine(Say("", Wait.EndOfFrame, "end"));
        };

        // Just one frame runs, since each further update would start two more routines.
        Stage.Step();

        Assert.Equal(["", "", "end"], heard);
    });

    [Theory]
    [InlineData("hide")]
    [InlineData("hide and show")]
    [InlineData("destroy")]
    public void A_routine_ends_when_its_object_is_hidden_or_destroyed(string fate) => Stage.Run(() =>
    {
        var owner = NewOwner();
        var routine = owner.StartRoutine(Say("down", Wait.EndOfFrame, "click"));

        if (fate == "destroy") owner.SceneObject.Destroy();
        else owner.SceneObject.Active = false;
        // Showing the object again must not revive a routine that hiding has ended.
        if (fate == "hide and show") owner.SceneObject.Active = true;
        Stage.Step(2);

        Assert.Equal(["down"], heard);
        Assert.True(routine.IsDone);
    });

    [Fact]
    public void A_routine_never_runs_on_a_hidden_object_but_does_on_a_disabled_component() => Stage.Run(() =>
    {
        Probe hidden = NewOwner(), disabled = NewOwner();
        hidden.SceneObject.Active = false;
        disabled.Enabled = false;

        hidden.StartRoutine(Say("hidden", null, "HIDDEN"));
        disabled.StartRoutine(Say("disabled", null, "DISABLED"));
        Stage.Step();

        // On the hidden object not even the part before the first wait runs.
        Assert.Equal(["disabled", "DISABLED"], heard);
    });

    [Fact]
    public void A_pause_stops_only_scaled_waits_and_a_shared_wait_counts_for_each_alone() => Stage.Run(() =>
    {
        var owner = NewOwner();
        // Both routines share this wait, but each counts from its own start: the first is due at 1
        // second of game time, the second at 1.5. The pause adds no game time, so the last half
        // second reaches 1 and only "early" is heard.
        var second = Wait.Seconds(1);
        owner.StartRoutine(Say("", second, "early"));
        Stage.Pass(.5f);
        owner.StartRoutine(Say("", second, "late"));
        owner.StartRoutine(Say("", Wait.RealSeconds(1), "real"));
        heard.Clear();

        Clock.Scale = 0;
        Stage.Pass(2);
        Assert.Equal(["real"], heard);

        Clock.Scale = 1;
        Stage.Pass(.5f);
        Assert.Equal(["real", "early"], heard);
    });

    [Fact]
    public void Nested_steps_and_awaited_routines_lose_no_frame() => Stage.Run(() =>
    {
        var owner = NewOwner();
        owner.StartRoutine(Outer());

        Stage.Step(2);

        // "a" comes at the start. The first frame brings "A" and at once "b", the second "B" and
        // at once "done", so neither kind of nesting costs an extra frame.
        Assert.Equal(["a", "A", "b", "B", "done"], heard);

        IEnumerator Outer()
        {
            yield return Say("a", null, "A");
            yield return owner.StartRoutine(Say("b", null, "B"));
            heard.Add("done");
        }
    });

    [Fact]
    public void An_async_method_continues_on_the_main_thread_and_its_exceptions_are_logged() => Stage.Run(() =>
    {
        Work();

        Stage.Until(() => Stage.Logged.Count > 0);

        Assert.Equal(["True"], heard);
        Assert.Contains("no such thing", Assert.Single(Stage.TakeErrors()));

        async void Work()
        {
            await Wait.Seconds(.1f);
            // The task ends on a pool thread, so the next line shows whether the method has come
            // back to the main thread.
            await Task.Run(() => Thread.Sleep(1));
            heard.Add($"{Host.IsMainThread}");

            var loading = new Loading<string>();
            // Failing later means that the await below starts while loading is pending. It then
            // throws, so nothing is added after "True".
            Frame.Post(() => loading.Fail("no such thing"));
            heard.Add(await loading ?? "");
        }
    });

    [Fact]
    public void A_long_stall_counts_as_a_short_step_in_game_time_but_fully_in_real_time() => Stage.Run(() =>
    {
        Host.SetDate(new(2030, 1, 1));

        // One step of an hour moves real time and the date by 3600 seconds, but game time by only
        // .33.
        Host.Step(3600);

        Assert.Equal((.33f, 3600, new DateTime(2030, 1, 1, 1, 0, 0)), (Clock.Delta, Clock.RealTime, Clock.UtcNow));
    });

    static Probe NewOwner() => new SceneObject("owner").Add<Probe>();

    IEnumerator Say(string before, object? wait, string after)
    {
        // Runs within StartRoutine itself, as a routine goes on to its first yield at once.
        heard.Add(before);
        yield return wait;
        heard.Add(after);
    }
}
