using System.Collections.Concurrent;
using System.Diagnostics;
using LocalServer;

namespace Testing;

/// <summary>Runs the program as a separate process. Disposing kills it.</summary>
sealed class ChildGame : IDisposable
{
    readonly ConcurrentQueue<string> lines = [], errorLines = [];
    readonly Process process;

    /// <summary>Runs in real time against the test's server, which only answers while the test steps.</summary>
    /// <param name="shell">Shell commands that run first, such as limits and environment variables.</param>
    public ChildGame(PlayDriver game, string dataFolder, string shell, params string[] options) : this(
        ShellCommand(shell, [.. Command(dataFolder), "--entrance", WebAddressOf(game) + LocalHost.EntrancePath, .. options]),
        ("SKELN_NAME_SERVICE", WebAddressOf(game)), ("SKELN_SERVICE_FALLBACK", WebAddressOf(game)))
    {
    }

    ChildGame(string[] command, params (string Name, string Value)[] variables)
    {
        Stage.RequireScreen();
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardError = true };
        foreach (var (name, value) in variables) start.Environment[name] = value;

        // Otherwise the runtime's debugger sockets would stay in the temporary folder after a kill.
        start.Environment["DOTNET_EnableDiagnostics"] = "0";

        process = Process.Start(start)!;
        process.OutputDataReceived += (_, line) => lines.Enqueue(line.Data ?? "");
        process.ErrorDataReceived += (_, line) =>
        {
            lines.Enqueue(line.Data ?? "");
            errorLines.Enqueue(line.Data ?? "");
        };
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    /// <summary>Everything that the program has written so far.</summary>
    public string Output => string.Join('\n', lines);

    /// <summary>What the program has written to the error stream: messages for players, and the errors and warnings of its log.</summary>
    public string ErrorOutput => string.Join('\n', errorLines);

    public bool HasEnded => process.HasExited && process.WaitForExit(Timeout.Infinite);

    /// <summary>Runs the program as a player starts it: in real time, with its own local server.</summary>
    public static ChildGame Alone(string dataFolder, params (string Name, string Value)[] variables) => new(Command(dataFolder), variables);

    /// <summary>Like <see cref="Alone"/>, but with limited resources.</summary>
    /// <param name="limits">Shell commands that run first and set the limits.</param>
    public static ChildGame Limited(string dataFolder, string limits) => new(ShellCommand(limits, Command(dataFolder)));

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    static string[] ShellCommand(string before, string[] command) => ["bash", "-c", $"{before}\nexec \"$@\"", "game", .. command];

    static string[] Command(string dataFolder) =>
        ["dotnet", Path.Combine(AppContext.BaseDirectory, "Game.dll"), "--data", dataFolder, "--height", "320"];

    static string WebAddressOf(PlayDriver game) => game.Server.Addresses.Web;
}
