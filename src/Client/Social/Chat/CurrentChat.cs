namespace Logic;

/// <summary>The chat that the player is currently viewing. It needs no notifications.</summary>
public sealed class CurrentChat : SessionIns<CurrentChat>
{
    public string Channel { get; set; } = "";

    /// <summary>Null if the chat window is closed.</summary>
    public ChatTabs? Tab { get; set; }
}
