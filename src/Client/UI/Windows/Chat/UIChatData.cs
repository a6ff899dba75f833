namespace UI;

public sealed class UIChatData : UIData
{
    /// <summary>The tab of the main menu from which the chat is opened, and to which it leads back.</summary>
    public string CurrentTabKey = "";

    /// <summary>The channel to open with.</summary>
    public ChatTabs CurrChatTab;

    /// <summary>Opens the alliance's own window in place of the chat, if the tab of both is open already.</summary>
    public bool IsToAlliance;

    /// <summary>The player to talk with on the private tab.</summary>
    public UIChat.PrivateChatData? privateChatTarget;

    /// <summary>A private room to open on the private tab. Several players may talk in it.</summary>
    public string privateRoom = "";

    /// <summary>A place or picture that goes out with the player's next words.</summary>
    public ShareDataBase? shared;
}

public sealed partial class UIChat
{
    /// <summary>Somebody with whom one can talk in private.</summary>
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
