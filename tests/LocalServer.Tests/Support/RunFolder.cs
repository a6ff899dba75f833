[assembly: AssemblyFixture(typeof(LocalServer.Tests.RunFolder))]

namespace LocalServer.Tests;

/// <summary>
/// Holds the saved games of the whole run, so that a test need not dispose of its player. It goes when the last test has ended: at the end
/// of the process the runner would not wait for thousands of files.
/// </summary>
sealed class RunFolder : IDisposable
{
    static readonly TempFolder folder = new();

    public static string Path => folder.Path;

    public void Dispose() => folder.Dispose();
}
