using System.Diagnostics;

namespace Platform;

/// <summary>
/// Restarts the program in two steps, because the new process must not start while the old one still holds its files and ports.
/// </summary>
public static class Relaunch
{
    public static bool IsRequested { get; internal set; }

    /// <summary>Quits the program. <see cref="StartIfRequested"/> then starts it again.</summary>
    public static void Request()
    {
        IsRequested = true;
        App.Quit();
    }

    /// <summary>Must be called last, after the window and the server are closed.</summary>
    /// <param name="once">An option that must not take effect again. It is left out, with its value.</param>
    public static void StartIfRequested(string once)
    {
        if (!IsRequested || Environment.ProcessPath is not { } program) return;

        // The first argument is the assembly, which only the dotnet host needs.
        bool hosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        var arguments = Environment.GetCommandLineArgs().Skip(hosted ? 0 : 1).ToList();
        if (arguments.IndexOf(once) is >= 0 and int place) arguments.RemoveRange(place, 2);
        Process.Start(program, arguments).Dispose();
    }
}
