namespace UI;

// Talks with one or a few others.
public sealed partial class UIChat
{
    /// <returns>The chat has opened.</returns>
    public static bool StartChatWithSomeone(UnifyPlayerInfo player) => StartChatWithSomeone(PrivateChatData.Of(player));

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PrivateChatData player)
    {
        FloatTips.FloatNotOpenYet();
        return false;
    }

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
    }
}
