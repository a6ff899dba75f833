using System.Collections.Concurrent;
using System.Diagnostics;
using LocalServer;

namespace Testing;

/// <summary>The program as a process of its own. Disposing kills it.</summary>
sealed class ChildGame : IDisposable
{
    readonly ConcurrentQueue<string> lines = [], complaints = [];
    readonly Process process;

    /// <summary>In real time, against the test's server. That answers only while the test steps.</summary>
    /// <param name="shell">Commands that run before it in its shell: limits, and settings as variables.</param>
    public ChildGame(PlayDriver game, string dataFolder, string shell, params string[] options) : this(
        InShell(shell, [.. Command(dataFolder), "--entrance", WebOf(game) + LocalHost.EntrancePath, .. options]),
        ("SKELN_NAME_SERVICE", WebOf(game)), ("SKELN_SERVICE_FALLBACK", WebOf(game)))
    {
    }

    ChildGame(string[] command, params (string Name, string Value)[] variables)
    {
        Stage.NeedScreen();
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var (name, value) in variables) start.Environment[name] = value;

        // The runtime's sockets for debuggers would stay in the temporary folder after a kill.
        start.Environment["DOTNET_EnableDiagnostics"] = "0";

        process = Process.Start(start)!;
        process.OutputDataReceived += (_, line) => lines.Enqueue(line.Data ?? "");
        process.ErrorDataReceived += (_, line) =>
        {
            lines.Enqueue(line.Data ?? "");
            complaints.Enqueue(line.Data ?? "");
        };
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    /// <summary>All that it has written so far.</summary>
    public string Output => string.Join('\n', lines);

    /// <summary>What of it a player is meant to read; the log of a test build leaves it out.</summary>
    public string Complaints => string.Join('\n', complaints);

    public bool HasEnded => process.HasExited && process.WaitForExit(Timeout.Infinite);

    /// <summary>As a player starts it: in real time, with its own local server.</summary>
    public static ChildGame Alone(string dataFolder, params (string Name, string Value)[] variables) => new(Command(dataFolder), variables);

    /// <summary>The same on a system that allows it only so much.</summary>
    /// <param name="limits">Commands that run before it in its shell.</param>
    public static ChildGame Limited(string dataFolder, string limits) => new(InShell(limits, Command(dataFolder)));

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    static string[] InShell(string before, string[] command) => ["bash", "-c", $"{before}\nexec \"$@\"", "game", .. command];

    static string[] Command(string dataFolder) =>
        ["dotnet", Path.Combine(AppContext.BaseDirectory, "Game.dll"), "--data", dataFolder, "--height", "320"];

    static string WebOf(PlayDriver game) => game.Server.Addresses.Web;
}
