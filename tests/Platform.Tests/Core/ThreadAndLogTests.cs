using Skeln;

namespace Platform.Tests;

public class ThreadAndLogTests
{
    [Fact]
    public void Posted_actions_run_in_order_and_a_throwing_one_only_delays_the_rest() => Stage.Run(() =>
    {
        List<string> ran = [];
        Task.Run(() =>
        {
            ThreadMgr.RunInMainThread(() => ran.Add($"first {ThreadMgr.IsMainThread()}"));
            ThreadMgr.RunInMainThread(() => throw new InvalidOperationException());
            ThreadMgr.RunInMainThread(() => ThreadMgr.RunInMainThread(() => ran.Add("posted by the third")));
        }).Wait();

        Assert.Throws<InvalidOperationException>(ThreadMgr.FixedUpdate);
        Assert.Equal(["first True"], ran);
        ThreadMgr.FixedUpdate();
        Assert.Equal(["first True", "posted by the third"], ran);
    });

    [Fact]
    public void Closing_a_worker_ends_its_wait() => Stage.Run(() =>
    {
        var worker = new TaskCompletionSource<Thread>();
        int id = ThreadMgr.OpenThread(() =>
        {
            worker.SetResult(Thread.CurrentThread);
            Thread.Sleep(Timeout.Infinite);
        });
        var thread = worker.Task.Result;

        ThreadMgr.CloseThread(id);

        Assert.True(thread.Join(30_000));
    });

    [Theory]
    [InlineData("GET /pay?access_token=abc.def&id=7", "GET /pay?access_token=***&id=7")]
    [InlineData("""{"chatPassword": "hunter2","id":7}""", """{"chatPassword": "***","id":7}""")]
    [InlineData("clientKey=Wk7r", "clientKey=***")]
    [InlineData("Failed format. key:Open_hq", "Failed format. key:Open_hq")]
    public void The_log_hides_secrets(string line, string written) => Stage.Run(() =>
    {
        D.Error(line);
        Assert.Equal([written], Stage.TakeErrors());
    });

    [Fact]
    public void The_log_hides_secrets_of_inner_exceptions() => Stage.Run(() =>
    {
        Log.Error(new IOException("No answer.", new IOException("GET /pay?access_token=abc.def&id=7")));
        Stage.TakeErrors();
        Assert.Contains("access_token=***&id=7", Assert.Single(Stage.Logged).Stack);
    });

    [Fact]
    public void A_format_that_does_not_fit_is_logged_instead_of_thrown() => Stage.Run(() =>
    {
        D.Error("{0} of {1}", 1.5);
        Assert.Equal(["{0} of {1} [1.5]"], Stage.TakeErrors());
    });
}
