namespace LocalServer;

/// <summary>Which rooms there are, and who belongs into them.</summary>
sealed class ChatRoomFeature
{
    public GetAllUnionChatRoomsAck ListAlliance(Player player, GetAllUnionChatRoomsReq request) => new();

    public GetCrossChatRoomAck FindCrossServer(Player player, GetCrossChatRoomReq request) => new() { roomName = ChatAddress.CrossServer };

    /// <summary>By which others write to the player in private.</summary>
    public void OnDescribing(Player player, Describing describing) => describing.Info.unifyInfo.chatAccount = ChatAddress.OfPlayer(player.Id);

    public void OnLoggedIn(Player player, LoggedIn _) => player.Send(new ChatRoomNtf
    {
        rooms =
        [
            new() { roomName = ChatAddress.World, groupType = "server" },
            new() { roomName = ChatAddress.CrossServer, groupType = "cross_server" },
        ],
    });

    public bool IsMember(long playerId, string room) =>
        room.Equals(ChatAddress.World, StringComparison.OrdinalIgnoreCase) || room.Equals(ChatAddress.CrossServer, StringComparison.OrdinalIgnoreCase);

    public IEnumerable<long> MembersOf(string room) => [];
}
