/*
 * Checks easing curves and tweens by stepping time by hand and reading what the tweens did to a
 * scene object. The curve tests are pure arithmetic. The others run inside Stage.Run, create their
 * tweens first and then advance with Host.Step for one frame of a given length or Stage.Pass for a
 * longer span, so results depend on the time passed in and not on the speed of the machine.
 */
namespace Platform.Tests;

public class TweenTests
{
    /// <summary>
    /// The middle case is 3t² - 2t³ at .25: .1875 - .03125 = .15625. The outer two show that times
    /// outside 0 to 1 are clamped.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(.25f, .15625f)]
    [InlineData(2, 1)]
    public void A_curve_without_keys_eases_in_and_out(float time, float value) => Assert.Equal(value, new Curve().At(time), 1e-5f);

    [Fact]
    public void Every_ease_runs_from_0_to_1_without_a_jump()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            // Samples are .001 apart, so a difference of .05 allows steep eases, up to a slope of
            // 50, but catches a break between two branches of a formula.
            for (int i = 0; i < 1000; i++)
                Assert.True(Math.Abs(ease.At((i + 1) / 1000f) - ease.At(i / 1000f)) < .05f, $"{ease} at {i}");
        }
    }

    [Theory]
    [InlineData(1, false, "10 15 20 20 20 20")]
    [InlineData(2, false, "10 15 10 15 20 20")]
    [InlineData(2, true, "10 15 20 15 10 10")]
    [InlineData(-1, true, "10 15 20 15 10 15")]
    public void A_tween_starts_from_the_value_found_after_its_delay(int times, bool back, string places) => Stage.Run(() =>
    {
        var thing = new SceneObject("Thing").Transform;
        Tween.MoveLocal(thing, new(20, 0, 0), .5f).Ease(Ease.Linear).Delay(.25f).Repeat(times, back);
        // Moved after the tween was created but before its delay has passed. A start value read at
        // creation would give 0 and a halfway point of 10 instead of 15.
        thing.LocalPosition = new(10, 0, 0);

        // A step that returns false puts a 0 in the list, which no expected row contains.
        Assert.Equal(places, string.Join(' ', Enumerable.Range(0, 6).Select(_ => Host.Step(.25f) ? thing.LocalPosition.X : 0)));
    });

    [Fact]
    public void A_chain_skips_no_call_in_a_long_frame_and_repeats_them() => Stage.Run(() =>
    {
        var thing = new SceneObject("Thing").Transform;
        List<string> calls = [];
        Tween.Chain(Call("first"), Tween.MoveLocal(thing, Vector3.One, .1f), Call("second"), Tween.MoveLocal(thing, new(5), .1f))
            .Repeat(2).OnEnd(() => calls.Add("end"));

        // One round lasts .2 s, so this frame finishes the first and goes .05 s into the second.
        // The next frame passes the end at .4 s.
        Host.Step(.25f);
        Host.Step(.25f);

        // The second "first 0" shows that the position is back at its start before the round
        // repeats.
        Assert.Equal(["first 0", "second 1", "first 0", "second 1", "end"], calls);
        Assert.Equal(new Vector3(5), thing.LocalPosition);

        Tween Call(string name) => Tween.Pause(0).OnEnd(() => calls.Add($"{name} {thing.LocalPosition.X}"));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_killed_tween_or_one_without_a_target_ends_without_a_callback(bool destroy) => Stage.Run(() =>
    {
        var thing = new SceneObject("Thing");
        bool ended = false;
        var alone = Tween.Scale(thing.Transform, default, .2f).OnEnd(() => ended = true);
        // The chain is still in its pause when the object goes, so it must be found through a
        // later link that has the target.
        var chain = Tween.Chain(Tween.Pause(.1f), Tween.Turn(thing.Transform, Vector3.One, .1f)).OnEnd(() => ended = true);

        if (destroy) thing.Destroy();
        else Tween.KillAll(thing);
        Stage.Pass(.5f);

        Assert.True(alone.IsDone && chain.IsDone && !ended);
    });

    [Fact]
    public void Only_unscaled_tweens_run_while_paused() => Stage.Run(() =>
    {
        Clock.Scale = 0;
        var (scaled, unscaled) = (Tween.Pause(.1f), Tween.Pause(.1f).Unscaled());
        Stage.Pass(.2f);

        Assert.False(scaled.IsDone);
        Assert.True(unscaled.IsDone);
    });
}
