using System.Text.Json;

namespace Logic;

public sealed partial class LChatRoomMgr
{
    const int ManagingRanks = 10131076;

    /// <summary>In seconds: a private room in which nothing was said for longer is no longer listed.</summary>
    const long ListedFor = 7 * TimeSpan.SecondsPerDay;

    bool saysWhyThereIsNoCrossRoom;

    /// <summary>The private rooms that the player has put out of sight, kept on this device.</summary>
    public ChatRedPointIngore ChatRedPointIngore => field ??= ReadIgnored();

    static string REDPOINTINGOREKEY => $"REDPOINTINGOREKEY_{LPlayer.I.PlayerID}";

    /// <summary>Private rooms of two or more, those with the latest news first. An unread line brings any of them back.</summary>
    public List<ChatRoom> GetCustomRoom()
    {
        long oldest = GameTime.Time / 1000 - ListedFor;
        return [.. allRoomsFromGS.Values.Where(IsListed).OrderByDescending(room => room.CreateTimeOrLastMsgTime)];

        bool IsListed(ChatRoom room)
        {
            if (!room.isCustom) return false;
            if (LChatMessageMgr.I.UnReadOf(room.roomName).num > 0) return true;

            return !IsHidden(room.roomName) && room.CreateTimeOrLastMsgTime >= oldest;
        }
    }

    /// <summary>Whether the player has put this private room out of sight.</summary>
    public bool IsHidden(string roomID) => ChatRedPointIngore.list.Contains(roomID);

    /// <summary>Puts a private room out of sight, until somebody speaks there again.</summary>
    public void HideRoom(string roomID)
    {
        if (!IsHidden(roomID)) ChatRedPointIngore.list.Add(roomID);
        SavePrefers();
        LChatMessageMgr.I.ClearUnRead(roomID);
        LSocialRedPoint.I.SocialRedPointModule.RemoveNodeFromTree(roomID);
    }

    /// <summary>Lists the room again if it was out of sight.</summary>
    public void UnhideRoom(string roomID)
    {
        if (ChatRedPointIngore.list.Remove(roomID)) SavePrefers();
    }

    public void SavePrefers() => KeyStore.Set(REDPOINTINGOREKEY, JsonSerializer.Serialize(ChatRedPointIngore));

    public void CreatePrivateChatRoom(List<long> playerIDs, string chatRoomTitle)
    {
        if (playerIDs.Count > 0)
            MessageMgr.Send(new CreateChatRoomReq { memberIDs = playerIDs, title = chatRoomTitle });
    }

    public void InviteChatRoomMember(string roomID, List<long> playerIDs) =>
        MessageMgr.Send(new InviteChatRoomMemberReq { roomName = roomID, memberIDs = playerIDs });

    public void KickChatRoomMember(string roomID, List<long> playerIDs) =>
        MessageMgr.Send(new KickChatRoomMemberReq { roomName = roomID, memberIDs = playerIDs });

    public void QuitChatRoom(string roomID) => MessageMgr.SendOnce(new ChatRoomMemberLeaveReq { roomName = roomID });

    public void DeleteChatRoom(string roomID) => MessageMgr.SendOnce(new DeleteChatRoomReq { roomName = roomID });

    public void ChangeChatRoomTitle(string roomID, string title)
    {
        if (title != "") MessageMgr.Send(new ChatRoomChangeNameReq { roomName = roomID, roomTitle = title });
    }

    public void RequestChatRoomMemberInfo(string roomID) => MessageMgr.Send(new GetChatRoomPlayerInfoReq { roomName = roomID });

    public void RequestAllUnionChatRoom() => MessageMgr.Send(new GetAllUnionChatRoomsReq());

    /// <summary>The three lists name the ranks that may read, write and look after the room.</summary>
    public void CreateUnionChatRoom(List<int> ranksCanRead, List<int> ranksCanWrite, List<int> ranksCanModify, string roomTitle) =>
        MessageMgr.Send(
            new CreateUnionChatRoomReq { read = ranksCanRead, write = ranksCanWrite, modify = ranksCanModify, title = roomTitle });

