namespace LocalServer;

/// <summary>What a rank in an alliance can do in a chat room. A rank's rights are sent as their sum.</summary>
[Flags]
enum RoomRights { None = 0, LookAfter = 1, Write = 2, Read = 4 }

/// <summary>The chat rooms of alliances, and the rights of each rank in them.</summary>
sealed class AllianceRoomFeature(TableSet tables, AllianceBookFeature book)
{
    const int MaxRoomsRow = 10135075, ManagingRanksRow = 10131076;

    /// <summary>In characters. The client limits the width to that of 24 normal characters, but some are narrower.</summary>
    const int MaxTitleLength = 60;

    /// <summary>Rows of all ranks, the leader's last.</summary>
    static readonly int[] ranks = [.. Enumerable.Range(1, Member.LeaderRank).Select(CUnionClass.IdOf)];

    public GetAllUnionChatRoomsAck List(Player player, GetAllUnionChatRoomsReq request) => new() { ChatRooms = [.. ListFor(player.Id)] };

    public CreateUnionChatRoomAck Create(Player player, CreateUnionChatRoomReq request)
    {
        if (OpenForManager(player) is not { } alliance) return ErrCodeUnionAuthorityDenied;
        if (!IsValidTitle(request.title)) return ErrCodeWrongParam;
        if (alliance.Rooms.Count >= tables.Find<CConstConfig>(MaxRoomsRow)?.Val) return ErrCodeReachMaxChatRoomNum;

        var room = new AllianceRoom
        {
            Number = ++alliance.LastRoom,
            Title = request.title,
            Rights = CombineRights(request.read, request.write, request.modify),
        };
        alliance.Rooms.Add(room);
        Notify(alliance, room);
        return new() { chatRoom = ToNotice(alliance, room) };
    }

    public SetChatRoomAuthorityAck Change(Player player, SetChatRoomAuthorityReq request)
    {
        if (Find(player.Id, request.RoomName, RoomRights.LookAfter) is not { Number: > 0 })
            return ErrCodeUnionAuthorityDenied;
        if (request.title != "" && !IsValidTitle(request.title)) return ErrCodeWrongParam;

        var alliance = book.OpenAllianceOf(player.Id)!;
        var room = alliance.FindRoom(request.RoomName)!;
        room.Rights = CombineRights(request.read, request.write, request.modify);
        if (request.title != "") room.Title = request.title;
        Notify(alliance, room);
        return new();
    }

    public DeleteUnionChatRoomAck Delete(Player player, DeleteUnionChatRoomReq request)
    {
        if (OpenForManager(player) is not { } alliance) return ErrCodeUnionAuthorityDenied;
        if (alliance.FindRoom(request.roomName) is not { Number: > 0 } room) return ErrCodeRoomNotExist;

        alliance.Rooms.Remove(room);
        foreach (var member in book.PlayersIn(alliance)) RemoveFromRoom(member, request.roomName);
        return new();
    }

    public void OnLeft(Player player, LeftAlliance left)
    {
        // If the alliance no longer exists, only the default room, which every alliance has, is known.
        var rooms = book.Find(left.AllianceId)?.Rooms ?? [new AllianceRoom()];
        foreach (var room in rooms)
            RemoveFromRoom(player, ChatAddress.OfAlliance(left.AllianceId, room.Number));
    }

    /// <summary>
    /// Opens the rooms of a new rank to a promoted player, and removes a demoted player from those that are now closed to them.
    /// </summary>
    public void OnRankChanged(Player player, RankChanged _)
    {
        var alliance = book.AllianceOf(player.Id)!;
        foreach (var room in alliance.Rooms) Notify(alliance, room, player);
    }

    /// <summary>Returns the rooms that the player can read, starting with the default one.</summary>
    public IEnumerable<ChatRoom> ListFor(long playerId)
    {
        if (book.AllianceOf(playerId) is not { } alliance) return [];

        var readable = alliance.Rooms.Where(room => RightsOf(alliance, room, playerId).HasFlag(RoomRights.Read));
        return readable.Select(room => ToNotice(alliance, room));
    }

    public bool HasRight(long playerId, string address, RoomRights right) => Find(playerId, address, right) != null;

    /// <summary>
    /// Pins a message to the top of a room, or unpins it if the text is empty. Returns false if the player can't manage the room.
    /// </summary>
    public bool TryPin(Player player, string address, string line)
    {
        if (!HasRight(player.Id, address, RoomRights.LookAfter)) return false;

        var alliance = book.OpenAllianceOf(player.Id)!;
        var room = alliance.FindRoom(address)!;
        room.Pinned = line;
        foreach (var reader in ReadersOf(alliance, room))
        {
            if (line == "")
                reader.Send(new UnPinMessageNtf { RoomName = address });
            else
                reader.Send(new PinMessageNtf { RoomName = address, PinedMessage = line });
        }

        return true;
    }

