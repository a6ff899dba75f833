namespace Plorn.Chat;

/// <summary>
/// Named events of the platform that inform other parts of the game, such as the mail, about the chat. Their arguments are those of the
/// corresponding callback.
/// </summary>
public static class InternalChatHandler
{
    public const string ChatHandlerOnLogin = "ChatHandlerOnLogin";
    public const string ChatHandlerOnReLogin = "ChatHandlerOnReLogin";
    public const string ChatHandlerOnDisconnect = "ChatHandlerOnDisconnect";
    public const string ChatHandlerOnEnterMucRoom = "ChatHandlerOnEnterMucRoom";
    public const string ChatHandlerOnLeaveMucRoom = "ChatHandlerOnLeaveMucRoom";
    public const string ChatHandlerOnReEnterMucRoom = "ChatHandlerOnReEnterMucRoom";
}
