namespace Logic;

// Requests to the server about rooms, and its answers
public sealed partial class LChatRoomMgr
{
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

    /// <summary>The three lists contain the ranks that can read, write and manage the room.</summary>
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

    /// <param name="showMsg">If there is no such room yet, tells the player why.</param>
    public void GetCrossChatMsg(bool showMsg) => MessageMgr.Ask(new GetCrossChatRoomReq(), answer =>
    {
        if (answer.errCode != ErrCodeSuccess) return;

        if (answer.roomName != "")
            RefreshCrossServerChatRoom(answer.roomName);
        else if (showMsg)
            FloatTips.FloatMsg(LocalizationMgr.Format("CrossChatTimeLimit", MetaConfig.CrossServeChatLimit / 24));
    });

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
