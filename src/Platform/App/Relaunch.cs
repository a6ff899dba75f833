using System.Diagnostics;

namespace Platform;

/// <summary>
/// Starts the program again, in two steps: the new process must not begin while the old one still holds its files and ports.
/// </summary>
public static class Relaunch
{
    public static bool IsRequested { get; internal set; }

    /// <summary>Quits, and leaves word for <see cref="StartIfRequested"/>.</summary>
    public static void Request()
    {
        IsRequested = true;
        App.Quit();
    }

    /// <summary>The last thing that the program does, after its window and its server are closed.</summary>
    /// <param name="once">An option that has done its work for good, and isn't given again with its value.</param>
    public static void StartIfRequested(string once)
    {
        if (!IsRequested || Environment.ProcessPath is not { } program) return;

        // The first argument names the assembly, which only the dotnet host needs to be told.
        bool hosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        var arguments = Environment.GetCommandLineArgs().Skip(hosted ? 0 : 1).ToList();
        if (arguments.IndexOf(once) is >= 0 and int place) arguments.RemoveRange(place, 2);
        Process.Start(program, arguments).Dispose();
    }
}
