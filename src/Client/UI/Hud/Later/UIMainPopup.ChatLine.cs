namespace UI;

// The line with the latest chat message, and the filter of what the map shows.
public sealed partial class UIMainPopup
{
    [Later("Chat")] UIMainChatMsg? mainChatMsg => null;

    [Later("Chat")] public void SetChatMsgVisible(bool visible) { }
    [Later("Chat")] void InitChatMsg() { }
    [Later("Chat")] void ClearChatMsg() { }
    [Later("Map")] void InitMapShowWidgetFilter() { }
    [Later("Chat")] public void ChatMsgState(MainChatMsgState state) { }
}
