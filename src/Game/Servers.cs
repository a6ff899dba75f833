using Cfg.H;
using LocalServer;
using Skeln;

namespace Launcher;

/// <summary>Decides whom the client talks to.</summary>
static class Servers
{
    /// <summary>Points the client at the configured entrance or, without one, at the local server of the data folder.</summary>
    /// <returns>The local server, if this call has started it.</returns>
    public static LocalHost? Choose(Options options, string contentFolder)
    {
        if (options.Entrance != null) BuildSettings.Set("entrance", options.Entrance);
        if (BuildSettings.Get("entrance", "gold") != "") return null;

        var tables = new TableSet(new FolderTableSource(contentFolder));
        var server = new ServerOptions(Path.Combine(options.DataFolder, "server"), tables) { Development = options.Development };
        string url = LocalHost.StartOrJoin(server, out var started);
        BuildSettings.Set("entrance", url + LocalHost.EntrancePath);
        return started;
    }
}
