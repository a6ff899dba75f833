namespace UI;

[Later("Chat")]
public sealed class UIChatData : UIData
{
    public string CurrentTabKey = "";
    public ChatTabs CurrChatTab;
}

public enum ChatTabs { Alliance = 4 }
