namespace UI;

public static partial class UIChatHelper
{
    internal const int LongestRoomName = 20;
    const string Ellipsis = "...";

    /// <summary>Two talk without a title; a room for more is named after those in it.</summary>
    public static void CreatePrivateChatRoom(List<UIWriteMail.Receiver> members)
    {
        string title = members.Count == 1 ? "" : GetDefaultPrivateChatRoomName(members);
        LChatRoomMgr.I.CreatePrivateChatRoom([.. members.Select(member => member.id)], title);
    }

    public static string GetDefaultPrivateChatRoomName(IEnumerable<UIWriteMail.Receiver> members)
    {
        string names = string.Join(",", members.Select(member => member.name).Prepend(LPlayer.I.PlayerName));
        if (names.Length <= LongestRoomName) return names;

        // Half an emoji is no sign.
        int end = LongestRoomName - Ellipsis.Length;
        if (char.IsLowSurrogate(names[end])) end--;
        return names[..end] + Ellipsis;
    }
}
