namespace Logic;

// Permissions of an alliance's ranks in its rooms
public sealed partial class LChatRoomMgr
{
    const int ManagingRanks = 10131076;

    /// <summary>Returns the ranks that have each permission.</summary>
    public static Dictionary<RoomAuthority, List<int>> GetAuthInfoByRoomData(ChatRoom room)
    {
        return new[] { RoomAuthority.read, RoomAuthority.write, RoomAuthority.modify }.ToDictionary(right => right, RanksWith);

        List<int> RanksWith(RoomAuthority right) =>
            [.. room.authority.Where(rank => RightsOf(rank.Value).HasFlag(right)).Select(rank => rank.Key)];
    }

    /// <summary>Returns the player's permissions in a room of their alliance.</summary>
    public static RoomAuthority GetSelfAuthInRoom(ChatRoom room) =>
        LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID) is { } rank
            ? RightsOf(room.authority.GetValueOrDefault(rank.Id))
            : RoomAuthority.none;

    /// <summary>Whether the player's rank manages the alliance's rooms.</summary>
    public static bool IsManagerOfRoom()
    {
        if (LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID) is not { } rank) return false;

        return CH<CConstConfig>.I(ManagingRanks)?.Array.Contains(rank.Id) == true;
    }

    /// <summary>Returns no permissions if the sum is out of range.</summary>
    static RoomAuthority RightsOf(int sum) => sum is > 0 and < 8 ? (RoomAuthority)sum : RoomAuthority.none;
}
