namespace UI;

[Later("Chat")]
[OverTab(CITY, TRAIN, WORLD, Until = Until.TabCovered, StaysFor = [ALLIANCE])]
public sealed class UIChat : SceneUI
{
    public override string assetPath => "Chat/UIChat";
    public string CurrentChannel => "";
    public ChatTabs CurrentTab => ChatTabs.Invalid;
    public static void ResetAllianceMoveCityTime() { }

    /// <returns>The chat has opened.</returns>
    public static bool StartChatWithSomeone(UnifyPlayerInfo player) => SayNotOpenYet();

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PrivateChatData player) => SayNotOpenYet();

    static bool SayNotOpenYet()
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
    }
}
