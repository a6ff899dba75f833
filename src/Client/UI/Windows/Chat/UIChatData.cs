namespace UI;

public sealed class UIChatData : UIData
{
    public string CurrentTabKey = "";
    public ChatTabs CurrChatTab;
    public bool IsToAlliance;

    /// <summary>The player to talk with on the private tab.</summary>
    public UIChat.PrivateChatData? privateChatTarget;

    /// <summary>A private room to open there, which may hold several.</summary>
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
