namespace LocalServer;

/// <summary>The options with which a local server is started.</summary>
/// <param name="DataFolder">Folder for everything that the server saves.</param>
/// <param name="Tables">Mustn't be the client's tables, because the server reads them on its own thread.</param>
public sealed record ServerOptions(string DataFolder, TableSet Tables)
{
    /// <summary>Allows what only developers should do: fast login and console commands.</summary>
    public bool Development { get; init; }

    /// <summary>The stage at which new characters begin, with everything that they would have won before it.</summary>
    public int FirstStage { get; init; } = 1;

    /// <summary>Moves the server's clock forward by this much, permanently.</summary>
    public TimeSpan Later { get; init; }

    /// <summary>Folder of packed bundles, which the server offers as a CDN.</summary>
    public string? CdnFolder { get; init; }

    /// <summary>Makes the server's random numbers repeatable.</summary>
    public int? Seed { get; init; }

    /// <summary>Whether to record all messages, and the names of the files requested from the CDN.</summary>
    public bool Record { get; init; }

    public Func<DateTime> UtcNow { get; init; } = () => Clock.UtcNow;

    /// <summary>Called with exceptions that features don't handle. The server keeps running.</summary>
    public Action<Exception> Failed { get; init; } = Log.Error;
}
