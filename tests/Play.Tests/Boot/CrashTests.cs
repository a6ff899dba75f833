using System.Reflection;
using System.Runtime.InteropServices;

namespace Testing
{
    /// <summary>What the program does when it crashes or loses the graphics driver.</summary>
    public sealed class CrashTests
    {
        [Theory]
        [InlineData("server")]
        [InlineData("log")] // while logging begins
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

        [Fact]
        public void A_game_that_loses_the_graphics_driver_restarts_unless_it_has_only_just_started()
        {
            using var data = new TempFolder();
            using var child = ChildGame.Alone(
                data.Path,
                ("DOTNET_STARTUP_HOOKS", typeof(StartupHook).Assembly.Location),
                (StartupHook.DriverLossVariable, "61"));

            Assert.True(SpinWait.SpinUntil(() => child.HasEnded, TimeSpan.FromMinutes(1)), child.Output);

            Assert.Equal(["61", "0"], child.Output.Split('\n').Where(line => int.TryParse(line, out _)));
            Assert.Contains("The graphics driver has restarted", child.ErrorOutput);
        }
    }
}

/// <summary>
/// Called by the runtime before the program if DOTNET_STARTUP_HOOKS names this assembly. Crashes on a thread of its own, or simulates a
/// restart of the graphics driver.
/// </summary>
static class StartupHook
{
    /// <summary>Environment variable with the file or folder that triggers the crash as soon as it exists.</summary>
    public const string Sign = "CRASH_AT";

    /// <summary>
    /// Environment variable that triggers the driver restart, and sets how many seconds the game has been running by then. It is 0 for the
    /// relaunched game.
    /// </summary>
    public const string DriverLossVariable = "DRIVER_LOST_AT";

    static readonly Answer answer = () => lost-- > 0 ? 0x8254 : 0;
    static int lost = 1;

    delegate int Answer();

    public static void Initialize()
    {
        ThreadStart fault = Environment.GetEnvironmentVariable(DriverLossVariable) == null ? Crash : SimulateDriverReset;
        new Thread(fault) { IsBackground = true }.Start();
    }

    static void Crash()
    {
        string sign = Environment.GetEnvironmentVariable(Sign)!;
        while (!File.Exists(sign) && !Directory.Exists(sign)) Thread.Sleep(1);
        throw new NotSupportedException("Too many geese");
    }

    static void SimulateDriverReset()
    {
        const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var window = typeof(Host).Assembly.GetType("Platform.Window")!;
        while (window.GetProperty("IsOpen", any)!.GetValue(null) is false) Thread.Sleep(1);

        string played = Environment.GetEnvironmentVariable(DriverLossVariable)!;
        Console.WriteLine(played);
        Environment.SetEnvironmentVariable(DriverLossVariable, "0");
        typeof(Clock).GetField("steppedTicks", any)!.SetValue(null, int.Parse(played) * TimeSpan.TicksPerSecond);
        window.GetField("resetStatus", any)!.SetValue(null, Marshal.GetFunctionPointerForDelegate(answer));
    }
}
