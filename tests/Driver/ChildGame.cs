using System.Collections.Concurrent;
using System.Diagnostics;
using LocalServer;

namespace Testing;

/// <summary>The program as a process of its own, in real time, against the test's server. That answers only while the test steps.</summary>
sealed class ChildGame : IDisposable
{
    readonly ConcurrentQueue<string> lines = [];
    readonly Process process;

    /// <param name="shell">Commands that run before it in its shell: limits, and settings as variables.</param>
    public ChildGame(PlayDriver game, string dataFolder, string shell, params string[] options)
    {
        string[] program = ["dotnet", Path.Combine(AppContext.BaseDirectory, "Game.dll"), "--data", dataFolder, "--height", "320"];
        string[] server = ["--entrance", game.Server.Addresses.Web + LocalHost.EntrancePath];
        var start = new ProcessStartInfo("bash", ["-c", $"{shell}\nexec \"$@\"", "game", .. program, .. server, .. options])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["SKELN_NAME_SERVICE"] = start.Environment["SKELN_SERVICE_FALLBACK"] = game.Server.Addresses.Web;

        process = Process.Start(start)!;
        process.OutputDataReceived += (_, line) => lines.Enqueue(line.Data ?? "");
        process.ErrorDataReceived += (_, line) => lines.Enqueue(line.Data ?? "");
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    /// <summary>All that it has written so far.</summary>
    public string Output => string.Join('\n', lines);

    public bool HasEnded => process.HasExited && process.WaitForExit(Timeout.Infinite);

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }
}
