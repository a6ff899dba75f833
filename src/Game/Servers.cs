using Cfg.H;
using LocalServer;
using Skeln;

namespace Launcher;

/// <summary>Decides which server the client connects to.</summary>
static class Servers
{
    /// <summary>Points the client at the configured entrance service or, without one, at a local server.</summary>
    /// <returns>The local server, if this call started it.</returns>
    public static LocalHost? Choose(Options options, string contentFolder)
    {
        if (options.Entrance != null) BuildSettings.Set("entrance", options.Entrance);
        if (BuildSettings.Get("entrance", "gold") != "") return null;

        CheckFiles(contentFolder);
        var server = LocalOptions(options.Join ?? options.DataFolder, contentFolder) with
        {
            Development = options.Development,
            FirstStage = options.Stage,
            Later = options.Later,
            CdnFolder = options.Cdn,
        };
        UseLocalServer(LocalHost.StartOrJoin(server, out var started));
        if (started == null && options.Later > TimeSpan.Zero)
            Console.Error.WriteLine("--later had no effect, because the server is already running.");
        return started;
    }

    /// <summary>
    /// Throws if a table or a file with the map's ground is missing. A new character would otherwise start with nothing, or in the sea,
    /// permanently.
    /// </summary>
    static void CheckFiles(string contentFolder)
    {
        var tables = TableSchema.RowTypes.Values.Select(type => TableSchema.Of(type).Path);
        string[] files = [.. tables, FreeGround.Path, TableSet.WalkableGround];
        var missing = files.Select(file => Path.Combine(contentFolder, file)).FirstOrDefault(file => !File.Exists(file));
        if (missing != null)
            throw new IOException($"{missing} is missing. Please unpack or copy the game's whole folder again.");
    }

    public static ServerOptions LocalOptions(string dataFolder, string contentFolder) =>
        new(Path.Combine(dataFolder, "server"), new TableSet(new FolderTableSource(contentFolder)));

    /// <summary>Points the client at a local server, which also replaces the service platform.</summary>
    public static void UseLocalServer(string localUrl)
    {
        BuildSettings.Set("entrance", localUrl + LocalHost.EntrancePath);
        BuildSettings.Set("name_service", localUrl);
        BuildSettings.Set("service_fallback", localUrl);
        BuildSettings.Set("chat_server", LocalHost.ChatDomain);
    }
}
