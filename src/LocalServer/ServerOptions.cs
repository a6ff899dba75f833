namespace LocalServer;

/// <summary>What a local server is started with.</summary>
/// <param name="DataFolder">Where accounts and characters are kept.</param>
/// <param name="Tables">A set of its own, not the client's: it is read on the server's thread.</param>
public sealed record ServerOptions(string DataFolder, TableSet Tables)
{
    /// <summary>Allows what only developers may do: fast login and console commands.</summary>
    public bool Development { get; init; }

    /// <summary>The stage at which new characters begin, with all that the stages before it have brought.</summary>
    public int FirstStage { get; init; } = 1;

    /// <summary>Puts the server's clock forward by this much, for good.</summary>
    public TimeSpan Later { get; init; }

    /// <summary>A folder of packed bundles to serve as the CDN.</summary>
    public string? CdnFolder { get; init; }

    /// <summary>Makes the server's draws repeat.</summary>
    public int? Seed { get; init; }

    /// <summary>Keeps every message in the recorder.</summary>
    public bool Record { get; init; }

    public Func<DateTime> UtcNow { get; init; } = () => Clock.UtcNow;

    /// <summary>Hears what a feature throws. The server goes on with the next request.</summary>
    public Action<Exception> Failed { get; init; } = Log.Error;
}
