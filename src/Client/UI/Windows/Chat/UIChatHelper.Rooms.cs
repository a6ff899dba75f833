namespace UI;

public static partial class UIChatHelper
{
    internal const int MaxRoomNameLength = 20;
    const string Ellipsis = "...";

    /// <summary>Creates a private room. A room for two has no title; a larger one is named after its members.</summary>
    public static void CreatePrivateChatRoom(List<UIWriteMail.Receiver> members)
    {
        string title = members.Count == 1 ? "" : GetDefaultPrivateChatRoomName(members);
        LChatRoomMgr.I.CreatePrivateChatRoom([.. members.Select(member => member.id)], title);
    }

    public static string GetDefaultPrivateChatRoomName(IEnumerable<UIWriteMail.Receiver> members)
    {
        string names = string.Join(",", members.Select(member => member.name).Prepend(LPlayer.I.PlayerName));
        if (names.Length <= MaxRoomNameLength) return names;

        // Don't cut an emoji in half.
        int end = MaxRoomNameLength - Ellipsis.Length;
        if (char.IsLowSurrogate(names[end])) end--;
        return names[..end] + Ellipsis;
    }
}
