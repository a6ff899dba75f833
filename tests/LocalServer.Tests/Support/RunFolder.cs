[assembly: AssemblyFixture(typeof(LocalServer.Tests.RunFolder))]

namespace LocalServer.Tests;

/// <summary>
/// Holds the saved games of the whole run, so that tests needn't dispose of their players. It is deleted after the last test; at the end of
/// the process, the test runner wouldn't wait until thousands of files are gone.
/// </summary>
sealed class RunFolder : IDisposable
{
    static readonly TempFolder folder = new();

    public static string Path => folder.Path;

    public void Dispose() => folder.Dispose();
}
