namespace Client.Tests;

public sealed class MotionTests
{
    [Fact]
    public void A_flight_follows_a_target_that_has_moved_before_it_calls_back() => Stage.Run(() =>
    {
        var coin = new SceneObject("Coin").Add<PlayParabolaAnimation>();
        var purse = new SceneObject("Purse").Transform;
        coin.Duration = .5f;
        purse.Position = new(3, 2, 0);
        Vector3? landed = null;

        coin.BeginPlay(Vector3.Zero, new(3, 0, 0), purse, onComplete: () => landed = coin.Transform.Position);
        Stage.Until(() => landed != null);

        Assert.Equal(0, Vector3.Distance(purse.Position, landed!.Value), .01);
    });

    [Fact]
    public void Frame_jobs_run_in_order_and_one_that_throws_doesnt_block_the_others() => Stage.Run(() =>
    {
        List<string> steps = [];
        IEnumerator Job(string name)
        {
            steps.Add(name);
            yield return null;
            steps.Add(name == "bad" ? throw new InvalidOperationException(name) : name);
        }

        foreach (string name in new[] { "a", "bad", "b" }) FrameUtil.Instance.EnqueueWork(Job(name));
        Stage.Step(10);

        Assert.Equal(["a", "a", "bad", "b", "b"], steps);
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void A_wheel_whose_animation_is_skipped_stays_still_when_the_spin_is_refused() => Stage.Run(() =>
    {
        var wheel = new SceneObject("Wheel").Transform;
        var spin = new WheelSpin(wheel);

        spin.Cancel();
        spin.Update(1);

        Assert.Equal(0, wheel.LocalEuler.Z);
    });

    [Fact]
    public void The_random_generator_yields_the_same_sequence_in_every_run()
    {
        var random = new CongruentialRandom();
        Assert.Equal<ulong>([1082130546, 4177539667, 2845193892], [random.RandomUInt(), random.RandomUInt(), random.RandomUInt()]);
    }
}
