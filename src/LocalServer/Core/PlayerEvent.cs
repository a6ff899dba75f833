namespace LocalServer;

/// <summary>
/// An event or query that concerns a player. It is passed to every feature that has a public method taking a player and this class.
/// </summary>
abstract record PlayerEvent;

/// <summary>Raised right after the login answer was sent. Features send their initial notices in response.</summary>
/// <param name="IsReconnect">True if the client resumes a running game after losing its connection.</param>
sealed record LoggedIn(bool IsReconnect = false) : PlayerEvent;

/// <summary>Raised when a client stops playing the character.</summary>
sealed record LoggedOut : PlayerEvent;

/// <summary>
/// Raised when a client's request couldn't be saved and was rolled back. The client is notified automatically. If it applies a change
/// before it gets the answer, the feature must also send it the actual state.
/// </summary>
sealed record RequestRolledBack : PlayerEvent;

/// <summary>
/// Raised every second for each player who is online, for state that changes over time. Read saved state inside
/// <see cref="World.RunReadOnly"/>.
/// </summary>
sealed record SecondPassed : PlayerEvent;

/// <summary>Raised while the player's public record is being built. Each feature fills in its own part.</summary>
sealed record Describing(PlayerInfo Info) : PlayerEvent;
