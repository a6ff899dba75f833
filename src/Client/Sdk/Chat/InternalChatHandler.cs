namespace Plorn.Chat;

/// <summary>
/// The named events by which the platform's other modules, such as the letters, hear of the chat. Their arguments are those of the
/// callback.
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
