namespace UI;

[Later("Chat")]
public sealed class UIChatData : UIData
{
    public string CurrentTabKey = "";
    public ChatTabs CurrChatTab;
    public bool IsToAlliance;
}

public enum ChatTabs { Invalid, World, Notifications, Horde, Alliance, Hot, Follow, PrivateChat, Mail, CrossServer }
