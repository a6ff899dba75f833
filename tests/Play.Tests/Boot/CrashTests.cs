namespace Testing
{
    /// <summary>Whoever looks for the reason of a sudden end finds it in the log of the day.</summary>
    public sealed class CrashTests
    {
        [Theory]
        [InlineData("server")] // before the log has begun
        [InlineData("log")]
        public void An_exception_on_any_thread_is_in_the_log(string sign)
        {
            using var data = new TempFolder();
            using var child = ChildGame.Alone(
                data.Path,
                ("DOTNET_STARTUP_HOOKS", typeof(StartupHook).Assembly.Location),
                (StartupHook.Sign, Path.Combine(data.Path, sign)));

            Assert.True(SpinWait.SpinUntil(() => child.HasEnded, TimeSpan.FromMinutes(1)), child.Output);

            string log = File.ReadAllText(Directory.GetFiles(Path.Combine(data.Path, "log"), "log_*.txt").Single());
            Assert.Contains("[Exception]: NotSupportedException: Too many geese", log);
            Assert.Contains(nameof(StartupHook), log);
        }
    }
}

/// <summary>
/// The runtime calls it before the program that is named in DOTNET_STARTUP_HOOKS: here one that fails on a thread of its own.
/// </summary>
static class StartupHook
{
    /// <summary>The variable with the file or folder for which it waits.</summary>
    public const string Sign = "CRASH_AT";

    public static void Initialize() => new Thread(() =>
    {
        string sign = Environment.GetEnvironmentVariable(Sign)!;
        while (!File.Exists(sign) && !Directory.Exists(sign)) Thread.Sleep(1);
        throw new NotSupportedException("Too many geese");
    })
    { IsBackground = true }.Start();
}