    /// <inheritdoc cref="CreateUnionChatRoom"/>
    public void EditChatRoom(string roomId, List<int> ranksCanRead, List<int> ranksCanWrite, List<int> ranksCanModify, string roomTitle) =>
        MessageMgr.Send(new SetChatRoomAuthorityReq
        {
            RoomName = roomId,
            read = ranksCanRead,
            write = ranksCanWrite,
            modify = ranksCanModify,
            title = roomTitle,
        });

    public void DeleteUnionChatRoom(string roomId) => MessageMgr.SendOnce(new DeleteUnionChatRoomReq { roomName = roomId });

    /// <param name="showMsg">Tells the player why there is no such room yet.</param>
    public void GetCrossChatMsg(bool showMsg)
    {
        saysWhyThereIsNoCrossRoom = showMsg;
        MessageMgr.Send(new GetCrossChatRoomReq());
    }

    /// <summary>The ranks that have each right.</summary>
    public static Dictionary<RoomAuthority, List<int>> GetAuthInfoByRoomData(ChatRoom room)
    {
        return new[] { RoomAuthority.read, RoomAuthority.write, RoomAuthority.modify }.ToDictionary(right => right, RanksWith);

        List<int> RanksWith(RoomAuthority right) =>
            [.. room.authority.Where(rank => RightsOf(rank.Value).HasFlag(right)).Select(rank => rank.Key)];
    }

    /// <summary>What the player may do in an alliance's room.</summary>
    public static RoomAuthority GetSelfAuthInRoom(ChatRoom room) =>
        LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID) is { } rank
            ? RightsOf(room.authority.GetValueOrDefault(rank.Id))
            : RoomAuthority.none;

    /// <summary>Whether the player's rank looks after the alliance's rooms.</summary>
    public static bool IsManagerOfRoom()
    {
        if (LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID) is not { } rank) return false;

        return CH<CConstConfig>.I(ManagingRanks)?.Array.Contains(rank.Id) == true;
    }

    /// <summary>A sum that no rights add up to grants nothing.</summary>
    static RoomAuthority RightsOf(int sum) => sum is > 0 and < 8 ? (RoomAuthority)sum : RoomAuthority.none;

    static ChatRedPointIngore ReadIgnored()
    {
        string stored = KeyStore.GetString(REDPOINTINGOREKEY);
        return stored == "" ? new() : JsonSerializer.Deserialize<ChatRedPointIngore>(stored) ?? new();
    }

    void ForwardAnswers()
    {
        this.Forward<CreateChatRoomAck>(TEventType.OnCreateChatRoomAck);
        this.Forward<DeleteChatRoomAck>(TEventType.OnDeleteChatRoomAck);
        this.Forward<ChatRoomChangeNameAck>(TEventType.OnChatRoomChangeNameAck);
        this.Forward<ChatRoomMemberLeaveAck>(TEventType.OnChatRoomMemberLeaveAck);
        MessageMgr.RegisterMsg<GetChatRoomPlayerInfoAck>(this, answer =>
        {
            if (answer.errCode == ErrCodeSuccess)
                EventMgr.FireEvent(TEventType.OnGetChatRoomPlayerInfo, answer.infos);
        });
        MessageMgr.RegisterMsg<CreateUnionChatRoomAck>(this,
            answer => EventMgr.FireEvent(TEventType.ChatCreateCustomChatRoomAck, answer.errCode == ErrCodeSuccess));
        MessageMgr.RegisterMsg<DeleteUnionChatRoomAck>(this,
            answer => EventMgr.FireEvent(TEventType.ChatDeleteCustomChatRoomAck, answer.errCode == ErrCodeSuccess));
        MessageMgr.RegisterMsg<SetChatRoomAuthorityAck>(this,
            answer => EventMgr.FireEvent(TEventType.ChatSetChatRoomAuthAck, answer.errCode == ErrCodeSuccess));
    }
}

/// <summary>The private rooms that the player has put out of sight, as they are stored.</summary>
public sealed class ChatRedPointIngore
{
    public List<string> list { get; init; } = [];
}
