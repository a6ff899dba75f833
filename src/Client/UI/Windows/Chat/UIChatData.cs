namespace UI;

public sealed class UIChatData : UIData
{
    /// <summary>Main menu tab from which the chat was opened; empty if unknown.</summary>
    public string CurrentTabKey = "";

    /// <summary>Channel to show first.</summary>
    public ChatTabs CurrChatTab;

    /// <summary>Whether to open the alliance's own window if the tab is already open. Never set: the chat opens instead.</summary>
    public bool IsToAlliance;

    /// <summary>Player to start a private conversation with.</summary>
    public UIChat.PrivateChatData? privateChatTarget;

    /// <summary>Private room to open, which may have several members.</summary>
    public string privateRoom = "";

    /// <summary>Location or picture to send along with the player's next message.</summary>
    public ShareDataBase? shared;
}

public sealed partial class UIChat
{
    /// <summary>Partner for a private conversation.</summary>
    public sealed class PrivateChatData
    {
        public long ID, unionID;
        public string unionName = "", unionNickName = "", chatAccount = "";
        public UnifyPlayerHead? head;

        public static PrivateChatData Of(UnifyPlayerInfo player) => new()
        {
            ID = player.ID,
            unionID = player.unionID,
            unionName = player.unionName,
            unionNickName = player.unionNickName,
            chatAccount = player.chatAccount,
            head = player.head,
        };

        public static PrivateChatData Of(PlayerSummary player) => new()
        {
            ID = player.playerId,
            unionID = player.unionID,
            unionName = player.unionName,
            unionNickName = player.unionNickName,
            chatAccount = player.chatAccount,
            head = player.head,
        };
    }
}