    AllianceRoom? Find(long playerId, string address, RoomRights right)
    {
        if (book.AllianceOf(playerId) is not { } alliance || alliance.FindRoom(address) is not { } room)
            return null;

        return RightsOf(alliance, room, playerId).HasFlag(right) ? room : null;
    }

    Alliance? OpenForManager(Player player)
    {
        var member = book.AllianceOf(player.Id)?.Find(player.Id);
        return member != null && IsManager(member.RankRow) ? book.OpenAllianceOf(player.Id) : null;
    }

    bool IsManager(int rankRow) => tables.Find<CConstConfig>(ManagingRanksRow)?.Array.Contains(rankRow) == true;

    RoomRights RightsOf(Alliance alliance, AllianceRoom room, long personId) =>
        alliance.Find(personId) is { } member ? (RoomRights)RightsByRank(room).GetValueOrDefault(member.RankRow) : RoomRights.None;

    /// <summary>Returns the rights of each rank. Everyone can read and write in the default room.</summary>
    Dictionary<int, int> RightsByRank(AllianceRoom room)
    {
        if (room.Number > 0) return room.Rights;

        return Collect(read: ranks, write: ranks, lookAfter: [.. ranks.Where(IsManager)]);
    }

    /// <summary>The leader's rank always gets all rights.</summary>
    static Dictionary<int, int> CombineRights(List<int> read, List<int> write, List<int> lookAfter)
    {
        int leader = CUnionClass.IdOf(Member.LeaderRank);
        return Collect([leader, .. read], [leader, .. write], [leader, .. lookAfter]);
    }

    /// <summary>Converts the list of ranks for each right to the rights of each rank.</summary>
    static Dictionary<int, int> Collect(int[] read, int[] write, int[] lookAfter)
    {
        return ranks.ToDictionary(rank => rank, rank => (int)Sum(rank));

        RoomRights Sum(int rank)
        {
            var rights = RoomRights.None;
            if (read.Contains(rank)) rights |= RoomRights.Read;
            if (write.Contains(rank)) rights |= RoomRights.Write;
            if (lookAfter.Contains(rank)) rights |= RoomRights.LookAfter;
            return rights;
        }
    }

    static bool IsValidTitle(string title) => title.Trim() != "" && title.Length <= MaxTitleLength;

    IEnumerable<Player> ReadersOf(Alliance alliance, AllianceRoom room) =>
        book.PlayersIn(alliance).Where(player => RightsOf(alliance, room, player.Id).HasFlag(RoomRights.Read));

    /// <summary>Sends the room's current state to everyone who can read it, and removes those who no longer can.</summary>
    void Notify(Alliance alliance, AllianceRoom room)
    {
        foreach (var player in book.PlayersIn(alliance)) Notify(alliance, room, player);
    }

    void Notify(Alliance alliance, AllianceRoom room, Player player)
    {
        var notice = ToNotice(alliance, room);
        if (RightsOf(alliance, room, player.Id).HasFlag(RoomRights.Read))
            player.Send(new ChatRoomNtf { rooms = [notice] });
        else
            RemoveFromRoom(player, notice.roomName);
    }

    /// <summary>Removes the player from a room of any kind.</summary>
    public static void RemoveFromRoom(Player player, string room)
    {
        player.Send(new ChatRoomDelNtf { roomName = room });
        player.Raise(new RoomLeft(room));
    }

    ChatRoom ToNotice(Alliance alliance, AllianceRoom room) => new()
    {
        roomName = ChatAddress.OfAlliance(alliance.Id, room.Number),
        title = room.Title,
        isCustom = room.Number > 0,
        groupType = "union",
        pinedMessage = room.Pinned,
        authority = RightsByRank(room),
    };
}

/// <summary>A chat room of an alliance.</summary>
sealed class AllianceRoom
{
    /// <summary>0 for the default room, which every alliance has.</summary>
    public int Number { get; set; }

    public string Title { get; set; } = "";

    /// <inheritdoc cref="PrivateRoom.Pinned"/>
    public string Pinned { get; set; } = "";

    /// <summary>The sum of the <see cref="RoomRights"/> of each rank, by the rank's row.</summary>
    public Dictionary<int, int> Rights { get; set; } = [];
}
