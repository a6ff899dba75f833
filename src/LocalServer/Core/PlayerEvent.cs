namespace LocalServer;

/// <summary>
/// Something that happened to a player. Each feature with a public method that takes the player and such an event hears it.
/// </summary>
abstract record PlayerEvent;

/// <summary>The login answer has just been sent: the moment for the notices that follow it.</summary>
/// <param name="IsReconnect">The client goes on with what it was doing.</param>
sealed record LoggedIn(bool IsReconnect = false) : PlayerEvent;

/// <summary>Nobody plays the character any more: its client has left, or is gone.</summary>
sealed record LoggedOut : PlayerEvent;

/// <summary>
/// What the client has asked for couldn't be saved and has not happened. It is told so; a feature whose client goes ahead before it is
/// answered tells it how things really are.
/// </summary>
sealed record TakenBack : PlayerEvent;

/// <summary>
/// Comes every second to those who are playing, for what changes by itself. Ask for the saved state in <see cref="World.Look"/>.
/// </summary>
sealed record SecondPassed : PlayerEvent;

/// <summary>The player's public record is being put together; each feature fills in what it keeps.</summary>
sealed record Describing(PlayerInfo Info) : PlayerEvent;
