namespace Logic;

/// <summary>What the player reads just now, and needn't be told of.</summary>
public sealed class ShownChat : SessionIns<ShownChat>
{
    public string Channel { get; set; } = "";

    /// <summary>Null while the chat is closed.</summary>
    public ChatTabs? Tab { get; set; }
}
