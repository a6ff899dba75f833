namespace UI;

public sealed class UIChatData : UIData
{
    public string CurrentTabKey = "";
    public ChatTabs CurrChatTab;
    public bool IsToAlliance;

    /// <summary>With whom to talk on the private tab.</summary>
    public UIChat.PrivateChatData? privateChatTarget;

    /// <summary>A private room to open there, which may hold several.</summary>
    public string privateRoom = "";
}
